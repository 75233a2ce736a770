// The friends who are offered for a dungeon, and the battles that are done.
#include "Classes/subject/stages/qx_subject_friend_battle.h"

#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_parts.h"
#include "Classes/unit/qx_playerunit.h"

namespace Tarnhold {

int QXFriendBattle::SerializeXml(XmlNode& node, int load, int) {
    XmlFields(node, load)("AB", assist);
    if (load) {
        const std::vector<XString> keys = piecesOf(node.text, "\r\n");
        passed.insert(keys.begin(), keys.end());
        return 1;
    }
    for (const XString& key : passed) {
        node.text += key + "\n";
    }
    return 1;
}

bool QXFriendBattle::QueryFriends() {
    return sendUntilAnswered(kAskForBattleFriends());
}

bool QXFriendBattle::IsFigthable(const XString& scene, unsigned unit) const {
    XString key;
    key.Format("%u@%s", unit, scene.c_str());
    return !passed.contains(key);
}

void QXFriendBattle::FlushFriends(const stl::shared_ptr<HeroParts>& forHero,
                                  const NetPacket_FriendBattle_FlushFriends& packet) {
    for (unsigned slot = 0; slot < friends.size(); ++slot) {
        const auto& [name, profession, level] = packet.friends[slot];
        auto unit = QXPlayerUnit::make();
        if (unit->Initialize(slot, name, profession, level)) friends[slot] = {name, unit};
    }
    hero = forHero;
    heroName = forHero->get_ShowName();
    heroLevel = forHero->get_Level();
    event(this, kFriends);
}

void QXFriendBattle::SynchPassed(const NetPacket_FriendBattle_SynchPassed& packet) {
    passed = {packet.passed.begin(), packet.passed.end()};
    event(this, kPassed);
}

void QXFriendBattle::SynchAssist(int value) {
    assist = value;
    event(this, kAssist);
}

}  // namespace Tarnhold
