// A day begins with the server's, whatever the phone's clock shows.
#include <thread>

#include "Classes/common/servers_clock.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/unit/hero/hero_stages.h"
#include "localserver/answers.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;

namespace {

constexpr unsigned kHardLevel = 13;  // three times a day

class NewDay : public LeadHeroTest {
protected:
    void logInAfterThreeFights() {
        logIn([](ServerHero& lin) {
            lin.level = 20;
            lin.progress.grades = {{11, 5}, {12, 5}};
            beginDay(lin);
            lin.progress.today.passes[kHardLevel] = 3;
        });
        hero().knownDay = serverDay(serversTime());
        expectRefusal(hero().stages->TestBattleStageDLvelAccessible(kHardLevel, true),
                      "今日副本次数已用完！");
    }
};

TEST_F(NewDay, BeginsAtTheServersMidnightOnAPhoneThatIsLate) {
    static const auto serversClock = readClock;
    static const auto phone = std::this_thread::get_id();
    readClock = [](time_t* none) {
        constexpr int kHourBehind = 3600;
        return serversClock(none) - (std::this_thread::get_id() == phone ? kHourBehind : 0);
    };
    logInAfterThreeFights();
    FrameClock::pass(12 * 3600 + 60);  // from noon on
    frame();
    EXPECT_TRUE(hero().stages->TestBattleStageDLvelAccessible(kHardLevel, true)) << takeToast();
}

TEST_F(NewDay, BeginsWithTheNewsOfMidnightUnlessTheyCantBeTrue) {
    constexpr int kHour = 3600;
    const struct {
        int seconds;
        bool isTimeTold, begins;
        int wasHere = 0;    // so long ago, if the server tells that instead
        int afterNoon = 0;  // is the login
    } cases[] = {{12 * kHour - 60, true, true},
                 {3 * kHour, true, false},
                 {3 * kHour, false, true},
                 {9 * kHour, true, true, 20 * kHour},
                 {kHour, true, true, 3 * kHour, 14 * kHour}};  // on a phone that is three hours fast
    for (const auto& c : cases) {
        FrameClock::pass(c.afterNoon);
        logInAfterThreeFights();
        hearOfLogin(c.isTimeTold ? secondsNow() - c.wasHere : 0);
        hero().knownDay = serverDay(serversTime());
        FrameClock::pass(c.seconds);
        frame();
        EXPECT_FALSE(hero().stages->TestBattleStageDLvelAccessible(kHardLevel, true));
        NetPacket_Active news;
        news.operation = news.clear;
        receive(news);
        EXPECT_EQ(hero().stages->TestBattleStageDLvelAccessible(kHardLevel, true), c.begins) << &c - cases;
        FrameClock::pass(24 * kHour - c.seconds - c.afterNoon);
    }
}

TEST_F(NewDay, BeginsAlsoWhileSomebodyLogsIn) {
    logInAfterThreeFights();
    FrameClock::pass(12 * 3600 + 5);
    hero().FinishLoad();
    frame();
    EXPECT_TRUE(hero().stages->TestBattleStageDLvelAccessible(kHardLevel, true)) << takeToast();
}

}  // namespace
