// The forge's page for advancing: what the next grade brings and takes, and what the hero lacks for it.
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/forge/equipment_advanced_layer.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/hud/MaterialRequestLayer.h"
#include "Classes/att/item_attribute.h"
#include "engine/menu.h"
#include "foundation/translate.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr unsigned kAxe = 101, kGreatAxe = 102, kHelmet = 111, kBestArmour = 123, kIron = 501;
constexpr localserver::Place kWeapon{WalletClassify::Equipment, 1}, kHead{WalletClassify::Equipment, 2};
constexpr int kButton = 116017;

class Advancing : public TownScreenTest {
protected:
    void open(int iron, const Change& prepare = [](ServerHero&) {}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 1000;
            hero.stored(Money_Copper) = 100'000;
            hero.wallets = {};
            hero.wallets.goods[kWeapon] = {.itemId = kAxe, .forgeLevel = 5};
            if (iron) hero.wallets.add(kIron, iron);
            prepare(hero);
        });
        openEquipAdvancedDialg(1);
        ASSERT_TRUE(play("wait 0.5"));
    }
    static std::string figure(int tag) { return text(find<CEquipmentAdvancedLayer>(), tag); }
    static bool canPress() {
        return findControl<engine::MenuItem>(find<CEquipmentAdvancedLayer>(), kButton)->isEnabled();
    }
    static bool press() { return play("tap CEquipmentAdvancedLayer#" + std::to_string(kButton)); }
};

TEST_F(Advancing, APieceBecomesWhatItPromisesForWhatItNames) {
    open(12);
    EXPECT_EQ(figure(116009), "12/10");
    const std::string promised = figure(116006);
    ASSERT_TRUE(play("shot advance.png") && press());
    quieten();
    EXPECT_EQ(hero().get_Equipment(1)->record->ID, kGreatAxe);
    EXPECT_EQ(figure(2220), promised);
    EXPECT_EQ(hero().Wallet_NumOfItem(kIron), 2);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 100'000 - 5000);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 1000 - 30);
    ASSERT_TRUE(play("wait 1\nshot advanced.png"));
    EXPECT_EQ(figure(116008), "10") << "what the grade after this one needs";
    EXPECT_EQ(figure(116009), "2/30") << "what the step has left of the iron";
}

TEST_F(Advancing, HeIsToldWhatHeLacks) {
    open(9, [](ServerHero& hero) {
        hero.wallets.goods[kHead] = {.itemId = kHelmet, .forgeLevel = 4};
        hero.wallets.goods[{WalletClassify::Equipment, 3}] = {.itemId = kBestArmour};
    });
    ASSERT_TRUE(press());
    EXPECT_TRUE(playUntil([] { return find<MaterialRequestLayer>(); }));
    ASSERT_TRUE(play("wait 0.5\nshot material.png\nkey back\nwait 0.5"));
    find<CEquipmentForgeLayer>()->setChooseEquip(2);
    ASSERT_TRUE(press());
    EXPECT_EQ(takeToast(), "继续强化才能进阶该装备");
    find<CEquipmentForgeLayer>()->setChooseEquip(3);
    EXPECT_EQ(figure(116006) + figure(116008), "已满阶");
    EXPECT_FALSE(canPress());
    find<CEquipmentForgeLayer>()->setChooseEquip(4);
    EXPECT_EQ(figure(2022) + figure(116009) + figure(116008), "");
    EXPECT_FALSE(canPress());
}

TEST_F(Advancing, WithoutTheGoldNothingIsAskedOfTheServer) {
    open(10, [](ServerHero& hero) { hero.stored(Money_Gold) = 29; });
    takeRequests();
    ASSERT_TRUE(press());
    EXPECT_NE(takeBox().find("元宝不足"), std::string::npos);
    EXPECT_EQ(takeRequests(), Ids{});
}

using SmallEnglishAdvancing = SmallEnglish<Advancing>;

TEST_F(SmallEnglishAdvancing, CanBeRead) {
    open(9);
    ASSERT_TRUE(play("expect " + quoted("强化等级/需要") + "\nshot advance_en.png"));
}

}  // namespace
