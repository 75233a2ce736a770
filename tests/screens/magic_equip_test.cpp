// Magic equipment is put on, gets stars and stages, and shows what the next step costs and brings.
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/forge/magic_equip_layer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/att/item_attribute.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "engine/menu.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr unsigned kGourd = 201, kGoldenGourd = 202, kBell = 211, kMirror = 221, kSeal = 231;
constexpr int kStarButton = 18032, kStarForGold = 18033, kStageButton = 18072, kStageForGold = 18073;

localserver::Place worn(unsigned slot, unsigned unit = 0) {
    return {WalletClassify::Equipment, slot, unit};
}
localserver::Place inBag(unsigned slot) {
    return {WalletClassify::MagicEquipment, slot};
}

class MagicEquipment : public TownScreenTest {
protected:
    void open(const Change& prepare) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(SingleValue_TotalGold) = 5000;
            hero.stored(Money_Gold) = 1000;
            hero.stored(Money_MagicForge) = 250;
            hero.wallets = {};
            prepare(hero);
        });
        openMagicEquipDialg();
        quieten();
        ASSERT_TRUE(play("wait 0.5"));
        takeRequests();
    }
    static CMagicEquipLayer* dialog() { return find<CMagicEquipLayer>(); }
    static std::string figure(int tag) { return text(dialog(), tag); }
    static unsigned itemOf(int iconTag) {
        const auto* item = findControl<ItemIconCtl>(dialog(), iconTag)->getItemAtt();
        return item ? item->ID : 0;
    }
    static Tags enabledOf(Tags tags) {
        std::erase_if(tags, [](int tag) {
            return !shows(dialog(), tag) || !findControl<engine::MenuItem>(dialog(), tag)->isEnabled();
        });
        return tags;
    }
    static int life() { return hero().equipStats[BattleDataExClassify::MaxLife].x; }
};

TEST_F(MagicEquipment, AStarTakesTheLeastRaisedSpareAndMakesTheHeroStronger) {
    open([](ServerHero& hero) {
        hero.wallets.goods[inBag(0)] = {.itemId = kGourd, .forgeLevel = 1};
        hero.wallets.goods[inBag(1)] = {.itemId = kGourd};
        hero.wallets.goods[inBag(2)] = {.itemId = kGourd, .forgeLevel = 2};
        hero.wallets.goods[inBag(3)] = {.itemId = kBell};
        hero.wallets.goods[worn(7)] = {.itemId = kGourd, .forgeLevel = 1};
    });
    EXPECT_EQ(figure(18030), "辅料个数：2");
    EXPECT_EQ(findControl<ItemIconCtl>(dialog(), 18012)->getItem()->get_ForgeLev(), 0u);
    EXPECT_EQ(enabledOf({kStarButton, kStarForGold}), (Tags{kStarButton, kStarForGold}));
    const std::string promised = figure(18015);
    const int before = life();
    ASSERT_TRUE(play("shot star.png\ntap \"辅料升星\""));
    quieten();
    EXPECT_EQ(figure(18014), promised);
    EXPECT_EQ(life(), before + 50);
    EXPECT_EQ(figure(18030), "辅料个数：2") << "the one with two stars counts now";
    EXPECT_EQ(hero().Wallet_NumOfItem(kGourd), 3);
}

TEST_F(MagicEquipment, AThirdStarForGoldOpensTheNextStage) {
    open([](ServerHero& hero) { hero.wallets.goods[worn(7)] = {.itemId = kGourd, .forgeLevel = 2}; });
    ASSERT_TRUE(play("tap \"升阶\"\nwait 0.4\nshot stage.png"));
    EXPECT_EQ(itemOf(18054), kGoldenGourd);
    EXPECT_TRUE(shows(dialog(), 18074));
    EXPECT_EQ(enabledOf({kStageButton, kStageForGold}), Tags{});

    ASSERT_TRUE(play("tap \"升星\"\nexpect #18034\"20\" 2\ntap \"元宝升星\"\nwait 0.4\nshot question.png"));
    EXPECT_NE(takeBox(MessageLayer::kButton1 | MessageLayer::kDontAskAgain).find("鬼器升星需要花费"),
              std::string::npos);
    quieten();
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 1000 - 20);

    ASSERT_TRUE(play("tap \"升阶\"\nwait 0.4\ntap \"鬼灵晶升阶\""));
    quieten();
    EXPECT_EQ(itemOf(18051), kGoldenGourd);
    EXPECT_EQ(hero().GetCurrency(Money_MagicForge), 250 - 100);
    ASSERT_TRUE(play("tap \"升星\"\nwait 0.4\ntap \"元宝升星\"\nwait 0.4"));
    quieten();
    EXPECT_EQ(takeBox(), "") << "he has said not to be asked again";
    EXPECT_EQ(hero().get_Equipment(7)->get_ForgeLev(), 7u);
}

TEST_F(MagicEquipment, AStageKeepsTheStarsBeyondTheThird) {
    open([](ServerHero& hero) {
        hero.level = 45;
        hero.wallets.goods[worn(7)] = {.itemId = kGoldenGourd, .forgeLevel = 11};
    });
    ASSERT_TRUE(play("tap \"升阶\"\nwait 0.4"));
    const std::string promised = figure(18055);
    ASSERT_TRUE(play("tap \"鬼灵晶升阶\""));
    quieten();
    EXPECT_EQ(hero().get_Equipment(7)->get_ForgeLev(), 14u);
    EXPECT_EQ(figure(18052), promised);
    EXPECT_EQ(figure(18055), "已满阶");
}

TEST_F(MagicEquipment, WithAllItsStarsNothingIsLeftToBuy) {
    open([](ServerHero& hero) { hero.wallets.goods[worn(8)] = {.itemId = kBell, .forgeLevel = 5}; });
    EXPECT_EQ(figure(18015) + figure(18030), "") << "the first slot is empty";
    ASSERT_TRUE(play("tap \"镇魂铃\"\nwait 0.4\nshot complete.png"));
    EXPECT_EQ(figure(18015) + figure(18030), "已满星材料个数：0/1");
    EXPECT_EQ(enabledOf({kStarButton, kStarForGold}), Tags{});
}

TEST_F(MagicEquipment, APieceIsPutOnAndTakenOffByWhoeverIsChosen) {
    open([](ServerHero& hero) {
        hero.companions.buddies = {{.id = 1, .level = 30}};
        hero.wallets.goods[inBag(0)] = {.itemId = kMirror};
    });
    auto wearer = [](unsigned unit) {
        return bool(hero().buddies->get_EquipableUnit(unit)->get_Equipment(9));
    };
    ASSERT_TRUE(play("tap 148,350\nwait 0.3\ntap 249,208\nwait 0.4\nshot describe.png"));
    ASSERT_TRUE(play("tap \"装备\""));
    quieten();
    EXPECT_TRUE(wearer(1));
    EXPECT_FALSE(wearer(0));
    ASSERT_TRUE(play("wait 0.4\ntap 260,356\nwait 0.4\nshot worn_described.png\ntap \"卸下\""));
    quieten();
    EXPECT_FALSE(wearer(1));
    EXPECT_EQ(hero().Wallet_NumOfItem(kMirror), 1);
}

using SmallEnglishMagicEquipment = SmallEnglish<MagicEquipment>;

TEST_F(SmallEnglishMagicEquipment, CanBeReadWithAFullBag) {
    open([](ServerHero& hero) {
        hero.stored(Money_Gold) = hero.stored(Money_MagicForge) = 2'147'483'647;
        hero.companions.buddies = {{1, 30}, {2, 30}};
        for (unsigned i = 0; i < 50; ++i)
            hero.wallets.goods[inBag(i)] = {.itemId = std::array{kGourd, kBell, kMirror, kSeal}[i % 4]};
        for (unsigned i = 0; i < 4; ++i)
            hero.wallets.goods[worn(7 + i)] = {.itemId = std::array{kGourd, kBell, kMirror, kSeal}[i],
                                               .forgeLevel = i};
    });
    for (const char* text : {"辅料升星", "元宝升星", "升阶"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
    ASSERT_TRUE(play("shot star_en.png\ntap " + quoted("升阶") + "\nwait 0.4\nshot stage_en.png"));
}

}  // namespace
