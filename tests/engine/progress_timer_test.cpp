// Progress timers cover the part of their picture that they promise.
#include "engine/progress_timer.h"

#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

class ProgressTimerTest : public EngineTest {
protected:
    ProgressTimer* show(Size picture, ProgressTimer::Type type, float percentage) {
        scene->removeAllChildren();
        Image image(int(picture.width), int(picture.height));
        ProgressTimer* timer = ProgressTimer::create(Sprite::create(Texture::create(image)));
        timer->setType(type);
        timer->setPercentage(percentage);
        timer->setPosition({400, 300});
        scene->addChild(timer);
        frame();
        return timer;
    }

    // Of everything drawn, in square points.
    float coveredArea() const {
        float area = 0;
        for (const RecordingBackend::Quad& quad : drawn()) {
            for (int i = 0; i < 4; ++i) {
                Point a = quad.corners[i].position, b = quad.corners[(i + 1) % 4].position;
                area += (a.x * b.y - b.x * a.y) / 2;
            }
        }
        return std::abs(area);
    }
};

TEST_F(ProgressTimerTest, CoversItsShare) {
    struct {
        Size picture;
        ProgressTimer::Type type;
        float percentage, share;
    } cases[] = {
        {{40, 40}, ProgressTimer::kRadial, 0, 0},          {{40, 40}, ProgressTimer::kRadial, 12.5f, 0.125f},
        {{40, 40}, ProgressTimer::kRadial, 62.5f, 0.625f}, {{80, 20}, ProgressTimer::kRadial, 25, 0.25f},
        {{80, 20}, ProgressTimer::kRadial, 50, 0.5f},      {{20, 80}, ProgressTimer::kRadial, 75, 0.75f},
        {{80, 20}, ProgressTimer::kRadial, 100, 1},        {{80, 20}, ProgressTimer::kBar, 30, 0.3f},
        {{80, 20}, ProgressTimer::kBarToo, 130, 1},        {{80, 20}, ProgressTimer::kBar, -5, 0},
        {{80, 20}, ProgressTimer::kBar, NAN, 0},
    };
    for (auto [picture, type, percentage, share] : cases) {
        ProgressTimer* timer = show(picture, type, percentage);
        EXPECT_NEAR(coveredArea(), share * picture.width * picture.height, 0.5f)
            << type << " at " << percentage;
        EXPECT_EQ(timer->getContentSize(), picture) << "markers travel along the whole picture";
    }
}

TEST_F(ProgressTimerTest, TheSectorGrowsClockwiseAndKeepsThePictureInPlace) {
    show({40, 40}, ProgressTimer::kRadial, 25);
    for (const RecordingBackend::Quad& quad : drawn()) {
        for (const Vertex& corner : quad.corners) {
            EXPECT_GE(corner.position.x, 400 - 0.01f);  // the upper right quarter
            EXPECT_GE(corner.position.y, 300 - 0.01f);
            EXPECT_NEAR(corner.texture.x, (corner.position.x - 380) / 40, 1e-3);
            EXPECT_NEAR(corner.texture.y, (320 - corner.position.y) / 40, 1e-3);
        }
    }
}

TEST_F(ProgressTimerTest, ThePictureKeepsItsLook) {
    ProgressTimer* timer = show({40, 40}, ProgressTimer::kBar, 50);
    timer->setColor({255, 100, 0});
    timer->setOpacity(128);
    Sprite* picture = timer->getPicture();
    picture->setColor({0, 51, 255});
    picture->setOpacity(51);
    picture->setBlend(Blend::additive);
    picture->setShader("ShaderGrey");
    frame();
    ASSERT_EQ(drawn().size(), 1u);
    EXPECT_EQ(drawn()[0].corners[0].colour, Rgba(0, 20, 0, 26));
    EXPECT_EQ(drawn()[0].blend, Blend::additive);
    EXPECT_EQ(drawn()[0].shader, Shader::grey);
    picture->SetUseShader(false);
    frame();
    EXPECT_EQ(drawn().at(0).shader, Shader::colour);
}

}  // namespace
