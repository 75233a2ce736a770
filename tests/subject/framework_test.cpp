// How subjects are made, held and filled; and the two that every hero has: his timers and his states.
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/qx_major_subject.h"
#include "Classes/subject/qx_subject_factory.h"
#include "Classes/subject/qx_subject_goods.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/witness.h"

using namespace Tarnhold;
using enum BattleDataExClassify;

namespace {

// Notes what it is told, and may hold minors.
struct Probe : QXMajorSubject {
    explicit Probe(const XString& name) : name(name) {}

    const char* get_SubjectName() const override { return name; }
    int SerializeXml(XmlNode& node, int load, int flags) override {
        if (load) notes += ("read " + node.FindAttribValue("v") + ";").c_str();
        return QXMajorSubject::SerializeXml(node, load, flags);
    }
    void FinishSerializeXml(int, int) override { notes += "finish;"; }
    void OnOwnerLevelChanged(int level) override {
        notes += "level " + std::to_string(level) + ";";
        QXMajorSubject::OnOwnerLevelChanged(level);
    }
    void OnOwnerExteriorChanged(unsigned) override { notes += "look;"; }

    XString name;
    std::string notes;
};

class SubjectFrame : public LeadHeroTest {
protected:
    static void registerProbe(const char* name, int minLevel = 0, int order = 0) {
        struct Factory : QXSubjectFactory {
            explicit Factory(const char* name) : name(name) {}
            stl::shared_ptr<QXSubject> make() const override { return stl::shared_ptr<Probe>::make(name); }
            void setPointer(TypedSubjects&, QXSubject*) const override {}
            const char* name;
        };
        QXSubjectFactory::RegisterSubjectFactory(std::make_shared<Factory>(name), minLevel, order);
    }
    static std::string notesOf(const stl::shared_ptr<QXSubject>& subject) {
        return subject ? std::exchange(dynamic_cast<Probe&>(*subject).notes, {}) : "none";
    }
    static std::string notesOf(const char* name) { return notesOf(hero().FindSubject(name)); }
    static int critical() { return (*hero().battleData)[Critical].x; }

    void enable(const char* name, const char* xml, int16_t minor = 0, uint32_t owner = 0) {
        NetPacket_EnableSubject message;
        message.owner = owner;
        message.minorIndex = minor;
        message.name = name;
        message.xml = xml;
        receive(message);
    }
};

TEST_F(SubjectFrame, TheRegistryListsByLevelAndOrderAndTheFirstOfANameWins) {
    QXSubjectFactory::ClearAllFactory();
    EXPECT_FALSE(QXSubjectFactory::CreateSubject("TimePool"));
    registerProbe("late", 15, 1);
    registerProbe("second", 0, 36);
    registerProbe("first", 0, 2);
    registerProbe("second", 0, 1);

    std::vector<XString> names;
    EXPECT_EQ(QXSubjectFactory::QuerySubjects(14, names), 2);
    EXPECT_EQ(QXSubjectFactory::QuerySubjects(15, names), 5);
    EXPECT_EQ(names, (std::vector<XString>{"first", "second", "first", "second", "late"}));
    EXPECT_NE(QXSubjectFactory::CreateSubject("late"), QXSubjectFactory::CreateSubject("late"));
    EXPECT_FALSE(QXSubjectFactory::CreateSubject("") || QXSubjectFactory::CreateSubject("Late"));
}

TEST_F(SubjectFrame, AHeroHoldsThirtyTwoSubjectsAndFromLevelFifteenTheArenaToo) {
    auto lin = QXHeroUnit::make();
    ASSERT_TRUE(lin->PrepareLoad(1));
    lin->role->level = 14;
    lin->FinishLoad();
    EXPECT_EQ(lin->get_Subjects().size(), 32u);
    lin->role->level = 15;
    lin->OnLevelChanged(0, 15);
    ASSERT_EQ(lin->get_Subjects().size(), 33u);

    std::array<const void*, sizeof(TypedSubjects) / sizeof(void*)> typed;
    memcpy(&typed, static_cast<const TypedSubjects*>(lin.get()), sizeof typed);
    std::string names;  // in brackets those to which he has no typed pointer
    lin->get_Subjects().forEach([&](const QXSubject& subject) {
        const std::string name = subject.get_SubjectName();
        names += std::ranges::count(typed, &subject) == 1 ? name + " " : "(" + name + ") ";
    });
    EXPECT_EQ(names,
              "HeroState Store VIPStore (MonthlyCard) Achievement ExchangeCoin MoJin ExpActivity "
              "BattleSchedule Mission TimePool Home Society Skill Guild Fashion (GlobalBoss) (MissionDaily) "
              "Famous RewardSubject ShootSun LoginSevenSubject LotteryDraw FixTime TimePrision CultureGod "
              "(OnlineAward) Activity BattleActivity RandSceneNpc Active (PKActivity) (Athletics) ");
}

TEST_F(SubjectFrame, TheStreamFillsSomeAndTheHeroMakesTheOthersOfHisLevel) {
    for (const char* name : {"sent", "damaged", "unsent"}) {
        registerProbe(name);
    }
    registerProbe("late", 15);
    logIn([](ServerHero& hero) {
        hero.level = 14;
        hero.subjects = {
            {"unknown", "<s/>"}, {"damaged", "<s v='0'><"}, {"sent", "<s v='1'/>"}, {"sent", "<s v='2'/>"}};
    });
    EXPECT_EQ(notesOf("sent"), "finish;read 1;read 2;finish;");
    EXPECT_EQ(notesOf("damaged"), "finish;finish;");
    EXPECT_EQ(notesOf("unsent"), "finish;");
    EXPECT_EQ(notesOf("unknown") + notesOf("late"), "nonenone");
    EXPECT_EQ(hero().timePoolSubject, leadSubject<QXTimePoolSubject>().get());
    EXPECT_FALSE(hero().QuerySubject<QXTimePoolSubject>("sent"));

    Witness values(hero().singleValueEvent);
    const auto celebrates = [] { return app().mainScene->m_pMainFuncLayer->isPlayingEffect(); };
    hero().OnLevelChanged(2, 40);
    EXPECT_EQ(notesOf("sent") + notesOf("late"), "none") << "a buddy's level";
    frame(0.1f, 3);
    EXPECT_FALSE(celebrates());
    receive(NetPacket_IntInt(113, SingleValue_Level, 15));
    EXPECT_EQ(notesOf("sent") + notesOf("late"), "level 15;finish;level 15;");
    EXPECT_EQ(values.take(), "(19 40 2)(19 15 0)");
    EXPECT_TRUE(playUntil(celebrates));

    for (auto [unit, wallet, slot] : {std::tuple{0u, 0, 2u}, {0, 0, 1}, {1, 0, 2}, {0, 4, 2}}) {
        hero().OnWalletChanged(unit, WalletClassify(wallet), slot, 0);
    }
    EXPECT_EQ(notesOf("sent"), "look;");
}

TEST_F(SubjectFrame, ASubjectOfAnotherClassGivesNoTypedPointer) {
    auto lin = QXHeroUnit::make();
    ASSERT_TRUE(lin->PrepareLoad(1) && lin->AddSubject(std::make_shared<Probe>("TimePool")));
    auto second = stl::shared_ptr<QXTimePoolSubject>::make();
    EXPECT_FALSE(lin->AddSubject(second) || second->get_Owner() || lin->AddSubject(nullptr));
    lin->FinishLoad();
    EXPECT_FALSE(lin->timePoolSubject);
    EXPECT_TRUE(lin->heroStateSubject);
}

TEST_F(SubjectFrame, MinorsTravelInTheirMajorAndMarkTheHeroThroughIt) {
    for (const char* name : {"major", "a", "b"}) {
        registerProbe(name, 99);
    }
    auto lin = QXHeroUnit::make();
    ASSERT_TRUE(lin->PrepareLoad(1));
    app().setLeadHero(lin);
    ASSERT_TRUE(connect());
    enable("major", "<s v='0'><__MS__><a v='1'/><unknown/><b v='2'/><a v='3'/></__MS__></s>");
    enable("major", "<s v='4'/>", 1);
    enable("major", "<s v='5'/>", 2);
    EXPECT_EQ(takeRequests(), Ids{kVerifyVersion.id});

    auto major = lin->QuerySubject<Probe>("major");
    lin->OnLevelChanged(0, 1);
    EXPECT_EQ(notesOf(major), "finish;read 0;level 1;");
    EXPECT_EQ(notesOf(major->get_MinorSubject(0)), "finish;read 1;read 3;level 1;");
    EXPECT_EQ(notesOf(major->get_MinorSubject(1)), "finish;read 2;read 4;level 1;");
    EXPECT_FALSE(major->get_MinorSubject(-1) || major->get_MinorSubject(2));

    XmlNode written;
    major->SerializeXml(written, 0, 0);
    EXPECT_TRUE(written.FindFirstNodeEx("__MS__/b") && !written.FindFirstNodeEx("__MS__/b/__MS__"));

    lin->update(0);
    const int before = critical();
    major->battleShare[Critical].x = 5;
    major->FindSubject("b")->StrikeDirty(nullptr);
    lin->update(0);
    EXPECT_EQ(critical(), before + 5);
}

TEST_F(SubjectFrame, AShareCountsInTheFrameAfterItsStrikeAndTheThirtyThirdCannotStrike) {
    auto lin = QXHeroUnit::make();
    ASSERT_TRUE(lin->PrepareLoad(1));
    app().setLeadHero(lin);
    auto goods = stl::shared_ptr<QXGoodsSubject>::make();
    lin->AddSubject(goods);
    for (int i = 1; i < 33; ++i) {
        lin->AddSubject(std::make_shared<Probe>(std::to_string(i).c_str()));
    }
    lin->update(0);
    const int before = critical();

    goods->firstGoods[Critical].x = 3;
    goods->secondGoods[Critical].x = 4;
    goods->UpdateBD();
    lin->FindSubject("32")->StrikeDirty(nullptr);
    lin->update(0);
    lin->FindSubject("31")->StrikeDirty(nullptr);
    EXPECT_EQ(critical(), before);
    lin->update(0);
    EXPECT_EQ(critical(), before + 7);
}

TEST_F(SubjectFrame, TheSubjectsOfAViewedPlayerAskForEachOther) {
    logIn();
    enable("Skill", "<s/>", 0, 1);
    EXPECT_EQ(takeRequests(), Ids{}) << "nobody is viewed";

    auto viewed = hero().viewedPlayer.hero = QXHeroUnit::make();
    ASSERT_TRUE(viewed->unit().PrepareLoad(2));
    viewed->unit().role->Name = "Mei";
    for (auto [name, next] : {std::pair{"Skill", "CultureGod"}, {"CultureGod", "Famous"}}) {
        server.misbehave({.ignore = {kViewSubject.id}});
        enable(name, "<s/>", 0, 1);
        const auto request = sent(kViewSubject).value();
        EXPECT_EQ(std::pair(request.text, request.text2), std::pair(XString("Mei"), XString(next)));
    }
    server.misbehave({.ignore = {kViewEquipment.id}});
    enable("Famous", "<s/>", 0, 1);
    EXPECT_EQ(sent(kViewEquipment).value().text, "Mei");
    EXPECT_TRUE(viewed->skillSubject && viewed->skillSubject != hero().skillSubject);

    viewed->skillSubject = nullptr;
    server.misbehave({.ignore = {kViewSubject.id}});
    enable("Skill", "<s/>", 0, 20);
    EXPECT_TRUE(viewed->skillSubject) << "some servers give his unit as the owner";
}

// ---- Timers

using TimePool = LeadHeroTest;

TEST_F(TimePool, IsReadSetAndClearedByTheServer) {
    logIn([](ServerHero& hero) {
        hero.subjects = {
            {"TimePool", R"(<p bitClient="0x10"><t e="3" LastSecs="900" time="600"/><t e="3" time="5"/>
            <t LastSecs="50"/><t e="11" LastSecs="10" time="5000000000"/></p>)"}};
    });
    QXTimePoolSubject& pool = *hero().timePoolSubject;
    const auto field = TimePoolClassify(3);
    EXPECT_EQ(pool.bitClient, 16);
    EXPECT_NEAR(pool.GetTimerLastSecs(field), 570, 30);
    EXPECT_NEAR(pool.GetTimerPassedSecs(field), 330, 30);
    EXPECT_EQ(pool.GetTimerPassedSecs(TimePool_Fixed), 50);
    EXPECT_EQ(pool.GetTimerPassedSecs(TimePool_OwnGoddess), 10);
    EXPECT_EQ(std::pair(pool.GetTimerLastSecs(TimePool_PetGift), pool.GetTimerPassedSecs(TimePool_PetGift)),
              std::pair(0, -1));

    Witness timers(pool.event);
    for (auto [kind, seconds] : {std::pair{0, 70}, {12, 0}, {11, 60}, {11, 0}, {3, 0}, {1, INT32_MAX}}) {
        receive(NetPacket_IntInt(103, kind, seconds));
    }
    EXPECT_EQ(timers.take(), "(11 60 0)(11 0 60)(3 0 900)(1 2147483647 0)");
    EXPECT_TRUE(pool.HasTimer(field) && !pool.HasTimer(TimePool_OwnGoddess));
    EXPECT_LT(pool.GetTimerPassedSecs(TimePool_PetGift), 60) << "it ends after 2038";
}

TEST_F(TimePool, SpeedingUpCostsGoldByTheMinute) {
    logIn([](ServerHero& hero) { hero.stored(Money_Gold) = 2; });
    QXTimePoolSubject& pool = *hero().timePoolSubject;
    auto speedUp = [&](TimePoolClassify kind, int seconds) {
        pool.AddTimer(kind, seconds);
        return pool.SpeedUp(kind);
    };
    EXPECT_FALSE(speedUp(TimePool_PetGift, 30));
    EXPECT_EQ(takeToast() + takeBox(), "");
    EXPECT_FALSE(speedUp(TimePool_FirstField, -3));
    EXPECT_EQ(takeToast(), "你不需要加速");
    EXPECT_FALSE(speedUp(TimePool_FirstField, 150));
    EXPECT_NE(takeBox().find("元宝不足"), std::string::npos);
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_TRUE(speedUp(TimePool_FirstField, 119));
    EXPECT_EQ(sent(kSpeedUpTimer).value().value, 2);
}

// ---- States

class HeroStates : public LeadHeroTest {
protected:
    void SetUp() override {
        writeContent("db/csv/battle_buff.csv", "state\n5,a,b,,fx/glow.png\n8,a,b,,fx/glow.png\n");
        LeadHeroTest::SetUp();
    }
    void add(uint32_t id, int kind, BattleData::Stat amount, int seconds = 0) {
        NetPacket_AddHeroState state;
        state.stateId = id;
        state.kind = kind;
        state.count = 2;
        state.seconds = seconds;
        state.value = amount.x;
        state.perMille = amount.y;
        receive(state);
    }
    static QXHeroStateSubject& states() { return *hero().heroStateSubject; }
};

TEST_F(HeroStates, ComeInGroupsOfSevenNumbers) {
    logIn([](ServerHero& hero) {
        hero.subjects = {
            {"HeroState", "<s>5,600,1,9,300,0,77;;13,0,1,0,10,5,78;200,0,1,0,0,250,79;1,2,3</s>"}};
    });
    ASSERT_EQ(states().get_States().size(), 3u);
    const HeroStateUnit& first = states().get_States()[0];
    EXPECT_EQ(std::tuple(first.id, first.count, first.extra), std::tuple(77u, 1, 9));
    EXPECT_NEAR(double(secondsUntil(first.endTime)), 570, 30);
    BattleData share;
    share[MaxLife] = {300, 0};
    share[Strenth] = share[Dexterity] = share[Intelligence] = {10, 5};
    EXPECT_TRUE(states().battleShare == share);
    EXPECT_EQ(std::pair(hero().GetExtraExp(1000), hero().GetExtraExp(-1000)), std::pair(250, 0));
    EXPECT_TRUE(hero().HasEffect("BBuff77")) << "it was there before he left";
}

TEST_F(HeroStates, RaiseHisFiguresUntilTheServerEndsThem) {
    logIn();
    auto critical = [] {
        frame();
        return (*hero().battleData)[Critical].x;
    };
    const int before = critical();
    Witness changes(states().event);

    add(1, 8, {100, 0});
    add(2, 8, {20, 0}, 60);
    EXPECT_EQ(changes.take(), "(8 2 0 1)(8 2 60 1)");
    EXPECT_EQ(critical(), before + 120);
    EXPECT_EQ(states().get_States()[0].endTime, 0);
    EXPECT_TRUE(hero().HasEffect("BBuff1") && hero().HasEffect("BBuff2"));

    receive(NetPacket_IntInt(154, 9, 1));
    receive(NetPacket_IntInt(154, 2, 7));
    receive(NetPacket_IntInt(154, 1, 0));
    EXPECT_EQ(changes.take(), "(204 0 0 2)(8 7 0 3)(204 0 0 2)(8 0 0 2)");
    EXPECT_EQ(states().get_States()[0].count, 7);
    EXPECT_EQ(critical(), before + 20);

    for (int index : {1, -1, 0}) {
        receive(NetPacket_Int(155, index));
    }
    EXPECT_EQ(changes.take(), "(1 0 0 2)");
    EXPECT_EQ(critical(), before);
    EXPECT_FALSE(hero().HasEffect("BBuff1") || hero().HasEffect("BBuff2"));
}

TEST_F(HeroStates, OneFromAnItemOutlastsALogout) {
    constexpr unsigned kLampOfExperience = 406, kMushroom = 404;
    logIn([](ServerHero& hero) {
        hero.wallets = {};
        hero.wallets.add(kLampOfExperience);
        hero.wallets.add(kMushroom);
        hero.states = {{.id = 4, .kind = PassiveSkillState_ExtraExp, .end = 1, .amount = {0, 100}}};
    });
    ASSERT_TRUE(hero().Wallet_UseGoods(0, WalletClassify::Backpack));
    quieten();
    EXPECT_EQ(hero().GetExtraExp(100), 50);
    const int before = hero().GetTotalExp();
    ASSERT_TRUE(hero().Wallet_UseGoods(1, WalletClassify::Backpack));
    quieten();
    EXPECT_EQ(hero().GetTotalExp() - before, 1500 * 3 / 2);
    logOut();
    logIn();
    EXPECT_EQ(hero().GetExtraExp(100), 50);
    EXPECT_NEAR(double(secondsUntil(states().get_States().at(0).endTime)), 3570, 30);

    server.change([](localserver::World& world) { world.player.hero->states.at(0).end = secondsNow(); });
    quieten();
    EXPECT_EQ(hero().GetExtraExp(100), 0) << "its hour is over";
}

}  // namespace
