// The steps of skills and entrances, played on a monster that stands on the map of a running battle.
#include <SDL_mixer.h>

#include <set>

#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/monster_show_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_skillspriteunit.h"
#include "Classes/rules/figure_flight.h"
#include "Classes/unit/qx_battlenpc.h"
#include "engine/audio.h"
#include "engine/label.h"
#include "tests/battle/lending_battle.h"
#include "tests/map/shape_stage.h"
#include "tests/rules/rule_test.h"

namespace Tarnhold {
namespace {

using engine::Point;

const std::string kAct = "0x7F85CCCE531E8E40", kEffect = "0x626D4741531E9006", kDash = "0xC56530EE531E9037",
                  kNumbers = "0x76365D1B531EB5CC", kKnock = "0x90351732531EB7A5",
                  kHops = "0x63BC05AF53327BAF", kForcedHops = "0x8481615D534F8893",
                  kFling = "0xF83405CD534FA217", kShake = "0x1E57B6FF531EB9F5", kSound = "0x1943B3FE53672ED5",
                  kFreeze = "0xF276649E5386E9BF";
const std::string kShowHide = "0x69E145EC53AB87A0", kShowEffect = "0xB38158FB539FB92A",
                  kShowMove = "0x6D3B1E37539FB94E", kShowPath = "0x9BA84C7753A01C93";
const std::string kSpark = "E='t/cut.tpxml' ";  // a pass takes 400 ms
constexpr int kPushRight = 0, kPushLeft = 1;

// The ground reaches from x = 320 to 960. The bandit stands at (640, 100) and looks to the right.
class Presentation : public ShapeStage {
protected:
    static constexpr float kGround = 100;
    // Where the figure is after so many seconds.
    struct Moment {
        float seconds;
        Point at;
    };

    void SetUp() override {
        ShapeStage::SetUp();
        std::vector<uint8_t> blocked;
        for (int row = 0; row < 24; ++row)
            blocked.insert(blocked.end(), {0xFF, 0x03, 0x00, 0xC0, 0xFF});
        writeContent(
            "t/field.xml",
            std::string("<Scene Size='1280;768'><Layer Index='5' Flags='1'/><Layer Index='4' Flags='1'>"
                        "<walktile Width='40' Height='24'>") +
                PropertyGridEditor::PropertyConvert<decltype(blocked)>::ToString(blocked).c_str() +
                "</walktile></Layer></Scene>");
        ASSERT_TRUE(map->LoadScene("t/field.xml"));
        ASSERT_TRUE(unit->Initialize(theAtt.table<BattleNpcAttribute>().find(1u)));
        unit->resetAtt();
        map->PlaceUnit(unit, unit->role->action, {});
        loadPictures();
        unit->battlePresenter.Init(&roles());
        stand(640);
    }
    void TearDown() override {
        unit = nullptr;
        ShapeStage::TearDown();
    }

    void beginBattle() {
        auto* battle = engine::make<LendingBattle>();
        battle->map = map;
        running<engine::Scene>()->addChild(battle);
    }
    void stand(float x, bool faceLeft = false, float above = 0) {
        figure().get_Sprite()->stopActionByTag(FigureFlight::kTag);
        unit->set_Location({x, kGround}, false, false);
        unit->hitStunned = true;
        figure().set_Location({x, kGround + above});
        figure().SetFaceLeftOrRight(faceLeft);
    }
    ActionShape& figure() const { return *unit->GetActionShape(); }
    bool flies() const { return figure().get_Sprite()->getActionByTag(FigureFlight::kTag); }

    static REF<SkillActionAtt> step(const std::string& id, const std::string& settings) {
        return ruleOf<SkillActionAtt>(id, settings);
    }
    void hit(const std::string& id, const std::string& settings, int flags) const {
        step(id, settings)->OnDamage(unit.get(), 0, 0, flags, 500, 200);
    }

    // The last moment is the end of the flight.
    void expectFlight(const std::vector<Moment>& moments) const {
        frame(0);
        float now = 0;
        for (const Moment& moment : moments) {
            frame(moment.seconds - std::exchange(now, moment.seconds));
            const Point at = figure().get_Location();
            EXPECT_LT((at - moment.at).length(), 0.1f) << now << " s: " << at.x << ", " << at.y;
        }
        frame(0.001f, 2);
        EXPECT_FALSE(flies());
    }

    // The nodes that the call puts under the parent.
    template <class T = engine::Sprite>
    static std::vector<engine::Weak<T>> addedTo(engine::Node* parent, auto&& call) {
        std::set<engine::Node*> before;
        for (engine::Node* child : *parent->getChildren())
            before.insert(child);
        call();
        std::vector<engine::Weak<T>> added;
        for (engine::Node* child : *parent->getChildren()) {
            if (!before.contains(child)) added.emplace_back(dynamic_cast<T*>(child));
        }
        return added;
    }
    engine::Weak<engine::Sprite> effectOf(auto&& call) const {
        return addedTo(roles().get_Node(), call).at(0);
    }

    stl::shared_ptr<QXBattleNpc> unit = QXBattleNpc::make();
};

// ---- moves

TEST_F(Presentation, TheCasterMovesAsFarAsTheGroundGoes) {
    const struct {
        const char* settings;
        float from;
        bool faceLeft;
        float above, standsAt;
        std::vector<Moment> flight;
    } cases[] = {
        {"MSecs='200' x='100' y='50'", 640, true, 0, 540, {{0.1f, {590, 125}}, {0.2f, {540, 150}}}},
        {"Move='1' MSecs='200' x='100' y='50'",
         640,
         false,
         20,
         740,
         {{0.1f, {690, 120}}, {0.2f, {740, 120}}}},
        {"Move='1' x='100'", 640, false, 0, 740, {{0, {740, 100}}}},
        {"Move='2' MSecs='300' x='64'", 360, false, 0, 328, {{0.075f, {344, 100}}, {0.15f, {328, 100}}}},
        {"Move='2' MSecs='300' x='64'", 920, true, 0, 952, {{0.075f, {936, 100}}, {0.15f, {952, 100}}}},
        {"Move='1' MSecs='300' x='-96'", 400, false, 0, 336, {{0.1f, {368, 100}}, {0.2f, {336, 100}}}},
        {"Move='1' MSecs='300' x='64'", 950, false, 0, 950, {{0, {950, 100}}}},
        {"Move='4' y='100'", 640, false, 0, 640, {{0, {640, 100}}}},
        {"Move='4' MSecs='400' x='40' y='200'",
         640,
         false,
         50,
         600,
         {{0.15f, {620, 225}}, {0.3f, {600, 300}}, {0.8f, {600, 200}}, {1.3f, {600, 100}}}},
        {"Move='4' MSecs='400' y='128'", 640, false, 300, 640, {{0.5f, {640, 164}}, {1, {640, 100}}}},
        {"Move='5' MSecs='300'",
         640,
         true,
         0,
         736,
         {{0.3f, {736, 260}}, {0.45f, {736, 180}}, {0.6f, {736, 100}}}},
        {"Move='5' MSecs='300'", 400, false, 0, 336, {{0.2f, {336, 260}}, {0.4f, {336, 100}}}},
        {"Move='5'", 640, false, 0, 544, {{0, {544, 100}}}},
        {"Move='6' MSecs='300' x='64'", 640, false, 0, 640, {{0, {640, 100}}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.settings);
        stand(c.from, c.faceLeft, c.above);
        step(kDash, c.settings)->OnCast(unit.get(), nullptr);
        EXPECT_POINT(unit->get_Location(), c.standsAt, kGround);
        expectFlight(c.flight);
    }
}

TEST_F(Presentation, AStunnedTargetIsKnockedAbout) {
    const std::string forced = "Times='2' UX='40' UY='100' USecs='100' DY='72' DSecs='200'";
    const std::string fling = "UX='64' UY='100' USecs='200' DX='96' DSecs='300'";
    const struct {
        std::string id, settings;
        float from, above;
        int flags;
        Point standsAt;
        std::vector<Moment> flight;
    } cases[] = {
        {kKnock,
         "Move='2' MSecs='300' x='64'",
         640,
         0,
         kPushLeft,
         {576, 100},
         {{0.15f, {608, 100}}, {0.3f, {576, 100}}}},
        {kKnock, "Move='2' x='64'", 640, 0, kPushRight | 6, {704, 100}, {{0, {704, 100}}}},
        {kKnock,
         "Move='2' MSecs='100' x='64'",
         640,
         128,
         kPushLeft,
         {576, 100},
         {{0.1f, {576, 228}}, {0.35f, {576, 164}}, {0.6f, {576, 100}}}},
        {kKnock, "MSecs='100' y='-80'", 640, 20, kPushLeft, {640, 100}, {{0.1f, {640, 100}}}},
        {kKnock,
         "Move='3' MSecs='200'",
         640,
         0,
         kPushLeft,
         {500, 200},
         {{0.1f, {570, 150}}, {0.2f, {500, 200}}}},
        {kHops,
         "Times='2' MSecs='100' Heigth='120' Interval='200'",
         640,
         0,
         0,
         {640, 100},
         {{0.1f, {640, 220}}, {0.3f, {640, 194.4f}}, {0.35f, {640, 207.2f}}, {0.401f, {640, 100}}}},
        {kHops,
         "Times='2' MSecs='100' Heigth='20' Interval='500'",
         640,
         64,
         0,
         {640, 100},
         {{0.6f, {640, 100}}, {0.7f, {640, 120}}, {0.825f, {640, 110}}, {0.95f, {640, 100}}}},
        {kForcedHops,
         forced,
         640,
         0,
         kPushLeft,
         {560, 100},
         {{0.1f, {600, 200}},
          {0.3f, {600, 128}},
          {0.4f, {560, 228}},
          {0.65f, {560, 164}},
          {0.9f, {560, 100}}}},
        {kForcedHops, forced, 900, 0, kPushRight, {948, 100}, {{0.1f, {940, 200}}, {0.9f, {948, 100}}}},
        {kForcedHops,
         "Times='2' UY='64' USecs='100' DY='500' DSecs='100'",
         640,
         0,
         0,
         {640, 100},
         {{0.2f, {640, 100}}, {0.3f, {640, 164}}, {0.55f, {640, 100}}}},
        {kFling,
         fling,
         640,
         0,
         kPushLeft,
         {480, 100},
         {{0.2f, {576, 200}}, {0.35f, {528, 150}}, {0.5f, {480, 100}}}},
        {kFling, fling, 850, 50, kPushRight, {946, 100}, {{0.1f, {914, 200}}, {0.4f, {946, 100}}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.settings);
        stand(c.from, true, c.above);
        unit->hitStunned = false;
        hit(c.id, c.settings, c.flags);
        EXPECT_FALSE(flies());
        EXPECT_TRUE(unit->IsFaceLeft() && unit->get_Location().x == c.from);

        unit->hitStunned = true;
        hit(c.id, c.settings, c.flags);
        EXPECT_POINT(unit->get_Location(), c.standsAt.x, c.standsAt.y);
        EXPECT_EQ(unit->IsFaceLeft(), c.id != kKnock || c.flags != kPushLeft);
        EXPECT_EQ(figure().get_ActName() == Act::Die, c.id == kFling);
        expectFlight(c.flight);
        EXPECT_STREQ(figure().get_ActName(), Act::Idle);
    }
    unit->SetDead();  // by the same blow, while a step of it was still to come
    hit(kHops, "Times='1' MSecs='100' Heigth='120'", 0);
    EXPECT_FALSE(flies());
}

TEST_F(Presentation, ANewMoveEndsTheLastAndBeginsWhereThatWouldHaveEnded) {
    hit(kKnock, "Move='2' MSecs='1000' x='100'", kPushRight);
    play(0.5f);
    hit(kKnock, "Move='2' MSecs='100' x='100'", kPushRight);
    expectFlight({{0.05f, {765, 100}}, {0.1f, {840, 100}}});
    for (const std::string& id : {kHops, kForcedHops}) {
        hit(kKnock, "Move='2' MSecs='1000' x='10'", kPushRight);
        hit(id, "UX='50'", kPushRight);
        EXPECT_FALSE(flies());
    }
}

TEST_F(Presentation, WhoDashesThroughTheAirComesDownUnlessHeHasLeaptThere) {
    step(kDash, "MSecs='200' y='128'")->OnCast(unit.get(), nullptr);
    play(0.1f);
    step(kDash, "Move='1' MSecs='100' x='64'")->OnCast(unit.get(), nullptr);
    expectFlight({{0.1f, {704, 164}}});

    stand(640);
    hit(kForcedHops, "Times='1' UY='128' USecs='100'", 0);
    play(0.35f);
    step(kDash, "Move='1' MSecs='100' x='64'")->OnCast(unit.get(), nullptr);
    expectFlight({{0.1f, {704, 164}}, {0.35f, {704, 100}}});
}

TEST_F(Presentation, WhoWalksOnInTheMiddleOfAMoveIsSeenWhereHeIs) {
    hit(kKnock, "Move='2' MSecs='1000' x='100'", kPushRight);
    play(0.5f);
    unit->set_Location({600, kGround}, true, false);
    play(0.1f);
    EXPECT_POINT(figure().get_Location(), 600, kGround);
}

TEST_F(Presentation, TheShadowStaysOnTheGroundAndTheCameraWithTheLeadHero) {
    map->set_Camera(REF(new Camera(map.get())).get());
    map->get_Camera()->point = {};
    const float shadowY = figure().get_Shadow()->getPosition().y;
    const auto leap = step(kDash, "x='50' y='80'");
    leap->OnCast(unit.get(), nullptr);
    EXPECT_EQ(figure().get_Shadow()->getPosition().y, shadowY);
    EXPECT_EQ(map->get_Camera()->point.x, 0);

    unit->unitType = UnitType::Hero;
    leap->OnAttack(unit.get(), nullptr, {}, true);
    EXPECT_EQ(map->get_Camera()->point.x, 740);
    hit(kKnock, "Move='3'", 0);
    EXPECT_EQ(figure().get_Shadow()->getPosition().y, shadowY + 100);
}

TEST_F(Presentation, AProjectileCarriesOffWhomItReaches) {
    const struct {
        float from;
        bool toLeft;
        float distance, end;
        std::vector<Moment> flight;
    } cases[] = {
        {640, false, 128, 768, {{0.25f, {704, 100}}, {0.5f, {768, 100}}}},
        {576, false, 128, 768, {{0, {640, 100}}, {0.25f, {704, 100}}, {0.5f, {768, 100}}}},
        {704, false, 128, 768, {{0.25f, {704, 100}}, {0.5f, {768, 100}}}},
        {576, true, 128, 512, {{0.25f, {576, 100}}, {0.5f, {512, 100}}}},
        {640, false, 352, 928, {{0.25f, {784, 100}}, {0.5f, {928, 100}}}},
        {704, false, 0, 640, {{0.25f, {672, 100}}, {0.5f, {640, 100}}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.from);
        stand(c.from);
        unit->battlePresenter.PastedSkill({640, 200}, c.distance, 0.5f, c.toLeft);
        EXPECT_POINT(unit->get_Location(), c.end, kGround);
        expectFlight(c.flight);
    }
}

// ---- acts, effects and numbers

TEST_F(Presentation, AnEffectIsPlacedByItsAnchorAndTheCastersFacing) {
    SkillSegmentAttribute segment;
    segment.origin = 2;
    segment.originHeight = 1;
    map->set_Offset({0, 30});
    const struct {
        const char* settings;
        bool faceLeft;
        Point onCast, onAttack;  // the attack was made at (500, 90), facing right
        bool mirrored;
    } cases[] = {
        {"X='10' Y='5'", false, {650, 105}, {510, 95}, false},
        {"X='10' Y='5'", true, {630, 105}, {510, 95}, true},
        {"Pos='1'", true, {640, 100}, {436, 122}, true},
        {"Pos='2' X='10'", true, {-10, 30}, {10, 30}, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.settings);
        stand(640, c.faceLeft);
        const auto effect = step(kEffect, kSpark + c.settings);
        const auto cast = effectOf([&] { effect->OnCast(unit.get(), nullptr); });
        const auto attack = effectOf([&] { effect->OnAttack(unit.get(), &segment, {500, 90}, false); });
        EXPECT_POINT(cast->getPosition(), c.onCast.x, c.onCast.y);
        EXPECT_POINT(attack->getPosition(), c.onAttack.x, c.onAttack.y);
        EXPECT_EQ(cast->getScaleX(), c.mirrored ? -2 : 2);
        EXPECT_EQ(attack->getScaleX(), cast->getScaleX());
    }
}

TEST_F(Presentation, AnEffectDriftsAndGoesAfterItsPassesOrItsTime) {
    stand(640, true);
    const auto cast = [&](const std::string& settings) {
        return [=, this] { step(kEffect, settings)->OnCast(unit.get(), nullptr); };
    };
    const auto counted = effectOf(cast(kSpark + "Times='2' M='100' MX='40' MY='20' MD='200' ZOrder='1'"));
    const auto timed = addedTo(figure().get_Sprite(), cast(kSpark + "M='500' SC='TRUE'")).at(0);
    EXPECT_TRUE(addedTo(roles().get_Node(), cast("E='t/none.tpxml' M='500'")).empty());
    EXPECT_EQ(counted->getZ(), unit->GetShapeZOrder() - 1);
    EXPECT_GT(timed->getScaleX(), 0) << "the figure mirrors it";
    play(0.45f);
    EXPECT_POINT(counted->getPosition(), 600, 120);
    EXPECT_TRUE(timed);
    play(0.3f);
    EXPECT_TRUE(counted && !timed);
    play(0.1f);
    EXPECT_FALSE(counted);
}

TEST_F(Presentation, AProjectileStaysForAsLongAsItsStepsTake) {
    QXSkillSpriteUnit projectile;
    projectile.position = {300, 200};
    projectile.faceLeft = true;
    const auto act = step(kAct, "Action='砍' Times='3' MSecs='50'"), freeze = step(kFreeze, "MSecs='80'");
    const auto effect = step(kEffect, kSpark + "M='250' X='10' Y='5' SC='1'");
    for (const auto& each : {act, freeze, effect})
        EXPECT_EQ(each->OnSpriteHit(&projectile) + each->OnSpriteHit(nullptr), 0);

    const auto unseen = QXBattleNpc::make();
    projectile.owner = unseen;
    EXPECT_EQ(effect->OnSpriteHit(&projectile), 0);

    projectile.owner = unit;
    projectile.shape = REF<ActionShape>::share(&addFigure());
    EXPECT_FLOAT_EQ(act->OnSpriteHit(&projectile), 1.2f);
    EXPECT_STREQ(projectile.shape->get_ActName(), "砍");
    EXPECT_FLOAT_EQ(step(kAct, "Action='砍' MSecs='50'")->OnSpriteDead(&projectile), 0.05f);
    EXPECT_EQ(step(kAct, "Action='无' MSecs='50'")->OnSpriteDead(&projectile), 0);
    EXPECT_EQ(freeze->OnSpriteDead(&projectile), 0);
    EXPECT_FLOAT_EQ(freeze->OnSpriteHit(&projectile), 0.08f);
    EXPECT_FLOAT_EQ(projectile.freezeTimer, 0.08f);
    const auto burst = effectOf([&] { EXPECT_FLOAT_EQ(effect->OnSpriteHit(&projectile), 0.25f); });
    EXPECT_POINT(burst->getPosition(), 290, 205);
}

TEST_F(Presentation, ASegmentFreezesItsCasterOnlyWhenItHitsAndWoundsOnlyItsTarget) {
    struct Freezing : BattleManager {
        void SetAttackPhase(float seconds) override { frozen += seconds; }
        float frozen = 0;
    };
    const auto controller = stl::shared_ptr<Freezing>::make();
    unit->battleManager = controller;
    SkillSegmentAttribute segment;
    segment.actions = {{step(kFreeze, "MSecs='250'")},
                       {step(kNumbers, "Times='3' MSecs='600'")},
                       {step(kAct, "Action='攻击2' Times='1'")}};

    beginBattle();
    const auto numbers = addedTo<engine::TextLabel>(
        roles().get_Node(), [&] { unit->Show_AddDamageUnit(&segment, 30, 0b001, nullptr, 0b101001); });
    ASSERT_EQ(numbers.size(), 3u);
    play(0.3f);
    EXPECT_TRUE(numbers[0]->getString() == "暴击45" && numbers[1]->getString() == "30");
    EXPECT_TRUE(numbers[1]->isVisible() && !numbers[2]->isVisible());
    play(0.25f);
    EXPECT_LT(numbers[0]->getPosition().x, 640);
    EXPECT_STREQ(figure().get_ActName(), Act::Idle);

    unit->Show_AddAttackUnit(&segment, false);
    EXPECT_STREQ(figure().get_ActName(), "攻击2");
    EXPECT_EQ(controller->frozen, 0);
    unit->Show_AddAttackUnit(&segment, true);
    EXPECT_EQ(controller->frozen, 0.25f);
}

TEST_F(Presentation, EachStepKnowsItsSideAndItsLengthAndNeedsNoFigure) {
    const auto bare = QXBattleNpc::make();
    bare->hitStunned = true;
    const SkillSegmentAttribute segment;
    const std::set attackers{kAct, kEffect, kDash, kShake, kSound, kFreeze};
    for (const std::string& id :
         {kAct, kEffect, kDash, kNumbers, kKnock, kHops, kForcedHops, kFling, kShake, kSound, kFreeze}) {
        SCOPED_TRACE(id);
        const auto each = step(id, kSpark + "Times='1' x='9' UX='9' " +
                                       (id == kEffect ? "D='250' M='500'" : "Delay='250' MSecs='500'"));
        EXPECT_EQ(each->delay, 250u);
        EXPECT_EQ(each->IsAttackerAction(), attackers.contains(id));
        EXPECT_NE(each->IsTargeterAction(), attackers.contains(id));
        EXPECT_EQ(each->GetDuration(), attackers.contains(id) ? 0.75f : 0);
        for (QXBattleUnit* nobody :
             {static_cast<QXBattleUnit*>(nullptr), static_cast<QXBattleUnit*>(bare.get())}) {
            each->OnCast(nobody, nullptr);
            each->OnAttack(nobody, &segment, {}, false);
            each->OnDamage(nobody, 1, 0, 0, 0, 0);
        }
        EXPECT_POINT(bare->get_Location(), 0, 0);
    }
    EXPECT_TRUE(step(kKnock, "Move='3'")->knocksToPoint());
    EXPECT_FALSE(step(kKnock, "Move='2'")->knocksToPoint());
}

// ---- shakes and sounds

TEST_F(Presentation, OnlyABattleShakes) {
    const auto shake = step(kShake, "MSecs='400' ShakeStyle='1' ShakeTimes='4' ShakeLength='8'");
    const auto pushesUp = [&] {
        shake->OnCast(unit.get(), nullptr);
        int count = 0;
        for (int i = 0; i < 100; ++i) {
            const float before = map->get_Shake().y;
            frame(0.005f);
            count += before <= 0 && map->get_Shake().y == 8;
        }
        return count;
    };
    EXPECT_EQ(pushesUp(), 0);
    beginBattle();
    EXPECT_EQ(pushesUp(), 4);
    EXPECT_POINT(map->get_Shake(), 0, 0);
}

TEST_F(Presentation, ASoundLoopsForItsTimeInABattleAndPlaysOnceAnywhere) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    engine::audio().open(true);
    unsetenv("SDL_AUDIODRIVER");
    std::filesystem::copy(contentFolder / "sound", home / "download/sound");

    const auto timed = step(kSound, "Path='sound/click.wav' MSecs='300'");
    timed->OnCast(unit.get(), nullptr);
    EXPECT_EQ(Mix_Playing(-1), 0);
    step(kSound, "Path='sound/gong.wav'")->OnSpriteDead(nullptr);
    EXPECT_EQ(Mix_Playing(-1), 1);
    app().StopAllSounds();

    beginBattle();
    timed->OnAttack(unit.get(), nullptr, {}, false);
    play(0.25f);
    EXPECT_EQ(Mix_Playing(-1), 1);
    play(0.1f);
    EXPECT_EQ(Mix_Playing(-1), 0);
}

// ---- entrances

TEST_F(Presentation, AMonsterComesToItsPost) {
    const struct {
        std::string id, settings;
        bool facesLeft, endsFacingLeft;
        std::vector<Moment> flight;
    } cases[] = {
        {kShowMove,
         "MSecs='600' x='-120'",
         false,
         false,
         {{0, {520, 100}}, {0.3f, {580, 100}}, {0.6f, {640, 100}}}},
        {kShowMove, "MSecs='200' x='1' y='300'", true, true, {{0, {641, 400}}, {0.2f, {640, 100}}}},
        {kShowPath,
         "Path='100,0,9,50,0,300,400'",
         true,
         true,
         {{0, {740, 100}}, {0.3f, {690, 100}}, {0.5f, {665, 100}}, {0.7f, {640, 100}}}},
        {kShowPath,
         "Path='10,0,0,-50,20,100,7,7,200'",
         true,
         false,
         {{0.1f, {590, 120}}, {0.3f, {640, 100}}}},
        {kShowPath, "Path='0,30,0,400'", false, false, {{1, {640, 130}}}},
        {kShowPath, "Path='100,0,0,50,0,300'", true, true, {{1, {740, 100}}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.settings);
        stand(640, !c.facesLeft);
        ruleOf<MonsterShowActionAtt>(c.id, c.settings)->OnShow(unit.get());
        EXPECT_EQ(unit->IsFaceLeft(), c.facesLeft);
        expectFlight(c.flight);
        EXPECT_EQ(unit->IsFaceLeft(), c.endsFacingLeft);
        EXPECT_POINT(unit->get_Location(), 640, 100);
    }
    for (const auto& [id, settings] : {std::pair{kShowMove, "x='50'"}, {kShowPath, "Path='50,0,0'"}}) {
        stand(640);
        ruleOf<MonsterShowActionAtt>(id, settings)->OnShow(unit.get());
        expectFlight({{0, {640, 100}}});
    }
}

TEST_F(Presentation, AnEntranceNamesTheFilesOfItsEffects) {
    MonsterShowAttribute show;
    for (const std::string& settings : {kSpark, std::string("E='t/none.tpxml'")})
        show.actions.push_back({ruleOf<MonsterShowActionAtt>(kShowEffect, settings)});
    show.actions.push_back({ruleOf<MonsterShowActionAtt>(kShowHide, "Hide='1'")});
    std::vector<XString> files;
    show.CollectRefFiles(files);
    EXPECT_EQ(files, (std::vector<XString>{"t/cut.tpxml", "t/cut.png", "t/none.tpxml"}));

    stand(640, true);
    const auto effect = effectOf([&] { show.actions[0].action->OnShow(unit.get()); });
    EXPECT_POINT(effect->getPosition(), 640, 100);
    EXPECT_LT(effect->getScaleX(), 0);
    show.actions[2].action->OnShow(unit.get());
    EXPECT_FALSE(unit->isVisible());
}

TEST_F(Presentation, TheSampleEntrancesEndAtThePostFacingTheHero) {
    beginBattle();
    for (const MonsterShowAttribute& show : theAtt.table<MonsterShowAttribute>()) {
        SCOPED_TRACE(show.Name.c_str());
        stand(640, true);
        unit->BattleShow_AddUnit(&show);
        EXPECT_EQ(unit->isVisible(), show.visible);
        std::set<XString> acts;
        bool shook = false;
        for (uint32_t ms = 0; ms + 40 < show.duration; ms += 20) {
            unit->updateActionShow(0.02f);
            frame(0.02f);
            acts.insert(figure().get_ActName());
            shook |= map->get_Shake() != Point();
        }
        EXPECT_TRUE(unit->isVisible() && unit->IsFaceLeft());
        EXPECT_POINT(figure().get_Location(), 640, 100);
        EXPECT_EQ(shook && acts.contains("攻击2"), show.ID == 1);
        unit->updateActionShow(1);
    }
}

}  // namespace
}  // namespace Tarnhold
