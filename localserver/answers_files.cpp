// Single files for the game's download folder.
#include <filesystem>

#include "foundation/content.h"
#include "foundation/crc32.h"
#include "localserver/answers.h"

namespace localserver {

namespace {

constexpr int kNoSuchFile = -1, kCopyIsCurrent = -2;
constexpr size_t kChunk = 16 * 1024;

// Neither a name nor a link leads out of the folder.
REF<ByteArray> readBelow(const XString& folder, const XString& name) {
    namespace fs = std::filesystem;
    std::error_code error;
    fs::path root = fs::canonical(folder.c_str(), error);
    if (error) return nullptr;
    fs::path file = fs::canonical(root / name.c_str(), error);
    if (error || !file.native().starts_with((root / "").native())) return nullptr;
    return fs::is_regular_file(file, error) ? readDiskFile(file.c_str()) : nullptr;
}

}  // namespace

// The request: its number, the checksum of the client's copy, the name.
void answerDownload(Session& session, const NetPacket_IntIntString& request) {
    NetPacket_DownloadFile piece;
    piece.request = uint32_t(request.value);
    REF<ByteArray> file = readBelow(session.world.filesFolder, request.text);
    if (!file) {
        piece.size = kNoSuchFile;
        return session.send(piece);
    }
    auto* bytes = reinterpret_cast<const uint8_t*>(file->data());
    size_t size = file->length();
    bool hasCopy = request.value2 != 0;
    if (hasCopy && CRC32_Generate(0, bytes, unsigned(size)) == uint32_t(request.value2)) {
        piece.size = kCopyIsCurrent;
        return session.send(piece);
    }
    piece.size = int32_t(size);
    do {
        piece.chunk.assign(bytes + piece.offset, bytes + std::min(size, piece.offset + kChunk));
        session.send(piece);
        piece.offset += kChunk;
    } while (piece.offset < size);
}

}  // namespace localserver
