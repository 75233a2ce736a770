// A server that talks nonsense, thousands of frames a second, to a hero in the town.
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/dialog_table.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/handlers/dispatch.h"
#include "localserver/storm.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;
using localserver::Storm;

extern "C" size_t __sanitizer_get_current_allocated_bytes();

namespace {

class HostileServerTest : public LeadHeroTest {
protected:
    static void deliver(Bytes frame) {
        dispatchGameMessage(&app().gameClient, frame.data(), int(frame.size()));
    }
    static void closeBoxes() {
        while (find<MessageLayer>())
            takeBox(MessageLayer::kButton2);
    }

    // 150 lies a frame are 4500 a second.
    void endure(int rounds) {
        constexpr int kFramesOfRound = 60;
        Storm storm(1);
        for (int i = 0; i < rounds * kFramesOfRound; ++i) {
            if (i % kFramesOfRound == 0) storm = Storm(1);
            for (int lies = 0; lies < 150; ++lies) {
                const uint16_t id = storm.anyId();
                if (!Storm::kSendingAway.contains(id)) deliver(storm.lie(id));
            }
            frame();
            closeBoxes();
            takeRequests();
        }
    }
    // What is left when notices have faded and unused data has been purged.
    size_t memoryAtRest() {
        for (int second = 0; second < 30; ++second) {
            frame(1);
            takeRequests();
        }
        loadPictures();
        takeJavaCalls();
        return __sanitizer_get_current_allocated_bytes();
    }
};

TEST_F(HostileServerTest, TheTownGoesOnAndDoesNotGrow) {
    logIn([](ServerHero& hero) { hero.level = 60; });
    // What the lies name for the first time is kept, or fills a cache. Told again, they must add nothing.
    endure(2);
    const size_t before = memoryAtRest();
    endure(3);
    EXPECT_LT(memoryAtRest(), before + 500'000);  // caches come and go; 20 bytes of each lie would be more
    EXPECT_TRUE(running<MainGameScene>());
    EXPECT_TRUE(settle());
}

TEST_F(HostileServerTest, WhereverHeIsSentThePlayerCanLogInAgain) {
    Storm storm(3);
    for (uint16_t id : Storm::kSendingAway) {
        SCOPED_TRACE(id);
        logIn();
        for (int i = 0; i < 20; ++i) {
            deliver(storm.lie(id));
            deliver(storm.lie(storm.anyId()));
            if (storm.below(2)) frame();
        }
        closeBoxes();
        logOut();
    }
    logIn();
    expectSameNumbers();
}

// He reads in every dialog what no sane server says.
TEST_F(HostileServerTest, EveryDialogShowsTheLargestAndSmallestNumbers) {
    logIn([](ServerHero& hero) { hero.level = 60; });
    CMainGameLayer& hud = *app().mainLayer.get();
    Storm storm(1);
    for (const DialogKind& kind : dialogTable()) {
        if (!kind.factory.build) continue;
        hud.closeAllUI();
        hud.pushFullscreenUI(hud.getDialog(kind.className), 0);
        for (const int64_t number : {INT32_MAX, INT32_MIN}) {
            for (const uint16_t id : Storm::kAllIds) {
                storm.insist(number, 4 + storm.below(5));
                if (!Storm::kSendingAway.contains(id)) deliver(storm.makeFrame(id));
            }
            frame();
            closeBoxes();
        }
    }
    EXPECT_TRUE(running<MainGameScene>());
}

}  // namespace
