// The forge's page for advancing: what the next grade brings and takes, and what the hero lacks for it.
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/forge/equipment_advanced_layer.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/hud/MaterialRequestLayer.h"
#include "Classes/att/item_attribute.h"
#include "engine/menu.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr unsigned kAxe = 101, kGreatAxe = 102, kHelmet = 111, kBestArmour = 125, kIron = 501;
constexpr localserver::Place kWeapon{WalletClassify::Equipment, 1}, kHead{WalletClassify::Equipment, 2};
constexpr int kButton = 116017;

class Advancing : public TownScreenTest {
protected:
    void open(
        int iron, const Change& prepare = [](ServerHero&) {}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 1000;
            hero.stored(Money_Copper) = 1'000'000;
            hero.wallets = {};
            hero.wallets.goods[kWeapon] = {.itemId = kAxe, .forgeLevel = 15};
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
    EXPECT_EQ(figure(2225) + figure(116009), "玄铁:12/10");
    EXPECT_EQ(figure(116020), "攻    击:");
    EXPECT_EQ(figure(2018) + figure(2019), "强化:  15级角色等级:15级");
    const std::string promised = figure(116006);
    ASSERT_TRUE(play("shot advance.png") && press());
    quieten();
    EXPECT_EQ(hero().get_Equipment(1)->record->ID, kGreatAxe);
    EXPECT_EQ(figure(2220), promised);
    EXPECT_EQ(hero().Wallet_NumOfItem(kIron), 2);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 1'000'000 - 50'000);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 1000 - 30);
    ASSERT_TRUE(play("wait 1\nshot advanced.png"));
    EXPECT_EQ(figure(116008), "30") << "what the grade after this one needs";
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
    EXPECT_EQ(figure(116020), "装备属性:");
    EXPECT_EQ(figure(2018), "角色等级:1级");
    EXPECT_FALSE(canPress());
}

TEST_F(Advancing, WithoutTheGoldNothingIsAskedOfTheServer) {
    open(10, [](ServerHero& hero) { hero.stored(Money_Gold) = 29; });
    takeRequests();
    const auto purse = [](int tag) {
        return colourOf(findControl(find<CEquipmentForgeLayer>(), tag), IconValueCtl::kLabelTag);
    };
    constexpr engine::Rgb kRed{255, 0, 0};
    EXPECT_EQ(purse(16011), kRed);
    EXPECT_NE(purse(16010), kRed);
    ASSERT_TRUE(press());
    EXPECT_NE(takeBox().find("元宝不足"), std::string::npos);
    EXPECT_EQ(takeRequests(), Ids{});
}

// With cells and purses of its own and more labels, and with a step that takes no material.
class OtherAdvancing : public Advancing {
protected:
    void SetUp() override {
        writeContent("db/csv/advanced_data.csv", R"(header
1,1,1,5,0,00000006-0000-0000-0000-000000000501,10,5000,30
2,1,2,10,1,00000006-0000-0000-0000-000000000501,30,20000,90
3,2,1,6,1,00000006-0000-0000-0000-000000000501,6,3000,20)");
        std::string labels;
        for (int tag : {2018, 2019, 2034, 2036, 2223, 2225, 16008, 116009, 116020})
            labels += "<child common_type=\"text_body\" t=\"" + std::to_string(tag) + "\" str=\"0\"/>";
        writeContent("ui/config/equip/ui_config_equipment_advanced.xml",
                     R"(<page csize="480,436,0,0" position="9,9,-28,-132,0,0" touch="=child">
                          <child ctype="node" visible="0">)" +
                         labels + R"(</child>
                          <child common_type="common_item_icon" t="116004" visible="0"/>
                          <child common_type="value" t="116010" classify="1" visible="0"/>
                          <child common_type="value" t="116011" classify="0" visible="0"/>
                          <child ctype="grid" t="116002" csize="448,436,0,0" position="5,5,0,0,0,0"
                                 row_count="3" col_count="2" unit_size="220,140" row_space="8" col_space="8"/>
                        </page>)");
        Advancing::SetUp();
    }
};

TEST_F(OtherAdvancing, ALayoutMayHaveCellsAndMoreLabels) {
    open(0, [](ServerHero& hero) { hero.wallets.goods[kHead] = {.itemId = kHelmet, .forgeLevel = 4}; });
    EXPECT_EQ(figure(2034) + ' ' + figure(2036) + ' ' + figure(2223) + ' ' + figure(16008), "15 5 5 10");
    EXPECT_EQ(figure(2225) + figure(116009), "玄铁:") << "no material is needed";
    const auto* material = findControl<ItemIconCtl>(find<CEquipmentAdvancedLayer>(), 116004);
    ASSERT_TRUE(material->getItemAtt());
    EXPECT_EQ(material->getItemAtt()->ID, kIron);

    const auto purse = [](int tag) {
        return findControl<IconValueCtl>(find<CEquipmentAdvancedLayer>(), tag)->getString();
    };
    EXPECT_EQ(purse(116010) + " " + purse(116011), "1000 100万");

    ASSERT_TRUE(play(R"(shot advance_cells.png
                        expect CEquipmentAdvancedLayer"强化等级 4 级"
                        tap CEquipmentAdvancedLayer"皮盔")"));
    EXPECT_EQ(figure(2034) + ' ' + figure(2036) + ' ' + figure(16008), "4 6 ");
}

using SmallEnglishAdvancing = SmallEnglish<Advancing>;

TEST_F(SmallEnglishAdvancing, CanBeRead) {
    open(9);
    ASSERT_TRUE(play("expect " + quoted("强化等级/需要:") + "\nshot advance_en.png"));
}

}  // namespace
