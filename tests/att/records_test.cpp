// What records do beyond holding their attributes: stats, rules, copies, references and chance.
#include <set>

#include "Classes/att/all_tables.h"
#include "tests/att/record_test.h"

namespace Tarnhold {
namespace {

using Records = RecordTest;
using Goods = std::vector<std::pair<_GUID, int>>;

// Says yes to any unit and any goods, so an item with this effector counts as usable.
struct TestUse : ItemEffector {
    Verdict TestDoEffector(const QXEquipableUnit*, const stl::shared_ptr<QXGoods>&) const override {
        return Usable;
    }
    // Copies the whole object, with what the base class has read. The test of copied items relies
    // on this for the description and the class ID.
    REF<ItemEffector> Clone() const override { return REF<ItemEffector>(new TestUse(*this)); }
};

struct TestFunction : PopulaceFunctionEffector {
    REF<PopulaceFunctionEffector> Clone() const override {
        return REF<PopulaceFunctionEffector>(new TestFunction(*this));
    }
};

TEST_F(Records, StatsAreAddedAndFoundByTheirIndex) {
    // The parts of a stat may be separated by ";", "," or a blank, and they are added one by one:
    // 100;5 and 20,50 give 120 and 55.
    BattleData stats, bonus;
    readInto(stats, "<BD MaxLife='100;5' Stiff='3' Strenth='7'/>") +=
        readInto(bonus, "<BD MaxLife='20,50' Intelligence='0 -1'/>");
    // Indices count from 1 in the order of the attributes of BD: MaxLife is 1, Stiff 11, Strenth
    // 12 and Intelligence 14.
    const std::map<unsigned, BattleData::Stat> expected = {
        {1, {120, 55}}, {11, {3, 0}}, {12, {7, 0}}, {14, {0, -1}}};
    // Goes one step beyond both ends: 0 and 15 belong to no stat and give an empty one.
    for (unsigned i = 0; i <= 15; ++i)
        EXPECT_EQ(stats.getValueByIndex(i), expected.contains(i) ? expected.at(i) : BattleData::Stat()) << i;

    ItemAttribute item;
    // 0 means that there is no stat, which is why the indices start at 1.
    EXPECT_EQ(item.getValidValueIndex(), 0);
    EXPECT_EQ(readInto(item, "<i><BD Intelligence='1'/></i>").getValidValueIndex(), 14);
    // The first stat that is not empty counts, and its second part is enough: MagicDefence with
    // 0;5 comes before Stiff.
    EXPECT_EQ(readInto(item, "<i><BD MagicDefence='0;5' Stiff='1'/></i>").getValidValueIndex(), 7);
    FormationAttribute formation;
    // MagicDamage has index 6 and is set here, yet a formation does not list it.
    readInto(formation, "<i><BD MaxLife='1' MagicDamage='1' MagicDefence='0;1' Intelligence='1'/></i>");
    EXPECT_EQ(formation.getValueIndex(), (std::vector<unsigned>{1, 7, 14}));
}

// The four kinds have their entries even when the file names no skill for them, so a lookup by
// kind finds an empty list. LearnPassive goes to 1 and LearnXP to 5.
TEST_F(Records, AHeroHasAllFourListsOfSkills) {
    HeroAttribute hero;
    readInto(hero, "<i LearnXP='#1;#2' LearnPassive='#3'/>");
    EXPECT_EQ(hero.learnableSkills, (decltype(hero.learnableSkills){{SkillClassify(0), {}},
                                                                    {SkillClassify(1), {guid(3)}},
                                                                    {SkillClassify(5), {guid(1), guid(2)}},
                                                                    {SkillClassify(6), {}}}));
}

TEST_F(Records, AMonsterNamesItsAnimationsAndTheirPictures) {
    // Five cases in one list: an animation with a picture, one whose file is missing, one with its
    // ending in capitals, one without a File, and one that names no picture.
    files["role/wolf.xml"] =
        "<l><a File='role/wolf/run.tpxml'/><a File='role/missing.tpxml'/><a File='role/a.TPXML'/><a/>"
        "<a File='role/bare.tpxml'/></l>";
    files["role/wolf/run.tpxml"] = files["role/a.TPXML"] = "<t File='../Wolf.png'/>";
    files["role/bare.tpxml"] = "<t/>";
    BattleNpcAttribute wolf;
    std::vector<XString> found = {"earlier"};
    // A missing list adds nothing and leaves the names already collected in place.
    readInto(wolf, "<i Action='role/none.xml'/>").CollectRefFiles(found);
    readInto(wolf, "<i Action='role/wolf.xml'/>").CollectRefFiles(found);
    // The picture's path starts from the folder of its animation and is put into small letters:
    // "../Wolf.png" in role/wolf becomes role/wolf.png. The missing file and the one ending in
    // TPXML are left out.
    EXPECT_EQ(found,
              (std::vector<XString>{"earlier", "role/wolf/run.tpxml", "role/wolf.png", "role/bare.tpxml"}));
}

TEST_F(Records, AnNpcCountsOnlyTheFunctionsThatExist) {
    // The ID is above the range of a signed 64-bit number, so a reading that is not unsigned would
    // lose it. The last Effector below gives the same number in decimal.
    PopulaceFunctionEffector::Factory::GetInstance().Register<TestFunction>(0xF000000000000001, "test");
    PopulaceAttribute npc;
    readInto(npc,
             "<i><Effector ID='1'/><Effector ID='0xF000000000000001' R_Level='3' R_VIP='2' R_Prof='6'"
             " R_Mission='9' R_nActivityID='#1' Title='shop' Icon='a.png'/><Effector/>"
             "<Effector ID='17293822569102704641'/></i>");
    // Two of the four remain: nothing is registered for 1, and one has no ID.
    ASSERT_EQ(npc.functions.size(), 2u);
    EXPECT_EQ(written(*npc.functions[0]), textOf(parse("<item R_Level='3' R_VIP='2' R_Prof='6' R_Mission='9'"
                                                       " R_nActivityID='#1' Title='shop' Icon='a.png'/>")));
    // The index counts the functions that were kept, not the elements: the fourth element is
    // number 1.
    EXPECT_EQ(npc.functions[0]->index, 0);
    EXPECT_EQ(npc.functions[1]->index, 1);
    EXPECT_EQ(npc.functions[1]->classId, 0xF000000000000001);
    EXPECT_EQ(npc.functions[1]->professions, 0u);
    // The functions are read but not written back with the NPC.
    EXPECT_EQ(written(npc), textOf(parse("<item/>")));
}

TEST_F(Records, AShowRuleNeedsWhatItsKindAsksAbout) {
    // Kinds 1 and 3 are content with a Mission and kind 4 with a Battle, while a Battle does not
    // help kind 2. Kind 5 fails even with both, and a rule without a kind is valid.
    const std::pair<std::string, bool> cases[] = {
        {"", true},
        {"Classify='1' Mission='4'", true},
        {"Classify='3' Mission='4'", true},
        {"Classify='2' Battle='4'", false},
        {"Classify='4' Battle='4'", true},
        {"Classify='4' Mission='4'", false},
        {"Classify='5' Mission='4' Battle='4'", false},
    };
    // One rule serves for all cases, so the reading must also clear what is missing: the Battle of
    // the fifth case would otherwise make the sixth valid.
    PopulaceShowHideRule rule;
    for (const auto& [attributes, valid] : cases)
        EXPECT_EQ(readInto(rule, "<rule " + attributes + "/>").IsValid(), valid) << attributes;
}

TEST_F(Records, ItemsGoIntoTheBackpackUnlessTheyHaveAWalletOfTheirOwn) {
    // The entry at number + 1 belongs to that number in the file: 4 and 5 stay as they are, 8
    // becomes 0, and the others, with -1, 0 and 9 among them, become 1.
    const int wallets[] = {1, 1, 1, 1, 1, 4, 5, 1, 1, 0, 1};
    ItemAttribute item;
    for (int number = -1; number <= 9; ++number) {
        readInto(item, "<i Wallet='" + std::to_string(number) + "'/>");
        EXPECT_EQ(int(item.wallet), wallets[number + 1]) << number;
    }
}

TEST_F(Records, ACopyOfAnItemHasItsOwnEffectorAndNoWaysToObtainIt) {
    ItemEffector::Factory::GetInstance().Register<TestUse>(77, "test");
    ItemAttribute item, other;
    readInto(item,
             "<i ID='3' Slot='2' Desc='a' strDesc1='b' nNpcGuid='#1' RefPopulace='#2' ObtainByFamous='#3'>"
             "<BD Stiff='1'/><Effector ID='77' desc='heals'/><ObtainWay/></i>");
    // The copy leaves out the ways to obtain the item, the NPC references and strDesc1, so none of
    // them shows in its text.
    ItemAttribute copy = item;
    EXPECT_EQ(written(copy), textOf(parse("<item ID='3' Slot='2' Wallet='1' Desc='a' MaxStackDurable='1'>"
                                          "<BD Stiff='1; 0'/></item>")));
    ASSERT_TRUE(ItemAttribute::isUsableItem(&copy));
    // The copy gets a clone, so neither item depends on the other's effector.
    EXPECT_NE(copy.effector, item.effector);
    EXPECT_EQ(copy.effector->description, "heals");
    EXPECT_EQ(copy.effector->classId, 77u);
    EXPECT_TRUE(ItemAttribute::isEquipment(&copy));

    // Only the first Effector counts. Nothing is registered for 78, so this record has none
    // although 77 follows, and the assignment also takes away the effector that the item had
    // before.
    item = readInto(other, "<i><Effector ID='78'/><Effector ID='77'/></i>");
    EXPECT_FALSE(ItemAttribute::isUsableItem(&item) || ItemAttribute::isEquipment(&item));
    EXPECT_FALSE(ItemAttribute::isUsableItem(nullptr) || ItemAttribute::isEquipment(nullptr));
    // An assignment does not touch the second description, so the one from the first reading is
    // still there.
    EXPECT_EQ(item.secondDescription, "b");
}

TEST_F(Records, OffersFindTheirItems) {
    files["db/itemattribute.xml"] = "<t><i ID='1' Guid='#1'/></t>";
    // The offers below must lead to this very record in the table, so the pointers are compared.
    const ItemAttribute* item = theAtt.table<ItemAttribute>().find(1);
    ASSERT_TRUE(item);
    ItemSaleAttribute sale;
    NewbieSaleAttribute newbie;
    TreasureItemAttribute treasure;
    EXPECT_EQ(readInto(sale, "<i Item='#1'/>").GetItemAtt(), item);
    // The search goes by Item alone; that Swap names a known item does not help.
    EXPECT_EQ(readInto(sale, "<i Item='#2' Swap='#1'/>").GetItemAtt(), nullptr);
    EXPECT_EQ(readInto(newbie, "<i Item='#1'/>").GetItemAtt(), item);
    EXPECT_EQ(readInto(treasure, "<i GuidItem='#1'/>").GetItemAtt(), item);
}

TEST_F(Records, ASetPicksByRisingBounds) {
    // Rates are rising bounds, not shares: 300, 700 and 1000 give the three items 300, 400 and 300
    // parts. A high of 0 stands for the last bound. The range from 699 to 701 lies across the
    // bound at 700 and so reaches items 1 and 2. A low above the last bound, or a last bound of 0,
    // gives nothing.
    const struct {
        std::vector<uint32_t> rates;
        unsigned low, high;
        std::set<int> picked;  // -1: nothing
    } cases[] = {
        {{1, 2, 3}, 0, 0, {0, 1, 2}},         {{300, 700, 1000}, 0, 300, {0}},
        {{300, 700, 1000}, 699, 701, {1, 2}}, {{300, 700, 1000}, 600, 0, {1, 2}},
        {{300, 700, 1000}, 900, 900, {2}},    {{500, 200}, 0, 0, {0}},
        {{100, 300}, 400, 0, {-1}},           {{100, 0}, 0, 50, {-1}},
        {{1, 0x80000000}, 0, 0, {0}},         {{}, 0, 0, {-1}},
    };
    srand48(1);
    for (const auto& [rates, low, high, expected] : cases) {
        ItemSetAttribute set;
        for (uint32_t rate : rates)
            set.items.push_back({guid(1), 1, rate});
        std::set<int> picked;
        // The set has to match exactly, so 200 rolls must also reach each item that is possible.
        // Even with two items of equal chance, missing one is practically ruled out.
        for (int i = 0; i < 200; ++i) {
            const ItemCountDroprate* pick = set.GetRandomItem(low, high);
            // The pick points into the set's own items, so the distance from the first is its
            // index.
            picked.insert(pick ? int(pick - set.items.data()) : -1);
        }
        EXPECT_EQ(picked, expected) << testing::PrintToString(rates) << " from " << low << " to " << high;
    }
}

class Drops : public RecordTest {
protected:
    Drops() {
        // Set 1 holds a single item, so a pick from it is certain to be guid(5). Set 2 exists but
        // is empty, and the box also names a set 7 that does not exist.
        files["db/itemsetattribute.xml"] =
            "<t><i Guid='#1'><item GuidItem='#5' ItemCount='5' DropRate='9'/></i><i Guid='#2'/></t>";
        // List 1 names list 2 as its own common list, and list 2 names itself. Its guid(9) must
        // not turn up in a roll of the box.
        files["db/itemdropsumlistattribute.xml"] =
            "<t><i Guid='#1' CommonDrop='#2'><item GuidItem='#4' ItemCount='4' DropRate='1000'/>"
            "<itemSet GuidItemSet='#1' ItemSetCount='1' DropRate='1000'/></i>"
            "<i Guid='#2' CommonDrop='#2'><item GuidItem='#9' ItemCount='9' DropRate='1000'/></i></t>";
        // A rate of 1000 or more is certain, so the rolls can be compared without a seed.
        readInto(box,
                 "<i CommonDrop='#1'><itemSet GuidItemSet='#1' ItemSetCount='2' DropRate='1000'/>"
                 "<itemSet GuidItemSet='#2' ItemSetCount='1' DropRate='1000'/>"
                 "<itemSet GuidItemSet='#7' ItemSetCount='1' DropRate='1000'/>"
                 "<item GuidItem='#3' ItemCount='3' DropRate='5000'/></i>");
    }

    static Goods roll(const GoodsDropInstance& drop) {
        Goods goods;
        drop.DropItem(goods);
        return goods;
    }

    GoodsDropInstance box;
    const std::pair<_GUID, int> five = {guid(5), 5};
};

TEST_F(Drops, TheCommonListCountsOnce) {
    // Its own item comes first, then that of the common list, then the sets: two picks of the box
    // and one of the list. Sets 2 and 7 add nothing.
    const Goods all = {{guid(3), 3}, {guid(4), 4}, five, five, five};
    EXPECT_EQ(roll(box), all);
    // A second roll, and the merging by hand below, must not add the common list again.
    EXPECT_EQ(roll(box), all);
    box.MergeDropItems();
    // The factor changes the counts of the items and cuts off the fraction, 3 to 4 and 4 to 6, but
    // leaves what comes from sets alone.
    box.DropItemFactor(1.5f);
    EXPECT_EQ(roll(box), (Goods{{guid(3), 4}, {guid(4), 6}, five, five, five}));
}

TEST_F(Drops, AnUnknownCommonListOrItsOwnAddsNothing) {
    box.commonDrop = guid(8);
    EXPECT_EQ(roll(box), (Goods{{guid(3), 3}, five, five}));
    EXPECT_EQ(roll(theAtt.table<ItemDropSumListAttribute>().find(guid(2))->drop), (Goods{{guid(9), 9}}));
}

TEST_F(Drops, ChancesArePerMille) {
    // Drops the common list and the entries from the fixture, which would add to the counts.
    box = {};
    box.items = {{guid(1), 1, 250}};
    box.itemSets = {{guid(1), 1, 500}};
    srand48(1);
    Goods goods;
    int size = 0;
    for (int i = 0; i < 4000; ++i)
        size = box.DropItem(goods);
    EXPECT_EQ(size_t(size), goods.size());
    const auto fromSet = std::ranges::count(goods, five);
    // Of 4000 rolls, 500 per mille are 2000 and 250 per mille are 1000. A margin of 150 is more
    // than four standard deviations, which are about 32 and 27.
    EXPECT_NEAR(fromSet, 2000, 150);
    EXPECT_NEAR(size - fromSet, 1000, 150);
}

}  // namespace
}  // namespace Tarnhold
