// The lead hero's coming and going, his settings, and his dealings with residents.
#include <thread>

#include "Classes/att/role_attribute.h"
#include "Classes/unit/qx_populace_unit.h"
#include "tests/game/town_test.h"

using namespace Tarnhold;

namespace {

using LeadHero = TownTest;

TEST_F(LeadHero, IsFilledFromTheMessageAndEndsTheOneBefore) {
    auto first = app().leadHero;
    NetPacket_LoadHero message = heroMessage();
    message.name = "Mei";
    message.showName = "Plum";
    message.flags = 2 | NetPacket_LoadHero::kWalletsSynched;
    message.copper = 1200;
    message.gold = 34;
    message.guid.number = 9;
    message.xml = R"(<Hero Stamina="88"/>)";
    ASSERT_TRUE(app().CreateLeadRole(message));

    EXPECT_EQ(first->get_LifeState(), QXObject::LifeState::dead);
    EXPECT_STREQ(hero().get_Name() + " " + hero().get_ShowName(), "Mei Plum");
    EXPECT_EQ(hero().role->profession, 2);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 1200);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 34);
    EXPECT_EQ(hero().guid, message.guid);
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Stamina), 88u);

    message.xml = R"(<Hero Stamina="88"><cut)";
    ASSERT_TRUE(app().CreateLeadRole(message));
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Stamina), 0u);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 34);

    message.flags = 99;
    EXPECT_FALSE(app().CreateLeadRole(message));
    ASSERT_TRUE(app().leadHero);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 0);
}

TEST_F(LeadHero, MayBeReplacedWhileTheGamePadIsUsed) {
    struct Tally {
        std::thread::id main = std::this_thread::get_id();
        std::atomic<int> keys = 0, strayDeaths = 0;
    } tally;
    struct Hero : QXHeroUnit {
        explicit Hero(Tally& tally) : tally(tally) {}
        ~Hero() override { tally.strayDeaths += std::this_thread::get_id() != tally.main; }
        void OnStickKeyChange(int state, int keyCode) override {
            std::this_thread::yield();
            tally.keys += state == 1 && keyCode == 21;
        }
        Tally& tally;
    };

    std::jthread input([](std::stop_token stop) {
        while (!stop.stop_requested()) {
            app().OnStickKeyChange(1, 21);
            std::this_thread::sleep_for(std::chrono::microseconds(1));
        }
    });
    for (int round = 0; round < 100; ++round) {
        int keys = tally.keys;
        app().setLeadHero(stl::shared_ptr<Hero>::make(tally));
        EXPECT_TRUE(runUntil([&] { return tally.keys > keys; }));
        app().dropLeadHero();
    }
    EXPECT_EQ(tally.strayDeaths, 0);
}

TEST_F(LeadHero, KeepsSettingsInAnElementMadeByTheFirstWrite) {
    EXPECT_STREQ(app().getDataFromHeroConfig("Eff/3"), "");
    EXPECT_FALSE(app().configDoc.FindFirstNodeEx("Hero/Lin"));
    app().setDataToHeroConfig("Eff/3", "1");
    EXPECT_STREQ(app().getDataFromHeroConfig("Eff/3"), "1");
    EXPECT_STREQ(app().configDoc.FindAttribValueEx("Hero/Lin/Eff/3"), "1");

    app().dropLeadHero();
    app().setDataToHeroConfig("Eff/3", "0");
    EXPECT_STREQ(app().getDataFromHeroConfig("Eff/3"), "");
    EXPECT_STREQ(app().configDoc.FindAttribValueEx("Hero/Lin/Eff/3"), "1");

    NetPacket_LoadHero message = heroMessage();
    for (const auto& [name, setting] : {std::pair{"Mei", ""}, {"Lin", "1"}}) {
        message.name = name;
        ASSERT_TRUE(app().CreateLeadRole(message));
        EXPECT_STREQ(app().getDataFromHeroConfig("Eff/3"), setting) << name;
    }
}

TEST_F(LeadHero, FindsHisConfiguredSettingsInAnyLetterCase) {
    for (const char* name : {"Other", "LIN"}) {
        XmlNode* element = app().configDoc.AddNode("Hero");
        element->AddAttrib("N") = name;
        element->AddAttribEx("Eff/3") = name;
    }
    EXPECT_STREQ(app().getDataFromHeroConfig("Eff/3"), "LIN");
}

TEST_F(LeadHero, WalksToAPointOfHisOwnMapOnly) {
    EXPECT_FALSE(app().NavigateTo("east.xml", 100, 200, nullptr));
    EXPECT_EQ(takeRequests(), Ids{});

    std::set<int> stops;
    for (int i = 0; i < 20; ++i) {
        ASSERT_TRUE(app().NavigateTo("far/west.xml", 100, 200, nullptr));
        ASSERT_TRUE(settle());
        auto move = server.last(kMoveTo).value();
        stops.insert(move.value);
        EXPECT_EQ(move.value2, 150);
    }
    EXPECT_GT(stops.size(), 1u);
    EXPECT_GE(*stops.begin(), 50);
    EXPECT_LE(*stops.rbegin(), 149);
}

TEST_F(LeadHero, TheTalkWithAResidentOpensIsRefreshedOrCloses) {
    const struct {
        bool open, resident;
        size_t missions;
        bool missionsOnly, evenHidden;
        const char* notes;
        bool openAfter;
    } cases[] = {
        {false, true, 0, false, false, "npc;", true},  {true, false, 1, false, false, "", false},
        {true, true, 1, true, false, "npc;", true},    {false, true, 1, true, true, "npc;", false},
        {true, true, 0, true, false, "guide;", false}, {false, true, 0, true, false, "", false},
        {false, true, 0, true, true, "guide;", false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        c.open ? app().pushCenterUI(hud->talk) : app().closeTopmostUI();
        hud->talk->missions = c.missions;
        app().showNpcInteraction(c.resident ? QXPopulaceUnit::make() : nullptr, c.missionsOnly, c.evenHidden);
        EXPECT_EQ(hud->takeNotes(), c.notes);
        EXPECT_EQ(hud->talk->isVisible(), c.openAfter);
    }

    const engine::Held<CommonLayer> other = CommonLayer::create();
    app().pushCenterUI(other);
    app().showMissionInteraction(QXPopulaceUnit::make(), nullptr);
    EXPECT_EQ(hud->takeNotes(), "mission;");
    EXPECT_TRUE(hud->talk->isVisible());
    EXPECT_FALSE(other->isVisible());
}

}  // namespace
