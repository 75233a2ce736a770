// The fixture of tests that need a hero.
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/requests/famous.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/subject/qx_subject.h"
#include "localserver/answers.h"
#include "localserver/battle.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;

namespace {

constexpr char kAccount[] = "player", kPassword[] = "secret";
// Unlike a real player's, it takes no time to check.
constexpr char kPasswordHash[] = "$5$rounds=1000$quarrymoor$KxdkHDqiFvdnuxqtMSk2btT/MiNU8MQV3Tfhay3z/34";

std::string withoutLastBreak(std::string lines) {
    if (!lines.empty()) lines.pop_back();
    return lines;
}

}  // namespace

void LeadHeroTest::logIn(const Change& prepare) {
    server.change([&](localserver::World& world) {
        if (!world.player.hero) {
            world.player.account = kAccount;
            world.player.passwordHash = kPasswordHash;
            world.player.hero = localserver::newHero("Lin", *QXHeroUnit::FindProfession(1));
        }
        if (prepare) prepare(*world.player.hero);
    });
    auto inTown = [] { return running<MainGameScene>() && !find<LoadingLayer>(); };
    if (!connect() || !app().loginGameServer(kAccount, kPassword) || !runUntil(inTown))
        throw std::runtime_error("the hero didn't get into the town");
    hero().knownDay = std::numeric_limits<int64_t>::max();  // no midnight comes in the middle of a test
    takeRequests();
    takeJavaCalls();
    takeToast();
}

void LeadHeroTest::logOut() {
    app().SwitchTo_LoginScene(false);
    frame(1e-6f, 2);
}

void LeadHeroTest::load(QXSubject& subject, const std::string& xml) {
    XmlParse document;
    ASSERT_TRUE(document.Parse(xml.c_str())) << xml;
    subject.SerializeXml(document, 1, 0);
}

// An answer may lead to the next request, which the server gets after the ping that was on its way already.
// So only a second round without any shows that none did.
void LeadHeroTest::quieten() {
    ptrdiff_t before = -1;
    for (int quietRounds = 0; quietRounds < 2;) {
        ASSERT_TRUE(settle());
        const Ids ids = server.receivedIds();
        const ptrdiff_t requests = std::ssize(ids) - std::ranges::count(ids, kPing.id);
        quietRounds = requests == std::exchange(before, requests) ? quietRounds + 1 : 0;
    }
}

void LeadHeroTest::winBattle() {
    ASSERT_TRUE(runUntil([] { return !running<MainGameScene>() && !find<LoadingLayer>(); }));
    for (bool isWon = false; !isWon;) {
        app().netSend(kReadyToFight());
        for (const int area : {1, 2, 3})
            app().netSend(kAskForWave(area));
        ASSERT_TRUE(settle());
        NetPacket_SkillAttack report;
        server.change([&](localserver::World& world) {
            report.instance = world.battle->instance;
            report.unit = world.battle->kHero;
            report.skillId = world.player.hero->skills.keys[0];
            for (auto& [unit, fighter] : world.battle->fighters) {
                if (unit == world.battle->kHero || !fighter.isAlive()) continue;
                fighter.life = 1;
                report.hits.push_back({unit, {}});
            }
        });
        app().netSend(report);
        app().netSend(kEnterStage(0, 0));
        ASSERT_TRUE(settle());
        server.change([&](localserver::World& world) { isWon = world.battle->isOver; });
    }
    app().netSend(kLeaveBattle());
    ASSERT_TRUE(playUntil([] { return running<MainGameScene>() && hero().scene && !find<LoadingLayer>(); }));
    quieten();
}

LeadHeroTest::ServerHero LeadHeroTest::serverHero() {
    quieten();
    return server.world().player.hero.value();
}

void LeadHeroTest::change(const Change& how) {
    server.change([&](localserver::World& world) { how(world.player.hero.value()); });
}

void LeadHeroTest::expectSameNumbers() {
    ServerHero theirs = serverHero();
    theirs.stored(SingleValue_VipLevel) = unsigned(hero().get_VipLevel());  // the client works it out
    EXPECT_EQ(hero().get_Level(), theirs.level);
    EXPECT_EQ(hero().currencies, theirs.currencies);
    EXPECT_EQ(hero().singleValues, theirs.singleValues);
    EXPECT_EQ(hero().uint64Values, theirs.uint64Values);
}

void LeadHeroTest::receive(const NetPacket& packet) {
    server.push(packet);
    quieten();
}

bool LeadHeroTest::isRoutine(int id) {
    return id == kPing.id || id == kAskForVisitTimes.id;
}

LeadHeroTest::Ids LeadHeroTest::takeRequests() {
    quieten();
    Ids ids = server.receivedIds();
    std::erase_if(ids, isRoutine);
    server.forgetReceived();
    return ids;
}

std::string LeadHeroTest::takeToast() {
    std::string lines = textsIn(find<TipInfoLayer>());
    TipInfoLayer::closeTip();
    return withoutLastBreak(lines);
}

std::string LeadHeroTest::takeBox(unsigned answer) {
    MessageLayer* box = find<MessageLayer>();
    std::string lines = textsIn(box);
    if (box) box->onCloseMessageBox(answer);
    return withoutLastBreak(lines);
}

void LeadHeroTest::expectRefusal(bool result, const char* toast) {
    EXPECT_FALSE(result) << toast;
    EXPECT_EQ(takeToast(), toast);
}
