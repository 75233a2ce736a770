// Who leads the arena, holds the ranking titles and belongs to the first guild: name labels show it.
#pragma once

#include <array>
#include <vector>

#include "foundation/xstring.h"

namespace Tarnhold {

struct NetPacket_FirstGuildList;

class Distinctions {
public:
    void updataToplistName(const XString& first, const XString& second, const XString& third);
    int GetToplistIndexByName(const XString& name) const;
    void DealUpdataSortTitleName(int index, const XString& name);
    int GetSortTitleNameIndex(const XString& name) const;
    bool IsDouShenFirst(const XString& name) const;
    static XString GetTitleByIndex(int index);
    bool IsFirstGuildMember(const XString& name, XString& guild, XString& rank) const;
    void DealUpdataFirstGuild(const NetPacket_FirstGuildList& packet);

    std::array<XString, 3> topListNames;
    std::array<XString, 5> titleHolders;
    XString firstGuildName, firstGuildLeader;
    std::vector<XString> firstGuildElders, firstGuildMembers;
};

}  // namespace Tarnhold
