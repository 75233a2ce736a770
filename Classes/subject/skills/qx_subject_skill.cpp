// The learned skills, their keys and slots, and the list that goes to battle.
#include "Classes/subject/skills/qx_subject_skill.h"

#include <algorithm>
#include <span>

#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {
namespace {

using Skill = QXSkillSubject::Skill;

constexpr int kMostFollowUps = 2;

// The first of the learned skills, or of those in battle, whose record has that value in that member.
template <class Member, class Value>
Skill findBy(const QXSkillSubject& subject, bool inBattle, Member member, const Value& value) {
    auto fits = [&](const Skill& unit) { return unit && unit->skill->*member == value; };
    if (inBattle) {
        auto found = std::ranges::find_if(subject.battleSkills, fits, &QXSkillSubject::Slot::lock);
        return found == subject.battleSkills.end() ? nullptr : found->lock();
    }
    auto found = std::ranges::find_if(subject.learnedSkills, fits);
    return found == subject.learnedSkills.end() ? nullptr : *found;
}

bool put(const Request<NetPacket_IntInt>& where, unsigned skillId, unsigned place) {
    return sendRequest(where(int32_t(skillId), int32_t(place)));
}

}  // namespace

void addPassiveSkill(BattleData& share, const SkillAttribute& record) {
    const BattleData::Stat amount = record.passiveValue;
    if (record.passive == PassiveSkillState_Inverted)
        return addPassiveState(share, PassiveSkillState_PhysicDamage, amount);
    if (record.passive < PassiveSkillState_Lowers) return addPassiveState(share, record.passive, amount);

    const auto lowered = PassiveSkillState(record.passive - PassiveSkillState_Lowers);
    if (lowered == PassiveSkillState_Stiff) return;  // no skill lowers that one
    addPassiveState(share, lowered, {int(-int64_t(amount.x)), int(-int64_t(amount.y))});
}

int QXSkillSubject::SerializeXml(XmlNode& node, int load, int) {
    if (!load) return 1;
    XmlFields x(node, true);

    learnedSkills.clear();  // the server may send the document again
    std::vector<uint32_t> active, others;
    x("Active", active)("Passive", others);
    for (uint32_t id : active) {
        Skill unit = QXSkillUnit::make(id, get_Master());
        if (!unit) continue;
        const SkillClassify kind = unit->skill->classify;
        if (kind == SkillClassify_Active || kind == SkillClassify_Attach) learnedSkills.push_back(unit);
    }
    for (uint32_t id : others) {
        if (Skill unit = QXSkillUnit::make(id, get_Master())) learnedSkills.push_back(unit);
    }

    auto readSlots = [&](char letter, std::span<Slot> slots) {
        for (size_t i = 0; i < slots.size(); ++i) {
            const char name[] = {letter, char('0' + i), '\0'};
            uint32_t id;
            x(name, id);
            slots[i] = id != 0 ? FindSkill(id, false) : nullptr;
        }
    };
    readSlots('c', configSkills);
    readSlots('p', passiveSkills);
    readSlots('f', famousSkills);
    uint32_t xp;
    x("XP", xp);
    if (xp != 0) xpSkill = FindSkill(xp, false);

    if (!std::ranges::all_of(passiveSkills, &Slot::expired)) UpdateBD();
    InitBattleSkillVector();
    return 1;
}

// ---- Look-ups

Skill QXSkillSubject::GetConfigSkill(unsigned key) const {
    return key < configSkills.size() ? configSkills[key].lock() : nullptr;
}

Skill QXSkillSubject::GetFamousSkill(unsigned slot) const {
    return slot < famousSkills.size() ? famousSkills[slot].lock() : nullptr;
}

Skill QXSkillSubject::FindSkill(unsigned id, bool inBattle) const {
    return findBy(*this, inBattle, &SkillAttribute::ID, id);
}

Skill QXSkillSubject::FindSkill(const _GUID& guid, bool inBattle) const {
    return findBy(*this, inBattle, &SkillAttribute::Guid, guid);
}

Skill QXSkillSubject::FindSameTypeSkill(const _GUID& firstLevel) const {
    return firstLevel ? findBy(*this, false, &SkillAttribute::firstLevel, firstLevel) : nullptr;
}

bool QXSkillSubject::HasLearnedFamousSkill() const {
    return bool(findBy(*this, false, &SkillAttribute::classify, SkillClassify_Famous));
}

// ---- Requests

bool QXSkillSubject::SetShortcutKey(unsigned skillId, unsigned key) {
    if (key >= MAX_CONFIG_SKILLS) return refuse("MAX_CONFIG_SKILLS");
    if (key == 0) return refuse("普通攻击技能快捷键不能配置");
    if (skillId == kNoSkill) return put(kSetSkillKey, skillId, key);
    const Skill unit = FindSkill(skillId, false);
    if (!unit) return refuse("还未习得该技能");
    if (unit == GetConfigSkill(0)) return refuse("普通攻击的快捷键不能变更");
    return put(kSetSkillKey, skillId, key);
}

bool QXSkillSubject::SetPassiveSkill(unsigned skillId, unsigned slot) {
    if (slot >= passiveSkills.size()) return false;
    if (skillId == kNoSkill) return !passiveSkills[slot].expired() && put(kSetPassiveSkill, skillId, slot);
    const Skill unit = FindSkill(skillId, false);
    if (!unit) return refuse("还未习得该技能");
    if (unit->skill->classify != SkillClassify_Passive) return refuse("不是被动技能");
    return put(kSetPassiveSkill, skillId, slot);
}

bool QXSkillSubject::SetXPSkill(unsigned skillId) {
    return FindSkill(skillId, false) && sendRequest(kSetXPSkill(int32_t(skillId)));
}

bool QXSkillSubject::SetFamousSkill(unsigned skillId, unsigned slot) {
    if (slot >= famousSkills.size()) return false;
    if (skillId == kNoSkill) return !famousSkills[slot].expired() && put(kSetFamousSkill, skillId, slot);
    const Skill unit = FindSkill(skillId, false);
    if (!unit) return false;
    if (unit->skill->classify != SkillClassify_Famous) return refuse("不是援助技能");
    return put(kSetFamousSkill, skillId, slot);
}

// ---- The server's answers

// The battle list stays as it is: it is built anew before each battle.
void QXSkillSubject::SynchShortcutKey(unsigned skillId, unsigned key) {
    if (key == 0 || key >= MAX_CONFIG_SKILLS) return toast("找不到技能 nConfigIndex ");
    const Skill unit = FindSkill(skillId, false);
    if (!unit && skillId != kNoSkill) return toast("找不到技能 pSkillUnit ");
    for (unsigned other = 1; other < MAX_CONFIG_SKILLS; ++other) {
        if (GetConfigSkill(other) == unit) configSkills[other].reset();
    }
    configSkills[key] = unit;
    skillEvent(SkillEvent_ShortcutKey, SkillClassify_Active, skillId, int(key));
}

void QXSkillSubject::OnSetPassiveSkill(unsigned skillId, unsigned slot) {
    if (slot >= passiveSkills.size()) return;
    passiveSkills[slot] = FindSkill(skillId, false);
    UpdateBD();
    skillEvent(SkillEvent_Passive, SkillClassify_Passive, skillId, int(slot));
}

void QXSkillSubject::OnSetXPSkill(unsigned skillId) {
    xpSkill = FindSkill(skillId, false);
    skillEvent(SkillEvent_XP, SkillClassify_XP, skillId, 0);
}

void QXSkillSubject::OnSetFamousSkill(unsigned skillId, unsigned slot) {
    if (slot >= famousSkills.size()) return;
    famousSkills[slot] = FindSkill(skillId, false);
    InitBattleSkillVector();
    skillEvent(SkillEvent_Famous, SkillClassify_Famous, skillId, int(slot));
}

// ---- Battle

void QXSkillSubject::InitBattleSkillVector() {
    battleSkills.clear();
    auto add = [&](const Skill& unit) {
        if (!unit) return;
        battleSkills.push_back(unit);
        unit->Reset(true);
    };

    Skill blow = GetConfigSkill(0);
    for (int followUps = 0; blow && followUps <= kMostFollowUps; ++followUps) {
        add(blow);
        const SkillAttribute* next = blow->GetContinuousSkill();
        blow = next ? FindSkill(next->ID, false) : nullptr;
    }
    for (unsigned key = 1; key < MAX_CONFIG_SKILLS; ++key) {
        const Skill unit = GetConfigSkill(key);
        add(unit);
        if (unit && unit->GetAttachSkill()) add(FindSkill(unit->GetAttachSkillId(), false));
    }
    for (const Slot& slot : famousSkills) {
        add(slot.lock());
    }
}

void QXSkillSubject::ResetBattleSkills(bool full) {
    for (const Skill& unit : learnedSkills) {
        unit->Reset(full);
        unit->pendingFollowUp = nullptr;
    }
}

void QXSkillSubject::AfterAttack(unsigned skillId, unsigned cooldownMs) {
    skillEvent(SkillEvent_AfterAttack, SkillClassify_Active, skillId, int(cooldownMs));
}

Skill QXSkillSubject::LearnItemSkill(const SkillAttribute* record) {
    if (!record || record->classify != SkillClassify_Item) return nullptr;
    if (Skill known = FindSkill(record->Guid, true)) return known;
    Skill unit = QXSkillUnit::make(record, get_Master());
    if (!unit) return nullptr;
    battleSkills.push_back(unit);
    learnedSkills.push_back(unit);
    return unit;
}

void QXSkillSubject::UpdateBD() {
    battleShare = {};
    for (const Slot& slot : passiveSkills) {
        if (const Skill unit = slot.lock()) addPassiveSkill(battleShare, *unit->skill);
    }
    StrikeDirty(this);
}

}  // namespace Tarnhold
