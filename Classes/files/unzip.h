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

// A sound is stored with "_" for the last letter of its extension, where no media player finds it.
XString withSoundHidden(const XString& name);
// Where an entry goes below the folder: the same, in small letters.
XString unzippedName(const XString& entryName);

// Makes the entry's file, or its folder when the name ends in a slash. An old file stays until the new one is
// whole. A name that leads out of the folder counts as damage.
UnzipResult unzipEntry(engine::ZipArchive& archive, const engine::ZipArchive::Entry& entry,
                       const XString& folder);

// The same for a caller who chooses the path. He is asked before each block whether to give up, which counts
// as a file not written.
UnzipResult unzipEntryAs(engine::ZipArchive& archive, const engine::ZipArchive::Entry& entry,
                         const XString& target, const std::function<bool()>& givesUp = {});

// What has been unzipped survives a power cut. Call it before anything says that the files are there: one at
// a time they would take much longer.
void syncUnzipped();

// Where a download goes on: the length of the file, or 0.
int bytesFetchedEarlier(const XString& archive);

}  // namespace Tarnhold
