// The order of a frame, and how scenes follow each other on the stage.
#include "engine/director.h"

#include "engine_test.h"

using namespace engine;

namespace {

// Writes what happens to it into a common diary.
class Stage : public Scene {
public:
    static Stage* create(std::string name, std::string& diary) {
        auto* stage = make<Stage>();
        stage->name_ = std::move(name);
        stage->diary_ = &diary;
        return stage;
    }
    ~Stage() override { *diary_ += "~" + name_ + " "; }
    void onEnter() override {
        *diary_ += "+" + name_ + (director().getRunningScene() == this ? "! " : "? ");
        Scene::onEnter();
    }
    void onExit() override {
        Scene::onExit();
        *diary_ += "-" + name_ + " ";
    }
    void cleanup() override { *diary_ += "x" + name_ + " "; }

private:
    std::string name_;
    std::string* diary_ = nullptr;
};

class DirectorTest : public EngineTest {
protected:
    std::string takeDiary() { return std::exchange(diary, ""); }

    std::string diary;
};

TEST_F(DirectorTest, AReplacedSceneLeavesBeforeTheNewOneEnters) {
    director().runScene(Stage::create("old", diary));
    EXPECT_EQ(director().getRunningScene(), scene) << "the stage changes in the next frame";
    frame();
    EXPECT_EQ(takeDiary(), "+old! ");
    director().runScene(Stage::create("new", diary));
    frame();
    EXPECT_EQ(takeDiary(), "-old +new! xold ~old ");
    director().end();
    EXPECT_EQ(takeDiary(), "-new xnew ~new ");
}

}  // namespace
