// The forge: what the next step costs and brings, the step itself, and when it is refused.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr unsigned kAxe = 101, kGreatAxe = 102, kHelmet = 111;
constexpr localserver::Place kWeapon{WalletClassify::Equipment, 1}, kHead{WalletClassify::Equipment, 2};

class Forge : public TownScreenTest {
protected:
    void open(const Change& prepare) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 1000;
            hero.stored(Money_Copper) = 1'000'000;
            hero.wallets = {};
            hero.wallets.goods[kWeapon] = {.itemId = kAxe};
            prepare(hero);
        });
        openEquipForgeDialg(0);
        frame(0.1f, 5);
        ASSERT_TRUE(find<CEquipmentForgeLayer>());
    }
    static std::string figure(int tag) { return text(find<CEquipmentForgeLayer>(), tag); }
    static int price(int tag) {  // 0 while it is hidden
        const auto* control = findControl<IconValueCtl>(find<CEquipmentForgeLayer>(), tag);
        return control->isVisible() ? atoi(control->getString()) : 0;
    }
    static engine::Node* cell(int slot) {
        return findControl<CommonGrid>(find<CEquipmentForgeLayer>(), 16002)->getUnit(slot - 1);
    }
    static int copper() { return hero().GetCurrency(Money_Copper); }
};

TEST_F(Forge, AStepBringsWhatItPromisesForThePriceThatItNames) {
    open([](ServerHero&) {});
    ASSERT_TRUE(play("wait 0.5\nshot forge.png"));
    const int before = copper(), cost = price(16013);
    const std::string promised = figure(16006);
    EXPECT_GT(cost, 0);
    EXPECT_EQ(figure(16004), "攻    击:");
    EXPECT_EQ(figure(16007), "0");
    EXPECT_EQ(figure(16008), "1");
    EXPECT_GT(atoi(promised.c_str()), atoi(figure(2041).c_str()));

    ASSERT_TRUE(play(R"(tap CEquipmentForgeLayer"强化一次" 2)"));
    quieten();
    EXPECT_EQ(figure(16007), "1");
    EXPECT_EQ(figure(2041), promised);
    EXPECT_EQ(copper(), before - cost);
}

TEST_F(Forge, GoldMakesTheStepSure) {
    open([](ServerHero& hero) { hero.wallets.goods[kWeapon].forgeLevel = 3; });
    EXPECT_EQ(figure(16032), "成功率:92%");
    EXPECT_EQ(price(16014), 0);
    ASSERT_TRUE(play(R"(tap CEquipmentForgeLayer"元宝保成功" 2)"));
    EXPECT_EQ(figure(16032), "成功率:100%");
    const int gold = hero().GetCurrency(Money_Gold), cost = price(16014);
    EXPECT_GT(cost, 0);
    ASSERT_TRUE(play(R"(tap CEquipmentForgeLayer"强化一次" 2)"));
    quieten();
    EXPECT_EQ(figure(16007), "4");
    EXPECT_EQ(hero().GetCurrency(Money_Gold), gold - cost);
}

TEST_F(Forge, APieceThatHasToBeAdvancedFirstIsNotForged) {
    open([](ServerHero& hero) {
        hero.wallets.goods[kWeapon].forgeLevel = 15;
        hero.wallets.goods[kHead] = {.itemId = kHelmet};
    });
    EXPECT_EQ(shownOf(cell(1), {3, 6, 30}), (Tags{3}));
    EXPECT_EQ(shownOf(cell(2), {3, 6, 30}), (Tags{30}));
    EXPECT_EQ(shownOf(cell(3), {3, 6, 30}), (Tags{6}));
    const GoodsPtr advanced = QXGoods::make(kGreatAxe);
    advanced->set_ForgeLev(15);
    EXPECT_EQ(figure(16006), std::to_string(advanced->getValue().x)) << "what it becomes by that";
    const int before = copper();
    ASSERT_TRUE(play(R"(tap CEquipmentForgeLayer"强化一次" 2)"));
    quieten();
    EXPECT_NE(takeToast(), "");
    EXPECT_EQ(copper(), before);
    EXPECT_EQ(figure(16007), "15");
}

TEST_F(Forge, ACellIsChosenByATapOnItsIconAndOnItsButton) {
    open([](ServerHero& hero) { hero.wallets.goods[kHead] = {.itemId = kHelmet, .forgeLevel = 2}; });
    openEquipForgeDialg(2);
    EXPECT_EQ(figure(16007), "2");
    ASSERT_TRUE(
        play("wait 0.5\ntap CEquipmentForgeLayer\"去装备\" 2\nexpect CKitbagLayer 5\nshot forge_empty.png"));
    EXPECT_TRUE(shows(cell(3), 5));
    EXPECT_FALSE(shows(cell(2), 5));
    EXPECT_EQ(text(cell(3), 7), "衣甲");
    EXPECT_EQ(shownOf(cell(3), {21, 22, 23, 24, 25, 26}), (Tags{23}));
    EXPECT_EQ(text(cell(2), 7), "");
    EXPECT_EQ(shownOf(cell(2), {21, 22, 23, 24, 25, 26}), Tags{});
    EXPECT_EQ(figure(16007) + figure(2041) + figure(16008), "");
    EXPECT_EQ(price(16013), 0);
}

TEST_F(Forge, IsReachedAgainFromTheEquipmentToWhichItLed) {
    open([](ServerHero&) {});
    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(play(R"(wait 0.5
                            tap CEquipmentForgeLayer"去装备" 2
                            wait CKitbagLayer 5
                            wait 0.5
                            tap CEquipLayer"强化" 2
                            wait CEquipmentForgeLayer 5)"));
    }
}

using SmallEnglishForge = SmallEnglish<Forge>;

TEST_F(SmallEnglishForge, CanBeRead) {
    open([](ServerHero& hero) {
        hero.stored(Money_Copper) = 2'147'483'647;
        hero.wallets.goods[kWeapon].forgeLevel = 15;
        hero.wallets.goods[kHead] = {.itemId = kHelmet, .forgeLevel = 1};
    });
    openEquipForgeDialg(2);
    for (const char* text : {"强化五次", "元宝保成功", "需要角色等级:", "可进阶"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
    ASSERT_TRUE(play("wait 0.5\nshot forge_en.png"));
}

}  // namespace
