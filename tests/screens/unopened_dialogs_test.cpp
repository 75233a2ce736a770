// The dialogs that nothing in the game opens yet.
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/fight_fail_layer.h"
#include "Classes/UI/Dialog/battle/fight_layer.h"
#include "Classes/UI/Dialog/shops/coin_exchange_layer.h"
#include "Classes/subject/qx_subject_hometown.h"
#include "engine/scheduler.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class UnopenedDialogs : public TownScreenTest {
protected:
    template <class Dialog>
    Dialog* open(const char* layout) {
        auto* dialog = UIXMLMgr::createLayerWithXmlByPath<Dialog>(layout, &hud());
        if (!dialog) return nullptr;
        dialog->setVisible(false);
        hud().pushCenterUI(dialog);
        return dialog;
    }
};

TEST_F(UnopenedDialogs, TheHometownSellsCopperAFewTimesADay) {
    logInUndisturbed(30);
    const auto hometown = stl::shared_ptr<QXYearnHometown>::make();
    hero().AddSubject(hometown);
    hero().ChgCurrency(Money_Gold, 1000);
    auto* dialog = open<CoinExchangeLayer>("ui/config/ui_config_coinexchange.xml");
    ASSERT_TRUE(dialog);
    ASSERT_TRUE(play("wait 1\nexpect \"还可领取 2 次\"\nshot hometown.png\ntap CoinExchangeLayer\"领取\" 2"));
    takeBox(1);
    EXPECT_EQ(takeRequests(), Ids{134});
    hometown->SynchExchanges(2);
    EXPECT_EQ(text(dialog, 13601), "今日已不可再领取");
}

TEST_F(UnopenedDialogs, AdviceAfterALostFightIsWhatTheHeroCanFollow) {
    logInUndisturbed(30);
    auto* dialog = open<FightFail>("ui/config/ui_config_fight_fail.xml");
    ASSERT_TRUE(dialog);
    EXPECT_EQ(findControl<CommonPageScroll>(dialog, 3)->getPageCount(), 3);
    ASSERT_TRUE(play("wait 1\nshot advice.png\ntap FightFail\">\" 2\nwait 1\nshot advice_next.png"));
    EXPECT_EQ(findControl<CommonPageScroll>(dialog, 3)->getChoosedPageIndex(), 1);
}

TEST_F(UnopenedDialogs, AFightRunsAtOneOfTwoSpeeds) {
    logInUndisturbed(30);
    ASSERT_TRUE(UIXMLMgr::createLayerWithXmlByPath<FightLayer>("ui/config/ui_config_fight.xml", &hud()));
    EXPECT_FLOAT_EQ(engine::scheduler().getTimeScale(), 0.9f);
    ASSERT_TRUE(play("wait 0.5\nshot speed.png\ntap FightLayer\"加速\" 2"));
    EXPECT_FLOAT_EQ(engine::scheduler().getTimeScale(), 2);
    ASSERT_TRUE(play("wait 0.5\ntap FightLayer\"加速\" 2"));
    EXPECT_FLOAT_EQ(engine::scheduler().getTimeScale(), 0.9f);
    engine::scheduler().setTimeScale(1);
}

}  // namespace
