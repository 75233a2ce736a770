// Figures: their acts, looks and elements, and the actions that move them and the view.
#include <SDL_mixer.h>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/map/camera_actions.h"
#include "Classes/map/effect_actions.h"
#include "Classes/map/figure_actions.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/monster_shape.h"
#include "Classes/map/node_actions.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/tpxml_animate.h"
#include "Classes/unit/qx_battleunit.h"
#include "engine/actions.h"
#include "engine/audio.h"
#include "engine/label.h"
#include "engine/scheduler.h"
#include "tests/map/shape_stage.h"

using namespace Tarnhold;
using engine::Point;

namespace {

// Puts figures on a small stage and checks what their sprites, shadows and names show after acts,
// changes of look and actions. A test adds a figure or a whole unit, asks for something, lets time
// pass with play or frame, and then reads the nodes. Pictures may be loaded later than they are
// asked for, so loadPictures marks the moment at which they have arrived. Files that a test
// replaces are written before the figure is added. The expected positions follow from the foot at
// (100, 300) and a hit point 80 above it.
struct FigureTest : ShapeStage {
    // At (100, 300), with a shadow and with all its pictures loaded.
    stl::shared_ptr<QXBattleUnit> addUnit() {
        // The unit is placed first, since PlaceUnit returns the shape whose acts are then
        // preloaded. After loadPictures a test can change acts without waiting.
        const auto unit = stl::shared_ptr<QXBattleUnit>::make();
        unit->unitId = 7;
        unit->role = REF(new RoleAttribute);
        unit->role->showName = "阿七";
        map->PlaceUnit(unit, "t/figure.act", {100, 300})->PreloadAllAction();
        loadPictures();
        return unit;
    }
    static std::string written(Shape& shape) {
        XmlNode element;
        // With 0 the shape writes itself into the element; the tests pass 1 where it is to read.
        // The attributes are joined in the order in which they were written, with a blank after
        // each, so the expected strings fix the order too and end with a blank.
        shape.SerializeXml(element, 0);
        std::string text;
        for (int i = 0; i < element.attribCount(); ++i)
            text += (element.attribName(i) + '=' + element.attribValue(i) + ' ').c_str();
        return text;
    }
};

// ---- acts

TEST_F(FigureTest, TheFormerActShowsUntilThePictureOfTheLastOneAskedForIsThere) {
    ActionShape& figure = addFigure();
    EXPECT_EQ(figure.get_IdleSize(), engine::Size(50, 100));
    EXPECT_NEAR(figure.get_FootHeight(), 10, 0.01);
    EXPECT_NEAR(figure.GetHitY(), 80, 0.01);

    // With true as the third argument the picture is loaded in the background, and the idle act
    // stays on view until then.
    EXPECT_TRUE(figure.set_ActName("砍", true, true, 0));
    EXPECT_EQ(shown(figure), "t/idle.png");
    // With false the picture is there at once. The cut was asked for earlier, so when the pictures
    // arrive it must not push the run aside.
    EXPECT_TRUE(figure.set_ActName(Act::Run, true, false, 0));
    loadPictures();
    EXPECT_EQ(shown(figure), "t/run.png");

    // A stride of 100 points at 450 a second: a pass takes 444 ms, not the file's 400. Asking again does not
    // begin it anew.
    play(0.42f);
    EXPECT_TRUE(figure.set_ActName(Act::Run, true, true, 0));
    // 420 ms into a pass of 444 the last picture of the strip is showing. A pass of 400 ms, or a
    // run begun anew by the second request, would show x = 0 here. At 450 ms the pass is over and
    // the strip is back at 0.
    EXPECT_EQ(figure.get_Sprite()->getTextureRect().x, 150);
    play(0.03f);
    EXPECT_EQ(figure.get_Sprite()->getTextureRect().x, 0);
}

TEST_F(FigureTest, ARefusedActChangesNothing) {
    // Both files are spoilt before the figure is added: the picture can't be decoded, and the
    // animation has no frames.
    writeContent("t/cut.png", "broken");
    writeContent("t/float.tpxml", "<t File='float.png'/>");
    ActionShape& figure = addFigure();
    // Looping and single acts are both tried, and after each refusal picture, name and looping
    // must be those of the idle act, so nothing may be changed before the new act is known to be
    // good.
    for (const char* name : {"", "无", "图", "巨", "砍", "浮空"}) {
        EXPECT_FALSE(figure.set_ActName(name, false, false, 0)) << name;
        EXPECT_FALSE(figure.set_ActName(name, true, false, 0)) << name;
        EXPECT_EQ(shown(figure), "t/idle.png") << name;
        EXPECT_TRUE(figure.get_ActName() == Act::Idle && figure.IsLooping()) << name;
    }
    EXPECT_FALSE(figure.set_ActName("砍", 0, 1));
    // A missing file must not cost the figure the acts it has: the run still works afterwards.
    figure.set_SpriteFile("t/none.act", false);
    EXPECT_TRUE(figure.set_ActName(Act::Run, true, false, 0));
}

TEST_F(FigureTest, ABlowIsNotInterruptedByAHitAndEndsIdleAsItBegan) {
    ActionShape& figure = addFigure();
    figure.SetFlip(true);
    ASSERT_TRUE(figure.set_ActName("砍", false, false, 0));
    // The blow lasts 400 ms, so it is still going here, and a hit is refused. The next 30 ms carry
    // it past its end, after which the same request is granted.
    play(0.38f);
    figure.SetFlip(false);
    EXPECT_FALSE(figure.set_ActName(Act::Hit, true, false, 0));
    EXPECT_EQ(shown(figure), "t/cut.png");
    play(0.03f);
    EXPECT_EQ(shown(figure), "t/idle.png");
    // The figure was turned back in the middle of the blow, yet ends mirrored as it was at the
    // start. The acts started with a time or a count keep a turn made meanwhile instead.
    EXPECT_EQ(figure.get_Sprite()->getScaleX(), -2);
    EXPECT_TRUE(figure.set_ActName(Act::Hit, true, false, 0));
}

TEST_F(FigureTest, ABlowWhosePictureComesTooLateIsLeftOut) {
    ActionShape& figure = addFigure();
    engine::Texture* texture = engine::textures().load("t/run.png");
    figure.set_ActName("砍", false, true, 0);
    const int64_t now = engine::clockMilliseconds();
    // The callback gets the run picture under the name of the cut, so shown() tells whether it was
    // accepted. It comes 5000 ms after the request, when a blow of 400 ms is long over.
    figure.OnAsynchLoadFinished_ActionShape(texture, "t/cut.png", now - 5000, "砍", 0);
    EXPECT_EQ(shown(figure), "t/idle.png");
    // Just as late, but now the act has 60000 ms to run, so most of it is still to be seen.
    figure.OnAsynchLoadFinished_ActionShape(texture, "t/cut.png", now - 5000, "砍", 60000);
    EXPECT_EQ(shown(figure), "t/run.png");
}

TEST_F(FigureTest, ABlowThatStatesNoLengthShowsOnlyWhenItsPictureIsAtHand) {
    writeContent("t/cut.tpxml",
                 "<t File='cut.png'><RelativeParams><f Size='1;1' Duraion='300'/></RelativeParams></t>");
    ActionShape& figure = addFigure();
    engine::Texture* texture = engine::textures().load("t/run.png");
    engine::advanceClock(0);
    figure.set_ActName("砍", false, true, 0);
    const int64_t now = engine::clockMilliseconds();
    // With no length to measure against, 16 ms of waiting is already too long, while 1 ms still
    // counts as at hand.
    figure.OnAsynchLoadFinished_ActionShape(texture, "t/cut.png", now - 16, "砍", 0);
    EXPECT_EQ(shown(figure), "t/idle.png");
    figure.OnAsynchLoadFinished_ActionShape(texture, "t/cut.png", now - 1, "砍", 0);
    EXPECT_EQ(shown(figure), "t/run.png");
}

TEST_F(FigureTest, CountedAndTimedActsEndInALoopingIdleAct) {
    ActionShape& figure = addFigure();
    const struct {
        const char* act;
        int ms, repeat;
        // A time given in ms decides by itself. Otherwise the act runs as often as told, 3 x 0.4 s
        // = 1.2 s, and a count of 0 means once.
        float seconds;
    } cases[] = {{"砍", 0, 3, 1.2f}, {"砍", 1500, 0, 1.5f}, {"砍", 0, 0, 0.4f}, {Act::Idle, 0, 1, 0.4f}};
    for (const auto& [act, ms, repeat, seconds] : cases) {
        SCOPED_TRACE(seconds);
        // Held so that the animation can still be asked for its target after it has ended and the
        // figure has let go of it.
        const engine::Held animation = figure.set_ActName(act, ms, repeat);
        figure.SetFlip(!figure.IsFlipped());
        const bool flipped = figure.IsFlipped();
        play(seconds - 0.02f);
        EXPECT_TRUE(animation->getTarget());
        // This ends 0.15 s after the act does. The idle act shows a picture for 100 ms, so it must
        // be at its second one, x = 50, which proves that it runs on.
        play(0.17f);
        EXPECT_FALSE(animation->getTarget());
        EXPECT_EQ(shown(figure), "t/idle.png");
        EXPECT_EQ(figure.get_Sprite()->getTextureRect().x, 50);
        EXPECT_EQ(figure.IsFlipped(), flipped);
    }
}

TEST_F(FigureTest, AFigureThatGoesLeavesNothingBehind) {
    REF<ActionShape> figure(new ActionShape);
    figure->owner = &roles();
    figure->set_SpriteFile("t/figure.act", false);
    // Two calls must leave one shadow: the two children are the sprite and the shadow.
    figure->SetShadow(0);
    figure->SetShadow(-1);
    EXPECT_EQ(roles().get_Node()->getChildCount(), 2);
    figure->RunShapeAction(MoveUnitAction::create(1, {9, 9}, figure.get(), false, 0));
    figure->set_ActName(Act::Run, true, true, 0);
    // The figure goes while a move is under way and a picture is still expected. Neither may touch
    // it afterwards or put a node back on the layer.
    figure = nullptr;
    loadPictures();
    play(0.1f);
    EXPECT_EQ(roles().get_Node()->getChildCount(), 0);
}

// ---- looks

TEST_F(FigureTest, NameAndEffectsFollowTheFigureButNotItsSizeOrFacing) {
    const auto unit = addUnit();
    ActionShape& figure = *unit->GetActionShape();
    unit->ShowNameLabel();
    ImageShape* mark = unit->AddEffect("mark", "t/sparks.png", EffectPlace::Hit, 0);
    ASSERT_TRUE(mark && unit->get_NameRoot());
    loadPictures();
    figure.set_Scale(1.5f);
    // The same direction twice must not turn the figure back.
    figure.SetFaceLeftOrRight(true);
    figure.SetFaceLeftOrRight(true);
    play(0.1f);
    EXPECT_EQ(figure.get_Sprite()->getScaleX(), -3);
    // At scale 1 the name stands 160 above the foot, at 1.5 it is 240, so the point 10 further up
    // is at 300 + 240 + 10 = 550. The 10 points to the right stay 10 to the right: the name itself
    // is neither enlarged nor mirrored.
    EXPECT_POINT(unit->get_NameRoot()->toWorld({10, 10}), 110, 550);
    // The hit point rises with the scale, too: 300 + 80 x 1.5 = 420.
    EXPECT_POINT(mark->get_Sprite()->toWorld({5, 4}), 98.5, 420);
    // The shadow takes the scale twice, 1.5 x 1.5.
    EXPECT_EQ(figure.get_Shadow()->getScaleX(), 2.25f);

    figure.set_Visible(false);
    EXPECT_FALSE(figure.get_Sprite()->isVisible() || figure.get_Shadow()->isVisible() ||
                 unit->get_NameRoot()->isVisible());
}

TEST_F(FigureTest, AFigureComesBackAsItLeft) {
    writeAnimation("run", 200, "HeightLight='1'");
    writeContent("t/other.act", "<l><a Name='待机' File='t/cut.tpxml'/></l>");
    const auto unit = addUnit();
    ActionShape& figure = *unit->GetActionShape();
    figure.set_ActName(Act::Run, true, true, 0);
    figure.SetFlip(true);
    figure.SetGray(true);
    // Leaving takes the nodes away, but act, facing and greyness stay with the figure, and its
    // return builds the nodes from them. An act asked for in between is refused, so the run is
    // what comes back.
    roles().onExit();
    EXPECT_EQ(roles().get_Node()->getChildCount(), 0);
    EXPECT_FALSE(figure.set_ActName(Act::Idle, true, true, 0));
    roles().onEnter();
    EXPECT_EQ(shown(figure), "t/run.png");
    EXPECT_EQ(figure.get_Sprite()->getScaleX(), -2);
    EXPECT_EQ(figure.get_Sprite()->getUsedShader(), engine::Shader::grey);
    EXPECT_POINT(unit->get_NameRoot()->toWorld({10, 0}), 110, 460);

    figure.SetBlendLighten();
    // On a grey figure the colour holds the weights of the grey formula, 0.299, 0.587 and 0.114 of
    // 255, instead of a tint.
    EXPECT_EQ(figure.get_Sprite()->getColor(), engine::Rgb(76, 150, 29));
    figure.SetGray(false);
    figure.SetBlendLighten();
    EXPECT_EQ(figure.get_Sprite()->getColor(), engine::Rgb(66, 255, 255));
    figure.SetBlendDefault();
    EXPECT_EQ(figure.get_Sprite()->getColor(), engine::Rgb());

    roles().onExit();
    roles().onEnter();
    // The blend belongs to the act: the run was written with HeightLight and is additive after the
    // return as well, and the idle act without it goes back to normal.
    EXPECT_EQ(figure.get_Sprite()->getBlend(), engine::Blend::additive);
    figure.set_ActName(Act::Idle, true, true, 0);
    EXPECT_EQ(figure.get_Sprite()->getBlend(), engine::Blend::normal);

    figure.SetBlendLighten();
    // The new file has a different animation for the idle act, so a new picture is shown, and the
    // highlight must be carried over to it.
    figure.set_SpriteFile("t/other.act", false);
    EXPECT_EQ(figure.get_Sprite()->getColor(), engine::Rgb(66, 255, 255)) << "in other clothes, too";
}

TEST_F(FigureTest, WhoLeavesInTheMiddleOfABlowComesBackIdle) {
    ActionShape& figure = addFigure();
    for (bool counted : {false, true}) {
        // The two overloads return different types, and the casts to void let them share one
        // conditional.
        counted ? void(figure.set_ActName("砍", 0, 3)) : void(figure.set_ActName("砍", false, false, 0));
        play(0.1f);
        roles().onExit();
        roles().onEnter();
        // A blow cut short is not taken up again. Either way of starting it must lead to the
        // looping idle act, or the figure would stand without an act that ends.
        loadPictures();
        EXPECT_EQ(shown(figure), "t/idle.png");
        EXPECT_TRUE(figure.get_ActName() == Act::Idle && figure.IsLooping());
    }
}

TEST_F(FigureTest, TheHaloLiesOnTheShadowUnlessTheFlagsForbidOne) {
    ActionShape& figure = addFigure();
    // Given the map, the shadow lies on the ground layer instead of beside the figure. Its z sinks
    // as y grows, so at y = 300 it is 300 below the base value.
    figure.SetShadow(map.get());
    figure.SetHalo("t/cut.tpxml");
    loadPictures();
    play(0.15f);
    EXPECT_EQ(figure.get_Shadow()->getParent(), map->get_Layer(Layer_Ground)->get_Node());
    EXPECT_EQ(figure.get_Shadow()->getZ(), 2097152 - 300);
    ASSERT_EQ(figure.get_Shadow()->getChildCount(), 1);
    auto* halo = static_cast<engine::Sprite*>(figure.get_Shadow()->getChildren()->front().get());
    // The anchor of the halo must fall on the figure's foot, wherever its parent, the shadow, has
    // its origin.
    EXPECT_POINT(halo->toWorld(halo->getAnchorInPoints()), 100, 300);
    EXPECT_EQ(halo->getTextureRect().x, 50);
    EXPECT_EQ(figure.HitTest({100, 350}), Shape::kHit);

    // The flags are set before the copy is made, so the copy carries them from its start. It then
    // refuses a shadow in both forms, and the halo, which hangs on the shadow, has nothing to lie
    // on.
    figure.Flags |= Shape::kNoHitTest | Shape::kNoShadow;
    const REF<Shape> copy = figure.Clone();
    auto& ghost = static_cast<ActionShape&>(*copy);
    ghost.SetShadow(map.get());
    ghost.SetShadow(0);
    ghost.SetHalo("t/cut.tpxml");
    EXPECT_EQ(shown(ghost), "t/idle.png");
    EXPECT_FALSE(ghost.get_Shadow());
    EXPECT_EQ(ghost.HitTest({100, 350}), Shape::kMiss);
}

TEST_F(FigureTest, AFigureTakesItsActAndItsNameToAnotherLayer) {
    const auto unit = addUnit();
    ActionShape& figure = *unit->GetActionShape();
    figure.set_ActName(Act::Run, true, true, 0);
    figure.SetFlip(true);
    Layer& plants = *map->get_Layer(Layer_Plants);
    plants.set_Scale(3);
    // The sprite moves to the new layer with its name as a child, and nothing stays on the old
    // one. The mirrored scale of 2 is multiplied by the layer's 3, giving -6, and the run goes on
    // there.
    figure.SetOwner(&plants);
    EXPECT_TRUE(roles().get_Shapes().empty());
    EXPECT_EQ(roles().get_Node()->getChildCount(), 0);
    EXPECT_EQ(plants.get_Node()->getChildCount(), 1);
    EXPECT_EQ(figure.get_Sprite()->getScaleX(), -6);
    EXPECT_EQ(unit->get_NameRoot()->getParent(), figure.get_Sprite());
    play(0.15f);
    EXPECT_EQ(shown(figure), "t/run.png");
    EXPECT_EQ(figure.get_Sprite()->getTextureRect().x, 50);
}

TEST_F(FigureTest, AFigureFadesOutWithAllThatItsUnitShows) {
    const auto unit = addUnit();
    ActionShape& figure = *unit->GetActionShape();
    unit->ShowNameLabel();
    // Held because the fading takes this sprite off the stage, and the test still has to ask it
    // for its parent.
    const engine::Held mark = unit->AddEffect("mark", "t/sparks.png", EffectPlace::Hit, 0)->get_Sprite();
    figure.RunShapeAction(ActionShapeFadeOutAction::create(&figure));
    play(0.1f);
    EXPECT_EQ(figure.get_Sprite()->getOpacity(), 0);
    EXPECT_FALSE(figure.get_Shadow()->isVisible() || unit->get_NameRoot()->isVisible() || mark->getParent());
}

// ---- elements

TEST_F(FigureTest, ElementsAreReadAndWrittenBack) {
    // A scale as good as zero would make the figure vanish, so it is taken as 1 and written back
    // as such.
    auto& figure = add<ActionShape>("Flags='1' m_strFile='t/figure.act' ActName='跑' Scale='0.000001'");
    EXPECT_EQ(shown(figure), "t/run.png");
    EXPECT_EQ(written(figure), "Flags=1 m_strFile=t/figure.act ActName=跑 Scale=1.0 ");

    const std::string guid = "00000003-0000-0000-0000-000000000001";
    // Flip shows as a negative scale and is written back as True, whatever form it was read in. Of
    // the three rules two are kept.
    auto& elder = add<PopulaceShape>("Flags='1' Populace='" + guid + "' BID='5' Flip='1' ZBias='-2'",
                                     "<rule Show='1'/><rule Classify='1'/><rule Classify='4' Battle='3'/>");
    EXPECT_EQ(shown(elder), "role/elder/idle.png");
    EXPECT_LT(elder.get_Sprite()->getScaleX(), 0);
    EXPECT_EQ(elder.rules.size(), 2u);
    EXPECT_EQ(written(elder), "Flags=1 ZBias=-2 Scale=1.0 Populace=" + guid + " BID=5 Flip=True ");

    EXPECT_EQ(written(add<MonsterShape>("")), "Scale=1.0 ");
    // A monster is mirrored by default, so only the exception is written. Facing is known even
    // without a sprite.
    auto& turned = add<MonsterShape>("Fp='false'");
    EXPECT_TRUE(!turned.IsFlipped() && turned.IsFaceLeft() && !turned.get_Sprite());
    EXPECT_EQ(written(turned), "Scale=1.0 Fp=False ");

    XmlParse leftOut;
    leftOut.Parse("<Shape Flags='257'/>");
    // An element with these flags is refused on reading, and the caller learns it from the result.
    EXPECT_FALSE(add<PopulaceShape>().SerializeXml(leftOut, 1));
    EXPECT_FALSE(add<MonsterShape>().SerializeXml(leftOut, 1));
}

TEST_F(FigureTest, MonstersOfOneSetOfPicturesHaveTheirOwnColoursAndAllActsOfAFight) {
    int shifted = 0;
    // Goes up from 1 and ends at the first ID without a record, so the IDs must follow one another
    // without a gap for the whole table to be tested.
    for (unsigned id = 1; const auto* record = theAtt.table<BattleNpcAttribute>().find(id); ++id) {
        SCOPED_TRACE(record->action.c_str());
        auto& monster = add<MonsterShape>();
        monster.set_idMonster(record->Guid);
        loadPictures();
        const engine::Texture* texture = monster.get_Sprite()->getTexture();
        ASSERT_TRUE(texture);
        EXPECT_LT(monster.get_Sprite()->getScaleX(), 0);
        // Loading the file again yields the shared texture. A monster with a hue must have one of
        // its own, or recolouring it would recolour the others, and one without a hue must use the
        // shared one.
        EXPECT_EQ(texture != engine::textures().load(texture->getFile()), record->hue != 0);
        shifted += record->hue != 0;
        // A wrong shift is put in on purpose, and the update must bring back the hue of the
        // record.
        monster.colourShift = {1, 2, 3};
        roles().UpdateShapeColor();
        EXPECT_EQ(monster.colourShift.hue, record->hue);
        for (const char* act : {Act::Run, Act::BattleIdle, Act::Hit, Act::Float, Act::Die, "攻击1"})
            EXPECT_TRUE(monster.set_ActName(act, true, false, 0)) << act;
    }
    // Without a single hue in the table the comparison above would prove nothing.
    EXPECT_GT(shifted, 0);
}

// ---- actions

TEST_F(FigureTest, AMoveKeepsTheShadowOnTheGroundAndTheCameraOnTheFigure) {
    const auto unit = addUnit();
    ActionShape& figure = *unit->GetActionShape();
    map->set_Camera(REF(new Camera(map.get())).get());
    figure.RunShapeAction(MoveUnitAction::create(1, {300, 500}, &figure, true, 300));
    play(0.5f);
    // Halfway from (100, 300) to (300, 500). The shadow stays at y = 300, the last argument, while
    // the figure is 100 above it, and the camera looks at the hit point, 400 + 80.
    EXPECT_POINT(figure.get_Location(), 200, 400);
    EXPECT_NEAR(figure.get_Shadow()->getPosition().y, 300, 1);
    EXPECT_POINT(map->get_Camera()->point, 200, 480);
    play(0.5f);

    figure.RunShapeAction(SetActionShapeFaceAction::create(&figure, true));
    frame();
    // This move goes left, so the figure keeps facing left from the first moment to the last. A
    // ground height of 0.0005 counts as none, and the shadow goes along with the figure.
    figure.RunShapeAction(MoveUnitActionAutoChangeFace::create(0.1f, {200, 400}, &figure, false, 0.0005f));
    for (float seconds : {0.0f, 0.1f}) {
        play(seconds);
        EXPECT_TRUE(figure.IsFaceLeft());
    }
    EXPECT_POINT(figure.get_Shadow()->getPosition(), 200, 400);
    // The fourth argument was false, so the camera still looks where the first move ended, at
    // (300, 500 + 80).
    EXPECT_POINT(map->get_Camera()->point, 300, 580);
    // The way leads straight down, with nothing to the left in it, and the figure turns to the
    // right.
    figure.RunShapeAction(MoveUnitActionAutoChangeFace::create(0.1f, {200, 191}, &figure, false, 0));
    play(0.1f);
    EXPECT_FALSE(figure.IsFaceLeft());

    // The points are relative to the start, (200, 191). At the middle the weights are 3/8, 3/8 and
    // 1/8, so x gains 30 + 10 = 40 and y gains 30 + 30 = 60.
    figure.RunShapeAction(BezierUnitAction::create(1, {{0, 80}, {80, 80}, {80, 0}}, &figure, false, 0));
    play(0.5f);
    EXPECT_POINT(figure.get_Location(), 240, 251);
    figure.RunShapeAction(MoveBuddyAction::create(1, {0, 191}, &figure));
    play(1);
    EXPECT_FLOAT_EQ(figure.get_Scale(), 0.95f);
}

TEST_F(FigureTest, TheBeatenFlyBackwardsInAnArc) {
    const auto unit = addUnit();
    ActionShape& figure = *unit->GetActionShape();
    for (const float way : {-250.0f, 250.0f}) {
        figure.set_Location({100, 300});
        figure.set_ActName(Act::Idle, true, false, 0);
        // A figure facing left flies to the right and the other way round, so the way has the
        // opposite sign of the facing.
        figure.SetFaceLeftOrRight(way > 0);
        figure.RunShapeAction(UnitDeadAction::create(0.5f, unit));
        play(0.25f);
        // After half the time he has gone 125 points, half of the 250, and is at the top of the
        // arc, 200 up. He lands at the height he left.
        EXPECT_POINT(figure.get_Location(), 100 + way / 2, 500);
        EXPECT_EQ(shown(figure), "t/float.png");
        play(0.25f);
        EXPECT_POINT(unit->get_Location(), 100 + way, 300);
    }
    // Off the stage there is nothing to move, and create returns null, as it does for an empty
    // unit.
    figure.onExit();
    EXPECT_FALSE(UnitDeadAction::create(0.5f, unit));
    EXPECT_FALSE(UnitDeadAction::create(0.5f, {}));
}

TEST_F(FigureTest, AShakeSwingsBothWaysAndAlwaysEndsAtRest) {
    engine::Node* node = roles().get_Node();
    node->runAction(SceneShakeAction::create(1, node, map.get(), 8, SceneShakeAction::kLeft, 3));
    std::vector<float> swings;
    for (int i = 0; i < 60; ++i) {
        frame(1 / 60.0f);
        // Keeps a value only when it differs from the one before, so the list shows the order of
        // the swings and not their length in frames.
        if (swings.empty() || swings.back() != map->get_Shake().x) swings.push_back(map->get_Shake().x);
    }
    // Three rounds of left, middle, right, middle, as the last argument asks for. kLeft decides
    // the side of the first swing.
    EXPECT_EQ(swings, (std::vector<float>{-8, 0, 8, 0, -8, 0, 8, 0, -8, 0, 8, 0}));
    play(0.1f);
    EXPECT_EQ(map->get_Shake(), Point());

    // Two shakes run at once. The one without strength must not wipe out the other, and stopping
    // both must leave the map at rest.
    node->runAction(SceneShakeAction::create(1, node, map.get(), 0, SceneShakeAction::kRandom, 3));
    node->runAction(SceneShakeAction::create(1, node, map.get(), 8, SceneShakeAction::kUp, 3));
    frame();
    EXPECT_EQ(map->get_Shake(), Point(0, 8));
    node->stopAllActions();
    EXPECT_EQ(map->get_Shake(), Point());

    // The screen lets go of its map in the middle of one.
    node->runAction(SceneShakeAction::create(1, node, map.get(), 8, SceneShakeAction::kUp, 3));
    map = nullptr;
    play(0.2f);
}

TEST_F(FigureTest, TheViewIsSetShakenAndZoomed) {
    engine::Node* node = roles().get_Node();
    node->runAction(SetCameraAction::create(map.get(), {100, 200}));
    node->runAction(SetSceneShakeAction::create(map.get(), {3, 4}));
    frame();
    // The layer moves against the view: -(100 + 3) and -(200 + 4).
    EXPECT_POINT(node->getPosition(), -103, -204);

    node->runAction(ShakeCameraAction::create(map.get(), 0.2f));
    play(0.1f);
    EXPECT_TRUE(engine::Rect(99, 199, 47, 47).contains(map->get_Shake()));
    play(0.1f);
    // The shake of (3, 4) set before is not restored: a shake that has ended leaves zero.
    EXPECT_EQ(map->get_Shake(), Point());

    node->runAction(SetCameraChangeAction::create({640, 360}, {740, 400}, 1, 3, 1, map.get()));
    play(0.5f);
    // Halfway in time the scale is midway between 1 and 3. The offset equals the distance between
    // the two points, 740 - 640 and 400 - 360.
    EXPECT_NEAR(map->get_Layer(Layer_Sky)->get_Node()->getScaleX(), 2, 0.001);
    EXPECT_POINT(map->get_Offset(), 100, 40);
}

TEST_F(FigureTest, AnInjuredShakeTurnsWhenItHasGoneItsWay) {
    engine::Node* node = roles().get_Node();
    engine::Action* shake = node->runAction(InjuredShakeAction::create(0.5f, 10)->copy());
    // The action is driven by hand with the same progress each time, so the turns come from what
    // it remembers between calls and not from the progress.
    for (const float x : {-5.0f, 0.0f, -5.0f}) {
        shake->update(0.5f);
        EXPECT_EQ(node->getPosition().x, x);
    }
}

TEST_F(FigureTest, ASoundEndsWithItsActionHoweverThatEnds) {
    // The driver must be chosen before the audio is opened. With the dummy one the test needs no
    // sound hardware, and the variable is removed again so that later code is not bound to it.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    engine::audio().open(true);
    unsetenv("SDL_AUDIODRIVER");
    std::filesystem::copy(contentFolder / "sound", home / "download/sound");
    const XString sound = app().configDoc.FindFirstNode("Sound")->attribValue(0);
    engine::Node* node = roles().get_Node();
    for (const bool early : {false, true}) {
        node->runAction(PlaySoundAction::create(0.5f, sound));
        play(0.4f);
        // With -1 Mix_Playing counts the channels in use, so 1 and 0 show that the sound began and
        // that nothing is left playing, whether the action was stopped or ran out.
        EXPECT_EQ(Mix_Playing(-1), 1);
        early ? node->stopAllActions() : play(0.1f);
        EXPECT_EQ(Mix_Playing(-1), 0);
    }
    node->runAction(PlaySoundAction::create(9, sound));  // the game ends first
}

TEST_F(FigureTest, ActionsOnNodesFadeFlagAndRemove) {
    engine::Node* layer = roles().get_Node();
    engine::Sprite *sprite = engine::Sprite::create(), *gone = engine::Sprite::create();
    layer->addChild(sprite);
    layer->addChild(gone);
    // Reversed, the alpha runs from 255 down to 0 and is 127 halfway.
    sprite->runAction(ColorAlphaAction::create(1, 0, 255)->reverse());
    sprite->runAction(ColorTintAction::create(1, engine::Rgb{0, 100, 255}, engine::Rgb{255, 100, 0}));
    sprite->runAction(TouchFlagsAction::create(0xE0000E01)->reverse());
    layer->runAction(engine::Sequence::create(engine::Delay::create(1), ReMoveChildAction::create(gone),
                                              ReMoveChildAction::create(sprite)));
    // The first removal then meets a node that has no parent any more, and the sequence must still
    // go on to the second.
    gone->removeFromParent();
    play(0.5f);
    EXPECT_EQ(sprite->getOpacity(), 127);
    EXPECT_EQ(sprite->getColor(), engine::Rgb(127, 100, 127));
    EXPECT_EQ(sprite->getTouchFlags(), 0xE0000E01);
    play(0.5f);
    EXPECT_EQ(layer->getChildCount(), 0);
}

TEST_F(FigureTest, ANumberOfDamageGetsItsColourAndSize) {
    engine::TextLabel* label = engine::TextLabel::create("99");
    // The colour is one number with red, green and blue in its lower three bytes. The top byte,
    // 0xFF, does not enter the label's colour.
    DamageAction::SetColor(label, 0xFF102030, 41);
    EXPECT_EQ(label->getColor(), engine::Rgb(0x10, 0x20, 0x30));
    EXPECT_EQ(label->getStyle().size, 41);
}

TEST_F(FigureTest, EffectsAreStartedAndEndedByActions) {
    const auto unit = addUnit();
    ActionShape& figure = *unit->GetActionShape();
    Layer* plants = map->get_Layer(Layer_Plants);
    EXPECT_FALSE(CreateEffectAction::create(nullptr, "t/sparks.prt", plants, {}, false));
    figure.RunShapeAction(CreateEffectAction::create(&figure, "t/sparks.prt", plants, {1, 2}, false));
    // A file that isn't there must add nothing, so the two children counted below are the sparks
    // and the block.
    figure.RunShapeAction(CreateEffectAction::create(&figure, "t/none.tpxml", plants, {1, 2}, false));
    // The block action gets the path of a setting, not a file, so the setting has to exist before
    // the action is made.
    app().configDoc.AddAttribEx("Test/Block") = "t/cut.tpxml";
    figure.RunShapeAction(BlockAction::create(unit, true, "Test/Block"));
    loadPictures();
    frame();
    ASSERT_EQ(plants->get_Node()->getChildCount(), 2);
    // The block appears at the unit's hit point, 300 + 80, while the sparks stand at the point
    // they were given.
    EXPECT_POINT(plants->get_Node()->getChildren()->front()->getPosition(), 100, 380);
    EXPECT_POINT(plants->get_Node()->getChildren()->back()->getPosition(), 1, 2);

    // Held by the test, so the node outlives its removal and can be asked for its parent.
    const engine::Held effect = engine::Node::create();
    unit->AddBattleEffect(effect, false);
    ASSERT_TRUE(effect->getParent());
    figure.RunShapeAction(RemoveSkillEffectAction::create(effect, unit));
    frame();
    EXPECT_FALSE(effect->getParent());
}

}  // namespace
