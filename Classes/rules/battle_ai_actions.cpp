// What the actions of the AI ask of a unit's controller, and the numbers by which the data knows them.
#include "Classes/rules/battle_ai_actions.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/rule_families.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_ai_action.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/question.h"
#include "Classes/rules/rule_pair.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {
namespace {

using Progress = QXAIAction::Progress;

constexpr unsigned kNormalAttack = 0;  // the key that it is on

// The unit's own copy of the skill that the step prepares; empty when it has none.
stl::shared_ptr<QXSkillUnit> skillToApproach(const QXAIAction& step, const BattleManager& controller) {
    const QXBattleUnit* unit = controller.get_Owner();
    return unit && step.skillToApproach ? unit->GetSkillUnit(step.skillToApproach->ID) : nullptr;
}

// True when there is nothing left to walk for; otherwise the unit is on its way.
bool approach(const stl::shared_ptr<QXSkillUnit>& skill, BattleManager& controller) {
    const SkillSegmentAttribute* first = skill ? skill->segmentSource->GetSegment(0) : nullptr;
    return !first || controller.MoveToSkillRange(first);
}

// A skill that is named by its key gives way to the normal attack while the unit lacks the mana for it.
const SkillAttribute* skillOf(const SkillChooseRate& choice, const BattleManager& controller) {
    if (choice.skill) return theAtt.table<SkillAttribute>().find(choice.skill);
    const SkillAttribute* skill = controller.GetConfigSkill(choice.index);
    const QXBattleUnit* unit = controller.get_Owner();
    const bool affordable = skill && unit && QXSkillUnit::leastMana(*skill) <= unsigned(unit->mana);
    return affordable ? skill : controller.GetConfigSkill(kNormalAttack);
}

}  // namespace

// ---- waiting

bool BattleAIAction_Idol::start(QXAIAction& step, BattleManager& controller) const {
    if (!takesItsTurn(step)) return false;
    controller.SetStay(stay);
    return true;
}

bool BattleAIAction_Idol::complete(const QXAIAction& step) const {
    return step.progress != Progress::running;
}

bool BattleAIAction_Idol::stayEnded(QXAIAction& step) const {
    step.progress = Progress::waiting;
    return true;
}

// ---- walking. A unit that can't move just now is asked again in the next frame.

bool BattleAIAction_Dodge::start(QXAIAction& step, BattleManager& controller) const {
    if (!controller.IsCanMove()) return true;
    if (!takesItsTurn(step)) return false;
    controller.EscapeMove();
    return true;
}

bool BattleAIAction_Dodge::moveEnded(QXAIAction& step, BattleManager& controller, bool) const {
    return finish(step, controller, stay);
}

// One that can't be made is over at once: the unit would wait for its end for ever.
bool BattleAIAction_Move::start(QXAIAction& step, BattleManager& controller) const {
    if (!takesItsTurn(step)) return false;
    const bool hasGoal = mode == Mode::flee || (mode == Mode::approach && step.skillToApproach);
    if (!hasGoal || controller.HasBattleState(BattleBuffState_Immobile)) {
        step.progress = Progress::done;
        return false;
    }
    if (!controller.IsCanMove()) return true;
    if (mode == Mode::flee) {
        controller.EscapeMove();
    } else if (approach(skillToApproach(step, controller), controller)) {
        finish(step, controller, stay);
    }
    return true;
}

// Who was near enough from the beginning sets off for nowhere: his blow follows at once.
bool BattleAIAction_Move::moving(QXAIAction& step, BattleManager& controller) const {
    if (mode == Mode::flee || complete(step)) return complete(step);
    const auto skill = skillToApproach(step, controller);
    if (!skill) tellWith("ai_move: cannot find next skill", "[Error]");
    return approach(skill, controller) ? finish(step, controller, stay) : complete(step);
}

// The enemy may have moved meanwhile. But between enemies who stand too close to each other the unit would
// make room for one after the other, for ever.
bool BattleAIAction_Move::moveEnded(QXAIAction& step, BattleManager& controller, bool stopped) const {
    constexpr int kMostWalks = 5;
    const bool goesOn = mode == Mode::approach && !stopped && ++step.walks < kMostWalks;
    return goesOn ? moving(step, controller) : finish(step, controller, stay);
}

bool BattleAIAction_MoveLocation::start(QXAIAction&, BattleManager& controller) const {
    if (controller.HasBattleState(BattleBuffState_Immobile)) return false;
    if (controller.IsCanMove()) controller.HeroMove(target);
    return true;
}

// A path is searched only so far, and a long way takes several. A walk without a path ends inside the call
// that begins it: to try again from there would never end.
bool BattleAIAction_MoveLocation::moveEnded(QXAIAction& step, BattleManager& controller, bool) const {
    const QXBattleUnit* unit = controller.get_Owner();
    if (!unit || unit->get_Location().x >= target.x || step.settingOff) return finish(step, controller, stay);
    step.settingOff = true;
    controller.HeroMove(target);
    step.settingOff = false;
    return false;
}

// ---- casting

const SkillChooseRate& BattleAIAction_Skill::draw() const {
    const auto total = int32_t(choices.back().rate);
    const auto roll = uint32_t(total > 0 ? lrand48() % total : 0);
    return *std::ranges::find_if(choices, [&](const SkillChooseRate& choice) { return choice.rate >= roll; });
}

bool BattleAIAction_Skill::created(QXAIAction& step, BattleManager& controller) const {
    if (step.isFamous()) {
        const auto skills = leadSubject(&HeroParts::skillSubject);
        const auto help = skills ? skills->GetFamousSkill(step.famousSlot) : nullptr;
        step.chosenSkill = help ? help->skill : nullptr;
        return step.chosenSkill;
    }
    if (!takesItsTurn(step) || choices.empty()) return false;
    step.chosenSkill = skillOf(draw(), controller);
    if (!step.chosenSkill) return false;
    if (const auto first = before ? controller.AddAIAction(before.get()) : nullptr)
        first->skillToApproach = step.chosenSkill;
    return true;
}

bool BattleAIAction_Skill::start(QXAIAction& step, BattleManager& controller) const {
    if (step.chosenSkill && step.isFamous()) {
        const auto skills = leadSubject(&HeroParts::skillSubject);
        if (!skills) return false;
        controller.CastSkill(skills->GetFamousSkill(step.famousSlot));
        step.famousSlot = QXAIAction::kNoFamousSlot;
    } else if (step.chosenSkill && controller.FindEnemy()) {
        const int result = controller.CastSkillByAI(step.chosenSkill);
        if (result == Cast_Started) return true;  // it goes on when the skill ends
        if (result == Cast_NoEnergy || result == Cast_CoolingDown) {
            finish(step, controller, stay);  // first: it would end the blow's gesture
            controller.CastSkillByConfigIndex(kNormalAttack);
            return true;
        }
    }
    finish(step, controller, stay);
    return true;
}

// A blow that was under way when a famous person was called is not his.
bool BattleAIAction_Skill::skillEnded(QXAIAction& step, BattleManager& controller) const {
    return !step.isFamous() && finish(step, controller, stay);
}

REF<BattleAIAction> BattleAIAction_Skill::Clone() const {
    REF copy(new BattleAIAction_Skill(*this));
    if (before) copy->before = before->Clone();
    return copy;
}

// The file has each choice's own rate.
void BattleAIAction_Skill::fields(XmlFields& x) {
    BattleAIAction::fields(x);
    x("IdolTime", stay);
    uint32_t sum = 0;
    if (x.reads) {
        x.children("skill", choices);
        std::erase_if(choices, [](const SkillChooseRate& choice) { return choice.rate == 0; });
        for (SkillChooseRate& choice : choices)
            choice.rate = sum += choice.rate;
    } else {
        std::vector<SkillChooseRate> written = choices;
        for (SkillChooseRate& choice : written)
            choice.rate -= std::exchange(sum, choice.rate);
        x.children("skill", written);
    }
    child(x, "ABefore", before);
}

// ---- two in one

bool BattleAIAction_Multi::created(QXAIAction&, BattleManager& controller) const {
    controller.CheckAndRemoveAction();  // its own step
    // The newest runs first.
    for (const BattleAIAction* part : {parts[1].get(), parts[0].get()}) {
        if (part && part->IsValid()) controller.AddAIAction(part);
    }
    return true;
}

bool BattleAIAction_Multi::IsValid() const {
    return areValid(parts);
}

REF<BattleAIAction> BattleAIAction_Multi::Clone() const {
    REF copy(new BattleAIAction_Multi(*this));
    cloneEach(copy->parts);
    return copy;
}

void registerBattleAIActions() {
    auto& factory = BattleAIAction::Factory::GetInstance();
    factory.Register<BattleAIAction_Multi>(0x49817A5A528B3E11, "组合");
    factory.Register<BattleAIAction_Move>(0x47BB23BF528B2F44, "移动");
    factory.Register<BattleAIAction_Dodge>(0x2A55D1F2528B2AEF, "躲避");
    factory.Register<BattleAIAction_Skill>(0xAD8B5F3C528B3A23, "释放技能");
    factory.Register<BattleAIAction_Idol>(0x43B03AB65295744B, "发呆");
}

}  // namespace Tarnhold
