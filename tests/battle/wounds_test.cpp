// What is seen of a wound: the number that leaps from it, a spark, and the flush of the figure.
#include <climits>

#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/unit/qx_battlenpc.h"
#include "tests/battle/lending_battle.h"
#include "tests/map/shape_stage.h"

namespace Tarnhold {
namespace {

using engine::Point;
using engine::Sprite;
using engine::TextLabel;

// The unit stands at (640, 100). Its feet, chest and head are at 10, 50 and 90 of 100, shown twice as large.
class Wounds : public ShapeStage {
protected:
    void SetUp() override {
        ShapeStage::SetUp();
        running<engine::Scene>()->addChild(engine::make<LendingBattle>());
        const BattleNpcAttribute record;
        unit->Initialize(&record);
        map->PlaceUnit(unit, "t/figure.act", {640, 100});
        unit->set_Location({640, 100}, false, false);
        loadPictures();
        // Gives the presenter the layer on which it puts numbers and sparks. The pictures are
        // loaded by then, since heights on the figure are needed to place them.
        unit->battlePresenter.Init(&roles());
        frame(0);
    }
    void TearDown() override {
        unit = nullptr;
        ShapeStage::TearDown();
    }
    Sprite& figure() const { return *unit->GetActionShape()->get_Sprite(); }

    // What was put on the map since the unit came: numbers are labels, sparks are not.
    template <class T>
    std::vector<T*> shown() const {
        // A label may pass for a Sprite as well, so labels are left out when sparks are wanted,
        // and so are the unit's own figure and shadow. The pointers own nothing: a number that has
        // leapt away is taken off the map, so whoever lets time pass needs a Held.
        std::vector<T*> found;
        for (engine::Node* child : *roles().get_Node()->getChildren()) {
            auto* it = dynamic_cast<T*>(child);
            const bool wanted = it && it != &figure() && it != unit->GetActionShape()->get_Shadow() &&
                                (std::is_same_v<T, TextLabel> || !dynamic_cast<TextLabel*>(child));
            if (wanted) found.push_back(it);
        }
        return found;
    }

    static void expectLegible(const std::vector<engine::Rect>& numbers) {
        for (const engine::Rect& one : numbers) {
            EXPECT_TRUE(one.x >= 0 && one.right() <= 1280) << one.x;
            EXPECT_LE(one.top(), 540) << "there the HUD begins";
            for (const engine::Rect& other : numbers) {
                // Boxes may overlap by less than two points in one direction, which hides nothing.
                // The addresses are compared so that a box is not held against itself.
                const engine::Rect covered = one.intersection(other);
                EXPECT_TRUE(&one == &other || covered.width < 2 || covered.height < 2);
            }
        }
    }

    stl::shared_ptr<QXBattleNpc> unit = QXBattleNpc::make();
};

TEST_F(Wounds, ANumberSaysWhatHappenedAndLeapsAway) {
    const auto monster = UnitType::Monster, hero = UnitType::Hero;
    enum Kind { healing, ofEnemy, ofHero, critical };
    constexpr const char* kFonts[] = {"heal", "enemy", "hero", "critical"};
    const struct {
        UnitType type;
        int value;
        bool isCritical, toLeft;
        const char* text;
        Kind kind;
        Point ends;  // from the feet
    } cases[] = {
        {monster, 80, false, false, "80", healing, {0, 200}},
        {monster, -100, false, false, "100", ofEnemy, {80, 140}},
        {monster, -100, false, true, "100", ofEnemy, {-80, 140}},
        {monster, -101, true, true, "暴击151", critical, {-20, 259}},
        {monster, INT_MIN, true, false, "暴击2147483647", critical, {20, 259}},
        {hero, 80, true, false, "80", healing, {0, 200}},
        {hero, -100, false, false, "100", ofHero, {}},
        {hero, -100, true, true, "150", ofHero, {}},
    };
    // A critical wound counts one and a half times, rounded down: 101 gives 151. INT_MIN has no
    // positive counterpart in an int, so the number stops at 2147483647. A healing is never shown
    // as critical, and the hero's critical wound has the larger number but keeps his font and
    // lacks the word.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        unit->unitType = c.type;
        unit->battlePresenter.ShowSingleDamage(c.value, c.isCritical, 0.2f, c.toLeft, 4);
        ASSERT_EQ(shown<TextLabel>().size(), 1u);
        // Held keeps the label alive after it has left the map, as its last position is read
        // below.
        const engine::Held<TextLabel> number = shown<TextLabel>()[0];
        EXPECT_STREQ(number->getString().c_str(), c.text);
        EXPECT_EQ(number->getStyle().font, XString("fx/number/") + kFonts[c.kind] + ".fnt");
        // The wound is delayed by 0.2 s: the label exists from the start but is hidden at 0.1,
        // seen at 0.3 and gone from the map at 1.5.
        play(0.1f);
        EXPECT_FALSE(number->isVisible());
        play(0.2f);
        EXPECT_TRUE(number->isVisible());
        play(1.2f);
        EXPECT_FALSE(number->getParent());
        const Point way = number->getPosition() - Point{640, 100};
        // The hero's numbers scatter, so just the side, the span across and the height at which
        // they land are fixed.
        if (c.kind == ofHero) {
            EXPECT_EQ(way.x < 0, c.toLeft);
            EXPECT_TRUE(std::abs(way.x) >= 130 && std::abs(way.x) < 290) << way.x;
            EXPECT_NEAR(way.y, 110, 1);
        } else {
            EXPECT_POINT(way, c.ends.x, c.ends.y);
        }
    }
    EXPECT_TRUE(shown<Sprite>().empty());
}

TEST_F(Wounds, SeveralNumbersComeOneAfterTheOther) {
    const auto texts = [this](int criticalBits, unsigned count, unsigned totalMs) {
        // Here a positive value is damage, whereas ShowSingleDamage takes damage as a negative
        // one.
        unit->battlePresenter.ShowDamages(30, criticalBits, count, totalMs, false, 4);
        std::string seen;
        std::vector<engine::Held<TextLabel>> waiting;
        for (TextLabel* number : shown<TextLabel>())
            waiting.emplace_back(number);
        // Starts half a step in, so that the samples fall at 0.05, 0.15 and so on, between the
        // moments at which numbers appear. Each number is noted at the first sample that finds it
        // visible and then struck from the list.
        play(0.05f);
        for (int tenth = 0; tenth < 6; ++tenth) {
            std::erase_if(waiting, [&](const auto& number) {
                if (number->isVisible()) seen += number->getString().c_str();
                return number->isVisible();
            });
            seen += ";";
            frame(0.02f, 5);
        }
        play(2);
        return seen;
    };
    // The lowest bit stands for the first hit, so 0b101 makes the first and third critical, 45
    // instead of 30. 600 ms over three hits put them 200 ms apart, which leaves every other sample
    // empty.
    EXPECT_EQ(texts(0b101, 3, 600), "暴击45;;30;;暴击45;;");
    // Even with no time to spread over, the numbers don't come at once but a sample apart;
    // together they would read 303030.
    EXPECT_EQ(texts(0, 3, 0), "30;30;30;;;;");
}

TEST_F(Wounds, OnlyDamageSparksAndFlushes) {
    unit->battlePresenter.ShowDamages(INT_MIN, 0, 1, 0, false, 0);  // a healing, as no sane server sends it
    unit->battlePresenter.ShowSingleDamage(50, false, 0, false, 0);
    EXPECT_TRUE(shown<Sprite>().empty());
    // Neither number nor spark may come before the delay of 0.1 s is over, so the map is still
    // without sparks right after the call.
    unit->battlePresenter.ShowSingleDamage(-50, false, 0.1f, false, 3);
    EXPECT_TRUE(shown<Sprite>().empty());
    play(0.25f);
    ASSERT_EQ(shown<Sprite>().size(), 1u);
    const engine::Weak<Sprite> spark = shown<Sprite>()[0];
    // The spark sits on the chest: 40 above the feet in the picture, doubled to 80, on top of the
    // unit's 100.
    EXPECT_POINT(spark->getPosition(), 640, 180);
    EXPECT_LT(figure().getColor().g, 120);
    play(0.5f);
    // The weak reference turns empty when the spark is taken off the map, which shows that nothing
    // keeps it.
    EXPECT_FALSE(spark);
    EXPECT_EQ(figure().getColor(), engine::Rgb());
}

// The second one comes during the first, the third soon after both.
TEST_F(Wounds, EachOfThemFlushes) {
    constexpr int kWounds[] = {0, 10, 32}, kToRed = 19, kToOwn = 22;  // hundredths of a second
    for (int tick = 0; tick <= kWounds[2] + kToOwn; ++tick) {
        // The second flush starts at 10, halfway through the first, and must still be red at 29,
        // when the first has ended at about 22. If it took the reddened colour for the unit's own,
        // the figure would not come back to plain at the end.
        for (const int wound : kWounds) {
            if (tick == wound) unit->battlePresenter.ShowSingleDamage(-50, false, 0, false, 4);
            if (tick == wound + kToRed) EXPECT_LT(figure().getColor().g, 100) << wound;
        }
        play(0.01f);
    }
    EXPECT_EQ(figure().getColor(), engine::Rgb());
}

TEST_F(Wounds, WhoHasFallenStaysGrey) {
    // One flush is running and one is still waiting when the unit turns grey, and a third is asked
    // for afterwards. None of them may colour the figure, neither while it runs nor when it ends;
    // the waiting one falls due within the six samples.
    for (float delay : {0.0f, 0.3f})
        unit->battlePresenter.ShowSingleDamage(-50, false, delay, false, 4);
    play(0.1f);
    unit->GetActionShape()->SetGray(true);
    unit->battlePresenter.ShowSingleDamage(-50, false, 0, false, 4);
    const engine::Rgb grey = figure().getColor();
    for (int tenth = 0; tenth < 6; ++tenth) {
        play(0.1f);
        EXPECT_EQ(figure().getColor(), grey) << tenth;
    }
}

// Also on a boss, who is nearly as high as the screen and leaves them less room. The hero has the look 1, the
// others have none.
TEST_F(Wounds, NumbersCanBeReadWhileTheyStand) {
    for (const auto& [feet, hits] : {std::pair(100.0f, 6), {400.0f, 3}}) {
        unit->set_Location({640, feet}, true, false);
        for (int look : {0, 1})
            unit->battlePresenter.ShowDamages(1234 + look, 0b100, unsigned(hits), 600, false, look);
        size_t most = 0;
        for (int tick = 0; tick < 100; ++tick) {
            play(0.01f);
            std::vector<engine::Rect> standing;
            for (const TextLabel* number : shown<TextLabel>()) {
                // Counts a number while it stands: at full size and not yet fading. As it grows or
                // fades it may cross others.
                if (number->isVisible() && number->getOpacity() == 255 && number->getScaleX() == 1.5f)
                    standing.push_back(number->getBoundingBox());
            }
            most = std::max(most, standing.size());
            SCOPED_TRACE(testing::Message() << feet << ' ' << tick);
            expectLegible(standing);
        }
        // Guards against an empty check: without several numbers standing together at some moment,
        // the comparison above would prove nothing.
        EXPECT_GE(most, 4u);
        play(1);
    }
}

// A group in one spot, struck twice: the wide critical numbers leave room for the others.
TEST_F(Wounds, AGroupsNumbersAreAllSeen) {
    // Four calls of two hits make eight numbers. The bits make the first hit of the first call and
    // the second hit of the third critical, so wide numbers come both early and late among the
    // narrow ones.
    for (const int criticalBits : {0b01, 0b00, 0b10, 0b00})
        unit->battlePresenter.ShowDamages(104, criticalBits, 2, 20, false, 1);
    play(0.28f);
    std::vector<engine::Rect> standing;
    for (const TextLabel* number : shown<TextLabel>())
        standing.push_back(number->getBoundingBox());
    EXPECT_EQ(standing.size(), 8u);
    expectLegible(standing);
}

TEST_F(Wounds, TheHerosOwnWoundsLandBesideEachOther) {
    unit->unitType = UnitType::Hero;
    // At 90 the usual leap of at least 130 to the left would end at -40, off the screen, so near
    // the edge the numbers have to land elsewhere and still not cover one another.
    for (const float x : {640.0f, 90.0f}) {
        unit->set_Location({x, 100}, true, false);
        unit->battlePresenter.ShowDamages(1234, 0b10, 5, 50, true, 4);
        play(0.78f);
        std::vector<engine::Rect> landed;
        for (const TextLabel* number : shown<TextLabel>())
            landed.push_back(number->getBoundingBox());
        EXPECT_EQ(landed.size(), 5u);
        expectLegible(landed);
        play(1);
    }
}

TEST_F(Wounds, TheHerosNumbersGiveWayToNobodyElses) {
    unit->battlePresenter.ShowSingleDamage(-7, false, 0, false, 1);
    // Lets the hero's number appear before the others come. They must then avoid its place,
    // although twenty in one spot are far too many to find room easily; whether they cover each
    // other is not asked here.
    play(0.02f);
    const engine::Held<TextLabel> own = shown<TextLabel>()[0];
    for (int i = 0; i < 20; ++i)
        unit->battlePresenter.ShowSingleDamage(-7, false, 0, false, 0);
    play(0.2f);
    for (const TextLabel* number : shown<TextLabel>()) {
        const engine::Rect covered = number->getBoundingBox().intersection(own->getBoundingBox());
        EXPECT_TRUE(number == own || covered.width < 2 || covered.height < 2);
    }
}

TEST_F(Wounds, RangesAreShownToThoseWhoAskForThem) {
    SkillSegmentAttribute segment;
    segment.delay = 200;
    segment.origin = 2;
    segment.rangeWidth = 3;
    const auto frames = [this] { return roles().get_Node()->getChildCount(); };
    const int before = frames();
    unit->battlePresenter.ShowSkillRange(&segment);
    EXPECT_EQ(frames(), before);
    // The setting is read by Init, so it takes effect when the presenter is set up again, not at
    // once.
    app().configDoc.AddAttribEx("Battle/ShowSkillRange") = "1";
    unit->battlePresenter.Init(&roles());
    unit->battlePresenter.ShowSkillRange(&segment);
    ASSERT_EQ(frames(), before + 1);
    const engine::Node& range = *roles().get_Node()->getChildren()->back();
    // An origin of 2 cells puts the area 64 points in front of the unit, and a width of 3 makes it
    // 96. It is a passing mark: 0.3 s later, with a delay of 0.2 s, it has gone.
    EXPECT_POINT(range.getPosition(), 704, 100);
    EXPECT_EQ(range.getContentSize(), (engine::Size{96, 32}));
    play(0.3f);
    EXPECT_EQ(frames(), before);

    const int parts = figure().getChildCount();
    unit->battlePresenter.SetShowRoleRange(true);
    ASSERT_EQ(figure().getChildCount(), parts + 1);
    const engine::Node& body = *figure().getChildren()->back();
    // The mark is a child of the figure, which is shown twice as large, so it is scaled by a half
    // to keep the true size of one cell.
    EXPECT_FLOAT_EQ(body.getScaleX() * figure().getScaleX(), 1);
    EXPECT_EQ(body.getContentSize(), (engine::Size{32, 32}));
    // Switching it off hides the mark but leaves it on the figure, so the reference stays valid.
    unit->battlePresenter.SetShowRoleRange(false);
    EXPECT_FALSE(body.isVisible());
}

}  // namespace
}  // namespace Tarnhold
