// Outfits are looked at, put on and taken off, and offer a recharge when they are out of reach.
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hero/fashion_layer.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/requests/hero.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class Outfits : public TownScreenTest {
protected:
    enum { kCharge = 3001, kDress, kUndress };

    void open(int recharged) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 20;
            hero.stored(SingleValue_TotalGold) = recharged;
        });
        openFashionDialog();
        ASSERT_TRUE(play("wait 0.5"));
        takeRequests();
    }
    static std::string figure(int tag) { return text(find<FashionLayer>(), tag); }
    static Tags buttons() { return shownOf(find<FashionLayer>(), {kCharge, kDress, kUndress}); }
};

TEST_F(Outfits, OneIsPutOnAndTakenOff) {
    open(1000);  // VIP 3: the second outfit counts from 2 on, the third from 5
    EXPECT_EQ(buttons(), Tags{});
    const int life = atoi(figure(1005).c_str());
    EXPECT_EQ(life + 100, (*hero().battleData)[BattleDataExClassify::MaxLife].x);

    ASSERT_TRUE(play("tap \"夜行\"\nwait 0.4\nshot outfit.png"));
    EXPECT_EQ(figure(1105) + figure(1102), "+100");
    EXPECT_EQ(buttons(), Tags{kDress});
    ASSERT_TRUE(play("tap \"穿 上\""));
    EXPECT_EQ(takeRequests(), Ids{kChangeFashion.id});
    EXPECT_EQ(hero().fashionClassify, 1u);
    EXPECT_EQ(buttons(), Tags{kUndress});
    ASSERT_TRUE(play("tap \"脱 下\""));
    quieten();
    EXPECT_EQ(hero().fashionClassify, 0u);
    EXPECT_EQ(buttons(), Tags{kDress});
}

TEST_F(Outfits, OneThatIsOutOfReachOffersARecharge) {
    open(300);
    ASSERT_TRUE(play("tap \"锦绣\"\nwait 0.4\nshot outfit_locked.png"));
    EXPECT_EQ(buttons(), Tags{kCharge});
    const std::string own = figure(1005);
    hero().ModifySingleValue(SingleValue_VipLevel, 8, true);
    ASSERT_TRUE(play("wait 0.2"));
    EXPECT_EQ(buttons(), Tags{kDress}) << "he has recharged";
    EXPECT_EQ(figure(1005), own) << "the better outfit counts, but isn't his own strength";
}

using SmallEnglishOutfits = SmallEnglish<Outfits>;

TEST_F(SmallEnglishOutfits, CanBeRead) {
    open(200'000);
    ASSERT_TRUE(play("tap \"VIP8\"\nwait 0.4\nexpect " + quoted("穿 上") + "\nshot outfit_en.png"));
}

}  // namespace
