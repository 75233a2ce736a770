// The lead hero's coming and going, his settings, and his dealings with residents.
#include <thread>

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/UI/Dialog/town/mission_functions.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/qx_populace_unit.h"
#include "tests/game/town_test.h"

using namespace Tarnhold;

namespace {

using LeadHero = TownTest;

// Three messages are loaded in turn: a complete one, one with broken XML and one whose flags are
// refused. Each leaves a lead hero in place, and the checks show which values that hero has.
TEST_F(LeadHero, IsFilledFromTheMessageAndEndsTheOneBefore) {
    // Holding this pointer keeps the replaced hero's object in memory, so its life state can still
    // be read after the new hero takes over.
    auto first = app().leadHero;
    NetPacket_LoadHero message = heroMessage();
    message.name = "Mei";
    message.showName = "Plum";
    // One field carries both a number and a switch: the 2 comes back below as the profession,
    // beside the wallet bit.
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

    // XML that can't be parsed doesn't fail the load. Stamina, which comes from the XML, falls to
    // 0 instead of staying at 88, while gold, a plain field of the message, is still 34.
    message.xml = R"(<Hero Stamina="88"><cut)";
    ASSERT_TRUE(app().CreateLeadRole(message));
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Stamina), 0u);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 34);

    // A refused message still replaces the hero: the call returns false, yet a hero exists and his
    // gold is 0 although the message still says 34.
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
        // Runs on whichever thread lets go of the last reference, so a count above zero means the
        // input thread destroyed a hero.
        ~Hero() override { tally.strayDeaths += std::this_thread::get_id() != tally.main; }
        Tally& tally;
    };

    // Declared after the tally, so its destructor stops and joins the thread before the counters
    // it uses are gone.
    std::jthread input([&tally](std::stop_token stop) {
        while (!stop.stop_requested()) {
            app().OnStickKeyChange(1, 21);
            ++tally.keys;
            std::this_thread::sleep_for(std::chrono::microseconds(1));
        }
    });
    for (int round = 0; round < 100; ++round) {
        app().setLeadHero(stl::shared_ptr<Hero>::make(tally));
        const int keys = tally.keys;
        // If 40 was read, a key call already under way may make it 41 without having seen this
        // hero. The call that makes it 42 started later, hence the wait for more than 41.
        EXPECT_TRUE(runUntil([&] { return tally.keys > keys + 1; }));  // one of them began with this hero
        app().dropLeadHero();
    }
    EXPECT_EQ(tally.strayDeaths, 0);
}

TEST_F(LeadHero, KeepsSettingsInAnElementMadeByTheFirstWrite) {
    EXPECT_STREQ(app().getDataFromHeroConfig("Eff/3"), "");
    // Reading a missing setting gives an empty string and adds nothing to the document.
    EXPECT_FALSE(app().configDoc.FindFirstNodeEx("Hero/Lin"));
    app().setDataToHeroConfig("Eff/3", "1");
    EXPECT_STREQ(app().getDataFromHeroConfig("Eff/3"), "1");
    EXPECT_STREQ(app().configDoc.FindAttribValueEx("Hero/Lin/Eff/3"), "1");

    app().dropLeadHero();
    // With no hero there is no name to file the setting under, so the write is dropped and the
    // stored "1" survives.
    app().setDataToHeroConfig("Eff/3", "0");
    EXPECT_STREQ(app().getDataFromHeroConfig("Eff/3"), "");
    EXPECT_STREQ(app().configDoc.FindAttribValueEx("Hero/Lin/Eff/3"), "1");

    NetPacket_LoadHero message = heroMessage();
    // Settings belong to the name, not the object: Mei has none, and a newly created Lin finds the
    // old "1".
    for (const auto& [name, setting] : {std::pair{"Mei", ""}, {"Lin", "1"}}) {
        message.name = name;
        ASSERT_TRUE(app().CreateLeadRole(message));
        EXPECT_STREQ(app().getDataFromHeroConfig("Eff/3"), setting) << name;
    }
}

TEST_F(LeadHero, FindsHisConfiguredSettingsInAnyLetterCase) {
    // Each element stores its own name as the value, so the answer tells which one was used.
    // "Other" comes first, so simply taking the first element would fail.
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
        // The hero stops short of the point: 200 becomes 150, while the other coordinate varies
        // from 50 to 149 around 100.
        EXPECT_EQ(move.value2, 150);
    }
    EXPECT_GT(stops.size(), 1u);
    EXPECT_GE(*stops.begin(), 50);
    EXPECT_LE(*stops.rbegin(), 149);
}

class Talk : public TownTest {
protected:
    void SetUp() override {
        TownTest::SetUp();
        hero().EnableSubject("Mission", true);
        // The pointer is fetched only after the subject has been enabled on the line above, as
        // there is nothing to query before that.
        hero().missionSubject = hero().QuerySubject<QXMissionSubject>().get();
    }
    static stl::shared_ptr<QXPopulaceUnit> resident(const std::string& words, bool givesMission) {
        PopulaceAttribute record;
        record.talk = words.c_str();
        if (givesMission) record.missionsGiven = {1};
        const auto npc = QXPopulaceUnit::make();
        npc->Initialize(9, &record, nullptr);
        return npc;
    }
    InteractiveLayer& talk() const { return *hud->getInteractiveLayer(); }
    std::string words() const {
        constexpr int kWordsTag = 9205;
        return talk().find<CTTFLabel>(kWordsTag)->getString().c_str();
    }
};

TEST_F(Talk, OpensIsRefreshedOrCloses) {
    const struct {
        // The first five fields set up a row, the rest are expected. Missions-only with a resident
        // who has none closes an open dialog and notes "guide;". If the dialog is closed, that
        // note appears only with evenHidden, which updates the content without opening anything:
        // row 3 speaks but stays closed.
        bool open, resident, givesMission, missionsOnly, evenHidden;
        bool speaks;
        const char* notes;
        bool openAfter;
    } cases[] = {
        {false, true, false, false, false, true, "", true},
        {true, false, true, false, false, false, "", false},
        {true, true, true, true, false, true, "", true},
        {false, true, true, true, true, true, "", false},
        {true, true, false, true, false, false, "guide;", false},
        {false, true, false, true, false, false, "", false},
        {false, true, false, true, true, false, "guide;", false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        c.open ? app().pushCenterUI(&talk()) : app().closeTopmostUI();
        frame(0.1f, 10);
        // Discards notes left by the setup, so the later check sees only what the call itself
        // caused.
        hud->takeNotes();
        // The row number makes every greeting unique, so words left over from an earlier row can't
        // pass for new ones.
        const std::string greeting = "hello " + std::to_string(&c - cases);
        app().showNpcInteraction(c.resident ? resident(greeting, c.givesMission) : nullptr, c.missionsOnly,
                                 c.evenHidden);
        EXPECT_EQ(words() == greeting, c.speaks) << words();
        EXPECT_EQ(hud->takeNotes(), c.notes);
        frame(0.1f, 10);
        EXPECT_EQ(talk().isVisible(), c.openAfter);
    }
}

TEST_F(Talk, AboutAMissionTakesThePlaceOfAnotherDialog) {
    // The held reference keeps this dialog alive after it is displaced, so its visibility can
    // still be checked.
    const engine::Held<CommonLayer> other = CommonLayer::create();
    app().pushCenterUI(other);
    const auto npc = resident("hello", true);
    InteractiveLayer::Functions functions;
    ASSERT_EQ(talk().getMissionEffector(npc, functions), 1u);
    // Refers to an object reached through the list, so the list must outlive its use. A function
    // of another type would throw here.
    const auto& mission = dynamic_cast<const PopulaceFunction_Mission_Effector&>(*functions[0]);
    app().showMissionInteraction(npc, &mission);
    frame(0.1f, 10);
    EXPECT_EQ(words(), mission.getTalkContent().c_str());
    EXPECT_NE(words(), "hello");
    EXPECT_TRUE(talk().isVisible());
    EXPECT_FALSE(other->isVisible());
}

}  // namespace
