// Who leads the arena, holds the ranking titles and belongs to the first guild: name labels show it.
#include "Classes/unit/distinctions.h"

#include <algorithm>

#include "Classes/netpkt/packets_guild.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kDouShenTitle = 4;  // the last one; it is worn beside any other

enum GuildUpdate { kWholeGuild = 0, kJoins = 1, kLeaves = 2, kChangesRank = 3 };
enum GuildList { kLeader = 1, kElders = 2 };  // any other means the members

bool contains(const std::vector<XString>& names, const XString& name) {
    return std::ranges::find(names, name) != names.end();
}

void removeFirst(std::vector<XString>& names, const XString& name) {
    if (auto at = std::ranges::find(names, name); at != names.end()) names.erase(at);
}

}  // namespace

void Distinctions::updataToplistName(const XString& first, const XString& second, const XString& third) {
    topListNames = {first, second, third};
}

int Distinctions::GetToplistIndexByName(const XString& name) const {
    auto at = std::ranges::find(topListNames, name);
    return at == topListNames.end() ? 0 : int(at - topListNames.begin()) + 1;
}

void Distinctions::DealUpdataSortTitleName(int index, const XString& name) {
    if (size_t(index) < titleHolders.size()) titleHolders[index] = name;
}

int Distinctions::GetSortTitleNameIndex(const XString& name) const {
    auto index = std::ranges::find(titleHolders, name) - titleHolders.begin();
    return index < kDouShenTitle ? int(index) : -1;
}

bool Distinctions::IsDouShenFirst(const XString& name) const {
    return titleHolders[kDouShenTitle] == name;
}

XString Distinctions::GetTitleByIndex(int index) {
    static constexpr const char* titles[] = {"三界至尊", "谁与争锋", "天下首富", "万兽之皇", "至尊斗神"};
    return size_t(index) < std::size(titles) ? translate(titles[index]) : "";
}

bool Distinctions::IsFirstGuildMember(const XString& name, XString& guild, XString& rank) const {
    if (name == firstGuildLeader) {
        rank = translate("宗主");
    } else if (contains(firstGuildMembers, name)) {
        rank.Empty();
    } else if (contains(firstGuildElders, name)) {
        rank = translate("长老");
    } else {
        return false;
    }
    guild = firstGuildName;
    return true;
}

void Distinctions::DealUpdataFirstGuild(const NetPacket_FirstGuildList& packet) {
    const XString& name = packet.changedName;
    bool elder = packet.changedList == kElders;
    std::vector<XString>& list = elder ? firstGuildElders : firstGuildMembers;

    if (packet.mode == kWholeGuild) {
        firstGuildName = packet.guild;
        firstGuildLeader = packet.leader;
        firstGuildMembers = packet.members;
        firstGuildElders = packet.elders;
    } else if (packet.mode == kJoins) {
        list.push_back(name);
    } else if (packet.mode == kLeaves) {
        removeFirst(list, name);
    } else if (packet.mode == kChangesRank && packet.changedList == kLeader) {
        firstGuildLeader = name;
    } else if (packet.mode == kChangesRank) {
        removeFirst(elder ? firstGuildMembers : firstGuildElders, name);
        list.push_back(name);
    }
}

}  // namespace Tarnhold
