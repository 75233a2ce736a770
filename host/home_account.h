// The account with which a desktop's player logs in. Each home has one of its own, with a password in a file
// that only its owner reads: other users of the machine, and web pages, reach the server's port as well.
#pragma once

#include <fcntl.h>
#include <unistd.h>

#include <random>

#include "foundation/content.h"
#include "foundation/path.h"

struct HomeAccount {
    XString name, password;
};

// What a file keeps; a new one keeps the text. Empty when that fails.
inline XString keptIn(const XString& path, const XString& text) {
    if (const auto kept = readDiskFile(path); kept && *kept->data()) return kept->data();

    _tovicFileMakeSurePathExists(_tovicFileGetRootA(path));
    const int file = open(path, O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) return {};
    const bool kept = write(file, text, size_t(text.GetLength())) == text.GetLength() && fsync(file) == 0;
    close(file);
    return kept ? text : XString();
}

// A new home gets one.
inline HomeAccount accountOf(const XString& home) {
    const XString account = home + "/account", password = home + "/password";
    std::random_device random;
    XString newName, newPassword;
    newName.Format("player%u", random());
    newPassword.Format("%08x%08x%08x%08x", random(), random(), random(), random());
    // All homes once had the same account, and their heroes are still there.
    if (access(password, F_OK) == 0) newName = "player";
    return {keptIn(account, newName), keptIn(password, newPassword)};
}
