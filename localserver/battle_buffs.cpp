// What skills do beside their damage: they heal, and give buffs for a while.
#include "Classes/att/attribute_content.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_battlebuffunit.h"
#include "Classes/rules/skill_effectors.h"
#include "Classes/unit/hero/combat_figures.h"
#include "localserver/battle.h"
#include "localserver/session.h"

namespace localserver {

void Battle::applyEffect(Session& session, const SkillAttribute& skill, uint32_t caster, uint32_t struck) {
    if (const auto* healing = dynamic_cast<const SkillEffector_Recover*>(skill.effector.get())) {
        Fighter* fighter = findAlive(caster);
        if (!fighter) return;
        const int64_t healed =
            fighter->life + healing->value.x + int64_t(fighter->maxLife()) * healing->value.y / 1000;
        if (caster == kHero) return setHeroLife(session, healed);
        fighter->life = std::min<int64_t>(healed, fighter->maxLife());
    }
    const auto* gift = dynamic_cast<const SkillEffector_BattleBuff*>(skill.effector.get());
    const auto* buff = gift ? theAtt.table<BuffAttribute>().find(gift->buff) : nullptr;
    if (buff && findAlive(struck)) addBuff(session, struck, *buff, gift->seconds);
}

void Battle::addBuff(Session& session, uint32_t unit, const BuffAttribute& record, unsigned seconds) {
    Fighter& fighter = fighters.at(unit);
    const auto end = seconds ? now() + std::chrono::seconds(seconds) : Clock::time_point::max();
    const auto same = std::ranges::find(fighter.buffs, &record, &Buff::record);
    if (same != fighter.buffs.end()) {
        same->end = end;
        return;
    }
    fighter.buffs.push_back({++lastBuff_, &record, end});
    fighter.updateFigures();
    NetPacket_BattleBuffAdd message;
    message.key = lastBuff_;
    message.unit = unit;
    message.buffId = record.ID;
    message.seconds = seconds;
    session.send(message);
}

void Battle::endBuffs(Session& session) {
    for (auto& [unit, fighter] : fighters) {
        const size_t before = fighter.buffs.size();
        std::erase_if(fighter.buffs, [&, unit = unit](const Buff& buff) {
            if (buff.end > now()) return false;
            NetPacket_BattleBuffCount message;
            message.key = buff.key;
            message.unit = unit;
            session.send(message);
            return true;
        });
        if (fighter.buffs.size() != before) fighter.updateFigures();
    }
}

// A new maximum fills him up, as the client does it.
void Fighter::updateFigures() {
    BattleData_Buff sum;
    sum.stats = bonus;
    for (const Buff& buff : buffs)
        QXBattleBuffUnit{buff.key, buff.record}.ChangeBattleData(sum);
    isInvincible = sum.superMan;
    completeBonuses(sum.stats, own);
    const int before = maxLife();
    for (size_t i = 0; i < own.kStatCount; ++i)
        figures.values[i].x = own.values[i].x + sum.stats.values[i].x;
    if (isAlive() && maxLife() != before) life = maxLife();
}

}  // namespace localserver
