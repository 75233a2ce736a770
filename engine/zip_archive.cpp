// Reading zip archives.
#include "engine/zip_archive.h"

#include <minizip/unzip.h>

#include <string>

namespace engine {

void ZipArchive::Close::operator()(void* archive) const {
    unzClose(archive);
}

bool ZipArchive::open(const XString& path) {
    entries_.clear();
    archive_.reset(unzOpen64(path.c_str()));
    void* archive = archive_.get();
    unz_global_info64 whole;
    if (!archive || unzGetGlobalInfo64(archive, &whole) != UNZ_OK) return false;
    if (whole.number_entry == 0) return true;

    std::string name(UINT16_MAX + 1, '\0');
    int state = unzGoToFirstFile(archive);
    for (; state == UNZ_OK; state = unzGoToNextFile(archive)) {
        unz_file_info64 info;
        unz64_file_pos place;
        if (unzGetCurrentFileInfo64(archive, &info, name.data(), name.size(), nullptr, 0, nullptr, 0) !=
                UNZ_OK ||
            unzGetFilePos64(archive, &place) != UNZ_OK)
            return false;
        entries_.push_back(
            {name.c_str(), info.uncompressed_size, place.pos_in_zip_directory, place.num_of_file});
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
