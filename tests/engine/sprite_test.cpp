// Sprites: which part of which picture is drawn, how, and what stays when it changes.
#include "engine/sprite.h"

#include "engine/animation.h"
#include "tests/engine/engine_test.h"
#include "tests/engine/picture_files.h"

using namespace engine;

namespace {

struct SpriteTest : EngineTest {
    SpriteTest() { folder.add("hero.png", 40, 20); }

    PictureFolder folder;
    Held<Texture> texture = Texture::create(Image(100, 50));
};

TEST_F(SpriteTest, ShowsAPartOfAPicture) {
    Sprite* sprite = Sprite::create(texture, {25, 10, 50, 20});
    EXPECT_EQ(sprite->getContentSize(), Size(50, 20));
    EXPECT_EQ(sprite->getTextureCoordinate(), Point(0.25f, 0.2f));
    sprite->setPosition({100, 100});
    sprite->setColor({1, 2, 3});
    sprite->setOpacity(4);
    sprite->setBlend(Blend::additive);
    sprite->setShader("ShaderGrey");
    scene->addChild(sprite);
    frame();
    ASSERT_EQ(drawn().size(), 1u);
    auto& quad = drawn()[0];
    EXPECT_EQ(quad.bounds(), Rect(75, 90, 50, 20));
    EXPECT_EQ(quad.corners[3].texture, Point(0.25f, 0.2f));
    EXPECT_EQ(quad.corners[1].texture, Point(0.75f, 0.6f));
    EXPECT_EQ(quad.corners[0].colour, Rgba(1, 2, 3, 4));
    EXPECT_EQ(quad.blend, Blend::additive);
    EXPECT_EQ(quad.shader, Shader::grey);

    sprite->SetUseShader(false);
    sprite->setContentSize({10, 10});
    frame();
    EXPECT_EQ(drawn().at(0).shader, Shader::colour);
    EXPECT_EQ(drawn().at(0).bounds().size(), Size(50, 20)) << "the box is not the picture";
}

TEST_F(SpriteTest, NothingIsDrawnBeyondThePicture) {
    Sprite* sprite = Sprite::create(texture, {80, -10, 40, 30});
    sprite->setAnchorPoint({});
    scene->addChild(sprite);
    frame();
    EXPECT_EQ(sprite->getContentSize(), Size(40, 30));
    ASSERT_EQ(drawn().size(), 1u);
    EXPECT_EQ(drawn()[0].bounds(), Rect(0, 0, 20, 20));
    EXPECT_EQ(drawn()[0].corners[1].texture, Point(1, 0.4f));
    sprite->setTextureRect({200, 0, 10, 10});
    frame();
    EXPECT_TRUE(drawn().empty());
}

TEST_F(SpriteTest, AChangeOfPictureKeepsAllElse) {
    Sprite* sprite = Sprite::create();
    sprite->setAnchorPoint({0.5f, 0});
    sprite->setPosition({7, 8});
    sprite->setScale(2, 3);
    sprite->setOpacity(9);
    sprite->setBlend(Blend::additive);
    sprite->setShader("ShaderSilhouette");
    sprite->setVisible(false);
    scene->addChild(sprite, 5);
    sprite->addChild(Node::create());

    auto expectKept = [&](Size size) {
        EXPECT_EQ(sprite->getContentSize(), size);
        EXPECT_EQ(sprite->getAnchorPoint(), Point(0.5f, 0));
        EXPECT_EQ(sprite->getPosition(), Point(7, 8));
        EXPECT_EQ(sprite->getScaleY(), 3);
        EXPECT_EQ(sprite->getOpacity(), 9);
        EXPECT_EQ(sprite->getBlend(), Blend::additive);
        EXPECT_EQ(sprite->getShader(), Shader::silhouette);
        EXPECT_FALSE(sprite->isVisible());
        EXPECT_EQ(sprite->getZ(), 5);
        EXPECT_EQ(sprite->getChildCount(), 1);
    };
    EXPECT_TRUE(sprite->init("hero.png"));
    expectKept({40, 20});
    EXPECT_FALSE(sprite->init("nobody.png"));
    expectKept({40, 20});
    sprite->setTexture(texture);
    expectKept({100, 50});
    sprite->setFrame(SpriteFrame::create(texture, {0, 0, 11, 12}));
    expectKept({11, 12});
    sprite->setTexture(nullptr);
    expectKept({11, 12});
    sprite->setVisible(true);
    frame();
    EXPECT_TRUE(drawn().empty());
}

TEST_F(SpriteTest, AMissingFileGivesNoSprite) {
    EXPECT_EQ(Sprite::create("nobody.png"), nullptr);
    EXPECT_EQ(Sprite::create("nobody.png", {0, 0, 1, 1}), nullptr);
}

TEST_F(SpriteTest, NeighboursThatLookAlikeGoOutTogether) {
    Held<Texture> other = Texture::create(Image(10, 10));
    for (Texture* shown : {texture.get(), texture.get(), other.get(), texture.get()}) {
        Sprite* sprite = Sprite::create(shown);
        sprite->setPosition({100, 100});
        sprite->setOpacity(uint8_t(100 + scene->getChildCount()));
        scene->addChild(sprite);
    }
    frame();
    EXPECT_EQ(drawn().size(), 4u);
    EXPECT_EQ(renderer().getDrawCalls(), 3);
}

TEST_F(SpriteTest, AnAnimationHoldsItsFrames) {
    Held<Animation> walk = Animation::create();
    walk->addFrame(SpriteFrame::create(texture, {0, 0, 10, 10}), 0.1f);
    walk->addFrame(SpriteFrame::create(texture, {10, 0, 10, 10}), 0.2f);
    frame();
    ASSERT_EQ(walk->getSteps().size(), 2u);
    EXPECT_EQ(walk->getSteps()[1].frame->getArea(), Rect(10, 0, 10, 10));
    EXPECT_EQ(walk->getSteps()[1].seconds, 0.2f);
}

}  // namespace
