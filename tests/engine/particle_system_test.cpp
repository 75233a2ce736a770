// Particles are born, fly and fade as their file says, however bad the file is.
#include "engine/particle_system.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

class ParticleSystemTest : public EngineTest {
protected:
    // The process id in the folder's name keeps test programs that run at the same time from
    // deleting each other's files.
    ~ParticleSystemTest() override { std::filesystem::remove_all(folder); }

    XString write(const std::string& entries) {
        std::filesystem::create_directories(folder);
        std::string path = folder + "/effect.prt";
        // The stream is a temporary that closes at the end of the statement, so the file is
        // complete before its path is returned. Every call replaces the same effect.prt.
        std::ofstream(path) << "<?xml version=\"1.0\"?><plist><dict>" << entries << "</dict></plist>";
        return path.c_str();
    }

    ParticleSystem* show(const std::string& entries) {
        ParticleSystem* effect = ParticleSystem::create(write(entries));
        // A refused file gives null, which is passed on for the caller to check.
        if (effect) scene->addChild(effect);
        return effect;
    }

    std::string folder = testing::TempDir() + "particles" + std::to_string(getpid());
};

TEST_F(ParticleSystemTest, EmitsForItsTimeAndThenEmpties) {
    ParticleSystem* effect = show(
        "<key>seconds</key><real>1</real><key>births</key><integer>10</integer><key>life</key><real>1.5</"
        "real>"
        "<key>textureFileName</key><string>missing.png</string>");
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->getDuration(), 1);
    // After 1.2 seconds about 10 were born and none has reached the age of 1.5. The last dies near
    // 2.5, so 3.1 seconds find the effect empty.
    frame(0.1f, 12);
    EXPECT_NEAR(effect->getParticleCount(), 10, 1);
    frame(0.1f, 19);
    EXPECT_EQ(effect->getParticleCount(), 0);
    effect = show("<key>births</key><real>10</real><key>life</key><real>1.5</real>");
    // Without an end the number settles at births times life, 10 x 1.5 = 15.
    frame(0.1f, 30);
    EXPECT_NEAR(effect->getParticleCount(), 15, 1) << "endless by default";

    Held<Node> dialog = Node::create();
    effect = ParticleSystem::create((folder + "/effect.prt").c_str());
    dialog->addChild(effect);
    scene->addChild(dialog);
    // Removal with cleanup must not stop the effect for good; put back, it fills up to the same
    // 15.
    dialog->removeFromParent();
    scene->addChild(dialog);
    frame(0.1f, 30);
    EXPECT_NEAR(effect->getParticleCount(), 15, 1) << "a dialog comes back with its effects";
}

TEST_F(ParticleSystemTest, ParticlesAreBornAtTheNodesPositionAndMirrorWithIt) {
    XString file = write(
        "<key>textureFileName</key><string>spark.png</string><key>size</key><real>10</real><key>sizeEnd</key>"
        "<real>10</real><key>heading</key><real>0</real><key>headingSpread</key><real>0</real>"
        "<key>speed</key><real>20</real><key>births</key><real>1</real><key>life</key><real>9</real>");
    // Has to come after write(), which makes the folder, and before create(), which looks for the
    // picture.
    ASSERT_TRUE(Image(64, 8).savePng((folder + "/spark.png").c_str()));
    ParticleSystem* effect = ParticleSystem::create(file);
    effect->setPosition({100, 50});
    effect->setScaleX(-1);
    scene->addChild(effect);
    frame(0);
    frame(1);
    ASSERT_EQ(drawn().size(), 1u);
    // The newborn has not moved yet: its 10 points lie around (100, 50), a square although the
    // picture is 64 x 8.
    EXPECT_EQ(drawn()[0].bounds(), Rect(95, 45, 10, 10));
    // At a speed of 20, half a second makes 10 points. The mirrored node turns heading 0 to the
    // left, so the edge goes from 95 to 85.
    frame(0.5f);
    EXPECT_EQ(drawn()[0].bounds(), Rect(85, 45, 10, 10)) << "right is left in a mirror";
}

TEST_F(ParticleSystemTest, BrokenFilesDoNoHarm) {
    EXPECT_EQ(ParticleSystem::create("nowhere/effect.prt"), nullptr);
    EXPECT_EQ(ParticleSystem::create(""), nullptr);
    // Huge, infinite and non-numeric values, and a last key without a value. The effect still
    // loads, and the number of particles stays limited.
    const char* wild =
        "<key>births</key><real>1e30</real><key>life</key><real>nan</real><key>lifeSpread</key><real>1e9</"
        "real>"
        "<key>speed</key><real>inf</real><key>colour</key><string>999,,-4</string><key>size</key>";
    ParticleSystem* effect = show(wild);
    ASSERT_TRUE(effect);
    frame(1, 5);
    EXPECT_LE(effect->getParticleCount(), 2000);
}

}  // namespace
