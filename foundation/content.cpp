// Content files: whole files read through one hook.
#include "foundation/content.h"

#include <atomic>
#include <fstream>
#include <iterator>

namespace {

REF<ByteArray> readPlainFile(const char* name, const char*, bool) {
    std::ifstream file(name, std::ios::binary);
    if (!file) return nullptr;
    return REF<ByteArray>(new ByteArray(std::string(std::istreambuf_iterator<char>(file), {})));
}

std::atomic<ContentReader> contentReader{readPlainFile};

}  // namespace

void setContentReader(ContentReader reader) {
    contentReader = reader ? reader : readPlainFile;
}

REF<ByteArray> getFileData(const char* name, const char* mode, bool useCache) {
    return contentReader.load()(name ? name : "", mode ? mode : "", useCache);
}
