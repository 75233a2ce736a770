// The goals and waves of battle scenes, and what the AI's actions ask of a controller.
#include <cmath>
#include <regex>

#include "Classes/att/battle_ai_attribute.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_ai_action.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/rules/battle_ai_actions.h"
#include "Classes/rules/battle_area_effectors.h"
#include "Classes/rules/battle_pass_conditions.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/qx_battlenpc.h"
#include "tests/battle/battle_test.h"
#include "tests/rules/rule_test.h"

namespace Tarnhold {
namespace {

// ---- goals

const std::string kKill = "0xC0B78A3B5260DAE7", kTime = "0x23C97FF05260EE7F";

class PassConditions : public GameStartTest {
protected:
    void SetUp() override {
        writeContent("db/battlenpcattribute.xml",
                     withGuids("<t><item ID='1' Guid='#1' Name='狼'/><item ID='2' Guid='#2'/></t>"));
        ASSERT_TRUE(launch());
    }
};

TEST_F(PassConditions, SayTheGoalAndTheTimeLimit) {
    const struct {
        std::string id, settings, text;
        uint32_t seconds = 0;
        bool timed = false, valid = true;
    } cases[] = {
        {kKill, "", "击败全部敌人"},
        {kKill, "Monster='#1'", "击败全部狼"},
        {kKill, "Monster='#2' Amount='3'", "击败无名敌人：2 / 3"},
        {kKill, "Monster='#3'", "击败全部未知敌人"},
        {kKill, "Amount='5' Secs='90'", "1分30秒内击败敌人：2 / 5", 90, true},
        {kKill, "desc='100%s' Amount='0x10' Secs='9'", "100%s：2 / 16", 9, true},
        {kTime, "Secs='3661' Amount='5'", "1小时1分内通关", 3661, true},
        {kTime, "Secs='59' SucOrFail='TRUE'", "坚持59秒", 59, true},
        {kTime, "desc='快'", "快", 0, true, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.settings);
        const auto goal = ruleOf<BattlePassCondition>(c.id, c.settings);
        goal->GetDescription(1);  // leaves nothing behind
        EXPECT_EQ(goal->GetDescription(2).c_str(), c.text);
        EXPECT_EQ(goal->GetTimeCondition(), c.seconds);
        EXPECT_EQ(goal->isTimeCondition(), c.timed);
        EXPECT_EQ(goal->IsValid(), c.valid);
    }
}

TEST_F(PassConditions, TwoInOneAddUp) {
    BattlePassCondition_Multi both;
    EXPECT_FALSE(both.IsValid() || both.isTimeCondition());
    readInto(both, "<c>" + element("Condition0", kKill, "Amount='4' Secs='10'") +
                       element("Condition1", kTime, "Secs='20'") + "</c>");
    const auto copy = both.Clone();
    static_cast<BattlePassCondition_TimeLimit&>(*both.parts[1]).seconds = 0;
    EXPECT_FALSE(both.IsValid());
    EXPECT_TRUE(copy->IsValid() && copy->isTimeCondition());
    EXPECT_EQ(copy->GetTimeCondition(), 30u);
    EXPECT_STREQ(copy->GetDescription(1), "10秒内击败敌人：1 / 420秒内通关");
}

// ---- waves

using Waves = LeadHeroTest;

TEST_F(Waves, AnAreaAsksForItsOwnWaveOnly) {
    logIn();
    BattleSceneAttribute scene;
    readInto(scene, "<item>" + element("SceneArea0", "0x66B2CE8253A1715A", "Area='2'") +
                        element("BattleEnd", "0xC6100BEE52609CEA", "") + "</item>");
    EXPECT_FALSE(scene.battleEnd);
    ASSERT_TRUE(scene.areas[0]);
    for (unsigned other : {1, 3})
        scene.areas[0]->OnTrigger(nullptr, other);
    EXPECT_EQ(takeRequests(), Ids{});
    scene.areas[0]->OnTrigger(nullptr, 2);
    EXPECT_EQ(sent(kAskForWave).value().value, 2);
}

TEST(WavesAtTheEnd, OrderTheirMonsters) {
    BattleEndEffector_RefreshNextWave end;
    readInto(end,
             "<e><Wave><Flash M='#1' P='1'/><Flash M='#2' P='5'/><Flash M='#3' P='9' MP='2'/>"
             "<Flash M='#4' MP='1'/></Wave><Wave><Flash P='1'/><Flash M='#1'/></Wave></e>");
    std::vector<_GUID> monsters;
    end.Clone()->CollectExtraMonster(monsters);
    EXPECT_EQ(monsters, (std::vector{guid(2), guid(1), guid(4), guid(3), guid(1)}));
}

// ---- the AI

constexpr int kForEver = QXBattleStateUnit::kForEver;
const std::string kMulti = "0x49817A5A528B3E11", kMove = "0x47BB23BF528B2F44", kDodge = "0x2A55D1F2528B2AEF",
                  kSkill = "0xAD8B5F3C528B3A23", kIdle = "0x43B03AB65295744B";
const std::string kAlways = "Rate='1000' ";

struct Controller : BattleManager {
    using BattleManager::aiSteps_;

    using BattleManager::CastSkill;
    int CastSkill(const stl::shared_ptr<QXSkillUnit>& skill) override {
        notes_ += "cast " + std::to_string(skill->skill->ID) + ";";
        return castResult;
    }

    // What it has begun since the last time: "walk 900;stay 500;".
    std::string take() {
        if (owner_->moving)
            notes_ += "walk " + std::to_string(int(owner_->battleMove.get_Destination().x)) + ";";
        owner_->battleMove.Stop();
        if (stayTimer_ > 0) notes_ += "stay " + std::to_string(std::lround(stayTimer_ * 1000)) + ";";
        stayTimer_ = 0;
        return std::exchange(notes_, {});
    }

    int castResult = Cast_Started;

private:
    std::string notes_;
};

// The bandit chief of the sample data, with 9001 on key 0 and 9002 on key 1. There is room around him.
class BattleAI : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        beginOnGround();
        ASSERT_TRUE(monster->Initialize(theAtt.table<BattleNpcAttribute>().find(21u)));
        monster->resetAtt();
        stand(*monster, {640, 384});
        battle->AddBattleRole(monster, Side::kMonsters);
        monster->battleManager = controller;
        controller->Initialize(monster.get(), battle, nullptr, false);
        enemy = fighter(Side::kPlayers, {});
        enemy->set_Location({900, 384}, false, false);
    }
    void TearDown() override {
        monster = enemy = nullptr;
        BattleTest::TearDown();
    }

    static const SkillAttribute* skill(unsigned id) { return theAtt.table<SkillAttribute>().find(id); }
    static std::string choice(unsigned id, int rate = 1) {
        return std::string("<skill Skill='") + _Guid2StringA(skill(id)->Guid).c_str() + "' Rate='" +
               std::to_string(rate) + "'/>";
    }

    // The only step; false when it was refused.
    bool begin(REF<BattleAIAction> action) {
        controller->aiSteps_.clear();
        rule = std::move(action);
        return controller->AddAIAction(rule.get()) != nullptr;
    }
    bool begin(const std::string& id, const std::string& settings, const std::string& children = "") {
        return begin(ruleOf<BattleAIAction>(id, settings, children));
    }

    // Tells the present step of some events, and answers what came of each: what the controller has begun,
    // "no;" for a start that failed, and "done;" when the step left.
    //   s start   m on the move   e the move ends   x there is no way   w the wait ends   k the skill ends
    std::string tell(std::string_view events) {
        std::string notes;
        for (char event : events) {
            const auto step = controller->GetPersentAIAction();
            if (!step) return "too many events after " + notes;
            const BattleAIAction& action = *step->rule;
            BattleManager* by = controller.get();
            const bool answer = event == 's'   ? action.ActionStart(step.get(), by)
                                : event == 'm' ? action.OnMove(step.get(), by)
                                : event == 'w' ? action.OnStayEnd(step.get(), by)
                                : event == 'k' ? action.OnSkillEnd(step.get(), by)
                                               : action.OnMoveEnd(step.get(), by, event == 'x');
            notes += controller->take();
            const bool left = controller->CheckAndRemoveAction();
            if (event != 's') {
                EXPECT_EQ(answer, left) << event;
            }
            if (event == 's' && !answer) notes += "no;";
            if (left) notes += "done;";
        }
        return notes;
    }

    // It may run anywhere.
    std::string tellFleeing(std::string_view events) {
        return std::regex_replace(tell(events), std::regex("walk \\d+"), "flee");
    }

    Fighter monster = QXBattleNpc::make(), enemy;
    stl::shared_ptr<Controller> controller = stl::shared_ptr<Controller>::make();
    REF<BattleAIAction> rule;
};

TEST_F(BattleAI, WaitsDodgesAndFlees) {
    enum Unit { free, held, immobile };
    const struct {
        std::string id, settings;
        Unit unit;
        const char *events, *notes;
    } cases[] = {
        {kIdle, kAlways + "Idol='800'", held, "smekw", "stay 800;done;"},
        {kIdle, "Idol='800'", free, "s", "no;done;"},
        {kDodge, kAlways + "Idol='300'", free, "smew", "flee;stay 300;done;"},
        {kDodge, kAlways, immobile, "sx", "flee;done;"},
        {kDodge, "", held, "ss", ""},
        {kDodge, "", free, "s", "no;done;"},
        {kMove, kAlways + "Idol='300'", free, "smew", "flee;stay 300;done;"},
        {kMove, kAlways, held, "s", ""},
        {kMove, kAlways, immobile, "s", "no;done;"},
        {kMove, "", held, "s", "no;done;"},
        {kMove, kAlways + "Move='2'", free, "s", "no;done;"},
        {kMove, kAlways + "Move='1'", free, "s", "no;done;"},
    };
    for (const auto& c : cases) {
        monster->canMove = c.unit != held;
        controller->RemoveBattleState(BattleBuffState_Immobile);
        if (c.unit == immobile) controller->AddBattleState(BattleBuffState_Immobile, kForEver);
        ASSERT_TRUE(begin(c.id, c.settings));
        EXPECT_EQ(tellFleeing(c.events), c.notes) << c.id << " " << c.settings;
    }
}

TEST_F(BattleAI, WalksOnUntilItHasReachedTheNextArea) {
    begin(REF(new BattleAIAction_MoveLocation({900, 100}, 500)));
    controller->AddBattleState(BattleBuffState_Immobile, kForEver);
    EXPECT_EQ(tell("s"), "no;");
    controller->RemoveBattleState(BattleBuffState_Immobile);
    EXPECT_EQ(tell("smex"), "walk 900;walk 900;walk 900;");
    monster->set_Location({900, 50}, false, false);
    EXPECT_EQ(tell("ew"), "stay 500;done;");
}

TEST_F(BattleAI, GivesUpAnAreaToWhichNoPathLeads) {
    begin(REF(new BattleAIAction_MoveLocation({900, 100}, 500)));
    monster->scene = nullptr;
    EXPECT_EQ(tell("sw"), "stay 500;done;");
}

TEST_F(BattleAI, ApproachesUntilItsSkillWouldHitAndThenCastsIt) {
    const std::string approach = element("ABefore", kMove, kAlways + "Move='2' Idol='100'");
    monster->set_Location({400, 384}, true, false);
    const auto standBeside = [this](float distance) {
        enemy->set_Location(monster->get_Location() + engine::Point{distance, 0}, false, false);
    };
    ASSERT_TRUE(begin(kSkill, kAlways + "IdolTime='700'", choice(9002) + approach));
    EXPECT_EQ(tell("sme"), "walk 784;walk 784;walk 784;");
    standBeside(70);
    EXPECT_EQ(tell("mw"), "stay 100;done;");
    EXPECT_EQ(tell("skw"), "cast 9002;stay 700;done;");

    begin(kSkill, kAlways, choice(9001) + approach);
    EXPECT_EQ(tell("swsk"), "stay 100;done;cast 9001;done;");

    standBeside(400);
    begin(kSkill, kAlways, choice(9001) + approach);
    EXPECT_EQ(tell("sx"), "walk 720;stay 100;");

    // A higher level has the segments of the first.
    standBeside(260);
    monster->AddSkill(2, 1102, 0);
    begin(kSkill, kAlways, choice(1102) + approach);
    EXPECT_EQ(tell("s"), "walk 560;");

    begin(kSkill, kAlways, choice(9003) + approach);
    EXPECT_EQ(tell("s"), "stay 100;");
    EXPECT_EQ(takeBox(), "");
    EXPECT_EQ(tell("m"), "stay 100;");
    EXPECT_NE(takeBox().find("ai_move: cannot find next skill"), std::string::npos);
}

TEST_F(BattleAI, ASkillThatIsNotReadyGivesWayToTheNormalAttack) {
    for (const auto& [result, notes] : {std::pair{1, "cast 9002;cast 9001;stay 50;"},
                                        {3, "cast 9002;cast 9001;stay 50;"},
                                        {2, "cast 9002;stay 50;"},
                                        {10, "cast 9002;stay 50;"}}) {
        controller->castResult = result;
        begin(kSkill, kAlways + "IdolTime='50'", choice(9002));
        EXPECT_EQ(tell("s"), notes);
    }
    enemy->attackable = false;
    begin(kSkill, kAlways, choice(9002));
    EXPECT_EQ(tell("s"), "done;");
}

TEST_F(BattleAI, DrawsItsSkillByTheRates) {
    EXPECT_FALSE(begin(kSkill, "", choice(9001)));
    EXPECT_FALSE(begin(kSkill, kAlways, choice(9001, 0)));
    EXPECT_FALSE(begin(kSkill, kAlways, "<skill Skill='#1' Rate='1'/>"));
    EXPECT_TRUE(begin(kSkill, kAlways, choice(9001, -5)));
    EXPECT_TRUE(begin(kSkill, kAlways, "<skill/>")) << "the only choice needs no rate";

    const auto action =
        ruleOf<BattleAIAction>(kSkill, "Rate='500'", choice(9001, 3) + choice(9003, 0) + choice(9002, 7));
    for (long seed = 0; seed < 200; ++seed) {
        srand48(seed);
        const bool runs = lrand48() % 1000 < 500;
        const unsigned expected = lrand48() % 10 <= 3 ? 9001 : 9002;
        srand48(seed);
        ASSERT_EQ(begin(action), runs);
        ASSERT_TRUE(!runs || controller->aiSteps_[0]->chosenSkill->ID == expected) << seed;
    }
    EXPECT_EQ(written(*action),
              textOf(parse("<item Rate='500'>" + choice(9001, 3) + choice(9002, 7) + "</item>")));
}

TEST_F(BattleAI, ASkillOnAKeyNeedsMana) {
    monster->AddSkill(2, 1101, 0);
    const unsigned price = theAtt.table<SkillAttribute>().find(1101u)->mana;
    const auto chosen = [&](int key) {
        begin(kSkill, kAlways, "<skill Rate='1' Index='" + std::to_string(key) + "'/>");
        return controller->aiSteps_[0]->chosenSkill->ID;
    };
    monster->mana = price;
    EXPECT_EQ(chosen(2), 1101u);
    EXPECT_EQ(chosen(3), 9001u) << "there is none, so the normal attack";
    monster->mana = price - 1;
    EXPECT_EQ(chosen(2), 9001u);
}

TEST_F(BattleAI, AFamousPersonsHelpIsCastWhateverTheRates) {
    rule = ruleOf<BattleAIAction>(kSkill, "IdolTime='40'");
    const auto step = controller->aiSteps_.emplace_back(QXAIAction::make(rule.get()));
    step->famousSlot = 1;
    EXPECT_FALSE(rule->ActionCreated(step.get(), controller.get()));
    logIn();
    EXPECT_FALSE(rule->ActionCreated(step.get(), controller.get()));

    const auto help = QXSkillUnit::make(6001u, app().leadHero);
    hero().skillSubject->famousSkills[1] = help;
    EXPECT_TRUE(rule->ActionCreated(step.get(), controller.get()));
    enemy->attackable = false;
    EXPECT_EQ(tell("s"), "cast 6001;stay 40;");
    EXPECT_FALSE(step->isFamous());
}

TEST_F(BattleAI, TwoInOneGivesWayToItsValidParts) {
    const std::string dodge = element("A0", kDodge, kAlways);
    begin(kMulti, "", dodge + element("A1", kIdle, kAlways + "Idol='70'"));
    EXPECT_TRUE(rule->IsValid());
    EXPECT_EQ(tellFleeing("sesw"), "flee;done;stay 70;done;");
    EXPECT_TRUE(controller->aiSteps_.empty());

    begin(kMulti, "", dodge + element("A1", kIdle, kAlways));
    EXPECT_FALSE(rule->IsValid());
    EXPECT_EQ(controller->aiSteps_.size(), 1u);
    EXPECT_FALSE(begin(kMulti, kAlways));
}

TEST_F(BattleAI, WithoutAStepOrAControllerAllIsOver) {
    begin(kDodge, kAlways);
    using Call = std::pair<QXAIAction*, BattleManager*>;
    for (const auto& [step, by] :
         {Call{nullptr, controller.get()}, Call{controller->aiSteps_[0].get(), nullptr}}) {
        EXPECT_FALSE(rule->ActionStart(step, by));
        EXPECT_TRUE(rule->IsComplete(step, by) && rule->OnMove(step, by) &&
                    rule->OnMoveEnd(step, by, false) && rule->OnStayEnd(step, by) &&
                    rule->OnSkillEnd(step, by));
    }
}

TEST_F(BattleAI, ARecordKeepsItsPlacesAndOrdersItsPhases) {
    BattleAIAttribute record;
    readInto(record, "<item>" + element("A3", kDodge, "") + element("A0", kIdle, "") +
                         element("A1", "5", "") +
                         "<bt HP='500' Dur='1'/><bt Dur='2'/><bt HP='800' Inter='3'/></item>");
    EXPECT_TRUE(record.actions[0] && !record.actions[1] && !record.actions[2] && record.actions[3]);
    EXPECT_EQ(written(record), textOf(parse("<item><bt HP='800' Inter='3'/><bt HP='500' Dur='1'/></item>")));
}

}  // namespace
}  // namespace Tarnhold
