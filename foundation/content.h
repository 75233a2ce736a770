// Content files: whole files read through one hook, which the engine fills with its search of packs and
// folders.
#pragma once

#include <cstdint>
#include <string>

#include "foundation/refobject.h"

// The bytes of a file. Their number is fixed when it is made.
class ByteArray : public AuxIUnknown<ByteArray> {
public:
    explicit ByteArray(size_t length) : bytes_(length, '\0') {}
    explicit ByteArray(std::string bytes) : bytes_(std::move(bytes)) {}

    char* data() { return bytes_.data(); }
    const char* data() const { return bytes_.data(); }
    size_t length() const { return bytes_.size(); }

private:
    std::string bytes_;
};

// Null when the file can't be read. Any thread.
using ContentReader = REF<ByteArray> (*)(const char* name, const char* mode, bool useCache);
void setContentReader(ContentReader reader);

// Without a reader, in tools and tests: the plain file.
REF<ByteArray> getFileData(const char* name, const char* mode, bool useCache);
