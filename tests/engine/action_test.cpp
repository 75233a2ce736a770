// Actions on nodes: when they get time, when they end, and what they leave behind.
#include "engine/action.h"

#include "engine_test.h"

using namespace engine;

namespace {

// Writes down every t and its end.
class Recorder : public TimedAction {
public:
    static Recorder* create(float seconds, std::string& diary) {
        auto* action = make<Recorder>();
        action->initWithDuration(seconds);
        action->diary_ = &diary;
        return action;
    }
    bool init() { return true; }
    void update(float t) override { *diary_ += std::to_string(int(std::lround(t * 100))) + " "; }
    void stop() override {
        *diary_ += "stop ";
        TimedAction::stop();
    }

private:
    std::string* diary_ = nullptr;
};

struct ActionTest : EngineTest {
    std::string takeDiary() { return std::exchange(diary, ""); }

    std::string diary;
};

TEST_F(ActionTest, TheFirstStepShowsTheStartAndTheLastTheEnd) {
    scene->runAction(Recorder::create(0.3f, diary));
    frame(0.1f, 6);
    EXPECT_EQ(takeDiary(), "0 33 67 100 stop ");
    scene->runAction(Recorder::create(0, diary));
    frame(0.1f, 2);
    EXPECT_EQ(takeDiary(), "100 stop ");
}

}  // namespace
