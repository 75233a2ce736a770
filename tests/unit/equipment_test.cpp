// The hero's goods: what he may do with them, and that he and the server agree afterwards.
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/hero_purchases.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/unit/qx_petunit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "tests/unit/goods_test.h"

namespace Tarnhold {
namespace {

using localserver::Goods;
using localserver::Place;
constexpr auto kAnnounce = WalletSynchClassify::Announce;

class EquipmentTest : public HeroWithGoodsTest {
protected:
    void expectSameGoods() {
        const localserver::Wallets theirs = serverHero().wallets;
        std::map<Place, Goods> ours;
        for (const auto& wallet : hero().wallets) {
            EXPECT_EQ(wallet->get_NumSlot(), theirs.size(wallet->get_Classify()));
            for (const GoodsPtr& goods : wallet->get_Slots()) {
                if (goods) ours[{goods->wallet, goods->slot}] = asOnServer(*goods);
            }
        }
        EXPECT_TRUE(ours == theirs.goods);
        expectSameNumbers();
    }

    static Goods asOnServer(const QXGoods& goods) {
        Goods plain{goods.record->ID, goods.get_Stack(), goods.get_ForgeLev()};
        plain.aptitudes = {goods.petStrength, goods.petIntelligence, goods.petPhysique};
        plain.priceKind = goods.priceKind;
        plain.price = int(goods.price);
        plain.sold = goods.bought;
        for (const ItemAttribute* gem : goods.get_Holes())
            plain.holes.push_back(gem ? gem->ID : 0);
        return plain;
    }

    void ask(WalletOperation operation, WalletClassify kind, unsigned slot) {
        hero().sendWalletRequest(operation, kind, slot);
        expectSameGoods();
    }

    void expectDone(bool sent) {
        EXPECT_EQ(outcome(sent), "yes");
        expectSameGoods();
    }

    static unsigned itemAt(WalletClassify kind, unsigned slot) {
        const GoodsPtr goods = hero().get_Goods(kind, slot);
        return goods ? goods->record->ID : 0;
    }
    static int copper() { return hero().GetCurrency(Money_Copper); }
    static int gold() { return hero().GetCurrency(Money_Gold); }
    static void setMoney(int copper, int gold) {
        hero().stored(Money_Copper) = copper;
        hero().stored(Money_Gold) = gold;
    }
    static stl::shared_ptr<QXBuddyUnit> hire(unsigned id) {
        auto buddy = QXBuddyUnit::make();
        buddy->Initialize(app().leadHero, &QXBuddyUnit::RecordOrUnknown(id));
        hero().buddies->Buddy_Add__(buddy, false, false);
        return buddy;
    }
};

// ---- Through the connection

TEST_F(EquipmentTest, AllPagesOfHisWalletsArrive) {
    logInWith({{kAxe, 19}, {kEgg, 1}, {kGoldenGourd, 1}}, [](ServerHero& hero) {
        hero.wallets.boughtSlots = 5;
        hero.wallets.add(kTea, 150);
        hero.wallets.goods[{Equipment, 1}] = {kGreatAxe, 1, 3, {0, kRuby, 0}};
    });
    expectSameGoods();
    EXPECT_EQ(wallet(Backpack).get_NumItemSlot(), 22u);
    EXPECT_EQ(hero().equipStats[BattleDataExClassify::PhysicDamage].x, 96 + 24 + 8);
    EXPECT_EQ(hero().equipStats[BattleDataExClassify::MagicDamage].x, 24 + 8);
}

TEST_F(EquipmentTest, TheServerKeepsGoodsInItsFile) {
    localserver::Wallets written, read;
    written.boughtSlots = 10;
    written.add(kEgg);
    written.goods[{Equipment, 1, 2}] = {kGreatAxe, 1, 3, {0, kRuby, 0}};
    XmlNode element;
    SerializeXml(written, element, 0);
    SerializeXml(read, element, 1);
    EXPECT_TRUE(read.goods == written.goods);
    EXPECT_EQ(read.size(Backpack), 30u);
}

TEST_F(EquipmentTest, HeWearsSellsBuysBackAndSorts) {
    logInWith({{kIron, 7}, {kAxe, 1}, {kGreatAxe, 1}});
    const int bare = hero().figures->CombatValue_TotalValue();
    ask(WalletOperation::Equip, Backpack, 1);
    ask(WalletOperation::Equip, Backpack, 2);
    frame();
    EXPECT_EQ(std::pair(itemAt(Equipment, 1), itemAt(Backpack, 2)), std::pair(+kGreatAxe, +kAxe));
    EXPECT_GT(hero().figures->CombatValue_TotalValue(), bare);
    ask(WalletOperation::Equip, Equipment, 1);
    EXPECT_EQ(hero().equipStats, BattleData());

    ask(WalletOperation::Sell, Backpack, 0);
    ask(WalletOperation::Sell, Backpack, 2);
    EXPECT_EQ(copper(), 1'000'000 + 7 * 500 + 1200);
    EXPECT_EQ(hero().Wallet_NumOfItem(kIron), 0) << "what was sold doesn't count";
    ask(WalletOperation::BuyBack, BuyBack, 0);
    EXPECT_EQ(itemAt(BuyBack, 0), kAxe);
    EXPECT_EQ(hero().Wallet_NumOfItem(kIron), 7);

    app().netSend(kSortWallet(int(Backpack)));
    expectSameGoods();
    EXPECT_EQ(std::pair(itemAt(Backpack, 0), itemAt(Backpack, 1)), std::pair(+kGreatAxe, +kIron));
    ask(WalletOperation::Discard, Backpack, 0);
    EXPECT_EQ(itemAt(Backpack, 0), 0u);
}

TEST_F(EquipmentTest, HeBuysAtTheSmithsForCopperOrForGoods) {
    constexpr int kSmith = 3, kIronRow = 8, kBrocadeRow = 9;
    logInWith({{kIron, 1}});
    int smith = 0;
    for (const auto& [id, npc] : app().mainScene->mapScene->get_Populaces()) {
        if (npc->role->ID == kSmith) smith = int(id);
    }
    auto buy = [&](int row) {
        app().netSend(kBuyFromShop(smith, row << 16));
        expectSameGoods();
        return std::tuple(hero().Wallet_NumOfItem(kIron), hero().Wallet_NumOfItem(kBrocade), copper());
    };
    EXPECT_EQ(buy(kBrocadeRow), std::tuple(1, 0, 1'000'000));
    EXPECT_EQ(buy(kIronRow), std::tuple(2, 0, 998'000));
    EXPECT_EQ(buy(kBrocadeRow), std::tuple(0, 1, 998'000));
    EXPECT_EQ(buy(kBrocadeRow + 1), std::tuple(0, 1, 998'000));
}

TEST_F(EquipmentTest, ABuddyWearsHisOwnEquipmentFromTheHerosBag) {
    logInWith({{kAxe, 1}}, [](ServerHero& hero) {
        hero.companions.buddies = {{1}};
        hero.wallets.goods[{Equipment, 2, 1}] = {kHelmet};
    });
    QXEquipableUnit& buddy = *hero().buddies->get_EquipableUnit(1);
    buddy.sendWalletRequest(WalletOperation::Equip, Backpack, 0);
    EXPECT_TRUE(serverHero().wallets.at({Equipment, 1, 1}));
    EXPECT_EQ(buddy.get_ExteriorEquipID(), kHelmet);
    EXPECT_EQ(buddy.equipStats[BattleDataExClassify::PhysicDamage].x, 24);
    EXPECT_EQ(hero().Wallet_NumOfItem(kAxe), 0);
}

TEST_F(EquipmentTest, HeUsesWhatCanBeUsed) {
    logInWith({{kTea, 2}, {kWelcomeGift, 1}, {kGinseng, 1}, {kShard, 12}});
    for (unsigned slot : {0, 1, 2, 3})
        expectDone(hero().Wallet_UseGoods(slot, Backpack));
    EXPECT_EQ(takeRequests(), (Ids{kUseGoods.id, kUseGoods.id, kUseGoods.id, kComposeFragments.id}));
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Stamina), 120u + 20 + 50);
    EXPECT_EQ(copper(), 1'010'000);
    for (auto [item, count] :
         Items{{kTea, 1}, {kWelcomeGift, 0}, {kPotion, 5}, {kCopperCoin, 0}, {kShard, 2}, {kGourd, 1}})
        EXPECT_EQ(hero().Wallet_NumOfItem(item), count) << item;
}

TEST_F(EquipmentTest, HeForgesAPieceAndAdvancesIt) {
    logInWith({{kAxe, 1}, {kIron, 10}});
    ask(WalletOperation::Equip, Backpack, 0);
    std::vector<int> results;
    auto listening = screens<GoodsScreens>().forged.subscribe([&](int result) { results.push_back(result); });
    expectDone(hero().Wallet_ForgeGoods(1, Money_Copper));
    EXPECT_EQ(hero().equipStats[BattleDataExClassify::PhysicDamage].x, 24 + 4);
    EXPECT_EQ(copper(), 1'000'000 - 1000);
    for (int times = 0; times < 3; ++times)
        expectDone(hero().Wallet_ForgeGoodsFiveTimes(1, Money_Gold));
    EXPECT_EQ(results, std::vector(15, 0)) << "the last time only four are left";
    EXPECT_LT(gold(), 1000);

    expectDone(hero().Wallet_EquipAdvanced(1));
    EXPECT_EQ(itemAt(Equipment, 1), kGreatAxe);
    EXPECT_EQ(hero().Wallet_NumOfItem(kIron), 0);
}

TEST_F(EquipmentTest, HeDigsSetsComposesAndRemovesGems) {
    logInWith({{kAxe, 1}, {kRuby, 6}, {kSapphire, 1}});
    ask(WalletOperation::Equip, Backpack, 0);
    expectDone(hero().Wallet_InlayGem(1, 1));
    expectDone(hero().Wallet_DigHole(1));
    expectDone(hero().Wallet_InlayGem(1, 0));
    expectDone(hero().Wallet_InlayComposeGem(1, 1));
    EXPECT_EQ(asOnServer(*hero().get_Equipment(1)).holes, (std::vector<uint32_t>{kSapphire, kRuby2}));
    EXPECT_TRUE(hero().Wallet_FindGoodsByClassifyAndLevel(ItemClassify_Gem, 2));
    EXPECT_FALSE(hero().Wallet_FindGoodsByClassifyAndLevel(ItemClassify_Gem, 3));
    expectDone(hero().Wallet_ComposeGems(kRuby, 2));
    expectDone(hero().Wallet_DismountGem(1, 1));
    EXPECT_EQ(hero().Wallet_NumOfItem(kRuby2), 3);
    EXPECT_EQ(std::pair(copper(), gold()), std::pair(1'000'000 - 3 * 5000, 1000 - 10));
}

TEST_F(EquipmentTest, TheServerKeepsToTheRulesOfGems) {
    logInWith({{kAxe, 3}, {kRuby, 2}});
    ask(WalletOperation::Equip, Backpack, 0);
    expectDone(hero().Wallet_DigHole(1));
    expectDone(hero().Wallet_InlayGem(1, 0));
    NetPacket_InalyGem again;
    again.inlay = true;
    again.slot = 1;
    app().netSend(again);
    app().netSend(kComposeGems(kAxe, 1));
    expectSameGoods();
    EXPECT_EQ(asOnServer(*hero().get_Equipment(1)).holes, (std::vector<uint32_t>{kRuby, 0}));
    EXPECT_EQ(hero().Wallet_NumOfItem(kGreatAxe), 0);
}

TEST_F(EquipmentTest, HeRaisesMagicEquipment) {
    logInWith({{kGourd, 5}}, [](ServerHero& hero) { hero.stored(Money_MagicForge) = 100; });
    ask(WalletOperation::Equip, MagicEquipment, 0);
    for (int star = 0; star < 4; ++star)
        expectDone(hero().Wallet_ForgeMagicEquip(7, false, false));
    expectDone(hero().Wallet_ForgeMagicEquip(7, true, false));
    EXPECT_EQ(itemAt(Equipment, 7), kGoldenGourd);
    EXPECT_EQ(hero().GetCurrency(Money_MagicForge), 0) << "he pays the price that his own test asks for";
    EXPECT_EQ(wallet(MagicEquipment).get_NumItemSlot(), 0u);
}

TEST_F(EquipmentTest, HeIsAskedBeforeHeBuysSlotsUntilHeSaysNotToBe) {
    logInWith({}, [](ServerHero& hero) { hero.wallets.boughtSlots = 15; });
    auto press = [&](unsigned answer) {
        hero().PressBackPackAdd(5);
        const std::string question = takeBox(answer);
        expectSameGoods();
        return question;
    };
    press(MessageLayer::kButton2 | MessageLayer::kDontAskAgain);
    hero().SendBackPackAdd(10);
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_NE(press(MessageLayer::kButton1).find("要花费200000铜币解锁5个包裹吗?"), std::string::npos);
    EXPECT_NE(press(MessageLayer::kButton1 | MessageLayer::kDontAskAgain).find("要花费20元宝"),
              std::string::npos);
    EXPECT_EQ(press(0), "");
    EXPECT_EQ(std::tuple(wallet(Backpack).get_NumSlot(), copper(), gold()), std::tuple(50u, 800'000, 940));
}

// The local server reads with the classes that have written, so only the bytes can show a wrong order.
// A small varint is twice its value, a signed one four times.
TEST_F(EquipmentTest, RequestsHaveTheirBytesInOrder) {
    logInWith({{kIron, 1}, {kSapphire, 1}, {kRuby, 2}},
              [](ServerHero& hero) { hero.companions.buddies = {{1}}; });
    QXEquipableUnit& buddy = *hero().buddies->get_EquipableUnit(1);
    auto expectRequest = [&](bool sent, int id, const Bytes& body) {
        ASSERT_EQ(outcome(sent), "yes") << id;
        ASSERT_TRUE(settle());
        const Bytes frame = server.received().at(0);
        EXPECT_EQ(takeRequests().at(0), id);
        EXPECT_EQ(Bytes(frame.begin() + sizeof(Iocp::NetHeader), frame.end()), body) << id;
    };
    const GoodsPtr helmet = QXGoods::make(kHelmet);
    buddy.wallets[0]->PlaceItem(2, helmet);
    buddy.wallets[0]->PlaceItem(7, QXGoods::make(kGourd));
    put(Backpack, 0, kIron, 6);
    hero().stored(SingleValue_VipLevel) = 9;
    takeRequests();

    expectRequest(buddy.Wallet_ForgeGoodsFiveTimes(2, Money_Gold), kUseGoods.id, {1, 0, 7, 4, 1, 0});
    expectRequest(buddy.Wallet_InlayGem(2, 0), kInlayGem.id, {1, 1, 4, 0});
    expectRequest(buddy.Wallet_ForgeMagicEquip(7, false, true), kForgeMagicEquip.id, {1, 0, 1, 14});
    expectRequest(buddy.Wallet_DigHole(2), kDigHole.id, {4, 8});
    helmet->set_ForgeLev(15);
    helmet->InlayGem(kRuby);
    expectRequest(buddy.Wallet_InlayComposeGem(2, 0), kComposeInHole.id, {0, 8});
    expectRequest(buddy.Wallet_EquipAdvanced(2), kAdvanceEquipment.id, {1, 0, 2, 0, 0, 0});
}

// ---- The server's messages

TEST_F(EquipmentTest, SlotMessagesReachTheWalletThatTheyName) {
    logInWith({});
    std::vector<std::pair<int, int>> events;
    auto listening = wallet(TreasureShop).event.subscribe([&](QXWallet*, WalletEvent what, int value) {
        events.emplace_back(int(what), value);
    });
    auto changeSlot = [&](uint8_t unit, uint8_t wallet, unsigned item) {
        NetPacket_WalletSlotChanged message;
        std::tie(message.unitIndex, message.wallet, message.stackChange, message.slot) =
            std::tuple(unit, wallet, 2, 4);
        message.goods = {item, 0, 3, ""};
        receive(message);
    };
    auto changeNumber = [&](int slot, unsigned value) {
        NetPacket_WalletSlotNumber message;
        std::tie(message.wallet, message.stackChange, message.slot, message.stackOrDurability) =
            std::tuple(3, 1, slot, value);
        receive(message);
    };
    changeSlot(1, 0x83, kIron);  // he has no buddy
    changeSlot(0, 0x86, kIron);
    changeSlot(0, 0x83, kTea);
    changeNumber(4, 7);
    EXPECT_EQ(wallet(TreasureShop).NumOfItem(kTea), 7);
    changeSlot(0, 0x83, 9999);
    EXPECT_FALSE(wallet(TreasureShop)[4]);
    changeNumber(-1, 0);
    EXPECT_EQ(events,
              (decltype(events){{1, 4}, {3, kTea * 256 + 2}, {1, 4}, {3, kTea * 256 + 1}, {1, 4}, {1, -1}}));

    put(TreasureShop, 1, kAxe);
    NetPacket_WalletRemoveSlot removal;
    removal.wallet = 0x83;
    receive(removal);
    EXPECT_EQ(itemAt(TreasureShop, 0), kAxe);
    NetPacket_WalletQuerySlot size;
    std::tie(size.wallet, size.slots) = std::tuple(3, -1);
    receive(size);
    EXPECT_EQ(wallet(TreasureShop).get_NumSlot(), 8u);
}

TEST_F(EquipmentTest, AwardsAndResultsGoToTheirScreens) {
    logInWith({});
    std::string heard;
    auto& tell = screens<GoodsScreens>();
    auto hear = [&](auto& event, const char* word) {
        return event.subscribe([&heard, word](auto&&...) { heard += word; });
    };
    const Tovic::Subscription listening[] = {
        hear(tell.luxuryDrawn, "luxury "), hear(tell.normalDrawn, "normal "),
        hear(tell.chestOpened, "chest "),  hear(tell.awardInTown, "town "),
        hear(tell.missed, "missed "),      hear(tell.awardInBattle, "battle "),
        hear(tell.forged, "forged "),      hear(tell.treasureSecondsChanged, "seconds")};
    for (NetPacket_AwardItemsShowTip award; ++award.kind <= 7;)
        receive(award);
    EXPECT_EQ(std::exchange(heard, ""), "luxury missed town town normal missed chest chest town ");
    {
        const auto page = tell.luxuryDrawn.subscribe([](auto&, bool& isShown) { isShown = true; });
        NetPacket_AwardItemsShowTip award;
        award.kind = 1;
        receive(award);
        EXPECT_EQ(std::exchange(heard, ""), "luxury ") << "the page tells it";
    }

    receive(NetPacket_IntString(78, 2));
    receive(NetPacket_IntString(78, 1));
    receive(NetPacket_Int(70, 90));
    EXPECT_EQ(heard, "forged seconds");
    EXPECT_EQ(takeToast(), "强化失败");
    EXPECT_EQ(hero().purchases->treasureShopSeconds, 90);

    NetPacket_EnterBattleScene stage;
    stage.difficultyId = stage.sceneId = 11;
    receive(stage);
    ASSERT_TRUE(playUntil([] { return app().battleScene && app().battleScene->isOnStage(); }));
    heard.clear();
    for (NetPacket_AwardItemsShowTip award; ++award.kind <= 3;)
        receive(award);
    EXPECT_EQ(heard, "luxury missed town battle ");
}

// ---- Refusals

TEST_F(EquipmentTest, SomeKindsOfItemsAskForTheHerosLevelWhoeverWearsThem) {
    logInWith({});
    const auto buddy = hire(2);
    buddy->role->level = 10;
    const struct {
        int classify, level, professions, slot;
        const char* expected;
    } cases[] = {
        {5, 30, 1 << 1, 1, "yes"},
        {5, 31, 1 << 1, 1, "等级不符合装备要求"},
        {5, 1, 1 << 3, 1, "职业不符合装备要求"},
        {1, 30, 1 << 3, 1, "等级不符合装备要求"},
        {1, 10, 1 << 3, 10, "yes"},
        {37, 11, 1 << 3, 1, "等级不符合装备要求"},
        {1, 10, 1 << 3, 11, "当前角色不能装备这件物品"},
    };
    for (const auto& one : cases) {
        ItemAttribute item;
        std::tie(item.classify, item.requiredLevel, item.professions, item.slot) =
            std::tuple(one.classify, one.level, one.professions, one.slot);
        EXPECT_EQ(outcome(buddy->Wallet_TestEquipGoods(QXGoods::make(&item))), one.expected) << &one - cases;
    }
}

TEST_F(EquipmentTest, ForgingAndAdvancingSayWhatIsMissing) {
    logInWith({});
    EXPECT_EQ(outcome(hero().Wallet_ForgeGoods(1, Money_Copper)), "没有装备不能进行强化");
    const struct {
        unsigned item, forged;
        int level, copper, gold;
        MoneyClassify money;
        const char *forging, *advancing;
    } cases[] = {
        {kAxe, 16, 30, 90'000, 30, Money_Copper, "强化等级已达到最大", "yes"},
        {kAxe, 16, 30, 90'000, 29, Money_Copper, "强化等级已达到最大", "元宝不足"},
        {kAxe, 15, 30, 49'999, 0, Money_Copper, "进阶以后才能继续强化", "铜币不足"},
        {kAxe, 2, 2, 90'000, 0, Money_Copper, "强化等级不能超过角色等级", "继续强化才能进阶该装备"},
        {kAxe, 2, 3, 1320, 0, Money_Copper, "yes", "继续强化才能进阶该装备"},
        {kAxe, 0, 3, 0, 1, Money_Gold, "元宝不足", "继续强化才能进阶该装备"},
        {kAxe, 0, 3, 999, 2, Money_Gold, "铜币不足", "继续强化才能进阶该装备"},
        {kBestAxe, 5, 30, 90'000, 0, Money_Copper, "强化等级已达到最大", "该装备进阶等级已经最大"},
    };
    put(Backpack, 0, kIron, 10);
    for (const auto& one : cases) {
        put(Equipment, 1, one.item)->set_ForgeLev(one.forged);
        hero().role->level = one.level;
        setMoney(one.copper, one.gold);
        EXPECT_EQ(outcome(hero().Wallet_TestForgeGoods(1, one.money)), one.forging) << &one - cases;
        EXPECT_EQ(outcome(hero().Wallet_TestEquipAdvancedGoods(1)), one.advancing) << &one - cases;
    }

    put(Equipment, 1, kAxe)->set_ForgeLev(15);
    put(Backpack, 0, kIron, 9);
    EXPECT_EQ(outcome(hero().Wallet_EquipAdvanced(1)), "no");
    EXPECT_EQ(hero().get_AdvanceRefusal(), -100);
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(EquipmentTest, MagicEquipmentSaysWhatIsMissing) {
    logInWith({});
    const struct {
        unsigned item, forged;
        bool stage, useGold;
        int level, vip, money;
        const char* expected;
    } cases[] = {
        {kGourd, 2, true, false, 30, 0, 100, "需要至少3星才能升阶至下个等级"},
        {kBell, 2, true, false, 30, 0, 100, "需要至少3星才能升阶至下个等级"},
        {kBestGourd, 3, true, false, 30, 0, 100, "无下个阶等的鬼器数据"},
        {kBestGourd, 15, true, false, 30, 0, 100, "阶等已达到最大"},
        {kGourd, 3, true, false, 29, 0, 100, "装备需求等级将超过角色等级"},
        {kGourd, 3, true, false, 30, 0, 100, "yes"},
        {kGourd, 4, true, false, 30, 0, 99, "你的鬼灵晶不足"},
        {kGourd, 3, true, true, 30, 4, 60, "你的VIP等级不足"},
        {kGourd, 3, true, true, 30, 5, 59, "元宝不足"},
        {kGourd, 3, true, true, 30, 99, 60, "yes"},
        {kGourd, 5, false, true, 30, 5, 100, "星等已达到最大"},
        {kGourd, 1, false, true, 30, 2, 15, "你的VIP等级不足"},
        {kGourd, 1, false, true, 30, 3, 15, "yes"},
        {kGourd, 1, false, false, 30, 0, 0, "没有找到升星辅鬼器"},
        {kGourd, 2, false, false, 30, 0, 0, "yes"},
    };
    put(MagicEquipment, 3, kGourd)->set_ForgeLev(2);
    for (const auto& one : cases) {
        put(Equipment, 7, one.item)->set_ForgeLev(one.forged);
        hero().role->level = one.level;
        hero().stored(SingleValue_VipLevel) = unsigned(one.vip);
        hero().stored(Money_Gold) = hero().stored(Money_MagicForge) = one.money;
        EXPECT_EQ(outcome(hero().Wallet_TestForgeMagicEquip(7, one.stage, one.useGold, true)), one.expected)
            << &one - cases;
    }
}

TEST_F(EquipmentTest, GemsSayWhatIsMissing) {
    logInWith({{kRuby, 3}, {kSapphire, 1}, {kBestRuby, 2}});
    const GoodsPtr axe = put(Equipment, 1, kGreatAxe);
    axe->DigHole();
    axe->InlayGem(kRuby2, 1);
    EXPECT_EQ(outcome(hero().Wallet_TestInlayGem(1, 0)), "装备上已镶嵌了同类别的宝石");
    EXPECT_EQ(outcome(hero().Wallet_TestInlayComposeGem(1, 1)), "宝石数量不足");
    axe->InlayGem(kBestRuby, 0);
    EXPECT_EQ(outcome(hero().Wallet_TestInlayGem(1, 1)), "装备上已没有可镶嵌的位置");
    EXPECT_EQ(outcome(hero().Wallet_TestInlayComposeGem(1, 0)), "宝石已达到最大等级");

    setMoney(14'999, 19);
    EXPECT_EQ(outcome(hero().Wallet_TestDigHole(1, true)), "元宝不足");
    EXPECT_EQ(outcome(hero().Wallet_TestDigHole(1, false)), "yes");
    axe->DigHole();
    axe->DigHole();
    EXPECT_EQ(outcome(hero().Wallet_TestDigHole(1, false)), "没有可以打孔的位置了");

    put(Gems, 5, kRuby, 4);
    EXPECT_EQ(outcome(hero().Wallet_TestComposeGems(kRuby, 3)), "铜币不足") << "both stacks count";
    EXPECT_EQ(outcome(hero().Wallet_TestComposeGems(kRuby, 0x80000001)), "宝石数量不足");
    EXPECT_EQ(hero().getComposeMaxNum(kRuby), 2u);
    setMoney(1'000'000, 1000);
    EXPECT_EQ(hero().getComposeMaxNum(kRuby), 3u);
    EXPECT_EQ(hero().getComposeMaxNum(kBestRuby), 0u);
    fillUp(Gems);
    EXPECT_EQ(hero().getComposeMaxNum(kRuby), 7u);
    EXPECT_EQ(outcome(hero().Wallet_TestComposeGems(kRuby, 1)), "宝石背包空间不足");
    EXPECT_EQ(outcome(hero().Wallet_TestDismountGem(1, 1)), "宝石背包空间不足");
    put(Gems, 9, kRuby2, 97);
    EXPECT_EQ(hero().getComposeMaxNum(kRuby), 2u);
}

TEST_F(EquipmentTest, RedDotsShowWhatCanBeDoneNow) {
    logInWith({});
    auto dots = [] {
        return std::string(hero().IsShowForgeNotify() ? "forge " : "") +
               (hero().IsShowAdvanceNotify() ? "advance " : "") +
               (hero().IsShowInlayGemNotify() ? "inlay " : "") +
               (hero().IsShowComposeGemNotify() ? "compose" : "");
    };
    std::string shown;
    const auto hud = screens<RedDotScreens>().refreshAll.subscribe([&] { shown = dots(); });
    const GoodsPtr helmet = put(Equipment, 2, kHelmet);
    receive(NetPacket_IntInt(113, SingleValue_Level, 9));
    EXPECT_EQ(shown, "");
    receive(NetPacket_IntInt(113, SingleValue_Level, 10));
    EXPECT_EQ(shown, "forge ");
    put(Gems, 0, kRuby);
    EXPECT_EQ(shown, "forge inlay ");
    helmet->set_ForgeLev(15);
    helmet->InlayGem(kSapphire);
    put(Gems, 1, kRuby);
    put(Backpack, 0, kIron, 1);
    EXPECT_EQ(shown, "compose");
    NetPacket_WalletSlotNumber more;
    std::tie(more.wallet, more.stackOrDurability) = std::tuple(1, 6);
    receive(more);
    EXPECT_EQ(shown, "advance compose");
    setMoney(1'000'000, 1);
    EXPECT_EQ(dots(), "compose");
}

TEST_F(EquipmentTest, SlotsCostCopperAtFirstAndThenGold) {
    logInWith({});
    setMoney(0, 0);
    const std::tuple<unsigned, bool, const char*> cases[] = {{20, false, "铜币不足"},
                                                             {23, false, "解锁背包花费数据错误"},
                                                             {95, false, "yes"},
                                                             {95, true, "元宝不足"},
                                                             {100, false, "非法开启背包数"}};
    for (auto [slots, checkGold, expected] : cases) {
        wallet(Backpack).ResizeSlot(slots);
        EXPECT_EQ(outcome(hero().Wallet_TestBackpackAdd(checkGold)), expected) << slots;
    }

    wallet(Backpack).ResizeSlot(95);
    EXPECT_EQ(outcome(hero().Wallet_BackpackAdd()), "元宝不足");
    setMoney(0, 1000);
    EXPECT_TRUE(hero().Wallet_BackpackAdd());
    EXPECT_EQ(wallet(Backpack).get_NumSlot(), 100u);
}

TEST_F(EquipmentTest, ShopsSayWhyHeCannotBuy) {
    logInWith({{kRuby, 2}});
    auto buy = [](MoneyClassify kind, int price, int rubies = 0, int count = 1) {
        const _GUID swap = rubies ? ItemRef(kRuby).record->Guid : _GUID();
        return outcome(hero().purchases->PopulaceFunction_TestBuyGoods(
            {ItemRef(kTea).record->Guid, count, kind, price, swap, rubies}));
    };
    auto buyTreasure = [](const char* state) {
        return outcome(hero().purchases->PopulaceFunction_TestBuyTreasureGoods(
            QXGoods::make(GoodsNetDefine{kAxe, 0, 1, state})));
    };
    EXPECT_EQ(buy(Money_Copper, 1'000'000), "yes");
    EXPECT_EQ(buy(Money_Copper, 1'000'001), "铜币不足");
    EXPECT_EQ(buy(Money_Gold, 1001), "您的货币不足");
    EXPECT_EQ(buy(Money_Gold, 1001, 2), "yes");
    EXPECT_EQ(buy(Money_Gold, 0, 3), "您的[一级赤焰石]不足");
    EXPECT_EQ(buy(Money_Gold, 0, 0, 0), "no");
    EXPECT_EQ(buyTreasure("<g MoneyT='1' Money='1000'/>"), "yes");
    EXPECT_EQ(buyTreasure("<g MoneyT='1' Money='1001'/>"), "元宝不足");
    EXPECT_EQ(buyTreasure("<g Money='1000001'/>"), "铜币不足");
    EXPECT_EQ(buyTreasure("<g MoneyT='8' Money='1'/>"), "no");
    EXPECT_EQ(buyTreasure("<g Money='1' InBuy='1'/>"), "不可重复购买");
    fillUp(Backpack);
    EXPECT_EQ(buy(Money_Gold, 0, 3), "您的背包已满");
    EXPECT_EQ(buyTreasure("<g Money='1'/>"), "您的背包已满");
    EXPECT_TRUE(hero().purchases->IsBagFull(kTea, 1) && hero().purchases->IsBagFull(9999, 1) &&
                !hero().purchases->IsBagFull(kRuby, 1));
}

// ---- On the client's side alone

TEST_F(EquipmentTest, BuyingBackLosesNeitherGoodsNorCopper) {
    logInWith({{kIron, 10}});
    ASSERT_TRUE(hero().Wallet_SaleGoods(0, kAnnounce));
    EXPECT_EQ(copper(), 1'005'000);
    fillUp(Backpack);
    EXPECT_FALSE(hero().Wallet_BuybackGoods(0));
    wallet(Backpack).DelSlot(3);
    setMoney(4999, 0);
    EXPECT_FALSE(hero().Wallet_BuybackGoods(0));
    setMoney(5000, 0);
    EXPECT_TRUE(hero().Wallet_BuybackGoods(0));
    EXPECT_EQ(std::tuple(copper(), itemAt(Backpack, 3), itemAt(BuyBack, 0)), std::tuple(0, +kIron, 0u));
}

TEST_F(EquipmentTest, WhatIsUsedOnReceiptIsNotStoredAsWell) {
    struct TwoUses : Cloneable<TwoUses, ItemEffector> {
        Verdict TestDoEffector(const QXEquipableUnit*, const GoodsPtr&) const override {
            return UsedOnReceipt;
        }
        bool DoEffector(QXEquipableUnit*, const GoodsPtr&) const override { return left-- > 0; }
        mutable int left = 2;
    };
    logInWith({});
    ItemAttribute charm = *ItemRef(kIron).record;
    charm.effector = REF<ItemEffector>(new TwoUses);
    GoodsList list = {QXGoods::make(&charm), nullptr};
    list[0]->stackOrDurability = 5;
    QXGoods::make(list, {{ItemRef(kCopperCoin).record->Guid, 3}, {ItemRef(kTea).record->Guid, 103}});
    fillUp(Backpack, 2);
    EXPECT_EQ(hero().Wallet_MergeItem_UseEffector(list), 4);
    EXPECT_EQ(list.size(), 1u);
    EXPECT_EQ(hero().Wallet_NumOfItem(kCopperCoin), 0);
    EXPECT_EQ(hero().Wallet_DelItem(&charm, 9), 3u);
}

TEST_F(EquipmentTest, TheFigureShowsThePieceThatHasALook) {
    logInWith({});
    ItemAttribute robe = *ItemRef(kHelmet).record;
    robe.actFile = QXHeroUnit::FindProfession(3)->action;
    wallet(Backpack).MergeItem(QXGoods::make(&robe));
    ASSERT_TRUE(hero().Wallet_EquipGoods(0, Backpack, kAnnounce));
    EXPECT_EQ(hero().GetActionShape()->get_SpriteFile(), robe.actFile);
    fillUp(Backpack);
    EXPECT_FALSE(hero().Wallet_DismountGoods(2, kAnnounce));
    wallet(Backpack).DelAllItem();
    EXPECT_TRUE(hero().Wallet_DismountGoods(2, kAnnounce));
    EXPECT_EQ(hero().GetActionShape()->get_SpriteFile(), QXHeroUnit::FindProfession(1)->action);
    EXPECT_EQ(hero().Wallet_DelItem(&robe, 1), 1u);
}

TEST_F(EquipmentTest, TheCarriedPetNamesItsFigure) {
    logInWith({{kEgg, 1}});
    ASSERT_TRUE(hero().pets->Pet_Hatch(0));
    quieten();
    QXPetUnit& pet = *hero().pets->all.at(0);
    pet.carried = false;
    EXPECT_EQ(hero().pets->GetCarryActFile().view(), "");
    pet.carried = true;
    EXPECT_TRUE(hero().pets->GetCarryActFile().view().starts_with("role/pet_"));
}

TEST_F(EquipmentTest, BuddiesAndHeroOutliveEachOtherWithoutHarm) {
    logInWith({{kAxe, 1}, {kRuby, 2}});
    const auto first = hire(1), second = hire(2);
    EXPECT_EQ(hero().buddies->get_EquipableUnit(2), second);
    EXPECT_EQ(hero().buddies->get_EquipableUnit(first->GetBuddyIdentify()), first);
    EXPECT_EQ(hero().buddies->get_EquipableUnit(_GUID()).get(), &hero());
    EXPECT_FALSE(hero().buddies->get_EquipableUnit(3));

    first->Destroy();
    first->update(0);
    EXPECT_EQ(hero().Wallet_NumOfItem(kAxe), 1) << "the bags were the hero's";

    auto owner = stl::shared_ptr<QXEquipableUnit>::make();
    owner->makeWallet(Equipment, 11).PlaceItem(1, QXGoods::make(kAxe));
    owner->role = hero().role;
    EXPECT_EQ(outcome(owner->Wallet_TestForgeGoods(1, Money_Copper)), "no") << "he has no master";
    const auto kept = owner->wallets[0];
    owner = nullptr;
    kept->DelSlot(1);
    EXPECT_FALSE(kept->get_Owner());
}

}  // namespace
}  // namespace Tarnhold
