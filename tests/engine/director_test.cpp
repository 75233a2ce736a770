// The order of a frame, and how scenes follow each other on the stage.
#include "engine/director.h"

#include <chrono>
#include <ctime>
#include <numeric>
#include <thread>

#include "engine/application.h"
#include "engine/platform.h"
#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

// Writes what happens to it into a common diary.
class Stage : public Scene {
public:
    // In the diary + stands for entering, - for leaving, x for cleanup and ~ for destruction. Name
    // and diary are filled in after construction, so a derived stage needs no constructor of its
    // own.
    template <class T = Stage>
    static T* create(std::string name, std::string& diary) {
        auto* stage = make<T>();
        stage->name_ = std::move(name);
        stage->diary_ = &diary;
        return stage;
    }
    // Writes to the diary even at the very end, so the string has to outlive every stage. The
    // fixture's string does, because TearDown ends the director while members still live.
    ~Stage() override { *diary_ += "~" + name_ + " "; }
    // A question mark appears if the director does not name this stage as running. The check comes
    // before the base enters here and after the base has left in onExit, so it covers both outer
    // edges of the stay.
    void onEnter() override {
        *diary_ += "+" + name_ + (director().getRunningScene() == this ? " " : "? ");
        Scene::onEnter();
    }
    void onExit() override {
        Scene::onExit();
        *diary_ += "-" + name_ + (director().getRunningScene() == this ? " " : "? ");
    }
    void cleanup() override { *diary_ += "x" + name_ + " "; }

private:
    std::string name_;
    std::string* diary_ = nullptr;
};

class DirectorTest : public EngineTest {
protected:
    // Empties the diary as it returns it, so each expectation sees only what happened since the
    // one before.
    std::string takeDiary() { return std::exchange(diary, ""); }
    Stage* stage(const char* name) { return Stage::create(name, diary); }
    // What the next frame does to the stage.
    std::string next() {
        // Fails if a request such as runScene acted at once instead of waiting for the frame.
        EXPECT_EQ(takeDiary(), "") << "the stage changes in the next frame";
        frame();
        return takeDiary();
    }

    std::string diary;
};

TEST_F(DirectorTest, ScenesFollowEachOther) {
    director().runScene(stage("town"));
    EXPECT_EQ(director().getRunningScene(), scene);
    EXPECT_EQ(next(), "+town ");
    director().runScene(stage("map"));
    // The old scene leaves, the new one enters, and only then is the old one cleaned up and freed.
    EXPECT_EQ(next(), "-town +map xtown ~town ");
    director().pushScene(stage("fight"));
    EXPECT_EQ(next(), "-map +fight ") << "the scene below keeps everything";
    director().runScene(stage("story"));
    EXPECT_EQ(next(), "-fight +story xfight ~fight ");
    director().popScene();
    EXPECT_EQ(next(), "-story +map xstory ~story ");
    director().popScene();
    EXPECT_EQ(next(), "") << "the only scene stays";
    director().pushScene(stage("fight"));
    EXPECT_EQ(next(), "-map +fight ");
    director().replaceAllScenes(stage("login"));
    // Replacing all also removes the map that waited below. Both are cleaned up before either is
    // freed.
    EXPECT_EQ(next(), "-fight +login xfight xmap ~fight ~map ");
}

TEST_F(DirectorTest, OfSeveralChangesInAFrameOnlyTheLastSceneEnters) {
    // The handle keeps the town alive whatever the stack does, so it can be put on stage again
    // below.
    Held<Stage> town = stage("town");
    director().runScene(town);
    EXPECT_EQ(next(), "+town ");
    // The stack goes from town to town and a, then to town and b, then back to town. Neither a nor
    // b ever entered, so they are cleaned up and freed without a + or -.
    director().pushScene(stage("a"));
    director().runScene(stage("b"));
    director().popScene();
    EXPECT_EQ(next(), "xa xb ~a ~b ") << "the town was never left";

    director().pushScene(stage("fight"));
    EXPECT_EQ(next(), "-town +fight ");
    // The town already waits below the fight. It becomes the only scene and enters again, without
    // being cleaned up in between.
    director().replaceAllScenes(town);
    EXPECT_EQ(next(), "-fight +town xfight ~fight ");

    director().pushScene(town);
    director().runScene(town);
    director().runScene(nullptr);
    EXPECT_EQ(next(), "") << "no scene is on the stack twice";
}

// Asks for another scene while it comes on stage.
class Doorway : public Stage {
public:
    // The request is made in the middle of a switch, so another switch is already waiting when
    // this frame would draw.
    void onEnter() override {
        Stage::onEnter();
        director().runScene(next);
    }
    void draw() override { ADD_FAILURE() << "it would flash up"; }

    Held<Scene> next;
};

TEST_F(DirectorTest, WhileASwitchWaitsTheLastPictureStays) {
    auto* doorway = Stage::create<Doorway>("door", diary);
    doorway->next = stage("behind");
    director().runScene(doorway);
    // The result tells whether a picture was drawn: false while the doorway's own request waits,
    // true once the scene behind it is on stage.
    EXPECT_FALSE(director().frame(0.1));
    EXPECT_EQ(takeDiary(), "+door ");
    EXPECT_TRUE(director().frame(0.1));
    EXPECT_EQ(takeDiary(), "-door +behind xdoor ~door ");
}

// Notes each step of the frame that reaches it.
class Busy : public Scene {
public:
    struct Deed : InstantAction {
        void update(float) override { *diary += name; }

        const char* name = "";
        std::string* diary = nullptr;
    };

    void onEnter() override {
        Scene::onEnter();
        schedule(&Busy::tick);
        scheduleUpdate();
    }
    void tick(float) { *diary += "timer "; }
    void update(float) override {
        *diary += "update ";
        // Acts once only. The test sets the flag back to false to get an action that starts inside
        // the measured frame.
        if (!std::exchange(hasActed, true)) act("first-step ");
    }
    void draw() override { *diary += "draw "; }
    void act(const char* name) {
        auto* deed = new Deed;
        deed->name = name;
        deed->diary = diary;
        runAction(deed);
        // Gives up the reference that came with new; from here on the running action is held by
        // the engine alone.
        deed->release();
    }

    std::string* diary = nullptr;
    bool hasActed = false;
};

// Only the beginning of a touch leaves a trace; moves, ends and keys are swallowed.
struct Fingers : qmNativeTouchDispatcher {
    void handleTouchesBegin(int, int*, float*, float*) override { *diary += "touch "; }
    void handleTouchesMove(int, int*, float*, float*) override {}
    void handleTouchesEnd(int, int*, float*, float*) override {}
    void handleTouchesCancel(int, int*, float*, float*) override {}
    void handleKeypad(int) override {}

    std::string* diary = nullptr;
};

TEST_F(DirectorTest, AFrameKeepsItsOrder) {
    auto* busy = make<Busy>();
    busy->diary = &diary;
    director().runScene(busy);
    // Two frames bring the scene on stage and use up its first action, so the measured frames
    // start from a steady state.
    frame();
    frame();
    takeDiary();

    Held<Fingers> fingers = makeHeld<Fingers>();
    fingers->diary = &diary;
    input().setDispatcher(fingers);
    frame();
    takeDiary();

    // The inner call is posted while the posted calls are being run. It has to wait for the next
    // frame, or a call that posts itself again could hold up the frame forever.
    postToMainThread([&] {
        diary += "call ";
        postToMainThread([&] { diary += "next-frame's-call "; });
    });
    fingerDown(10, 10);
    busy->act("action ");
    busy->hasActed = false;
    frame();
    // An action started before the frame runs between timer and update, while one started in
    // update still runs before the picture is drawn.
    EXPECT_EQ(takeDiary(), "touch call timer action update first-step draw ");
    frame();
    EXPECT_EQ(takeDiary(), "next-frame's-call timer update draw ");
}

// A box that a timer opens right after a switch belongs to the new scene.
struct Opener : Object {
    void open(float) { director().getRunningScene()->addChild(Node::create(), 0, 7); }
};

TEST_F(DirectorTest, TimersAfterASwitchSeeTheNewScene) {
    Held<Opener> opener = makeHeld<Opener>();
    scheduler().schedule(opener.get(), &Opener::open, 0.01f, 1);
    frame();
    Scene* town = Scene::create();
    director().runScene(town);
    // Set just before the switching frame, so the switch itself has to bring it back to 1. At 0.2
    // a frame of 1/60 s would count as 0.0033 s, less than the timer's 0.01 s.
    scheduler().setTimeScale(0.2f);
    frame();
    EXPECT_TRUE(town->getChildByTag(7));
    EXPECT_FLOAT_EQ(scheduler().getTimeScale(), 1) << "a fight can be left in the middle of slow motion";
}

TEST_F(DirectorTest, StatisticsCanBeShownOverTheScene) {
    director().showStatistics(true);
    frame(0.5f, 3);
    ASSERT_FALSE(drawn().empty());
    for (const auto& letter : drawn()) {
        Rect place = letter.bounds();
        // A rectangle equals its intersection with the window only if it lies wholly inside.
        EXPECT_EQ(place.intersection({{}, view().getFrameSize()}), place) << "it can be read";
    }
    director().showStatistics(false);
    frame();
    EXPECT_TRUE(drawn().empty());
    director().showStatistics(true);  // until the end of the run
}

TEST_F(DirectorTest, ABorderShowsOnlyWhereTheGameDoesNot) {
    // The fill is far larger than the window, so the clip alone decides what shows, and the clip
    // is what the test compares.
    struct Red : Node {
        void draw() override { renderer().fill({-5000, -5000, 10000, 10000}, {255, 0, 0, 255}); }
    };
    director().setBorder(make<Red>());
    scene->addChild(make<Red>());
    // The window is 200 higher than the 720 of the game, which leaves 100 for the border on either
    // side.
    view().open(1280, 920, View::Mode::nothing);
    frame();
    ASSERT_EQ(drawn().size(), 2u);
    EXPECT_EQ(drawn()[0].clip, Rect(0, 0, 1280, 920)) << "the border comes first";
    EXPECT_EQ(drawn()[1].clip, Rect(0, 100, 1280, 720));
}

// ---- whole runs

class Game : public Application {
public:
    explicit Game(std::string& diary) : diary(diary) {}
    bool onLaunch() override {
        diary += "launch ";
        // The same flag decides whether there is a scene and whether the launch succeeds.
        if (starts) director().runScene(Stage::create("town", diary));
        return starts;
    }
    void onGameExit() override {
        diary += "exit ";
        // By the time the game is told to exit, no scene may be running any more.
        EXPECT_FALSE(director().getRunningScene());
    }

    std::string& diary;
    bool starts = true;
};

TEST_F(DirectorTest, AFailedStartHasNothingToSave) {
    Game game(diary);
    game.starts = false;
    // A failed launch gives a result other than 0 and skips onGameExit, so the diary holds no
    // exit.
    EXPECT_NE(game.run(), 0);
    EXPECT_EQ(takeDiary(), "launch ");
}

TEST_F(DirectorTest, AtTheEndDialogsGoBeforeTheModelsThatTheyWatch) {
    struct Guest : Object {
        void tick(float) {
            // Asks for the end in its third tick; the count of 3 checked below shows that no
            // further frame ran.
            if (++frames == 3) director().requestEnd();
        }
        int frames = 0;
    };
    Held<Guest> guest = makeHeld<Guest>();
    scheduler().schedule(guest.get(), &Guest::tick);
    Game game(diary);
    EXPECT_EQ(game.run(), 0);
    // The town is freed before the exit is reported, while the guest outlives the whole run.
    EXPECT_EQ(takeDiary(), "launch +town -town xtown ~town exit ");
    EXPECT_EQ(guest->frames, 3);
}

// Notes how much time passes for it in each frame.
template <class Base>
struct Clerk : Base {
    void tick(float dt) { times.push_back(dt); }

    std::vector<float> times;
};

TEST_F(DirectorTest, TheLoopKeepsRealTimeAndSparesTheStageAStall) {
    Held<Clerk<Object>> pump = new Clerk<Object>;
    Held<Clerk<Node>> dialog = new Clerk<Node>;
    // The handle has its own reference, so the one from new is given back at once; otherwise the
    // object would count as left over.
    pump->release();
    dialog->release();
    scheduler().schedule(pump.get(), &Clerk<Object>::tick);
    dialog->schedule(&Clerk<Node>::tick);
    scene->addChild(dialog);

    director().setFrameInterval(0.02);
    const size_t frames = 20;
    int framesBefore = director().getCosts().getFrames();
    using Clock = std::chrono::steady_clock;
    Clock::time_point before[frames], after[frames];
    // Measures processor time, not time on the wall, so sleeping between frames does not count as
    // work.
    clock_t work = clock();
    for (size_t i = 0; i < frames; ++i) {
        // Stalls before the fifth frame. The pump must see the full 0.3 s, the node on stage only
        // one interval of 0.02 s.
        if (i == 4) std::this_thread::sleep_for(std::chrono::milliseconds(300));
        if (i == frames - 1) director().requestEnd();  // after the last one nobody waits
        before[i] = Clock::now();
        director().runFrame();
        after[i] = Clock::now();
    }
    double worked = double(clock() - work) / CLOCKS_PER_SEC;

    ASSERT_EQ(pump->times.size(), frames);
    ASSERT_EQ(dialog->times.size(), frames);
    EXPECT_EQ(pump->times[0], 0);
    EXPECT_GE(pump->times[4], 0.3f);
    EXPECT_FLOAT_EQ(dialog->times[4], 0.02f) << "or the entrance of a dialog would be swallowed";
    // A busy machine may hold the test up anywhere: the first and the last frame began within these bounds.
    auto seconds = [](Clock::duration time) { return std::chrono::duration<double>(time).count(); };
    // The first tick reports 0, so the sum is the time from the start of the first frame to the
    // start of the last. The clock readings around those two frames bound it, with 0.001 s for
    // rounding.
    double passed = std::accumulate(pump->times.begin(), pump->times.end(), 0.0);
    EXPECT_GE(passed, seconds(before[frames - 1] - after[0]) - 0.001);
    EXPECT_LE(passed, seconds(after[frames - 1] - before[0]) + 0.001);
    // Twenty frames have 19 gaps. One is the stall and 14 of the other 18 must have lasted a full
    // interval, which makes 0.58 s and leaves some slack.
    EXPECT_GE(passed, 0.3 + 14 * 0.02);
    EXPECT_LT(worked, 0.1) << "waiting costs nothing";
    EXPECT_EQ(director().getCosts().getFrames(), framesBefore + int(frames));
}

TEST(FrameCosts, TellTheUsualFrameFromTheWorst) {
    FrameCosts costs;
    // With no frames yet the answer is 0.
    EXPECT_EQ(costs.getPercentile(0.99), 0);
    for (int i = 0; i < 99; ++i) {
        costs.add(2, 10);
    }
    // The single slow frame gives a mean of (99 * 2 + 502) / 100 = 7 and (99 * 10 + 110) / 100 =
    // 11 draw calls. The 99th percentile still shows the usual 2, and only the full 100 % shows
    // 502.
    costs.add(502, 110);
    EXPECT_DOUBLE_EQ(costs.getMean(), 7);
    EXPECT_NEAR(costs.getPercentile(0.99), 2, 0.02);
    EXPECT_DOUBLE_EQ(costs.getPercentile(1), 502);
    EXPECT_DOUBLE_EQ(costs.getDrawCalls(), 11);
}

}  // namespace
