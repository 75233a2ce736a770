// The guild's skills, and the prayers and donations with which its members raise it and them.
#include "Classes/att/attribute_content.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/guild.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

constexpr uint32_t kMostContribution = 99'999;

// Above 0 a price is gold, below it copper.
bool testPrice(const HeroParts& hero, int price) {
    return price == 0 || hero.testPay(price > 0 ? Money_Gold : Money_Copper, std::abs(int64_t(price)));
}

bool hasPrayersLeft(const HeroParts& hero) {
    auto vip = hero.vip();
    return vip && hero.guildSubject && hero.guildSubject->prayerCount < vip->guildPrayers;
}

}  // namespace

// ---- Skills. The guild's n-th skill is the table's n-th.

const QXGuild::SkillInfo* QXGuild::GetSkillInfoForIndex(unsigned index) const {
    return rowOrNothing(skills, index);
}

const std::vector<GuildSkillAtt>* QXGuild::skillRows(unsigned index) {
    auto first = rowOrNothing(guildTables().guildSkills, index);
    return first ? rowOrNothing(guildTables().guildSkillRowsOfSkill, unsigned(first->skill)) : nullptr;
}

bool QXGuild::GetSkillAttSturct(unsigned index, const GuildSkillAtt** out) const {
    const SkillInfo* skill = GetSkillInfoForIndex(index);
    auto rows = skillRows(index);
    if (!skill || !skill->record || !rows) return false;
    for (auto row = rows->end() - 1; row != rows->begin(); --row) {
        if (row->guildLevel > level || row->maxSkillLevel < int64_t(skill->record->level)) continue;
        *out = &*row;
        return true;
    }
    return false;
}

size_t QXGuild::GuildSkillExp(unsigned amount, unsigned index) {
    if (index < skills.size()) skills[index].exp = amount;
    return skills.size();
}

void QXGuild::GuildAddSkill(const _GUID& guid, unsigned index) {
    if (!guid || index >= skills.size()) return;
    skills[index].guid = guid;
    skills[index].record = theAtt.table<SkillAttribute>().find(guid);
    RefreshSkill();
}

// By the record: after a guild info the skill's own GUID names only its first level.
void QXGuild::RefreshSkill() {
    openSkills.clear();
    for (unsigned index = 0; index < skills.size(); ++index) {
        if (const GuildSkillAtt * row; GetSkillAttSturct(index, &row))
            openSkills.push_back(skills[index].record->Guid);
    }
}

// ---- Donations

bool QXGuild::MemberTestContributionChange(const XString& member, int change) const {
    auto found = findMember(member);
    if (!found) return false;
    if (change <= 0) return int64_t(found->contribution) + change >= 0 || refuse("你的贡献值不足");
    if (found->contribution > kMostContribution)
        toast("你的贡献值已达到最大，将只增加宗门经验而不增加个人贡献值");
    return true;
}

bool QXGuild::Activity_TestActivity_Material(const XString& member, unsigned kind, bool checkMoney) const {
    auto hero = leadHero();
    auto donation = rowOrNothing(guildTables().guildDonations, kind);
    if (member.IsEmpty() || !hero || !donation) return false;
    if (checkMoney && !testPrice(*hero, donation->price)) return false;
    return MemberTestContributionChange(member, donation->contribution);
}

bool QXGuild::Activity_ActivityMaterial(const XString& member, unsigned kind, unsigned skillIndex) const {
    return Activity_TestActivity_Material(member, kind, true) &&
           sendRequest(kDonateToGuild(int32_t(kind), int32_t(skillIndex)));
}

// A prayer is a donation with a daily limit.
bool QXGuild::Activity_TestContribution(const XString& member, unsigned kind, bool checkMoney) const {
    auto hero = leadHero();
    if (member.IsEmpty() || !hero || kind >= guildTables().guildDonations.size()) return false;
    if (!hasPrayersLeft(*hero)) return refuse("已经达到最大祈福次数！");
    return Activity_TestActivity_Material(member, kind, checkMoney);
}

bool QXGuild::Activity_Contribution(const XString& member, unsigned kind) const {
    return Activity_TestContribution(member, kind, true) && sendRequest(kPrayInGuild(int32_t(kind)));
}

}  // namespace Tarnhold
