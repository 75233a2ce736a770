// The hero's skills: which he has learned, on which keys and in which slots they are, and which go to battle.
#pragma once

#include <array>
#include <vector>

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class QXSkillUnit;
class SkillAttribute;
enum SkillClassify : int32_t;

// With the meaning of the event's last argument.
enum SkillEventClassify : int {
    SkillEvent_Learned = 0,      // the skill's level
    SkillEvent_UpLevel = 1,      // its new level
    SkillEvent_ShortcutKey = 2,  // the key
    SkillEvent_Passive = 3,      // the slot
    SkillEvent_XP = 5,           // 0
    SkillEvent_AfterAttack = 6,  // the cooldown in ms
    SkillEvent_Famous = 7,       // the slot
};

constexpr unsigned MAX_CONFIG_SKILLS = 5;

class QXSkillSubject : public NamedSubject<QXSkillSubject> {
public:
    static constexpr char kName[] = "Skill";
    static constexpr unsigned kNoSkill = ~0u;  // in place of an id: empties a key or a slot

    using Skill = stl::shared_ptr<QXSkillUnit>;
    using Slot = stl::weak_ptr<QXSkillUnit>;

    Tovic::MultDelegate<void(SkillEventClassify, SkillClassify, unsigned skillId, int)> skillEvent;

    std::vector<Skill> learnedSkills;
    std::array<Slot, MAX_CONFIG_SKILLS> configSkills;  // key 0 is the normal attack
    std::array<Slot, 5> passiveSkills;
    Slot xpSkill;
    std::array<Slot, 2> famousSkills;
    std::vector<Slot> battleSkills;

    int SerializeXml(XmlNode& node, int load, int flags) override;  // only reads

    // Look-ups; empty when nothing fits.
    Skill GetConfigSkill(unsigned key) const;
    Skill GetFamousSkill(unsigned slot) const;
    Skill GetXPSkill() const { return xpSkill.lock(); }
    Skill FindSkill(unsigned id, bool inBattle) const;
    Skill FindSkill(const _GUID& guid, bool inBattle) const;
    Skill FindSameTypeSkill(const _GUID& firstLevel) const;  // the hero's level of that line
    bool HasLearnedFamousSkill() const;

    // Keys and slots. A request answers whether it was sent, and only the server's answer changes anything.
    bool SetShortcutKey(unsigned skillId, unsigned key);
    bool SetPassiveSkill(unsigned skillId, unsigned slot);
    bool SetXPSkill(unsigned skillId);
    bool SetFamousSkill(unsigned skillId, unsigned slot);
    void SynchShortcutKey(unsigned skillId, unsigned key);
    void OnSetPassiveSkill(unsigned skillId, unsigned slot);
    void OnSetXPSkill(unsigned skillId);
    void OnSetFamousSkill(unsigned skillId, unsigned slot);

    // Learning. To raise a skill is to learn the record of its next level.
    bool LearnSkill(const SkillAttribute* record);
    bool LearnSkill(unsigned skillId);
    bool TestLearnSkill(const _GUID& guid) const;  // from a book: a first level, whatever its price
    bool UpLevelSkill(unsigned nextLevelId);
    void SynchLearnNewSkill(unsigned skillId);

    // Red dots: something can be raised or learned.
    bool IsShowActiveNotify() const;
    bool IsShowPassiveNotify() const;
    bool IsShowNotify() const { return IsShowActiveNotify() || IsShowPassiveNotify(); }

    // Battle
    void InitBattleSkillVector();
    void ResetBattleSkills(bool full);  // full: the cooldowns too
    void AfterAttack(unsigned skillId, unsigned cooldownMs);
    Skill LearnItemSkill(const SkillAttribute* record);  // for an item that casts; the server isn't told
    void UpdateBD();                                     // the share of the passive slots
};

void addPassiveSkill(BattleData& share, const SkillAttribute& record);

}  // namespace Tarnhold
