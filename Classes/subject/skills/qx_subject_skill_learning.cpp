// Learning and raising skills, and the red dots that invite to it.
#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/subject/skills/skill_due.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {
namespace {

constexpr char kLevelTooLow[] = "你的等级与该技能要求不符";
constexpr char kLineUnknown[] = "数据错误，进阶技能未设置初始技能数据";

bool hasLevelFor(const HeroParts& hero, const SkillAttribute& record) {
    return unsigned(hero.get_Level()) >= record.requiredLevel;
}

bool testFitsHero(const QXSkillSubject& skills, const SkillAttribute& record, const char* levelTooLow) {
    const HeroParts& hero = *skills.get_Owner();
    if (!hasLevelFor(hero, record)) return refuse(levelTooLow);
    if (!record.admits(hero.get_Profession())) return refuse("你的职业与该技能要求不符");
    return !skills.FindSkill(record.ID, false) || refuse("已学过该技能了");
}

bool testPrice(const HeroParts& hero, const SkillAttribute& record) {
    if (!hero.testPay(Money_Copper, record.learnCopper) || !hero.testPay(Money_Gold, record.learnGold))
        return false;
    return unsigned(hero.unit().Wallet_NumOfItem(record.learnItem)) >= record.learnItemCount ||
           refuse("你的物品不足");
}

bool send(const Request<NetPacket_Int>& request, const SkillAttribute& record) {
    return sendAndLog(request(int32_t(record.ID)), Log_Skills, request.id == kRaiseSkill.id, record.ID);
}

bool holds(std::span<const QXSkillSubject::Slot> slots, const QXSkillSubject::Skill& unit) {
    return std::ranges::any_of(slots, [&](auto& slot) { return slot.lock() == unit; });
}

}  // namespace

// ---- For the red dots

std::span<const _GUID> learnableLines(const HeroParts* hero, SkillClassify kind) {
    if (!hero || !hero->unit().get_Record()) return {};
    const auto& lines = hero->unit().get_Record()->learnableSkills;
    const auto found = lines.find(kind);
    return found == lines.end() ? std::span<const _GUID>() : found->second;
}

bool hasLevelAndItemsFor(const HeroParts& hero, const SkillAttribute* record) {
    if (!record || !hasLevelFor(hero, *record)) return false;
    if (!record->learnItem) return true;
    const QXWallet* backpack = hero.get_Wallet(WalletClassify::Backpack);
    return backpack &&
           unsigned(backpack->NumOfItem(record->learnItem)) >= std::max(record->learnItemCount, 1u);
}

bool canRaise(const HeroParts& hero, const SkillAttribute& present) {
    const SkillAttribute* next = theAtt.table<SkillAttribute>().find(present.nextLevel);
    return hasLevelAndItemsFor(hero, next) && hero.canPay(Money_Copper, next->learnCopper) &&
           hero.canPay(Money_Gold, next->learnGold);
}

// ---- Learning

bool QXSkillSubject::LearnSkill(const SkillAttribute* record) {
    if (!record) return refuse("不存在的技能");
    return testFitsHero(*this, *record, kLevelTooLow) && testPrice(*owner_, *record) &&
           send(kLearnSkill, *record);
}

bool QXSkillSubject::LearnSkill(unsigned skillId) {
    return LearnSkill(theAtt.table<SkillAttribute>().find(skillId));
}

bool QXSkillSubject::TestLearnSkill(const _GUID& guid) const {
    const SkillAttribute* record = theAtt.table<SkillAttribute>().find(guid);
    if (!record || !testFitsHero(*this, *record, kLevelTooLow)) return false;
    return record->level == 1 || refuse(record->firstLevel ? "数据错误，不是初始技能" : kLineUnknown);
}

bool QXSkillSubject::UpLevelSkill(unsigned nextLevelId) {
    const SkillAttribute* record = theAtt.table<SkillAttribute>().find(nextLevelId);
    if (!record) return refuse("不存在的技能");
    if (!testFitsHero(*this, *record, "你的等级未达到升级技能的要求")) return false;
    if (record->level != 1 && !record->firstLevel) return refuse(kLineUnknown);
    const Skill present = FindSameTypeSkill(record->firstLevel);
    if (record->level == 1 || !present) return refuse("还未学习过该技能");
    if (present->skill->level + 1 != record->level) return refuse("请先学习低等级技能");
    return testPrice(*owner_, *record) && send(kRaiseSkill, *record);
}

// A skill that is raised stays the same object, and so keeps its keys and slots.
void QXSkillSubject::SynchLearnNewSkill(unsigned skillId) {
    const SkillAttribute* record = theAtt.table<SkillAttribute>().find(skillId);
    if (!record || FindSkill(skillId, false)) return;  // after a lost connection the server tells all again
    if (const Skill present = FindSameTypeSkill(record->firstLevel)) {
        present->ReInitByAtt(record);
        if (record->classify == SkillClassify_Passive && holds(passiveSkills, present)) UpdateBD();
        skillEvent(SkillEvent_UpLevel, record->classify, skillId, int(record->level));
    } else if (const Skill unit = QXSkillUnit::make(record, get_Master())) {
        learnedSkills.push_back(unit);
        skillEvent(SkillEvent_Learned, record->classify, skillId, int(record->level));
    }
}

bool QXSkillSubject::IsShowActiveNotify() const {
    return std::ranges::any_of(learnableLines(owner_, SkillClassify_Active), [&](const _GUID& line) {
        const Skill unit = FindSameTypeSkill(line);
        return unit && holds(configSkills, unit) && canRaise(*owner_, *unit->skill);
    });
}

bool QXSkillSubject::IsShowPassiveNotify() const {
    if (!owner_ || !owner_->skillSubject) return false;
    return std::ranges::any_of(learnableLines(owner_, SkillClassify_Passive), [&](const _GUID& line) {
        const Skill unit = FindSameTypeSkill(line);
        if (!unit)
            return hasLevelAndItemsFor(*owner_,
                                       theAtt.table<SkillAttribute>().find(line));  // whatever it costs
        return holds(passiveSkills, unit) && canRaise(*owner_, *unit->skill);
    });
}

}  // namespace Tarnhold
