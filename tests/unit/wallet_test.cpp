// Goods and wallets by themselves, with a small table of items.
#include "Classes/netpkt/packets_common.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "tests/att/record_test.h"

namespace Tarnhold {
namespace {

using enum BattleDataExClassify;
using Stat = BattleData::Stat;

// An item's id is the number of its GUID.
enum Item : unsigned { kHerb = 1, kRuby, kBigRuby, kPearl, kSword, kBoots, kEgg, kGourd };

class WalletTest : public RecordTest {
protected:
    void SetUp() override {
        RecordTest::SetUp();
        ItemEffector::RegisterEffectors();
        files["db/itemattribute.xml"] = R"(<table>
            <i ID='1' Guid='#1' StackEnable='1' MaxStackDurable='20' DeleteOnZeroStack='1'/>
            <i ID='2' Guid='#2' Wallet='4' GemClassify='2' Level='1' StackEnable='1' MaxStackDurable='50'>
                <BD PhysicDamage='8'/></i>
            <i ID='3' Guid='#3' Wallet='4' GemClassify='2' Level='2'><BD PhysicDamage='16'/></i>
            <i ID='4' Guid='#4' Wallet='4' GemClassify='1' Level='1'><BD MaxLife='0; 30'/></i>
            <i ID='5' Guid='#5' Slot='3' Level='1' InlaySlotCount='3' MaxStackDurable='70'>
                <BD PhysicDamage='20'/></i>
            <i ID='6' Guid='#6' Slot='1' Level='1' InlaySlotCount='2'><BD MaxLife='0; 50'/></i>
            <i ID='7' Guid='#7' Classify='10'><Effector ID='17589078211757408911' PetEgg='#1'/></i>
            <i ID='8' Guid='#8' Slot='7' ForgeLev='2'><BD MaxMana='5'/></i>
            <i ID='9' Guid='#9' Slot='3' Level='2'/></table>)";
        files["db/peteggattribute.xml"] = R"(<table><i ID='1' Guid='#1' StrengthAptMinValue='1000'
            StrengthAptMaxValue='1500' PhysiqueAptMinValue='1' PhysiqueAptMaxValue='100'/></table>)";
        files["db/global.xml"] = "<global/>";
        files["db/csv/forge_data.csv"] = "1,3,5,33,0,1,100\n2,1,5,7,0,1,100\n";
        files["db/csv/magic_equip_forge.csv"] = "head\n7,a,0,0,0,11\n7,b,0,0,0,22\n7,c,0,0,0,33\n";
        theAtt.initGlobalDatabase();
    }

    static GoodsPtr goods(unsigned id, unsigned stack = 1, const std::string& state = "") {
        return QXGoods::make(GoodsNetDefine{id, 0, stack, withGuids(state).c_str()});
    }
    static const ItemAttribute* item(unsigned id) { return ItemRef(id).record; }

    // "1x20 - 5+3": item 1 in a stack of 20, an empty slot, item 5 forged three times.
    void fill(const std::string& layout, WalletClassify kind = WalletClassify::Backpack) {
        bag = std::make_unique<QXWallet>(nullptr, kind);
        std::istringstream words(layout);
        for (std::string word; words >> word;) {
            bag->AddSlot(1);
            if (word == "-") continue;
            const unsigned number = word.size() > 2 ? unsigned(std::stoi(word.substr(2))) : 0;
            const GoodsPtr one = goods(unsigned(word[0] - '0'), word[1] == 'x' ? number : 1);
            if (word[1] == '+') one->set_ForgeLev(number);
            bag->PlaceItem(bag->get_NumSlot() - 1, one);
        }
        events.clear();
        bag->event += [this](QXWallet*, WalletEvent what, int value) { events.emplace_back(what, value); };
    }

    std::string layout() const {
        std::string text;
        for (unsigned slot = 0; slot < bag->get_NumSlot(); ++slot) {
            const GoodsPtr one = (*bag)[slot];
            text += (slot ? " " : "") + (one ? std::to_string(one->record->ID) : "-");
            if (!one) continue;
            if (one->record->stacks) text += "x" + std::to_string(one->get_Stack());
            if (one->get_ForgeLev()) text += "+" + std::to_string(one->get_ForgeLev());
            EXPECT_EQ(one->slot, slot);
            EXPECT_EQ(one->wallet, bag->get_Classify());
        }
        return text;
    }

    using Events = std::vector<std::pair<WalletEvent, int>>;
    std::unique_ptr<QXWallet> bag;
    Events events;
};

using GoodsTest = WalletTest;

TEST_F(GoodsTest, CountsAreSplitIntoStacks) {
    GoodsList list;
    ASSERT_EQ(QXGoods::make(list, {{guid(kHerb), 45}, {guid(0), 9}, {guid(kSword), 2}, {guid(kHerb), -1}}),
              5u);
    std::vector<std::pair<int, int>> stackAndDurability;
    for (const GoodsPtr& one : list)
        stackAndDurability.emplace_back(one->get_Stack(), one->get_Durable());
    EXPECT_EQ(stackAndDurability, (decltype(stackAndDurability){{20, 0}, {20, 0}, {5, 0}, {1, 70}, {1, 70}}));
    EXPECT_FALSE(QXGoods::make(77u));
}

TEST_F(GoodsTest, TheForgeBonusGoesWhereTheMainStatIs) {
    const GoodsPtr sword = goods(kSword, 1, "<g Forge='5'/>"), boots = goods(kBoots, 1, "<g Forge='0x5'/>");
    EXPECT_EQ(sword->get_ForgeBD()[PhysicDamage], (Stat{33, 0}));
    EXPECT_EQ(sword->get_ForgeBD()[MagicDamage], (Stat{33, 0}));
    EXPECT_EQ(sword->getValue(), (Stat{53, 0}));
    EXPECT_EQ(boots->getValue(), (Stat{0, 57}));
    EXPECT_EQ(QXGoods::make(kGourd)->getValue(), (Stat{27, 0})) << "it starts at level 2, the second row";

    sword->set_ForgeLev(0);
    EXPECT_EQ(sword->getValue(), (Stat{53, 0}));
    sword->set_ForgeLev(6);
    EXPECT_EQ(sword->get_ForgeBD(), BattleData()) << "a level without a row";
}

TEST_F(GoodsTest, GemsAddTheirOwnStat) {
    const GoodsPtr sword = QXGoods::make(kSword);
    sword->InlayGem(kRuby);
    sword->InlayGem(kBigRuby);
    EXPECT_EQ(sword->get_Holes(), std::vector{item(kRuby)}) << "a new piece has one hole";
    for (int i = 0; i < 5; ++i)
        sword->DigHole();
    sword->InlayGem(kPearl, 2);
    sword->InlayGem(kBigRuby);
    sword->InlayGem(kRuby, 3);
    EXPECT_EQ(sword->get_Holes(), (std::vector{item(kRuby), item(kBigRuby), item(kPearl)}));
    EXPECT_EQ(sword->get_GemBD()[MagicDamage], (Stat{24, 0}));
    EXPECT_EQ(sword->get_GemBD()[MaxLife], (Stat{0, 30}));

    sword->DismountGem(0);
    EXPECT_EQ(sword->get_GemBD()[PhysicDamage], (Stat{16, 0}));
    sword->copyGemsInfo(goods(kBoots, 1, "<g Gems='#2'/>"));
    EXPECT_EQ(sword->get_Holes(), (std::vector<const ItemAttribute*>{item(kRuby), nullptr, nullptr}));
    EXPECT_EQ(sword->get_GemBD()[MaxLife], Stat());
}

TEST_F(GoodsTest, TheStateTextIsRead) {
    const GoodsPtr boots =
        goods(kBoots, 1, "<g Gems=';#2;#3;#4' MoneyT='010' Money='010' InBuy='TRUE' Forge='5'/>");
    const std::vector<const ItemAttribute*> holes = {nullptr, item(kRuby)};
    EXPECT_EQ(boots->get_Holes(), holes);
    EXPECT_EQ(std::tuple(boots->priceKind, boots->price, boots->bought), std::tuple(10, 8u, true));

    boots->set_Xml("<g Money='3'");
    EXPECT_EQ(boots->price, 8u) << "a broken text changes nothing";
    boots->set_Xml("<g PetPhysique='4'/>");
    EXPECT_EQ(std::tuple(boots->price, boots->petPhysique, boots->get_ForgeLev()), std::tuple(0u, 4u, 5u));
    EXPECT_EQ(boots->get_Holes(), holes);
    boots->set_Xml("<g Gems=''/>");
    EXPECT_EQ(boots->get_Holes().size(), 1u) << "nothing is in the first";
}

TEST_F(GoodsTest, AnEggRollsWholeHundreds) {
    std::set<uint32_t> strengths, physiques;
    for (int i = 0; i < 400; ++i) {
        const GoodsPtr egg = QXGoods::make(kEgg);
        strengths.insert(egg->petStrength);
        physiques.insert(egg->petPhysique);
    }
    strengths.erase(1000);  // one roll in five hundred
    EXPECT_EQ(strengths, (std::set<uint32_t>{1100, 1200, 1300, 1400, 1500}));
    EXPECT_EQ(physiques, std::set<uint32_t>{100});
}

TEST_F(WalletTest, SortsAndMergesAsTheServerDoes) {
    const std::pair<const char*, const char*> cases[] = {
        {"- 5+2 - 5+5", "5+5 5+2 - -"},
        {"5 6", "6 5"},          // by where they are worn
        {"5+4 9", "9 5+4"},      // then the better item
        {"7 5 1x1", "1x1 5 7"},  // others by id
        {"2x1 3 4", "4 3 2x1"},  // gems by kind, then the better one
        {"2x2 2x45 2x2", "2x47 2x2 -"},
        {"1x15 1x20 1x15", "1x20 1x20 1x10"},
        {"7 2x9 2x9", "2x18 7 -"},
    };
    for (auto [before, after] : cases) {
        fill(before);
        bag->SortAndMerge();
        bag->SortAndMerge();
        EXPECT_EQ(layout(), after) << before;
        EXPECT_EQ(events, (Events{{WalletEvent::Slot, -1}})) << "a sorted wallet is left alone";
    }

    fill("1x20 1x5");
    bag->SortAndMerge();
    bag->SetItemStackDurable(0, 18);
    bag->SortAndMerge();
    EXPECT_EQ(layout(), "1x20 1x3");

    fill("- 6 5", WalletClassify::Equipment);
    bag->SortAndMerge();
    EXPECT_FALSE(bag->RemoveSlot(0));
    EXPECT_EQ(layout(), "- 6 5");
}

TEST_F(WalletTest, SortingSurvivesItemsThatEachComeBeforeTheNext) {
    std::array<ItemAttribute, 3> ring;
    std::tie(ring[0].slot, ring[0].ID, ring[1].slot, ring[1].ID, ring[2].ID) = std::tuple(1, 10u, 2, 5u, 7u);
    fill("");
    bag->ResizeSlot(100);
    for (unsigned slot = 1; slot < 100; ++slot)
        bag->PlaceItem(slot, QXGoods::make(&ring[slot * slot / 7 % 3]));
    bag->SortAndMerge();
    EXPECT_EQ(bag->FirstFreeSlot(), 99);
    EXPECT_EQ(bag->get_NumItemSlot(), 99u);
}

TEST_F(WalletTest, NewGoodsTopUpStacksBeforeTheyTakeASlot) {
    fill("1x15 - 1x20 1x18");
    EXPECT_TRUE(bag->MergeItem(goods(kHerb, 10)));
    EXPECT_EQ(layout(), "1x20 1x3 1x20 1x20");
    EXPECT_EQ(events, (Events{{WalletEvent::Slot, 0}, {WalletEvent::Slot, 3}, {WalletEvent::Slot, 1}}));

    const GoodsPtr tooMany = goods(kHerb, 19);
    EXPECT_FALSE(bag->MergeItem(tooMany));
    EXPECT_EQ(tooMany->get_Stack(), 2);

    fill("-");
    EXPECT_TRUE(bag->MergeItem(goods(kHerb, 30)));
    EXPECT_EQ(layout(), "1x20");

    fill("1x15 -");
    GoodsList list = {goods(kHerb, 2), nullptr, goods(kHerb, 33), goods(kSword)};
    EXPECT_EQ(bag->MergeItem(list), 35);
    EXPECT_EQ(layout(), "1x20 1x30");
    EXPECT_TRUE(!list[0] && list[3]);
}

TEST_F(WalletTest, TellsWhetherMoreFits) {
    fill("1x15 5");
    EXPECT_EQ(bag->TestMergeItem(item(kHerb), 5), 0);
    EXPECT_EQ(bag->TestMergeItem(item(kHerb), 25), 6);
    EXPECT_EQ(bag->TestMergeItem(goods(kSword)), 1);
    EXPECT_EQ(bag->TestMergeItem(nullptr, 1), -1);

    fill("1x15 - -");
    EXPECT_EQ(bag->TestMergeItem(item(kSword), 3), 0);
    EXPECT_EQ(bag->TestMergeOutStackItem(item(kSword), 3), -1);
    EXPECT_EQ(bag->TestMergeOutStackItem(item(kSword), 2), 0);
    const GoodsList list = {goods(kHerb, 20), goods(kHerb, 25), goods(kPearl)};
    EXPECT_EQ(bag->TestMergeItem(list, 15), 0) << "the stack that is there counts";
    EXPECT_EQ(bag->TestMergeItem(list, 31), 3);
    EXPECT_EQ(bag->TestAddItem({{guid(kHerb), 45}, {guid(kPearl), 4}}, 15), 1) << "here it doesn't";
    EXPECT_EQ(bag->TestAddItem({{guid(kHerb), 45}, {guid(kPearl), 4}}, 16), 2);
}

TEST_F(WalletTest, GoodsAreFoundAndTaken) {
    fill("1x5 5 1x5 5 2x3");
    EXPECT_EQ(bag->NumOfItem(guid(kHerb)), 10);
    EXPECT_EQ(bag->FindFirstSlot(kSword), 1);
    EXPECT_EQ(bag->FindFirstSlot(77u), -1);
    unsigned position = 2;
    EXPECT_EQ(bag->FindNextSlot(position, kSword), (*bag)[3]);
    EXPECT_FALSE(bag->FindNextSlot(position, kSword));
    EXPECT_EQ(position, 5u);

    EXPECT_EQ(bag->DelItem(kHerb, 7), 7u);
    EXPECT_EQ(bag->DelItem(kSword, 1), 1u);
    EXPECT_EQ(bag->DelSlot(4, 9), 3u);
    EXPECT_EQ(layout(), "- - 1x3 5 2x0") << "rubies don't go with their last one";
    EXPECT_EQ(bag->DelSlot(2, 3), 3u);
    EXPECT_TRUE(bag->RemoveSlot(3));
    EXPECT_EQ(layout(), "- - - 2x0 -");
}

TEST_F(WalletTest, AFullListDropsItsOldest) {
    fill("5 - 6");
    bag->PushBack(goods(kEgg));
    bag->PushBack(goods(kPearl));
    EXPECT_EQ(layout(), "7 6 4");
    EXPECT_EQ(events, (Events{{WalletEvent::Slot, 1}, {WalletEvent::Slot, -1}}));
}

TEST_F(WalletTest, ResizingLosesNoGoods) {
    fill("- - 5 6");
    EXPECT_FALSE(bag->ResizeSlot(1));
    EXPECT_FALSE(bag->ResizeSlot(unsigned(-1)));
    EXPECT_TRUE(bag->ResizeSlot(2));
    EXPECT_EQ(layout(), "6 5");
    EXPECT_EQ(events.back(), std::pair(WalletEvent::SlotCount, 2));

    fill("- - 5 -", WalletClassify::Equipment);
    EXPECT_FALSE(bag->ResizeSlot(2));
    EXPECT_TRUE(bag->ResizeSlot(3));
}

TEST_F(WalletTest, SubscribersHearOfTheClearingAndThenNoMore) {
    fill("5");
    bag->Clear();
    bag->AddSlot(1);
    EXPECT_EQ(layout(), "-");
    EXPECT_EQ(events, (Events{{WalletEvent::Cleared, 0}}));
}

}  // namespace
}  // namespace Tarnhold
