// A server that talks nonsense, thousands of frames a second, to a hero in the town.
#include <random>

#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/dialog_table.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/town/MainGameScene.h"
#include "tests/game/frame_maker.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;

extern "C" size_t __sanitizer_get_current_allocated_bytes();

namespace {

// Random bytes seldom get past a message's reader. These frames do, and they name things that exist.
class Liar : public FrameMaker {
public:
    explicit Liar(unsigned seed) : chance_(seed) {}

    // From now on so many of eight numbers are this one.
    void insist(int64_t number, size_t ofEight) { favourite_ = number, insistence_ = ofEight; }

    // Whole, cut, or of random bytes.
    Bytes lie(uint16_t id) {
        Bytes frame = makeFrame(id);
        constexpr size_t kHeader = sizeof(Iocp::NetHeader);
        const size_t kind = below(8);
        if (kind == 0) frame.resize(kHeader + below(frame.size() - kHeader + 1));
        if (kind == 1) std::generate(frame.begin() + kHeader, frame.end(), [&] { return below(256); });
        const Iocp::NetHeader header{id, uint16_t(frame.size())};
        memcpy(frame.data(), &header, kHeader);
        return frame;
    }
    size_t below(size_t bound) { return chance_() % bound; }

private:
    template <class T>
    T oneOf(std::initializer_list<T> values) {
        return values.begin()[below(values.size())];
    }
    int64_t nextNumber() override {
        if (insistence_ > 0 && below(8) < insistence_) return favourite_;
        if (below(4) > 0) return int64_t(below(below(3) ? 4 : 32));
        return oneOf<int64_t>({-1, -2, 101, 127, 128, 129, 255, 401, 1101, 1301, 65536, 100'000'000,
                               INT32_MAX, INT32_MIN, UINT32_MAX, INT64_MAX, INT64_MIN});
    }
    std::string nextText() override {
        return oneOf<const char*>({"", "Lin", "Wu", "林小满", "%s%n%d", "../../x", "\xF0\x9F",
                                   "a;b=;;=", "Skill", "Guild", "Mission", "Home", "LossItem", "<a",
                                   "<a b='-1'><a/></a>"});
    }
    _GUID nextGuid() override { return {}; }

    int64_t favourite_ = 0;
    size_t insistence_ = 0;
    std::mt19937 chance_;
};

#define ID(id, name, Message) id,
const std::vector<uint16_t> kAllIds = {GAME_MESSAGES(ID, ID)};
#undef ID
// With these a server may rightly end the stay in the town, or cut the line.
const std::set<uint16_t> kLeaving = {6, 9, 39, 40, 44, 260, 261, 262, 263, 264, 265, 266, 267, 365};

class HostileServerTest : public LeadHeroTest {
protected:
    static void deliver(Bytes frame) {
        app().onReceiveClientData(&app().gameClient, frame.data(), int(frame.size()));
    }
    static void closeBoxes() {
        while (find<MessageLayer>())
            takeBox(MessageLayer::kButton2);
    }

    // 150 lies a frame are 4500 a second.
    void endure(int rounds) {
        constexpr int kFramesOfRound = 60;
        Liar liar(1);
        for (int i = 0; i < rounds * kFramesOfRound; ++i) {
            if (i % kFramesOfRound == 0) liar = Liar(1);
            for (int lies = 0; lies < 150; ++lies) {
                const uint16_t id = kAllIds[liar.below(kAllIds.size())];
                if (!kLeaving.contains(id)) deliver(liar.lie(id));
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
    Liar liar(3);
    for (uint16_t id : kLeaving) {
        SCOPED_TRACE(id);
        logIn();
        for (int i = 0; i < 20; ++i) {
            deliver(liar.lie(id));
            deliver(liar.lie(kAllIds[liar.below(kAllIds.size())]));
            if (liar.below(2)) frame();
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
    Liar liar(1);
    for (const DialogKind& kind : dialogTable()) {
        if (!kind.factory.build) continue;
        hud.closeAllUI();
        hud.pushFullscreenUI(hud.getDialog(kind.className), 0);
        for (const int64_t number : {INT32_MAX, INT32_MIN}) {
            for (const uint16_t id : kAllIds) {
                liar.insist(number, 4 + liar.below(5));
                if (!kLeaving.contains(id)) deliver(liar.makeFrame(id));
            }
            frame();
            closeBoxes();
        }
    }
    EXPECT_TRUE(running<MainGameScene>());
}

}  // namespace
