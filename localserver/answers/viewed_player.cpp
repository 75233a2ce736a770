// Whoever the hero looks at wears the first weapon of his profession, set with gems, and has one buddy, a
// trained spirit and a famous friend. Townsmen have two foxes.
#include "Classes/att/row_lookup.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "localserver/answers.h"
#include "localserver/arena.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint32_t kOwnerIsViewed = 1;
constexpr uint32_t kBuddy = 1, kBuddysWeapon = 101;
constexpr uint32_t kWeapons[] = {103, 101, 103, 105};  // by profession
constexpr uint32_t kWeaponSlot = 1, kRedGem = 301, kBlueGem = 311;
constexpr int kTrainedEachLevel = 20;
constexpr uint32_t kFirstFriend = 1;

BattleData figuresOfBuddy() {
    BattleData stats;
    stats[BattleDataExClassify::MaxLife].x = 900;
    stats[BattleDataExClassify::PhysicDamage].x = 90;
    return stats;
}

// One goes into fights with him, the other follows.
std::vector<Pet> foxesOf(const Hero& hero) {
    Pet carried = startingCompanions().pets.front(), follower = carried;
    carried.level = follower.level = uint32_t(hero.level);
    carried.carried = 1;
    follower.stars = 3;
    follower.followSlot = 1;
    return {carried, follower};
}

}  // namespace

// A townsman, a rival of the arena, or a passer-by.
Hero heroCalled(Session& session, const XString& name) {
    for (unsigned rank = 1; rank < kLastRank; ++rank) {
        if (nameOfRival(rank) == name) return rivalAt(session.hero(), rank).hero;
    }
    Hero hero;
    hero.name = name;
    hero.level = 12;
    if (const Townsman* townsman = findTownsman(name)) {
        hero.profession = townsman->profession;
        hero.level = townsman->level;
        hero.companions.pets = foxesOf(hero);
    } else if (const auto stroller = findStroller(name)) {
        hero.profession = stroller->profession;
        hero.level = stroller->level;
        hero.stored(SingleValue_VipLevel) = stroller->vipLevel;
        hero.fashionClassify = FashionClassify(stroller->fashion);
    }
    hero.stored(SingleValue_Combat) = combatOfLevel(unsigned(hero.level));
    for (int& trained : hero.spirit.trained)
        trained = hero.level * kTrainedEachLevel;
    if (const auto* profession = QXHeroUnit::FindProfession(hero.profession))
        addStartingSkills(hero, *profession);
    hero.famous.met = {{.id = kFirstFriend, .level = 2}};
    return hero;
}

void answerViewPlayer(Session& session, const NetPacket_String& request) {
    const Hero hero = heroCalled(session, request.text);
    NetPacket_SynchPlayer player;
    player.name = hero.name;
    player.profession = uint8_t(hero.profession);
    player.level = uint16_t(hero.level);
    player.roleValue = hero.GetSingleValue(SingleValue_VipLevel);
    player.displayValues = {0, hero.fashionClassify};  // his pet and his outfit
    player.combat = {hero.GetSingleValue(SingleValue_Combat)};
    player.stats = battleFiguresOf(hero);
    session.send(player);
}

void answerViewBuddy(Session& session, const NetPacket_IntString& request) {
    NetPacket_SynchBuddyOfPlayer buddy;
    buddy.buddyId = request.value == 0 ? kBuddy : 0;
    buddy.level = 8;
    buddy.stats = figuresOfBuddy();
    session.send(buddy);
}

void answerViewPets(Session& session, const NetPacket_String& request) {
    NetPacketSynchPet message;
    message.owner = kOwnerIsViewed;
    for (const Pet& pet : heroCalled(session, request.text).companions.pets) {
        static_cast<PetNetDefine&>(message) = pet;
        session.send(message);
    }
    message.petId = -1;
    session.send(message);
}

void answerViewSubject(Session& session, const NetPacket_StringString& request) {
    Hero hero = heroCalled(session, request.text);
    NetPacket_EnableSubject answer;
    answer.owner = kOwnerIsViewed;
    answer.name = request.text2;
    const auto subjects = subjectsOf(hero);
    if (const Subject* asked = firstRow(subjects, [&](auto& subject) { return subject.name == answer.name; }))
        answer.xml = asked->xml;
    session.send(answer);
}

void answerViewEquipment(Session& session, const NetPacket_IntString& request) {
    NetPacket_SynchPlayersItems page;
    const uint32_t weapons[] = {kWeapons[heroCalled(session, request.text).profession], kBuddysWeapon};
    page.unitIndex = size_t(request.value) < std::size(weapons) ? request.value : -1;
    if (page.unitIndex >= 0) {
        const Goods weapon{.itemId = weapons[page.unitIndex], .holes = {kRedGem, kBlueGem}};
        page.items = {weapon.define(kWeaponSlot)};
    }
    session.send(page);
}

}  // namespace localserver
