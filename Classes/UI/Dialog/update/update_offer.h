// What an update server's list of versions means for this copy of the game.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "foundation/xml.h"

namespace Tarnhold {

// A patch, as the server offers it or as the game remembers the last one that it applied.
struct versioninfo_tuple {
    int version = -1, dependVersion = 0;
    XString file = {}, md5 = {};
    int length = 0;  // of the file; 0 when the server doesn't tell

    bool hasFileOf(const versioninfo_tuple& other) const { return file == other.file && md5 == other.md5; }
};

struct UpdateOffer {
    struct Client {
        XString url, marketUrl;  // either may be empty
        XString md5 = {};
        int length = 0;
    };

    // `applied` begins with the latest; the others have its number. `now` is in seconds since 1970.
    UpdateOffer(const XmlNode& list, std::span<const versioninfo_tuple> applied, int64_t now);

    // The newest patch, or the first one missing on the way to it. Null when that way has a gap.
    const versioninfo_tuple* nextPatch() const;

    std::optional<Client> newerClient;
    std::vector<versioninfo_tuple> candidates;  // the newest first
    int localVersion;
};

// Whether a name from a server is that of one file, in whatever folder it is joined to.
bool isPlainFileName(const XString& name);

}  // namespace Tarnhold
