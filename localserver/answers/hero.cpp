// A hero is made, and travels to the client: his values, his wallets, his subjects. The client asks for each
// next piece.
#include <algorithm>
#include <random>

#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/vip_level.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/device_clock.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/content.h"
#include "localserver/answers.h"
#include "localserver/arena.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint16_t kMakeHero = messageId("NewHero"), kShowComic = messageId("NewbieComic");

_GUID newGuid() {
    std::random_device random;
    return std::bit_cast<_GUID>(std::array{random(), random(), random(), random()});
}

// Where he left, there may be no map any more.
void leadBackToAMap(Hero& hero) {
    const HeroAttribute* record = HeroParts::FindProfession(hero.profession);
    if (!record || getFileData("scene/" + hero.scene, "rb", false)) return;
    hero.scene = record->scene;
    hero.x = record->location.x;
    hero.y = record->location.y;
}

}  // namespace

Hero newHero(const XString& name, const HeroAttribute& record, int level) {
    Hero hero;
    hero.level = level;
    hero.name = name;
    hero.guid = newGuid();
    hero.profession = int(record.profession);
    hero.stored(Money_Copper) = record.money;
    hero.stored(Money_Gold) = record.gold;
    hero.stored(SingleValue_Proficiency) = 10 * unsigned(level - 1);  // from the stages on his way
    hero.scene = record.scene;
    hero.x = record.location.x;
    hero.y = record.location.y;

    addStartingGoods(hero);
    addStartingSkills(hero, record);
    hero.companions = startingCompanions();
    hero.society = startingSociety();
    return hero;
}

void enrich(Hero& hero) {
    constexpr int kPlenty = 500'000'000, kVipLevel = 10;
    for (int kind = 0; kind < Money_Count; ++kind)
        hero.stored(MoneyClassify(kind)) = kPlenty;
    for (const auto kind :
         {SingleValue_Reputation, SingleValue_Vitality, SingleValue_Drug, SingleValue_Proficiency})
        hero.stored(kind) = 10'000;
    if (const auto* vip = rowOrLast(vipTables().vipLevels, kVipLevel))
        hero.stored(SingleValue_TotalGold) = unsigned(vip->rechargeNeeded);
    hero.wallets.boughtSlots = QXWallet::kBackpackMostSlots - QXWallet::kBackpackBaseSlots;
    for (const ItemAttribute& item : theAtt.table<ItemAttribute>())
        hero.wallets.add(&item);
}

void sendHeroOrAskForOne(Session& session) {
    if (!session.world.player.hero) {
        return session.send(NetPacket_Null(session.world.showsComic ? kShowComic : kMakeHero));
    }
    session.world.battle = nullptr;
    session.world.helper.reset();
    session.world.war.withdraw();
    Hero& hero = session.hero();
    beginDay(hero);
    hero.spirit.owesRoll = hero.spirit.roll != decltype(hero.spirit.roll)();
    unsigned& vipLevel = hero.stored(SingleValue_VipLevel);  // older files only keep what he has bought
    vipLevel = std::max(vipLevel, unsigned(vipLevelFor(hero.GetSingleValue(SingleValue_TotalGold))));
    hero.stored(SingleValue_Combat) = combatValueOf(hero);
    hero.lastOnline = secondsNow();
    NetPacket_LoadHero message;
    message.name = hero.name;
    message.guid = hero.guid;
    message.flags = uint8_t(hero.profession);
    message.level = hero.level;
    message.copper = hero.GetCurrency(Money_Copper);
    message.gold = hero.GetCurrency(Money_Gold);
    message.xml = documentOf("hero", [&](XmlFields& x) { hero.profileFields(x); });
    session.send(message);
    sendCompanions(session);
}

void tellOfNumbers(Session& session) {
    constexpr uint16_t kLevel = messageId("SynchBuddyLevel"), kLongValue = messageId("SynchSingleDataUInt64");
    constexpr int kLastSentCurrency = 6;
    const Hero& hero = session.hero();
    session.send(NetPacket_IntInt(kLevel, 0, hero.level));
    tellOfVipLevel(session);  // and of gold, of which it can't carry much
    for (int kind = 0; kind <= kLastSentCurrency; ++kind)
        session.set(MoneyClassify(kind), hero.GetCurrency(MoneyClassify(kind)));
    for (int kind = SingleValue_First; kind <= SingleValue_Last; ++kind) {
        if (kind != SingleValue_VipLevel)
            session.set(SingleValueClassify(kind), hero.GetSingleValue(SingleValueClassify(kind)));
    }
    const auto gifts = int64_t(hero.GetSingleValueUint64(SingleValueUint64_TotalLoginAward));
    session.send(NetPacket_IntInt64(kLongValue, SingleValueUint64_TotalLoginAward, gifts));
}

void answerNewHero(Session& session, const NetPacket_NewHero& request) {
    if (session.world.player.hero) return session.refuse(Topic::newHero, "你已经有角色了");
    if (!isUsableName(request.name) || findPerson(request.name, 1))
        return session.refuse(Topic::newHero, "角色名称不可用");
    const auto& professions = theAtt.table<HeroAttribute>();
    auto record = std::ranges::find_if(professions,
                                       [&](auto& one) { return int(one.profession) == request.profession; });
    if (record == professions.end()) return session.refuse(Topic::newHero, "没有这个职业");

    session.world.player.hero = newHero(request.name, *record, session.world.firstLevel);
    welcomeNewcomer(session.hero());
    if (session.world.richHero) enrich(session.hero());
    if (session.world.petFollows) {
        auto& pets = session.hero().companions.pets;
        Pet partner = pets.front();  // of the same quality as what hatches from the best egg
        partner.quality = 4;
        pets.front().carried = 1;
        pets.front().stars = 2;
        for (; partner.stars < 3; ++partner.stars)
            pets.push_back(partner);
    }
    session.confirm(Topic::newHero);
    sendHeroOrAskForOne(session);
}

// The client asks with 0 at first, and then with the last subject's index above its minor index plus 1.
void answerSubject(Session& session, const NetPacket_Int& request) {
    const std::vector<Subject> subjects = subjectsOf(session.hero());
    size_t index = request.value == 0 ? 0 : (uint32_t(request.value) >> 16) + 1;
    NetPacket_SynchSubject message;
    if (index < subjects.size()) {
        message.majorIndex = int16_t(index);
        message.name = subjects[index].name;
        message.xml = subjects[index].xml;
        return session.send(message);
    }
    message.majorIndex = message.minorIndex = -1;
    session.send(message);
    if (const unsigned gift = session.hero().GetSingleValue(SingleValue_Guild))
        session.set(SingleValue_Guild, gift);  // the profile leaves it out
    welcome(session);
}

void welcome(Session& session) {
    leadBackToAMap(session.hero());
    sendOffersForMoney(session);
    tellMasterWhoApplies(session);
    openLotteries(session);
    sendNewcomersTime(session);
    sendIntoTown(session);
    endChallenge(session, false);  // that he has run away from
}

}  // namespace localserver
