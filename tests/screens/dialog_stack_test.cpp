// The HUD's dialogs: their stack, their lives, their openers, what the models' news bring up, and the
// settings.
#include <set>

#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/dialog_table.h"
#include "Classes/UI/Dialog/hud/guide_choice.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/settings/SetUpLayer.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/device_clock.h"
#include "Classes/common/hud_screens.h"
#include "Classes/netpkt/packets_arena.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/requests/home.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "Classes/unit/qx_playerunit.h"
#include "engine/texture_cache.h"
#include "foundation/translate.h"
#include "tests/screens/dialog_table_keeper.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;
using engine::Node;
using engine::Weak;

namespace {

CMainGameLayer& townsHud() {
    return *gameApp().mainLayer.get();
}

// The tests decide which dialogs the game has, so they hold however many there are.
class HudDialogs : public TownScreenTest {
protected:
    void SetUp() override {
        // The mission to complete, the one to accept, and the level: for fashion, the forge, its gems' tab,
        // skills, and the pets' elixirs.
        const std::map<int, std::string> conditions = {
            {6, "0,0,10"}, {8, "1,0,4"}, {10, "7,0,50"}, {12, "0,1,2"}, {40, "0,7,50"}};
        std::string rules = "id,name,complete,accept,level,icon\n";
        for (int id = 0; id < 50; ++id)
            rules += std::to_string(id) + ",name," + (conditions.contains(id) ? conditions.at(id) : "0,0,1") +
                     ",\n";
        writeContent("db/csv/main_btn_open_rule.csv", rules);
        LeadHeroTest::SetUp();
    }

    void enterTown(int level = 30) { logInUndisturbed(level); }
    static void tell(MissionEvent event, unsigned missionId) {
        hero().missionSubject->event(hero().missionSubject, event, missionId, 0);
    }

    static void giveEveryDialog(const DialogFactory& factory) {
        for (DialogKind& kind : dialogTable())
            kind.factory = factory;
    }
    static CommonLayer* buildPlain(const char*, Node* parent) {
        CommonLayer* layer = CommonLayer::create();
        parent->addChild(layer);
        return layer;
    }
    static void standInForAll() { giveEveryDialog({&typeid(CommonLayer), &buildPlain}); }

    // The table's dialogs on the stack, from the bottom up; a hidden one in brackets.
    static std::string stacked() {
        std::map<int, std::string> byZ;
        for (const DialogKind& kind : dialogTable()) {
            const CommonLayer* dialog = hud().findDialog(kind.className);
            const std::string name(kind.className);
            if (hud().isStacked(dialog)) byZ[dialog->getZ()] = dialog->isVisible() ? name : "(" + name + ")";
        }
        std::string names;
        for (const auto& [z, name] : byZ)
            names += (names.empty() ? "" : " ") + name;
        return names;
    }

private:
    DialogTableKeeper keeper_;
};

TEST_F(HudDialogs, AFullScreenDialogHidesThoseBelowItUntilItLeaves) {
    enterTown();
    standInForAll();
    auto stackFour = [] {
        hud().closeAllUI();
        openFullscreen("CPetLayer");
        openFullscreen("CGuildLayer");
        openCentred("CKitbagLayer");
        openCentred("CShopLayer");
    };
    auto dialog = [](const char* name) { return hud().getDialog(name); };
    const char* const untouched = "(CPetLayer) CGuildLayer CKitbagLayer CShopLayer";
    const struct {
        std::function<void()> act;
        const char* left;
    } cases[] = {
        {[&] { hud().pushFullscreenUI(dialog("CKitbagLayer"), 0); }, untouched},
        {[] { openCentred("CKitbagLayer"); }, "(CPetLayer) CGuildLayer CShopLayer CKitbagLayer"},
        {[] { openFullscreen("CPetLayer"); }, "(CGuildLayer) (CKitbagLayer) (CShopLayer) CPetLayer"},
        {[&] { hud().replaceCenterUI(dialog("CPetLayer")); }, untouched},
        {[&] { hud().popTopmostUI(dialog("CVIPLayer")); }, untouched},
        {[] { hud().pushFullscreenUI(nullptr, 0); }, untouched},
        {[] { openVIPDialog(); }, "(CPetLayer) (CGuildLayer) (CKitbagLayer) (CShopLayer) CVIPLayer"},
        {[] { openVIPDialog(), hud().closeTopmostUI(); }, untouched},
        {[&] { hud().popTopmostUI(dialog("CKitbagLayer")); }, "(CPetLayer) CGuildLayer"},
        {[&] { hud().popTopmostUI(dialog("CGuildLayer")); }, "CPetLayer"},
        {[&] { hud().closeUI(dialog("CGuildLayer")); }, "CPetLayer CKitbagLayer CShopLayer"},
        {[&] { hud().closeUI(dialog("CPetLayer")), openCentred("CVIPLayer"); },
         "CGuildLayer CKitbagLayer CShopLayer CVIPLayer"},
        {[&] { hud().replaceCenterUI(dialog("CVIPLayer")); }, "CVIPLayer"},
        {[] { ASSERT_TRUE(play("key back")); }, "(CPetLayer) CGuildLayer CKitbagLayer"},
    };
    for (const auto& c : cases) {
        stackFour();
        c.act();
        EXPECT_EQ(stacked(), c.left) << "case " << &c - cases;
    }

    hud().closeAllUI();
    takeJavaCalls();
    ASSERT_TRUE(play("key back"));
    EXPECT_EQ(takeJavaCalls(), "AuthBack()\n");
}

TEST_F(HudDialogs, TheCornersStayThatEveryVisibleDialogAllows) {
    enterTown();
    standInForAll();
    const Node* toggle = hud().find<Node>(4600);
    const Node* status = hud().find<Node>(4100);
    ASSERT_TRUE(toggle && status);
    auto shown = [&] { return std::pair(toggle->isVisible(), status->isVisible()); };

    openCentred("CKitbagLayer", 0x08);
    EXPECT_EQ(shown(), std::pair(true, false));
    openCentred("CShopLayer", 0x80);
    EXPECT_EQ(shown(), std::pair(false, false));
    openFullscreen("CPetLayer", 0x80);
    EXPECT_EQ(shown(), std::pair(false, true));
    hud().closeAllUI();
    EXPECT_EQ(shown(), std::pair(true, true));
}

TEST_F(HudDialogs, ADialogLivesFromItsFirstUseToTheEndOfTheFrameInWhichItCloses) {
    enterTown();
    standInForAll();
    EXPECT_FALSE(hud().findDialog("CVIPLayer"));
    const Weak<CommonLayer> first = hud().getDialog("CVIPLayer");
    ASSERT_TRUE(first);
    EXPECT_FALSE(first->isVisible());
    openFullscreen("CVIPLayer");
    EXPECT_TRUE(first->isVisible());
    frame();

    openGuildDialog();
    openVIPDialog();
    EXPECT_EQ(stacked(), "(CGuildLayer) CVIPLayer");
    hud().closeTopmostUI();
    ASSERT_TRUE(first);
    EXPECT_FALSE(first->getParent());
    frame();
    EXPECT_FALSE(first);

    // The stage map, and what others push, are only hidden.
    openBattleStageChooseDialog();
    const Weak<CommonLayer> stages = hud().findDialog("CBattleStageChooseLayer"),
                            foreign = CommonLayer::create();
    app().mainScene->addChild(foreign.get());
    hud().pushCenterUI(foreign.get());
    hud().closeAllUI();
    frame();
    for (const auto& kept : {stages, foreign})
        EXPECT_TRUE(kept && kept->getParent() == &hud() && !kept->isVisible());
}

TEST_F(HudDialogs, UnusedPicturesGoASecondAfterADialogHasPopped) {
    enterTown();
    standInForAll();
    frame(0.1f, 30);
    const Weak<engine::Texture> picture = engine::textures().load("ui/icon/egg.png");
    openVIPDialog();
    hud().closeTopmostUI();
    frame(0.1f, 15);
    openVIPDialog();
    hud().popTopmostUI(hud().findDialog("CVIPLayer"));
    frame(0.1f, 8);
    EXPECT_TRUE(picture);
    frame(0.1f, 5);
    EXPECT_FALSE(picture);
}

TEST_F(HudDialogs, APopupThatIsUncoveredWhileItShrinksAwayComesBack) {
    enterTown();
    openSetUpDialog();
    frame(0.1f, 5);
    hud().pushFullscreenUI(CommonLayer::create(), 0);
    frame();
    hud().closeTopmostUI();
    frame(0.1f, 10);
    EXPECT_EQ(stacked(), "CSetUpLayer");
}

// For the game it is gone at once; the player sees it leave the way it came, and the HUD come back meanwhile.
TEST_F(HudDialogs, APopupThatIsDestroyedStillShrinksAway) {
    enterTown();
    openSetUpDialog();
    frame(0.1f, 5);
    const Weak<CSetUpLayer> dialog = find<CSetUpLayer>();
    const Node* panel = dialog->getChildByTag(CommonLayer::kPanelTag);
    hud().closeTopmostUI();
    EXPECT_FALSE(find<CSetUpLayer>() || hud().findDialog("CSetUpLayer"));
    frame(0.05f, 4);
    ASSERT_TRUE(dialog);
    EXPECT_LT(panel->getScaleX(), 1);
    frame(0.1f, 3);
    EXPECT_FALSE(dialog);
}

TEST_F(HudDialogs, ABrokenLayoutOpensNothingAndLeavesNothing) {
    writeContent("ui/config/ui_config_set_up.xml", R"(<dialog><child ctype="no such type"/></dialog>)");
    enterTown();
    const int children = hud().getChildCount();
    openSetUpDialog();
    EXPECT_FALSE(hud().getDialog<CSetUpLayer>());
    EXPECT_EQ(hud().getChildCount(), children);
    EXPECT_EQ(takeToast(), "");
}

// ---- The openers

struct Opening {
    std::function<void()> open;
    const char* dialogs;
    bool fullscreen = true;
    std::vector<int> requests = {};
};

std::function<void()> press(int tag) {
    return [tag] {
        Node* button = Node::create();
        button->setTag(tag);
        townsHud().btnCallback(button);
    };
}

// As rules, handlers and controls do.
template <class... Declared, class... Sent>
std::function<void()> asks(ScreenEvent<Declared...> HudScreens::*request, Sent... values) {
    return [=] { (screens<HudScreens>().*request)(values...); };
}

const Opening kOpenings[] = {
    {openRoleAttDialog, "CEquipLayer RoleAttLayer"},
    {openEquipKitbagDialog, "CEquipLayer CKitbagLayer"},
    {asks(&HudScreens::openTargetDialog), "CTargetEquipLayer RoleAttLayer"},
    {asks(&HudScreens::openShopKitbagDialog, nullptr, 1), "CShopLayer CKitbagLayer"},
    {asks(&HudScreens::openTreasureShopKitbagDialog, 1), "CTreasureShopLayer CKitbagLayer"},
    {[] { openEquipForgeDialg(0); }, "CEquipmentForgeLayer"},
    {openEquipGemComposeDialg, "CEquipmentForgeLayer"},
    {asks(&HudScreens::openEquipForgeDialg, 0), "CEquipmentForgeLayer"},
    {asks(&HudScreens::openEquipGemDialg, 0), "CEquipmentForgeLayer"},
    {[] { townsHud().DelayFunctionCallback(0x00030008); }, "CEquipmentForgeLayer"},
    {[] { townsHud().DelayFunctionCallback(29); }, "AthleticsLayer"},
    {[] { townsHud().DelayFunctionCallback(34); }, "CGameActivityLayer"},
    {openMagicEquipDialg, "CMagicEquipLayer"},
    {asks(&HudScreens::openSkillDialog, -1, -1), "CSkillLayer"},
    {openFashionDialog, "FashionLayer"},
    {asks(&HudScreens::openChangeNameLayer), "ChangeNameLayer", false},
    {asks(&HudScreens::openPetDialog, 0), "CPetLayer"},
    {[] { openPetInfoDialog({}); }, "CPetInfoLayer", false},
    {openOriginalDialog, "OriginalspiritLayer"},
    {asks(&HudScreens::openFamousDialog), "CFamousLayer"},
    {openMeetFamousDialog, "CFamousMeetLayer", false},
    {asks(&HudScreens::openStoreDialog), "StoreLayer"},
    {openStoreComfirmDialog, "StoreComfirmLayer", false},
    {openChargeInputDialog, "ChargeMainLayer", false},
    {openVIPDialog, "CVIPLayer"},
    {openFirstPayDialog, "CFirstPayLayer"},
    {openExchangeCoinDialog, "ExchangeCoinLayer"},
    {asks(&HudScreens::openRedeemCodeDialog), "RedeemCodeLayer", false},
    {[] { townsHud().btnScdbtnFriendCallback(nullptr); }, "SocietyLayer"},
    {press(4354), "SocietyLayer"},
    {press(4356), "ChatPrivateLayer", false},
    {asks(&HudScreens::openPrivateChatDialog, XString("Mei")), "ChatPrivateLayer", false},
    {press(4357), "CPKApplyLayer", false},
    {openGuildDialog, "CGuildLayer"},
    {openGuildGongGaoDialog, "CGuildGongGaoLayer", false},
    {openMailBoxDialog, "CMailBoxLayer", false},
    {asks(&HudScreens::openHomeDialog), "CHomeFarmLayer"},
    {[] { openFriendHomeDialog("Mei"); }, "CFriendHomeLayer", true, {kAskForFriendHome.id}},
    {asks(&HudScreens::openBattleStageChooseDialog), "CBattleStageChooseLayer"},
    {openAthleticsDialog, "AthleticsLayer"},
    {openTopListDialog, "TopListLayer", false},
    {asks(&HudScreens::openCombatSortDialg), "CombatSortLayer"},
    {openDynastyFightDialog, "DynastyFightLayer"},
    {openTimePrisionDialog, "CTimePrisionLayer", false},
    {openPKActivityDialog, "CPKActivityLayer"},
    {asks(&HudScreens::openBattleActivityDialog, _GUID{}, 1), "CBattleActivityLayer"},
    {asks(&HudScreens::openBattleActivityFixTimeDialogIfDue, 1), "CBattleactivityfixtimelayer"},
    {openMissionDialog, "CMissionLayer"},
    {openDailyMissionDialog, "DailyMissionLayer"},
    {openAchievementsDialog, "CAchievementsLayer"},
    {openActiveDialog, "CActiveLayer"},
    {openActivityListDialog, "CActivityListLayer", false},
    {asks(&HudScreens::openGameActivity), "CGameActivityLayer"},
    {asks(&HudScreens::openEveryDayGameActivity), "CGameEveryDayActivityLayer"},
    {openFixTimeActivity, "CFixTimeActivityLayer"},
    {openActivityLotteryDrawLayer, "CLotteryDrawLayer"},
    {asks(&HudScreens::openMoJinDialog), "CActivityMoJinLayer", false},
    {asks(&HudScreens::openMoJinAwardDialog), "CActivityMoJinAwardLayer", false},
    {asks(&HudScreens::openGuiBaiDialog), "GuiBaiLayer", false},
    {openSevenLogin, "CLoginSevenDayActivityLayer"},
    {openTotalLoginAwardDialog, "CTotalLoginAwardLayer"},
    {asks(&HudScreens::openLevelUpgradeGiftDialog), "CLevelUpGiftLayer"},
    {openNewbicActivityShopDialog, "NewbieActivityShopLayer"},
    {openNewbicActivityTreasureBowlDialog, "NewbieActivityTreasureBowlLayer"},
    {asks(&HudScreens::openItemSetListDialog, nullptr), "CItemSetlistLayer", false},
    {[] { openItemSetListDialog(_GUID{}); }, "CItemSetlistLayer", false},
    {[] { openHelperDialog(1); }, "HelperLayer"},
    {asks(&HudScreens::openGolbalMapLayer), "GlobalMapLayer"},
    {[] { PlayMissionAnimate({}); }, "MissionAnimateLayer"},
};

// With all that an opener may ask for: a high level, a target, a viewed player, a wheel that turns.
class HudOpeners : public HudDialogs {
protected:
    void SetUp() override {
        HudDialogs::SetUp();
        enterTown();
        hero().lotteryDrawSubject->isOpen = true;
        hero().viewedPlayer.unit = stl::shared_ptr<QXPlayerUnit>::make();
        ASSERT_TRUE(hero().viewedPlayer.unit->Initialize(900, "Mei", 1, 12));
    }
    static void open(const Opening& opening) {
        hud().target->unit = hero().viewedPlayer.unit;
        opening.open();
    }
};

TEST_F(HudOpeners, EachOpensItsDialogsOnceTheTableHasThem) {
    std::set<std::string_view> names;
    for (const DialogKind& kind : dialogTable())
        names.insert(kind.className);
    EXPECT_EQ(names.size(), dialogTable().size()) << "a class stands there twice";

    standInForAll();
    for (const Opening& opening : kOpenings) {
        SCOPED_TRACE(opening.dialogs);
        open(opening);
        EXPECT_EQ(stacked(), opening.dialogs);
        EXPECT_EQ(hud().isFullscreenUIShowed(), opening.fullscreen);
        EXPECT_EQ(takeRequests(), opening.requests);
        hud().closeAllUI();
    }
    requestCombatSortDialog();
    EXPECT_EQ(takeRequests(), Ids{kAskForRanking.id});
    requestStoreDialog();
    EXPECT_EQ(takeRequests().at(0), kAskForStoreVersion.id);
}

TEST_F(HudOpeners, TheBagAndTheAttributesTakeTurnsBesideTheEquipment) {
    standInForAll();
    openGuildDialog();
    openRoleAttDialog();
    EXPECT_EQ(app().inventoryScreenMode, InventoryScreenMode::EquipmentAndAttributes);
    openEquipKitbagDialog();
    EXPECT_EQ(stacked(), "(CGuildLayer) CEquipLayer CKitbagLayer");
    EXPECT_EQ(app().inventoryScreenMode, InventoryScreenMode::EquipmentAndBag);
}

// A challenger may turn up while the bag is open.
TEST_F(HudOpeners, ThePlayerWhomHeLooksAtTakesThePlaceOfHisOwnEquipmentAndBag) {
    standInForAll();
    openEquipKitbagDialog();
    openMailBoxDialog();
    openTargetDialog();
    EXPECT_EQ(stacked(), "(CMailBoxLayer) CTargetEquipLayer RoleAttLayer");
}

// On a slow line the answer comes after he has changed his mind.
TEST_F(HudDialogs, WhatHeTakesBackWhileItLoadsStaysClosed) {
    enterTown();
    const struct {
        std::function<void()> ask;
        const char* dialog;
    } kinds[] = {
        {requestStoreDialog, "StoreLayer"},
        {requestCombatSortDialog, "CombatSortLayer"},
        {[] { requestTargetDialog("柳如烟"); }, "CTargetEquipLayer"},
    };
    enum { leavesWhereHeAsked, takesItBack, waits };
    takeJavaCalls();
    server.misbehave({.delay = std::chrono::milliseconds(200)});
    for (const auto& [ask, dialog] : kinds) {
        for (const int how : {leavesWhereHeAsked, takesItBack, waits}) {
            SCOPED_TRACE(testing::Message() << dialog << " " << how);
            if (how == leavesWhereHeAsked) openVIPDialog();
            ask();
            if (how != waits) ASSERT_TRUE(play("key back"));
            frame(1 / 30.0f, 120);
            quieten();
            EXPECT_EQ(stacked().find(dialog) != std::string::npos, how == waits) << stacked();
        }
        hud().closeAllUI();
    }
    EXPECT_EQ(takeJavaCalls().find("AuthBack"), std::string::npos);
}

TEST_F(HudDialogs, WhatIsNotOpenForTheHeroSaysWhy) {
    enterTown(1);
    standInForAll();
    hero().lotteryDrawSubject->isOpen = false;
    const Opening refusals[] = {
        {openFashionDialog, "此功能将于10级开放"},
        {[] { openEquipForgeDialg(0); }, "此功能将于4级完成"},
        {[] { openSkillDialog(0, 0); }, "此功能将于2级接取"},
        {openActivityLotteryDrawLayer, "大转盘活动未开启"},
    };
    for (const Opening& refusal : refusals) {
        refusal.open();
        EXPECT_TRUE(takeToast().starts_with(refusal.dialogs)) << refusal.dialogs;
    }
    for (int withoutTarget : {4356, 4357})
        press(withoutTarget)();
    openTargetDialog();
    openFriendHomeDialog("");
    EXPECT_EQ(stacked(), "");
}

// ---- Every button under a finger, with the sample content's rules

enum class Place { kInSight, kInTheRows, kBehindSocial, kOnTargetPanel };

struct Button {
    int tag;
    const char* dialogs;
    Place place = Place::kInSight;
};

const Button kButtons[] = {
    {4101, "CEquipLayer RoleAttLayer"},
    {4102, "CVIPLayer"},
    {4251, "AthleticsLayer"},
    {4252, "CGameEveryDayActivityLayer"},
    {4253, "CActiveLayer"},
    {4254, "CLotteryDrawLayer"},
    {4255, "CGameActivityLayer"},
    {4256, "NewbieActivityShopLayer"},
    {4257, "NewbieActivityTreasureBowlLayer"},
    {4258, "CombatSortLayer"},
    {4259, "StoreLayer"},
    {4260, "CActivityListLayer"},
    {4261, "CLoginSevenDayActivityLayer"},
    {4262, "CLevelUpGiftLayer"},
    {4264, "CFirstPayLayer"},
    {4265, "DailyMissionLayer"},
    {4661, "CEquipLayer CKitbagLayer"},
    {8001, "HelperLayer"},
    {8002, "CMailBoxLayer"},
    {8007, "CLoginSevenDayActivityLayer"},
    {8011, "ExchangeCoinLayer"},
    {8012, "ChargeMainLayer"},
    {4611, "CEquipLayer CKitbagLayer", Place::kInTheRows},
    {4612, "CMissionLayer", Place::kInTheRows},
    {4613, "CEquipmentForgeLayer", Place::kInTheRows},
    {4614, "CSkillLayer", Place::kInTheRows},
    {4615, "CHomeFarmLayer", Place::kInTheRows},
    {4617, "CPetLayer", Place::kInTheRows},
    {4618, "CFamousLayer", Place::kInTheRows},
    {4619, "OriginalspiritLayer", Place::kInTheRows},
    {4620, "CGuildLayer", Place::kInTheRows},
    {4652, "FashionLayer", Place::kInTheRows},
    {4653, "CSetUpLayer", Place::kInTheRows},
    {5203, "CMagicEquipLayer", Place::kInTheRows},
    {8008, "CAchievementsLayer", Place::kInTheRows},
    {5001, "SocietyLayer", Place::kBehindSocial},
    {5002, "CMailBoxLayer", Place::kBehindSocial},
    {4354, "SocietyLayer", Place::kOnTargetPanel},
    {4355, "CTargetEquipLayer RoleAttLayer", Place::kOnTargetPanel},
    {4356, "ChatPrivateLayer", Place::kOnTargetPanel},
    {4357, "CPKApplyLayer", Place::kOnTargetPanel},
};
constexpr Button kRecharge = {4263,
                              "ChargeMainLayer"};  // in the place of the first payment, once he has paid

class HudButtons : public HudDialogs {
protected:
    void SetUp() override {
        LeadHeroTest::SetUp();
        logIn([](ServerHero& hero) {
            hero.level = 60;
            hero.newbieSecondsLeft = 3600;
            hero.offers.newcomersEnd = secondsFromNow(3600);
            hero.progress.completed = {1};
            hero.progress.missions[2] = 0;  // it is won in a battle
        });
        hud().closeAllUI();
        hero().lotteryDrawSubject->isOpen = true;
        auto mail = TipinfoPtr::make();
        mail->type = "Mail";
        hero().mail->tipinfo->AddTipinfo(mail);
        loadPictures();
        pass(1);
        takeToast();
    }
    static void pass(float seconds) { frame(0.1f, int(seconds * 10)); }

    static bool bringIntoSight(Place place) {
        const bool unfolded = place == Place::kInTheRows || place == Place::kBehindSocial;
        if (unfolded != hud().rows->areOpen() && !play("tap #4600 1\nwait 0.8")) return false;
        return place != Place::kBehindSocial || hud().find(5000)->isVisible() || play("tap #4616\nwait 0.5");
    }

    // Its dialogs open, and nothing is said.
    void expectDialogs(const Button& button) {
        SCOPED_TRACE(button.tag);
        const auto other = QXPlayerUnit::make();
        ASSERT_TRUE(other->Initialize(900, "Mei", 1, 12));
        if (button.place == Place::kOnTargetPanel) {
            app().mainScene->onTargetUnitChanged(other);
            pass(0.5f);
        }
        ASSERT_TRUE(bringIntoSight(button.place));
        takeRequests();
        ASSERT_TRUE(play("tap #" + std::to_string(button.tag)));
        if (takeRequests() == Ids{kAskForRanking.id})
            receive(NetPacket_SoltTopList());  // the local server keeps no rankings
        pass(0.5f);
        EXPECT_EQ(stacked(), button.dialogs);
        EXPECT_EQ(takeToast(), "");
        ASSERT_TRUE(running<MainGameScene>());

        if (button.place == Place::kOnTargetPanel) app().mainScene->onTargetUnitChanged({});
        hud().closeAllUI();
        pass(0.8f);
    }
};

void collectFunctionButtons(const Node& node, std::set<int>& tags) {
    if (dynamic_cast<const MainFuncBtn*>(&node)) tags.insert(node.getTag());
    for (const Node* child : *node.getChildren())
        collectFunctionButtons(*child, tags);
}

TEST_F(HudButtons, EachOpensItsDialogs) {
    std::set<int> others;
    collectFunctionButtons(hud(), others);
    for (const Button& button : kButtons)
        others.erase(button.tag);
    ASSERT_EQ(others, (std::set{kRecharge.tag, 4360, 4616}))
        << "besides talk and social, all are tapped here";

    for (const Button& button : kButtons)
        expectDialogs(button);
    hero().stored(SingleValue_TotalGold) = 60;
    hud().setVip(1);
    pass(0.5f);
    expectDialogs(kRecharge);
    ASSERT_TRUE(play("tap #4500 2\nwait ChatLayer 1\nwait 0.5\nkey back\ngone ChatLayer 1"));
    EXPECT_EQ(takeToast(), "");
}

TEST_F(HudButtons, TheWayToAMissionsBattleEndsAtTheChoiceOfStages) {
    ASSERT_TRUE(play("tap #7000\nwait CBattleStageChooseLayer 30"));
    EXPECT_EQ(stacked(), "CBattleStageChooseLayer");
}

// ---- News

TEST_F(HudDialogs, AMissionOpensTheButtonThatWaitsForIt) {
    enterTown(1);
    const MainFuncBtn* skills = hud().find<MainFuncBtn>(4614);
    ASSERT_TRUE(skills);
    tell(MissionEvent::Progressed, 1);
    tell(MissionEvent::Accepted, 2);
    EXPECT_FALSE(skills->getValid());
    tell(MissionEvent::Accepted, 1);
    EXPECT_TRUE(skills->getValid());
}

TEST_F(HudDialogs, AMissionThatOpensATabMakesItsDialogsButtonGlow) {
    enterTown();
    auto glowing = [] {
        return std::pair(hud().find<MainFuncBtn>(4613)->getRunAction(),
                         hud().find<MainFuncBtn>(4617)->getRunAction());
    };
    tell(MissionEvent::Completed, 8);
    EXPECT_EQ(glowing(), std::pair(false, false));
    tell(MissionEvent::Accepted, 7);
    EXPECT_EQ(glowing(), std::pair(false, true));
    tell(MissionEvent::Completed, 7);
    EXPECT_EQ(glowing(), std::pair(true, true));
}

// The guide waits for a full-screen dialog, points to the toggle, and has done when the rows unfold.
TEST_F(HudDialogs, TheGuideToANewFunctionWaitsForAFreeScreen) {
    enterTown(1);
    standInForAll();
    openMissionDialog();
    tell(MissionEvent::Accepted, 1);
    ASSERT_TRUE(play("wait 0.5\ngone \"展开看看\""));
    hud().closeAllUI();
    openLeadLayerForMainMissionTrack(0, 0);
    EXPECT_TRUE(play("expect \"展开看看\" 1\ntap #4600\ngone \"展开看看\" 1"));
}

TEST_F(HudDialogs, TheGuideToANewFunctionLetsTheMissionsGainsBeToldFirst) {
    enterTown(1);
    standInForAll();
    tell(MissionEvent::Accepted, 1);
    screens<MissionScreens>().showEffect(8);
    ASSERT_TRUE(play("wait 0.6\ngone \"展开看看\"\nexpect \"展开看看\" 5"));
}

TEST_F(HudDialogs, ANewLevelOpensItsDialogAfterTheGainsOrTheBattle) {
    enterTown();
    standInForAll();
    MainGameScene::bshow = false;
    hero().loginSevenSubject->takenDays = 0;
    hero().singleValueEvent(SingleValue_Level, 31, 1);  // a buddy's
    EXPECT_EQ(stacked(), "");
    hero().singleValueEvent(SingleValue_Level, 31, 0);
    hero().moneyEvent(Money_Copper, 500, 100);
    ASSERT_TRUE(play("expect \"铜币+100\" 1"));
    EXPECT_EQ(stacked(), "") << "first the gains";
    ASSERT_TRUE(playUntil([] { return stacked() == "CLevelUpInfoLayer"; }));
    hud().closeAllUI();
    ASSERT_TRUE(playUntil([] { return stacked() == "CLoginSevenDayActivityLayer"; }));
    hud().closeAllUI();

    engine::director().pushScene(engine::make<CommonScene>());
    frame();
    hero().singleValueEvent(SingleValue_Level, 32, 0);
    openLeadLayerForMainMissionTrack(0, 0);
    EXPECT_EQ(stacked(), "");
    engine::director().popScene();
    frame();
    openLeadLayerForMainMissionTrack(0, 0);
    ASSERT_TRUE(playUntil([] { return stacked() == "CLevelUpInfoLayer"; }));
    hud().closeAllUI();
    openLeadLayerForMainMissionTrack(0, 0);
    EXPECT_EQ(stacked(), "");
}

TEST_F(HudDialogs, WhatComesUnaskedIsNotMissed) {
    enterTown();
    giveEveryDialog({});
    MainGameScene::bshow = false;
    hero().singleValueEvent(SingleValue_Level, 31, 0);
    openLandReward();
    EXPECT_EQ(takeToast(), "");
}

TEST_F(HudDialogs, AnActivityGlowsWhenTheNewLevelOpensIt) {
    enterTown();
    QXGameActivity& subject = *hero().activitySubject;
    const CounterpartData& last =
        *std::ranges::max(subject.get_Activities(), {}, [](auto& entry) {
             return entry.record->entriesPerDay > 0 ? entry.record->openingLevel : 0;
         }).record;
    const int level = int(last.openingLevel);
    hero().role->level = level;
    EXPECT_FALSE(hud().testisOpenActivityEffect(level + 1));
    hero().role->level = level - 1;
    EXPECT_FALSE(hud().testisOpenActivityEffect(level - 1));
    EXPECT_TRUE(hud().testisOpenActivityEffect(level));
    ASSERT_GT(last.entriesPerDay, 0u);
    subject.GetGameActivity(last.ID)->entriesToday = last.entriesPerDay;
    EXPECT_FALSE(hud().testisOpenActivityEffect(level));
}

TEST_F(HudDialogs, OnlyAWhisperOfAnotherMakesTheChatButtonFlash) {
    enterTown();
    const Node* button = hud().find<Node>(4500);
    ASSERT_TRUE(button);
    hero().chat->Chat_receivedNewMsg(0, "to all", "Mei", "", 0);
    hero().chat->Chat_receivedNewMsg(1, "his own", "LIN", "Mei", 0);
    EXPECT_FALSE(button->getActionByTag(1));
    hero().chat->Chat_receivedNewMsg(1, "psst", "Mei", "Lin", 0);
    EXPECT_TRUE(button->getActionByTag(1));
}

class GuideChoice : public HudDialogs {
    void SetUp() override {
        writeContent("db/csv/leadinfo.csv",
                     "note,step,,owner,,,,mission,,previous,,,state,,,,,\n"
                     "never by itself,10,0,0,,2,0,0,0,9999,0,0,0,0,,,,0\n"
                     "another owner's,11,0,8,,2,0,0,0,0,0,0,0,0,,,,0\n"
                     "first,12,0,7,,2,0,0,0,0,0,0,0,0,,,,0\n"
                     "after the first,13,0,0,,2,0,0,0,12,0,0,0,0,,,,0\n"
                     "after a mission,14,0,0,,2,0,2,0,0,0,0,3,0,,,,0\n"
                     "any time,15,0,0,,2,0,0,0,0,0,0,0,0,,,,0\n");
        HudDialogs::SetUp();
    }
};

TEST_F(GuideChoice, AStepIsOfferedOnceAndAfterTheOneBeforeIt) {
    enterTown();
    EXPECT_EQ(dueGuideRows(7), (Ids{2, 5}));
    app().profileDoc.AddAttribEx("CLeadInfoLayer/Lin/12") = "1";
    app().profileDoc.AddAttribEx("CLeadInfoLayer/Mei/15") = "1";
    EXPECT_EQ(dueGuideRows(7), (Ids{3, 5}));
}

// ---- The settings

class Settings : public HudDialogs {
protected:
    static bool open() {
        openSetUpDialog();
        frame(0.1f, 6);
        return play("wait CSetUpLayer 2");
    }
    // The tags of the switches and radio buttons that are on.
    static Ids checked() {
        Ids tags;
        for (int tag : {12001, 12004, 12005, 12006, 12007}) {
            if (hud().getDialog<CSetUpLayer>()->find<CheckedButton>(tag)->getChecked()) tags.push_back(tag);
        }
        return tags;
    }
    static std::string stored(const char* key) { return app().profileDoc.FindAttribValueEx(key).c_str(); }
};

TEST_F(Settings, ChoicesReachTheGameAndShowAgainAtTheNextOpening) {
    enterTown();
    app().mainScene->setHideOrShowOtherPlayers(-1);
    ASSERT_TRUE(open() && play("shot settings.png"));
    EXPECT_EQ(checked(), (Ids{12001, 12007}));
    EXPECT_EQ(stored("set_up/hide_players"), "20");

    ASSERT_TRUE(play("tap #12001\ntap #12004\ntap #12006"));
    EXPECT_EQ(checked(), (Ids{12004, 12006}));
    EXPECT_TRUE(!app().canPlayMusic && app().lowEnergyMode);
    EXPECT_EQ(stored("set_up/hide_players"), "50");

    ASSERT_TRUE(play("tap #12005\nkey back\ngone CSetUpLayer") && open());
    EXPECT_EQ(checked(), (Ids{12004, 12005}));
    EXPECT_EQ(app().mainScene->m_nHideOrShowOtherPlayers, 0);
}

TEST_F(Settings, AllQuestionsAboutGoldComeBack) {
    enterTown();
    app().profileDoc.AddAttribEx("Affirm/BuyStamina/Value") = "1";
    app().profileDoc.AddNode("Affirm");
    app().saveProfile();
    ASSERT_NE(readHome("qm_profile.xml").find("Affirm"), std::string::npos);
    ASSERT_TRUE(open() && play("tap \"恢复提醒\""));
    EXPECT_EQ(readHome("qm_profile.xml").find("Affirm"), std::string::npos);
}

TEST_F(Settings, AFullDiskIsNoSecret) {
    enterTown();
    std::filesystem::create_symlink("/dev/full", home / "qm_profile.xml.new");
    EXPECT_FALSE(app().saveProfile());
    EXPECT_TRUE(play("expect MessageLayer\"磁盘已满\" 2"));
}

TEST_F(Settings, TheWayToTheLoginAsksFirstAndTheWayOutDoesNot) {
    enterTown();
    takeJavaCalls();
    LoadingLayer::m_bFirst = true;
    ASSERT_TRUE(open() && play(R"(tap "返回登录"
                                  wait "确定要返回登录界面么？" 2
                                  wait 0.5
                                  shot settings_question.png
                                  key back
                                  wait CSetUpLayer 2)"));
    EXPECT_EQ(takeJavaCalls(), "");

    ASSERT_TRUE(play(R"(tap "返回登录")"));
    hud().closeAllUI();
    frame();
    takeBox(1);
    EXPECT_TRUE(takeJavaCalls().starts_with("LogoutGame(0)"));
    EXPECT_FALSE(LoadingLayer::m_bFirst);
    ASSERT_TRUE(playUntil([] { return !app().mainScene; }));

    enterTown();
    takeJavaCalls();
    ASSERT_TRUE(open());
    std::ignore = play(R"(tap "退出游戏")");  // the player stops with the game
    EXPECT_TRUE(takeJavaCalls().starts_with("LogoutGame(1)"));
    EXPECT_TRUE(engine::director().isEndRequested());
}

using SmallSettings = SmallEnglish<Settings>;

TEST_F(SmallSettings, AllCanBeReadInEnglish) {
    enterTown();
    ASSERT_TRUE(open() && play("shot settings_en.png"));
    for (const char* text : {"音乐音效", "不显示", "50人", "恢复提醒", "返回登录", "退出游戏"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
    ASSERT_TRUE(play("key back\ngone CSetUpLayer 1\nexpect #4600 1"));
}

}  // namespace
