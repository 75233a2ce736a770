// Blows, death, and the hero's life.
#include "localserver/battle.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/damage.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/rules/item_effectors.h"
#include "foundation/content.h"
#include "localserver/answers.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

using enum BattleDataExClassify;

constexpr uint16_t kHeroRises = messageId("Battle_Revive"), kHeroLife = messageId("Battle_Life"),
                   kPhase = messageId("BattlePhaseEnd");

uint32_t nextInstance() {
    static uint32_t last = 0;
    return ++last;
}

// Higher levels of a skill may strike like the first.
const SkillAttribute& sourceOfSegments(const SkillAttribute& skill) {
    const auto* first =
        skill.segments.empty() ? theAtt.table<SkillAttribute>().find(skill.firstLevel) : nullptr;
    return first ? *first : skill;
}

// How often each target is hit. The report doesn't say which segment of the skill it is of.
unsigned hitTimes(Fighter& attacker, const SkillAttribute& skill, const NetPacket_SkillAttack& report) {
    const auto& segments = sourceOfSegments(skill).segments;
    const SkillSegmentAttribute* segment = nullptr;
    if (report.kind == report.projectile) {
        const auto launcher =
            std::ranges::find_if(segments, [](const auto& one) { return one.trail != SkillTrail_None; });
        if (launcher != segments.end()) segment = &*launcher;
    } else {
        if (std::exchange(attacker.skillId, skill.ID) != skill.ID) attacker.segment = 0;
        segment = rowOrLast(segments, attacker.segment++);
    }
    return segment ? std::max(segment->hitTimes, 1u) : 1;
}

}  // namespace

BattleMap BattleMap::of(const BattleSceneAttribute& scene) {
    std::vector<int> size, points, origin;
    if (XmlParse map; LoadXmlFromFile(map, "scene/" + scene.map, true, false))
        XmlFields(map, true)("Size", size)("area", points)("BattleOrigin", origin);
    BattleMap result;
    if (!size.empty()) result.width = size[0];
    if (origin.size() == 2) result.origin = {origin[0], origin[1]};
    for (size_t i = 0; i + 1 < points.size(); i += 2)
        result.areas.push_back({points[i], points[i + 1]});
    return result;
}

Fighter fighterOf(const Hero& hero) {
    const BattleData figures = battleFiguresOf(hero);
    return {.own = figures, .figures = figures, .life = figures[MaxLife].x};
}

Battle::Battle(const Hero& hero) : instance(nextInstance()), fighters{{kHero, fighterOf(hero)}} {}

void Battle::start(Session& session) {
    if (!hasBegun()) {
        began_ = now();
        for (const Pet& pet : session.hero().companions.pets) {
            if (pet.carried) useElixirs(session, pet);
        }
        helpByBuddies(session);
        started(session);
    }
    isRunning = true;
}

// Each leaves the hero its strength in so many of a thousand fights, and in the first of them.
void Battle::useElixirs(Session& session, const Pet& pet) {
    for (const int32_t item : pet.internalDans) {
        const auto* elixir = effectorOf<Item_InternalDan_Effector>(ItemRef(unsigned(item)).record);
        const BuffAttribute* buff = elixir ? elixir->GetBuffAtt() : nullptr;
        if (buff && int64_t(instance - 1) * elixir->odds % 1000 < elixir->odds)
            addBuff(session, kHero, *buff, 0);
    }
}

// As soon as the hero is as grown as they want him.
void Battle::helpByBuddies(Session& session) {
    constexpr uint32_t kFirstBuff = 10;
    for (const Buddy& buddy : session.hero().companions.buddies) {
        const auto* record = theAtt.table<BuddyAttribute>().find(buddy.id);
        const auto* buff = theAtt.table<BuffAttribute>().find(kFirstBuff + buddy.id);
        if (record && buff && !buddy.dismissed && session.hero().level >= record->level)
            addBuff(session, kHero, *buff, 0);
    }
}

void Battle::begin(Session& session) {
    if (left_ != Clock::time_point()) ways_ += now() - std::exchange(left_, {});
    start(session);
    turn(session, NetPacket_Int(kPhase, 0));
}

void Battle::turn(Session& session, const NetPacket& news) {
    lastTurn_ = news.frame();
    session.send(news);
}

// What the client knows already changes nothing there.
void Battle::resume(Session& session) {
    goOn();
    for (const auto& [unit, fighter] : fighters) {
        if (!fighter.isAlive()) tellOfDeath(session, unit);
    }
    if (hero().isAlive()) {
        session.send(NetPacket_Null(kHeroRises));
        session.send(NetPacket_Int(kHeroLife, int(hero().life)));
    }
    if (burstEnd != Clock::time_point()) session.send(NetPacket_Int(kStartBurst.id, burstBlows != 0));
    session.answers.push_back(lastTurn_);
    std::ranges::copy(found_, std::back_inserter(session.answers));
}

void Battle::tellOfChest(Session& session, const NetPacket_ResultAward& found) {
    found_.push_back(found.frame());
    session.send(found);
}

std::optional<int> Battle::priceOfRevival() const {
    const int* price = rowOrLast(battleTables().ReviveCost, revivals);
    return price ? *price : 0;
}

int Battle::secondsPlayed() const {
    return int(std::chrono::duration_cast<std::chrono::seconds>(now() - began_ - ways_).count());
}

bool Battle::hasLasted(uint32_t seconds) const {
    return now() - began_ >= std::chrono::seconds(seconds);
}

// The client may show its last second.
bool Battle::isTimeOver(const BattleSceneAttribute& scene) const {
    const uint32_t limit = scene.passCondition ? scene.passCondition->GetTimeCondition() : 0;
    return limit != 0 && hasLasted(limit + 1);
}

Fighter* Battle::findAlive(uint32_t unit) {
    const auto found = fighters.find(unit);
    return found != fighters.end() && found->second.isAlive() ? &found->second : nullptr;
}

int Battle::countFallen(const _GUID& monster) const {
    return int(std::ranges::count_if(fighters, [&](const auto& entry) {
        const Fighter& fighter = entry.second;
        return entry.first != kHero && !fighter.isAlive() && (!monster || fighter.monster == monster);
    }));
}

void Battle::add(std::vector<MonsterFlash>& wave, const BattleNpcAttribute& monster, bool weak) {
    wave.push_back({++lastUnit_, monster.ID});
    const int life = monster.stats[MaxLife].x;
    fighters[lastUnit_] = {
        .own = monster.stats, .figures = monster.stats, .life = weak ? 1 : life, .monster = monster.Guid};
}

// ---- Blows

void Battle::strike(Session& session, const NetPacket_SkillAttack& report) {
    const auto attacker = fighters.find(report.unit);
    const auto* skill = theAtt.table<SkillAttribute>().find(report.skillId);
    if (!isRunning || attacker == fighters.end() || !skill) return;
    // What he has thrown flies on when he is dead.
    if (report.kind == report.direct && !attacker->second.isAlive()) return;

    const unsigned hits = hitTimes(attacker->second, *skill, report);
    const SkillEffector* effector = skill->effector.get();
    const bool onCaster = effector && effector->target == BattleBuffTarget_Caster;
    if (onCaster && report.kind == report.direct) applyEffect(session, *skill, report.unit, report.unit);
    const bool byHero = report.unit == kHero;
    for (const auto& hit : report.hits) {
        if ((hit.unit == kHero) == byHero) continue;
        hurt(session, hit.unit, attacker->second, *skill, hits);
        if (effector && !onCaster) applyEffect(session, *skill, report.unit, hit.unit);
    }
    for (const auto& pushed : report.displaced) {
        if (byHero) enemyIsPushed(pushed.x, sourceOfSegments(*skill));
    }
    settle(session);
}

void Battle::burst(Session& session, const SkillAttribute& skill) {
    for (auto& [unit, fighter] : fighters) {
        if (unit != kHero) hurt(session, unit, hero(), skill, 1);
    }
    settle(session);
}

// Chance is the client's: here critical hits cost what they cost on average.
void Battle::hurt(Session& session, uint32_t unit, const Fighter& attacker, const SkillAttribute& skill,
                  unsigned hits) {
    Fighter* target = findAlive(unit);
    if (!target || target->isInvincible || skill.damageMultiplier == 0) return;
    const int each =
        damageOfHit(skill, attacker.figures[skill.physical ? PhysicDamage : MagicDamage].x,
                    target->figures[skill.physical ? PhysicDefence : MagicDefence].x, isBetweenHeroes);
    int64_t loss = int64_t(each) * hits;
    const int chance = alwaysCritical ? 1000 : criticalChance(attacker.figures[Critical].x);
    if (!skill.useItem) loss += loss / 2 * chance / 1000;

    if (unit == kHero) return setHeroLife(session, target->life - loss);
    target->life -= loss;
    // One critical hit more than usual, and the player sees an empty bar: nobody fights on with that.
    if (target->life <= each / 2) kill(session, unit);
}

void Battle::kill(Session& session, uint32_t unit) {
    fighters.at(unit).life = 0;
    tellOfDeath(session, unit);
    if (unit != kHero) countKill(session, fighters.at(unit).monster);
}

void Battle::tellOfDeath(Session& session, uint32_t unit) const {
    NetPacket_RoleDead message;
    message.unit = unit;
    session.send(message);
}

void Battle::setHeroLife(Session& session, int64_t life) {
    if (life <= 0) return kill(session, kHero);
    hero().life = std::min<int64_t>(life, hero().maxLife());
    session.send(NetPacket_Int(kHeroLife, int(hero().life)));
}

}  // namespace localserver
