// Reading zip archives.
#include "engine/zip_archive.h"

#include <fcntl.h>
#include <minizip/unzip.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <memory>

namespace engine {

namespace {

// The list of entries is read in steps of a byte or two, and each entry twice. With the C library's files
// most of those steps would ask the system.
struct Source {
    explicit Source(int opened)
        : file(opened), length(uint64_t(std::max<off_t>(lseek(file, 0, SEEK_END), 0))) {}

    const int file;
    const uint64_t length;
    uint64_t at = 0;
    uint64_t blockStart = 0, blockLength = 0;
    char block[4096];

    static void* open(void*, const void* path, int) {
        const int file = ::open(static_cast<const char*>(path), O_RDONLY | O_CLOEXEC);
        if (file < 0) return nullptr;
        return new Source(file);
    }
    static Source& of(void* stream) { return *static_cast<Source*>(stream); }

    static uLong read(void*, void* stream, void* to, uLong size) {
        Source& source = of(stream);
        uLong done = 0;
        while (done < size && source.hasBlock()) {
            const uint64_t offset = source.at - source.blockStart;
            const uLong part = uLong(std::min<uint64_t>(size - done, source.blockLength - offset));
            memcpy(static_cast<char*>(to) + done, source.block + offset, part);
            done += part, source.at += part;
        }
        return done;
    }
    bool hasBlock() {
        if (at >= blockStart && at < blockStart + blockLength) return true;
        blockStart = at;
        blockLength = uint64_t(std::max<ssize_t>(pread(file, block, sizeof block, off_t(at)), 0));
        return blockLength > 0;
    }

    static ZPOS64_T tell(void*, void* stream) { return of(stream).at; }
    static long seek(void*, void* stream, ZPOS64_T offset, int origin) {
        Source& source = of(stream);
        const uint64_t bases[] = {0, source.at, source.length};  // by ZLIB_FILEFUNC_SEEK_...
        source.at = bases[origin] + offset;
        return 0;
    }
    static int close(void*, void* stream) {
        const int result = ::close(of(stream).file);
        delete &of(stream);
        return result;
    }
    static int error(void*, void*) { return 0; }
};

}  // namespace

void ZipArchive::Close::operator()(void* archive) const {
    unzClose(archive);
}

bool ZipArchive::open(const XString& path) {
    entries_.clear();
    zlib_filefunc64_def source = {Source::open, Source::read,  nullptr,       Source::tell,
                                  Source::seek, Source::close, Source::error, nullptr};
    archive_.reset(unzOpen2_64(path.c_str(), &source));
    void* archive = archive_.get();
    unz_global_info64 whole;
    if (!archive || unzGetGlobalInfo64(archive, &whole) != UNZ_OK) return false;
    if (whole.number_entry == 0) return true;

    constexpr size_t kLongestName = UINT16_MAX + 1;
    const auto name = std::make_unique_for_overwrite<char[]>(kLongestName);
    int state = unzGoToFirstFile(archive);
    for (; state == UNZ_OK; state = unzGoToNextFile(archive)) {
        unz_file_info64 info;
        unz64_file_pos place;
        if (unzGetCurrentFileInfo64(archive, &info, name.get(), kLongestName, nullptr, 0, nullptr, 0) !=
                UNZ_OK ||
            unzGetFilePos64(archive, &place) != UNZ_OK)
            return false;
        entries_.push_back(
            {name.get(), info.uncompressed_size, place.pos_in_zip_directory, place.num_of_file});
    }
    return state == UNZ_END_OF_LIST_OF_FILE;
}

bool ZipArchive::read(const Entry& entry, std::span<char> buffer,
                      const std::function<bool(std::string_view)>& take) {
    void* archive = archive_.get();
    const unz64_file_pos place = {entry.place, entry.number};
    if (unzGoToFilePos64(archive, &place) != UNZ_OK || unzOpenCurrentFile(archive) != UNZ_OK) return false;
    uint64_t done = 0;
    while (done < entry.size) {
        const int got = unzReadCurrentFile(archive, buffer.data(), unsigned(buffer.size()));
        if (got <= 0 || (take && !take({buffer.data(), size_t(got)}))) break;
        done += uint64_t(got);
    }
    return unzCloseCurrentFile(archive) == UNZ_OK && done == entry.size;
}

}  // namespace engine
