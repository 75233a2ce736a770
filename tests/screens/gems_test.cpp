// The forge's gem page: sockets are dug, set and emptied, and gems become better ones.
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/forge/equipment_gem_layer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "tests/ui/finger.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr unsigned kAxe = 101, kGreatAxe = 102, kRuby = 301, kRuby2 = 302, kRuby3 = 303, kSapphire = 311,
                   kSapphire2 = 312;
constexpr localserver::Place kWeapon{WalletClassify::Equipment, 1}, kRing{WalletClassify::Equipment, 5};

class Gems : public TownScreenTest {
protected:
    using Holes = std::vector<uint32_t>;

    void open(const Change& prepare, bool compose = false) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 1000;
            hero.stored(Money_Copper) = 1'000'000;
            hero.wallets = {};
            hero.wallets.goods[kWeapon] = {.itemId = kAxe, .holes = {0}};
            prepare(hero);
        });
        compose ? openEquipGemComposeDialg() : openEquipGemDialg(1);
        ASSERT_TRUE(play("wait CEquipmentGemLayer 2\nwait 0.5"));
    }
    void playOn(const std::string& script) {
        ASSERT_TRUE(play(script));
        quieten();
        frame(0.1f, 3);
    }
    Holes holes() { return serverHero().wallets.goods[kWeapon].holes; }
    int has(unsigned gem) { return serverHero().wallets.count(gem); }
    int gold() { return serverHero().stored(Money_Gold); }

    static std::string figure(int tag) { return text(find<CEquipmentGemLayer>(), tag); }
    static int price(int tag) {
        return findControl<IconValueCtl>(find<CEquipmentGemLayer>(), tag)->getValue();
    }
    // Of each socket in turn, "stat value".
    static std::string sockets() {
        std::string all;
        for (const engine::Node* socket :
             findControl<CommonGrid>(find<CEquipmentGemLayer>(), 17011)->getUnits())
            all += text(socket, 401) + text(socket, 402) + (shows(socket, 4) ? "*|" : "|");
        return all;
    }
};

TEST_F(Gems, EachPlaceShowsItsGemOrWhatOpensIt) {
    open([](ServerHero& hero) {
        hero.wallets.goods[kWeapon].holes = {kRuby};
        hero.wallets.goods[kRing] = {.itemId = kGreatAxe, .holes = {0, kSapphire2}};
    });
    EXPECT_EQ(sockets(), "攻击+8|*|2阶开启*|2阶开启*|3阶开启*|3阶开启*|");
    ASSERT_TRUE(play("shot gems_sockets.png"));
    openEquipGemDialg(5);
    EXPECT_EQ(sockets(), "|生命+120|*|*|3阶开启*|3阶开启*|");
    openEquipGemDialg(2);
    EXPECT_EQ(sockets(), "*|*|*|*|*|*|") << "nothing is worn there";
}

TEST_F(Gems, ASocketIsDugForGoldOnceHeHasAgreed) {
    open([](ServerHero&) {});
    playOn(
        "expect #17011\"10\" 2\ntap #17011#1 2\nwait MessageWithValueLayer\"10\" 2\nshot gems_dig.png\ntap "
        "\"取 消\"");
    EXPECT_EQ(holes(), Holes{0});
    playOn("tap #17011#1 2\ntap \"打 孔\" 2");
    EXPECT_EQ(holes(), (Holes{0, 0}));
    EXPECT_EQ(gold(), 990);
    EXPECT_EQ(sockets(), "||2阶开启*|2阶开启*|3阶开启*|3阶开启*|");
    ASSERT_TRUE(play("wait 0.2\nshot gems_dug.png"));
}

TEST_F(Gems, AGemAddsItsStatToTheHeroUntilItIsTakenOut) {
    open([](ServerHero& hero) {
        hero.wallets.goods[kWeapon].holes = {0, 0};
        hero.wallets.add(kRuby, 2);
        hero.wallets.add(kRuby2);
    });
    const int bare = hero().GetBattleDataWithBuff(BattleDataExClassify::PhysicDamage);
    playOn("tap #17003ItemIconCtl#0 2\ntap ItemDescCtl\"镶嵌\" 3");
    EXPECT_EQ(holes(), (Holes{kRuby2, 0}));
    EXPECT_EQ(hero().GetBattleDataWithBuff(BattleDataExClassify::PhysicDamage), bare + 16);

    playOn("tap #17003ItemIconCtl#1 2\ntap ItemDescCtl\"镶嵌\" 3");
    EXPECT_EQ(takeToast(), "装备上已镶嵌了同类别的宝石");
    playOn("tap #17011#0 2\nwait 0.5\nshot gems_inlaid.png\ntap ItemDescCtl\"拆卸\" 3");
    EXPECT_EQ(holes(), (Holes{0, 0}));
    EXPECT_EQ(has(kRuby2), 1);
    EXPECT_EQ(hero().GetBattleDataWithBuff(BattleDataExClassify::PhysicDamage), bare);

    const engine::Node* cell = findControl<CommonPageScroll>(find<CEquipmentGemLayer>(), 17003)->getUnit(0);
    for (int tap = 0; tap < 2; ++tap) {
        finger::down(cell->toWorld({36, 36}));
        frame();
        finger::up(cell->toWorld({36, 36}));
        frame();
    }
    EXPECT_EQ(holes(), (Holes{kRuby2, 0})) << "two quick taps";
}

// That leads him to the page of the sockets, which sorts the bag as it comes.
TEST_F(Gems, OneIsSetFromThePageForCombiningToo) {
    open([](ServerHero& hero) { hero.wallets.add(kRuby); }, true);
    playOn("tap #17003ItemIconCtl#0 2\ntap ItemDescCtl\"镶嵌\" 3\nexpect #17011 2");
    EXPECT_EQ(holes(), Holes{kRuby});
}

// The bag is sorted when the page opens, on a slow line only once he reads about a gem.
TEST_F(Gems, WhatHeReadsAboutIsNotTakenForWhatLiesThereNow) {
    open([](ServerHero& hero) {
        hero.wallets.add(kRuby, 2);
        hero.wallets.add(kRuby2);
    });
    ASSERT_TRUE(play("tap #17003ItemIconCtl#1 2\nwait ItemDescCtl\"镶嵌\" 2"));
    QXWallet& bag = *hero().get_Wallet(WalletClassify::Gems);
    bag.SwapItem(1, bag.SwapItem(0, bag[1], WalletSynchClassify::Announce), WalletSynchClassify::Announce);
    playOn("tap ItemDescCtl\"镶嵌\" 2\ngone ItemDescCtl 2");
    EXPECT_EQ(holes(), Holes{0});
}

TEST_F(Gems, AnInlaidGemGrowsInItsPlace) {
    open([](ServerHero& hero) {
        hero.wallets.goods[kWeapon].holes = {0, kRuby2};
        hero.wallets.add(kRuby2);
    });
    playOn("tap #17011#1 2\ntap ItemDescCtl\"合成\" 3\ntap MessageWithValueLayer\"合成\" 2");
    EXPECT_EQ(holes(), (Holes{0, kRuby3}));
    EXPECT_EQ(std::pair(has(kRuby2), gold()), std::pair(0, 994));
    EXPECT_EQ(find<CEquipmentGemLayer>()->isVisible(), true);
    ASSERT_TRUE(play("expect \"还没有宝石\" 1\nshot gems_none.png"));
}

TEST_F(Gems, TwoBecomeOneAsOftenAsHeOrders) {
    open([](ServerHero& hero) { hero.wallets.add(kRuby2, 7); }, true);
    ASSERT_TRUE(play("shot gems_compose_empty.png"));
    playOn("tap #17003ItemIconCtl#0 2\ntap ItemDescCtl\"合成\" 3\nwait 0.3");
    EXPECT_EQ(figure(17028) + " " + figure(1998), "7/2 1");
    playOn("tap \"+\"\ntap \"最大\"\ntap \"+\" 1");
    EXPECT_EQ(takeToast(), "宝石合成数已经是最大值");
    playOn("tap \"−\" 1\nshot gems_compose.png");
    EXPECT_EQ(figure(1998), "2");
    EXPECT_EQ(std::pair(price(116013), price(116014)), std::pair(40'000, 12));

    playOn("tap #17024\ntap MessageWithValueLayer\"合成\" 2\nwait 0.5\nshot gems_composing.png\nwait 2.5");
    EXPECT_EQ(std::tuple(has(kRuby2), has(kRuby3), gold()), std::tuple(3, 2, 988));
    EXPECT_EQ(figure(1998), "0");
    const auto* compose = find<CEquipmentGemLayer>()->find<engine::MenuItem>(17024);
    EXPECT_FALSE(compose->isEnabled()) << "he has ordered none";
    playOn("tap \"+\"");
    EXPECT_TRUE(compose->isEnabled());
}

TEST_F(Gems, AllOfAKindAreComposedAtOnce) {
    open([](ServerHero& hero) {
        hero.wallets.add(kRuby2, 7);
        hero.stored(Money_Gold) = 13;
    });
    playOn("tap #17003ItemIconCtl#0 2\ntap ItemDescCtl\"全部合成\" 3\ntap MessageWithValueLayer\"合成\" 2");
    EXPECT_EQ(std::tuple(has(kRuby2), has(kRuby3), gold()), std::tuple(3, 2, 1)) << "as far as his gold goes";
    playOn("tap #17003ItemIconCtl#0 2\ntap ItemDescCtl\"全部合成\" 3");
    EXPECT_EQ(takeToast(), "没有足够的宝石进行合成,或金钱元宝不足，无法进行合成");
}

TEST_F(Gems, AFullBagIsNamedBeforeHeIsAskedForGold) {
    open([](ServerHero& hero) {
        for (unsigned slot = 0; slot < hero.wallets.size(WalletClassify::Gems); ++slot)
            hero.wallets.goods[{WalletClassify::Gems, slot}] = {.itemId = kRuby, .count = 99};
    });
    playOn("tap #17003ItemIconCtl#0 2\ntap ItemDescCtl\"全部合成\" 3");
    EXPECT_EQ(takeToast(), "宝石背包空间不足");
    EXPECT_EQ(find<MessageWithValueLayer>(), nullptr);
}

using SmallEnglishGems = SmallEnglish<Gems>;

TEST_F(SmallEnglishGems, CanBeRead) {
    open([](ServerHero& hero) {
        hero.wallets.goods[kWeapon].holes = {kRuby, kSapphire};
        for (int i = 0; i < 59; ++i)
            hero.wallets.goods[{WalletClassify::Gems, unsigned(i)}] = {.itemId = i % 2 ? kRuby : kSapphire,
                                                                       .count = 99};
    });
    ASSERT_TRUE(
        play("expect \"From tier 2\"\nshot gems_en.png\ntap CEquipmentForgeLayer\"Combine\"\n"
             "tap #17003ItemIconCtl#0 2\ntap ItemDescCtl\"Combine\" 3\ntap \"Max\" 2\nwait 0.5\n"
             "shot gems_compose_en.png"));
}

}  // namespace
