// What items say of themselves, when they may be used, and which requests follow.
#include "Classes/rules/item_effectors.h"

#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/netpkt/requests/pets.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/unit/goods/goods_screens.h"
#include "tests/rules/rule_test.h"
#include "tests/unit/goods_test.h"

namespace Tarnhold {
namespace {

template <class Effector>
std::string element(const std::string& settings, const std::string& name = "e",
                    const std::string& children = "") {
    return Tarnhold::element(name, std::to_string(Effector::ClassId), settings, children);
}

std::string combination(const std::string& first, const std::string& second) {
    auto part = [](const std::string& settings, const char* name) {
        return settings.empty() ? "" : element<Item_AddValue_Effector>(settings, name);
    };
    return element<Item_Combo_Effector>("", "e", part(first, "Effector0") + part(second, "Effector1"));
}

REF<ItemEffector> read(const std::string& text) {
    XmlParse document = parse(text);
    return ItemEffector::read(document);
}

using ItemEffectorTest = HeroWithGoodsTest;

TEST_F(ItemEffectorTest, EachDescribesItselfAndSoDoesItsClone) {
    const std::string learn = "Skill='00000007-0000-0000-0000-000000006001'";
    const std::pair<std::string, std::string> cases[] = {
        {element<Item_AddValue_Effector>("Value='99999;0'"), "获得99999铜币"},
        {element<Item_AddValue_Effector>("Classify='23' Value='5;0' ValueM='129999;0'"), "获得5~12万经验"},
        {element<Item_AddValue_Effector>("Classify='15' Value='3'"), "获得3"},
        {element<Item_AddValue_Effector>("desc='好东西'"), "好东西"},
        {combination("Value='1'", "Classify='1' Value='2'"), "获得1铜币，获得2元宝"},
        {combination("Value='1'", ""), "无作用文字"},
        {element<Item_Drop_Effector>(""), ""},
        {element<Item_Pet_Effector>("PetEgg='00000013-0000-0000-0000-000000000001'"), "获得宠物 <灵兽>"},
        {element<Item_Pet_Effector>(""), "获得未知宠物"},
        {element<Item_Pet_Effector>("PetEggClassify='1'"), "提供大量宠物经验"},
        {element<Item_LearnSkill_Effector>(learn), "学会技能<将进酒>1级"},
        {element<Item_UseSkill_Effector>(learn), "使用技能<将进酒>1级"},
        {element<Item_UseSkill_Effector>(""), "使用错误技能"},
        {element<Item_GetFashion_Effector>("desc='not read'"), "时装道具"},
        {element<Item_AddState_Effector>("State='1' value='5;100' Secs='090'"), "物攻 +5 +10%，持续1分30秒"},
        {element<Item_AddState_Effector>("State='1' Secs='3661'"), "物攻，持续1小时1分"},
        {element<Item_AddState_Effector>("State='999' Secs='5'"), "获得未知BUFF"},
        {element<Item_InternalDan_Effector>("Odds='155'"), "未知技能,触发几率15%"},
        {element<Item_Famous_Effector>("guidItem='00000023-0000-0000-0000-000000000007'"),
         "使用后结识纳兰性德"},
        {element<Item_Fragment_Effector>(""), ""},
        {element<Item_ChangeNameCard_Effector>(""), "改名卡"},
    };
    for (const auto& [text, expected] : cases) {
        const REF<ItemEffector> effector = read(text);
        ASSERT_TRUE(effector) << text;
        EXPECT_EQ(effector->Clone()->GetDescription().view(), expected) << text;
    }
}

// Records don't write their rules, so the check of the data can't see a misspelt setting.
TEST_F(ItemEffectorTest, EverySettingOfTheSampleItemsIsRead) {
    XmlParse table;
    ASSERT_TRUE(table.ParseFromFile((contentFolder / "db/itemattribute.xml").c_str()));
    std::set<uint64_t> classes;
    for (const auto& item : table.children()) {
        XmlNode* given = item->FindFirstNode("Effector");
        if (!given) continue;
        const REF<ItemEffector> effector = ItemEffector::read(*given);
        ASSERT_TRUE(effector) << item->FindAttrib("ID")->c_str();
        classes.insert(effector->classId);
        XmlNode written;
        effector->SerializeXml(written, 0);
        for (int i = 0; i < given->attribCount(); ++i) {
            const XString name = given->attribName(i);
            EXPECT_TRUE(name == "ID" || written.FindAttrib(name)) << name.c_str();
        }
    }
    EXPECT_EQ(classes.size(), 11u);
}

TEST_F(ItemEffectorTest, TheTestSaysWhetherAndWhenAnItemIsUsed) {
    logInWith({{kShard, 9}});
    fillUp(Backpack, 2);
    const std::string whole = " guidItem='00000006-0000-0000-0000-000000000201'";
    const std::tuple<std::string, int, const char*> cases[] = {
        {element<Item_AddValue_Effector>("AutoUse='TRUE'"), -1, ""},
        {element<Item_AddValue_Effector>("Classify='20' Value='10030'"), 1, ""},
        {element<Item_AddValue_Effector>("Classify='20' Value='10031'"), 0, "体力将超过最大值"},
        {element<Item_Drop_Effector>("FreeSlot='2' AutoUse='2'"), -1, ""},
        {element<Item_Drop_Effector>("FreeSlot='08'"), 0, "你的背包空间不足"},
        {combination("", ""), -1, ""},
        {combination("AutoUse='1'", "AutoUse='no'"), 1, ""},
        {combination("AutoUse='1'", "Classify='20' Value='20000'"), 0, "体力将超过最大值"},
        {element<Item_Fragment_Effector>("nNum='9'" + whole), 1, ""},
        {element<Item_Fragment_Effector>("nNum='010'" + whole), 0, "碎片个数不足"},
        {element<Item_Fragment_Effector>("nNum='9'"), 0, ""},
        {element<Item_LearnSkill_Effector>(""), 0, nullptr},
    };
    for (const auto& [text, verdict, toast] : cases) {
        EXPECT_EQ(read(text)->TestDoEffector(&hero(), wallet(Backpack)[0]), verdict) << text;
        const std::string said = takeToast();
        EXPECT_TRUE(!toast || said == toast) << text << said;
        EXPECT_EQ(read(text)->TestDoEffector(nullptr, nullptr), ItemEffector::Refused) << text;
    }
}

TEST_F(ItemEffectorTest, SomeItemsOpenADialogOrSendARequestOfTheirOwn) {
    logInWith({{kIron, 1}, {kPotion, 1}, {kRenameCard, 1}, {kPetFood, 1}, {kEgg, 1}, {kShard, 10}});
    int card = -1, food = -1;
    auto renaming = screens<GoodsScreens>().renameCardChosen.subscribe([&](int slot) { card = slot; });
    auto feeding = screens<GoodsScreens>().petFoodChosen.subscribe([&](int slot) { food = slot; });
    auto use = [&](unsigned slot) {
        EXPECT_TRUE(hero().Wallet_UseGoods(slot, Backpack)) << slot;
        return takeRequests();
    };
    for (const unsigned slot : {0, 1})
        EXPECT_EQ(outcome(hero().Wallet_UseGoods(slot, Backpack)), "该物品无法使用");
    hero().role->level = 19;
    EXPECT_EQ(outcome(hero().Wallet_UseGoods(5, Backpack)), "角色等级低于使用要求");
    EXPECT_EQ(outcome(hero().Wallet_ComposeFragment(wallet(Backpack)[5])), "级别不够，不能使用");
    hero().role->level = 30;

    EXPECT_EQ(use(2), Ids{});
    EXPECT_EQ(use(3), Ids{});
    EXPECT_EQ(std::pair(card, food), std::pair(2, 3));
    const Ids hatching = use(4);
    EXPECT_EQ(std::pair(hatching.at(0), std::ranges::count(hatching, kUseGoods.id)),
              std::pair(int(kHatchPet.id), ptrdiff_t(0)));

    EXPECT_TRUE(hero().Wallet_ComposeFragment(wallet(Backpack)[5]));
    EXPECT_EQ(sent(kComposeFragments).value().guid, ItemRef(kShard).record->Guid);
}

TEST_F(ItemEffectorTest, ALetterIntroducesNobodyUnlessHeHoldsItAndKnowsOfFamousPersons) {
    logInWith({{kLetter, 1}});
    const GoodsPtr letter = wallet(Backpack)[0];
    auto* known = std::exchange(hero().famousSubject, nullptr);
    EXPECT_EQ(outcome(hero().Wallet_ItemAddFamous(letter)), "no");
    hero().famousSubject = known;
    EXPECT_EQ(outcome(hero().Wallet_ItemAddFamous(letter)), "yes");
    wallet(Backpack).DelSlot(0);
    EXPECT_EQ(outcome(hero().Wallet_ItemAddFamous(letter)), "物品个数不足");
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(ItemEffectorTest, AnOutfitThatHeHasIsNotUsedUp) {
    logInWith({});
    hero().fashionSubject->fashionTypeByItem = 1;
    for (const auto& [type, said] : {std::pair("1", "你已经有这件时装了"), {"2", "yes"}}) {
        const auto outfit =
            read(element<Item_GetFashion_Effector>("FashionType='" + std::string(type) + "'"));
        EXPECT_EQ(outcome(outfit->DoEffector(&hero(), {})), said);
    }
}

}  // namespace
}  // namespace Tarnhold
