// The hero's home: the farm against the server, the pet house and the cemetery against its messages.
#include "Classes/netpkt/requests/home.h"
#include "Classes/att/role_attribute.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/witness.h"

using namespace Tarnhold;

namespace {

// Mei's first two fields are ripe and her throne is free, Bo's is taken, and Gui is on the blacklist.
constexpr char kNeighbours[] =
    R"(<s><S N="Mei" A="1,9,1,0,0,0,3"/><S N="Bo" A="1,1"/><S N="Gui" A="1,8,1,0,0,0,3"/></s>)";

class HomeTest : public LeadHeroTest {
protected:
    // A hero of level 20. Without a document he has the server's own farm.
    void logInWith(const char* xml = nullptr) {
        logIn([&](ServerHero& lin) {
            lin.level = 20;
            lin.stored(Money_Copper) = 70'000;
            lin.stored(Money_Gold) = 29;
            lin.subjects = {{"Society", kNeighbours}};
            if (xml) lin.subjects.push_back({"Home", xml});
        });
        farmNews_ = home().homeEvent.subscribe(
            [this](HomeFuncEvent code, int a, int b, const XString&) { events_.push_back({code, a, b}); });
        cemeteryNews_ =
            home().cemeteryEvent.subscribe([this](HomeFuncEvent code, int value, const XString& name) {
                events_.push_back({code, value, name.GetLength()});
            });
    }

    static QXHomeSubject& home() { return *hero().homeSubject; }

    using Events = std::vector<std::array<int, 3>>;
    Events takeEvents() {
        quieten();
        return std::exchange(events_, {});
    }

    using Farm = std::vector<std::array<int, 4>>;  // state, level, kind, quality
    static Farm farm() {
        Farm all;
        for (auto& field : home().fields)
            all.push_back({field->State, int(field->Level), field->Classify, field->Quality});
        return all;
    }
    void expectSameFarm() {
        Farm theirs;
        for (const ServerHero lin = serverHero(); auto& field : lin.home.farm)
            theirs.push_back({field.state, field.level, field.kind, field.quality});
        EXPECT_EQ(farm(), theirs);
        expectSameNumbers();
    }

private:
    Events events_;
    Tovic::Subscription farmNews_, cemeteryNews_;
};

TEST_F(HomeTest, FieldsAreReclaimedRaisedPlantedAndHarvested) {
    logInWith();
    ASSERT_TRUE(home().ExpandField(false));
    ASSERT_TRUE(home().FieldUpLevel(0, false));
    ASSERT_TRUE(home().Plant(0, 0, 1, false));
    quieten();
    ASSERT_TRUE(home().Plant(1, 2, 0, false));
    EXPECT_EQ(takeEvents(), (Events{{11, 1, 0}, {12, 0, 2}, {8, 0, 1}, {8, 1, 32}}));
    EXPECT_EQ(home().CheckFuncAvailable(HomeFunc_Farm), 0);

    logOut();
    logIn();
    EXPECT_EQ(farm(), (Farm{{2, 2, 0, 1}, {2, 1, 2, 0}}));
    change([](ServerHero& lin) { lin.timers.set(TimePool_FirstField, -1); });
    expectSameFarm();
    EXPECT_EQ(home().CheckFuncAvailable(HomeFunc_Farm), 2);

    ASSERT_TRUE(home().Harvest(0, false, false));
    ASSERT_TRUE(home().Harvest(1, true, false));
    expectSameFarm();
    EXPECT_EQ(home().CheckFuncAvailable(HomeFunc_Farm), 1);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 75'000);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 29 - 5 - 5);
}

TEST_F(HomeTest, TheFarmSaysWhyNot) {
    logInWith(R"(<h><farm><field State="1" Level="3"/><field State="2" Level="1"/><field State="1" Level="5"/>
                 <field Level="1"/></farm></h>)");
    expectRefusal(home().ExpandField(false), "你的等级不足");
    expectRefusal(home().FieldUpLevel(6, false), "该块土地还未开垦");
    expectRefusal(home().FieldUpLevel(3, false), "需要先开垦土地才能升级");
    expectRefusal(home().FieldUpLevel(1, false), "需要先收取作物才能进行土地升级");
    expectRefusal(home().FieldUpLevel(2, false), "该块土地已达到最大等级");
    expectRefusal(home().FieldUpLevel(0, false), "你的元宝不足");
    EXPECT_TRUE(home().TestFieldUpLevel(0, false));
    EXPECT_EQ(home().GetFieldUpLevelState(0), -2);
    EXPECT_EQ(home().GetFieldUpLevelState(2), -1);
    expectRefusal(home().Plant(4, 0, 0, false), "该块农田还未开垦");
    expectRefusal(home().Plant(1, 0, 0, false), "该块农田中尚有作物");
    expectRefusal(home().Plant(0, 7, 0, false), "获取作物数据错误");
    expectRefusal(home().Plant(0, 0, 4, false), "你的元宝不足");
    expectRefusal(home().Harvest(0, true, false), "该块农田中没有作物");
    expectRefusal(home().Harvest(1, false, false), "作物尚未成熟");
    receive(NetPacket_IntInt(103, TimePool_FirstField + 1, 3650));
    expectRefusal(home().Harvest(1, true, false), "你的元宝不足");
    EXPECT_TRUE(home().TestHarvest(1, true, false));
    EXPECT_EQ(takeRequests(), Ids{});

    for (auto [seconds, gold] : {std::pair(59, 1), {61, 1}, {179, 1}, {180, 2}, {1800, 15}, {3600, 30}})
        EXPECT_EQ(QXHomeSubject::GoldToFinish(seconds), gold) << seconds;
}

TEST_F(HomeTest, NewsOfAFieldAddsThoseBeforeItButNeverASeventh) {
    logInWith();
    receive(NetPacket_Int(92, 2));
    EXPECT_EQ(takeEvents(), (Events{{11, 1, 0}, {11, 2, 0}, {9, 2, 0}}));
    NetPacket_Plant planted;
    planted.plant = 17, planted.quality = 3;
    receive(planted);
    EXPECT_EQ(takeEvents(), (Events{{8, 0, 19}}));

    for (auto [id, field] : {std::pair(92, 6), {93, -1}, {94, 2'000'000'000}})
        receive(NetPacket_Int(uint16_t(id), field));
    EXPECT_EQ(takeEvents(), Events{});
    EXPECT_EQ(farm(), (Farm{{2, 1, 1, 3}, {1, 1, 0, 0}, {3, 1, 0, 0}}));

    receive(NetPacket_Int(94, 5));
    EXPECT_EQ(home().GetExpandFieldCost(), 0);
    expectRefusal(home().ExpandField(false), "你的农田已没有待开垦的土地了");
}

TEST_F(HomeTest, CropsRipenWhileTheHeroIsLoading) {
    auto lin = QXHeroUnit::make();
    ASSERT_TRUE(lin->PrepareLoad(1));
    app().setLeadHero(lin);
    ASSERT_TRUE(connect());
    const auto farm = std::static_pointer_cast<QXHomeSubject>(lin->EnableSubject("Home", true));
    const auto timers = std::static_pointer_cast<QXTimePoolSubject>(lin->EnableSubject("TimePool", true));
    farm->OnPlant(0, 1, 1);
    timers->AddTimer(TimePool_FirstField, 60);
    receive(NetPacket_Int(92, 0));
    receive(NetPacket_IntInt(103, TimePool_FirstField, 0));
    EXPECT_EQ(farm->fields[0]->State, FarmFieldUnit::kRipe);
    EXPECT_FALSE(timers->HasTimer(TimePool_FirstField));
}

TEST_F(HomeTest, ReadsAndWritesItsDocument) {
    std::string eight;
    for (int i = 0; i < 8; ++i)
        eight += R"(<field State="0x3" Level="2" Quality="010"/>)";
    QXHomeSubject read, copy;
    load(read, R"(<h IFed=";Mei;;Bo;" StealTimes="7" GuestName="Bo"><farm>)" + eight + "</farm></h>");
    XmlParse written;
    XmlNode& node = *written.AddNode("h");
    read.SerializeXml(node, 0, 0);
    EXPECT_STREQ(*node.FindAttrib("IFed"), "Mei;Bo;");
    copy.SerializeXml(node, 1, 0);
    ASSERT_EQ(copy.fields.size(), 6u);
    EXPECT_EQ(std::tuple(copy.fields[5]->State, copy.fields[5]->Level, copy.fields[5]->Quality),
              std::tuple(3, 2u, 10));
    EXPECT_EQ(copy.GetLastStealTimes(), 0u);
    EXPECT_STREQ(copy.GuestName, "Bo");

    load(read, "<h><farm/></h>");
    ASSERT_EQ(read.fields.size(), 1u);
    EXPECT_EQ(read.fields[0]->State, FarmFieldUnit::kEmpty);
    load(read, "<h/>");
    EXPECT_TRUE(read.fields.empty() && read.IFed.empty());
}

TEST_F(HomeTest, StealsEachRipeFieldOfAFriendOnceAndFiveADay) {
    logInWith();
    expectRefusal(home().StealPlant("Gui", 0, true), "对方不是你的好友，无法偷取");
    expectRefusal(home().StealPlant("Mei", 2, true), "无法偷取这块地");
    expectRefusal(home().StealPlant("Mei", 2, false), "");
    ASSERT_TRUE(home().StealPlant("Mei", 1, true));
    const auto request = sent(kStealCrop).value();
    EXPECT_EQ(std::pair(request.value, request.text), std::pair(1, XString("Mei")));

    receive(NetPacket_IntIntString(96, 4, 0b10, "Mei"));
    expectRefusal(home().StealPlant("Mei", 1, true), "你今天已经偷过这块地了");
    home().OnNextDayUpdateSubject();
    EXPECT_TRUE(home().TestStealPlant("Mei", 1, true));
    receive(NetPacket_IntIntString(96, 5, 1, "Bo"));
    expectRefusal(home().StealPlant("Mei", 0, true), "你今天已经没有偷菜的机会了");
    EXPECT_EQ(takeEvents(), (Events{{7, 4, 0}, {1, 0, 0}, {7, 5, 0}}));
}

TEST_F(HomeTest, AFriendsHomeGoesToTheScreenAndLeavesHisOwnAlone) {
    logInWith();
    EXPECT_FALSE(home().QueryFriendFarmData(""));
    ASSERT_TRUE(home().QueryFriendFarmData("Mei"));
    EXPECT_EQ(sent(kAskForFriendHome).value().text, "Mei");

    NetPacket_FriendFarmData hers, shown;
    auto dialog = screens<HomeScreens>().friendHomeArrived.subscribe([&](auto& data) { shown = data; });
    Witness petHouse(screens<HomeScreens>().friendPetHouseChanged);
    hers.owner = "Mei";
    hers.farmFields = {{.state = 3}, {.secondsToRipe = 90, .state = 2}};
    receive(hers);
    receive(NetPacket_IntString(99, 3, "Mei"));
    EXPECT_EQ(shown.owner, "Mei");
    EXPECT_EQ(shown.farmFields.at(1).secondsToRipe, 90u);
    EXPECT_EQ(petHouse.take(), "(3)");
    EXPECT_EQ(takeEvents(), Events{});
    expectSameFarm();
}

TEST_F(HomeTest, TwoCleaningsBringAGift) {
    logInWith(R"(<h ChickenState="1"/>)");
    auto state = [] { return home().CheckFuncAvailable(HomeFunc_PetHouse); };
    EXPECT_EQ(state(), -3);
    server.misbehave({.ignore = {kCleanPetHouse.id}});  // its answers are told below
    ASSERT_TRUE(home().FeedChicken("Lin"));
    EXPECT_EQ(takeRequests(), Ids{kCleanPetHouse.id});
    const struct {
        int cleanings;
        const char *name, *news, *refusal;
    } steps[] = {
        {1, "LIN", "你清扫了自己的宠舍", "同一个宠舍每天只能清扫一次"},
        {-1, "Mei", "你清扫了Mei的宠舍", "同一个宠舍每天只能清扫一次"},
        {2, "Bo", "Bo清扫了你的宠舍，宠物已经去准备感谢礼物了", "宠舍已经很干净了"},
    };
    for (const auto& step : steps) {
        receive(NetPacket_IntString(90, step.cleanings, step.name));
        EXPECT_EQ(takeToast(), step.news);
        expectRefusal(home().FeedChicken(step.cleanings < 0 ? "mei" : "Lin"), step.refusal);
    }
    EXPECT_EQ(takeEvents(), (Events{{2, 1, 0}, {3, -1, 0}, {2, 2, 0}}));
    EXPECT_EQ(home().FedMine, (std::vector<XString>{"LIN", "Bo"}));
    EXPECT_TRUE(home().TestFeedChicken("Bo"));
    EXPECT_EQ(state(), -2);

    receive(NetPacket_IntInt(89, HomeFunc_ChickenState, 2));
    receive(NetPacket_IntInt(103, TimePool_PetGift, 1800));
    EXPECT_NEAR(state(), 1800, 60);
    expectRefusal(home().FeedChicken("Lin"), "宠物正在准备礼物");
    receive(NetPacket_IntInt(89, HomeFunc_ChickenState, 3));
    EXPECT_EQ(state(), 0);
    receive(NetPacket_IntInt(89, HomeFunc_ChickenState, 1));
    EXPECT_TRUE(home().CanFeedChicken() && home().FedMine.empty());

    hero().role->showName = "阿七";
    home().IFed = {"阿七"};
    EXPECT_EQ(state(), -2) << "the server calls him as the others do";
}

TEST_F(HomeTest, WhoeverIsHelpedReturnsTheFavour) {
    const XString host = "柳如烟";
    logIn([](ServerHero& lin) { lin.level = 30; });
    auto endTimer = [this](int kind) {
        change([&](ServerHero& lin) { lin.timers.set(kind, -1); });
        quieten();
    };
    ASSERT_TRUE(home().FeedChicken("Lin") && home().FeedChicken(host));
    ASSERT_TRUE(playUntil([] { return home().ChickenState == QXHomeSubject::kPreparingGift; }));
    EXPECT_EQ(home().FedMine, (std::vector<XString>{"Lin", host}));
    endTimer(TimePool_PetGift);
    ASSERT_TRUE(playUntil([] { return home().ChickenState == QXHomeSubject::kGiftReady; }));
    const int gold = hero().GetCurrency(Money_Gold);
    ASSERT_TRUE(home().FeedChicken("Lin"));
    quieten();
    EXPECT_GT(hero().GetCurrency(Money_Gold), gold);
    EXPECT_EQ(home().ChickenState, QXHomeSubject::kHouseOpen);

    ASSERT_TRUE(home().Cemetery_LiveInCemetery(host, false));
    ASSERT_TRUE(playUntil([&] { return home().GuestName == host; }));
    EXPECT_FALSE(hero().societySubject->FindSociety(host)->isThroneFree());
    endTimer(TimePool_GuestGoddess);
    endTimer(TimePool_OwnGoddess);
    ASSERT_TRUE(playUntil([] { return home().GuestName.IsEmpty(); }));
    const unsigned exp = hero().GetSingleValue(SingleValue_Exp);
    ASSERT_TRUE(home().Cemetery_EndExpAward(false, false, false));
    quieten();
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Exp) - exp, 2u * 220);
    EXPECT_TRUE(home().MyFireLive.IsEmpty());
    EXPECT_TRUE(hero().societySubject->FindSociety(host)->isThroneFree());
}

TEST_F(HomeTest, TheGoddessGathersAndAGuestIsDrivenOut) {
    logInWith("<h/>");
    server.misbehave({.ignore = {kUseThrone.id, kUseThrone.id}});
    auto asked = [&] {
        const auto request = sent(kUseThrone).value();
        return std::to_string(request.value) + request.text.c_str();
    };
    expectRefusal(home().Cemetery_LiveInCemetery("Lin", false), "功能尚未开启");
    expectRefusal(home().Cemetery_LiveInCemetery("Gui", false), "对方不是你的好友");
    expectRefusal(home().Cemetery_LiveInCemetery("Bo", false), "对方的王座已经有女神在聚灵了");
    expectRefusal(home().Cemetery_SpeedUpExpAward(), "你的女神没有在聚灵中");
    ASSERT_TRUE(home().Cemetery_LiveInCemetery("Mei", false));
    EXPECT_EQ(asked(), "13Mei");

    home().CemeteryFuncOpened();
    EXPECT_EQ(home().GetPrayUpLevelState(), -2);
    receive(NetPacket_IntString(105, HomeFunc_LiveInCemetery, "Lin"));
    expectRefusal(home().Cemetery_FindMyGodness(), "我的女神在家里呢");
    EXPECT_EQ(home().Cemetery_GetData(HomeFunc_MyExp), 100 * 2);
    ASSERT_TRUE(home().Cemetery_SpeedUpExpAward());
    EXPECT_EQ(asked(), "25");
    receive(NetPacket_IntInt(103, TimePool_OwnGoddess, 7200));
    EXPECT_EQ(home().Cemetery_GetData(HomeFunc_MyExp), 0);
    EXPECT_NEAR(home().CheckFuncAvailable(HomeFunc_Goddess), 7200, 60);
    expectRefusal(home().Cemetery_SpeedUpExpAward(), "你的元宝不足");
    receive(NetPacket_IntString(105, HomeFunc_EndMyExp, "Bo"));
    EXPECT_EQ(takeToast(), "女神被Bo驱赶了出来");
    EXPECT_EQ(std::pair(home().MyFireLive, home().lastFireLive), std::pair(XString(), XString("Lin")));

    receive(NetPacket_IntString(105, HomeFunc_GuestArrived, "Bo"));
    expectRefusal(home().Cemetery_LiveInCemetery("Lin", false), "我的王座内有女神了");
    home().Cemetery_EndExpAward(true, false, false);
    EXPECT_EQ(asked(), "16");
    receive(NetPacket_IntInt(106, HomeFunc_GuestLeft, 1));
    EXPECT_EQ(takeToast(), "成功驱逐了Bo的女神");
    EXPECT_EQ(takeEvents(), (Events{{22, 0, 0}, {13, 0, 3}, {15, 0, 0}, {14, 0, 2}, {17, 1, 2}}));
}

TEST_F(HomeTest, AGuestEarnsByWholeMinutesAndTheThronesLevel) {
    logIn([](ServerHero& lin) {
        lin.subjects = {{"Home", R"(<h CemeteryLev="3" GuestName="Bo"/>)"}};
        lin.timers.set(TimePool_GuestGoddess, 1000);
        lin.timers.running.back().length += 10 * 60 + 5;
    });
    EXPECT_EQ(home().Cemetery_GetData(HomeFunc_GuestExp), 220 * 10);
    EXPECT_NEAR(home().Cemetery_GetData(HomeFunc_GuestSecsLeft), 1000, 60);
    home().CemeteryLev = 50;
    EXPECT_EQ(home().Cemetery_GetData(HomeFunc_GuestExp), 550 * 10);
}

}  // namespace
