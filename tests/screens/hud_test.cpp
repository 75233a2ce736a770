// The town's HUD in its real layout: its construction, its buttons and corners, its displays and its red
// dots.
#include <fstream>
#include <sstream>

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/game/NotifyRedPoint.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/NotifyManager.h"
#include "Classes/UI/Dialog/hud/dialog_table.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/requests/famous.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "foundation/translate.h"
#include "tests/screens/dialog_table_keeper.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;
using engine::Node;
using engine::Point;

namespace {

enum Tag {
    kToggle = 4600,
    kMainRow = 4610,
    kBag,
    kMissions,
    kForge,
    kSkills,
    kHome,
    kSocial,
    kPets,
    kFamous,
    kGuild = 4620,
    kColumn = 4650,
    kClosedColumn,
    kSecondaryRow = 5000,
    kFriends,
    kMailbox,
    kLevelGift = 4262,
    kRecharge,
    kFirstPay,
    kArena = 4251,
    kStatus = 4100,
    kChat = 4500,
    kHelper = 8001,
    kReminder,
    kOnlineAward,
    kFirstDay = 8007,
    kNewbieShop = 4256,
    kTreasureBowl,
    kExchange = 8011,
    kGold = 9101,
    kCopper,

    kGiftDot = 3,  // on its button
};

constexpr float kSpacing = 82;

class Hud : public TownScreenTest {
protected:
    // No dialog comes unasked, however many the game has.
    Hud() {
        for (DialogKind& kind : dialogTable())
            kind.factory = {};
    }

    void enterTown(int level, const Change& prepare = {}) {
        logIn([&](ServerHero& hero) {
            hero.level = level;
            hero.society.mails.clear();
            if (prepare) prepare(hero);
        });
        pass(1);
        loadPictures();
    }
    static void pass(float seconds) { frame(0.05f, int(std::lround(seconds / 0.05f))); }

    template <class T = Node>
    static T& part(int tag) {
        T* found = hud().find<T>(tag);
        if (!found) throw std::runtime_error("the HUD has no part " + std::to_string(tag));
        return *found;
    }
    static bool shown(int tag) {
        const Node* node = hud().find(tag);
        while (node && node != &hud() && node->isVisible())
            node = node->getParent();
        return node == &hud();
    }
    using TownScreenTest::text;
    static std::string text(int tag) { return part<CTTFLabel>(tag).getString().c_str(); }
    static std::string amount(int purse) { return part<IconValueCtl>(purse).getString().c_str(); }
    static bool glows(int tag) {
        const Node* effect = part(tag).getChildByTag(MainFuncBtn::kEffectTag);
        return effect && effect->isVisible();
    }
    static Point middleOf(int tag) { return part(tag).getParent()->toWorld(part(tag).getPosition()); }
    static void openRows() { ASSERT_TRUE(play("tap #4600\nwait 0.7")); }
    std::string readLayout() const {
        std::stringstream file;
        file << std::ifstream(contentFolder / "ui/config/ui_config_main.xml").rdbuf();
        return file.str();
    }
    CMainGameLayer* build(const std::string& layout) const {
        writeContent("ui/config/ui_config_main.xml", layout);
        app().PurgeCachedData();
        uiXml().loadCommonXmlData();
        return CMainGameLayer::create(nullptr);
    }
    static void reachLevel(int level) {
        hero().singleValueEvent(SingleValue_Level, hero().role->level = level, 0);
    }
    static void addTip(int id, const char* kind) {
        auto entry = TipinfoPtr::make();
        entry->id = id;
        entry->type = kind;
        hero().mail->tipinfo->AddTipinfo(entry);
    }
    void addState(uint32_t id, int kind, int perMille, int seconds = 5400) {
        NetPacket_AddHeroState state;
        state.stateId = id;
        state.kind = kind;
        state.count = 1;
        state.seconds = seconds;
        state.perMille = perMille;
        receive(state);
    }

private:
    DialogTableKeeper keeper_;
};

// ---- Construction

TEST_F(Hud, AsksForItsThreeTimesAndForgetsTheHeroWhenItGoes) {
    enterTown(1);
    const engine::Weak<CMainGameLayer> second = CMainGameLayer::create(nullptr);
    ASSERT_TRUE(second);
    EXPECT_EQ(takeRequests(), (Ids{kAskForOnlineAward.id, kAskForWorshipTime.id, kAskForStaminaTime.id}));
    frame();
    ASSERT_FALSE(second);
    hero().ChgCurrency(Money_Copper, 77);
    EXPECT_EQ(amount(kCopper), "77");
}

TEST_F(Hud, IsNotBuiltWithoutARequiredPart) {
    enterTown(1);
    auto buildsWithout = [&](std::initializer_list<int> tags) {
        std::string layout = readLayout();
        for (const int tag : tags) {
            const std::string attribute = " t=\"" + std::to_string(tag) + "\"";
            layout.erase(layout.find(attribute), attribute.size());
        }
        return build(layout) != nullptr;
    };
    for (const int tag : {4600, 4610, 4650, 8001, 8002, 4350})
        EXPECT_FALSE(buildsWithout({tag})) << tag;
    EXPECT_TRUE(
        buildsWithout({4500, 4100, 4250, 4651, 5000, 6000, 8003, 8007, 8011, 4258, 4110, 999999, 1111}));

    writeContent("ui/config/vip.xml", "<");
    EXPECT_FALSE(buildsWithout({}));
}

TEST_F(Hud, AdviceLeadsToTheMainMissionAlsoWithoutItsButton) {
    enterTown(1);
    std::string layout = readLayout();
    const std::string tag = " t=\"7000\"";
    layout.erase(layout.find(tag), tag.size());
    CMainGameLayer* other = build(layout);
    ASSERT_TRUE(other);
    other->followMainMission();
    EXPECT_EQ(takeToast(), "");
    EXPECT_TRUE(hero().unitMove.IsMoving());
}

// Those that open dialogs are tapped in dialog_stack_test.cpp.
TEST_F(Hud, TheAwardForStayingAnswersAFinger) {
    enterTown(40);
    takeRequests();
    takeToast();
    ASSERT_TRUE(play("tap #8003 5"));
    EXPECT_TRUE(!takeRequests().empty() || !takeToast().empty());
    EXPECT_EQ(hud().getMenuSelectorFunc("btntalktonpc"), nullptr);
}

// ---- The rows

TEST_F(Hud, TheToggleUnfoldsTheOpenFunctionsWithoutGapsAndFoldsThemAgain) {
    enterTown(9);
    EXPECT_TRUE(shown(kClosedColumn) && shown(kChat) && !shown(kMainRow) && !shown(kColumn));

    ASSERT_TRUE(play("tap #4600\nwait 0.1\ntap #4600\nwait 0.7"));  // the second tap comes too soon
    EXPECT_TRUE(shown(kMainRow) && shown(kColumn) && !shown(kClosedColumn) && !shown(kChat));
    EXPECT_FLOAT_EQ(part(kToggle).getRotation(), 90);
    float steps = 0;
    for (const int tag : {kBag, kMissions, kSocial, kSkills, kForge, kFamous})
        EXPECT_NEAR(middleOf(tag).x, middleOf(kBag).x - kSpacing * steps++, 0.01) << tag;
    EXPECT_FALSE(shown(kPets) || shown(kHome));
    EXPECT_NEAR(middleOf(8008).y, middleOf(4653).y + kSpacing, 0.01);

    ASSERT_TRUE(play("tap #4600\nwait 1"));
    EXPECT_TRUE(shown(kClosedColumn) && shown(kChat) && !shown(kMainRow) && !shown(kColumn));
    EXPECT_FLOAT_EQ(part(kToggle).getRotation(), 0);
}

TEST_F(Hud, TheSocialButtonFansItsRowOutAboveItself) {
    constexpr float kFan = 84;
    enterTown(1);
    openRows();
    for (int round = 0; round < 2; ++round) {
        ASSERT_TRUE(play("tap #4616\nwait 0.5"));
        EXPECT_NEAR(middleOf(kFriends).x, middleOf(kSocial).x - kFan / 2, 0.01);
        EXPECT_NEAR(middleOf(kMailbox).x, middleOf(kSocial).x + kFan / 2, 0.01);
        EXPECT_NEAR(middleOf(kMailbox).y, middleOf(kSocial).y + kFan, 0.01);
        ASSERT_TRUE(play("expect \"好友\"\ntap #4616\nwait 0.5\ngone \"好友\""));
    }
}

TEST_F(Hud, AMaskLeavesOnlyItsAreasAndAllReturnWithTheLastDialog) {
    enterTown(20);
    addTip(1, "Mail");
    const std::pair<int, unsigned> areas[] = {{kChat, 0x2},      {kToggle, 0x8},     {kClosedColumn, 0x8},
                                              {kStatus, 0x80},   {6000, 0x80},       {kArena, 0x100},
                                              {kHelper, 0x2000}, {kReminder, 0x4000}};
    for (const unsigned mask : {0u, 911u, 1039u, 0x6000u, ~0u}) {
        hud().setFuncBtnOpenOrClose(true);
        pass(0.1f);  // the toggle is still turning
        CommonLayer* dialog = CommonLayer::create();
        hud().pushCenterUI(dialog, mask);
        pass(1);
        for (const auto& [tag, bit] : areas)
            EXPECT_EQ(shown(tag), (mask & bit) != 0) << tag << " under " << mask;
        EXPECT_FALSE(hud().rows->areOpen());
        EXPECT_FLOAT_EQ(part(kToggle).getRotation(), 0);

        hud().closeTopmostUI();
        pass(1);
        for (const auto& [tag, bit] : areas)
            EXPECT_TRUE(shown(tag)) << tag << " after " << mask;
    }
}

// ---- Opening

TEST_F(Hud, AHeroWhoGrowsGetsTheSameButtonsAsOneWhoLogsInGrown) {
    auto visibleButtons = [&] {
        openRows();
        Ids tags;
        for (int tag = 4251; tag <= kExchange; ++tag) {
            if (hud().isMainBtnValid(tag) && shown(tag) && tag != kExchange) tags.push_back(tag);
        }
        return std::pair{tags, shown(kExchange)};
    };
    enterTown(1, [](ServerHero& hero) { hero.newbieSecondsLeft = 3600; });
    EXPECT_FALSE(shown(kExchange) || shown(kArena) || shown(4258) || shown(4256));
    for (int level = 2; level <= 30; ++level)
        reachLevel(level);
    EXPECT_TRUE(glows(kArena) && shown(4258));
    const auto grown = visibleButtons();
    const auto inRow =
        std::ranges::count_if(grown.first, [&](int tag) { return middleOf(tag).y == middleOf(kArena).y; });
    EXPECT_NEAR(middleOf(kArena).x, middleOf(kLevelGift).x - float(inRow - 1) * kSpacing, 0.01);

    logOut();
    enterTown(30);
    EXPECT_EQ(visibleButtons(), grown);
    EXPECT_TRUE(shown(4258));
}

TEST_F(Hud, ALevelsGiftHasADotUntilItIsTaken) {
    enterTown(1);
    const auto hasDot = [] { return part(kLevelGift).getChildByTag(kGiftDot)->isVisible(); };
    EXPECT_FALSE(hasDot());
    reachLevel(activityTables().levelGifts[0].heroLevel);
    EXPECT_TRUE(hasDot());
    hero().ModifySingleValue(SingleValue_LevelAward, 1);
    EXPECT_FALSE(hasDot());
}

TEST_F(Hud, AMissionOpensItsFunctionOnce) {
    enterTown(1);
    EXPECT_FALSE(hud().buttons->showMainBtn(OpenMainBtn_Forge, MissionEvent::Completed, 12, 0));
    EXPECT_FALSE(hud().buttons->showMainBtn(OpenMainBtn_Forge, MissionEvent::Accepted, 11, 0));
    EXPECT_TRUE(hud().buttons->showMainBtn(OpenMainBtn_Forge, MissionEvent::Accepted, 12, 0));
    EXPECT_TRUE(hud().isMainBtnValid(kForge));
    EXPECT_FALSE(hud().buttons->showMainBtn(OpenMainBtn_Forge, MissionEvent::Accepted, 12, 0));
    EXPECT_FALSE(hud().buttons->showMainBtn(OpenMainBtn_NewbieShop, MissionEvent::Deleted, 0,
                                            50));  // its time is over
}

TEST_F(Hud, TheFirstPaymentGivesItsPlaceToTheRecharge) {
    enterTown(20);
    EXPECT_TRUE(shown(kFirstPay) && glows(kFirstPay) && !shown(kRecharge));
    const Point place = middleOf(kFirstPay);

    hero().stored(SingleValue_TotalGold) = 60;
    hud().setVip(1);
    hud().setVip(1);
    EXPECT_EQ(text(4102), "VIP 1");
    EXPECT_EQ(hud().find(kFirstPay), nullptr);
    EXPECT_TRUE(shown(kRecharge) && glows(kRecharge));
    EXPECT_EQ(middleOf(kRecharge), place);
    ASSERT_TRUE(play("tap #4263"));
    EXPECT_FALSE(glows(kRecharge));
}

// ---- Glows and dots

TEST_F(Hud, EachNewGiftGlowsUntilItHasBeenOpened) {
    enterTown(1);
    for (int level = 2; level <= 30; ++level)
        reachLevel(level);
    auto glowing = [] {
        Ids tags;
        for (const int tag : {4251, 4252, 4253, 4254, 4255, 4260, 4261, 4264}) {
            if (glows(tag)) tags.push_back(tag);
        }
        return tags;
    };
    EXPECT_EQ(glowing(), (Ids{4251, 4252, 4253, 4254, 4255, 4260, 4261, 4264}));
    ASSERT_TRUE(play("wait 0.5\nshot glowing_gifts.png"));
    screens<MainButtonScreens>().glow(OpenMainBtn_Activity, false);
    EXPECT_EQ(glowing(), (Ids{4251, 4253, 4254, 4255, 4260, 4261, 4264}));
}

TEST_F(Hud, ATabGlowsOnItsButtonAndTheToggleForAllThatItHides) {
    enterTown(30);
    for (const auto& [function, tag] : {std::pair{9, kForge}, {11, kForge}, {40, kPets}, {33, kFamous}}) {
        screens<MainButtonScreens>().glow(OpenMainBtnClassify(function), true);
        EXPECT_TRUE(glows(tag) && glows(kToggle)) << function;
        screens<MainButtonScreens>().glow(OpenMainBtnClassify(function), false);
        EXPECT_FALSE(glows(tag) || glows(kToggle)) << function;
    }

    hero().skillSubject->skillEvent(SkillEvent_Learned, SkillClassify(0), 1, 1);
    EXPECT_FALSE(glows(kSkills));
    hero().skillSubject->skillEvent(SkillEvent_Learned, SkillClassify(1), 1, 1);
    openRows();
    EXPECT_TRUE(glows(kSkills) && !glows(kToggle));

    logOut();
    enterTown(30);
    EXPECT_TRUE(glows(kSkills) && glows(kToggle) && !glows(kForge));
}

TEST_F(Hud, OpenFunctionsCarryOneDotEachAndTheToggleTellsOfAny) {
    enterTown(19);
    auto dots = [](int tag) {
        return std::ranges::count(*part(tag).getChildren(), NotifyRedPoint::kTag, &Node::getTag);
    };
    auto dotShows = [](int tag) { return part(tag).getChildByTag(NotifyRedPoint::kTag)->isVisible(); };
    EXPECT_EQ(dots(kGuild), 0);
    reachLevel(20);
    hud().GetNotifyManager()->AutoAddAllMainBtnNotify();
    for (const int tag : {kForge, kSkills, kFamous, kGuild})
        ASSERT_EQ(dots(tag), 1) << tag;
    EXPECT_EQ(dots(kBag), 0);

    for (const unsigned id : {2, 8, 12, 17, 20})
        screens<RedDotScreens>().show(id, false);
    screens<RedDotScreens>().show(3, true);
    EXPECT_FALSE(shown(1111));

    receive(NetPacket_Int(428, 3600));
    pass(1.1f);
    EXPECT_FALSE(dotShows(kGuild));
    receive(NetPacket_Int(428, 0));
    pass(1.1f);
    EXPECT_TRUE(dotShows(kGuild) && shown(1111));

    takeRequests();
    hero().ChgCurrency(Money_Copper, 10'000'000);  // asks the models, and the server for the visits' times
    ASSERT_TRUE(settle());
    EXPECT_EQ(std::ranges::count(server.receivedIds(), kAskForVisitTimes.id), 1);
    ASSERT_TRUE(hero().skillSubject->IsShowNotify());
    EXPECT_TRUE(dotShows(kSkills) && !dotShows(kGuild) && !dotShows(kForge));
}

TEST_F(Hud, TheServerCallsOnlyAGuildsMemberToWorship) {
    for (const char* guild : {"", "听雨楼"}) {
        enterTown(20, [&](ServerHero& hero) { hero.society.guild.name = guild; });
        pass(0.2f);
        EXPECT_EQ(part(kGuild).getChildByTag(NotifyRedPoint::kTag)->isVisible(), *guild != 0) << guild;
        receive(NetPacket_IntInt(113, SingleValue_Guild, 1));
        EXPECT_FALSE(part(kGuild).getChildByTag(NotifyRedPoint::kTag)->isVisible())
            << "the day's gift is taken";
        logOut();
    }
}

// ---- The plate

TEST_F(Hud, ThePlateShowsTheCombatValueThatTheServerKeeps) {
    enterTown(5);
    const unsigned atFirst = serverHero().GetSingleValue(SingleValue_Combat);
    EXPECT_GT(atFirst, 0u);
    EXPECT_EQ(text(4111), std::to_string(atFirst));

    change([](ServerHero& hero) { hero.level = 10; });
    ASSERT_TRUE(play("tap #8003"));  // any request will do
    const unsigned grown = serverHero().GetSingleValue(SingleValue_Combat);
    EXPECT_GT(grown, atFirst);
    EXPECT_EQ(text(4111), std::to_string(grown));
}

TEST_F(Hud, TheFightShowsTheSameCombatValue) {
    logIn([](ServerHero& hero) {
        hero.level = 20;
        hero.stored(SingleValue_TotalGold) = 1'000'000;  // his outfits come with the VIP level
        hero.companions.pets = {hero.companions.pets[0], hero.companions.pets[0]};
        hero.companions.pets[0].carried = 1;
        hero.companions.pets[1].followSlot = 2;
    });
    EXPECT_GT(hero().pets->CombatValue_PetValue(), 0u);
    EXPECT_GT(hero().figures->CombatValue_FashionValue(), 0);
    EXPECT_EQ(text(4111), std::to_string(hero().figures->CombatValue_TotalValue()));
}

TEST_F(Hud, PursesFollowTheHeroAndFlashAtALoss) {
    enterTown(1);
    const auto colour = [](int purse) { return colourOf(&part(purse), IconValueCtl::kLabelTag); };
    const engine::Rgb calm = colour(kCopper);
    hero().ChgCurrency(Money_Copper, 123456);
    hero().ChgCurrency(Money_Gold, 123456);
    pass(0.2f);
    EXPECT_EQ(amount(kCopper) + " " + amount(kGold), "123456 123456");
    EXPECT_EQ(colour(kCopper), calm);

    hero().ChgCurrency(Money_Copper, 99999);
    pass(0.2f);
    EXPECT_EQ(amount(kCopper), "99999");
    EXPECT_NE(colour(kCopper), calm);
    EXPECT_EQ(colour(kGold), calm);
    pass(1.2f);
    EXPECT_EQ(colour(kCopper), calm);
}

TEST_F(Hud, LabelsBesideThePursesWriteCopperInShort) {
    enterTown(1);
    std::string layout = readLayout();
    layout.insert(layout.rfind("</hud>"),
                  R"(<child ctype="label" t="4108"/><child ctype="label" t="4109"/>)");
    CMainGameLayer* other = build(layout);
    ASSERT_TRUE(other);
    other->status->setMoney(123456);
    other->status->setGold(123456);
    EXPECT_EQ(text(other, 4108) + " " + text(other, 4109), "12万 123456");
}

TEST_F(Hud, BarsStopAtFullAndANewLevelRunsTheBarFullFirst) {
    enterTown(1);
    const CProgressTimer& exp = part<CProgressTimer>(4106);
    hud().status->setStamina(200, 150);
    hud().status->setStamina(1, 0);
    hud().status->setExp(90, 100);
    hud().status->setExp(1, 0);
    pass(1.1f);
    EXPECT_EQ(text(4104) + " " + text(4107), "200/150 90.00%");
    EXPECT_FLOAT_EQ(part<CProgressTimer>(4103).getPercentage(), 100);

    hud().status->setExp(40, 200);
    pass(0.8f);
    EXPECT_GT(exp.getPercentage(), 95);
    pass(0.5f);
    EXPECT_LT(exp.getPercentage(), 10);
    pass(1);
    EXPECT_FLOAT_EQ(exp.getPercentage(), 20);
}

TEST_F(Hud, StaminaTipsCountDownAndAskTheServerOnceInTenSeconds) {
    enterTown(1, [](ServerHero& hero) {
        hero.stored(SingleValue_Stamina) = 140;
        hero.stored(Money_Gold) = 500;
    });
    auto secondsIn = [](int row) {
        return int(findControl<TimeCountCtl>(part(999999).getChildByTag(row), 1)->getLastSecs());
    };
    EXPECT_NEAR(secondsIn(3) - secondsIn(2), 9 * 300, 1);
    receive(NetPacket_Int(429, 1));
    EXPECT_TRUE(playUntil([&] { return secondsIn(2) > 200; }));

    ASSERT_TRUE(play("tap #99999\nexpect \"下一点体力\"\nshot hud_stamina.png"));
    hud().status->showStaminaTips(false);
    EXPECT_EQ(takeRequests(), Ids{});
    pass(10.1f);
    ASSERT_TRUE(play("tap #99999"));
    EXPECT_EQ(takeRequests(), Ids{kAskForStaminaTime.id});

    ASSERT_TRUE(play("tap \"补充体力\"\nwait 0.5\ntap MessageLayer#9003"));
    EXPECT_EQ(takeRequests(), Ids{kBuyStamina.id});
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Stamina), 240u);
    EXPECT_EQ(secondsIn(2) + secondsIn(3), 0);
    receive(NetPacket_Int(429, 100));
    hud().status->showStaminaTips(true);
    EXPECT_TRUE(play("expect #999999#2\"00:00:00\""));
    EXPECT_TRUE(play("expect #999999#4\"1/\""));
}

TEST_F(Hud, AnyTapSendsTheStaminaTipsAway) {
    enterTown(1);
    for (const char* tap : {"tap 900,120", "tap #4600", "tap #999999\"体力全满\""}) {
        pass(10.1f);
        EXPECT_TRUE(play(std::string("tap #99999\nexpect \"下一点体力\"\n") + tap + "\ngone \"下一点体力\""))
            << tap;
    }
}

// As when the bag's button is pressed at the same time.
TEST_F(Hud, ItsButtonsKeepTheirSizeAndAngle) {
    enterTown(1);
    auto& toggle = part<ImageButton>(4600);
    toggle.selected();
    pass(0.1f);
    hud().setFuncBtnOpenOrClose(true);
    toggle.unselected();
    pass(1);
    EXPECT_EQ(toggle.getScaleY(), 1);

    hud().chat->runChatAnimate();
    pass(0.1f);
    EXPECT_NE(part(4500).getRotation(), 0);
    hud().stopChatAnimate({});
    EXPECT_EQ(part(4500).getRotation(), 0);
}

TEST_F(Hud, BuffsComeAndGoWithTheHerosStates) {
    enterTown(1);
    addState(1, PassiveSkillState_ExtraMoney, 100);
    addState(2, PassiveSkillState_ExtraExp, 255);
    EXPECT_EQ(part<CommonGrid>(6000).getUnitCount(), 2);
    hero().heroStateSubject->OnChangeStateCount(1, 0);
    EXPECT_EQ(part<CommonGrid>(6000).getUnitCount(), 1);
    loadPictures();
    ASSERT_TRUE(play("tap BuffUnitCtl"));
    EXPECT_EQ(takeToast(), "活动期间，额外获得经验+25.5%");
}

// ---- Signals

TEST_F(Hud, OnlineAwardsRipenAreTakenAndEnd) {
    enterTown(1, [](ServerHero& hero) { hero.offers.onlineAwards = 2; });
    ASSERT_TRUE(play("expect #8003\"00:\"\ngone #8003#2"));
    receive(NetPacket_IntInt(372, 1, 2));
    ASSERT_TRUE(playUntil([] { return textsIn(&part(kOnlineAward)).find("可领取") != std::string::npos; }));
    EXPECT_TRUE(part(kOnlineAward).getChildByTag(2)->isVisible());

    const int gold = hero().GetCurrency(Money_Gold);
    auto claim = [&](bool ripe) {
        if (ripe) change([](ServerHero& hero) { hero.offers.onlineWaitBegan = secondsNow() - 9000; });
        EXPECT_TRUE(play("tap #8003"));
        EXPECT_EQ(takeRequests(), (Ids{kAskForOnlineAward.id, kTakeOnlineAward.id}));
        return hero().GetCurrency(Money_Gold) - gold;
    };
    EXPECT_EQ(claim(false), 0);
    EXPECT_GE(claim(true), 2);
    EXPECT_TRUE(shown(kOnlineAward) && !part(kOnlineAward).getChildByTag(2)->isVisible());
    EXPECT_GE(claim(true), 17);
    EXPECT_FALSE(shown(kOnlineAward));
}

TEST_F(Hud, TheFirstDaysButtonSparklesNowAndThenOnThatDayOnly) {
    enterTown(2);
    const auto& button = part<CMenuTTFLabel>(kFirstDay);
    EXPECT_FALSE(button.isEnabled() || shown(8004) || shown(8005));

    reachLevel(3);
    int sparkling = 0;
    for (int second = 0; second < 120; ++second) {
        frame(0.5f, 2);
        ASSERT_TRUE(button.isEnabled());
        ASSERT_NE(shown(8004), shown(8005));
        sparkling += shown(8006);
    }
    EXPECT_GE(sparkling, 38);
    EXPECT_LE(sparkling, 62);

    hero().loginSevenSubject->today = 1;
    pass(0.6f);
    EXPECT_FALSE(button.isEnabled() || shown(8004) || shown(8005));
}

TEST_F(Hud, TheNextOfferTakesThePlaceOfOneThatIsOver) {
    enterTown(10, [](ServerHero& hero) { hero.newbieSecondsLeft = 3600; });
    const Point second = middleOf(kFirstDay), third = middleOf(kNewbieShop);
    hero().loginSevenSubject->today = 1;
    pass(0.6f);
    EXPECT_EQ(middleOf(kNewbieShop), second);
    EXPECT_EQ(middleOf(kTreasureBowl), third);
}

TEST_F(Hud, MailLightsTheReminderAndAFeaturesNoticeItsButton) {
    enterTown(20);
    addTip(1, "_ForgeEquip");
    addTip(2, "_Unknown");
    EXPECT_TRUE(glows(kForge) && !shown(kReminder));
    addTip(3, "Mail");
    addTip(4, "Mail");
    hero().mail->tipinfo->DelTipinfo(3);
    EXPECT_TRUE(shown(kReminder) && glows(kReminder));

    const CMainGameLayer* rebuilt = CMainGameLayer::create(nullptr);
    EXPECT_TRUE(rebuilt->find(kReminder)->isVisible() && rebuilt->find<MainFuncBtn>(kForge)->getRunAction());

    hero().mail->tipinfo->DelTipinfo(1);
    EXPECT_TRUE(!glows(kForge) && shown(kReminder));
    hero().mail->tipinfo->DelTipinfo(4);
    hud().customShowCorner();
    EXPECT_FALSE(shown(kReminder));

    hud().pushCenterUI(CommonLayer::create(), 0);
    addTip(5, "Mail");
    EXPECT_FALSE(shown(kReminder));
    hud().closeTopmostUI();
    EXPECT_TRUE(shown(kReminder));
}

TEST_F(Hud, TheChatButtonShakesUntilItsSenderIsRead) {
    enterTown(1);
    auto shakes = [] {
        const float rest = part(kChat).getRotation();
        bool moved = false;
        for (int count = 0; count < 50; ++count) {
            frame();
            moved |= part(kChat).getRotation() != rest;
        }
        return moved;
    };
    for (const char* line : {"hello", "again"})
        hero().chat->Chat_receivedNewMsg(1, line, "Rider7", "Lin", 0);
    hud().stopChatAnimate("Other");
    EXPECT_TRUE(shakes());
    hud().stopChatAnimate("RIDER7");
    EXPECT_FALSE(shakes());
}

// ---- Looks

class HudLooks : public Looks<Hud> {
protected:
    static bool leavePicture(const std::string& name) {
        loadPictures();
        return play(shot("hud_" + name));
    }

    // Each button that is drawn, as its box on the screen.
    static void collectButtons(Node* node, std::vector<std::pair<int, engine::Rect>>& boxes) {
        if (!node->isVisible()) return;
        if (dynamic_cast<MainFuncBtn*>(node) || node->getTag() == kToggle || node->getTag() == 7000) {
            const engine::Rect box = node->getBoundingBox();
            const Point corner = node->getParent()->toWorld({box.x + 1, box.y + 1});
            const Point opposite = node->getParent()->toWorld({box.right() - 1, box.top() - 1});
            boxes.push_back({node->getTag(), {corner, {opposite.x - corner.x, opposite.y - corner.y}}});
        }
        for (Node* child : *node->getChildren())
            collectButtons(child, boxes);
    }
    static void expectButtonsApartAndOnScreen() {
        std::vector<std::pair<int, engine::Rect>> boxes;
        collectButtons(&hud(), boxes);
        const engine::Rect screen = hud().getBoundingBox();
        for (const auto& [tag, box] : boxes) {
            EXPECT_TRUE(screen.contains({box.x, box.y}) && screen.contains({box.right(), box.top()})) << tag;
            for (const auto& [otherTag, other] : boxes)
                EXPECT_TRUE(tag == otherTag ||
                            box.intersection(other).width * box.intersection(other).height == 0)
                    << tag << " meets " << otherTag;
        }
    }
};

TEST_P(HudLooks, NothingOverlapsForANewHeroNorForOneWithEverything) {
    enterTown(1);
    pass(3);
    ASSERT_TRUE(leavePicture("new"));
    openRows();
    ASSERT_TRUE(leavePicture("new_open"));
    expectButtonsApartAndOnScreen();
    logOut();

    enterTown(60, [](ServerHero& hero) {
        hero.name = "慕容小满哥哥";
        hero.newbieSecondsLeft = 3600;
        hero.stored(Money_Copper) = 12'850'000;
        hero.stored(Money_Gold) = 246'000;
        hero.stored(SingleValue_Exp) = 9000;
    });
    addTip(1, "Mail");
    addState(1, PassiveSkillState_ExtraMoney, 100, 86'000);
    addState(2, PassiveSkillState_ExtraExp, 255, 86'000);
    receive(NetPacket_IntInt(372, 0, 1));
    hud().setVip(12);
    hud().status->setCombat(1'234'567);
    pass(3);
    ASSERT_TRUE(leavePicture("all"));
    expectButtonsApartAndOnScreen();
    ASSERT_TRUE(play("tap #4600\nwait 0.7\ntap #4616\nwait 0.5"));
    ASSERT_TRUE(leavePicture("all_open"));
    expectButtonsApartAndOnScreen();
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, HudLooks, testing::Bool());

}  // namespace
