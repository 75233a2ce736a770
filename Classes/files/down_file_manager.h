// Files that change more often than the client does come over the game connection: the client names one with
// the checksum of its copy, and the server sends it in chunks unless that copy is current.
#pragma once

#include <cstdint>
#include <map>
#include <span>

#include "foundation/delegate.h"
#include "foundation/xstring.h"

namespace Tarnhold {

// Main thread only. Without a connection every request fails, and so do those that were under way.
class DownFileManager {
public:
    using Done = Tovic::Delegate<void(bool ok, const XString& path)>;

    // A path that leads out of the folder fails at once.
    void DownFile(const XString& path, const Done& done);
    // Fetches a file that names others, one a line, and then those. Succeeds when there is a list, old or
    // new, whatever became of its files: old copies still serve.
    void DownListFile(const XString& path, const Done& done);

    // The server's answers. Offset 0 begins the file anew; any other appends.
    void WriteFile(uint32_t request, uint32_t offset, std::span<const uint8_t> chunk);
    void DownFileFinished(uint32_t request, bool succeeded);
    void ConnectionClosed();

private:
    struct DownFileEntry {
        Done done;
        XString path;
        bool begun = false, writeFailed = false;
    };

    void _ParseListFileAndDownAll(const XString& listPath, const Done& done);

    uint32_t nextRequest_ = 1;
    std::map<uint32_t, DownFileEntry> pending_;
};

}  // namespace Tarnhold
