// Binds a skill to its record, its combo and the skill that is attached to it.
#include "Classes/battle/qx_skillunit.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/rules/skill_effectors.h"

namespace Tarnhold {

namespace {

const SkillAttribute* findSkill(unsigned id) {
    return theAtt.table<SkillAttribute>().find(id);
}

const SkillAttribute* findSkill(const _GUID& guid) {
    return guid == _GUID() ? nullptr : theAtt.table<SkillAttribute>().find(guid);
}

// The value with which the skill lists that one as attachable; null when it doesn't.
const int* listedValue(const SkillAttribute& skill, const _GUID& attachable) {
    const auto entry = std::ranges::find(skill.triggerList, attachable, &std::pair<_GUID, int>::first);
    return entry == skill.triggerList.end() ? nullptr : &entry->second;
}

}  // namespace

stl::shared_ptr<QXSkillUnit> QXSkillUnit::make(const SkillAttribute* record,
                                               const stl::shared_ptr<QXBattleUnit>& owner) {
    if (!record || !owner) return nullptr;
    auto unit = stl::shared_ptr<QXSkillUnit>::make();
    unit->owner_ = owner;
    const bool bare = record->castActions.empty() && record->segments.empty();
    const SkillAttribute* firstLevel = bare ? findSkill(record->firstLevel) : nullptr;
    unit->segmentSource = firstLevel ? firstLevel : record;
    unit->ReInitByAtt(record);
    return unit;
}

stl::shared_ptr<QXSkillUnit> QXSkillUnit::make(unsigned id, const stl::shared_ptr<QXBattleUnit>& owner) {
    return make(findSkill(id), owner);
}

stl::shared_ptr<QXSkillUnit> QXSkillUnit::make(const _GUID& guid,
                                               const stl::shared_ptr<QXBattleUnit>& owner) {
    return make(findSkill(guid), owner);
}

// A level that names no follow-up keeps that of the level before.
bool QXSkillUnit::ReInitByAtt(const SkillAttribute* record) {
    if (!record) return false;
    skill = record;
    if (record->triggerSkill != _GUID()) followUp_ = findSkill(record->triggerSkill);
    Reset(true);
    return true;
}

void QXSkillUnit::Reset(bool full) {
    state = CastState::idle;
    segmentIndex = 0;
    castTime = duration = phaseTimer = -1;
    if (!full) return;
    cooldown = -1;
    usedOnce = false;
    ResetContinueSkill();
}

void QXSkillUnit::ResetContinueSkill() {
    pendingFollowUp = nullptr;
    followUpWindow = 0;
}

bool QXSkillUnit::TestSetAttachSkill(unsigned id) const {
    if (id == kDetach) return true;
    const SkillAttribute* candidate = findSkill(id);
    if (!candidate) return false;
    if (candidate->classify != SkillClassify_Attach) return refuse("所选技能不是辅助技能");
    return listedValue(*skill, candidate->firstLevel) || refuse("所选技能不是该主动技能的可选辅助技能");
}

bool QXSkillUnit::SetAttachSkill(unsigned id) {
    if (!TestSetAttachSkill(id)) return false;
    attached_ = id == kDetach ? nullptr : findSkill(id);
    if (const int* value = attached_ ? listedValue(*skill, attached_->Guid) : nullptr) attachValue = *value;
    return true;
}

unsigned QXSkillUnit::GetAttachSkillId() const {
    return attached_ ? attached_->ID : 0;
}

XString QXSkillUnit::GetSkillEffectDesc(PassiveSkillState state, TPoint<int32_t> amount) {
    const BuffStateShowAttribute* row = rowOrNothing(battleTables().buffStates, unsigned(state));
    if (state == PassiveSkillState_Inverted) amount = {int(-int64_t(amount.x)), int(-int64_t(amount.y))};
    return row ? row->title + describeAmount(amount) : XString();
}

XString QXSkillUnit::GetSkillEffectDesc(const SkillAttribute* record) {
    if (!record) return {};
    const SkillClassify kind = record->classify;
    if (kind == SkillClassify_Passive) return GetSkillEffectDesc(record->passive, record->passiveValue);
    if (kind != SkillClassify_Attach && kind != SkillClassify_Famous) return {};
    const auto* buff = dynamic_cast<const SkillEffector_Buff*>(record->effector.get());
    return buff ? GetSkillEffectDesc(buff->state, buff->value) : XString();
}

}  // namespace Tarnhold
