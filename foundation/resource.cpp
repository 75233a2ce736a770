// Streams and blocks of bytes in memory.
#include "foundation/resource.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <new>

#include "foundation/path.h"

namespace {

constexpr uint64_t growStep = 4096;

std::unique_ptr<char[]> allocate(size_t length) {
    return std::unique_ptr<char[]>(new (std::nothrow) char[length]);
}

// False when the file ends earlier.
bool readAll(int descriptor, char* to, size_t length, off_t from) {
    while (length > 0) {
        ssize_t got = pread(descriptor, to, length, from);
        if (got <= 0) return false;
        to += got;
        length -= size_t(got);
        from += got;
    }
    return true;
}

}  // namespace

bool TvMemFile::Open(const char* buffer, unsigned length) {
    Close();
    ownsBuffer_ = !buffer;
    if (ownsBuffer_) return SetLength(length);
    buffer_ = const_cast<char*>(buffer);
    length_ = capacity_ = length;
    return true;
}

void TvMemFile::Close() {
    if (ownsBuffer_) free(buffer_);
    buffer_ = nullptr;
    length_ = capacity_ = position_ = 0;
    ownsBuffer_ = false;
}

uint64_t TvMemFile::Read(void* to, uint64_t length) {
    length = std::min(length, length_ - position_);
    if (length > 0) memcpy(to, buffer_ + position_, length);
    position_ += length;
    return length;
}

uint64_t TvMemFile::Write(const void* from, uint64_t length) {
    if (length > capacity_ - position_ && !SetLength(position_ + length)) return 0;
    if (length > 0) memcpy(buffer_ + position_, from, length);
    position_ += length;
    length_ = std::max(length_, position_);
    return length;
}

std::unique_ptr<TvFile_Base> TvMemFile::Duplicate() const {
    auto copy = std::make_unique<TvMemFile>();
    copy->Open(ownsBuffer_ ? nullptr : buffer_, 0);
    if (!ownsBuffer_) {
        copy->capacity_ = capacity_;
    } else if (!copy->SetLength(capacity_)) {
        return nullptr;
    } else if (length_ > 0) {
        memcpy(copy->buffer_, buffer_, length_);
    }
    copy->length_ = length_;
    copy->position_ = position_;
    return copy;
}

uint64_t TvMemFile::Seek(int64_t offset, SeekPosition from) {
    uint64_t before = position_, move = uint64_t(offset);
    position_ = from == SeekPosition::Begin     ? move
                : from == SeekPosition::Current ? before + move
                                                : length_ - move;
    position_ = std::min(position_, length_);  // below zero is above every length
    return before;
}

bool TvMemFile::SetLength(uint64_t length) {
    if (length > capacity_) {
        if (!ownsBuffer_ || length > INT64_MAX) return false;
        uint64_t capacity = (length + growStep - 1) / growStep * growStep;
        void* grown = realloc(buffer_, capacity);
        if (!grown) return false;
        buffer_ = static_cast<char*>(grown);
        capacity_ = capacity;
    }
    length_ = length;
    position_ = std::min(position_, length_);
    return true;
}

bool TvFile2Memory::Create(const char* path, int) {
    Close();
    name_ = _tovicFileFixupPathExA(path, false);
    if (open()) return true;
    name_ = _tovicFileFixupPathA(path);
    return open();
}

bool TvFile2Memory::Create(int descriptor, unsigned start, unsigned end) {
    Close();
    name_.Empty();
    if (descriptor < 0 || start > end) return false;
    descriptor_ = fcntl(descriptor, F_DUPFD_CLOEXEC, 0);
    start_ = start;
    end_ = end;
    return descriptor_ >= 0;
}

void TvFile2Memory::Close() {
    bytes_.reset();
    closeDescriptor();
    users_ = 0;
    start_ = end_ = 0;
}

bool TvFile2Memory::open() {
    closeDescriptor();
    descriptor_ = ::open(_tovicFileGetFullPathA(folder_, name_), O_RDONLY | O_CLOEXEC);
    int64_t length = filelength(descriptor_);
    if (length < 0 || length > UINT_MAX) {
        closeDescriptor();
        return false;
    }
    end_ = unsigned(length);
    return true;
}

void TvFile2Memory::closeDescriptor() {
    if (descriptor_ >= 0) close(descriptor_);
    descriptor_ = -1;
}

char* TvFile2Memory::Ptr() {
    if (!bytes_) {
        if (descriptor_ < 0 && (name_.IsEmpty() || !open())) return nullptr;
        auto bytes = allocate(end_ - start_);
        if (!bytes || !readAll(descriptor_, bytes.get(), end_ - start_, start_)) return nullptr;
        bytes_ = std::move(bytes);
    }
    ++users_;
    return bytes_.get();
}

bool TvFile2Memory::Free() {
    if (users_ > 0 && --users_ == 0) {
        bytes_.reset();
        closeDescriptor();
    }
    return true;
}

bool TvFile2Memory::Reload() {
    return users_ == 0 && !name_.IsEmpty() && open();
}

bool TvMemoryResPtr::Create(const char* name, const void* data, unsigned length) {
    bytes_ = allocate(length);
    length_ = bytes_ ? length : 0;
    name_ = name;
    if (bytes_ && data) memcpy(bytes_.get(), data, length);
    return bytes_ != nullptr;
}

bool TvMemoryResPtr::Create(const char* path) {
    TvFile2Memory file;
    if (!file.Create(path, 0)) return false;
    const char* bytes = file.Ptr();
    return bytes && Create(nullptr, bytes, file.Length());
}

bool TvSubRes2Memory::Attach(TvRes2Memory* parent, unsigned start, unsigned length) {
    if (!parent || parent == this || uint64_t(start) + length > parent->Length()) {
        Detach();
        return false;
    }
    parent_ = REF<TvRes2Memory>::share(parent);
    start_ = start;
    length_ = length;
    return true;
}

void TvSubRes2Memory::Detach() {
    parent_.reset();
    start_ = length_ = 0;
}

char* TvSubRes2Memory::Ptr() {
    char* bytes = parent_ ? parent_->Ptr() : nullptr;
    return bytes ? bytes + start_ : nullptr;
}

XString TvResFactory::NormalizeName(const char* name) const {
    if (!name) return folder_;
    return _tovicFileFixupPathA(_tovicFileGetRelativePathA(folder_, _tovicFileGetFullPathA(folder_, name)));
}

REF<TvRes2Memory> TvFile2ResFactory::CreateRes(const char* name, int flags) {
    if (!name || !*name) return nullptr;
    REF<TvFile2Memory> resource(new TvFile2Memory(folder_));
    return resource->Create(name, flags) ? resource : nullptr;
}

int64_t filelength(int descriptor) {
    struct stat found;
    return fstat(descriptor, &found) == 0 ? int64_t(found.st_size) : -1;
}
