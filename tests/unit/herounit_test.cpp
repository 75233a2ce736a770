// The hero's profile, numbers, combat figures and steering, and what is left of him after a logout.
#include "Classes/UI/Controller/layout/pictures_ahead.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/role_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/device_clock.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/subject/activities/qx_subject_login_reward.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/goods/purchase_interface.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/hero_stages.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "localserver/answers.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/witness.h"

using namespace Tarnhold;
using enum BattleDataExClassify;

namespace {

using Stat = BattleData::Stat;

// Fills a block by hand. A stat that is listed twice keeps its last entry. In Stat, x is the plain
// amount and y a bonus in thousandths, so {50, 150} means 50 points and 15 percent.
BattleData figures(std::initializer_list<std::pair<BattleDataExClassify, Stat>> stats) {
    BattleData block;
    for (auto [stat, amount] : stats) {
        block[stat] = amount;
    }
    return block;
}

// A hero who is not logged in, with small tables of his own.
class LoneHero : public GameTest {
protected:
    // The small tables are written first, so they are in place when the base fixture starts and
    // when PrepareLoad(1) looks for the record of profession 1. Tests below depend on their exact
    // numbers.
    void SetUp() override {
        writeContent("db/heroattribute.xml", R"(<table>
            <item ID="7" Guid="00000001-0000-0000-0000-000000000007" Name="first" Profession="1">
                <BD MaxLife="500" MaxMana="80" PhysicDamage="50" Strenth="10"/></item>
            <item ID="8" Guid="00000001-0000-0000-0000-000000000008" Name="second" Profession="1"/></table>)");
        // After the level come the experience that leads to the next one and three growth figures.
        // The nines of level 0 are bait: AddsUpHisFigures expects no growth at that level.
        writeContent("db/csv/level.csv", "level\n0,60,9,9,9\n1,100,0,0,0\n2,200,21,12,33\n3,400,50,50,50\n");
        // The last three cells are the mission to complete, the mission to accept and the level.
        // Mission 9999 is one that the game does not know, and function 5 has no row at all.
        writeContent("db/csv/main_btn_open_rule.csv",
                     "function\n0,a,0,0,0,\n1,b,0,0,1,\n2,c,1,0,20,\n3,d,0,1,0,\n4,e,9999,0,0,\n");
        std::string vip;  // a column a level, whose many rights don't matter here
        // All 76 rows are alike, so the thresholds 50, 100, 500 and 2000 for levels 0 to 3 hold in
        // whichever row they are looked up.
        for (int line = 0; line < 76; ++line) {
            vip += "gold,50,100,500,2000\n";
        }
        writeContent("db/csv/vip.csv", vip);
        GameTest::SetUp();
        lin = QXHeroUnit::make();
        ASSERT_TRUE(lin->PrepareLoad(1));
    }
    void TearDown() override {
        // The hero goes before the base fixture is torn down, and before given_, whose subjects he
        // points to without owning them.
        lin = nullptr;
        GameTest::TearDown();
    }

    // Wraps the attributes in a single element and loads it; the 1 means reading, where 0 would
    // write. A text that cannot be parsed ends only this helper, not the test that called it,
    // though the test is marked as failed.
    void readProfile(const std::string& attributes, int flags = 0) {
        XmlParse profile;
        ASSERT_TRUE(profile.Parse(("<hero " + attributes + "/>").c_str()));
        lin->SerializeXml(profile, 1, flags);
    }
    unsigned slotsOf(WalletClassify kind) const { return lin->get_Wallet(kind)->get_NumSlot(); }

    // Puts a subject with a given battle share in the place of one of the hero's own. The hero
    // holds a bare pointer, so given_ keeps the subject alive as long as the fixture.
    template <class Subject>
    void give(Subject*& pointer, const BattleData& share) {
        const auto subject = stl::shared_ptr<Subject>::make();
        subject->battleShare = share;
        pointer = subject.get();
        given_.push_back(subject);
    }

    stl::shared_ptr<QXHeroUnit> lin;

private:
    std::vector<stl::shared_ptr<QXSubject>> given_;
};

// ---- Loading

TEST_F(LoneHero, TakesTheFirstRecordOfHisProfessionAndSizesHisWallets) {
    // Two records share profession 1, and the earlier one in the file wins.
    EXPECT_EQ(lin->get_Name(), "first");
    EXPECT_EQ(lin->get_Master(), lin);
    std::vector<unsigned> slots;
    for (const auto& wallet : lin->wallets) {
        slots.push_back(wallet->get_NumSlot());
    }
    EXPECT_EQ(slots, (std::vector<unsigned>{11, 20, 8, 8, 60, 50})) << "also without a profile";
    // The backpack has 20 slots plus those bought, up to 100: 7 more make 27, and 80 more just
    // reach the limit. A count of -1 also ends at 100 instead of shrinking the backpack.
    for (auto [bought, size] : {std::pair{"0", 20u}, {"7", 27}, {"80", 100}, {"500", 100}, {"-1", 100}}) {
        readProfile(std::string("backpackAdd=") + '"' + bought + '"');
        EXPECT_EQ(slotsOf(WalletClassify::Backpack), size) << bought;
    }
}

// Nearly every number equals the id of its own value, so two keys that were swapped would show at
// once. The spellings differ on purpose: 024 is octal for 20, 0x15 is 21, and 23x is read up to
// the x. MoJin keeps 20000 here, although a later change through ModifySingleValue is capped at
// 9999.
TEST_F(LoneHero, ReadsEveryKeyOfTheProfileIntoItsPlaceSilently) {
    Witness money(lin->moneyEvent), values(lin->singleValueEvent);
    readProfile(R"(c2="2" c3="3" c4="4" c5="5" c6="6" c7="-7" Stamina="024" Rank="0x15" Exp="23x" Combat="24"
        BExp="25" BLvl="26" TotalGold="27" SP="28" SkyLamp="29" Days="30" BuyStaNum="31" LevelAward="32"
        Reputation="33" Vitality="34" Drug="35" Proficiency="36" XP="37" LoginDays="38" MoJin="20000"
        LastOnline="5000000001" TotalOnline="2" createtime="3" MonthPayEndTime="4" MonthGetPayTime="5"
        TWalletUpdateSecs="6" NewbieEndTime="7" NewbieCharge="8" NewbieGoods="9" FashionClassify="0xA" PayFlag="11"
        TotalLoginAward="0x8000000000000001" CRMAPSIZE="2" CR_0_Name="vq" CR_0_Size="2" CR_vq_0_Value="6"
        CR_vq_1_Value="3" CR_1_Name="none" CR_1_Size="0")");

    // What is not named here must have its default value, so the comparison also finds a key that
    // landed in the wrong field.
    HeroProfile expected{
        .currencies = {0, 0, 2, 3, 4, 5, 6, -7},
        .singleValues = {20, 21, 0, 23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 35, 36, 37, 38, 0, 20000},
        .uint64Values = {0x8000000000000001},
        .walletUpdateSecs = 6,
        .fashionClassify = FashionClassify(10),
        .lastOnline = 5000000001,
        .totalOnline = 2,
        .createTime = 3,
        .payFlags = 11,
        .monthPayEndTime = 4,
        .monthGetPayTime = 5,
        .newbieSecondsLeft = 7,
        .newbieCharge = 8,
        .newbieGoods = 9,
        .chargeRecords = {{"vq", {3, 6}}}};
    EXPECT_EQ(lin->singleValues, expected.singleValues);
    EXPECT_TRUE(expected == *lin);
    // Loading a profile announces nothing, neither for money nor for single values.
    EXPECT_EQ(money.take() + values.take(), "");

    XmlNode written;
    // The full profile is written out before the empty one is read with flags 1. That reading
    // resets everything except the wallet time, the newcomer's seconds, the rank and the total
    // gold. Reading the written node back must then restore all of it, which proves that writing
    // and reading agree.
    lin->SerializeXml(written, 0, 0);
    readProfile("", 1);
    HeroProfile kept{.walletUpdateSecs = 6, .newbieSecondsLeft = 7, .chargeRecords = {}};
    kept.stored(SingleValue_Rank) = 21;
    kept.stored(SingleValue_TotalGold) = 27;
    EXPECT_TRUE(kept == *lin) << "with flags, four values stay";
    lin->SerializeXml(written, 1, 0);
    EXPECT_TRUE(expected == *lin);
}

TEST_F(LoneHero, HearsHowLongTheOffersToNewcomersLastOrWhenTheyEnd) {
    // The key may hold a duration or a moment. A small number such as 600 is taken as the seconds
    // left, one near the present time as the end of the offer, and an end that has passed gives 0.
    // The tolerance of 60 allows for time that passes during the test.
    for (auto [told, left] :
         {std::pair{int64_t(600), 600u}, {secondsNow() + 600, 600}, {secondsNow() - 5, 0}}) {
        readProfile("NewbieEndTime='" + std::to_string(told) + "'");
        EXPECT_NEAR(lin->newbieSecondsLeft, left, 60) << told;
    }
}

TEST_F(LoneHero, FalseCountsInTheProfileDoNotKeepHimBusy) {
    // Both counts claim two thousand million entries while a single one is there. Reading has to
    // stop at what exists; a loop that trusted the counts would hang the test or fill the memory.
    readProfile(R"(CRMAPSIZE="2000000000" CR_0_Name="vq" CR_0_Size="2000000000" CR_vq_0_Value="6")");
    EXPECT_EQ(lin->chargeRecords.size(), 1u);
    EXPECT_TRUE(lin->chargeRecords["vq"].contains(6));
}

TEST_F(LoneHero, HisVipLevelFollowsFromTheGoldThatHeBought) {
    // A level is reached at its exact threshold: 99 gold gives 0 and 100 gives 1. Less than the
    // first threshold of 50 is still level 0, and the largest unsigned number must count as much
    // gold, not as -1.
    for (auto [gold, level] : {std::pair{600u, 2}, {10, 0}, {99, 0}, {100, 1}, {5000, 3}, {~0u, 3}}) {
        lin->stored(SingleValue_TotalGold) = gold;
        lin->FinishLoad();
        EXPECT_EQ(lin->get_VipLevel(), level) << gold;
    }
}

// ---- Numbers

TEST_F(LoneHero, TestsAChangeOfMoneyWithTheBonusOfHisStates) {
    // The limit is 1,000,000,000 inclusive. With a bonus of 500 thousandths a gain of 100 copper
    // counts as 150, so 999,999,850 still has room and 999,999,851 has not. Gold takes no bonus. A
    // debt of 5 passes when nothing changes, and two numbers whose sum exceeds 32 bits must be
    // refused rather than wrap around.
    lin->FinishLoad();
    const struct {
        MoneyClassify kind;
        int held, change, bonus;
        bool allowed;
    } cases[] = {
        {Money_Copper, 999'999'000, 1000, 0, true},
        {Money_Copper, 999'999'000, 1001, 0, false},
        {Money_Copper, 999'999'850, 100, 500, true},
        {Money_Copper, 999'999'851, 100, 500, false},
        {Money_Gold, 999'999'900, 100, 500, true},
        {Money_Gold, 50, -50, 0, true},
        {Money_Gold, 50, -51, 0, false},
        {Money_Gold, -5, 0, 0, true},
        {Money_Gold, 2'000'000'000, INT32_MAX, 0, false},
        {MoneyClassify(8), 0, 0, 0, false},
        {MoneyClassify(-1), 0, 1, 0, false},
    };
    for (const auto& [kind, held, change, bonus, allowed] : cases) {
        NetPacket_AddHeroState state;
        state.kind = PassiveSkillState_ExtraMoney;
        state.perMille = bonus;
        lin->heroStateSubject->OnAddState(state);
        // The held amount is set through ChgCurrency, which reports whether it knows the kind of
        // money. The two kinds that do not exist fail here as well as in the test of the change.
        EXPECT_EQ(lin->ChgCurrency(kind, held), HeroProfile::isKnown(kind));
        EXPECT_EQ(lin->TestChgCurrency(kind, change), allowed) << kind << " " << held << " " << change;
        // A state that gives extra money must not add to experience.
        EXPECT_EQ(lin->GetExtraExp(100), 0);
        // Ends the state, so that the next case starts with its own bonus alone.
        lin->heroStateSubject->OnTimeOver(0);
    }
}

// An event carries the id, the new value and the difference to the old one. Gold goes from 500 to
// 300, hence (1 300 -200), and a change of gold also refreshes the red dots once.
TEST_F(LoneHero, AStoreTellsTheNewValueAndTheChange) {
    readProfile(R"(Exp="200" MoJin="9" TotalLoginAward="7")");
    lin->stored(Money_Gold) = 500;
    Witness money(lin->moneyEvent), values(lin->singleValueEvent), wide(lin->uint64ValueEvent);
    Witness dots(screens<RedDotScreens>().refreshAll), hall(screens<HeroScreens>().guildValueChanged);

    lin->ChgCurrency(Money_Gold, 300);
    EXPECT_EQ(money.take() + dots.take(), "(1 300 -200)()");
    // MoJin is cut to 9999, so the change told is 9990 from the earlier 9. The guild value is
    // stored without a value event but still tells the guild screen. AddExp takes the new total,
    // not a gain: 120 after 200 is told as -80, and 0 is told to nobody.
    lin->ModifySingleValue(SingleValue_MoJin, 12000);
    lin->ModifySingleValue(SingleValue_Guild, 10, false);
    lin->AddExp(0, false);
    lin->AddExp(120, false);
    // The level cannot be changed this way, nor can an id past the last value.
    EXPECT_FALSE(lin->ModifySingleValue(SingleValue_Level, 1) ||
                 lin->ModifySingleValue(SingleValueClassify(41), 1));
    EXPECT_EQ(values.take() + hall.take(), "(40 9999 9990)(23 120 -80)()");
    EXPECT_EQ(lin->GetSingleValue(SingleValue_Guild), 10u);
    // The wide values are unsigned, yet a drop from 7 to 5 has to be told as -2.
    lin->ModifySingleValueUint64(SingleValueUint64_TotalLoginAward, 5);
    EXPECT_EQ(wide.take(), "(1 5 -2)");
}

// The total adds the steps of the levels behind him, from level 1 on: at level 2 it is 100 + 7,
// without the 60 of level 0. Level 5 has no row, so the last one serves for the next step, and the
// total is 100 + 200 + 7.
TEST_F(LoneHero, ExperienceComesFromTheLevelTable) {
    lin->AddExp(7, false);
    for (auto [level, next, total] : {std::tuple{0, 60, 7}, {1, 100, 7}, {2, 200, 107}, {5, 400, 307}}) {
        lin->role->level = level;
        EXPECT_EQ(std::pair(lin->get_MaxExp(), lin->GetTotalExp()), std::pair(next, total)) << level;
    }
}

// ---- Combat figures

TEST_F(LoneHero, AddsUpHisFigures) {
    // A sum takes the amounts of all sources first and then their joint bonus. In the fourth case
    // strength is 10 + 50 + 40, raised by 150 + 50 thousandths to 120. Strength then gives 2 life,
    // 1.5 physical damage and 0.4 defence a point, so damage is 50 + 180 and life 500 + 240. In
    // the last case life is (500 + 80 + 20) * 1.5 = 900, and a bonus of -1000 wipes the damage
    // out.
    const struct {
        int level;
        BattleData equipment, pets;
        std::array<int, 6> expected;  // life, physical damage and defence, magic damage and defence, strength
    } cases[] = {
        {0, {}, {}, {520, 65, 4, 0, 0, 10}},
        {4, {}, {}, {520, 65, 4, 0, 0, 10}},
        {2, {}, {}, {850, 96, 32, 18, 24, 31}},
        {1, figures({{Strenth, {50, 150}}}), figures({{Strenth, {40, 50}}}), {740, 230, 48, 0, 0, 120}},
        {1, figures({{MaxLife, {80, 500}}, {PhysicDamage, {9, -1000}}}), {}, {900, 0, 4, 0, 0, 10}},
    };
    // Each round replaces the level and both blocks, and FlushBD has to reckon anew from them;
    // anything left from the round before would spoil the next sums. Level 4 has no row in the
    // table and so brings no growth.
    for (const auto& [level, equipment, pets, expected] : cases) {
        lin->role->level = level;
        lin->equipStats = equipment;
        lin->petStats = pets;
        lin->figures->FlushBD();
        std::array<int, 6> found;
        std::ranges::transform(
            std::array{MaxLife, PhysicDamage, PhysicDefence, MagicDamage, MagicDefence, Strenth},
            found.begin(), [&](auto stat) { return (*lin->battleData)[stat].x; });
        EXPECT_EQ(found, expected);
        // In the finished block y is no longer a bonus but repeats x.
        for (Stat stat : lin->battleData->values) {
            EXPECT_EQ(stat.x, stat.y);
        }
    }
    // Fills life and mana to their maxima, which come from the last case above and from the record
    // of his profession.
    lin->resetAtt();
    EXPECT_EQ(std::pair(lin->life, lin->mana), std::pair(900, 80));
}

TEST(HeroCombatValue, WeighsEachFigure) {
    // Of the value 1000, and of the bonus 1.
    const std::pair<int, int> worth[] = {{115, 85},  {4000, 0},  {30000, 0}, {1000, 85}, {1000, 55},
                                         {1000, 85}, {1000, 55}, {1000, 55}, {0, 0},     {20000, 0},
                                         {8000, 0},  {0, 0},     {0, 0},     {0, 0}};
    // The kinds of figures count from 1, hence i + 1. Amount and bonus are weighed in separate
    // blocks so that neither hides the other.
    for (int i = 0; i < 14; ++i) {
        const auto stat = BattleDataExClassify(i + 1);
        EXPECT_EQ(std::pair(HeroFigures::CombatValueOf(figures({{stat, {1000, 0}}})),
                            HeroFigures::CombatValueOf(figures({{stat, {0, 1}}}))),
                  worth[i]);
    }
    // The flag picks the damage that counts: false the physical, true the magic. A point is worth
    // 5 here. The goods' 100 thousandths on a base of 100 are ten points, so 50, their own 2
    // points give 10, and Stiff gives 50. With true, one point of magic damage gives 5 and Stiff
    // again 50. The role has 30 points worth 150, and a tenth more for the bonus.
    const BattleData base = figures({{PhysicDamage, {100, 0}}, {MagicDamage, {30, 100}}});
    const BattleData goods = figures({{PhysicDamage, {2, 100}}, {MagicDamage, {1, 0}}, {Stiff, {1, 0}}});
    EXPECT_EQ(CombatValue_GoodsValue(false, base, goods), 50 + 10 + 50);
    EXPECT_EQ(CombatValue_GoodsValue(true, base, goods), 5 + 50);
    EXPECT_EQ(CombatValue_RoleValue(true, base), 150 + 15);
}

TEST_F(LoneHero, HisCombatValueIsTheSumOfItsSources) {
    Witness outfit(lin->figures->fashionEvent);
    // What his profession gives him is not counted: without growth, goods or subjects his value is
    // 0.
    lin->figures->FlushBD();
    EXPECT_EQ(lin->figures->CombatValue_TotalValue(), 0);
    EXPECT_EQ(outfit.take(), "");

    // The shares double from source to source and count point for point, so a sum tells which
    // sources are in it.
    auto critical = [](int value) { return figures({{Critical, {value, 0}}}); };
    lin->role->level = 2;
    lin->equipStats = critical(1'000);
    give(lin->cultureGodSubject, critical(2'000));
    give(lin->fashionSubject, critical(4'000));
    give(lin->skillSubject, critical(8'000));
    give(lin->guildSubject, critical(16'000));
    give(lin->famousSubject, figures({{Strenth, {100, 900}}}));
    lin->fashionClassify = FashionClassify(3);
    // Help from the guild is begun and ended again. The outfit must be announced once over both
    // calls, and one help counted.
    lin->figures->GuildHelp();
    lin->figures->EndGuildHelp();

    // Growth of 21, 12 and 33 at level 2 gives 31 for physical damage, 37 for 330 life at 115
    // thousandths, 28 for defence, and 18 and 24 for the magic pair, each rounded down. The famous
    // person's 100 strength gives 200 life worth 23, 150 damage and 40 defence; his bonus of 900
    // adds nothing.
    constexpr int kGrowth = 31 + 37 + 28 + 18 + 24, kFamous = 23 + 150 + 40;
    EXPECT_EQ(lin->figures->CombatValue_RoleValue(), 2'000 + kGrowth);
    EXPECT_EQ(lin->figures->CombatValue_FamousValue(), kFamous);
    // Skill and guild together, 8,000 + 16,000.
    EXPECT_EQ(lin->figures->CombatValue_PassiveSkillsValue(), 24'000);
    EXPECT_EQ(lin->figures->CombatValue_TotalValue(), 31'000 + kGrowth + kFamous);
    // The war potential exceeds the total by 16,000, the size of the guild's share.
    EXPECT_EQ(lin->figures->GetWarPotential(), 47'000 + kGrowth + kFamous);
    EXPECT_EQ(outfit.take(), "(3 0)");
    EXPECT_EQ(std::pair(lin->figures->guildHelp, lin->guildSubject->guildHelpCount), std::pair(false, 1));
}

// ---- Functions

TEST_F(LoneHero, AnyConditionOpensAFunction) {
    // Lists the open functions as digits. It also asks for -1 and 5, which are not in the table
    // and must stay closed without harm.
    auto open = [&] {
        std::string numbers;
        for (int function = -1; function <= 5; ++function) {
            if (lin->functions->IsFuncOpened(OpenMainBtnClassify(function)))
                numbers += std::to_string(function);
        }
        return numbers;
    };
    EXPECT_EQ(open(), "01") << "level 0, and no missions yet";
    lin->role->level = 20;
    EXPECT_EQ(open(), "012");
    // One level below what function 2 asks for, so that later only the finished mission can open
    // it. FinishLoad provides the mission subject that the next steps need.
    lin->role->level = 19;
    readProfile("");
    lin->FinishLoad();
    EXPECT_EQ(open(), "01");
    ASSERT_TRUE(lin->missionSubject && lin->missionSubject->AcceptMission(1));
    EXPECT_EQ(open(), "013");
    // A mission that is completed still counts as accepted, so function 3 remains open.
    ASSERT_TRUE(lin->missionSubject->CompleteMission(1));
    EXPECT_EQ(open(), "0123");
}

TEST_F(LoneHero, SaysWhenAFunctionOpens) {
    int function = 0;
    // The texts stand in the order of the functions from 0 to 5; the counter moves on with each.
    // Function 4 names a mission that cannot be found, and 5 has no rule.
    for (const char* text : {"此功能不开放", "开放", "20级完成[初到青石镇]任务后开放",
                             "接取[初到青石镇]任务后开放", "完成[未知任务]任务后开放", "无此功能"}) {
        EXPECT_STREQ(lin->functions->GetFuncOpenRuleDescription(OpenMainBtnClassify(function++)), text);
    }
    EXPECT_STREQ(lin->functions->GetFuncOpenRuleTip(OpenMainBtnClassify(1)), "此功能将于开放");
}

// ---- Logged in

class HeroInTown : public LeadHeroTest {
protected:
    // He knows a famous person, has trained his spirit, and is in the townsmen's guild.
    void logInAsVeteran() {
        logIn([](ServerHero& lin) {
            lin.level = 30;
            lin.famous.met = {{.id = 1}};
            lin.spirit.trained = {0, 0, 70};  // physical damage
            lin.society.guild = {};
            lin.progress.missions[1] = 0;
        });
        // The guild is joined from the client after the login. Its messages are let through and
        // the toast is taken away, so that a test does not find it among its own.
        hero().guildSubject->ApplyGuild("听雨楼", false);
        quieten();
        takeToast();
    }

    // Every object of his models, under the name of its kind.
    static std::multimap<std::string, std::weak_ptr<void>> partsOfHero() {
        // The pointers are weak, so the list itself keeps nothing alive. A test can log out and
        // then ask whether each part has expired.
        std::multimap<std::string, std::weak_ptr<void>> parts;
        auto add = [&](const char* kind, const auto& models) {
            const size_t before = parts.size();
            for (const auto& model : models) {
                if (model) parts.emplace(kind, model);
            }
            // An empty group would pass a later check for leftovers without testing anything, so
            // every kind has to bring at least one object.
            EXPECT_GT(parts.size(), before) << "he has no " << kind;
        };
        QXHeroUnit& lin = hero();
        add("hero", std::array{app().leadHero});
        add("wallet", lin.wallets);
        add("goods", lin.get_Wallet(WalletClassify::Backpack)->get_Slots());
        add("pet", lin.pets->all);
        add("buddy", lin.buddies->hired);
        add("mission", lin.missionSubject->get_ActiveMissions());
        add("field", lin.homeSubject->fields);
        add("guild", std::array{lin.guildSubject->guild});
        add("famous person", std::array{lin.famousSubject->getUnitByID(1)});
        add("chat", std::array{lin.chat->get_Chat(0), lin.chat->get_Chat(1), lin.chat->get_Chat(2),
                               lin.chat->get_Chat(3)});
        add("mailbox", std::array{lin.mail->tipinfo});
        add("mail", std::array{lin.mail->tipinfo->FindTipinfo(lin.mail->tipinfo->FindTipinfo("SystemGift"))});
        for (size_t i = 0; i < lin.get_Subjects().size(); ++i) {
            const auto subject = lin.get_Subjects().at(i);
            add(subject->get_SubjectName(), std::array{subject});
        }
        return parts;
    }
};

TEST_F(HeroInTown, MirrorsTheServersNumbers) {
    logIn([](ServerHero& hero) {
        hero.level = 9;
        hero.stored(Money_Skill) = 77;
        hero.stored(SingleValue_Reputation) = 5;
        hero.chargeRecords["vq"] = {3, 6};
    });
    expectSameNumbers();
    EXPECT_EQ(hero().chargeRecords, serverHero().chargeRecords);

    Witness values(hero().singleValueEvent), wide(hero().uint64ValueEvent);
    // Of the four indices only 0x10000 + 39 leads to an event, which names 39 without the high
    // part. The change equals the whole value, as it was 0 before.
    for (int index : {0, 40, -0x10000 + 2, 0x10000 + 39}) {
        receive(NetPacket_IntInt64(114, index, 1LL << 40));
    }
    EXPECT_EQ(wide.take(), "(39 1099511627776 1099511627776)");
    // Reputation starts at 5. The plain index sets 6 and tells a change of 0; with 0x10000 added,
    // the step from 6 to 9 is told as 3.
    receive(NetPacket_IntInt(113, 33, 6));
    receive(NetPacket_IntInt(113, 0x10000 + 33, 9));
    EXPECT_EQ(values.take(), "(33 6 0)(33 9 3)") << "only the second is announced as a gain";
}

TEST_F(HeroInTown, FollowsWhatTheServerPaysAndGrants) {
    logIn();
    localserver::World world = server.world();
    // A session on the server's own world makes the payments as a request would, but its answers
    // stay in a list until they are pushed below.
    localserver::Session session(world, localserver::Port::game);
    const auto& levels = heroTables().heroLevels;
    session.grant(Money_Skill, 30);
    EXPECT_TRUE(session.pay(Money_Skill, 30) && session.pay(SingleValue_Stamina, 5));
    // The 30 that were granted have just been spent, so not even 1 more can be paid; a negative
    // price is refused too, as it would hand out gold.
    EXPECT_FALSE(session.pay(Money_Skill, 1) || session.pay(Money_Gold, -1));
    // Enough for levels 1 and 2 and 4 points more, which must make him level 3 with 4 left over.
    session.grantExp(unsigned(levels[1].exp + levels[2].exp + 4));
    session.setTimer(TimePool_PetGift, 600);
    for (const auto& answer : session.answers) {
        server.pushBytes(answer);
    }
    // The session worked on its own hero. He is stored on the server as well, or the two sides
    // would differ and the next login would bring the old numbers.
    change([&](ServerHero& hero) { hero = session.hero(); });
    expectSameNumbers();
    EXPECT_EQ(std::pair(hero().get_Level(), hero().get_Exp()), std::pair(3, 4u));

    logOut();
    logIn();
    expectSameNumbers();
    EXPECT_NEAR(hero().timePoolSubject->GetTimerLastSecs(TimePool_PetGift), 570, 30);
}

TEST_F(HeroInTown, HisGuildHisFamousPersonsAndHisSpiritCountInHisFigures) {
    logInAsVeteran();
    frame();
    EXPECT_EQ(hero().GetGuildName(), "听雨楼");
    XString master = "柳如烟";
    EXPECT_EQ(hero().GetGuildPosition(master), "宗主");
    EXPECT_GT(hero().figures->CombatValue_FamousValue(), 0);

    const int roleValue = hero().figures->CombatValue_RoleValue();
    // The shares are emptied one after another and not put back, so each comparison is with the
    // block just before it. Only the spirit belongs to the role's value: its 70 points of physical
    // damage are missing at the end, while guild and famous persons leave that value alone.
    for (const char* name : {"Guild", "Famous", "CultureGod"}) {
        const BattleData before = *hero().battleData;
        hero().FindSubject(name)->battleShare = {};
        hero().FlushSubject();
        EXPECT_FALSE(*hero().battleData == before) << name;
    }
    EXPECT_EQ(hero().figures->CombatValue_RoleValue(), roleValue - 70);
}

TEST_F(HeroInTown, TheServerReckonsHisBattlesWithTheSameFigures) {
    logIn([](ServerHero& lin) {
        // Growth, spirit, a forged weapon with a stone and one passive skill each feed the figures
        // in their own way, and client and server must agree on the sum. The loop learns the first
        // skill that fits, since the slot is no longer 0 afterwards.
        lin.level = 12;
        lin.spirit.trained = {100, 0, 7, 6, 5, 4};
        lin.wallets.goods[{WalletClassify::Equipment, 0}] = {.itemId = 102, .forgeLevel = 3, .holes = {301}};
        for (const auto& skill : theAtt.table<SkillAttribute>()) {
            if (skill.classify == SkillClassify_Passive && skill.passive && lin.skills.passiveSlots[0] == 0) {
                lin.skills.learn(skill);
                lin.skills.passiveSlots[0] = skill.ID;
            }
        }
    });
    const BattleData theirs = localserver::battleFiguresOf(serverHero());
    for (const auto stat :
         {MaxLife, MaxMana, PhysicDamage, PhysicDefence, MagicDamage, MagicDefence, Critical})
        EXPECT_EQ(theirs[stat], (*hero().battleData)[stat]) << int(stat);
}

TEST_F(HeroInTown, TakesANewNameAndKeepsWhatStoodUnderTheOldOne) {
    logIn();
    // Both names have an entry for stage 11, with opposite answers. After the renaming the old
    // name's 1 must replace the 0 that stood under the new one, and the chicken he fed must be
    // found under the new name.
    hero().homeSubject->IFed = {"Lin"};
    app().profileDoc.AddAttribEx("ShowStage/Lin/11") = "1";
    app().profileDoc.AddAttribEx("ShowStage/小满/11") = "0";
    Witness player(hero().playerEvent);
    receive(NetPacket_String(392, "小满"));
    EXPECT_EQ(hero().get_Name(), "小满");
    EXPECT_EQ(player.take() + takeToast(), "(0 0)恭喜改名成功！");
    EXPECT_NE(textsIn(hero().get_NameRoot()).find("小满"), std::string::npos);
    EXPECT_TRUE(hero().stages->TestBattleStageDLvelShow(11));
    EXPECT_TRUE(hero().homeSubject->HadFedTheirChicken("小满"));
}

TEST_F(HeroInTown, BeginsANewDayOnceHoweverLongHePlays) {
    logIn([](ServerHero& hero) {
        hero.level = 25;
        hero.offers.seriesDays = 1;
    });
    QXLoginReward& reward = *hero().loginRewardSubject;
    // Uses up today's pick, so that the one found after midnight can only come from the new day.
    // The login itself has already raised the series from 1 to 2.
    reward.GetDayReward(0);
    quieten();
    EXPECT_EQ(std::pair(reward.picksLeft, reward.seriesDays), std::pair(0u, 2u));

    // Moves both sides back by a day: the server's record and the day the client knows. The
    // prayers are set to 2 to show that they start again from 0, and the tiny frames let the
    // client notice the new day with hardly any time passing.
    auto passMidnight = [&] {
        change([](ServerHero& hero) { --hero.day; });
        hero().knownDay = serverDay() - 1;
        hero().guildSubject->prayerCount = 2;
        frame(1e-6f, 3);
        quieten();
    };
    passMidnight();
    EXPECT_EQ(std::pair(reward.picksLeft, reward.seriesDays), std::pair(1u, 3u));
    EXPECT_EQ(reward.cards.size(), 3u);
    EXPECT_EQ(serverHero().offers.seriesDays, 3u);
    EXPECT_EQ(hero().GetSingleValue(SingleValue_MoJin), 30u);
    EXPECT_EQ(hero().guildSubject->prayerCount, 0);

    // The server has already paid for the second new day before the client notices it. The client
    // must keep 60 and neither add to it nor fall back to 30.
    change([](ServerHero& hero) { hero.stored(SingleValue_MoJin) = 60; });  // the server's clock is ahead
    receive(NetPacket_IntInt(113, SingleValue_MoJin, 60));
    passMidnight();
    EXPECT_EQ(hero().GetSingleValue(SingleValue_MoJin), 60u);

    logOut();
    logIn();
    // Two midnights raised the series from 2 to 4. Neither a second login nor more frames on the
    // same day may add another.
    hero().knownDay = serverDay();
    frame(1e-6f, 3);
    quieten();
    EXPECT_EQ(hero().loginRewardSubject->seriesDays, 4u);
}

TEST_F(HeroInTown, WalksAndTellsTheServerWhereTo) {
    logIn();
    ActionShape& figure = *hero().GetActionShape();
    const engine::Point start = figure.get_Location();
    auto onGround = [] { return hero().scene->get_Layer(Layer_Ground)->get_Node()->getChildren()->size(); };
    const size_t unmarked = onGround();

    // A gray figure cannot walk: he gets a toast and the server hears nothing.
    figure.SetGray(true);
    hero().MoveAndSend(start + engine::Point{200, 0}, nullptr);
    EXPECT_EQ(takeToast(), "暂时无法移动");
    EXPECT_EQ(takeRequests(), Ids{});
    figure.SetGray(false);

    // The target lies far below the street and has a fraction. The request must carry the whole
    // numbers of the place where he really stops, or the two sides would disagree about where he
    // stands. One extra node on the ground marks the target until he arrives.
    hero().MoveAndSend({start.x + 200.9f, 9999}, nullptr);  // he stops where the street ends
    EXPECT_EQ(onGround(), unmarked + 1);
    const auto request = sent(kMoveTo).value();
    ASSERT_TRUE(playUntil([&] { return !hero().unitMove.IsMoving() && onGround() == unmarked; }));
    EXPECT_EQ(std::pair(request.value, request.value2),
              std::pair(int(figure.get_Location().x), int(figure.get_Location().y)));
    EXPECT_LT(request.value2, 720);
}

TEST_F(HeroInTown, ALogoutLeavesNothingBehind) {
    // Caches are emptied and a frame is run before counting, so that the number holds only objects
    // that somebody still uses.
    auto objects = [&] {        // timers and actions hold theirs
        forgetPicturesAhead();  // those of the next screens
        engine::director().purgeCachedData();
        frame();
        return engine::Object::countLiving();
    };
    // The number at the login screen is the measure for both rounds below, so late purging and
    // loading must be over before it is taken.
    logOut();
    frame(1, 70);  // the scene that was left has its pictures purged a little later
    loadPictures();
    const int atLoginScreen = objects();

    // The second round shows what the first one left behind: the timer, the state and the chat
    // line made below must be missing when the next hero logs in.
    for (int login = 0; login < 2; ++login) {
        logInAsVeteran();
        EXPECT_FALSE(hero().timePoolSubject->HasTimer(TimePool_Fixed));
        EXPECT_TRUE(hero().heroStateSubject->get_States().empty());
        EXPECT_TRUE(hero().chat->get_Chat(Chat_Private)->lines.empty());
        frame(0.1f, 60);
        expectSameNumbers();  // the gold that was on its way to the hero before him never comes

        hero().chat->Chat_sayMsg(Chat_Private, "hello", "铁牛");
        quieten();
        EXPECT_FALSE(hero().chat->get_Chat(Chat_Private)->lines.empty());
        // A running timer, a state, an odd VIP level and a walk under way are all still active at
        // the logout, where each of them could hold on to the hero.
        receive(NetPacket_IntInt(103, TimePool_Fixed, 600));
        receive(NetPacket_AddHeroState());
        receive(NetPacket_IntInt(113, SingleValue_VipLevel, 4711));
        hero().MoveAndSend({1000, 200}, nullptr);

        auto parts = partsOfHero();
        // The handlers share one small object. It expires only when all these events have dropped
        // their handlers, so an event that outlives the hero is found as well.
        auto listenTo = [&](auto&... events) {
            const auto listener = std::make_shared<int>();
            ((events += [listener](auto&&...) {}), ...);
            parts.emplace("listener", listener);
        };
        listenTo(hero().playerEvent, hero().guildSubject->event, hero().chat->get_Chat(Chat_Guild)->event,
                 hero().mail->tipinfo->event);

        logOut();
        EXPECT_TRUE(running<LoginScene>());
        // Asked right after the logout, before another frame could release anything late.
        for (const auto& [kind, part] : parts) {
            EXPECT_TRUE(part.expired()) << kind;
        }
        // Neither an event nor a timer reaches anybody who is gone.
        screens<RedDotScreens>().refreshAll();
        frame(1, 70);
        app().chargeGoodsInfo = nullptr;  // it would stay for the whole run
        // Pictures may still be loading.
        EXPECT_TRUE(runUntil([&] { return objects() == atLoginScreen; })) << objects() - atLoginScreen;
    }
}

TEST_F(HeroInTown, OneWhoCouldNotBePreparedSurvivesAllThatFollows) {
    logIn();
    // With these flags the hero cannot be prepared, so he is left without his subjects. The
    // packets and updates that follow must cope with that: the level stays 0 although the server
    // tells 5, and there is no timePoolSubject.
    NetPacket_LoadHero unknown;
    unknown.flags = 99;
    receive(unknown);
    receive(NetPacket_IntInt(113, SingleValue_Level, 5));
    receive(NetPacket_String(392, "小满"));
    hero().FlushSubject();
    hero().update(0);
    EXPECT_EQ(hero().get_Level(), 0);
    EXPECT_FALSE(hero().timePoolSubject);
}

}  // namespace
