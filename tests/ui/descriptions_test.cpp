// The descriptions of items, pets and skills, opened by taps on icons of the hero's own things; and the
// town's pop-ups of awards and missing materials.
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/descriptions/PetDescCtl.h"
#include "Classes/UI/Controller/game/descriptions/SkillDescCtl.h"
#include "Classes/UI/Controller/game/descriptions/desc_popup.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/icons/PetIconCtl.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Dialog/hud/ActivityAwardResultLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/MaterialRequestLayer.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/hud_screens.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/qx_petunit.h"
#include "foundation/translate.h"
#include "tests/game/witness.h"
#include "tests/ui/control_sheet.h"
#include "tests/ui/layout_check.h"

using namespace Tarnhold;
using engine::Node;
using Kind = ItemDescFuncClassify;

namespace {

enum : unsigned {
    kCopper = 1,
    kAxe = 102,
    kSword = 104,  // of another profession
    kRing = 141,
    kGourd = 201,
    kGreatGourd = 202,
    kRedGem = 302,
    kGreenGem = 311,
    kTea = 402,
    kPurse = 403,
    kGinseng = 405,
    kBook = 408,
    kLetterItem = 411,
    kShard = 412,
    kIron = 501,
    kEgg = 601,
    kElixir = 611,
};

const ItemAttribute* item(unsigned id) {
    return ItemRef(id).record;
}

// The dialog around the icons: it answers every callback of a description, and notes the name.
struct Bag : CommonLayer {
    MenuSelector getMenuSelectorFunc(const char* name) override {
        asked = name;
        return asked.starts_with("itemcallback_") ? static_cast<MenuSelector>(&Bag::note) : nullptr;
    }
    void note(engine::Object* sender) { heard += asked + "#" + std::to_string(sender->asNode()->getTag()); }

    std::string asked, heard;
};

class Descriptions : public ControlSheetTest {
protected:
    void SetUp() override { start(1280, 720, 30); }
    void start(int width, int height, int heroLevel) {
        startOn(width, height);
        logIn([&](ServerHero& lin) {
            lin.level = heroLevel;
            lin.wallets.goods.clear();
            lin.wallets.add({.itemId = kAxe, .forgeLevel = 6, .holes = {kRedGem, kGreenGem, 0}});
            lin.wallets.add({.itemId = kGourd, .forgeLevel = 3});
            lin.wallets.add({.itemId = kEgg, .aptitudes = {1250, 1300, 1449}});
            for (const auto& [id, count] : {std::pair{kSword, 1},
                                            {kRing, 2},
                                            {kRedGem, 4},
                                            {kTea, 2},
                                            {kPurse, 3},
                                            {kGinseng, 1},
                                            {kBook, 1},
                                            {kLetterItem, 2},
                                            {kShard, 10},
                                            {kIron, 7}})
                lin.wallets.add(id, count);
        });
        app().mainLayer->closeAllUI();
        pass(0.5f);  // the guide comes back with the last dialog's end
        CLeadInfoLayer::Close(nullptr);
        takeToast();
        writeContent("bag.xml", R"(<bag csize="0,0,1,1" touch="=child;click">
                                       <child common_type="panel" t="-1" csize="-80,-40,1,1"/></bag>)");
        bag = UIXMLMgr::createLayerWithXmlByPath<Bag>("bag.xml", &overlay());
        icon = place<ItemIconCtl>("common_item_icon", {700, 120});
        takeRequests();
    }

    template <class T>
    T* place(const char* name, engine::Point at, int tag = 500) {
        T* control = UIXMLMgr::createNodeFromCommonCtlName<T>(name, bag);
        control->setPosition(at + control->getAnchorInPoints());
        control->setTag(tag);
        return control;
    }
    static CMainGameFuncLayer& overlay() { return *app().mainScene->m_pMainFuncLayer; }
    static ItemDescCtl& panel() { return *ItemIconCtl::getDescLayer(nullptr); }
    static GoodsPtr owned(unsigned id) {
        unsigned from = 0;
        return hero().get_Wallet(item(id)->wallet)->FindNextSlot(from, id);
    }
    int count(unsigned id) {
        quieten();
        return hero().get_Wallet(item(id)->wallet)->NumOfItem(id);
    }

    bool askedServer() { return sent(kUseGoods).has_value(); }

    // ---- Opening

    void tapIcon(ItemIconClassify place) {
        panel().close();
        icon->setIconClassify(place);
        tap(icon);
        pass(0.3f);
    }
    void describe(const GoodsPtr& goods, ItemIconClassify place = ItemIcon_Bag) {
        icon->setItem(goods);
        tapIcon(place);
    }
    void describe(unsigned id, ItemIconClassify place = ItemIcon_Bag) { describe(owned(id), place); }
    void describeRecord(const ItemAttribute* record, ItemIconClassify place = ItemIcon_Display) {
        icon->setItem({});
        icon->setItemAtt(record);
        tapIcon(place);
    }
    static void press(const std::string& caption) {
        EXPECT_TRUE(play("tap ItemDescCtl\"" + caption + "\"\nwait 0.3"));
    }

    // ---- Reading

    // All texts that show in it, from the top down and from the left.
    static std::string read(const Node& popup) {
        std::map<std::pair<int, int>, std::string> texts;
        collect(popup, texts);
        std::string all;
        for (const auto& [place, text] : texts)
            all += (all.empty() ? "" : "|") + text;
        return all;
    }
    static void collect(const Node& node, std::map<std::pair<int, int>, std::string>& texts) {
        if (!node.isVisible()) return;
        if (auto* texted = dynamic_cast<const engine::Texted*>(&node)) {
            const engine::Point at = node.toWorld({0, node.getContentSize().height / 2});
            texts[{-std::lround(at.y), std::lround(at.x)}] = texted->getString().c_str();
            return;
        }
        for (const Node* child : *node.getChildren())
            collect(*child, texts);
    }
    static engine::Rect boxOf(const Node& popup, int tag) {
        return findControl(&popup, tag)->getBoundingBox();
    }

    Bag* bag = nullptr;
    ItemIconCtl* icon = nullptr;
};

// ---- What an item's description says

TEST_F(Descriptions, TellOfTheHerosGoods) {
    const std::pair<unsigned, const char*> cases[] = {
        {kAxe,
         "开山斧|强化等级: 6|攻    击: 144|需求等级: 15|出售价格: 12000|"
         "据说真的开过一座山，不大的那种。|攻击 16|生命 60|未镶嵌|装备|丢弃"},
        {kSword,
         "流云剑|强化等级: 0|攻    击: 88|需求等级: 15|需求职业:武魂|出售价格: 12000|"
         "剑身轻薄，出鞘无声。|未镶嵌|装备|丢弃"},
        {kGourd,
         "收妖葫芦|1阶|生    命: 450|需求等级: 20|出售价格: 8000|叫你一声，最好别答应。|"
         "获取途径|黑风寨·英雄的宝箱|前往|参加日常活动获得|前往|装备|丢弃"},
        {kEgg,
         "灵兽蛋|宠物品质:  奇宠|宠物资质:  39|需求等级: 1|使用后获得宠物 <灵兽>|"
         "出售价格: 5000|贴着耳朵听，里面有动静。孵化要花1万铜币。|获取途径|参加日常活动获得|前往|孵化|丢弃"},
        {kIron,
         "玄铁|需求等级: 1|出售价格: 3500|兵器和头盔进阶的材料，可花铜币找石大锤买。|"
         "获取途径|青竹林、黑风寨掉落|前往|升级后领取|前往|丢弃|前往"},
        {kBook,
         "诗仙手稿|需求等级: 1|使用后学会技能<将进酒>1级|酒渍比字还多。|"
         "获取途径|与 李白 交流|前往|使用|丢弃"},
    };
    for (const auto& [id, expected] : cases) {
        describe(id);
        EXPECT_EQ(read(panel()), expected);
        ASSERT_TRUE(play("shot desc_" + std::to_string(id) + ".png"));
    }
}

TEST_F(Descriptions, TellOfARecordWithoutWhatOnlyGoodsHave) {
    const std::pair<unsigned, const char*> cases[] = {
        {kAxe, "开山斧|攻    击: 96|需求等级: 15|出售价格: 12000|据说真的开过一座山，不大的那种。"},
        {kGreatGourd,
         "紫金葫芦|生    命: 1200|需求等级: 30|出售价格: 24000|"
         "里面装过的东西，比你见过的还多。"},
        {kEgg,
         "灵兽蛋|宠物品质:  奇宠|需求等级: 1|使用后获得宠物 <灵兽>|出售价格: 5000|"
         "贴着耳朵听，里面有动静。孵化要花1万铜币。"},
        {kLetterItem, "纳兰的信|需求等级: 1|使用后结识纳兰性德|信上只有一句：人生若只如初见。"},
        {kElixir,
         "狐火内丹|需求等级: 1|宠物内丹：攻击 +15%,暴击 +50,触发几率15%|出售价格: 4000|"
         "出手时，偶尔带上一缕狐火。"},
    };
    for (const auto& [id, expected] : cases) {
        describeRecord(item(id));
        EXPECT_EQ(read(panel()), expected);
    }

    ItemAttribute odd = *item(kShard);
    odd.description = "";
    odd.requiredLevel = odd.sellPrice = 0;
    odd.quality = 5;
    odd.professions = 0b1100;
    odd.stats[BattleDataExClassify::Critical] = {0, 55};
    describeRecord(&odd);
    EXPECT_EQ(read(panel()), "葫芦碎片|暴    击: 5%|需求职业:武魂冥炎|10个葫芦碎片可以合成一个收妖葫芦");
    EXPECT_EQ(colourOf(&panel(), 1), (engine::Rgb{255, 30, 30}));
    const float oneLine = boxOf(panel(), 6).height;

    odd.description = "a\\r\\nb\\r\\nc\\r\\nd";
    describeRecord(&odd);
    EXPECT_EQ(text(&panel(), 6), "a\nb\nc\nd");
    EXPECT_GT(boxOf(panel(), 6).height, oneLine + 30);
    icon->setItemAtt(nullptr);
}

TEST_F(Descriptions, ListTheWaysBelowTheGemsAndOnlyKnownOnes) {
    ItemAttribute blade = *item(kAxe);
    blade.description = "";
    blade.obtainWays = {{_GUID()}, item(kIron)->obtainWays[1]};
    const auto piece = GoodsPtr::make(blade);
    piece->DigHole();
    describe(piece);
    EXPECT_TRUE(read(panel()).ends_with("未镶嵌|获取途径|升级后领取|前往|装备|丢弃")) << read(panel());
    const engine::Size withOneRow = panel().getContentSize();

    blade.obtainByFamous = item(kBook)->obtainByFamous;
    describe(piece);
    EXPECT_TRUE(read(panel()).ends_with("未镶嵌|获取途径|与 李白 交流|前往|装备|丢弃")) << read(panel());
    EXPECT_EQ(panel().getContentSize(), withOneRow);
}

TEST_F(Descriptions, ButtonsTakeTheLowerRowFirst) {
    const auto boxesFor = [&](size_t buttons) {
        panel().setItem(item(kTea), {}, icon, ItemDescButtons(buttons, Kind::None));
        EXPECT_EQ(shownOf(&panel(), {20, 21, 22, 23}).size(), std::min<size_t>(buttons, 4));
        EXPECT_GE(boxOf(panel(), 6).y, buttons ? boxOf(panel(), 20).y + 48 : 0);
        return std::pair(boxOf(panel(), 20).origin(), boxOf(panel(), 21).origin());
    };
    const engine::Point left = boxOf(panel(), 22).origin(), right = boxOf(panel(), 23).origin(), up = {0, 68};
    EXPECT_EQ(boxesFor(1).first, (left + right) * 0.5f);
    EXPECT_EQ(boxesFor(5), std::pair(left + up, right + up));
    EXPECT_EQ(boxesFor(2), std::pair(left, right));
    EXPECT_EQ(boxesFor(3), std::pair(left + up, right + up));
    const float withTwoRows = panel().getContentSize().height;
    boxesFor(0);
    EXPECT_EQ(withTwoRows - panel().getContentSize().height, 48 + 20 + 48 + 16);
}

TEST_F(Descriptions, CloseAtAPressOutsideAndAtTheBackKey) {
    describe(kTea);
    EXPECT_TRUE(play(R"(tap ItemDescCtl#1
                        expect ItemDescCtl
                        tap 1100,600
                        gone ItemDescCtl
                        tap #500
                        expect ItemDescCtl 1
                        key back
                        gone ItemDescCtl)"));
    EXPECT_EQ(takeBox(), "");
    EXPECT_FALSE(panel().setItem(nullptr, {}, icon, {}) || panel().setItem(item(kTea), {}, nullptr, {}));
    EXPECT_FALSE(panel().isVisible());
}

// ---- What its buttons do

TEST_F(Descriptions, AStackIsUsedPieceByPiece) {
    describe(kTea);
    press("使用");
    EXPECT_EQ(count(kTea), 1);
    EXPECT_TRUE(panel().isVisible());
    press("使用");
    EXPECT_EQ(count(kTea), 0);
    EXPECT_FALSE(panel().isVisible());

    describe(kLetterItem);  // closes although one is left
    press("使用");
    EXPECT_EQ(count(kLetterItem), 1);
    EXPECT_FALSE(panel().isVisible());
}

TEST_F(Descriptions, EggsHatchAndFragmentsJoin) {
    ASSERT_FALSE(hero().pets->get_PetUnit(2));
    describe(kEgg);
    press("孵化");
    takeBox(1);
    EXPECT_EQ(count(kEgg), 0);
    EXPECT_TRUE(hero().pets->get_PetUnit(2));
    EXPECT_FALSE(panel().isVisible());

    describe(kShard);
    press("合成碎片");
    EXPECT_EQ(count(kShard), 0);
    EXPECT_EQ(count(kGourd), 2);
    EXPECT_FALSE(panel().isVisible());
}

TEST_F(Descriptions, EquipmentIsPutOnAndTakenOff) {
    describe(kSword);
    press("装备");
    EXPECT_EQ(takeToast(), "职业不符合装备要求");
    EXPECT_TRUE(panel().isVisible() && !askedServer());

    describe(kAxe);
    press("装备");
    EXPECT_EQ(count(kAxe), 0);
    ASSERT_TRUE(hero().get_Equipment(1));
    EXPECT_FALSE(panel().isVisible());

    describe(hero().get_Equipment(1), ItemIcon_Worn);
    press("卸下");
    EXPECT_EQ(count(kAxe), 1);
    EXPECT_FALSE(hero().get_Equipment(1) || panel().isVisible());
}

TEST_F(Descriptions, GoodsAreSoldWhileThePurseHasRoom) {
    app().inventoryScreenMode = InventoryScreenMode::ShopAndBag;
    const int copper = hero().GetCurrency(Money_Copper);
    describe(kIron);
    press("贩卖");
    EXPECT_EQ(count(kIron), 0);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), copper + 7 * 500);
    EXPECT_FALSE(panel().isVisible());

    takeRequests();
    panel().setItem(item(kTea), {}, icon, {Kind::Sell});  // no goods: nothing else is sold in their place
    pass(0.3f);
    press("贩卖");
    hero().ChgCurrency(Money_Copper, INT_MAX);
    describe(kTea);
    press("贩卖");
    EXPECT_EQ(takeToast(), "你的金钱不能再多了");
    EXPECT_TRUE(panel().isVisible() && !askedServer());
}

// The bag may be sorted behind the panel's back.
TEST_F(Descriptions, NothingElseIsSoldInThePlaceOfAStackThatIsGone) {
    app().inventoryScreenMode = InventoryScreenMode::ShopAndBag;
    QXWallet& backpack = *hero().get_Wallet(WalletClassify::Backpack);
    const unsigned slot = owned(kIron)->slot;
    for (const GoodsPtr& now : {QXGoods::make(kAxe), GoodsPtr()}) {
        describe(kIron);
        takeRequests();
        const GoodsPtr iron = backpack.SwapItem(slot, now, WalletSynchClassify::Announce);
        press("贩卖");
        EXPECT_FALSE(askedServer() || panel().isVisible());
        backpack.SwapItem(slot, iron, WalletSynchClassify::Announce);
    }
    describe(kIron);
    backpack.SwapItem(slot, QXGoods::make(kIron),
                      WalletSynchClassify::Announce);  // the server tells of it anew
    press("贩卖");
    EXPECT_EQ(count(kIron), 0);
}

TEST_F(Descriptions, OnlyWhatWasAskedAboutIsDiscarded) {
    const auto ask = [&](unsigned id) {
        describe(id);
        press("丢弃");
    };
    ask(kIron);
    EXPECT_TRUE(play("expect \"确定要丢弃物品？\"\ntap \"取消\"\nwait 0.5"));
    EXPECT_EQ(count(kIron), 7);
    ask(kIron);
    EXPECT_TRUE(play("tap MessageLayer#9003\nwait 0.5"));
    EXPECT_EQ(count(kIron), 0);

    ask(kTea);
    takeRequests();
    const unsigned slot = owned(kTea)->slot;
    hero()
        .get_Wallet(WalletClassify::Backpack)
        ->SwapItem(slot, QXGoods::make(kRing), WalletSynchClassify::Silent);
    EXPECT_TRUE(play("tap MessageLayer#9003\nwait 0.5"));
    EXPECT_FALSE(askedServer());

    panel().setItem(item(kTea), icon->getItem(), icon, {Kind::Discard});
    icon->getItem()->wallet = WalletClassify::None;
    pass(0.3f);
    press("丢弃");
    EXPECT_EQ(takeToast(), "你不能丢弃这件物品");
}

TEST_F(Descriptions, OtherButtonsAreHandedToTheDialogAroundTheIcon) {
    const struct {
        ItemIconClassify place;
        unsigned id;
        int button;
        const char *caption, *callback;
    } cases[] = {
        {ItemIcon_GemInBag, kRedGem, 20, "镶嵌", "Inlay"},
        {ItemIcon_GemInBag, kRedGem, 21, "合成", "Compose"},
        {ItemIcon_GemInBag, kRedGem, 23, "全部合成", "Gem_AllCompose"},
        {ItemIcon_InlaidGem, kRedGem, 20, "拆卸", "DismountGem"},
        {ItemIcon_InlaidGem, kRedGem, 21, "合成", "Gem_ComposeInlay"},
        {ItemIcon_MagicInBag, kGourd, 20, "装备", "EquipMagicEquip"},
        {ItemIcon_MagicWorn, kGourd, 20, "升星", "MagicEquipStarUp"},
        {ItemIcon_MagicWorn, kGourd, 21, "升阶", "MagicEquipUp"},
        {ItemIcon_MagicWorn, kGourd, 22, "卸下", "UnequipMagicEquip"},
        {ItemIcon_Award, kTea, 20, "领取", "ShootSun_Award_Receive"},
    };
    const auto expectHandedOn = [&](int button, const char* caption, const std::string& callback) {
        EXPECT_EQ(text(&panel(), button), caption);
        tap(panel().find(button));
        EXPECT_EQ(std::exchange(bag->heard, {}), "itemcallback_" + callback + "#500");
        EXPECT_FALSE(panel().isVisible());
    };
    for (const auto& [place, id, button, caption, callback] : cases) {
        describe(id, place);
        expectHandedOn(button, caption, callback);
    }
    const auto offerBoth = [&] {
        icon->setItem(owned(kEgg));
        panel().setItem(item(kEgg), icon->getItem(), icon, {Kind::Devour, Kind::CancelDevour});
        pass(0.3f);
    };
    offerBoth();
    expectHandedOn(20, "吞噬", "PetEgg_GobbleUp");
    offerBoth();
    expectHandedOn(21, "取消", "PetEgg_GobbleUp_Cancel");

    offerBoth();
    icon->removeFromParent();  // its list is rebuilt
    frame();
    press("吞噬");
    EXPECT_TRUE(bag->heard.empty() && !panel().isVisible());
    EXPECT_FALSE(askedServer());
}

TEST_F(Descriptions, LeadToTheSkillOfABookAndToTheSellerOfGoods) {
    ItemAttribute book = *item(kBook);
    book.effector = nullptr;
    describe(GoodsPtr::make(book));
    press("使用");
    EXPECT_FALSE(panel().isVisible());
    const CommonLayer* skills = app().mainLayer->findDialog("CSkillLayer");
    ASSERT_TRUE(skills && skills->isVisible());
    app().mainLayer->closeAllUI();
    pass(0.5f);
    describe(kIron);

    tap(panel().find(21));
    EXPECT_FALSE(panel().isVisible());
    bag->setVisible(false);
    EXPECT_TRUE(play("expect InteractiveLayer 30"));
}

// ---- The ways to obtain it

TEST_F(Descriptions, AWayToAStageIsOpenUntilItHasBeenPassed) {
    describe(kIron);
    auto* row = panel().find<CommonGrid>(12)->getUnit(0);
    auto* go = findControl<CMenuTTFLabel>(row, 102);
    EXPECT_FALSE(shows(row, 103));
    tap(go);
    EXPECT_FALSE(panel().isVisible());
    EXPECT_STREQ(app().mainScene->m_strPendingUICommand.c_str(), "Info 1 0");
    EXPECT_EQ(takeToast(), "");

    hero().battleSchedule->SetSchedule(11, BattleEvaluation(1));
    describe(kIron);
    EXPECT_TRUE(shows(row, 103) && !go->isEnabled());
    ASSERT_TRUE(play("shot desc_passed.png"));

    // The same row, for a famous person: nothing of the stage is left in it.
    app().mainScene->m_strPendingUICommand = "";
    describe(kBook);
    EXPECT_FALSE(shows(row, 103));
    Witness persons(screens<HudScreens>().openFamousInfoDialog);
    tap(go);
    EXPECT_EQ(persons.take(), "(3)");
    EXPECT_TRUE(app().mainScene->m_strPendingUICommand.IsEmpty());
}

TEST_F(Descriptions, OfAValueIconOfferNoWays) {
    auto* price = place<IconValueCtl>("value", {900, 400}, 501);
    price->initData(item(kIron), 3, bag);
    tap(price);
    EXPECT_TRUE(play("expect ItemDescCtl\"玄铁\" 1\ngone \"获取途径\""));
}

// ---- Pets and skills

TEST_F(Descriptions, OfAPet) {
    auto pet = HeroPets::PetPtr::make();
    pet->Initialize(app().leadHero, theAtt.table<PetAttribute>().find(1u));
    hero().pets->Pet_Add(pet, false);
    pet->level = 1;
    pet->quality = 3;
    pet->strength = 150;
    pet->intelligence = 250;
    pet->physique = 350;
    auto* head = place<PetIconCtl>("common_pet_icon", {100, 560}, 501);
    head->setBindUnit(pet);
    head->setIconClassify(PetIcon_Devour);
    tap(head);
    PetDescCtl* popup = PetIconCtl::getDescLayer(head);
    EXPECT_EQ(read(*popup), pet->record->Name.c_str() +
                                std::string("|品质: 珍宠|资质: 7|等级: 1|力量: 20|体质: 60|智慧: 40|"
                                            "力量资质: 1|体质资质: 3|智慧资质: 2|吞噬"));
    ASSERT_TRUE(play("shot desc_pet.png\ntap \"吞噬\"\ngone PetDescCtl"));
    head->setIconClassify(PetIcon_CancelDevour);
    ASSERT_TRUE(play("tap #501\ntap \"取消\"\ngone PetDescCtl"));
    EXPECT_EQ(bag->heard, "itemcallback_Pet_GobbleUp#501itemcallback_Pet_GobbleUp_Cancel#501");

    EXPECT_FALSE(popup->setItem(pet->record, {}, head, {}));
    popup->setItem(pet->record, pet, head, {PetDescFuncClassify::None});
    EXPECT_TRUE(play("tap PetDescCtl#20\nexpect PetDescCtl\nkey back\ngone PetDescCtl"));
}

TEST_F(Descriptions, OfAnAssistSkill) {
    auto* popup = UIXMLMgr::createLayerWithXmlByPath<SkillDescCtl>(SkillDescCtl::kLayout, bag);
    SkillAttribute skill = *theAtt.table<SkillAttribute>().find(6001u);
    skill.damageMultiplier = 1234;
    skill.damage = 80;
    const std::string start = ("援助技:" + skill.Name + "|技能伤害:123%|附加伤害:80|").c_str();
    for (const auto& [mana, cost] : {std::pair{0u, ""}, {9999, "消耗能量:9999|"}, {60000, "消耗能量:50%|"}}) {
        skill.mana = mana;
        popup->setSkill(&skill, icon);
        EXPECT_EQ(read(*popup), start + cost + skill.description.c_str());
    }
    EXPECT_TRUE(play("wait 0.1\nshot desc_skill.png\ntap 1100,600\ngone SkillDescCtl"));
}

TEST_F(Descriptions, AStoresRowReportsItsGoods) {
    auto* row = place<StoreGoodsInfoCtl>("storeGoodsCtrl", {100, 400}, 501);
    row->goodsId = 7;
    row->find<ItemIconCtl>(4)->setItemAtt(item(kGinseng));
    setPartText(row, 11800, item(kGinseng)->Name);
    showPartText(row, 11802, "每日限购1/3");
    row->find<IconValueCtl>(11803)->initData(ValueIcon_Gold, 120);
    row->find<IconValueCtl>(11804)->initData(ValueIcon_Gold, 88);
    for (const int tag : {11801, 11804, 11805, 11809})
        showPart(row, tag, true);
    std::vector<unsigned> clicks;
    const auto watch = row->clickEvent.subscribe([&](int, unsigned id, bool) { clicks.push_back(id); });
    tap(row->find(4));
    tap(row->find(11803));
    EXPECT_EQ(clicks, (std::vector{7u, 7u}));
    EXPECT_TRUE(play("shot store_row.png"));
}

// ---- The town's pop-ups

class TownPopups : public Descriptions {
protected:
    void SetUp() override {
        Descriptions::SetUp();
        bag->setVisible(false);
    }
    static ActivityAwardResultLayer& award(const std::vector<ItemCount>& items) {
        ActivityAwardResultLayer* popup = overlay().awardItem("", items);
        pass(0.5f);
        return *popup;
    }
    static Node* rowOf(const Node& popup, int index) {
        return findControl<CommonGrid>(&popup, 2002)->getUnit(index);
    }
    static void pressRow(const Node& popup, int index) { tap(findControl(rowOf(popup, index), 4)); }
};

TEST_F(TownPopups, AnAwardGrowsAboutItsMiddleUntilItScrolls) {
    float oneRow = 0;
    for (const auto& [rows, growth] : {std::pair{1, 0}, {7, 250}, {2, 100}, {4, 250}, {3, 200}}) {
        auto& popup = award(std::vector<ItemCount>(size_t(rows), {kRing, 1}));
        const engine::Rect box = boxOf(popup, CommonLayer::kPanelTag);
        if (rows == 1) oneRow = box.height;
        EXPECT_NEAR(box.height, oneRow + growth, 0.01) << rows;
        EXPECT_NEAR(box.y + box.height / 2, 360, 0.01) << rows;
        tap(popup.find(1003), {0.93f, 0.5f});  // the cross
        EXPECT_TRUE(play("wait 0.3\ngone ActivityAwardResultLayer"));
    }
}

TEST_F(TownPopups, AwardsAreWornAndCollectedUntilNoneIsLeft) {
    auto& popup = award({{9999, 1}, {kPurse, 2}, {kAxe, 1}});
    EXPECT_EQ(read(popup), "获得奖励|恭喜获得|钱袋|收 取|x 2|开山斧|装 备|x 1");
    pressRow(popup, 0);
    EXPECT_EQ(count(kPurse), 2);
    EXPECT_EQ(text(rowOf(popup, 0), 3), "x 1");
    pressRow(popup, 0);
    EXPECT_EQ(count(kPurse), 1);
    EXPECT_EQ(read(popup), "获得奖励|恭喜获得|开山斧|装 备|x 1");
    pressRow(popup, 0);
    EXPECT_EQ(count(kAxe), 0);
    EXPECT_TRUE(hero().get_Equipment(1));
    pass(0.3f);
    EXPECT_FALSE(overlay().isAwardItemLayerShow());
}

TEST_F(TownPopups, ARefusedAwardStaysInItsRow) {
    auto& popup = award({{kSword, 1}, {404, 1}, {kCopper, 500}, {kBook, 1}, {kEgg, 1}, {kTea, 1}});
    ASSERT_TRUE(play("shot award.png"));
    pressRow(popup, 0);
    EXPECT_EQ(takeToast(), "职业不符合装备要求");
    pass(0.3f);
    pressRow(popup, 1);  // it went to the mailbox
    EXPECT_EQ(takeToast(), "背包满了，请至邮箱查看");
    EXPECT_FALSE(askedServer());
    for (const int row : {2, 3, 4})
        EXPECT_FALSE(shows(rowOf(popup, row), 4)) << row;

    // Used from the end of the list, which then closes up from above.
    ASSERT_TRUE(play("drag 640,230 640,480 0.4\nwait 1"));
    pressRow(popup, 5);
    EXPECT_EQ(count(kTea), 1);
    EXPECT_EQ(popup.find<CommonScrollLayer>(1006)->getContentOffset().y, 0);
    tap(findControl(rowOf(popup, 4), 1));
    EXPECT_TRUE(
        play("expect ItemDescCtl\"宠物品质\" 1\nwait 0.3\nshot award_described.png\nkey back\nwait 0.3\n"
             "gone ItemDescCtl\nexpect ActivityAwardResultLayer"));
}

TEST_F(TownPopups, AwardsCloseOneByOneAndAreUsedAgain) {
    auto& first = award({{kRing, 1}});
    auto& second = award({{kTea, 1}});
    ASSERT_NE(&first, &second);
    writeContent("sheet.xml", "<sheet/>");
    auto* listener = UIXMLMgr::createLayerWithXmlByPath<Sheet>("sheet.xml", bag);
    second.setCloseListener({listener, &Sheet::onClick});
    ASSERT_TRUE(play("tap 640,420\nwait 0.3"));
    EXPECT_TRUE(second.isVisible());
    ASSERT_TRUE(play("tap 100,360\nwait 0.3"));
    EXPECT_TRUE(first.isVisible() && !second.isVisible());
    EXPECT_EQ(listener->clicked.size(), 1u);
    ASSERT_TRUE(play("key back\nwait 0.3"));
    EXPECT_FALSE(overlay().isAwardItemLayerShow());
    EXPECT_EQ(overlay().awardItem("又来了", kTea, 1), &first);
    EXPECT_EQ(text(&first, 1004), "又来了");
}

TEST_F(TownPopups, AMissingMaterialListsItsWays) {
    ItemAttribute everywhere;
    for (const ObtainWayAttribute& way : theAtt.table<ObtainWayAttribute>())
        everywhere.obtainWays.push_back({way.Guid});
    const int ways = int(everywhere.obtainWays.size());
    const auto ask = [](const ItemAttribute* material) {
        MaterialRequestLayer* popup = overlay().showMaterialLayer(material);
        pass(0.5f);
        return popup;
    };
    MaterialRequestLayer* popup = ask(item(kCopper));
    const engine::Rect empty = boxOf(*popup, 1001);
    ask(&everywhere);
    EXPECT_EQ(boxOf(*popup, 1001).height, empty.height + ways * 88);
    EXPECT_EQ(boxOf(*popup, 1001).y, empty.y - ways * 44);
    EXPECT_EQ(findUnreachableControls(*popup), std::vector<std::string>{});
    ASSERT_TRUE(play("shot material.png\nkey back\nwait 0.3\ngone MaterialRequestLayer"));

    for (int way = 0; way < ways; ++way) {
        ASSERT_EQ(ask(&everywhere), popup);
        tap(findControl(popup->find<CommonGrid>(1006)->getUnit(way), 102));
        pass(0.3f);
        EXPECT_FALSE(popup->isVisible());
        const std::string said = takeToast();
        EXPECT_TRUE(said.empty() || said.starts_with("先去")) << said << " on way " << way;
        if (way == 1) {
            EXPECT_STREQ(app().mainScene->m_strPendingUICommand.c_str(), "Info 14 0");
        }
    }
    ask(item(kCopper));
    EXPECT_EQ(boxOf(*popup, 1001).size(), empty.size());
}

TEST_F(TownPopups, SpeakEnglish) {
    ASSERT_TRUE(__language_initialize("en"));
    award({{kAxe, 1}, {kPurse, 2}});
    ASSERT_TRUE(play("expect \"Collect\"\nshot award_en.png\nkey back\nwait 0.3"));
    overlay().showMaterialLayer(item(kIron));
    ASSERT_TRUE(play("wait 0.5\nexpect \"Where to find it\"\nshot material_en.png\nkey back\nwait 0.3"));
    bag->setVisible(true);
    describe(kSword);
    ASSERT_TRUE(play("expect \"Profession:\"\nshot desc_en.png"));
    describe(kRedGem, ItemIcon_GemInBag);
    ASSERT_TRUE(play("expect \"Combine all\"\nshot desc_gem_en.png"));
}

TEST_F(TownPopups, ABookIsReadFromARowThatOffersIt) {
    auto& popup = award({{kBook, 1}});
    showPart(rowOf(popup, 0), 4, true);
    pressRow(popup, 0);
    pass(0.3f);
    EXPECT_FALSE(popup.isVisible() || askedServer());
}

// ---- A beginner on a small screen

class BeginnersPopups : public TownPopups {
protected:
    void SetUp() override {
        // The last three are about the egg, the red gem and the ring.
        writeContent("db/csv/leadinfo.csv", R"(header
,45,4,0,穿上,6,1,0,0,9999,0,0,0,0,,,,0
,46,4,0,打开,6,1,0,0,9999,0,0,0,0,,,,0
,153,20,9250,孵蛋,2,1,0,0,9999,0,0,0,0,,00000006-0000-0000-0000-000000000601,,0
,512,20,9250,镶上,2,1,0,0,9999,0,0,0,0,,00000006-0000-0000-0000-000000000302,,0
,551,20,9250,戴上,2,1,0,0,9999,0,0,0,0,,00000006-0000-0000-0000-000000000141,,0
)");
        start(800, 480, 9);
    }
    // What the guide's arrow says.
    static std::string pointed() {
        pass(0.3f);
        const Node* guide = CLeadInfoLayer::Ref(nullptr, false);
        return guide ? read(*guide) : "";
    }
    // Only what the guide has framed can be reached through its shade.
    static void followGuide() { tap(CLeadInfoLayer::Ref(nullptr, false)->find(201)); }
};

TEST_F(BeginnersPopups, TheGuidePointsToTheFirstButtonForItsOwnItem) {
    describe(kAxe);
    EXPECT_EQ(pointed(), "");
    describe(kRing);
    EXPECT_EQ(pointed(), "戴上");
    ASSERT_TRUE(play("shot guide_desc.png"));
    followGuide();
    EXPECT_EQ(count(kRing), 1);
    EXPECT_EQ(pointed(), "");

    describe(kEgg);
    EXPECT_EQ(pointed(), "孵蛋");
    ASSERT_TRUE(play("tap 1100,600"));  // on the shade, which must not outlast the panel
    EXPECT_EQ(pointed(), "");
    EXPECT_FALSE(panel().isVisible());

    describe(kRedGem, ItemIcon_GemInBag);
    EXPECT_EQ(pointed(), "镶上");
    followGuide();
    EXPECT_EQ(bag->heard, "itemcallback_Inlay#500");
    EXPECT_TRUE(CLeadInfoLayer::HasSaveLead(510) && CLeadInfoLayer::HasSaveLead(511));
    describe(kRedGem, ItemIcon_GemInBag);
    EXPECT_EQ(pointed(), "");
}

TEST_F(BeginnersPopups, TheGuideLeadsThroughAShortAward) {
    bag->setVisible(false);
    for (int round = 1; round <= 2; ++round) {  // in a new pop-up, and in one that has closed before
        auto& popup = award({{kPurse, 1}, {kRing, 1}});
        EXPECT_EQ(pointed(), "穿上");
        ASSERT_TRUE(play("shot guide_award.png"));
        followGuide();
        EXPECT_EQ(pointed(), "打开");
        followGuide();
        EXPECT_EQ(count(kPurse), 3 - round);
        pass(0.3f);
        EXPECT_FALSE(popup.isVisible());
        EXPECT_EQ(pointed(), "");
    }
    award({{kTea, 1}, {kPurse, 1}, {kAxe, 1}});
    EXPECT_EQ(pointed(), "");
    hero().role->level = 10;
    award({{kAxe, 1}});
    EXPECT_EQ(pointed(), "");
}

TEST_F(BeginnersPopups, StayOnTheScreen) {
    const auto expectOnScreen = [&](const Node& popup, const std::string& name) {
        ASSERT_TRUE(play("wait 0.5\nshot small_" + name + ".png"));
        const engine::Size size = popup.getContentSize();
        for (const engine::Point corner : {engine::Point{}, {size.width, size.height}})
            EXPECT_TRUE(overlay().getBoundingBox().contains(popup.toWorld(corner))) << name;
    };
    ItemAttribute blade = *item(kSword);
    blade.obtainWays = {item(kIron)->obtainWays[0], item(kIron)->obtainWays[1], item(kEgg)->obtainWays[0]};
    const auto piece = GoodsPtr::make(blade);
    for (int hole = 0; hole < 3; ++hole)
        piece->DigHole();
    describe(piece);
    expectOnScreen(panel(), "item");
    ASSERT_TRUE(play("key back"));

    bag->setVisible(false);
    ASSERT_TRUE(play("tap IconValueCtl\nwait 0.3"));
    expectOnScreen(*app().mainLayer->getChildByTag(kDescPopupTag), "value");
    ASSERT_TRUE(play("key back\ngone IconValueCtrlDesc"));
    expectOnScreen(*award(std::vector<ItemCount>(5, {kGreatGourd, 12})).find(CommonLayer::kPanelTag),
                   "award");
    ASSERT_TRUE(play("key back\nwait 0.3"));
    expectOnScreen(*overlay().showMaterialLayer(&blade)->find(1001), "material");
}

}  // namespace
