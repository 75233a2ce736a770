// The hero's combat figures, and the one number that says how strong he is. This server counts his level,
// what he wears, his training, his passive skills, those of his guild, his famous friends, his pets and his
// outfits.
#include <numeric>

#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/combat_figures.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_guild.h"
#include "Classes/unit/qx_petunit.h"
#include "localserver/answers.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

using enum BattleDataExClassify;

BattleData equipmentOf(const Hero& hero) {
    BattleData sum;
    for (const auto& [place, piece] : hero.wallets.goods) {
        if (place.wallet != WalletClassify::Equipment || place.unit != 0) continue;
        const GoodsPtr goods = QXGoods::make(piece.define(place.slot));
        if (!goods) continue;
        sum += goods->record->stats;
        sum += goods->get_ForgeBD();
        sum += goods->get_GemBD();
    }
    return sum;
}

BattleData trainingOf(const Hero& hero) {
    BattleData sum;
    for (size_t i = 0; i < hero.spirit.trained.size(); ++i) {
        constexpr BattleDataExClassify kTrained[] = {MaxLife,       MaxMana,     PhysicDamage,
                                                     PhysicDefence, MagicDamage, MagicDefence};
        sum[kTrained[i]].x = hero.spirit.trained[i];
    }
    return sum;
}

BattleData passiveSkillsOf(const Hero& hero) {
    BattleData sum;
    for (const uint32_t id : hero.skills.passiveSlots) {
        if (const auto* skill = theAtt.table<SkillAttribute>().find(id)) addPassiveSkill(sum, *skill);
    }
    return sum;
}

// Those that the guild's level allows.
BattleData guildSkillsOf(const Hero& hero) {
    QXGuild guild;
    guild.level = uint8_t(hero.society.guild.level);
    for (const Guild::Skill& skill : hero.society.guild.skills)
        guild.skills.push_back({{}, 0, theAtt.table<SkillAttribute>().find(skill.id)});
    guild.RefreshSkill();
    BattleData sum;
    for (const _GUID& skill : guild.openSkills)
        addPassiveSkill(sum, *theAtt.table<SkillAttribute>().find(skill));
    return sum;
}

// Whom he has met, and the formations that they stand in.
BattleData famousOf(const Hero& hero) {
    BattleData sum;
    for (const Famous::Person& person : hero.famous.met) {
        if (const auto* record = theAtt.table<FamousAttribute>().find(person.id)) sum += record->stats;
    }
    for (const uint32_t id : hero.famous.formations) {
        if (const auto* record = theAtt.table<FormationAttribute>().find(id)) sum += record->stats;
    }
    return sum;
}

// The best that his VIP level allows counts, whatever he wears.
BattleData outfitOf(const Hero& hero) {
    const auto* best = QXFashionSubject::bestRecordAt(int(hero.GetSingleValue(SingleValue_VipLevel)));
    const auto* outfit = best ? FashionAttribute::find(hero.profession, int(best->ID) - 1) : nullptr;
    return outfit ? outfit->stats : BattleData();
}

// The client's model, with the pets that lend him something.
stl::shared_ptr<QXHeroUnit> heroWithPets(const Hero& hero) {
    const auto model = QXHeroUnit::make();
    for (const Pet& pet : hero.companions.pets) {
        if (!pet.carried && !pet.followSlot) continue;
        NetPacketSynchPet message;
        static_cast<PetNetDefine&>(message) = pet;
        const auto lender = stl::shared_ptr<QXPetUnit>::make();
        lender->Initialize(model, message);
        model->pets->Pet_Add(lender, false);
    }
    return model;
}

}  // namespace

BattleData battleFiguresOf(const Hero& hero) {
    BattleData figures;
    if (const HeroAttribute* record = HeroParts::FindProfession(hero.profession)) figures = record->stats;
    figures += equipmentOf(hero);
    figures += trainingOf(hero);
    figures += passiveSkillsOf(hero);
    figures += guildSkillsOf(hero);
    figures += famousOf(hero);
    figures += heroWithPets(hero)->petStats;
    figures += outfitOf(hero);
    completeFigures(figures, hero.profession, hero.level);
    return figures;
}

unsigned petValueOf(const Hero& hero) {
    return heroWithPets(hero)->pets->CombatValue_PetValue();
}

// As the client adds them up for its screens: what everybody of his profession is born with counts nothing.
CombatValues combatValuesOf(const Hero& hero) {
    BattleData growth;
    const auto* levels = rowOrNothing(heroTables().heroGrowth, unsigned(hero.profession));
    if (const AttFromLevel* row = levels ? rowOrLast(*levels, hero.level) : nullptr) {
        growth[Strenth].x = row->strength;
        growth[Intelligence].x = row->intelligence;
        growth[Dexterity].x = row->dexterity;
    }
    HeroFigures::addDerivedStats(growth);
    BattleData friends = famousOf(hero);
    HeroFigures::addDerivedStats(friends);
    const auto worth = [](const BattleData& share) { return unsigned(HeroFigures::CombatValueOf(share)); };
    const unsigned guild = worth(guildSkillsOf(hero));
    return {worth(growth) + worth(trainingOf(hero)),
            worth(equipmentOf(hero)),
            petValueOf(hero),
            worth(outfitOf(hero)),
            worth(friends),
            worth(passiveSkillsOf(hero)) + guild,
            guild};
}

unsigned combatValueOf(const Hero& hero) {
    const CombatValues values = combatValuesOf(hero);
    return unsigned(std::max(int(std::accumulate(values.begin(), values.end() - 1, 0u)), 0));
}

void updateCombatValue(Session& session) {
    constexpr uint16_t kMemberCombat = messageId("MemberCombatChanged");
    const Hero& hero = session.hero();
    const unsigned value = combatValueOf(hero);
    if (value == hero.GetSingleValue(SingleValue_Combat)) return;
    session.set(SingleValue_Combat, value);
    if (hero.society.guild) session.send(NetPacket_IntString(kMemberCombat, int32_t(value), hero.name));
}

}  // namespace localserver
