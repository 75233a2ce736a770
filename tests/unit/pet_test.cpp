// Pets and buddies: what they add to the hero, what he may do with them, and that the server agrees.
#include "Classes/att/attribute_content.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/pet_tables.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/unit/qx_petunit.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;
using enum BattleDataExClassify;
using WalletClassify::Backpack, WalletClassify::Equipment;

namespace {

constexpr int kFox = 1, kTurtle = 2;
constexpr unsigned kMonk = 1, kScholar = 2;
constexpr unsigned kSword = 101, kDew = 503, kHerb = 504, kTalisman = 505, kEgg = 601, kFruit = 603;
constexpr int kFireDan = 611, kShellDan = 612;

struct Breed {
    int kind = kFox;
    uint32_t level = 1, exp = 0, quality = 0, stars = 0;
    std::array<uint32_t, 3> aptitudes = {400, 300, 200};
    bool carried = false;
    int follows = 0;
    uint32_t egg = 1;
    std::array<int32_t, 4> dans = {0, -1, -1, -1};

    PetNetDefine define() const {
        return {kind,         exp,          level,   quality, stars, aptitudes[0],
                aptitudes[1], aptitudes[2], carried, follows, egg,   dans};
    }
};
using Breeds = std::vector<Breed>;

class PetTest : public LeadHeroTest {
protected:
    // A hero of level 20 whose bag holds these items, one kind a slot.
    void logInWith(const Breeds& breeds, const std::vector<std::pair<unsigned, int>>& items = {}) {
        logIn([&](ServerHero& lin) {
            lin.level = 20;
            lin.stored(Money_Copper) = 15'000;
            lin.wallets = {};
            for (auto [item, count] : items)
                lin.wallets.add(item, count);
            lin.companions = {};
            for (const Breed& breed : breeds)
                lin.companions.pets.push_back({breed.define()});
        });
        listening_ = hero().pets->petEvent.subscribe([this](auto&, PetEvent event, int a, int b) {
            events_.push_back({int(event), a, b});
        });
    }

    // Only in the client.
    static void keep(const Breeds& breeds) {
        hero().pets->all.clear();
        for (const Breed& breed : breeds) {
            NetPacketSynchPet message;
            static_cast<PetNetDefine&>(message) = breed.define();
            auto newcomer = stl::shared_ptr<QXPetUnit>::make();
            newcomer->Initialize(app().leadHero, message);
            hero().pets->Pet_Add(newcomer, false);
        }
    }

    static QXPetUnit& pet(unsigned index) { return *hero().pets->all.at(index - 1); }
    static auto aptitudes(const auto& one) {
        return std::array{one.strength, one.intelligence, one.physique};
    }

    using Events = std::vector<std::array<int, 3>>;
    Events takeEvents() {
        quieten();
        return std::exchange(events_, {});
    }

    void expectSamePets() {
        auto values = [](const auto& one) {
            return std::tuple(one.level, one.experience, one.quality, one.stars, aptitudes(one),
                              bool(one.carried), one.eggId, one.internalDans);
        };
        ServerHero theirs = serverHero();
        ASSERT_EQ(hero().pets->all.size(), theirs.companions.pets.size());
        for (unsigned index = 1; const localserver::Pet* his = theirs.companions.pet(index); ++index) {
            EXPECT_EQ(int(pet(index).record->ID), his->petId);
            EXPECT_EQ(values(pet(index)), values(*his)) << index;
            EXPECT_EQ(hero().pets->IsFollower(hero().pets->get_PetUnit(index)), his->followSlot != 0)
                << index;
        }
        for (unsigned slot = 0; slot < QXWallet::kBackpackBaseSlots; ++slot) {
            const GoodsPtr mine = hero().get_Goods(Backpack, slot);
            const localserver::Goods* his = theirs.wallets.at({Backpack, slot});
            EXPECT_EQ(mine ? mine->record->ID : 0, his ? his->itemId : 0) << slot;
            EXPECT_EQ(mine ? mine->get_Stack() : 0, his ? his->count : 0) << slot;
        }
        expectSameNumbers();
    }

private:
    Events events_;
    Tovic::Subscription listening_;
};

TEST_F(PetTest, SharesAndCombatValue) {
    auto follower = [](int slot, uint32_t stars) {
        return Breed{
            .level = 31, .quality = 2, .stars = stars, .aptitudes = {1000, 800, 600}, .follows = slot};
    };
    const Breed carried{.carried = true};
    const struct {
        const char* name;
        Breeds pets;
        std::array<int, 3> strengthDexterityIntelligence;
        unsigned value;
    } cases[] = {
        {"a tenth of a common pet", {carried}, {8, 4, 6}, 36},
        {"whole hundreds, by the last quality",
         {{.level = 11, .quality = 9, .aptitudes = {1099, 199, 500}, .carried = true}},
         {120, 60, 12},
         407},
        // 100 * 1.06 is 105 in single precision; the value counts the followers twice.
        {"followers", {carried, follower(1, 2), follower(2, 2), follower(3, 1)}, {113, 67, 90}, 1109},
        {"followers alone", {follower(1, 2), follower(2, 2)}, {0, 0, 0}, 0},
        {"dans", {{.carried = true, .dans = {kFireDan, 0, kShellDan, kDew}}}, {8, 4, 6}, 36 + 240},
    };
    logInWith({});
    for (const auto& one : cases) {
        keep(one.pets);
        const BattleData& stats = hero().petStats;
        EXPECT_EQ((std::array{stats[Strenth].x, stats[Dexterity].x, stats[Intelligence].x}),
                  one.strengthDexterityIntelligence)
            << one.name;
        EXPECT_EQ(hero().pets->CombatValue_PetValue(), one.value) << one.name;
    }
    for (auto [a, b, c, formation] : {std::array{1u, 1u, 0u, 0u}, {1, 1, 1, 1}, {5, 5, 4, 4}, {9, 9, 9, 5}}) {
        keep({follower(1, a), follower(2, b), follower(3, c)});
        EXPECT_EQ(hero().pets->GetPetStarFormationClassify(), formation);
    }
}

TEST_F(PetTest, RisesLevelByLevelButNeverAboveItsHero) {
    logInWith({});
    const auto& table = petTables().petLevels;
    const unsigned full = unsigned(table[20].exp), last = unsigned(table.back().exp);
    const struct {
        int heroLevel;
        unsigned level, gain, levelAfter, expAfter;
    } cases[] = {
        {20, 1, 79, 1, 79},
        {20, 1, 80, 2, 0},
        {20, 1, 80 + 130 + 5, 3, 5},
        {20, 20, full + 9, 20, full},
        {20, 1, UINT32_MAX, 20, full},
        {999, 500, last + 1, 501, 1},
    };
    for (const auto& one : cases) {
        hero().role->level = one.heroLevel;
        keep({{.level = one.level}});
        pet(1).AddExp(one.gain);
        EXPECT_EQ(std::pair(pet(1).level, pet(1).get_Exp()), std::pair(one.levelAfter, one.expAfter));
    }
}

TEST_F(PetTest, IsHatchedCarriedFedAndWithdrawn) {
    logInWith({{.level = 3, .exp = 50}, {}}, {{kEgg, 1}, {kFruit, 2}});
    ASSERT_TRUE(hero().pets->Pet_Hatch(0));
    EXPECT_EQ(takeEvents(), (Events{{0, 2, 0}}));
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 5000);
    EXPECT_EQ(pet(3).GetInternalDanCount(), 1);
    expectSamePets();

    const int strengthAlone = (*hero().battleData)[Strenth].x;
    ASSERT_TRUE(hero().pets->Pet_Carry(2, true));
    quieten();
    ASSERT_TRUE(hero().pets->Pet_Carry(3, true));
    EXPECT_EQ(takeEvents(), (Events{{3, 2, 0}, {3, 2, 0}}));
    EXPECT_EQ(hero().pets->GetCarryPetName(), pet(3).record->Name);
    EXPECT_GT((*hero().battleData)[Strenth].x, strengthAlone);
    EXPECT_TRUE(hero().GetPetActionShape());
    expectSamePets();

    // The first to go would move the second up, and the eater with him.
    ASSERT_TRUE(hero().pets->Pet_GobbleUp(3, {1, 2}, {1}, true));
    EXPECT_EQ(takeEvents(), (Events{{1, (50 + 80 + 130 + 50) + 50 + 2 * 500, 1}}));
    EXPECT_EQ(pet(1).level, 6u);
    EXPECT_EQ(hero().pets->carriedPet.lock(), hero().pets->get_PetUnit(1));
    expectSamePets();

    ASSERT_TRUE(hero().pets->Pet_CancelCarry(1, true));
    EXPECT_EQ(takeEvents(), (Events{{4, 0, 0}}));
    EXPECT_EQ((*hero().battleData)[Strenth].x, strengthAlone);
    EXPECT_FALSE(hero().GetPetActionShape());
    expectSamePets();
}

TEST_F(PetTest, ANewPetDoesNotBringAFormerFollowerBack) {
    logInWith({{.follows = 1}, {}}, {{kEgg, 1}});
    ASSERT_TRUE(hero().pets->Pet_Follow(0, 2, true));
    ASSERT_TRUE(hero().pets->Pet_Hatch(0));
    EXPECT_EQ(takeEvents(), (Events{{10, 0, 0}, {0, 2, 0}}));
    EXPECT_EQ(hero().pets->followers[0].lock(), hero().pets->get_PetUnit(2));
    expectSamePets();

    for (auto [position, index] : {std::pair(3, 1), {-1, 1}, {0, 9}})
        receive(NetPacket_IntInt(320, position, index));
    EXPECT_EQ(takeEvents().size(), 3u);
    expectSamePets();
}

TEST_F(PetTest, GetsDansAndNewAptitudes) {
    logInWith({{.level = 10}}, {{kTalisman, 3}, {kHerb, 2}, {kDew, 1}});
    int dan = 0;
    std::array<unsigned, 3> offer{};
    auto gathering = screens<PetScreens>().danGathered.subscribe([&](int item) { dan = item; });
    auto rolling = screens<PetScreens>().aptitudesRolled.subscribe(
        [&](int a, int b, int c) { offer = {unsigned(a), unsigned(b), unsigned(c)}; });
    ASSERT_TRUE(hero().pets->Pet_OpenAcupoint(1, 1, true));
    ASSERT_TRUE(hero().pets->Pet_GatherInternalDan(1, true));
    ASSERT_TRUE(hero().pets->Pet_ResetAtt(1, true));
    expectSamePets();

    ASSERT_TRUE(hero().pets->Pet_InlayInternalDan(1, 1, unsigned(dan), true));
    ASSERT_TRUE(hero().pets->Pet_SureReset(1, offer[0], offer[1], offer[2], true));
    expectSamePets();
    EXPECT_EQ(aptitudes(pet(1)), offer);
    EXPECT_EQ(pet(1).GetAcupointCount(), 2);
    EXPECT_EQ(pet(1).GetInternalDanCount(), 1);
    QXPetUnit::DanBuff buff;
    EXPECT_FALSE(pet(1).GetInternalDanBuffAtt(0, buff));
    ASSERT_TRUE(pet(1).GetInternalDanBuffAtt(1, buff));
    EXPECT_EQ(std::pair(buff.buff->ID, buff.odds),
              dan == kFireDan ? std::pair(1u, 150u) : std::pair(2u, 200u));

    ASSERT_TRUE(hero().pets->Pet_PickInternalDan(1, 1, true));
    EXPECT_EQ(takeEvents(), (Events{{6, 1, 0}, {7, 1, dan}, {5, 0, 0}, {8, 1, 0}}));
    EXPECT_EQ(hero().Wallet_NumOfItem(unsigned(dan)), 1);
    expectSamePets();
}

TEST_F(PetTest, AStarBringsTheBestOfBothAndOfTheEgg) {
    logInWith({{.aptitudes = {100, 900, 100}}, {.aptitudes = {700, 100, 100}}});
    ASSERT_TRUE(hero().pets->Pet_UpStar(2, 1, true));
    EXPECT_EQ(takeEvents(), (Events{{9, 0, 0}}));
    EXPECT_EQ(aptitudes(pet(1)), (std::array{700u, 900u, 216u}));
    expectSamePets();

    const std::array<uint32_t, 3> weak = {1, 1, 1};
    const struct {
        const char* name;
        Breed pet;
        int partner;
        unsigned stars, strength;
    } cases[] = {
        {"a quality beyond the table", {.quality = 50, .aptitudes = weak}, 2, 1, 235},
        {"a sixth star", {.quality = 2, .stars = 5, .aptitudes = weak}, 2, 6, 320},
        {"its own partner", {.aptitudes = weak}, 1, 0, 1},
        {"an unknown egg", {.aptitudes = weak, .egg = 77}, 2, 1, 1},
    };
    for (const auto& one : cases) {
        keep({one.pet, {.aptitudes = weak}});
        receive(NetPacket_IntInt(319, 1, one.partner));
        EXPECT_EQ(std::pair(pet(1).stars, pet(1).strength), std::pair(one.stars, one.strength)) << one.name;
        EXPECT_EQ(hero().pets->all.size(), one.stars ? 1u : 2u) << one.name;
    }
}

TEST_F(PetTest, RollsWithinWhatItsEggAndStarsAllow) {
    logInWith({{.stars = 99}, {.egg = 77}, {.kind = 77}}, {{kEgg, 1}, {kFruit, 1}});
    std::set<unsigned> rolls;
    std::array<unsigned, 3> roll{};
    for (int i = 0; i < 300 && pet(1).resetAtt(roll[0], roll[1], roll[2]); ++i)
        rolls.insert(roll.begin(), roll.end());
    EXPECT_EQ(rolls, (std::set<unsigned>{300, 400, 500, 600, 700, 800}));  // 200 * 1.4 to 500 * 1.5
    EXPECT_FALSE(pet(2).resetAtt(roll[0], roll[1], roll[2]));
    EXPECT_STREQ(pet(3).record->Name, "未知伙伴");

    QXPetUnit chick;
    const GoodsPtr egg = hero().get_Goods(Backpack, 0);
    EXPECT_FALSE(chick.Initialize(app().leadHero, hero().get_Goods(Backpack, 1)));
    ASSERT_TRUE(chick.Initialize(app().leadHero, egg));
    EXPECT_EQ(aptitudes(chick), (std::array{egg->petStrength, egg->petIntelligence, egg->petPhysique}));
    EXPECT_EQ(std::tuple(chick.level, chick.quality, chick.GetInternalDanCount()), std::tuple(1u, 2u, 1));
}

TEST_F(PetTest, RefusalsSayWhyAndSendNothing) {
    logInWith({}, {{kEgg, 1}, {kFruit, 1}, {kHerb, 1}, {kTalisman, 1}});
    QXHeroUnit& lin = hero();
    const Breed plain, carried{.carried = true}, follower{.follows = 2}, old{.level = 20};
    const Breed twoDans{.dans = {kFireDan, kShellDan, 0, -1}};
    auto upStar = [&] { return lin.pets->Pet_UpStar(1, 2, true); };
    const struct {
        Breeds pets;
        std::function<bool()> action;
        const char* toast;
    } cases[] = {
        {{plain}, [&] { return lin.pets->Pet_Carry(0, true); }, "宠物不存在！"},
        {{carried}, [&] { return lin.pets->Pet_Carry(1, true); }, ""},
        {{follower}, [&] { return lin.pets->Pet_Carry(1, true); }, "随从不能出战"},
        {{plain}, [&] { return lin.pets->Pet_CancelCarry(1, true); }, "宠物已取消出战！"},
        {{plain}, [&] { return lin.pets->Pet_Follow(3, 1, true); }, ""},
        {{carried},
         [&] { return lin.pets->Pet_Follow(0, 1, true); },
         "出战状态的宠物不能成为随从，请取消出战"},
        {Breeds(32), [&] { return lin.pets->Pet_Hatch(0); }, "宠物已达最大数量"},
        {Breeds(31), [&] { return lin.pets->Pet_Hatch(2); }, "此物品不是宠物蛋"},
        {{}, [&] { return lin.pets->Pet_Hatch(1); }, "该宠物蛋不合法！"},
        {{plain, follower}, [&] { return lin.pets->Pet_GobbleUp(9, {2}, {}, true); }, "宠物随从不可吞噬"},
        {{plain}, [&] { return lin.pets->Pet_GobbleUp(1, {}, {}, true); }, "请选择要吞噬的宠物或宠物蛋"},
        {{old}, [&] { return lin.pets->Pet_GobbleUp(1, {}, {1}, true); }, "宠物等级不能超过玩家等级！"},
        {{plain}, upStar, "未选中宠物"},
        {{{.stars = 5}, {.stars = 5}}, upStar, "主宠星级已满，请选择其他宠物"},
        {{plain, {.stars = 1}}, upStar, "副宠不符合条件，请重新选择"},
        {{plain, {.quality = 1}}, upStar, "副宠不符合条件，请重新选择"},
        {{{.stars = 3}, {.kind = kTurtle, .stars = 3}}, upStar, "副宠不符合条件，请重新选择"},
        {{{.stars = 2}, {.kind = kTurtle, .stars = 2, .carried = true}},
         upStar,
         "出战状态的宠物不能成为副宠，请取消出战"},
        {{plain, twoDans}, upStar, "当前宠物身上镶嵌有内丹，不能成为副宠，请摘除内丹"},
        {{plain, {.follows = 1, .dans = {kFireDan}}}, upStar, "当前宠物被设为随从，不能成为副宠"},
        {{plain}, [&] { return lin.pets->Pet_GatherInternalDan(1, true); }, "材料不足！"},
        {{plain}, [&] { return lin.pets->Pet_ResetAtt(1, true); }, "材料不足！"},
        {{plain}, [&] { return lin.pets->Pet_SureReset(1, 100, 0, 100, true); }, ""},
        {{plain}, [&] { return lin.pets->Pet_OpenAcupoint(1, 9, true); }, "宠物 30 级才能开启"},
        {{old}, [&] { return lin.pets->Pet_OpenAcupoint(1, 1, true); }, "材料不足！"},
        {{plain}, [&] { return lin.pets->Pet_InlayInternalDan(1, 0, kHerb, true); }, ""},
        {{twoDans}, [&] { return lin.pets->Pet_PickInternalDan(1, 0, true); }, "宠物初始内丹不可摘取哦！"},
        {{twoDans}, [&] { return lin.pets->Pet_PickInternalDan(1, 2, true); }, ""},
        {{twoDans},
         [&] { return lin.get_Wallet(Backpack)->ResizeSlot(4) && lin.pets->Pet_PickInternalDan(1, 1, true); },
         "背包已满！"},
    };
    for (const auto& one : cases) {
        keep(one.pets);
        EXPECT_FALSE(one.action()) << "case " << &one - cases;
        EXPECT_EQ(takeToast(), one.toast) << "case " << &one - cases;
    }
    lin.ChgCurrency(Money_Copper, 9999);
    EXPECT_FALSE(lin.pets->Pet_Hatch(lin.get_Wallet(Backpack)->FindFirstSlot(kEgg)));
    EXPECT_NE(takeBox(), "");
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(PetTest, ThePlayersFileKeepsPetsBuddiesAndFarm) {
    ServerHero before, after;
    before.companions = {
        {{Breed{.stars = 2, .follows = 3, .dans = {kFireDan, 0, -1, -1}}.define()}}, {{kMonk, 4}}, {}};
    before.home.farm = {{.level = 3}, {}};
    XmlParse file;
    SerializeXml(before, file, 0);
    SerializeXml(after, file, 1);
    const localserver::Pet& kept = after.companions.pets.at(0);
    EXPECT_EQ(std::tuple(kept.stars, kept.followSlot, kept.internalDans),
              std::tuple(2u, 3, std::array{kFireDan, 0, -1, -1}));
    EXPECT_EQ(after.companions.buddies.at(0).level, 4u);
    EXPECT_EQ(std::pair(after.home.farm.size(), after.home.farm[0].level), std::pair(size_t(2), 3));
}

TEST_F(PetTest, AUnitInTownShowsThePetThatTheServerNames) {
    logInWith({});
    NetPacket_SynchPlayerPet message;
    message.unit = hero().unitId;
    for (unsigned kind : {kTurtle, 0}) {
        message.petId = kind;
        receive(message);
        EXPECT_EQ(hero().GetPetActionShape() != nullptr, kind != 0);
    }
}

TEST_F(PetTest, AViewedPlayersPetsAreHisAndTheirEndAsksForHisSkills) {
    logInWith({});
    auto tell = [&](uint32_t owner, const Breed& breed) {
        NetPacketSynchPet message;
        static_cast<PetNetDefine&>(message) = breed.define();
        message.owner = owner;
        receive(message);
    };
    const Breed end{.kind = -1};
    tell(1, {});  // he views nobody yet
    tell(1, end);
    tell(0, end);
    EXPECT_EQ(takeRequests(), Ids{});

    app().netSend(kViewPlayer("Wu"));
    takeRequests();
    const auto viewed = hero().viewedPlayer.hero;
    const int strengthAlone = (*viewed->unit().battleData)[Strenth].x;
    tell(1, {.carried = true});
    tell(2, {.kind = kTurtle, .stars = 2, .follows = 3});
    tell(2, end);
    ASSERT_EQ(viewed->pets->all.size(), 2u);
    EXPECT_EQ(viewed->pets->all[0]->owner.lock(), viewed);
    EXPECT_EQ(viewed->pets->followers[2].lock(), viewed->pets->all[1]);
    EXPECT_GT((*viewed->unit().battleData)[Strenth].x, strengthAlone);
    EXPECT_TRUE(hero().pets->all.empty());
    EXPECT_EQ(takeRequests(), Ids{});

    tell(1, end);
    EXPECT_EQ(sent(kViewSubject).value().text, "Wu");
}

// The news of the bag may come first, and much may have changed since he asked.
TEST_F(PetTest, WhatTheServerConfirmsIsAppliedWithoutATest) {
    logInWith({}, {{kFruit, 1}, {kEgg, 1}});
    ASSERT_TRUE(hero().get_Wallet(Backpack)->ResizeSlot(2));
    const Breed plain, carried{.carried = true}, follower{.follows = 2}, grown{.level = 20};
    const struct {
        const char* what;
        Breeds pets;
        std::function<void()> confirm;
        std::function<bool()> isApplied;
    } cases[] = {
        {"a dan is taken out into a full bag",
         {{.dans = {kFireDan, kShellDan, 0, -1}}},
         [&] { receive(NetPacket_IntInt(318, 1, 1)); },
         [] { return pet(1).GetInternalDanCount() == 1; }},
        {"an acupoint opens whose material is gone already",
         {plain},
         [&] { receive(NetPacket_IntInt(315, 1, 1)); },
         [] { return pet(1).GetAcupointCount() == 2; }},
        {"a follower is carried",
         {carried, follower},
         [&] { receive(NetPacket_Int(309, 2)); },
         [] { return hero().pets->carriedPet.lock() == hero().pets->all[1] && !pet(1).carried; }},
        {"another one is withdrawn than the one that he carries",
         {carried, plain},
         [&] { receive(NetPacket_Int(310, 2)); },
         [] { return hero().pets->carriedPet.lock() == hero().pets->all[0] && pet(1).carried; }},
        {"a pet of his own level eats a follower, and goods that have left the bag",
         {grown, follower, plain},
         [&] {
             NetPacket_GobbleUpArray meal;
             meal.pet = 1, meal.eatenPets = {2}, meal.bagSlots = {0, 5, 1};
             receive(meal);
         },
         [] {
             return hero().pets->all.size() == 2 && !hero().pets->followers[1].lock() &&
                    pet(1).experience > 0 && hero().get_Wallet(Backpack)->get_NumItemSlot() == 0;
         }},
    };
    for (const auto& one : cases) {
        hero().pets->followers = {};
        keep(one.pets);
        one.confirm();
        EXPECT_TRUE(one.isApplied()) << one.what;
        EXPECT_EQ(takeToast(), "") << one.what;
    }
}

// Some servers tell what is left in the bag before they say what it was used for.
TEST_F(PetTest, WhatHasLeftTheBagAlreadyFeedsAndIsNotTakenAgain) {
    logInWith({{.level = 10, .dans = {0, 0, -1, -1}}}, {{kFireDan, 2}, {kFruit, 2}});
    QXWallet& bag = *hero().get_Wallet(Backpack);
    ASSERT_TRUE(hero().pets->Pet_InlayInternalDan(1, 1, kFireDan, true));
    bag.DelSlot(0);
    expectSamePets();
    ASSERT_TRUE(hero().pets->Pet_GobbleUp(1, {}, {2}, true));
    bag.DelSlot(2);
    expectSamePets();
}

TEST_F(PetTest, AFollowerHasOnePlaceAndAnEatenPetLeavesTheTown) {
    logInWith({{.carried = true}, {.follows = 1}, {}});
    receive(NetPacket_IntInt(320, 2, 2));
    EXPECT_FALSE(hero().pets->followers[0].lock());
    EXPECT_EQ(hero().pets->followers[2].lock(), hero().pets->all[1]);

    EXPECT_TRUE(hero().GetPetActionShape());
    ASSERT_TRUE(hero().pets->Pet_GobbleUp(3, {1}, {}, true));
    takeRequests();
    EXPECT_FALSE(hero().GetPetActionShape() || hero().pets->carriedPet.lock());
}

TEST(PetShare, AnAbsurdOneWrapsRound) {
    BattleData hero, share;
    hero[Strenth] = {1, 1};
    share[Strenth] = {INT32_MAX, INT32_MAX};
    hero += share;
    EXPECT_EQ(std::pair(hero[Strenth].x, hero[Strenth].y), std::pair(INT32_MIN, INT32_MIN));
}

class BuddyTest : public LeadHeroTest {
protected:
    void logInWith(const std::vector<localserver::Buddy>& buddies) {
        logIn([&](ServerHero& lin) { lin.companions.buddies = buddies; });
        listening_ = hero().buddies->buddyEvent.subscribe([this](auto& buddy, BuddyEvent event, int place) {
            events.push_back({buddy ? int(buddy->record->ID) : 0, int(event), place});
        });
    }

    void tell(unsigned id, uint8_t slot, uint8_t flags, unsigned level = 1) {
        NetPacket_SynchBuddy message;
        message.buddyId = id;
        message.slot = slot;
        message.flags = flags;
        message.level = level;
        receive(message);
    }

    static const BuddyAttribute* record(unsigned id) { return theAtt.table<BuddyAttribute>().find(id); }
    // The record and the team index of each.
    using Places = std::vector<std::pair<unsigned, unsigned>>;
    static Places places(const std::vector<HeroBuddies::BuddyPtr>& buddies) {
        Places all;
        for (auto& buddy : buddies)
            all.emplace_back(buddy->record->ID, buddy->teamIndex);
        return all;
    }

    using Events = std::vector<std::array<int, 3>>;
    Events events;

private:
    Tovic::Subscription listening_;
};

TEST_F(BuddyTest, IsDismissedAndComesBackWithWhatHeWore) {
    logInWith({{.id = kScholar, .level = 7, .experience = 30}, {.id = kMonk}});
    EXPECT_EQ(places(hero().buddies->orderedBuddies), (Places{{kMonk, 2}, {kScholar, 1}}));
    EXPECT_EQ(hero().buddies->Buddy_GetRankIdByBuddyId(1), 2u);
    const auto scholar = hero().buddies->hired.at(0);
    EXPECT_EQ(std::pair(scholar->role->level, scholar->get_Exp()), std::pair(7, 30u));
    EXPECT_EQ(scholar->get_Wallet(Backpack), hero().get_Wallet(Backpack));

    const GoodsPtr sword = QXGoods::make(kSword);
    ASSERT_TRUE(scholar->get_Wallet(Equipment)->PlaceItem(1, sword));
    const int armed = record(kScholar)->stats[PhysicDamage].x + sword->record->stats[PhysicDamage].x;
    EXPECT_EQ((*scholar->battleData)[PhysicDamage].x, armed);

    receive(NetPacket_Int(60, 3));
    receive(NetPacket_Int(60, 1));
    EXPECT_EQ(places(hero().buddies->hired), (Places{{kMonk, 1}}));
    EXPECT_EQ(places(hero().buddies->orderedBuddies), (Places{{kMonk, 1}}));
    tell(kScholar, 0, 0x81);
    tell(kScholar, 0, 1);
    EXPECT_EQ(hero().buddies->hired.at(1), scholar);
    EXPECT_EQ((*scholar->battleData)[PhysicDamage].x, armed);
    tell(kMonk, 0, 0x81);
    EXPECT_EQ(places(hero().buddies->hired), (Places{{kScholar, 1}}));
    EXPECT_EQ(places(hero().buddies->firedBuddies), (Places{{kMonk, 1}}));
    EXPECT_EQ(events, (Events{{kScholar, 1, 0}, {kScholar, 0, 1}, {kMonk, 1, 0}}));
}

TEST_F(BuddyTest, ArrivesAsTheFlagsSay) {
    logInWith({});
    tell(77, 1, 0);
    tell(kMonk, 9, 3);
    EXPECT_EQ(events, Events{});
    EXPECT_EQ(takeRequests(), Ids{});

    tell(kMonk, 0x81, 0);
    EXPECT_EQ(sent(kAskForBuddy).value().value, 1);
    tell(kScholar, 1, 2);
    EXPECT_EQ(places(hero().buddies->hired), (Places{{kScholar, 1}}));
    EXPECT_EQ(places(hero().buddies->orderedBuddies), (Places{{kScholar, 1}}));
    tell(kMonk, 2, 0x81);
    EXPECT_EQ(places(hero().buddies->firedBuddies), (Places{{kMonk, QXBuddyUnit::kNoPosition}}));
    EXPECT_EQ(events, (Events{{kMonk, 0, 0}, {kScholar, 2, 0}}));
    EXPECT_EQ(takeRequests(), Ids{kAskForBuddy.id});
}

TEST_F(BuddyTest, GrowsByTheServersNumbersAndLeavesTheTableAlone) {
    logInWith({{.id = kMonk}});
    Events values;
    auto listening = hero().singleValueEvent.subscribe(
        [&](SingleValueClassify kind, int value, int unit) { values.push_back({kind, value, unit}); });
    int levelBefore = 0;
    auto hud = screens<LevelScreens>().levelComes.subscribe(
        [&](int) { levelBefore = hero().buddies->hired[0]->role->level; });
    constexpr int kNews[][3] = {{113, 19, 2},  {115, 0, 2}, {115, 0, 2}, {116, 1, 500},
                                {116, 1, 200}, {115, 1, 9}, {115, 2, 3}, {116, -1, 3}};
    for (auto [id, unit, value] : kNews)
        receive(NetPacket_IntInt(uint16_t(id), unit, value));
    EXPECT_EQ(values, (Events{{19, 2, 0}, {19, 2, 0}, {23, 500, 1}, {23, 200, 1}, {19, 9, 1}}));
    EXPECT_EQ(std::tuple(levelBefore, hero().get_Level(), record(kMonk)->level), std::tuple(1, 2, 5));

    Bytes bytes(sizeof(Iocp::NetHeader));
    NetWriteStream out(bytes);
    ASSERT_TRUE(hero().buddies->hired[0]->WriteBattleUnitDefine(out));
    NetReadStream in(bytes.data(), unsigned(bytes.size()));
    uint8_t kind = 0;
    auto copy = QXBuddyUnit::make();
    ASSERT_TRUE(copy->ReadBattleUnitDefine(in.u8(kind)));
    EXPECT_EQ(std::tuple(kind, copy->record, copy->role->level), std::tuple(3, record(kMonk), 9));
    EXPECT_FALSE(copy->get_Wallet(Backpack));
}

TEST_F(BuddyTest, IsHiredOnlyByAHeroWhoQualifies) {
    logInWith({});
    hero().stored(Money_Copper) = 100;
    hero().stored(SingleValue_BLvl) = 3;
    hero().stored(SingleValue_VipLevel) = 2;
    BuddyAttribute affordable;
    affordable.cost = 100, affordable.quality = 3, affordable.requiredVip = 2;
    for (auto demand : {&BuddyAttribute::cost, &BuddyAttribute::quality, &BuddyAttribute::requiredVip}) {
        BuddyAttribute dearer = affordable;
        ++(dearer.*demand);
        EXPECT_FALSE(hero().buddies->Buddy_Hire(&dearer, false));
    }
    BuddyAttribute choosy = affordable;
    choosy.requiredMissions = {3};
    EXPECT_FALSE(hero().buddies->Buddy_Hire(&choosy, false));

    const std::vector<BuddyAttribute> crowd(9, affordable);
    for (const BuddyAttribute& one : crowd) {
        EXPECT_EQ(hero().buddies->Buddy_Hire(&one, false), &one != &crowd.back());
        EXPECT_FALSE(hero().buddies->Buddy_TestHire(&one));
    }
    EXPECT_EQ(hero().buddies->orderedBuddies.front(),
              hero().buddies->hired.back());  // of equal ids, the newest first
}

}  // namespace
