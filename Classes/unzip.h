// Turns the entries of a downloaded archive into files below a folder.
#pragma once

#include "engine/zip_archive.h"

namespace Tarnhold {

// The numbers are those that progress reports carry.
enum class UnzipResult {
    done = 0,
    noArchive = -2001,
    fileNotOpened = -2002,
    fileNotWritten = -2003,
    damaged = -2004
};

// Where an entry goes below the folder: in small letters, and a sound with "_" for the last letter of its
// extension.
XString unzippedName(const XString& entryName);

// Makes the entry's file, or its folder when the name ends in a slash. An old file stays until the new one is
// whole. A name that leads out of the folder counts as damage.
UnzipResult unzipEntry(engine::ZipArchive& archive, const engine::ZipArchive::Entry& entry,
                       const XString& folder);

}  // namespace Tarnhold
