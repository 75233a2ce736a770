// Friends and the blacklist, battles beside a friend, and the hometown's exchange.
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/subject/shops/qx_subject_hometown.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/subject/stages/qx_subject_friend_battle.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

SocietyAttribute recordOf(const SocietyNetDefine& player) {
    return {.keptValue = player.keptValue,
            .level = int16_t(player.level),
            .profession = player.profession,
            .keptByte = player.keptByte,
            .stealableFields = player.stealableFields,
            .shownNumber = player.shownNumber,
            .flags = player.flags};
}

}  // namespace

void ProcessPacket_DeleteSociety(TcpClient*, NetPacket_String& packet) {
    if (auto society = leadSubject(&HeroParts::societySubject)) society->DelSociety(packet.text);
}

void ProcessPacket_UpdateSociety(TcpClient*, NetPacket_UpdateSociety& packet) {
    if (auto society = leadSubject(&HeroParts::societySubject))
        society->AddSociety(packet.name, recordOf(packet));
}

void ProcessPacket_FlashSociety(TcpClient*, NetPacket_FlashSociety& packet) {
    if (auto society = leadSubject(&HeroParts::societySubject))
        society->FlashSociety(packet.name, recordOf(packet));
}

void ProcessPacket_FriendBattleFlush(TcpClient*, NetPacket_FriendBattle_FlushFriends& packet) {
    if (auto battles = leadSubject<QXFriendBattle>()) battles->FlushFriends(leadHero(), packet);
}

void ProcessPacket_FriendBattleSynch(TcpClient*, NetPacket_FriendBattle_SynchPassed& packet) {
    if (auto battles = leadSubject<QXFriendBattle>()) battles->SynchPassed(packet);
}

void ProcessPacket_FriendBattleAssist(TcpClient*, NetPacket_Int& packet) {
    if (auto battles = leadSubject<QXFriendBattle>()) battles->SynchAssist(packet.value);
}

void ProcessPacket_YearnHometown(TcpClient*, NetPacket_Int& packet) {
    if (auto hometown = leadSubject<QXYearnHometown>()) hometown->SynchExchanges(unsigned(packet.value));
}

}  // namespace Tarnhold
