// How the AI drives a fighter: the queue of its steps, whom it sees, where it flees to, and its super armour.
#include <set>

#include "Classes/att/attribute_content.h"
#include "Classes/battle/qx_ai_action.h"
#include "Classes/map/action_shape.h"
#include "Classes/rules/battle_ai_actions.h"
#include "tests/battle/battle_test.h"

namespace Tarnhold {
namespace {

using engine::Point;
using Progress = QXAIAction::Progress;

// What the steps do, a letter or a word each.
std::string notes;

std::string takeNotes() {
    return std::exchange(notes, {});
}

// Notes its name when it begins, and ends when the wait does.
class Noting : public Cloneable<Noting, BattleAIAction> {
public:
    explicit Noting(char name, unsigned stay = 0) : name(name), stay(stay) {}

    char name;
    unsigned stay;  // ms

private:
    bool start(QXAIAction& step, BattleManager& controller) const override {
        notes += name;
        finish(step, controller, stay);
        return true;
    }
};

struct Thinker : BattleManager {
    using BattleManager::aiRecord_;
    using BattleManager::aiSteps_;
};

class AI : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        unit = fighter(Side::kMonsters, {});
        think(*unit);
    }
    void TearDown() override {
        unit = nullptr;
        brain = nullptr;
        BattleTest::TearDown();
    }
    void think(QXBattleNpc& who) {
        brain = stl::shared_ptr<Thinker>::make();
        who.battleManager = brain;
        brain->Initialize(&who, battle, nullptr, false);
        brain->aiRecord_ = &record;
        takeNotes();
    }
    void pass(float seconds) {
        for (; seconds > 0.001f; seconds -= 0.05f)
            unit->updateBattle(0.05f);
    }
    char present() const {
        const auto step = brain->GetPersentAIAction();
        const auto* action = step ? dynamic_cast<const Noting*>(step->rule) : nullptr;
        return action ? action->name : '-';
    }

    Fighter unit;
    stl::shared_ptr<Thinker> brain;
    BattleAIAttribute record;
};

TEST_F(AI, TakesItsActionsInTurnUpToTheFirstGap) {
    pass(1);
    EXPECT_EQ(takeNotes(), "");
    record.actions = {REF(new Noting('a', 200)), REF(new Noting('b', 200)), nullptr, REF(new Noting('d'))};
    pass(1.4f);
    EXPECT_EQ(takeNotes(), "ababa");
    brain->OpenOrCloseAutoFight(false);
    pass(1);
    EXPECT_EQ(takeNotes(), "");

    unit->cannotAct = true;
    brain->OpenOrCloseAutoFight(true);
    pass(1);
    EXPECT_EQ(takeNotes(), "") << "it can't act";
    unit->cannotAct = false;
    pass(0.1f);
    EXPECT_EQ(takeNotes(), "a") << "it begins anew";
}

TEST_F(AI, TheNewestStepIsThePresentOneUnlessAFamousPersonHelps) {
    const Noting a('a'), b('b'), c('c');
    EXPECT_FALSE(brain->AddAIAction(nullptr));
    brain->AddAIAction(&a);
    EXPECT_EQ(brain->AddAIAction(&b)->rule, &b);
    EXPECT_EQ(brain->aiSteps_.size(), 2u);
    brain->RemovePresentAction();
    EXPECT_EQ(present(), 'a');
    brain->AddAIAction(&b);
    brain->AddAIActionInFront(&c);
    EXPECT_TRUE(present() == 'c' && brain->aiSteps_.size() == 1);

    const auto help = brain->AddAIAction_SkillFamous(&a, 1);
    EXPECT_TRUE(help->isFamous() && brain->aiSteps_.size() == 1);
    for (const auto& answer : {brain->AddAIAction(&b), brain->AddAIActionInFront(&b)})
        EXPECT_EQ(answer, help);
    brain->RemovePresentAction();
    EXPECT_EQ(present(), 'a');
    EXPECT_EQ(brain->AddAIAction_SkillFamous(&b, 0)->rule, &b);
    EXPECT_EQ(brain->aiSteps_.size(), 2u);

    for (const auto& step : brain->aiSteps_)
        step->progress = Progress::done;
    EXPECT_TRUE(brain->CheckAndRemoveAction() && brain->CheckAndRemoveAction());
    EXPECT_TRUE(brain->aiSteps_.empty() && brain->CheckAndRemoveAction());
}

TEST_F(AI, TheWayToTheNextAreaTakesThePlaceOfAllElse) {
    beginOnGround();
    stand(*unit, {640, 300});
    const Noting a('a');
    brain->AddAIAction(&a);
    for (const float x : {700.0f, 900.0f})
        brain->AddGoToNextAreaAI({x, 100});
    EXPECT_EQ(brain->aiSteps_.size(), 1u);
    pass(0.05f);
    EXPECT_EQ(takeNotes(), "");
    EXPECT_EQ(unit->battleMove.get_Destination(), (Point{900, 100}));
}

TEST_F(AI, ABlowOnlyHoldsItUpOnTheWayToTheNextArea) {
    beginOnGround();
    stand(*unit, {640, 300});
    const Fighter enemy = fighter(Side::kPlayers, {});
    brain->AddGoToNextAreaAI({900, 300});
    pass(0.1f);
    blow.segments[0].stunTime = 300;
    brain->BeAttack(&blow, &blow.segments[0], {}, enemy.get(), 0, 0);
    EXPECT_FALSE(unit->moving);
    pass(0.4f);
    EXPECT_TRUE(unit->moving);
}

TEST_F(AI, ABlowThatEndsAWalkEndsNoOtherStep) {
    // Its walk has no way: the step leaves within the call that asks it about the move.
    class Lost : public Cloneable<Lost, BattleAIAction> {
        bool start(QXAIAction&, BattleManager&) const override { return true; }
        bool moving(QXAIAction& step, BattleManager& controller) const override {
            controller.OnMoveEnd(true);
            return step.progress == Progress::done;
        }
        bool moveEnded(QXAIAction& step, BattleManager& controller, bool stopped) const override {
            notes += stopped ? "stopped;" : "arrived;";
            return finish(step, controller, 0);
        }
    };
    const Noting a('a');
    const Lost lost;
    brain->AddAIAction(&a);
    brain->AddAIAction(&lost);
    brain->EscapeMove();  // there is no ground
    EXPECT_EQ(takeNotes(), "arrived;");
    EXPECT_EQ(present(), 'a');
    brain->AddAIAction(&lost);
    brain->MoveToSkillRange(nullptr);
    pass(0.05f);
    EXPECT_EQ(takeNotes(), "stopped;");
    EXPECT_EQ(present(), 'a');
}

TEST_F(AI, LooksFromTheBeginningWhereItWillStrike) {
    beginOnGround();
    const Fighter enemy = fighter(Side::kPlayers, {});
    enemy->set_Location({700, 400}, false, false);
    brain->buffData.stats[BattleDataExClassify::MoveSpeed].x = -1000;  // it makes no room for him
    for (const float x : {660, 690, 740}) {
        stand(*unit, {x, 400});
        EXPECT_TRUE(brain->MoveToSkillRange(&blow.segments[0]));
        const bool left = unit->IsFaceLeft();
        EXPECT_EQ(brain->CastSkill(learn(*unit, blow)), Cast_Started);
        EXPECT_EQ(unit->IsFaceLeft(), left) << x;
        pass(1);
    }
}

TEST_F(AI, SeesTheNearestEnemyThatCanBeStruck) {
    EXPECT_FALSE(brain->FindEnemy());
    std::vector<Fighter> enemies;
    for (const float x : {4000.0f, 500.0f, 300.0f, -300.0f, 200.0f, 100.0f}) {
        enemies.push_back(fighter(Side::kPlayers, {}));
        enemies.back()->set_Location({x, 0}, false, false);
    }
    enemies[4]->battleManager->AddBattleState(BattleBuffState_Untouchable, -1);
    enemies[5]->SetDead();
    for (const size_t nearest : {2, 3, 1}) {
        EXPECT_EQ(brain->FindEnemy(), enemies[nearest]);
        enemies[nearest]->attackable = false;
    }
    EXPECT_FALSE(brain->FindEnemy()) << "too far away";
}

TEST_F(AI, FleesToWhereItCanWalkAndTheHeroOnToTheNextArea) {
    beginOnGround();
    stand(*unit, {640, 300});
    std::set<int> distances;
    for (int i = 0; i < 50; ++i) {
        unit->battleMove.Stop();
        brain->EscapeMove();
        if (!unit->moving) continue;  // it may find no place
        const Point place = unit->battleMove.get_Destination();
        EXPECT_TRUE(unit->battleMove.TestPosMovable(place));
        const float distance = (place - unit->get_Location()).length();
        EXPECT_TRUE(distance > 190 && distance < 383) << distance;
        distances.insert(int(distance));
    }
    EXPECT_GT(distances.size(), 10u);
    battle->areaTransition = true;
    unit->unitType = UnitType::Hero;
    brain->EscapeMove();
    EXPECT_EQ(unit->battleMove.get_Destination(), (Point{896, 300}));
}

// Each character is a second: whether it wears its armour.
TEST_F(AI, WearsSuperArmourByTheLifeThatIsLeft) {
    const auto watch = [this](int seconds) {
        std::string worn;
        for (int i = 0; i < seconds; ++i) {
            pass(0.5f);
            worn += unit->superArmour ? '#' : '.';
            pass(0.5f);
        }
        return worn;
    };
    EXPECT_EQ(watch(3), "...");
    writeContent(
        "db/battleaiattribute.xml",
        "<t><item ID='1' Guid='00000004-0000-0000-0000-000000000099'><A0 ID='0x43B03AB65295744B' "
        "Rate='1000' Idol='100'/><bt HP='1000' Dur='3' Inter='7'/><bt HP='300' Dur='5'/></item></t>");
    theAtt.unload();
    BattleNpcAttribute phased(*unit->get_Attribute());
    phased.Guid = _String2Guid("00000004-0000-0000-0000-000000000099");
    unit->ReInitByAtt(&phased, 0);
    unit->battleManager = BattleManager::make();
    unit->battleManager->Initialize(unit.get(), battle, nullptr, false);
    EXPECT_EQ(watch(13), "###.......###");
    unit->SetLife(301);
    EXPECT_EQ(watch(5), ".....");
    unit->SetLife(300);
    EXPECT_EQ(watch(15).substr(1), "##############");
}

// ---- bandits, with their own record, skills and speed

class Bandits : public AI {
protected:
    void SetUp() override {
        AI::SetUp();
        beginOnGround();
        enemy = fighter(Side::kPlayers, {}, {.life = 100000});
        enemy->set_Location({700, 400}, false, false);
    }
    void TearDown() override {
        enemy = nullptr;
        AI::TearDown();
    }
    Fighter bandit(Point at, unsigned id = 1) {
        const auto bandit = QXBattleNpc::make();
        bandit->Initialize(theAtt.table<BattleNpcAttribute>().find(id));
        bandit->resetAtt();
        stand(*bandit, at);
        bandit->battleId = unsigned(battle->getNewBattleId(Side::kMonsters));
        battle->AddBattleRole(bandit, Side::kMonsters);
        bandit->battleManager->Initialize(bandit.get(), battle, nullptr, false);
        return bandit;
    }
    // False after 40 seconds.
    bool playUntil(const std::function<bool()>& condition) {
        for (int i = 0; i < 1200 && !condition(); ++i)
            battle->update(1 / 30.0f);
        return condition();
    }
    bool isWounded() const { return enemy->life < 100000; }

    Fighter enemy;
};

TEST_F(Bandits, WalkUpToTheirEnemyAndStrike) {
    const auto bandit = this->bandit({400, 100});
    EXPECT_TRUE(playUntil([&] { return isWounded(); }));
    EXPECT_LT((bandit->get_Location() - enemy->get_Location()).length(), 200);
    EXPECT_FALSE(bandit->IsFaceLeft());
}

TEST_F(Bandits, SwingForEachBlow) {
    const auto chief = bandit({600, 400}, 21);  // whose great skill isn't always ready
    EXPECT_FALSE(playUntil([&] { return chief->cannotAct && chief->actionState != ActionState::casting; }));
    EXPECT_TRUE(isWounded());
}

TEST_F(Bandits, WhoArePushedAwayStillReachTheirEnemy) {
    const auto bandit = this->bandit({600, 400});
    const auto casts = [&] { return bandit->actionState == ActionState::casting; };
    blow.segments[0].stunTime = 300;
    blow.stiff = 1000;
    for (int i = 0; i < 5; ++i) {
        ASSERT_TRUE(playUntil(casts));
        enemy->battleManager->AttackTarget(&blow, &blow.segments[0], bandit.get(), 1,
                                           BattleManager::kRollLater, 0);
        ASSERT_FALSE(casts());
        bandit->set_Location({500, 400}, true, false);
        enemy->SetLife(100000);
        ASSERT_TRUE(playUntil(casts));
        ASSERT_TRUE(playUntil([&] { return !casts(); }));
        EXPECT_TRUE(isWounded());
    }
}

TEST_F(Bandits, WhomASlowHoldsStrikeWhoeverStandsInThem) {
    const auto bandit = this->bandit({660, 400});
    bandit->battleManager->buffData.stats[BattleDataExClassify::MoveSpeed].x = -1000;
    EXPECT_TRUE(playUntil([&] { return isWounded(); }));
}

TEST_F(Bandits, StrikeBetweenTwoWhoStandStill) {
    const auto other = fighter(Side::kPlayers, {}, {.life = 100000});
    other->set_Location({820, 400}, false, false);
    const auto bandit = this->bandit({790, 380});
    EXPECT_TRUE(playUntil([&] { return isWounded() || other->life < 100000; }));
}

TEST_F(Bandits, DoNotStandInEachOther) {
    std::vector<Fighter> bandits;
    for (int i = 0; i < 4; ++i)
        bandits.push_back(bandit({400, 400}));
    enemy->SetLife(1);  // no blow takes the last point
    std::set<const QXBattleUnit*> fighting;
    EXPECT_TRUE(playUntil([&] {
        for (const auto& bandit : bandits)
            if (bandit->actionState == ActionState::casting) fighting.insert(bandit.get());
        return fighting.size() == bandits.size();
    })) << "each finds a place from where he reaches the enemy";
    for (const auto& one : bandits) {
        const Point before = one->get_Location() - enemy->get_Location();
        EXPECT_TRUE(before.y > 0 || std::abs(before.x) >= 64) << "he covers his enemy: " << before.x;
        for (const auto& other : bandits) {
            const Point way = one->get_Location() - other->get_Location();
            EXPECT_TRUE(one == other || std::abs(way.x) > 60 || std::abs(way.y) > 40)
                << way.x << ' ' << way.y;
        }
    }
}

}  // namespace
}  // namespace Tarnhold
