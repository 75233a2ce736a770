// The hero's combat figures, and the one number that says how strong he is. This server counts his
// profession, his level, what he wears, his training and his passive skills.
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/subject/qx_subject_skill.h"
#include "Classes/unit/combat_figures.h"
#include "Classes/unit/qx_herounit.h"
#include "localserver/answers.h"

namespace localserver {

namespace {

using enum BattleDataExClassify;

BattleData sharesOf(const Hero& hero) {
    BattleData shares;
    if (const HeroAttribute* record = QXHeroUnit::FindProfession(hero.profession)) shares = record->stats;
    for (const auto& [place, piece] : hero.wallets.goods) {
        if (place.wallet != WalletClassify::Equipment || place.unit != 0) continue;
        const GoodsPtr goods = QXGoods::make(piece.define(place.slot));
        if (!goods) continue;
        shares += goods->record->stats;
        shares += goods->get_ForgeBD();
        shares += goods->get_GemBD();
    }
    return shares;
}

}  // namespace

BattleData battleFiguresOf(const Hero& hero) {
    BattleData figures = sharesOf(hero);
    for (size_t i = 0; i < hero.spirit.trained.size(); ++i) {
        constexpr BattleDataExClassify kTrained[] = {MaxLife,       MaxMana,     PhysicDamage,
                                                     PhysicDefence, MagicDamage, MagicDefence};
        figures[kTrained[i]].x += hero.spirit.trained[i];
    }
    for (const uint32_t id : hero.skills.passiveSlots) {
        if (const auto* skill = theAtt.table<SkillAttribute>().find(id)) addPassiveSkill(figures, *skill);
    }
    completeFigures(figures, hero.profession, hero.level);
    return figures;
}

unsigned combatValueOf(const Hero& hero) {
    BattleData figures = sharesOf(hero);
    figures[MoveSpeed] = {};  // what everybody is born with would dwarf the rest
    const auto* levels = rowOrNothing(theAtt.global().heroGrowth, unsigned(hero.profession));
    if (const AttFromLevel* growth = levels ? rowOrLast(*levels, hero.level) : nullptr) {
        figures[Strenth].x += growth->strength;
        figures[Intelligence].x += growth->intelligence;
        figures[Dexterity].x += growth->dexterity;
    }
    QXHeroUnit::addDerivedStats(figures);
    return unsigned(QXHeroUnit::CombatValueOf(figures));
}

void updateCombatValue(Session& session) {
    const unsigned value = combatValueOf(session.hero());
    if (value != session.hero().GetSingleValue(SingleValue_Combat)) session.set(SingleValue_Combat, value);
}

}  // namespace localserver
