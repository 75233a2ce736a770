// What the guild's level opens: prayers, donations for its skills, and those skills' share of the hero's
// figures.
#include "Classes/att/attribute_content.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/guild.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"

namespace Tarnhold {

bool QXGuildSubject::IsStartFunction(unsigned function) const {
    auto row = rowOrLast(guildTables().guildFunctions, function);
    return guild && row && guild->level >= unsigned(row->guildLevel);
}

// ---- The hall

bool QXGuildSubject::Activity_TestContribution(unsigned row, bool pay) const {
    if (!testInGuild()) return false;
    if (!IsStartFunction(kHall)) return refuse("你还未开启宗门大厅");
    return guild->Activity_TestContribution(heroName(), row, pay);
}

bool QXGuildSubject::Activity_Contribution(unsigned row) {
    return Activity_TestContribution(row, true) && guild->Activity_Contribution(heroName(), row);
}

bool QXGuildSubject::SureUp() {
    return sendRequest(kRaiseGuild());
}

bool QXGuildSubject::OnGetTiLi() {
    return sendRequest(kTakeGuildStamina());
}

bool QXGuildSubject::Activity_Lottery() const {
    return testInGuild() && guild->Activity_Lottery(heroName());
}

void QXGuildSubject::Activity_LotteryOnAward(unsigned award, unsigned second, unsigned third) {
    fire(GuildEvent::LotteryAward, int(award));
    fire(GuildEvent::LotteryState, int(third << 4 | (second & 0xF)));
}

void QXGuildSubject::UpdateGuildLevel(int level) {
    if (!guild) return;
    guild->level = uint8_t(level);
    guild->RefreshSkill();
    UpdateBD();
    tellGuild(translateFormat("宗门成功升至【%d级】，大家鼓爪庆祝啊~", level));
    fire(GuildEvent::Level, level);
}

// ---- The hero's own share in it

bool QXGuildSubject::TestChgBit(unsigned bit, bool wanted) const {
    return bool(bits >> std::min(bit & 0xFF, 31u) & 1) != wanted;
}

void QXGuildSubject::ChgBit(int word) {
    bits = word;
    fire(GuildEvent::Bits, word);
}

bool QXGuildSubject::TestChgContribution(int change) const {
    return change >= 0 || int64_t(spendableContribution) + change >= 0;
}

void QXGuildSubject::ChgContribution(int value) {
    const int before = std::exchange(spendableContribution, value);
    fire(GuildEvent::SpendableChanged, int(int64_t(value) - before));
}

void QXGuildSubject::ContributionChanged(unsigned value) {
    if (!guild) return;
    totalContribution = value;
    fire(GuildEvent::TotalContribution, int(value));
}

// ---- Help

int QXGuildSubject::helpsEachDay(int guildLevel) {
    constexpr int kLastLevel = 10;
    return guildLevel < 1 ? 0 : 3 + (std::min(guildLevel, kLastLevel) - 1) / 3;
}

int QXGuildSubject::getHelpsLeft() const {
    return guild ? std::max(helpsEachDay(guild->level) - std::max(guildHelpCount, 0), 0) : 0;
}

// ---- The academy

bool QXGuildSubject::Activity_TestMaterial(unsigned row, bool pay, unsigned skillIndex) const {
    if (!testInGuild()) return false;
    if (!IsStartFunction(kAcademy)) return refuse("你还未开启宗门书院");
    const GuildSkillAtt* allowed = nullptr;
    if (!guild->GetSkillAttSturct(skillIndex, &allowed)) return refuse("此技能没达到升级条件");

    const SkillAttribute& skill = *guild->skills[skillIndex].record;
    if (int64_t(skill.level) < allowed->maxSkillLevel)
        return guild->Activity_TestActivity_Material(heroName(), row, pay);
    if (!skill.nextLevel) return refuse("宗门技能已经达到最高级");
    return refuseWith(
        translateFormat("宗门等级达到%d等级后才可捐献", GetSkillUpForGuildLevel(skillIndex, &skill)));
}

bool QXGuildSubject::Activity_Material(unsigned row, unsigned skillIndex) {
    return Activity_TestMaterial(row, true, skillIndex) &&
           guild->Activity_ActivityMaterial(heroName(), row, skillIndex);
}

int QXGuildSubject::GetSkillUpForGuildLevel(unsigned skillIndex, const SkillAttribute* record) const {
    auto rows = QXGuild::skillRows(skillIndex);
    if (!guild || !record || !rows) return 0;
    const QXGuild::SkillInfo* known = guild->GetSkillInfoForIndex(skillIndex);
    auto higher =
        firstRow(*rows, [&](const GuildSkillAtt& row) { return row.maxSkillLevel > int64_t(record->level); });
    return known && known->record && higher ? higher->guildLevel : guild->level;
}

bool QXGuildSubject::IsStudySkill(const _GUID& firstLevel) const {
    return guild && std::ranges::any_of(guild->skills, [&](const QXGuild::SkillInfo& skill) {
               return skill.record && skill.record->firstLevel == firstLevel;
           });
}

bool QXGuildSubject::UpdateGuildSkillLevel(const _GUID& skill, unsigned skillIndex) {
    if (!guild) return false;
    guild->GuildAddSkill(skill, skillIndex);
    UpdateBD();
    return true;
}

void QXGuildSubject::UpdateGuildSkillExp(unsigned exp, unsigned skillIndex) {
    if (guild) guild->GuildSkillExp(exp, skillIndex);
}

void QXGuildSubject::UpdateBD() {
    battleShare = {};
    StrikeDirty(this);
    for (const _GUID& guid : guild ? guild->GetSkillGuid() : std::vector<_GUID>()) {
        const SkillAttribute* skill = theAtt.table<SkillAttribute>().find(guid);
        if (!skill) continue;
        const bool inverted = skill->passive == PassiveSkillState_Inverted;
        addPassiveState(battleShare, inverted ? PassiveSkillState_PhysicDamage : skill->passive,
                        skill->passiveValue);
    }
    owner_->figures->UpdataGuildCombat();
}

}  // namespace Tarnhold
