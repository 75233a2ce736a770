// Entries of an archive become files.
#include "Classes/files/unzip.h"

#include <unistd.h>

#include <climits>
#include <cstdio>
#include <filesystem>

#include "foundation/path.h"

namespace Tarnhold {

namespace {

// Most files go into a folder that is there already.
FILE* createFile(const XString& path) {
    if (FILE* file = fopen(path, "wb")) return file;
    _tovicFileMakeSurePathExists(_tovicFileGetRootA(path));
    return fopen(path, "wb");
}

UnzipResult writeEntry(engine::ZipArchive& archive, const engine::ZipArchive::Entry& entry,
                       const XString& path, const std::function<bool()>& givesUp) {
    FILE* file = createFile(path);
    if (!file) return UnzipResult::fileNotOpened;
    char buffer[4096];
    bool written = true;
    const bool intact = archive.read(entry, buffer, [&](std::string_view block) {
        if (givesUp && givesUp()) return written = false;
        return written = fwrite(block.data(), 1, block.size(), file) == block.size();
    });
    if (fclose(file) != 0 || !written) return UnzipResult::fileNotWritten;
    return intact ? UnzipResult::done : UnzipResult::damaged;
}

}  // namespace

XString withSoundHidden(const XString& name) {
    for (const char* sound : {".ogg", ".mp3", ".wav"}) {
        if (name.view().ends_with(sound)) return name.Left(name.GetLength() - 1) + '_';
    }
    return name;
}

XString unzippedName(const XString& entryName) {
    return withSoundHidden(_tovicFileFixupPathA(entryName));
}

UnzipResult unzipEntry(engine::ZipArchive& archive, const engine::ZipArchive::Entry& entry,
                       const XString& folder) {
    if (!staysBelowFolder(entry.name)) return UnzipResult::damaged;
    return unzipEntryAs(archive, entry, _tovicFileGetFullPathA(folder, unzippedName(entry.name)));
}

UnzipResult unzipEntryAs(engine::ZipArchive& archive, const engine::ZipArchive::Entry& entry,
                         const XString& target, const std::function<bool()>& givesUp) {
    if (target.view().ends_with('/')) {
        return _tovicFileMakeSurePathExists(target) ? UnzipResult::done : UnzipResult::fileNotOpened;
    }
    const XString fresh = target + ".unzipping";
    UnzipResult result = writeEntry(archive, entry, fresh, givesUp);
    if (result == UnzipResult::done && rename(fresh, target) != 0) result = UnzipResult::fileNotOpened;
    if (result != UnzipResult::done) remove(fresh);
    return result;
}

void syncUnzipped() {
    sync();
}

int bytesFetchedEarlier(const XString& archive) {
    std::error_code missing;
    const uintmax_t size = std::filesystem::file_size(archive.c_str(), missing);
    return missing || size > INT_MAX ? 0 : int(size);
}

}  // namespace Tarnhold
