// Dungeons that are fought together with a friend. The registry doesn't list this subject, so no hero has it.
#pragma once

#include <array>
#include <set>

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class HeroParts;
class QXPlayerUnit;
struct NetPacket_FriendBattle_FlushFriends;
struct NetPacket_FriendBattle_SynchPassed;

class QXFriendBattle : public NamedSubject<QXFriendBattle> {
public:
    static constexpr char kName[] = "FriendBattle";
    enum Change : int { kFriends = 0, kPassed = 1, kAssist = 2 };

    struct Friend {
        XString name;
        stl::shared_ptr<QXPlayerUnit> unit;
    };

    int SerializeXml(XmlNode& node, int load, int flags) override;

    bool QueryFriends();
    bool IsFigthable(const XString& scene, unsigned unit) const;

    void FlushFriends(const stl::shared_ptr<HeroParts>& hero,
                      const NetPacket_FriendBattle_FlushFriends& packet);
    void SynchPassed(const NetPacket_FriendBattle_SynchPassed& packet);
    void SynchAssist(int value);

    Tovic::MultDelegate<void(QXFriendBattle*, int)> event;

    std::array<Friend, 3> friends;
    // For whom they were chosen.
    stl::weak_ptr<HeroParts> hero;
    XString heroName;
    int heroLevel = 0;

    std::set<XString> passed;  // "unit@scene": the monsters that are beaten
    int32_t assist = 0;
};

}  // namespace Tarnhold
