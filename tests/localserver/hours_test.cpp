// What opens and closes by the clock, with the sample content's tables.
#include "localserver/hours.h"

#include <filesystem>

#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/rule_families.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/requests/town.h"
#include "host/shared_clock.h"
#include "localserver/answers.h"
#include "localserver/battle.h"
#include "localserver/calendar.h"
#include "tests/localserver/client.h"
#include "tests/localserver/sample_content.h"

using namespace localserver;

namespace {

// Seconds since midnight: at(11, 54, 59) is (11 * 60 + 54) * 60 + 59 = 42899.
constexpr int at(int hour, int minute = 0, int second = 0) {
    return (hour * 60 + minute) * 60 + second;
}

// Each thing that is open adds a word with a space before it, so a closed hour gives "". Tea and
// thief are closed at 0, but the boss is at rest at Survived, which is why 0 can show up as
// "boss0".
std::string describe(const Hours& hours) {
    std::string text;
    if (hours.tea) text += " tea" + std::to_string(hours.tea);
    if (hours.thief) text += " thief" + std::to_string(hours.thief);
    if (hours.boss != QXGlobalBossSubject::Survived) text += " boss" + std::to_string(hours.boss);
    if (hours.war) text += " war";
    if (hours.notice) text += " notice";
    return text;
}

class HoursTest : public SampleContent {
protected:
    HoursTest() { registerRuleFamilies(); }
    // readClock outlives the fixture, so a clock left in it would go on ticking in the tests that
    // follow.
    ~HoursTest() override { readClock = std::time; }
};

TEST_F(HoursTest, EachIsOpenWhenTheListsSaySo) {
    // The moments stand on both sides of the edges: an opening second counts as open and a closing
    // second as closed. So tea1 is still there at 13:59:59 and gone at 14:00.
    const std::pair<int, const char*> kDay[] = {
        {at(0), ""},
        {at(11, 54, 59), ""},
        {at(11, 55), " notice"},
        {at(12), " tea1"},
        {at(13, 59, 59), " tea1"},
        {at(14), ""},
        {at(18), " tea4"},
        {at(18, 55), " tea4 notice"},
        {at(19), " tea4 thief1"},
        {at(19, 20), " tea4"},
        {at(19, 30), " tea4 thief4"},
        {at(19, 50), " tea4"},
        {at(19, 55), " tea4 boss0"},
        {at(20), " boss1"},
        {at(20, 29, 59), " boss1"},
        {at(20, 30), ""},
        {at(21), " tea7"},
        {at(21, 25), " tea7 war"},
        {at(21, 49, 59), " tea7 war"},
        {at(21, 50), " tea7"},
        {at(23), ""},
    };
    for (const auto& [second, open] : kDay)
        EXPECT_EQ(describe(Hours::at(second)), open) << second / 3600 << ":" << second / 60 % 60;

    // describe() shows merely that `war` isn't zero. Here its value is checked: it is the second
    // at which the table starts the war, so it has to follow the table if that changes.
    const auto& list = theAtt.table<CounterpartData>();
    const auto war = std::ranges::find(list, XString("朝代大战"), &CounterpartData::Name);
    ASSERT_NE(war, list.end());
    int hour = 0, minute = 0;
    ASSERT_EQ(sscanf(war->startTime, "%d:%d", &hour, &minute), 2);
    EXPECT_EQ(Hours::at(at(21, 30)).war, at(hour, minute));
}

TEST_F(HoursTest, AHeroWhoIsUpHearsOfEachAndNothingOutlastsItsTime) {
    constexpr uint16_t kTea = 324, kActivity = 330, kBoss = 214, kWar = 406, kUntilFight = 414;
    SharedClock::moveTo(at(12, 30));
    LocalServer server(Options{.keepsHours = true});
    Client client(server.gamePort());
    client.logIn();
    client.makeHero();
    // The clock moves first, then the client waits for the news. hear() also hands over and
    // forgets all that came before it, so the steps have to stand in the order in which the news
    // is sent.
    const auto comesAt = [&](int second, const NetPacket& news) {
        SharedClock::moveTo(second);
        client.hear(news.frame());
    };
    client.send(kAskForUnits().frame());
    client.hear(NetPacket_IntInt(kTea, 1, 1).frame());
    comesAt(at(14), NetPacket_IntInt(kTea, 0, 0));
    comesAt(at(19, 10), NetPacket_IntInt(kActivity, 1, 6));
    comesAt(at(19, 20), NetPacket_IntInt(kActivity, 0, 7));

    // He leaves the boss wounded, and has his award all the same.
    comesAt(at(19, 55), NetPacket_Int(kBoss, 0));
    EXPECT_EQ(client.ask(kEnterBossFight()).result(), INT32_MIN) << "too early";
    comesAt(at(20), NetPacket_Int(kBoss, 1));
    client.ask(kEnterBossFight());
    client.ask(kBossFightEntered(0));
    // The boss is fighter 1. His life is halved behind the fight's back, and the client waits
    // until it is told the new number before it leaves, so the wound is known to have been
    // noticed.
    server.change([](World& world) { world.bossBattle->fighters.at(1).life /= 2; });
    client.hear(NetPacket_Int(231, int(server.world().bossBattle->fighters.at(1).life)).frame());
    client.ask(kLeaveBattle());
    // Counted after he has left and before the boss's time is up, so the one mail more can come
    // from nothing but the closing at 20:30.
    const size_t mails = server.world().player.hero->society.mails.size();
    comesAt(at(20, 30), NetPacket_Int(kBoss, 2));
    EXPECT_EQ(server.world().player.hero->society.mails.size(), mails + 1);
    EXPECT_EQ(client.ask(kEnterBossFight()).result(), INT32_MIN) << "too late";

    comesAt(at(21, 25), NetPacket_Int(kWar, DynastyWar::prepared));
    client.ask(kOpenDynastyWar());
    client.ask(kJoinDynastyWar());
    comesAt(at(21, 30), NetPacket_Int(kWar, DynastyWar::running));
    // The clock jumps from the running war straight to nine, without stopping at 21:50 when the
    // war closes. The end still has to be told, and exactly once.
    SharedClock::moveTo(at(9));
    const Answers end = client.hear(NetPacket_Int(kUntilFight, 0).frame());
    EXPECT_EQ(std::ranges::count(end.frames, NetPacket_Int(kWar, DynastyWar::over).frame()), 1);
    comesAt(at(12), NetPacket_IntInt(kTea, 1, 1));
}

TEST_F(HoursTest, AtMidnightTheTowerPaysForTheRankInItsList) {
    const auto& gold = contestTables().TimePrisionList;
    const auto floors = uint32_t(contestTables().prisonFloors.size());
    // The rank counts from the top: floors + 1 - best. With 10 floors, a best of 1 gives rank 10
    // and a best of 9 gives rank 2, which read gold at 9 and at 1. A best of 0 has no rank and
    // brings no mail.
    for (const auto& [best, rank] : {std::pair(0u, 0u), {1u, floors}, {floors - 1, 2u}}) {
        localserver::Hero hero;
        // beginDay() has to find a day other than today's, or there would be no midnight to
        // settle.
        hero.day = 1;
        hero.tower.best = best;
        beginDay(hero);
        const auto& mails = hero.society.mails;
        EXPECT_EQ(mails.empty() ? XString() : mails.back().attachments,
                  rank ? XString(("g=" + std::to_string(gold.at(rank - 1))).c_str()) : XString())
            << best;
    }
}

TEST_F(HoursTest, WhoLogsInOverMidnightHearsOfItInTheTown) {
    LocalServer server;
    Client client(server.gamePort());
    client.logIn();
    client.makeHero();
    // Setting the hero's day back stands for a midnight that passed since his login; the clock
    // itself isn't touched.
    server.change([](World& world) { --world.player.hero->day; });
    // These answers are thrown away. Had the news of midnight come already with this ping, it
    // would be missing from `heard` and the ASSERT below would fail.
    client.ask(kAskForSubject(0));  // with a ping behind it
    const Answers heard = client.ask(kAskForUnits());
    NetPacket_Active news;
    news.operation = news.clear;
    const auto midnight = std::ranges::find(heard.frames, news.frame());
    ASSERT_NE(midnight, heard.frames.end());
    // Frame -1 closes the list of units. Were it missing, find() would give the end, which isn't
    // before `midnight`, so this fails in that case too.
    EXPECT_LT(std::ranges::find(heard.frames, NetPacket_Int(kAskForUnits.id, -1).frame()), midnight);
}

TEST_F(HoursTest, AnOlderFileSkipsNoDayAndCountsNoneTwice) {
    // At noon the day can't turn between dayNow() here and beginDay() below.
    SharedClock::moveTo(at(12));
    constexpr int kNone = 0;
    const int today = dayNow(), yesterday = today - 1;
    // The file says 3 days in a row and 2 purchases. The series grows to 4 where the offers were
    // last counted yesterday, and the purchases stay at 2 only where StaminaDay is today.
    const struct {
        int day, offersDay, staminaDay;
        unsigned seriesDays, purchases;  // once he has logged in
    } cases[] = {{today, today, today, 3, 2},
                 {yesterday, yesterday, yesterday, 4, 0},
                 {kNone, yesterday, yesterday, 4, 0},
                 {today, today, yesterday, 3, 0},      // he left before the first ping
                 {today, yesterday, yesterday, 4, 0},  // or before his subjects had come
                 {yesterday, today, kNone, 3, 0}};     // or while he logged in over midnight
    for (const auto& c : cases) {
        XString text;
        // The values follow the attributes in the text, so StaminaDay comes before the day of the
        // offers, unlike in the struct.
        text.Format(
            R"(<hero Day="%d" StaminaDay="%d" BuyStaNum="2"><offers Day="%d" SeriesDays="3"/></hero>)", c.day,
            c.staminaDay, c.offersDay);
        XmlParse file;
        ASSERT_TRUE(file.Parse(text));
        XmlFields reader(file, true);
        localserver::Hero hero;
        hero.fields(reader);
        beginDay(hero);
        EXPECT_EQ(std::pair(hero.offers.seriesDays, hero.GetSingleValue(SingleValue_BuyStaNum)),
                  std::pair(c.seriesDays, c.purchases))
            << &c - cases;
    }
}

TEST_F(HoursTest, TheBossIsBeatenOnceAnEveningWhoeverBeginsAnew) {
    // The process id keeps test runs that share the temporary folder out of each other's file.
    const std::string file = testing::TempDir() + "hours_" + std::to_string(getpid()) + ".xml";
    SharedClock::moveTo(at(20, 5));
    const auto hearOfBoss = [](Client& client, int status) {
        client.send(kAskForUnits().frame());
        client.hear(NetPacket_Int(214, status).frame());
    };
    // Server and client live for one round. The first server is therefore gone before the second
    // one reads the file, in which the hero already exists and the boss is already beaten.
    for (const bool again : {false, true}) {
        LocalServer server(Options{.playerFile = file.c_str(), .keepsHours = true});
        Client client(server.gamePort());
        client.logIn();
        if (!again) client.makeHero();
        hearOfBoss(client, again ? 3 : 1);
        const Answers entering = client.ask(kEnterBossFight());
        if (again) {
            EXPECT_EQ(entering.result(), INT32_MIN);
            break;
        }
        client.ask(kBossFightEntered(0));
        // The boss falls without a blow. Waiting for status 3 makes sure that the server has
        // noticed it before this round ends.
        server.change([](World& world) { world.bossBattle->fighters.at(1).life = 0; });
        client.hear(NetPacket_Int(214, 3).frame());
    }
    std::filesystem::remove(file);
    std::filesystem::remove(file + ".old");
}

}  // namespace
