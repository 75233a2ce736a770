// The hero's combat figures, added up from all that he has, and the one number that says what they are worth.
// The server reckons the same in single precision, so the order of the terms matters.
#include <numeric>

#include "Classes/att/hero_attribute.h"
#include "Classes/att/hero_tables.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/combat_figures.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

using enum BattleDataExClassify;

int truncated(float value) {
    return int(std::clamp<double>(value, INT32_MIN, INT32_MAX));
}

// Figures come from the server, too. Absurd ones wrap round, as they do there.
int sum(auto... terms) {
    return int((int64_t(terms) + ...));
}

int product(auto... factors) {
    return int((uint32_t(factors) * ...));
}

// Both numbers of a pair become the result.
void applyPerMille(BattleData& figures, BattleDataExClassify first, BattleDataExClassify last) {
    for (int index = int(first); index <= int(last); ++index) {
        BattleData::Stat& stat = figures[BattleDataExClassify(index)];
        stat.x = stat.y = int(stat.x * (1000 + int64_t(stat.y)) / 1000);
    }
}

// `battleData` are borrowed ones while a member of the guild helps.
BattleData& ownFigures(const QXHeroUnit& hero) {
    return static_cast<BattleAttribute&>(*hero.role).stats;
}

BattleData levelGrowth(int profession, int level) {
    BattleData growth;
    auto* rows = rowOrNothing(heroTables().heroGrowth, unsigned(profession));
    if (const AttFromLevel* row = rows && level > 0 ? rowOrNothing(*rows, level) : nullptr) {
        growth[Strenth].x = row->strength;
        growth[Intelligence].x = row->intelligence;
        growth[Dexterity].x = row->dexterity;
    }
    return growth;
}

int worthOfShare(const QXSubject* subject) {
    return subject ? HeroFigures::CombatValueOf(subject->battleShare) : 0;
}

const std::array<int, BattleData::kStatCount>& weights(bool magic) {
    static constexpr std::array kMagic{1, 0, 0, 0, 5, 5, 5, 50, 50, 50, 50, 50, 50, 50};
    static constexpr std::array kPhysical{1, 0, 0, 5, 5, 0, 5, 50, 50, 50, 50, 50, 50, 50};
    return magic ? kMagic : kPhysical;
}

}  // namespace

// ---- The figures

void HeroFigures::addDerivedStats(BattleData& figures) {
    const auto strength = float(figures[Strenth].x), dexterity = float(figures[Dexterity].x),
               intelligence = float(figures[Intelligence].x);
    auto add = [&](BattleDataExClassify stat, float gain) {
        figures[stat].x = sum(figures[stat].x, truncated(gain));
    };
    add(PhysicDamage, 1.5f * strength);
    add(PhysicDefence, 0.6f * dexterity + 0.4f * strength);
    add(MagicDamage, 1.5f * intelligence);
    add(MagicDefence, 0.6f * dexterity + 0.4f * intelligence);
    add(MaxLife, 2 * strength + 2 * intelligence + 8 * dexterity);
}

void completeFigures(BattleData& shares, int profession, int level) {
    shares += levelGrowth(profession, level);
    applyPerMille(shares, Strenth, Intelligence);
    HeroFigures::addDerivedStats(shares);
    applyPerMille(shares, MaxLife, Stiff);
}

// The attributes come first: the other figures follow from them.
void completeBonuses(BattleData& bonuses, const BattleData& own) {
    const auto apply = [&](BattleDataExClassify first, BattleDataExClassify last) {
        for (int index = int(first); index <= int(last); ++index) {
            BattleData::Stat& bonus = bonuses[BattleDataExClassify(index)];
            const int64_t base = own[BattleDataExClassify(index)].x;
            bonus.x = bonus.y = int(bonus.x + base * bonus.y / 1000);
        }
    };
    apply(Strenth, Intelligence);
    HeroFigures::addDerivedStats(bonuses);
    apply(MaxLife, Stiff);
}

void HeroFigures::FlushBD() {
    if (!hero_.get_Record()) return;
    BattleData& figures = ownFigures(hero_);
    figures = hero_.get_Record()->stats;
    figures += hero_.equipStats;
    figures += subjectShares;
    figures += hero_.petStats;
    completeFigures(figures, hero_.get_Profession(), hero_.get_Level());

    const auto keep = [this](auto... values) { combatValues_ = {uint32_t(values)...}; };
    keep(CombatValue_RoleValue(), CombatValue_EquipValue(), hero_.pets->CombatValue_PetValue(),
         CombatValue_FashionValue(), CombatValue_FamousValue(), CombatValue_PassiveSkillsValue(),
         CombatValue_GuildSkillValue());
    if (hero_.fashionSubject) fashionEvent(hero_.fashionClassify, 0);
}

void HeroFigures::GuildHelp(const BattleData& helper, const std::array<uint32_t, 7>& values) {
    GuildHelp();
    borrowed_ = helper;
    hero_.battleData = &borrowed_;
    combatValues_ = values;
}

void HeroFigures::EndGuildHelp() {
    guildHelp = false;
    if (hero_.role) hero_.battleData = &ownFigures(hero_);
    const auto& guild = hero_.guildSubject;  // the server may have counted this help already
    if (guild && guild->guildHelpCount == guild->helpsBeforeCall) ++guild->guildHelpCount;
    FlushBD();
}

// ---- Their worth

int HeroFigures::CombatValueOf(const BattleData& figures) {
    auto value = [&](BattleDataExClassify stat, int weight = 1) {
        return float(int64_t(weight) * figures[stat].x);
    };
    auto bonus = [&](BattleDataExClassify stat, int weight) {
        return float(int64_t(weight) * figures[stat].y);
    };
    return truncated(bonus(MaxLife, 85) + 0.115f * value(MaxLife) +     //
                     value(PhysicDamage) + bonus(PhysicDamage, 85) +    //
                     value(PhysicDefence) + bonus(PhysicDefence, 55) +  //
                     value(MagicDamage) + bonus(MagicDamage, 85) +      //
                     value(MagicDefence) + bonus(MagicDefence, 55) +    //
                     value(Critical) + bonus(Critical, 55) +            //
                     value(MoveSpeed, 20) + value(Stiff, 8) + value(MaxMana, 4) + value(OriginAnger, 30));
}

int HeroFigures::GetWarPotential() const {
    return int(std::accumulate(combatValues_.begin(), combatValues_.end(), 0u));
}

int HeroFigures::CombatValue_TotalValue() const {
    return sum(CombatValue_RoleValue(), CombatValue_EquipValue(), hero_.pets->CombatValue_PetValue(),
               CombatValue_FashionValue(), CombatValue_FamousValue(), CombatValue_PassiveSkillsValue());
}

int HeroFigures::CombatValue_RoleValue() const {
    BattleData growth = levelGrowth(hero_.get_Profession(), hero_.get_Level());
    addDerivedStats(growth);
    return sum(CombatValueOf(growth), worthOfShare(hero_.cultureGodSubject));
}

int HeroFigures::CombatValue_EquipValue() const {
    return CombatValueOf(hero_.equipStats);
}

int HeroFigures::CombatValue_FashionValue() const {
    return worthOfShare(hero_.fashionSubject);
}

int HeroFigures::CombatValue_FamousValue() const {
    if (!hero_.famousSubject) return 0;
    BattleData share = hero_.famousSubject->battleShare;
    addDerivedStats(share);
    return CombatValueOf(share);
}

int HeroFigures::CombatValue_GuildSkillValue() const {
    return worthOfShare(hero_.guildSubject);
}

int HeroFigures::CombatValue_PassiveSkillsValue() const {
    return sum(worthOfShare(hero_.skillSubject), CombatValue_GuildSkillValue());
}

int CombatValue_GoodsValue(bool magic, const BattleData& base, const BattleData& goods) {
    int total = 0;
    for (size_t i = 0; i < BattleData::kStatCount; ++i) {
        const int weight = weights(magic)[i];
        total = sum(total, product(base.values[i].x, goods.values[i].y, weight) / 1000,
                    product(goods.values[i].x, weight));
    }
    return total;
}

int CombatValue_RoleValue(bool magic, const BattleData& figures) {
    return CombatValue_GoodsValue(magic, figures, figures);
}

}  // namespace Tarnhold
