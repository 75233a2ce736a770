// The one number that says how strong the hero is. This server counts his profession, his level and the
// plain figures of what he wears.
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/unit/qx_herounit.h"
#include "localserver/answers.h"

namespace localserver {

unsigned combatValueOf(const Hero& hero) {
    using enum BattleDataExClassify;
    BattleData figures;
    if (const HeroAttribute* record = QXHeroUnit::FindProfession(hero.profession)) figures = record->stats;
    figures[MoveSpeed] = {};  // what everybody is born with would dwarf the rest
    const auto* levels = rowOrNothing(theAtt.global().heroGrowth, unsigned(hero.profession));
    if (const AttFromLevel* growth = levels ? rowOrLast(*levels, hero.level) : nullptr) {
        figures[Strenth].x += growth->strength;
        figures[Intelligence].x += growth->intelligence;
        figures[Dexterity].x += growth->dexterity;
    }
    for (const auto& [place, piece] : hero.wallets.goods) {
        if (place.wallet == WalletClassify::Equipment && place.unit == 0) figures += piece.item().stats;
    }
    QXHeroUnit::addDerivedStats(figures);
    return unsigned(QXHeroUnit::CombatValueOf(figures));
}

void updateCombatValue(Session& session) {
    const unsigned value = combatValueOf(session.hero());
    if (value != session.hero().GetSingleValue(SingleValue_Combat)) session.set(SingleValue_Combat, value);
}

}  // namespace localserver
