// The account with which a desktop's player logs in. Each home has a password of its own, in a file that only
// its owner reads: other users of the machine, and web pages, reach the server's port as well.
#pragma once

#include <fcntl.h>
#include <unistd.h>

#include <random>

#include "foundation/content.h"
#include "foundation/path.h"

constexpr char kDesktopAccount[] = "player";

// A new home gets one. Empty when that fails.
inline XString passwordOf(const XString& home) {
    const XString path = home + "/password";
    if (const auto kept = readDiskFile(path); kept && *kept->data()) return kept->data();

    _tovicFileMakeSurePathExists(home);
    std::random_device random;
    XString password;
    password.Format("%08x%08x%08x%08x", random(), random(), random(), random());
    const int file = open(path, O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) return {};
    const bool kept =
        write(file, password, size_t(password.GetLength())) == password.GetLength() && fsync(file) == 0;
    close(file);
    return kept ? password : XString();
}
