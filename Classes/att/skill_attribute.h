// A skill at one of its levels.
#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/passive_skill_state.h"
#include "Classes/att/row_lookup.h"
#include "Classes/att/skill_action.h"
#include "Classes/att/skill_effector.h"
#include "Classes/common/bits.h"

namespace Tarnhold {

enum SkillClassify : int32_t {
    SkillClassify_Active = 0,
    SkillClassify_Passive = 1,
    SkillClassify_Attach = 2,  // joined to an active skill
    SkillClassify_Item = 3,
    SkillClassify_XP = 5,
    SkillClassify_Famous = 6,  // a famous person's help
};

// The projectile of a segment. Any other value launches none, and then nothing is hit.
enum SkillTrail : int32_t {
    SkillTrail_None = 0,  // the segment hits at once
    SkillTrail_Line = 1,
    SkillTrail_Circle = 2,        // around the caster
    SkillTrail_CarryingLine = 5,  // takes its targets along
    SkillTrail_ParaCurve = 6,
    SkillTrail_FollowTarget = 7,
    SkillTrail_WithAttacker = 8,
};

using SkillSegmentAction = StepHolder<SkillActionAtt>;

// One hit of a skill.
struct SkillSegmentAttribute {
    uint32_t delay = 0;  // ms until the next segment

    // The area that is hit, in cells: how far its centre lies before and above the caster, and its size.
    uint32_t origin = 0, originHeight = 0;
    uint32_t rangeWidth = 0, rangeHeight = 0;

    uint32_t stunTime = 0;  // ms
    uint32_t hitTimes = 0;  // on each unit in the area

    int32_t trail = SkillTrail_None;
    int32_t spriteHit = 0;                         // 0: once for each target; 2: it ends at its first hit
    XString spriteAction;                          // its animation
    int32_t spriteDistance = 0, spriteRadius = 0;  // points
    int32_t spriteTime = 0, spriteInterval = 0;    // ms of its flight, and between its hits
    bool spriteDragsCaster = false;

    std::vector<SkillSegmentAction> actions, spriteDeadActions, spriteHitActions;

    void fields(XmlFields& x);
};

// A copy shares the effector and the steps.
class SkillAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/SkillAttribute.xml", 0xC5FD66BB50FDFCB6};

    XString remarks, description, icon;
    SkillClassify classify = SkillClassify_Active;
    uint32_t combatValue = 0;
    _GUID famousPerson;

    // All levels of a skill make up a line, which is known by its first.
    uint32_t level = 1;
    _GUID firstLevel, nextLevel;

    // Learning it
    uint32_t requiredLevel = 0;
    uint32_t professions = 0;  // bit n admits profession n
    uint32_t learnCopper = 0, learnGold = 0;
    _GUID learnItem;
    uint32_t learnItemCount = 0;

    // Casting it
    uint32_t mana = 0;  // from 10000 on: a share of what the caster has
    bool costsLife = false;
    _GUID useItem;
    uint32_t goldCost = 0;
    int32_t scene = 0;
    uint32_t cooldown = 0, duration = 0, castTime = 0;  // ms; the cast is the first part of the duration
    bool noXP = false, flagB = false;

    // What it does
    bool physical = true;
    int32_t damage = 0;               // on top of the caster's attack
    int32_t damageMultiplier = 1000;  // per mille; 0: it does no damage
    int32_t stiff = 0;
    std::vector<SkillSegmentAttribute> segments;
    REF<SkillEffector> effector;
    PassiveSkillState passive = PassiveSkillState_None;
    BattleData::Stat passiveValue;

    // What goes with it
    _GUID triggerSkill;                              // the next blow of a combo
    int32_t triggerTime = 0;                         // ms in which that can follow
    std::vector<std::pair<_GUID, int>> triggerList;  // the lines that can be attached, each with a value

    // How it looks
    std::vector<SkillSegmentAction> castActions;
    XString hitEffect;
    std::vector<XString> refs, acts;  // files and act names to have ready before a battle

    const SkillSegmentAttribute* GetSegment(unsigned index) const { return rowOrNothing(segments, index); }
    bool admits(int profession) const { return hasBit(professions, profession); }

    void fields(XmlFields& x) override;
};

// A skill among those that an AI chooses from.
struct SkillChooseRate {
    _GUID skill;
    uint32_t index = 0;
    uint32_t rate = 1000;

    void fields(XmlFields& x) {
        x("Skill", skill)("Index", index)("Rate", rate);
        if (x.reads && !x.node.FindAttrib("Rate")) rate = SkillChooseRate().rate;  // else it is never chosen
    }
};

}  // namespace Tarnhold
