// The hero's home as he uses it, and a friend's as its visitor.
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/rows/farm_rows.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/home/friend_home_layer.h"
#include "Classes/UI/Dialog/home/home_farm_layer.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/role_attribute.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "tests/ui/finger.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr int kField = 14230, kDeeds = 14248, kSeeds = 14249;
constexpr uint16_t kThrone = 105;

class HomeDialog : public TownScreenTest {
protected:
    void enterTown(const char* home = nullptr, int level = 30) {
        logInUndisturbed([&](ServerHero& lin) {
            lin.level = level;
            lin.stored(Money_Gold) = 100;
            if (home) lin.subjects.push_back({"Home", home});
        });
        takeRequests();
    }
    void open(const char* home = nullptr, int level = 30) {
        enterTown(home, level);
        openHomeDialog();
        ASSERT_TRUE(play("wait 0.6"));
    }
    static void tapField(int index) {
        ASSERT_TRUE(
            play("wait 0.5\ntap CFarmlandUnitCtl#" + std::to_string(kField + index) + " 2\nwait 0.9"));
    }
    static void setTimer(TimePoolClassify kind, int seconds) {
        hero().timePoolSubject->OnServerSynch(kind, seconds);
    }
    static CHomeFarmLayer* dialog() { return find<CHomeFarmLayer>(); }
    static Tags partsOfField(const engine::Node* home, int index) {
        using Field = CFarmlandUnitCtl;
        return shownOf(findControl(home, kField + index),
                       {Field::kOpenTag, Field::kLockedTag, Field::kTimeTag, Field::kExpandTag,
                        Field::kPlantTag, Field::kStealTag});
    }
};

constexpr char kFarm[] =
    R"(<h ChickenState="1"><farm><field State="1" Level="1"/><field State="2" Level="1" Classify="1"/>
                            <field State="3" Level="1" Classify="2"/></farm></h>)";

TEST_F(HomeDialog, ADoubleTapOnAFieldThatSlipsRaisesNoField) {
    open(kFarm);
    const engine::Rect field = NodeUtil::boxOf(*findControl(dialog(), kField));
    for (const float height : {0.3f, 0.0f}) {  // the second tap is on the button that costs copper
        const engine::Point place = field.origin() + engine::Point{field.width / 2, field.height * height};
        finger::down(place);
        frame();
        finger::up(place);
        frame();
    }
    EXPECT_TRUE(shows(dialog(), kDeeds));
}

TEST_F(HomeDialog, AClickOnAFieldDoesWhatItsCropNeeds) {
    open(kFarm);
    tapField(1);
    EXPECT_EQ(takeRequests(), Ids{}) << "its time is over, and the harvest has not been told yet";
    setTimer(TimePoolClassify(TimePool_FirstField + 1), 3600);
    using Field = CFarmlandUnitCtl;
    EXPECT_EQ(partsOfField(dialog(), 0), (Tags{Field::kOpenTag}));
    EXPECT_EQ(partsOfField(dialog(), 1), (Tags{Field::kOpenTag, Field::kTimeTag}));
    EXPECT_EQ(partsOfField(dialog(), 2), (Tags{Field::kOpenTag, Field::kPlantTag, Field::kStealTag}));
    EXPECT_EQ(partsOfField(dialog(), 3), (Tags{Field::kLockedTag, Field::kExpandTag}));
    EXPECT_EQ(partsOfField(dialog(), 4), (Tags{Field::kLockedTag}));

    tapField(1);
    ASSERT_TRUE(play("expect \"30\"\ntap \"不再提醒\"\nwait 0.5\ntap \"加 速\" 2"));
    EXPECT_EQ(sent(kHarvest)->value2, 1);
    EXPECT_STREQ(app().profileDoc.FindAttribValueEx("Affirm/HomeFarmLand/Name"), "农场");
    takeRequests();
    setTimer(TimePoolClassify(TimePool_FirstField + 1), 59);
    tapField(1);
    EXPECT_EQ(takeRequests(), Ids{kHarvest.id}) << "he has chosen not to be asked again";
    tapField(2);
    EXPECT_EQ(sent(kHarvest)->value2, 0);
    takeRequests();
    takeToast();
    tapField(3);
    EXPECT_EQ(takeToast(), "你的铜币不足");
    tapField(4);
    EXPECT_EQ(takeToast(), "该田地现在还不能开垦");
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(HomeDialog, AHomeThatIsSentAgainIsShownAtOnce) {
    open(kFarm);
    NetPacket_EnableSubject home;
    home.name = "Home";
    home.xml = R"(<h ChickenState="3" StealTimes="2" CemeteryLev="2">)"
               R"(<farm><field State="3"/><field State="2"/></farm></h>)";
    receive(home);
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(partsOfField(dialog(), 0),
              (Tags{CFarmlandUnitCtl::kOpenTag, CFarmlandUnitCtl::kPlantTag, CFarmlandUnitCtl::kStealTag}));
    home.name = "TimePool";
    home.xml = R"(<t><t e="3" time="60"/></t>)";
    receive(home);
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(partsOfField(dialog(), 1), (Tags{CFarmlandUnitCtl::kOpenTag, CFarmlandUnitCtl::kTimeTag}));
    EXPECT_TRUE(play("expect #14263\"3\"\nexpect \"莲花王座 2级\""));
}

TEST_F(HomeDialog, ASeedIsChosenByItsKindAndQuality) {
    open(kFarm);
    tapField(0);
    dialog()->openPlantList(7);
    EXPECT_EQ(shownOf(dialog()->find(kSeeds), {14250, 14251, 14252, 14253, 14254}), Tags{});
    ASSERT_TRUE(play("tap 640,600\nwait 0.5"));
    EXPECT_EQ(shownOf(dialog(), {kDeeds, kSeeds}), Tags{});

    tapField(0);
    ASSERT_TRUE(play("tap \"种元气\" 2\nwait 1\ntap #14252 2\nwait 0.5"));
    const auto order = sent(kPlant).value();
    EXPECT_EQ(std::tuple(order.field, order.plant, order.quality), std::tuple(0u, 2, 2));
    EXPECT_EQ(shownOf(dialog(), {kDeeds, kSeeds}), Tags{});
}

TEST_F(HomeDialog, ThePetHouseShowsWhatItWaitsFor) {
    open(kFarm);
    const struct {
        int state, seconds;
        Tags shown;
    } cases[] = {
        {0, 60, {}},
        {1, 0, {14220, 14226}},
        {2, 60, {14221, 14226}},
        {3, 0, {14222, 14226}},
    };
    const engine::Node* yard = dialog()->find(14200);
    for (const auto& state : cases) {
        setTimer(TimePool_PetGift, state.seconds);
        hero().homeSubject->OnSynchClientData(HomeFunc_ChickenState, unsigned(state.state), 0);
        Tags shown = shownOf(yard, {14220, 14221, 14222, 14226, 14227});
        if (!shows(yard, 14226)) std::erase(shown, 14221);
        EXPECT_EQ(shown, state.shown) << state.state;
    }
    hero().homeSubject->OnSynchClientData(HomeFunc_ChickenState, 1, 0);
    hero().homeSubject->AddFeedName("lin", 1);
    EXPECT_EQ(text(yard, 14220), "1/2");
    takeToast();
    ASSERT_TRUE(play("tap \"记录\" 2\nwait 0.5\nexpect \"我清扫了自己的宠舍（1/2）\""));
    hero().homeSubject->AddFeedName("Mei", 2);
    ASSERT_TRUE(
        play("expect \"Mei清扫了我的宠舍（2/2）\"\nkey back\ngone \"清扫记录\" 2\nexpect CHomeFarmLayer"));
}

TEST_F(HomeDialog, TheThroneOffersWhatCanBeDoneNow) {
    open("<h/>");  // a server that says nothing of the throne
    const struct {
        const char *mineAt, *guest;
        int seconds;
        Tags buttons;
        const char* name;
    } cases[] = {
        {"", "", 0, {14280}, "没有正在聚灵的女神"},     {"lin", "", 60, {14277, 14279}, "Lin的女神"},
        {"Lin", "", 0, {14277}, "Lin的女神"},           {"", "Mei", 60, {14278, 14280}, "Mei的女神"},
        {"Bo", "Mei", 60, {14278, 14281}, "Mei的女神"}, {"Bo", "", 60, {14281}, "没有正在聚灵的女神"},
    };
    QXHomeSubject& home = *hero().homeSubject;
    for (const auto& state : cases) {
        SCOPED_TRACE(state.name);
        home.MyFireLive = state.mineAt;
        home.GuestName = state.guest;
        setTimer(TimePool_OwnGoddess, state.seconds);
        setTimer(TimePool_GuestGoddess, state.seconds);
        EXPECT_EQ(shownOf(dialog(), {14277, 14278, 14279, 14280, 14281}), state.buttons);
        EXPECT_EQ(text(dialog(), 14276), state.name);
    }
    hero().role->showName = "阿七";
    home.MyFireLive = "阿七";  // as the others call him
    setTimer(TimePool_OwnGoddess, 60);
    EXPECT_EQ(shownOf(dialog(), {14277, 14278, 14279, 14280, 14281}), (Tags{14277, 14279}));
    EXPECT_EQ(text(dialog(), 14276), "阿七的女神");
}

TEST_F(HomeDialog, TheThroneRisesWithTheHero) {
    logIn([](ServerHero& lin) {
        lin.level = 21;
        lin.stored(SingleValue_Exp) = unsigned(heroTables().heroLevels[21].exp) - 1;
        lin.home.farm = {{.state = FarmFieldUnit::kRipe, .kind = 1}};
        lin.home.cleaned = {"Lin", "Mei"};
    });
    ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
    hud().closeAllUI();
    openHomeDialog();
    ASSERT_TRUE(play("wait 0.6"));
    EXPECT_EQ(text(dialog(), 14286), "22级开放");
    tapField(0);
    EXPECT_EQ(text(dialog(), 14270), "莲花王座 2级");
    EXPECT_EQ(text(dialog(), 14286), "28级开放");
    EXPECT_EQ(text(findControl(dialog(), 14271), 1), "140");
    EXPECT_EQ(partsOfField(dialog(), 0), (Tags{CFarmlandUnitCtl::kOpenTag}));
    EXPECT_EQ(hero().homeSubject->IFed, (std::vector<XString>{"Lin", "Mei"}));
}

TEST_F(HomeDialog, SheMayReturnToWhereSheHasGathered) {
    open("<h CemeteryLev=\"9\"/>");
    EXPECT_EQ(text(findControl(dialog(), 14271), 1), "550") << "beyond the table its last line counts";
    receive(NetPacket_IntString(kThrone, HomeFunc_LiveInCemetery, "柳如烟"));
    EXPECT_EQ(takeToast(), "我的女神正在柳如烟的家园聚灵中");
    receive(NetPacket_IntString(kThrone, HomeFunc_EndMyExp));
    EXPECT_EQ(takeToast(), "我的女神结束了聚灵仪式");
    EXPECT_NE(takeBox(1).find("是否继续在柳如烟的家园聚灵？"), std::string::npos);
    const auto request = sent(kUseThrone).value();
    EXPECT_EQ(std::pair(request.value, request.text), std::pair(13, XString("柳如烟")));
}

TEST_F(HomeDialog, LeavingItTakesAwayTheNoticeOfRipeCrops) {
    open(kFarm);
    NetPacket_Tipinfo notice;
    notice.tipId = 77;
    notice.type = "_PlantRipe";
    receive(notice);
    takeRequests();
    ASSERT_TRUE(play("key back\ngone CHomeFarmLayer 2"));
    EXPECT_EQ(takeRequests(), Ids{kAcceptNotice.id});
}

// ---- A friend's

class FriendHome : public HomeDialog {
protected:
    void visit(const char* name = "Mei") {
        enterTown();
        openFriendHomeDialog(name);
        ASSERT_TRUE(play("wait 0.6"));
        takeRequests();
    }
    static CFriendHomeLayer* dialog() { return find<CFriendHomeLayer>(); }
    static NetPacket_FriendFarmData homeOfMei() {
        NetPacket_FriendFarmData home;
        home.owner = "Mei";
        home.throneLevel = 2;
        home.farmFields = {
            {.plant = 1, .quality = 4, .state = 3}, {.secondsToRipe = 90, .state = 2}, {.state = 0}};
        return home;
    }
};

TEST_F(FriendHome, ShowsWhatTheServerTells) {
    visit();
    EXPECT_EQ(shownOf(dialog(), {14220, 14222, 14227, 14260, 14270, 14276, 14283}), (Tags{14227, 14276}));
    NetPacket_FriendFarmData home = homeOfMei();
    receive(home);
    using Field = CFarmlandUnitCtl;
    EXPECT_EQ(partsOfField(dialog(), 0), (Tags{Field::kOpenTag, Field::kPlantTag, Field::kStealTag}));
    EXPECT_EQ(partsOfField(dialog(), 1), (Tags{Field::kOpenTag, Field::kTimeTag}));
    EXPECT_EQ(partsOfField(dialog(), 2), (Tags{Field::kLockedTag, Field::kExpandTag}));

    for (const auto& [state, shown] : {std::pair(-1, Tags{14227}), {2, Tags{14220}}, {3, Tags{14222}}}) {
        home.petHouse = state;
        receive(home);
        EXPECT_EQ(shownOf(dialog(), {14220, 14222, 14227}), shown) << state;
    }
    const struct {
        const char* gatherer;
        int seconds;
        const char* exp;
        Tags buttons;
    } thrones[] = {
        {"", 0, "0", {14280}},
        {"Bo", 30, "140", {}},
        {"lin", 30, "140", {14277, 14279}},
        {"Lin", 0, "280", {14277}},
        {"Lin", 100'000, "0", {14277, 14279}},
    };
    for (const auto& throne : thrones) {
        home.gatherer = throne.gatherer;
        home.gatheringSeconds = throne.seconds;
        receive(home);
        EXPECT_EQ(text(findControl(dialog(), 14272), 1), throne.exp) << throne.gatherer << throne.seconds;
        EXPECT_EQ(shownOf(dialog(), {14277, 14278, 14279, 14280, 14281}), throne.buttons);
    }
}

TEST_F(FriendHome, AsksAgainAfterEachChange) {
    visit();
    hero().societySubject->FlashSociety("Mei", {.flags = 1});
    EXPECT_EQ(takeRequests(), Ids{}) << "nobody has told yet whose home it is";
    NetPacket_FriendFarmData home = homeOfMei();
    home.gatherer = "Lin";
    receive(home);
    hero().societySubject->FlashSociety("mei", {.flags = 1});
    hero().societySubject->FlashSociety("mei", {.flags = 1});
    EXPECT_EQ(takeRequests(), Ids{});
    hero().societySubject->FlashSociety("Mei", {.flags = 1});
    EXPECT_EQ(takeRequests(), Ids{kAskForFriendHome.id});
    hero().societySubject->FlashSociety("Mei", {.flags = 1});
    EXPECT_EQ(takeRequests(), Ids{}) << "a server may refresh him with each answer";
    receive(home);
    setTimer(TimePool_OwnGoddess, 60);
    EXPECT_EQ(takeRequests(), Ids{kAskForFriendHome.id});
}

TEST_F(FriendHome, AVisitorStealsCleansAndPrays) {
    visit("柳如烟");
    ASSERT_TRUE(play("wait CFriendHomeLayer\"莲花王座\" 5\nwait 0.5\ntap CFarmlandUnitCtl#14230 2"));
    EXPECT_EQ(takeRequests(), (Ids{kStealCrop.id, kAskForFriendHome.id}));
    EXPECT_EQ(partsOfField(dialog(), 0), (Tags{CFarmlandUnitCtl::kOpenTag}));
    EXPECT_EQ(hero().homeSubject->GetLastStealTimes(), 4u);
    ASSERT_TRUE(play("tap CFriendHomeLayer\"清扫\" 2"));
    EXPECT_EQ(takeRequests(), (Ids{kCleanPetHouse.id, kAskForFriendHome.id}));
    EXPECT_EQ(text(dialog(), 14220), "1/2");
    ASSERT_TRUE(play("tap CFriendHomeLayer\"聚灵\" 2"));
    takeRequests();
    EXPECT_EQ(text(dialog(), 14276), "Lin的女神");
    takeToast();
    ASSERT_TRUE(play("wait 0.5\ntap CFriendHomeLayer\"加速聚灵\" 2"));
    takeRequests();
    EXPECT_EQ(text(findControl(dialog(), 14272), 1), "440");
    ASSERT_TRUE(play("wait 0.5\ntap CFriendHomeLayer\"领取经验\" 2"));
    takeRequests();
    EXPECT_EQ(text(dialog(), 14276), "没有正在聚灵的女神");
}

// ---- Full, in both languages

using HomeLooks = Looks<HomeDialog>;

TEST_P(HomeLooks, EveryTextCanBeRead) {
    std::string farm;
    for (int i = 0; i < 6; ++i)
        farm += "<field State=\"" + std::to_string(1 + i % 3) + "\" Level=\"3\" Quality=\"" +
                std::to_string(i % 5) + "\" Classify=\"" + std::to_string(i % 3) + "\"/>";
    open(
        ("<h ChickenState=\"2\" CemeteryLev=\"2\" GuestName=\"一二三四五六七\"><farm>" + farm + "</farm></h>")
            .c_str());
    setTimer(TimePool_PetGift, 7199);
    setTimer(TimePool_GuestGoddess, 119);
    setTimer(TimePoolClassify(TimePool_FirstField + 1), 86399);
    hero().ChgCurrency(Money_Copper, 2'000'000'000);
    EXPECT_TRUE(play(shot("home", "1")));
    EXPECT_FALSE(shows(dialog(), 14280) && shows(dialog(), 14277));
    tapField(3);
    EXPECT_TRUE(play(shot("home_deeds") + "tap #14243 2" + shot("home_seeds", "1") +
                     "key back\ngone CHomeFarmLayer 2"));
    openFriendHomeDialog("铁牛");
    EXPECT_TRUE(play(shot("home_friend", "1.5") + "key back\ngone CFriendHomeLayer 2"));
    openFriendHomeDialog("过路的侠客");
    EXPECT_TRUE(play(shot("home_friend_new", "1.5")));
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, HomeLooks, testing::Bool());

}  // namespace
