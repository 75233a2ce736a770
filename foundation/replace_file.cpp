#include "foundation/replace_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>

#include "foundation/path.h"

namespace {

bool syncDisk(const char* path, int flags) {
    const int descriptor = open(path, flags | O_RDONLY | O_CLOEXEC);
    if (descriptor < 0) return false;
    const bool synced = fsync(descriptor) == 0;
    return close(descriptor) == 0 && synced;
}

}  // namespace

// Not every file system can do it for folders.
bool replaceDiskFile(const char* path, const char* fresh) {
    if (!syncDisk(fresh, 0) || rename(fresh, path) != 0) return false;
    const XString folder = _tovicFileGetRootA(path);
    syncDisk(folder.IsEmpty() ? "." : folder.c_str(), O_DIRECTORY);
    return true;
}
