// Whoever the hero looks at is the same swordsman, with one buddy and no pets.
#include "Classes/netpkt/packets_pet.h"
#include "localserver/answers.h"

namespace localserver {

namespace {

constexpr uint32_t kOwnerIsViewed = 1;
constexpr uint32_t kBuddy = 1;
constexpr uint32_t kWeapons[] = {103, 101};  // his, and his buddy's
constexpr uint32_t kWeaponSlot = 1;

BattleData figuresOf(int life) {
    BattleData stats;
    stats[BattleDataExClassify::MaxLife].x = life;
    stats[BattleDataExClassify::PhysicDamage].x = life / 10;
    return stats;
}

}  // namespace

void answerViewPlayer(Session& session, const NetPacket_String& request) {
    NetPacket_SynchPlayer player;
    player.name = request.text;
    player.profession = 2;
    player.level = 12;
    player.roleValue = 2;           // his VIP level
    player.displayValues = {0, 1};  // his pet and his outfit
    player.combat = {900, 300};
    player.stats = figuresOf(1400);
    session.send(player);
}

void answerViewBuddy(Session& session, const NetPacket_IntString& request) {
    NetPacket_SynchBuddyOfPlayer buddy;
    buddy.buddyId = request.value == 0 ? kBuddy : 0;
    buddy.level = 8;
    buddy.stats = figuresOf(900);
    session.send(buddy);
}

void answerViewPets(Session& session, const NetPacket_String&) {
    NetPacketSynchPet end;
    end.owner = kOwnerIsViewed;
    end.petId = -1;
    session.send(end);
}

void answerViewSubject(Session& session, const NetPacket_StringString& request) {
    NetPacket_EnableSubject subject;
    subject.owner = kOwnerIsViewed;
    subject.name = request.text2;
    session.send(subject);
}

void answerViewEquipment(Session& session, const NetPacket_IntString& request) {
    NetPacket_SynchPlayersItems page;
    page.unitIndex = size_t(request.value) < std::size(kWeapons) ? request.value : -1;
    if (page.unitIndex >= 0) page.items = {{kWeapons[page.unitIndex], kWeaponSlot, 1, {}}};
    session.send(page);
}

}  // namespace localserver
