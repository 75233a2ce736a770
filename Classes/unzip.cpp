// Entries of an archive become files.
#include "Classes/unzip.h"

#include <cstdio>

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
                       const XString& path) {
    FILE* file = createFile(path);
    if (!file) return UnzipResult::fileNotOpened;
    char buffer[4096];
    bool written = true;
    const bool intact = archive.read(entry, buffer, [&](std::string_view block) {
        return written = fwrite(block.data(), 1, block.size(), file) == block.size();
    });
    if (fclose(file) != 0 || !written) return UnzipResult::fileNotWritten;
    return intact ? UnzipResult::done : UnzipResult::damaged;
}

}  // namespace

XString unzippedName(const XString& entryName) {
    const XString name = _tovicFileFixupPathA(entryName);
    for (const char* sound : {".ogg", ".mp3", ".wav"}) {
        if (name.view().ends_with(sound)) return name.Left(name.GetLength() - 1) + '_';
    }
    return name;
}

UnzipResult unzipEntry(engine::ZipArchive& archive, const engine::ZipArchive::Entry& entry,
                       const XString& folder) {
    if (!staysBelowFolder(entry.name)) return UnzipResult::damaged;
    const XString name = unzippedName(entry.name), target = _tovicFileGetFullPathA(folder, name);
    if (name.view().ends_with('/')) {
        return _tovicFileMakeSurePathExists(target) ? UnzipResult::done : UnzipResult::fileNotOpened;
    }
    const XString fresh = target + ".unzipping";
    UnzipResult result = writeEntry(archive, entry, fresh);
    if (result == UnzipResult::done && rename(fresh, target) != 0) result = UnzipResult::fileNotOpened;
    if (result != UnzipResult::done) remove(fresh);
    return result;
}

}  // namespace Tarnhold
