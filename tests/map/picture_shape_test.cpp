// Pictures, frame animations and particles on a map, colour shifts, and effects that remove themselves.
#include "Classes/map/call_invoke_action.h"
#include "Classes/map/hsl_pretreatment.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/particle_shape.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/tpxml_animate.h"
#include "tests/map/shape_stage.h"

using namespace Tarnhold;
using engine::Point;
using engine::Rect;

namespace {

struct PictureShapeTest : ShapeStage {
    static Point scaleOf(const engine::Node* node) { return {node->getScaleX(), node->getScaleY()}; }
    engine::Sprite* addSprite() const {
        engine::Sprite* sprite = engine::Sprite::create();
        roles().get_Node()->addChild(sprite);
        return sprite;
    }
    static int frameOf(const engine::Sprite* sprite) { return int(sprite->getTextureRect().x / 50); }
};

TEST_F(PictureShapeTest, ColoursShift) {
    const struct {
        ColourShift by;
        std::array<uint8_t, 4> from, to;
    } cases[] = {
        {{360, 0, 0}, {200, 100, 50, 255}, {200, 100, 49, 255}},
        {{120, 0, 0}, {255, 0, 0, 255}, {0, 255, 0, 255}},
        {{-120, 0, 0}, {0, 0, 255, 9}, {0, 255, 0, 9}},
        {{0, -100, 0}, {10, 200, 30, 128}, {105, 105, 105, 128}},
        {{0, 0, 50}, {200, 100, 50, 255}, {227, 177, 152, 255}},
        {{0, 0, -100}, {200, 100, 50, 255}, {0, 0, 0, 255}},
        {{0, 0, 300}, {200, 200, 200, 255}, {255, 255, 255, 255}},
    };
    for (const auto& [by, from, to] : cases) {
        engine::Image image(3, 1);  // a pixel like its neighbour takes a short cut
        for (int x : {1, 2})
            std::ranges::copy(from, image.getPixels() + 4 * x);
        by.treatment()->DoPretreatment(image);
        for (int i = 4; i < 12; ++i)
            EXPECT_NEAR(image.getPixels()[i], to[size_t(i % 4)], by.hue != 0)
                << by.hue << ' ' << by.lightness;
    }

    engine::Image image(1, 1);
    std::ranges::copy(cases[0].from, image.getPixels());
    HslPretreatment::create(0, 0, 0)->DoPretreatment(image);
    EXPECT_TRUE(std::ranges::equal(std::span(image.getPixels(), 4), cases[0].to));

    EXPECT_FALSE((ColourShift{0.0001f, 0, 0}.treatment()));
    XString key;
    ColourShift{-90, 20, -5}.treatment()->GetHashString(key);
    EXPECT_EQ(key, "HSL:0.7500,0.2000,-0.0500");
    EXPECT_TRUE(HslPretreatment::create(0.1f, 0.2f, 0)->isEqual(HslPretreatment::create(0.10005f, 0.2f, 0)));
    EXPECT_FALSE(HslPretreatment::create(0.1f, 0.2f, 0)->isEqual(HslPretreatment::create(0.1f, 0.3f, 0)));
}

// ---- pictures

TEST_F(PictureShapeTest, AnElementSizesMirrorsAndAnchorsItsPicture) {
    roles().set_Scale(2);
    const struct {
        const char* attributes;
        Point scale;
        Rect box;
    } cases[] = {
        {"", {2, 2}, {0, 0, 400, 200}},
        {"ConstantScale='0.0000001' Size='400;100'", {4, 2}, {0, 0, 800, 200}},
        {"Size='400;100' IgnoreShow='True' ConstantScale='.5'", {1, 1}, {0, 0, 200, 100}},
        {"MirrorX='true' Size='400;100'", {-4, 2}, {-800, 0, 800, 200}},
        {"MirrorX='1' MirrorY='1' AnchorPoint='.5;.25'", {-2, -2}, {-200, -150, 400, 200}},
    };
    for (const auto& [attributes, scale, box] : cases) {
        auto& image = add<ImageShape>(std::string("Flags='1' m_strFile='t/idle.png' ") + attributes);
        EXPECT_EQ(scaleOf(image.get_Sprite()), scale) << attributes;
        EXPECT_EQ(image.get_BoundBox(), box) << attributes;

        // The same after the map was covered, and in a copy.
        image.onExit();
        image.onEnter();
        EXPECT_EQ(image.get_BoundBox(), box) << attributes;
        EXPECT_EQ(image.Clone()->get_BoundBox(), box) << attributes;
    }
    EXPECT_EQ(roles().get_Node()->getChildCount(), 10);
    EXPECT_EQ(roles().get_Shapes().size(), 10u);
}

TEST_F(PictureShapeTest, APartOfATextureIsHitOnlyWhereItIsSolid) {
    writeContent("t/part.PIC", "<p><r StartX='.5' Width='.25' Height='1' File='t/idle.png'/></p>");
    auto& image = add<ImageShape>("Flags='1' Location='100;100' ZBias='7' m_strFile='t/part.PIC'");
    EXPECT_EQ(image.get_Sprite()->getTextureRect(), Rect(100, 0, 50, 100));
    EXPECT_EQ(image.get_Sprite()->getZ(), 1048576 + 7 - 100);

    image.set_Scale(2);
    EXPECT_EQ(image.get_Scale(), 2);
    EXPECT_EQ(image.HitTest({115, 150}), Shape::kInBoundBox);
    EXPECT_EQ(image.HitTest({125, 150}), Shape::kHit);
    EXPECT_EQ(image.HitTest({205, 150}), Shape::kMiss);
    image.set_MirrorX(true);
    EXPECT_EQ(image.HitTest({85, 150}), Shape::kInBoundBox);
    EXPECT_EQ(image.HitTest({75, 150}), Shape::kHit);
    EXPECT_EQ(image.HitTest({125, 150}), Shape::kMiss);

    image.get_Sprite()->setScale(0);
    EXPECT_EQ(image.HitTest({75, 150}), Shape::kMiss);
}

TEST_F(PictureShapeTest, LatePicturesAndMissingFilesDoNoHarm) {
    engine::textures().load("t/run.png");
    auto& image = add<ImageShape>();
    image.set_SpriteFile("t/idle.png");
    image.set_SpriteFile("t/run.png");
    auto& removed = add<ImageShape>();
    removed.set_SpriteFile("t/cut.tpxml");
    roles().RemoveShape(&removed);
    loadPictures();
    EXPECT_EQ(shown(image.get_Sprite()), "t/run.png");
    EXPECT_EQ(roles().get_Node()->getChildCount(), 1);

    writeContent("t/bare.tpxml", "<t File='run.png'/>");
    for (const char* file : {"t/none.png", "t/none.pic", "t/none.tpxml", "t/bare.tpxml"}) {
        image.set_SpriteFile(file);
        image.set_ConstantScale(2);
        loadPictures();
        EXPECT_EQ(shown(image.get_Sprite()), "") << file;
        EXPECT_EQ(scaleOf(image.get_Sprite()), Point(2, 2)) << file;
    }
}

TEST_F(PictureShapeTest, AnAnimationLoopsAndKeepsItsScaleWhateverTheSizeOfItsFrame) {
    writeContent(
        "t/grow.tpxml",
        "<t File='idle.png'><RelativeParams Box='400;0' HeightLight='TRUE'><f Size='.25;1' Duraion='100'/>"
        "<!-- larger --><f Locate='.25;0' Size='.5;1' Duraion='150'/></RelativeParams></t>");
    auto& image = add<ImageShape>("Flags='1' m_strFile='t/grow.tpxml'");
    EXPECT_EQ(image.get_Duration(), 250);
    EXPECT_EQ(image.get_Sprite()->getBlend(), engine::Blend::additive);
    EXPECT_EQ(image.get_BoundBox().width, 100);
    play(0.15f);
    EXPECT_EQ(image.get_BoundBox().width, 200);
    image.set_ConstantScale(3);
    EXPECT_EQ(scaleOf(image.get_Sprite()), Point(6, 6));
    play(0.15f);
    EXPECT_EQ(frameOf(image.get_Sprite()), 0);
}

TEST_F(PictureShapeTest, AShapeMovesToAnotherLayerAndGoesOnPlaying) {
    auto& image = add<ImageShape>("Flags='1' m_strFile='t/idle.tpxml'");
    Layer& plants = *map->get_Layer(Layer_Plants);
    plants.set_Scale(3);
    image.SetOwner(nullptr);
    EXPECT_EQ(image.owner, &roles());
    image.SetOwner(&plants);
    EXPECT_TRUE(roles().get_Shapes().empty());
    EXPECT_EQ(roles().get_Node()->getChildCount(), 0);
    ASSERT_EQ(plants.get_Shapes().size(), 1u);
    EXPECT_EQ(image.get_Sprite()->getParent(), plants.get_Node());
    EXPECT_EQ(scaleOf(image.get_Sprite()), Point(6, 6));
    play(0.25f);
    EXPECT_EQ(frameOf(image.get_Sprite()), 2);
}

// ---- frame animations

TEST_F(PictureShapeTest, FramesAreChosenEvenlyOrByTheirOwnTimes) {
    writeContent("t/own.tpxml",
                 "<t File='idle.png'><RelativeParams><f Duraion='100'/><f Locate='.25;0' Duraion='100'/>"
                 "<f Locate='.5;0' Duraion='50'/></RelativeParams></t>");
    const struct {
        const char* file;
        float t;
        int frame;
    } cases[] = {{"own", 0.4f, 0},   {"own", 0.41f, 1}, {"own", 0.8f, 1}, {"own", 0.81f, 2}, {"own", 1, 2},
                 {"idle", 0.24f, 0}, {"idle", 0.5f, 2}, {"idle", 1, 3},   {"idle", -0.3f, 0}};
    for (const auto& [file, t, expected] : cases) {
        engine::Sprite* sprite = addSprite();
        auto* animation = TpxmlAnimate::CreateWithFile(XString("t/") + file + ".tpxml");
        sprite->runAction(animation->copy())->update(t);
        EXPECT_EQ(frameOf(sprite), expected) << file << ' ' << t;
        EXPECT_TRUE(std::isfinite(sprite->getAnchorPoint().x + sprite->getAnchorPoint().y));
    }
}

TEST_F(PictureShapeTest, ATrimmedFrameIsMeasuredInItsUntrimmedPicture) {
    XmlParse file;
    ASSERT_TRUE(file.Parse(
        "<t><RelativeParams Footstep='.5;.9' Headtop='.5;.6' Hitpoint='.6;.75' Box='400;0' Scale='.25' "
        "Duration='300'><f Locate='.25;.25' Size='.5;.5' OpacityOffset='.25;.5'/></RelativeParams></t>"));
    auto* animation = engine::make<TpxmlAnimate>();
    EXPECT_FALSE(animation->InitFromXml(file, nullptr, 0));
    ASSERT_TRUE(animation->InitFromXml(file, engine::textures().load("t/idle.png"), 500));
    EXPECT_FLOAT_EQ(animation->getDuration(), 0.5f);
    EXPECT_EQ(animation->get_Scale(), 0.5f);
    const auto& only = animation->get_Frames().at(0);
    EXPECT_EQ(only.area, Rect(50, 25, 100, 50));
    EXPECT_POINT(only.anchor, 0.5, 0.2);
    EXPECT_POINT(only.head, 50, 40);
    EXPECT_POINT(only.hit, 70, 25);
}

TEST_F(PictureShapeTest, WordsStandStillOverTrimmedFrames) {
    writeContent("t/title.tpxml",
                 "<t File='idle.png'><RelativeParams Footstep='.5;.9' Box='200;0' Duration='200'>"
                 "<f Size='.5;1'/><f Size='.25;.5' OpacityOffset='.25;.5'/></RelativeParams>"
                 "<Words Text='侠客' Size='20' Width='90' Height='30'/></t>");
    engine::Sprite* sprite = addSprite();
    auto* animation = TpxmlAnimate::CreateWithFile("t/title.tpxml", sprite, 0, 0);
    for (float t : {0.0f, 0.6f}) {
        animation->update(t);
        const engine::Node* words = sprite->getChildren()->at(0);
        EXPECT_POINT(words->getPosition() - sprite->getAnchorInPoints(), 0, 30);
    }
}

TEST_F(PictureShapeTest, AnAnimationPlaysOnASpriteForSomePassesOrSomeTime) {
    EXPECT_FALSE(TpxmlAnimate::CreateWithFile("t/idle.png"));
    EXPECT_FALSE(TpxmlAnimate::CreateWithFile("t/none.tpxml", addSprite(), 0, 0));
    writeContent("t/still.tpxml", "<t File='idle.png'><RelativeParams><f Size='1;1'/></RelativeParams></t>");
    const struct {
        const char* file;
        unsigned ms, repeat;
        double seconds;
    } cases[] = {{"t/idle.tpxml", 1000, 0, 1.2},
                 {"t/idle.tpxml", 1000, 2, 0.8},
                 {"t/idle.tpxml", 0, 0, 3},
                 {"t/still.tpxml", 1000, 0, 0}};
    for (const auto& [file, ms, repeat, seconds] : cases) {
        engine::Sprite* sprite = addSprite();
        const engine::Held animation = TpxmlAnimate::CreateWithFile(file, sprite, ms, repeat);
        EXPECT_EQ(shown(sprite), "t/idle.png");
        frame(0);
        int frames = 0;
        for (; frames < 60 && animation->getTarget(); ++frames)
            frame(0.05f);
        EXPECT_NEAR(frames * 0.05, seconds, 0.06) << ms << ' ' << repeat;
    }

    engine::Sprite* sprite = addSprite();
    TpxmlAnimate::CreateWithFile("t/idle.tpxml", sprite, 0, 1)->stopAtFrame(1);
    play(1);
    EXPECT_EQ(frameOf(sprite), 1);
    EXPECT_EQ(scaleOf(sprite), Point(2, 2));
}

// ---- particles

TEST_F(PictureShapeTest, ParticlesComeWithTheirPictureAndAreHitByTheirBox) {
    EXPECT_EQ(ParticleShape::ParseParticleTextureFile("t/sparks.prt"), "t/sparks.png");
    auto& early = add<ParticleShape>();
    early.set_ParticleSysFile("t/sparks.prt", true);
    EXPECT_EQ(early.get_Duration(), -1);
    loadPictures();
    EXPECT_EQ(early.get_Duration(), 0.5f);
    EXPECT_EQ(early.HitTest({15, 0}), Shape::kHit);
    EXPECT_EQ(early.HitTest({17, 0}), Shape::kMiss);

    roles().set_Scale(2);
    writeParticles("smoke", "<key>size</key><real>64</real>");
    auto& smoke = add<ParticleShape>("Flags='1' Location='5;6' Scale='.25' m_strFile='t/smoke.prt'");
    EXPECT_EQ(scaleOf(smoke.get_ParticleSystem()), Point(0.5f, 0.5f));
    EXPECT_EQ(smoke.get_BoundBox(), Rect(0, 0, 32, 32));
    roles().onExit();
    EXPECT_EQ(roles().get_Node()->getChildCount(), 0);
    roles().onEnter();
    play(0.2f);
    EXPECT_GT(smoke.get_ParticleSystem()->getParticleCount(), 0);
    EXPECT_EQ(smoke.get_ParticleSystem()->getPosition(), Point(5, 6));

    writeParticles("vast", "", 2049);
    for (const char* file : {"t/vast.prt", "t/none.prt"})
        EXPECT_FALSE(add<ParticleShape>(std::string("m_strFile='") + file + "'").get_ParticleSystem())
            << file;
}

TEST_F(PictureShapeTest, ABoxOutlinesTheParticles) {
    auto backend = std::make_unique<engine::RecordingBackend>();
    const auto& quads = backend->quads;
    engine::renderer().setBackend(std::move(backend));
    EXPECT_FALSE(ParticleBox::create(nullptr));
    ParticleBox* box = ParticleBox::create(&add<ParticleShape>("Scale='1' m_strFile='t/sparks.prt'"));
    box->setPosition({100, 100});
    roles().get_Node()->addChild(box);
    frame();
    ASSERT_EQ(quads.size(), 6u);
    EXPECT_EQ(quads[1].bounds(), Rect(130, 98, 4, 36));  // the right side, with its corners
    EXPECT_EQ(quads[5].bounds(), Rect(94, 99.5f, 12, 1));
}

// ---- effects

TEST_F(PictureShapeTest, AnEffectGoesWhenItHasPlayedAndThenCallsBack) {
    engine::Node* node = roles().get_Node();
    const struct {
        const char* file;
        int frames;
        float scale;  // 0: nothing to see
    } cases[] = {{"t/idle.tpxml", 36, 6}, {"t/sparks.prt", 50, 3}, {"t/run.png", 1, 3}, {"t/none.prt", 1, 0}};
    for (const auto& [file, frames, scale] : cases) {
        SCOPED_TRACE(file);
        engine::textures().load("t/run.png");
        int left = -1;
        auto* callback = CallInvokeAction::create(new Tovic::AsynchDelegate<void()>(
            Tovic::Delegate<void()>([&] { left = node->getChildCount(); })));
        ShapeFunction::AddDelayRemoveShapeEx(node, file, {20, 100}, 10, 3, true, callback);
        loadPictures();
        ASSERT_EQ(node->getChildCount(), scale != 0);
        for (engine::Node* effect : *node->getChildren()) {
            EXPECT_EQ(effect->getZ(), 1048486);
            EXPECT_EQ(effect->getPosition(), Point(20, 100));
            EXPECT_EQ(scaleOf(effect), Point(-scale, scale));
        }
        play(float(frames - 1) / 100);
        EXPECT_EQ(left, -1);
        frame(0.011f);
        EXPECT_EQ(left, 0);
    }
    // One that the end of the game cuts short must not stay alive.
    ShapeFunction::AddDelayRemoveShape(node, "t/cut.tpxml", {}, 0, 1, false);
}

}  // namespace
