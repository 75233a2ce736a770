// The numbers of the sample data make fights that gear decides, from the first stage to the top of the tower.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/damage.h"
#include "Classes/common/bits.h"
#include "Classes/unit/hero/hero_parts.h"
#include "localserver/answers.h"
#include "localserver/people.h"
#include "tests/localserver/sample_content.h"

using namespace localserver;

namespace {

using enum BattleDataExClassify;

// In gear for which he has had the time, forged as far as most have it then.
localserver::Hero heroAt(int profession, int level) {
    // At level 20 he wears what requires level 13 or less. The floor of 1 at its use lets a
    // beginner have the first gear too: at level 5 the limit would otherwise be -2.
    constexpr int kLevelsToEarnIt = 7;
    localserver::Hero hero;
    hero.profession = profession;
    hero.level = level;
    for (const ItemAttribute& item : theAtt.table<ItemAttribute>()) {
        if (!ItemAttribute::isEquipment(&item) || item.isMagic() ||
            int(item.requiredLevel) > std::max(level - kLevelsToEarnIt, 1) ||
            !hasBit(uint32_t(item.professions), profession))
            continue;
        // At level 20 this gives min(6, 5) = 5 for a piece of level 0 and 6 for a better one. From
        // level 30 on the better ones stay at 10.
        const unsigned forged = std::min(level / 3, item.level == 0 ? 5 : 10);
        // The key is the slot, so a later item of the table replaces an earlier one for the same
        // slot, and the order of the table decides what he wears.
        hero.wallets.goods[{WalletClassify::Equipment, unsigned(item.slot)}] = {.itemId = item.ID,
                                                                                .forgeLevel = forged};
    }
    return hero;
}

BattleData figuresAt(int profession, int level) {
    return battleFiguresOf(heroAt(profession, level));
}

// All that he wears, as far as his level allows.
localserver::Hero forged(localserver::Hero hero) {
    // The hero is passed by value, so the caller's keeps his old gear. A piece rises step by step
    // until it reaches the hero's level or the table has no record for the next step.
    for (auto& [place, piece] : hero.wallets.goods) {
        while (int(piece.forgeLevel) < hero.level &&
               theAtt.GetItemForgeData(int(place.slot), int(piece.forgeLevel + 1), int(piece.item().level)))
            ++piece.forgeLevel;
    }
    return hero;
}

// So many common blows end a duel.
double blowsToBeat(const localserver::Hero& target, const localserver::Hero& attacker) {
    const BattleData own = battleFiguresOf(attacker), his = battleFiguresOf(target);
    // The attacker's profession chooses the blow, and the blow chooses which pair of figures
    // counts: physical damage against physical defence, or magic against magic.
    const SkillAttribute& blow = *commonBlows(*HeroParts::FindProfession(attacker.profession)).front();
    const int loss = damageOfHit(blow, own[blow.physical ? PhysicDamage : MagicDamage].x,
                                 his[blow.physical ? PhysicDefence : MagicDefence].x, true);
    // The multiplier is in thousandths, and weighing by it makes professions with strong and weak
    // single blows comparable. With a life of 9000, a multiplier of 500 and a loss of 300 the
    // result is 15, though 30 such blows would be needed.
    return his[MaxLife].x * double(blow.damageMultiplier) / 1000 / loss;
}

class SampleFights : public SampleContent {
protected:
    // The result of find is used unchecked, so the guid must be in the skill table.
    static const SkillAttribute& skill(const _GUID& guid) {
        return *theAtt.table<SkillAttribute>().find(guid);
    }
    // What a common blow takes.
    static int lossBy(const BattleNpcAttribute& monster, const BattleData& hero) {
        // Monsters from this ID on are reckoned with the same last argument, true, as the duels in
        // blowsToBeat; those below it with false.
        constexpr unsigned kFirstOfTheArena = 61;
        const SkillAttribute& blow = skill(monster.skill);
        return damageOfHit(blow, monster.stats[blow.physical ? PhysicDamage : MagicDamage].x,
                           hero[blow.physical ? PhysicDefence : MagicDefence].x,
                           monster.ID >= kFirstOfTheArena);
    }
};

// Neither nothing nor a tenth of his life, whoever he is.
TEST_F(SampleFights, ACommonBlowIsFeltByAHeroOfTheMonstersLevel) {
    for (const BattleNpcAttribute& monster : theAtt.table<BattleNpcAttribute>()) {
        for (const int profession : {1, 2, 3}) {
            const BattleData hero = figuresAt(profession, int(monster.level));
            // Multiplies before dividing, since whole numbers would otherwise give 0. A loss of
            // 320 from a life of 8000 is 40, and the bounds 5 and 100 stand for 0.5 and 10 per
            // cent.
            const int perMille = lossBy(monster, hero) * 1000 / hero[MaxLife].x;
            EXPECT_TRUE(perMille >= 5 && perMille <= 100)
                << monster.ID << " takes " << perMille << " from profession " << profession;
        }
    }
}

// It spares him a third of a blow at most.
TEST_F(SampleFights, ForgingNeverMakesAFightAWalk) {
    for (const BattleNpcAttribute& monster : theAtt.table<BattleNpcAttribute>()) {
        for (const int profession : {1, 2, 3}) {
            const localserver::Hero hero = heroAt(profession, int(monster.level));
            const int usual = lossBy(monster, battleFiguresOf(hero)),
                      least = lossBy(monster, battleFiguresOf(forged(hero)));
            // Two thirds without fractions: if the usual loss is 90, the fully forged hero must
            // still lose at least 60.
            EXPECT_GE(3 * least, 2 * usual) << monster.ID << " against profession " << profession;
        }
    }
}

// Whatever each has put his strength into.
TEST_F(SampleFights, ARivalWithTheSameCombatValueIsAMatch) {
    for (const int level : {15, 20, 25, 30}) {
        for (const int profession : {1, 2, 3}) {
            const localserver::Hero hero = heroAt(profession, level);
            // The rival is of profession 2 whichever the hero has, so only level and combat value
            // are shared, and the test shows whether that value weighs professions fairly.
            const localserver::Hero rival = heroOf(
                {.name = "沈星河", .profession = 2, .level = uint16_t(level), .combat = combatValueOf(hero)});
            // The blows the hero needs, divided by those the rival needs. With 30 against 20 the
            // odds are 1.5: the rival wins sooner, but within the bounds.
            const double odds = blowsToBeat(rival, hero) / blowsToBeat(hero, rival);
            EXPECT_TRUE(odds > 0.6 && odds < 1.6) << profession << " at " << level << ": " << odds;
        }
    }
}

TEST_F(SampleFights, EveryMonsterHasTheStrengthForItsSkills) {
    for (const BattleNpcAttribute& monster : theAtt.table<BattleNpcAttribute>()) {
        for (const _GUID& guid : monster.skills) {
            const SkillAttribute& each = skill(guid);
            // Skills with a multiplier of 0 are passed over, as they ask for no attack figure. For
            // the others the kind of the skill decides which of the two must be above zero.
            if (each.damageMultiplier != 0)
                EXPECT_GT(monster.stats[each.physical ? PhysicDamage : MagicDamage].x, 0)
                    << monster.ID << " with " << each.ID;
        }
    }
}

// He comes once a battle.
TEST_F(SampleFights, AFriendsBlowIsWorthMoreThanTheHeros) {
    const int attack = figuresAt(2, 30)[PhysicDamage].x;
    for (const SkillAttribute& each : theAtt.table<SkillAttribute>()) {
        // The defence is 0, so the loss is compared with the hero's bare attack figure.
        if (each.classify == SkillClassify_Famous && each.damageMultiplier != 0)
            EXPECT_GT(damageOfHit(each, attack, 0, false), attack) << each.ID;
    }
}

}  // namespace
