// Reads the list of versions, and chooses from it.
#include "Classes/UI/Dialog/update/update_offer.h"

#include <algorithm>

#include "Classes/att/text_forms.h"
#include "Classes/netpkt/packet.h"
#include "foundation/path.h"

namespace Tarnhold {

namespace {

int number(const XmlNode& entry, const char* name) {
    return atoi(entry.FindAttribValue(name));
}

// Empty when it names no file to download into.
XString address(const XmlNode& entry, const char* name) {
    const XString url = entry.FindAttribValue(name);
    return isPlainFileName(_tovicFileGetNameA(url)) ? url : XString();
}

// With -1 in place of its version, a patch is for certain clients only. For others it has none.
int versionOf(const XmlNode& entry) {
    if (number(entry, "Ver") != -1) return number(entry, "Ver");
    const bool fits = number(entry, "MinClientVersion") <= kClientVersion &&
                      kClientVersion <= number(entry, "MaxClientVersion");
    return fits ? number(entry, "Version") : 0;
}

bool isInSeason(const XmlNode& entry, int64_t now) {
    using PropertyGridEditor::DateConvert;
    const int64_t end = DateConvert::FromString(entry.FindAttribValue("End"));
    return now >= DateConvert::FromString(entry.FindAttribValue("Begin")) && (end < 1 || end >= now);
}

}  // namespace

UpdateOffer::UpdateOffer(const XmlNode& list, std::span<const versioninfo_tuple> applied, int64_t now)
    : localVersion(applied.empty() ? -1 : applied.front().version) {
    // Another file under the same number takes the place of the latest. An earlier one comes back only when
    // that has left the list, or the two would replace each other for ever.
    const auto isLatest = [&](const REF<XmlNode>& entry) {
        return entry->FindAttribValue("File") == applied.front().file &&
               entry->FindAttribValue("MD5") == applied.front().md5;
    };
    if (!applied.empty() && std::ranges::none_of(list.children(), isLatest)) applied = applied.first(1);

    int newestClient = kClientVersion;
    for (const REF<XmlNode>& entry : list.children()) {
        if (number(*entry, "ClientVersion") > newestClient) {
            newestClient = number(*entry, "ClientVersion");
            newerClient = {address(*entry, "ClientUrl"), entry->FindAttribValue("MarketUrl"),
                           entry->FindAttribValue("MD5"), number(*entry, "Length")};
            continue;
        }
        const versioninfo_tuple patch = {versionOf(*entry), number(*entry, "DependVersion"),
                                         address(*entry, "File"), entry->FindAttribValue("MD5"),
                                         number(*entry, "Length")};
        const bool sound = patch.version >= 1 && patch.dependVersion < patch.version && !patch.file.IsEmpty();
        if (!sound || patch.version < localVersion || !isInSeason(*entry, now)) continue;
        const auto isSame = [&](const versioninfo_tuple& other) { return patch.hasFileOf(other); };
        if (patch.version > localVersion || std::ranges::none_of(applied, isSame))
            candidates.push_back(patch);
    }
    std::ranges::stable_sort(candidates, std::greater(), &versioninfo_tuple::version);
}

const versioninfo_tuple* UpdateOffer::nextPatch() const {
    auto patch = candidates.begin();
    while (patch != candidates.end() && patch->dependVersion > std::max(localVersion, 0))
        patch = std::ranges::find(patch, candidates.end(), patch->dependVersion, &versioninfo_tuple::version);
    return patch == candidates.end() ? nullptr : &*patch;
}

bool isPlainFileName(const XString& name) {
    return staysBelowFolder(name) && name != "." && name.FindOneOf("/\\") < 0;
}

}  // namespace Tarnhold
