// What the members do for their guild and have from it: prayers raise the guild, donations its skills, each
// day brings a gift, and one helps the other in a battle. Whether the guild's level allows it is left to the
// client.
#include "Classes/att/attribute_content.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/player_name.h"
#include "Classes/netpkt/packets_guild.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "localserver/answers.h"
#include "localserver/battle.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr uint16_t kLevel = messageId("SynchGuildLev"), kExp = messageId("SynchGuildExp"),
                   kContribution = messageId("GuildMemberContributionChange"),
                   kSpendable = messageId("GuildMyConsumeContribution"), kPrayers = messageId("GuildQiFuNum"),
                   kSkillExp = messageId("SynchGuildSkillExp");

constexpr unsigned kTaken = 1;  // the day's gift

Guild& guildOf(Session& session) {
    return session.hero().society.guild;
}

// Pays for a prayer or a donation and credits the hero with it. Null when he can't make it.
const GuildContributionAtt* contribute(Session& session, int kind) {
    Hero& hero = session.hero();
    auto member = findByName(guildOf(session).members, hero.name);
    auto row = rowOrNothing(guildTables().guildDonations, kind);
    if (!member || !row || !session.payEither(row->price)) return nullptr;
    member->contribution += unsigned(row->contribution);
    guildOf(session).saving += unsigned(row->contribution);
    session.grant(SingleValue_Reputation, unsigned(row->prestige));
    const auto now = int32_t(member->contribution);
    session.send(
        NetPacket_IntIntIntString(kContribution, now, row->contribution << 4 | 1, row->points, hero.name));
    session.send(NetPacket_Int(kSpendable, now));
    return row;
}

}  // namespace

// ---- The hall

void answerPrayer(Session& session, const NetPacket_Int& request) {
    auto prayer = contribute(session, request.value);
    if (!prayer) return;
    guildOf(session).exp += unsigned(prayer->points);
    session.send(NetPacket_Int(kExp, int32_t(guildOf(session).exp)));
    session.send(NetPacket_Int(kPrayers, ++session.hero().society.prayers));
    session.send(NetPacket_IntString(request.id, request.value, session.hero().name));
    session.count(DailyCounter_Prayers);
}

void answerRaiseGuild(Session& session, const NetPacket_Null&) {
    Guild& guild = guildOf(session);
    const auto& levels = guildTables().guildLevels;
    if (!guild) return;
    if (guild.level + 1 >= std::ssize(levels)) return session.refuse(Topic::other, "宗门已经是最高级了");
    const auto needed = unsigned(levels[size_t(guild.level)].exp);
    if (guild.exp < needed) return;
    guild.exp -= needed;
    session.send(NetPacket_Int(kLevel, ++guild.level));
    session.send(NetPacket_Int(kExp, int32_t(guild.exp)));
}

void answerGuildGift(Session& session, const NetPacket_Null&) {
    const auto* level = rowOrLast(guildTables().guildLevels, guildOf(session).level);
    if (!guildOf(session) || !level || session.hero().GetSingleValue(SingleValue_Guild) == kTaken) return;
    session.set(SingleValue_Guild, kTaken);
    session.grant(SingleValue_Stamina, unsigned(level->dailyStamina));
    session.grant(Money_Gold, level->dailyGold);
}

// ---- The academy

void answerDonation(Session& session, const NetPacket_IntInt& request) {
    auto& skills = guildOf(session).skills;
    const auto index = uint32_t(request.value2);
    auto record = index < skills.size() ? theAtt.table<SkillAttribute>().find(skills[index].id) : nullptr;
    auto next = record ? theAtt.table<SkillAttribute>().find(record->nextLevel) : nullptr;
    auto donation = next ? contribute(session, request.value) : nullptr;
    if (!donation) return;
    Guild::Skill& skill = skills[index];
    skill.exp += unsigned(donation->points);
    if (const uint32_t needed = record->learnGold; skill.exp >= needed) {
        skill = {next->ID, skill.exp - needed};
        NetPacket_SynSkill raised;
        raised.index = index;
        raised.skill = next->Guid;
        session.send(raised);
    }
    session.send(NetPacket_IntInt(kSkillExp, int32_t(skill.exp), request.value2));
    session.count(DailyCounter_Donations);
}

// ---- Help in a stage: the hero fights it with the figures of the member whom he calls

void answerHelpersFigures(Session& session, const NetPacket_String& request) {
    if (!findByName(guildOf(session).members, request.text)) return;
    const Hero helper = heroCalled(session, request.text);
    NetPacket_GuildHelpInfo info;
    info.name = helper.name;
    info.combat = {helper.GetSingleValue(SingleValue_Combat)};
    info.stats = battleFiguresOf(helper);
    session.send(info);
}

void answerCallHelper(Session& session, const NetPacket_String& request) {
    const Guild& guild = guildOf(session);
    if (!findByName(guild.members, request.text) ||
        session.hero().society.helps >= QXGuildSubject::helpsEachDay(guild.level))
        return;
    session.world.helper = battleFiguresOf(heroCalled(session, request.text));
    session.send(NetPacket_Null(request.id));
}

void bringHelper(Session& session) {
    const auto figures = std::exchange(session.world.helper, {});
    if (!figures || !session.world.battle) return;
    Battle& battle = *session.world.battle;
    ++session.hero().society.helps;
    battle.isHelped = true;
    Fighter& hero = battle.hero();
    hero.own = hero.figures = *figures;
    hero.life = hero.maxLife();
}

}  // namespace localserver
