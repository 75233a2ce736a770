// The hero's equipment with the bag or his attributes beside it, and another player's.
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtlForSell.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hero/buddy_equip_unit_layer.h"
#include "Classes/UI/Dialog/hero/equip_layer.h"
#include "Classes/UI/Dialog/hero/kitbag_layer.h"
#include "Classes/UI/Dialog/hero/role_att_layer.h"
#include "Classes/UI/Dialog/shops/exchange_coin_layer.h"
#include "Classes/UI/Dialog/shops/first_pay_layer.h"
#include "Classes/UI/Dialog/shops/shop_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/hud_screens.h"
#include "Classes/netpkt/requests/missions.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/unit/qx_playerunit.h"
#include "foundation/translate.h"
#include "tests/ui/finger.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr unsigned kAxe = 101, kHelmet = 111;

class Equipment : public TownScreenTest {
protected:
    void enterTown(const Change& prepare) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 1000;
            hero.stored(Money_Copper) = 1'000'000;
            hero.wallets = {};
            prepare(hero);
        });
    }
    static void openBag() {
        openEquipKitbagDialog();
        frame(0.1f, 5);
    }

    static ItemIconCtl* cell(int slot) {
        return dynamic_cast<ItemIconCtl*>(
            findControl<CommonPageScroll>(find<CKitbagLayer>(), 10210)->getUnit(slot));
    }
    static unsigned itemIn(const ItemIconCtl* icon) {
        return icon && icon->getItemAtt() ? icon->getItemAtt()->ID : 0;
    }
    static unsigned worn(int slot) {
        return itemIn(findControl<ItemIconCtl>(find<CEquipLayer>(), 101010 + slot));
    }
    static std::string figure(int tag) { return text(find<CEquipLayer>(), tag); }

    // The main button of its description, which must have this caption.
    static void press(ItemIconCtl* icon, const char* caption) {
        icon->openItemDesc();
        auto* button = findControl<CMenuTTFLabel>(ItemIconCtl::getDescLayer(icon), 20);
        ASSERT_TRUE(button && button->isVisible());
        EXPECT_EQ(button->getString(), caption);
        button->activate();
    }

    // For each row of the bag: open, for sale now, or later.
    static std::string rows() {
        std::string rows;
        for (int last = 4; cell(last); last += 5) {
            const engine::Node* strip = cell(last)->getChildByTag(100);
            rows += !strip ? 'o' : shows(strip, 100) ? 'n' : shows(strip, 101) ? 'l' : '?';
        }
        return rows;
    }
};

TEST_F(Equipment, GoodsFromTheBagArePutOnAndTakenOff) {
    enterTown([](ServerHero& hero) {
        hero.wallets.add(kHelmet);
        hero.wallets.add(kAxe);
    });
    openBag();
    const int attack = atoi(figure(101022).c_str());
    EXPECT_EQ(itemIn(cell(1)), kAxe);
    EXPECT_EQ(worn(1), 0u);

    press(cell(1), "装备");
    quieten();
    EXPECT_EQ(worn(1), kAxe);
    EXPECT_EQ(itemIn(cell(1)), 0u);
    EXPECT_GT(atoi(figure(101022).c_str()), attack);
    ASSERT_TRUE(play("gone ItemDescCtl 2\nshot axe_on.png"));

    press(findControl<ItemIconCtl>(find<CEquipLayer>(), 101011), "卸下");
    quieten();
    EXPECT_EQ(worn(1), 0u);
    EXPECT_EQ(itemIn(cell(1)), kAxe);
    EXPECT_EQ(atoi(figure(101022).c_str()), attack);
}

TEST_F(Equipment, AnHerbFromTheBagIsSeenInHisExperience) {
    constexpr unsigned kHerb = 404;
    enterTown([](ServerHero& hero) { hero.wallets.add(kHerb); });
    openBag();
    EXPECT_EQ(figure(101021), "0.00%");
    press(cell(0), "使用");
    quieten();
    EXPECT_GT(atof(figure(101021).c_str()), 1);
}

TEST_F(Equipment, TheBagGrowsByTheRow) {
    enterTown([](ServerHero&) {});
    openBag();
    EXPECT_EQ(rows(), "oooonlllllllllllllll");

    // Wherever he taps, the next row is the one for sale.
    findControl<CommonPageScroll>(find<CKitbagLayer>(), 10210)->setChoosedPageIndex(3, true, true);
    cell(90)->clickEvent(90, engine::touch::kClick);
    EXPECT_EQ(findControl<CommonPageScroll>(find<CKitbagLayer>(), 10210)->getChoosedPageIndex(), 0);
    EXPECT_NE(takeBox(1), "");
    quieten();
    EXPECT_EQ(rows(), "ooooonllllllllllllll");
    cell(22)->clickEvent(22, engine::touch::kClick);
    EXPECT_EQ(takeBox(), "");
}

TEST_F(Equipment, ADismissedBuddyKeepsWhatHeWears) {
    constexpr unsigned kMonk = 1, kScholar = 2;
    enterTown([](ServerHero& hero) {
        hero.companions.buddies = {{kMonk}, {kScholar}};
        hero.wallets.goods[{WalletClassify::Equipment, 1, 1}] = {.itemId = kAxe};
        hero.wallets.goods[{WalletClassify::Equipment, 2, 2}] = {.itemId = kHelmet};
    });
    const auto monk = hero().buddies->hired.at(0), scholar = hero().buddies->hired.at(1);
    openBag();
    EXPECT_FALSE(play("tap \"解雇\"")) << "the hero can't dismiss himself";
    find<CEquipLayer>()->GetBuddyEquipUnitLayer()->BindUnit(monk);
    ASSERT_TRUE(play(R"(wait 0.5
                        shot buddy.png
                        tap "解雇"
                        expect "确定要解雇" 1
                        wait 0.5
                        shot dismiss.png
                        tap MessageLayer"解  雇")"));
    quieten();
    EXPECT_EQ(hero().buddies->hired, std::vector{scholar});
    EXPECT_EQ(figure(101001), std::string(hero().get_ShowName())) << "the page is the hero's again";

    logOut();
    logIn();
    ASSERT_EQ(hero().buddies->hired.size(), 1u);
    EXPECT_TRUE(sendRequest(kRecruitBuddy(monk->GetBuddyIdentify())));
    quieten();
    const auto& buddies = hero().buddies->hired;
    ASSERT_EQ(buddies.size(), 2u);
    EXPECT_EQ(buddies[0]->get_Equipment(2)->record->ID, kHelmet);
    EXPECT_EQ(buddies[1]->get_Equipment(1)->record->ID, kAxe);
}

TEST_F(Equipment, BothDialogsOfAPairComeAndGoTogether) {
    enterTown([](ServerHero&) {});
    openBag();
    ASSERT_TRUE(play(R"(tap CEquipLayer"角色" 2
                        wait RoleAttLayer 2
                        gone CKitbagLayer 2
                        wait 0.5
                        expect CEquipLayer"行囊"
                        gone CEquipLayer"装备"
                        wait 0.5
                        tap CEquipLayer"行囊" 2
                        wait CKitbagLayer 2
                        gone RoleAttLayer 2
                        key back
                        gone CEquipLayer 2
                        gone CKitbagLayer 2)"));
    for (auto open : {openEquipKitbagDialog, openRoleAttDialog}) {
        open();
        open();  // as when he taps twice
        ASSERT_TRUE(play("wait CEquipLayer 2\nwait 0.5\ntap 1140,628\ngone CEquipLayer 2"));
        EXPECT_FALSE(find<CKitbagLayer>() || find<RoleAttLayer>());
    }
}

TEST_F(Equipment, TheCombatPowerIsTheSumOfItsShownParts) {
    enterTown([](ServerHero&) {});
    openRoleAttDialog();
    find<RoleAttLayer>()->refresh(hero().role.get(), {1, 20, 300, 4000, 50000, 600000, 7000000});
    const std::pair<int, const char*> shown[] = {{11202, " 30"},    {11213, " 654321"}, {11214, " 1"},
                                                 {11215, " 20"},    {11217, " 300"},    {11216, " 4000"},
                                                 {11218, " 50000"}, {11219, " 600000"}};
    for (const auto& [tag, number] : shown)
        EXPECT_EQ(text(find<RoleAttLayer>(), tag), number) << tag;
    hero().figures->FlushBD();
    EXPECT_NE(text(find<RoleAttLayer>(), 11214), " 1") << "it follows whatever changes his figures";
}

TEST_F(Equipment, AnotherPlayerShowsNoButtonOfTheHeros) {
    enterTown([](ServerHero&) {});
    const auto player = QXPlayerUnit::make();
    ASSERT_TRUE(player->Initialize(9, "柳如烟", 3, 40));
    player->set_ShowName("柳如烟");
    hero().viewedPlayer.unit = player;
    hero().viewedPlayer.combatValues = {77};
    openTargetDialog();
    openTargetDialog();  // the first page makes way
    frame(0.1f, 5);
    const auto* dialog = find<CTargetEquipLayer>();
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->find(10105)->getChildren()->size(), 1u);
    EXPECT_EQ(text(dialog, 101001), "柳如烟");
    EXPECT_EQ(text(find<RoleAttLayer>(), 11213), " 77");
    EXPECT_EQ(
        shownOf(dialog, {101006, 101007, 101008, 101009, 101010, 101020, 102001, 102002, 102003, 102004}),
        (Tags{102001, 102002, 102003, 102004}));
    ASSERT_TRUE(play("shot other_player.png\ntap 1140,628\ngone CTargetEquipLayer 2\ngone RoleAttLayer 1"));
}

// ---- Shops

class Shops : public Equipment {
protected:
    // The smith's, who stands on the map of the first town.
    static void openSmithy() {
        constexpr unsigned kSmith = 3, kPlacedByMap = 0x80000000;
        const auto* smith = theAtt.table<PopulaceAttribute>().find(kSmith);
        const auto* shop = dynamic_cast<const PopulaceFunction_Shop_Effector*>(smith->functions[0].get());
        screens<HudScreens>().openShopKitbagDialog(shop, kPlacedByMap | kSmith);
        ASSERT_TRUE(play("wait CShopLayer 2\nwait 0.5"));
    }
    static ItemIconCtlForSell* row(const engine::Node* dialog, int index) {
        return dynamic_cast<ItemIconCtlForSell*>(
            findControl<CommonPageScroll>(dialog, 11110)->getUnit(index));
    }
};

TEST_F(Shops, WhatIsBoughtCanBeSoldAndBoughtBack) {
    enterTown([](ServerHero& hero) {
        hero.wallets.add(kHelmet);
        hero.stored(Money_Copper) = 7000;
    });
    openSmithy();
    EXPECT_EQ(text(find<CShopLayer>(), 11101), "铁匠铺");
    ASSERT_TRUE(play("shot smithy.png"));
    row(find<CShopLayer>(), 0)->getSaleButton()->activate();
    quieten();
    EXPECT_EQ(itemIn(cell(1)), kAxe);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 1000);
    EXPECT_EQ(text(findControl(find<CKitbagLayer>(), 10710), 1), "1000");
    row(find<CShopLayer>(), 0)->getSaleButton()->activate();
    EXPECT_NE(takeBox(), "");  // he is short of copper

    for (int slot : {0, 1}) {
        press(cell(slot), "贩卖");
        quieten();
    }
    const int rich = hero().GetCurrency(Money_Copper);
    ASSERT_TRUE(play("tap 274,580\nwait 0.3\nshot sold.png"));
    EXPECT_EQ(text(row(find<CShopLayer>(), 0), 202), "砍柴斧");  // the last comes first
    row(find<CShopLayer>(), 1)->getSaleButton()->activate();
    quieten();
    EXPECT_EQ(itemIn(cell(0)), kHelmet);
    EXPECT_TRUE(play("expect \"获得 皮盔\" 10"));
    EXPECT_LT(hero().GetCurrency(Money_Copper), rich);
    EXPECT_FALSE(row(find<CShopLayer>(), 1));
    ASSERT_TRUE(play("tap 1140,628\ngone CShopLayer 2\ngone CKitbagLayer 2"));
}

// He only wants to be rid of it. But who has read about a thing may buy that, and read about the next.
TEST_F(Shops, ATapThatClosesADescriptionBuysNothingElse) {
    enterTown([](ServerHero& hero) { hero.stored(Money_Copper) = 100'000; });
    openSmithy();
    const auto tapOn = [this](const engine::Node& control) {
        const engine::Point place = control.toWorld({20, 20});
        ASSERT_TRUE(play("tap " + std::to_string(place.x) + "," + std::to_string(place.y) + "\nwait 0.5"));
        quieten();
    };
    const auto* shop = find<CShopLayer>();
    const auto iconOf = [&](int index) { return findControl<ItemIconCtl>(row(shop, index), 201); };
    const auto isReading = [] { return play("expect ItemDescCtl"); };
    tapOn(*iconOf(1));
    ASSERT_TRUE(isReading());
    tapOn(*row(shop, 3)->getSaleButton());
    EXPECT_FALSE(isReading());
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 100'000);
    tapOn(*iconOf(1));
    tapOn(*iconOf(3));
    EXPECT_TRUE(isReading());
    tapOn(*row(shop, 3)->getSaleButton());
    EXPECT_LT(hero().GetCurrency(Money_Copper), 100'000);
}

TEST_F(Shops, GoldBuysCopperAtAPriceThatRises) {
    enterTown([](ServerHero& hero) { hero.stored(Money_Copper) = 0; });
    openExchangeCoinDialog();
    ASSERT_TRUE(play("wait ExchangeCoinLayer 2\nwait 0.5\nshot exchange.png"));
    auto shown = [](int tag) { return text(find<ExchangeCoinLayer>(), tag); };
    const int times = atoi(shown(333001).c_str());
    EXPECT_EQ(shown(333002) + " " + shown(333003), "5 60000");
    // At a double click, too, though the server has answered before the second one.
    const engine::Point button = findControl(find<ExchangeCoinLayer>(), 333005)->toWorld({50, 20});
    for (int click = 0; click < 2; ++click) {
        finger::down(button);
        frame(0.05f);
        finger::up(button);
        frame(0.05f);
        quieten();
    }
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 60'000);
    EXPECT_EQ(shown(333002) + " " + shown(333003), "10 100000");
    EXPECT_EQ(atoi(shown(333001).c_str()), times - 1);

    hero().stored(Money_Gold) = 3;
    findControl<CMenuTTFLabel>(find<ExchangeCoinLayer>(), 333004)->activate();
    EXPECT_EQ(takeToast(), "元宝不足，请充值");
    EXPECT_EQ(takeBox(), "");
}

TEST_F(Shops, TheFirstRechargeShowsItsGifts) {
    enterTown([](ServerHero&) {});
    openFirstPayDialog();
    ASSERT_TRUE(play("wait CFirstPayLayer 2\nwait 0.5\nshot first_pay.png"));
    const auto& gifts = vipTables().firstPayGifts;
    ASSERT_EQ(gifts.size(), 4u);
    for (int i = 0; i < 4; ++i) {
        const ItemAttribute* item = ItemRef(gifts[size_t(i)].item).record;
        EXPECT_EQ(itemIn(findControl<ItemIconCtl>(find<CFirstPayLayer>(), 43001 + i)), item->ID);
        EXPECT_EQ(text(find<CFirstPayLayer>(), 43005 + i), item->Name.c_str());
    }
    ASSERT_TRUE(play("key back\ngone CFirstPayLayer 2"));
}

using SmallEnglishEquipment = SmallEnglish<Equipment>;

TEST_F(SmallEnglishEquipment, AFullBagCanBeRead) {
    enterTown([](ServerHero& hero) {
        hero.wallets.boughtSlots = 80;
        for (int i = 0; i < 100; ++i)
            hero.wallets.add(kAxe + unsigned(i % 4) * 3);
        hero.stored(Money_Copper) = 2'147'483'647;
        hero.stored(Money_Gold) = 99'999;
    });
    openBag();
    EXPECT_EQ(rows(), "oooooooooooooooooooo");
    ASSERT_TRUE(play("wait 0.5\nshot full_bag_en.png"));
    for (const char* text : {"物攻", "生命", "整理", "技能"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
    openRoleAttDialog();
    ASSERT_TRUE(play("wait 0.5\nshot attributes_en.png"));
}

}  // namespace
