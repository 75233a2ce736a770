// All about another player. Each of them has the same buddy.
#include "Classes/att/item_classify.h"
#include "Classes/att/row_lookup.h"
#include "Classes/common/player_name.h"
#include "Classes/netpkt/packets_pet.h"
#include "localserver/answers.h"
#include "localserver/people.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint32_t kOwnerIsViewed = 1;
constexpr uint32_t kBuddy = 1, kBuddysWeapon = 101;

BattleData figuresOfBuddy() {
    BattleData stats;
    stats[BattleDataExClassify::MaxLife].x = 900;
    stats[BattleDataExClassify::PhysicDamage].x = 90;
    return stats;
}

}  // namespace

Hero heroCalled(Session& session, const XString& name) {
    return heroOf(personCalled(session.hero(), name));
}

void answerViewPlayer(Session& session, const NetPacket_String& request) {
    const Hero hero = heroCalled(session, request.text);
    NetPacket_SynchPlayer player;
    player.name = hero.name;
    player.profession = uint8_t(hero.profession);
    const Guild& guild = session.hero().society.guild;
    if (findByName(guild.members, hero.name)) player.guild = guild.name;
    player.level = uint16_t(hero.level);
    player.roleValue = hero.GetSingleValue(SingleValue_VipLevel);
    player.displayValues = {0, hero.fashionClassify};  // his pet and his outfit
    player.combat = combatValuesOf(hero);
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
    page.unitIndex = request.value == 0 || request.value == 1 ? request.value : -1;
    if (request.value == 0) {
        for (const auto& [place, piece] : heroCalled(session, request.text).wallets.goods)
            page.items.push_back(piece.define(place.slot));
    } else if (request.value == 1) {
        page.items = {Goods{.itemId = kBuddysWeapon}.define(EquipSlot_First)};
    }
    session.send(page);
}

}  // namespace localserver
