// The goals of missions, the functions of NPCs, and the records of stages and stories.
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/common/hud_screens.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/qx_populace_unit.h"
#include "tests/att/record_test.h"
#include "tests/game/town_test.h"

namespace Tarnhold {
namespace {

using Kind = NavigateRefPopulace::Kind;

_GUID sample(int table, int id) {
    XString text;
    text.Format("%08d-0000-0000-0000-%012d", table, id);
    return _String2Guid(text);
}

// The attribute that names a record of the sample content.
std::string names(const char* attribute, int table, int id) {
    return std::string(" ") + attribute + "='" + _Guid2StringA(sample(table, id)).c_str() + "' ";
}

REF<MissionPurpose> goal(int type, const std::string& settings) {
    MissionAttribute mission;
    return readInto(mission, "<i PurposeType='" + std::to_string(type) + "'><Purpose " + settings + "/></i>")
        .purpose;
}

class MissionRules : public TownTest {
protected:
    void SetUp() override {
        writeContent(
            "db/skillattribute.xml",
            withGuids("<t><i Guid='#1' Name='斩' RequireProf='6'/><i Guid='#2' RequireProf='4'/></t>"));
        TownTest::SetUp();
        hero().FinishLoad();
        takeRequests();
    }
};

TEST_F(MissionRules, EachGoalIsReachedAtItsOwnProgress) {
    constexpr int kNever = 9;
    const std::tuple<int, std::string, int> cases[] = {{0, "", 0},
                                                       {19, "", 0},
                                                       {-1, "", 0},
                                                       {7, "Count='4'", 0},
                                                       {9, "", kNever},
                                                       {1, "Count='3'", 3},
                                                       {2, "Count='2'", 2},
                                                       {10, "Count='4'", 4},
                                                       {16, "Count='5'", 5},
                                                       {4, "Count='3'", 3},
                                                       {4, "Count='3' Buddy='#1'", 1},
                                                       {8, "", 1},
                                                       {8, "Count='2'", 2},
                                                       {3, "", 1},
                                                       {5, "", 1},
                                                       {6, "Count='3'", 1},
                                                       {11, "Count='3'", 1},
                                                       {17, "Count='3'", 1},
                                                       {12, "", 1},
                                                       {13, "", 1},
                                                       {14, "", 1},
                                                       {15, "", 1},
                                                       {18, "", 1}};
    for (const auto& [type, settings, needed] : cases) {
        QXMission mission;
        while (mission.record < kNever && !goal(type, settings)->IsPayable(&mission))
            ++mission.record;
        EXPECT_EQ(mission.record, needed) << type << " " << settings;
    }
}

TEST_F(MissionRules, AGoalDescribesItself) {
    const std::string bandit = names("Monster", 4, 1);
    const std::tuple<int, std::string, std::string> cases[] = {
        {0, "Desc='走'", "走"},
        {1, bandit + "Count='1'", "击败 山贼"},
        {1, bandit + "Count='5' DLvels='11;99;'", "在 （青竹林·普通）或（未知关卡） 击败 山贼(3/5)"},
        {1, "DLvels='11;'", "在 （青竹林·普通） 击败 未知目标"},
        {1, bandit + "Count='2' Desc='100%s'", "100%s(3/2)"},
        {2, names("Goods", 6, 501) + "DLvels='21;'", "在 （黑风寨·普通） 获得 玄铁"},
        {2, "Count='4'", "获得 未知物品(3/4)"},
        {3, names("NPC", 3, 1), "拜访 陆伯"},
        {4, "Buddy='#1'", "招募 未知人士"},
        {4, "Count='2'", "招募伙伴(3/2)"},
        {6, "Count='4'", "强化装备"},
        {7, "Desc='盖房' Count='4'", "盖房(0/4)"},
        {10, "Evaluation='6'", "通关 任意副本"},
        {10, "Evaluation='5' Count='4' DLvels='11;'", "通关 （青竹林·普通），并达到 五星评价(3/4次)"},
        {12, "", "孵化一只[未知品质]宠物蛋"},
        {12, "Quality='1' Level='1'", "孵化任意一只宠物蛋"},
        {12, "Quality='5'", "孵化一只[神宠]品质的宠物蛋"},
        {12, "Quality='6' Level='2'", "拥有一只[未知品质]品质的[2]级宠物"},
        {12, "Level='8'", "拥有一只[8]级宠物"},
        {12, "Level='8' Acupoint='1'", ""},
        {14, "m_nState='4'", "与[任意名人]的状态达到至交以上"},
        {14, "Famous='#1' m_nState='5'", "与[未知名人]的状态达到以上"},
        {16, "Count='4'", "为宠物聚丹(3/4)"}};
    QXMission mission;
    mission.record = 3;
    for (const auto& [type, settings, text] : cases)
        EXPECT_EQ(goal(type, settings)->GetDescription(&mission, nullptr).view(), text);
    EXPECT_EQ(goal(1, "Count='5'")->GetDescription(nullptr, nullptr), "击败 未知目标(0/5)");
}

TEST_F(MissionRules, ASkillGoalNamesTheSkillOfWhoeverAsks) {
    const auto raise = goal(15, "SkillBase='#1;#2;#3;' Level='3'");
    const std::pair<int, XString> expected[] = {
        {1, "将技能[斩]提升至[3]级"}, {2, "将技能[未知技能]提升至[3]级"}, {3, ""}};
    for (const auto& [profession, text] : expected) {
        hero().role->profession = profession;
        EXPECT_EQ(raise->GetDescription(nullptr, hero().missionSubject), text);
    }
    EXPECT_EQ(raise->GetDescription(nullptr, nullptr), "");
}

TEST_F(MissionRules, AGoalLeadsToAStageAnNpcOrADialog) {
    const auto dialog = [](int code) { return NavigateRefPopulace{.kind = Kind(7), .value = code}; };
    const ItemAttribute& sold = *std::ranges::find_if(theAtt.table<ItemAttribute>(),
                                                      [](auto& item) { return !item.populaces.empty(); });
    const std::tuple<int, std::string, NavigateRefPopulace> cases[] = {
        {0, "", {}},
        {9, "", {}},
        {1, "DLvels='21;11;'", {.kind = Kind(3), .value = 21}},
        {10, "", {.kind = Kind(8)}},
        {2, "DLvels='12;'", {.kind = Kind(9), .value = 12}},
        {2, names("Goods", 6, sold.ID), {.target = sold.populaces[0], .kind = Kind(6), .wanted = sold.Guid}},
        {3, "NPC='#1' Tag='t'", {.target = guid(1), .kind = Kind(4), .tag = "t"}},
        {4,
         "Buddy='" + std::string(_Guid2StringA(theAtt.table<BuddyAttribute>().at(0)->Guid)) + "'",
         {.target = sample(3, 4), .kind = Kind(5), .wanted = theAtt.table<BuddyAttribute>().at(0)->Guid}},
        {6, "Slot='0x29'", dialog(0x30008)},
        {11, "Slot='0x41'", dialog(9)},
        {17, "Slot='0x20'", dialog(0x5000A)},
        {5, "", dialog(4612)},
        {7, "", dialog(4200)},
        {8, "", dialog(29)},
        {12, "", dialog(3)},
        {13, "", dialog(17)},
        {14, "", dialog(17)},
        {15, "", dialog(12)},
        {16, "", dialog(3)},
        {18, "", dialog(11)}};
    for (const auto& [type, settings, expected] : cases) {
        NavigateRefPopulace way = {guid(9), Kind::Accept, "old", 9, guid(9)};
        goal(type, settings)->GetNavigateRefs({}, way);
        EXPECT_TRUE(way == expected) << type << " " << settings;
    }
}

TEST_F(MissionRules, AnyBuddyIsHiredFromTheFirstNpcWhoWouldServeTheHero) {
    MissionPurpose::Npcs npcs;
    for (const int level : {36, 35, 1}) {
        REF<PopulaceFunctionEffector> hire(new PopulaceFunction_HireBuddy_Effector);
        hire->requiredLevel = level;
        PopulaceAttribute record;
        record.Guid = guid(level);
        record.functions = {hire};
        const unsigned id = unsigned(npcs.size());
        (npcs[id] = QXPopulaceUnit::make())->Initialize(id, &record, nullptr);
    }
    NavigateRefPopulace way;
    goal(4, "")->GetNavigateRefs(npcs, way);
    EXPECT_EQ(way.target, guid(35));
}

// ---- NPC functions

constexpr char kShop[] = "5332718961864806589", kStages[] = "2539054129838577438",
               kTomb[] = "15247349440860595059";

REF<PopulaceFunctionEffector> function(const std::string& id, const std::string& settings = "R_Prof='2'") {
    XmlParse element = parse("<Effector ID='" + id + "' " + settings + "/>");
    return PopulaceFunctionEffector::read(element);
}

TEST_F(MissionRules, AFunctionAsksForLevelProfessionAndMission) {
    XmlParse firstDoneSecondHeld = parse("<s>Ag==<M ID='2'/></s>");
    hero().missionSubject->SerializeXml(firstDoneSecondHeld, 1, 0);
    const std::pair<const char*, int> cases[] = {{"R_Prof='2' R_Level='35' R_VIP='9'", 0},
                                                 {"R_Prof='2' R_Level='36'", -1},
                                                 {"", -1},
                                                 {"R_Prof='13'", -1},
                                                 {"R_Prof='2' R_Mission='1'", 0},
                                                 {"R_Prof='2' R_Mission='2'", 0},
                                                 {"R_Prof='2' R_Mission='3'", -1}};
    for (const auto& [settings, answer] : cases)
        EXPECT_EQ(function(kShop, settings)->CheckInteraction(app().leadHero), answer) << settings;
    EXPECT_EQ(function(kShop)->CheckInteraction(nullptr), -1);

    EXPECT_EQ(function(kTomb)->CheckInteraction(app().leadHero), -1);
    app().mainScene->m_nPendingActivityId = 2;
    EXPECT_EQ(function(kTomb)->CheckInteraction(app().leadHero), 0);
    EXPECT_EQ(function(kTomb, "")->CheckInteraction(app().leadHero), -1);
}

TEST_F(MissionRules, EachFunctionOpensItsDialog) {
    std::string opened;
    auto note = [&](const char* what, auto number) { opened += what + std::to_string(number) + ";"; };
    auto& asked = screens<HudScreens>();
    Tovic::Subscriptions notes;
    notes.listen(asked.openShopKitbagDialog, [&](const PopulaceFunction_Shop_Effector* shop, unsigned npc) {
        note("wallet ", int(shop->wallet));
        note("shop of ", npc);
    });
    notes.listen(asked.openTreasureShopKitbagDialog, [&](unsigned npc) { note("treasure ", npc); });
    notes.listen(asked.openBattleActivityDialog, [&](auto&, unsigned id) { note("activity ", id); });
    notes.listen(asked.openBattleActivityFixTimeDialogIfDue, [&](unsigned id) { note("timed ", id); });
    const std::pair<ScreenEvent<>&, const char*> plain[] = {
        {asked.openBattleStageChooseDialog, "stages;"},
        {asked.openRedeemCodeDialog, "code;"},
        {asked.openGolbalMapLayer, "map;"},
        {asked.openGuiBaiDialog, "worship;"},
        {asked.openMoJinAwardDialog, "tomb;"},
    };
    for (const auto& [event, name] : plain)
        notes.listen(event, [&opened, name] { opened += name; });
    app().mainScene->m_nPendingActivityId = 1;
    const auto npc = QXPopulaceUnit::make();
    npc->Initialize(7, theAtt.table<PopulaceAttribute>().at(0), nullptr);

    const std::string open = "R_Prof='2' ", activity = open + names("R_nActivityID", 29, 8);
    const std::tuple<const char*, std::string, int, int, const char*> cases[] = {
        {kShop, open + "Wallet='6'", 4, 1, "wallet 1;shop of 7;"},
        {kShop, open + "Wallet='8'", 4, 1, "wallet 0;shop of 7;"},
        {kShop, "", 4, 0, ""},
        {"8447328858655396364", open, 7, 1, "treasure 7;"},
        {kStages, "", 0, 1, "stages;"},
        {"4480012596669401343", "", 0, 1, "code;"},
        {"15521123051554309948", "", 0, 1, "map;"},
        {"17067600715948977127", open, 0, 1, ""},
        {"2494269036972317563", activity, 5, 1, "activity 8;"},
        {"2494269036972317563", open, 5, 1, ""},
        {"4276618252212180451", activity, 6, 1, "timed 8;"},
        {kTomb, open, 20, 1, "tomb;"},
        {"17318210855120190943", open, 21, 1, "worship;"}};
    for (const auto& [id, settings, classify, acted, opens] : cases) {
        const auto copy = function(id, settings)->Clone();
        EXPECT_EQ(copy->GetEffectorClassify(), classify) << id;
        EXPECT_EQ(copy->OnInteraction(app().leadHero, npc), acted) << id;
        EXPECT_EQ(std::exchange(opened, {}), opens) << id;
    }
    EXPECT_EQ(function(kShop)->OnInteraction(app().leadHero, nullptr), 0);
    EXPECT_FALSE(function("13130558363539841534"));
    EXPECT_EQ(takeRequests(), Ids{});

    PopulaceFunction_Battle_Effector leftToTheServer;
    leftToTheServer.index = 2;
    EXPECT_EQ(leftToTheServer.OnInteraction(app().leadHero, npc), 1);
    ASSERT_TRUE(settle());
    const auto request = server.last(kTalkTo).value();
    EXPECT_EQ(std::pair(request.value, request.value2), std::pair(7, 2));
}

// ---- Records

struct TestArea : Cloneable<TestArea, BattleHeroInAreaEffector> {
    void fields(XmlFields&) override {}
    void OnTrigger(const stl::shared_ptr<BattleUnitsManager>&, unsigned) const override {}
};

TEST(StageRecords, ASceneOrdersItsFlashesAndHasASecondAreaOnlyBehindAFirst) {
    BattleHeroInAreaEffector::Factory::GetInstance().Register<TestArea>(5, "test");
    BattleSceneAttribute lone, both;
    readInto(lone,
             "<i><SceneArea1 ID='5'/><PassCondition ID='5'/><Flash P='1'/><Flash P='3'/><Flash P='2'/></i>");
    EXPECT_FALSE(lone.areas[0] || lone.areas[1] || lone.passCondition || lone.isTimeCondition());
    EXPECT_EQ(written(lone), textOf(parse("<item><Flash P='3'/><Flash P='2'/><Flash P='1'/></item>")));
    readInto(both, "<i><SceneArea0 ID='6'/><SceneArea1 ID='5'/></i>");
    EXPECT_TRUE(!both.areas[0] && both.areas[1]);
    EXPECT_EQ(written(both), textOf(parse("<item/>")));
}

TEST(StageRecords, AGoalWithoutSettingsIsNotWritten) {
    MissionAttribute mission;
    readInto(mission, "<i PurposeType='1'><Purpose/></i>");
    EXPECT_EQ(written(mission), textOf(parse("<item PurposeType='1'/>")));
}

}  // namespace
}  // namespace Tarnhold
