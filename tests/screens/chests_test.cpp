// The chest that opens: what is thrown where, and when a tap closes it.
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Dialog/hero/chests_open_layer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/netpkt/packets_wallet.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class Chests : public TownScreenTest {
protected:
    static constexpr int kIcons = 7;

    void award(const std::vector<ItemCount>& items) {
        NetPacket_AwardItemsShowTip message;
        message.kind = 5;
        message.items = items;
        receive(message);
    }
    static const engine::Node* part(int tag) { return find<CChestsOpenLayer>()->find(tag); }
    static const ItemIconCtl* icon(int index) {
        return find<CChestsOpenLayer>()->find<ItemIconCtl>(310010 + index);
    }
    static bool hasLanded() { return part(20)->isVisible(); }
    // Where the items have come to rest beside the chest's middle.
    static std::vector<int> landed() {
        std::vector<int> places;
        for (int i = 0; i < kIcons; ++i) {
            if (icon(i)->isVisible())
                places.push_back(int(std::lround(icon(i)->getPosition().x - part(5)->getPosition().x)));
        }
        return places;
    }
};

TEST_F(Chests, ThrowOutAFanOfItems) {
    logInUndisturbed(20);
    const std::pair<int, std::vector<int>> fans[] = {{1, {0}},
                                                     {2, {-150, 150}},
                                                     {4, {-300, -150, 150, 300}},
                                                     {5, {-300, -150, 0, 150, 300}},
                                                     {9, {-450, -300, -150, 0, 150, 300, 450}}};
    // Each comes while the one before is still shown.
    for (const auto& [count, fan] : fans) {
        award(std::vector<ItemCount>(size_t(count), {402, 3}));
        EXPECT_TRUE(part(4)->isVisible() && !part(5)->isVisible()) << "the chest is closed again";
        EXPECT_TRUE(landed().empty());
        ASSERT_TRUE(playUntil(hasLanded));
        EXPECT_EQ(landed(), fan);
    }
    EXPECT_TRUE(play("shot chest_full.png"));
}

TEST_F(Chests, ATapClosesItOnceSomethingHasLanded) {
    logInUndisturbed(20);
    award({});
    EXPECT_FALSE(find<CChestsOpenLayer>()) << "nothing in it, nothing to see";
    award({{402, 1}, {301, 2}, {99999, 5}});
    ASSERT_TRUE(play("wait 0.5\ntap 640,360\nwait 0.5"));
    ASSERT_TRUE(find<CChestsOpenLayer>()) << "it still shakes";
    ASSERT_TRUE(playUntil(hasLanded));
    const auto label = [](int index) { return text(icon(index), 10) + "|" + text(icon(index), 1); };
    EXPECT_EQ(label(0) + " " + label(1) + " " + label(2), "苦荞热茶| 一级赤焰石|2 |5");
    EXPECT_TRUE(play("wait 0.4\ntap 640,360\ngone CChestsOpenLayer 3"));
}

TEST_F(Chests, TheMoneyInThemIsToldOnceTheyAreClosed) {
    logInUndisturbed(20);
    app().mainScene->m_pMainFuncLayer->addValueCtlData(ValueIcon_Copper, 500);
    award({{402, 1}});
    ASSERT_TRUE(playUntil(hasLanded));
    EXPECT_TRUE(
        play("gone \"铜币+500\"\nwait 0.4\ntap 640,360\ngone CChestsOpenLayer 3\nexpect \"铜币+500\" 3"));
}

TEST_F(Chests, AreToldInWordsWhereAListOfAwardsWouldHideThem) {
    logInUndisturbed(20);
    app().mainScene->m_pMainFuncLayer->awardItem("", {{401, 1}, {402, 1}, {301, 1}, {601, 1}});
    ASSERT_TRUE(play("wait 0.5"));
    award({{301, 2}});
    EXPECT_FALSE(find<CChestsOpenLayer>());
    ASSERT_TRUE(play("expect \"获得 一级赤焰石*2\" 1\nkey back"));
    award({{301, 2}});
    EXPECT_TRUE(find<CChestsOpenLayer>()) << "the list is on its way out";
}

}  // namespace
