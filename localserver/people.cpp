#include "localserver/people.h"

#include <cmath>
#include <ranges>

#include "Classes/att/attribute_content.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/vip_level.h"
#include "Classes/common/bits.h"
#include "Classes/common/player_name.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"
#include "localserver/answers.h"

namespace localserver {

namespace {

// ---- Strength

// With the way to his next one. Newcomers are always the last; the others grow, ever more slowly. The very
// first are far ahead.
double levelAt(unsigned place, unsigned day) {
    const double ahead = std::pow(double(kPeople - std::min(place, kPeople)) / kPeople, .6);
    return Arena::kOpeningLevel + ahead * (28 + 14. * day / (day + 60)) + 6. / (place + 1);
}

// Gear is worth more with each level from the arena's on.
uint32_t combatAt(double level) {
    const double beyond = std::max(level - Arena::kOpeningLevel, 0.);
    return uint32_t(20 * level + beyond * (100 + 2.5 * beyond));
}

// ---- Boards. On each he has another place, which his place in the world tells.

unsigned numberOnBoard(Board board, unsigned place) {
    constexpr unsigned kSteps[Board_Count] = {1, 1, 248, 1, 433};  // without a common factor with all places
    return place * kSteps[board] % (kPeople + 1);
}

unsigned goldOf(unsigned number, unsigned day) {
    return unsigned(std::max(int(60'000 + 600 * day) / int(number) - 300, 0));
}

// ---- Pets and gear

std::vector<Pet> petsOf(const Person& person) {
    if (person.pet == 0) return {};
    Pet pet = startingCompanions().pets.front();
    pet.petId = int32_t(person.pet);
    pet.level = person.level;
    pet.quality = person.petQuality;
    pet.strength = pet.intelligence = pet.physique = person.combat / 5;
    pet.carried = 1;
    return {pet};
}

int worthOf(const Goods& piece) {
    QXGoods model(piece.item());
    model.set_ForgeLev(piece.forgeLevel);
    return HeroFigures::CombatValueOf(model.record->stats) + HeroFigures::CombatValueOf(model.get_ForgeBD());
}

// As the forge would make it next for a hero of his level.
Goods improved(const Goods& piece, int level) {
    Goods better = piece;
    const ItemAttribute& item = piece.item();
    const ItemAttribute* successor = ItemRef(item.forge).record;
    const ItemAdvanced* advance = theAtt.GetItemAdvancedData(item.slot, int(item.level + 1));
    if (successor && advance && int(piece.forgeLevel) >= advance->forgeLevelNeeded &&
        int(successor->requiredLevel) <= level)
        better.itemId = successor->ID;
    else if (int(piece.forgeLevel) < level &&
             theAtt.GetItemForgeData(item.slot, int(piece.forgeLevel + 1), int(item.level)))
        ++better.forgeLevel;
    return better;
}

Goods firstPiece(const Hero& hero, unsigned slot) {
    const auto& items = theAtt.table<ItemAttribute>();
    const auto first = std::ranges::find_if(items, [&](const ItemAttribute& item) {
        return unsigned(item.slot) == slot && hasBit(uint32_t(item.professions), hero.profession);
    });
    return first != items.end() ? Goods::of(*first) : Goods();
}

}  // namespace

// The crowd is of all levels.
unsigned placeOfStroller(unsigned number) {
    return (number % kStrollers + 1) * (kPeople / kStrollers);
}

// Everybody has his own.
XString nameOfRival(unsigned place, bool inChinese) {
    const unsigned stroller = (place - 1) / (kPeople / kStrollers);
    if (placeOfStroller(stroller) == place) return nameOfStroller(stroller, inChinese);
    constexpr const char* kParts[3][8] = {{"白", "江", "陆", "温", "谢", "韩", "洛", "燕"},
                                          {"云", "子", "景", "若", "思", "少", "逸", "怀"},
                                          {"风", "川", "舟", "衡", "尘", "岚", "山", "松"}};
    constexpr unsigned kMixed = 139;  // so that those near each other share neither name
    XString name;
    for (unsigned i = 0, number = place * kMixed; i < std::size(kParts); ++i, number /= 8)
        name += inChinese ? kParts[i][number % 8] : translate(kParts[i][number % 8]);
    return name;
}

Person personAt(unsigned place, unsigned day) {
    const double level = levelAt(place, day);
    const unsigned petQuality = std::min(combatAt(level) / 1000, 5u);
    return {.name = nameOfRival(place),
            .profession = uint8_t(1 + place % 3),
            .level = uint16_t(level),
            .combat = combatAt(level),
            .vipLevel = unsigned(vipLevelFor(goldOf(numberOnBoard(Board_Gold, place), day))),
            .fashion = place % 4,
            .pet = petQuality != 0 ? 1 + place % 2 : 0,
            .petQuality = petQuality};
}

std::optional<Person> findPerson(const XString& name, unsigned day) {
    if (const Townsman* townsman = findTownsman(name))
        return Person{name, townsman->profession, townsman->level, combatAt(townsman->level),
                      townsman->vipLevel};
    for (const bool inChinese : {false, true}) {  // in which the hero may have begun
        for (unsigned place = 1; place <= kPeople; ++place)
            if (nameOfRival(place, inChinese) == name) return personAt(place, day);
    }
    return {};
}

Person personCalled(const Hero& hero, const XString& name) {
    if (isSameName(name, hero.name)) return personOf(hero);
    Person person = findPerson(name, worldsDay(hero)).value_or(Person());
    person.name = name;
    return person;
}

// A tenth of his strength is his spirit's. For the rest he forges one piece after the other, as far as his
// level allows; what is left he has trained, too.
Hero heroOf(const Person& person) {
    constexpr uint32_t kFirstFriend = 1;
    Hero hero;
    hero.name = person.name;
    hero.profession = person.profession;
    hero.level = person.level;
    hero.stored(SingleValue_Combat) = person.combat;
    hero.stored(SingleValue_VipLevel) = person.vipLevel;
    hero.fashionClassify = FashionClassify(person.fashion);
    hero.famous.met = {{.id = kFirstFriend, .level = 2}};
    if (const auto* profession = HeroParts::FindProfession(hero.profession))
        addStartingSkills(hero, *profession);
    hero.companions.pets = petsOf(person);
    constexpr size_t kDefence = 3;
    const auto train = [&](int combat) {
        for (int& stat : hero.spirit.trained)
            stat += std::max(combat, 0) / 8;
    };
    train(int(person.combat) / 10);

    auto& worn = hero.wallets.goods;
    worn[{WalletClassify::Equipment, EquipSlot_First}] =
        firstPiece(hero, EquipSlot_First);  // nobody is unarmed
    int left = int(person.combat) - int(combatValueOf(hero));
    for (bool grows = true; grows;) {
        grows = false;
        for (unsigned slot = EquipSlot_LastOrdinary; slot >= EquipSlot_First; --slot) {
            Goods& piece = worn[{WalletClassify::Equipment, slot}];
            const Goods better = piece.itemId ? improved(piece, hero.level) : firstPiece(hero, slot);
            const int gain = worthOf(better) - worthOf(piece);
            if (gain <= 0 || gain > left) continue;
            piece = better;
            left -= gain;
            grows = true;
        }
    }
    std::erase_if(worn, [](const auto& entry) { return entry.second.itemId == 0; });
    train(left);
    hero.spirit.trained[kDefence] += int(person.combat) - int(combatValueOf(hero));  // to the point
    return hero;
}

Person personOf(const Hero& hero) {
    const auto pet = std::ranges::find(hero.companions.pets, 1u, &Pet::carried);
    const bool hasPet = pet != hero.companions.pets.end();
    return {.name = hero.name,
            .profession = uint8_t(hero.profession),
            .level = uint16_t(hero.level),
            .combat = hero.GetSingleValue(SingleValue_Combat),
            .vipLevel = hero.GetSingleValue(SingleValue_VipLevel),
            .fashion = uint32_t(hero.fashionClassify),
            .pet = hasPet ? uint32_t(pet->petId) : 0,
            .petQuality = hasPet ? pet->quality : 0};
}

unsigned placeOfEqual(const Hero& hero) {
    return std::min(placeOnBoard(Board_Combat, hero.GetSingleValue(SingleValue_Combat), worldsDay(hero)),
                    kPeople);
}

// ---- Boards

Person personOnBoard(Board board, unsigned number, unsigned day) {
    unsigned place = 1;
    while (numberOnBoard(board, place) != number)
        ++place;
    return personAt(place, day);
}

unsigned valueOnBoard(Board board, unsigned number, unsigned day) {
    switch (board) {
        case Board_Level:
            return unsigned(levelAt(number, day));
        case Board_Gold:
            return goldOf(number, day);
        case Board_Pets: {
            Hero owner;
            owner.companions.pets = petsOf(personAt(number, day));
            return petValueOf(owner);
        }
        case Board_Duels:
            return (3000 + 60 * day) / (number + 4);
        default:
            return combatAt(levelAt(number, day));
    }
}

unsigned placeOnBoard(Board board, unsigned value, unsigned day) {
    const auto numbers = std::views::iota(1u, kPeople + 1);
    const auto isAhead = [&](unsigned number) { return valueOnBoard(board, number, day) > value; };
    return 1 + unsigned(std::ranges::partition_point(numbers, isAhead) - numbers.begin());
}

}  // namespace localserver
