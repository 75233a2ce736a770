// The dialogs that nothing in the game opens yet.
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/fight_layer.h"
#include "Classes/UI/Dialog/missions/newbie_layer.h"
#include "Classes/UI/Dialog/shops/coin_exchange_layer.h"
#include "Classes/subject/shops/qx_subject_hometown.h"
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
    EXPECT_EQ(takeRequests(), Ids{kYearnHometown.id});
    hometown->SynchExchanges(2);
    EXPECT_EQ(text(dialog, 13601), "今日已不可再领取");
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

TEST_F(UnopenedDialogs, AGuideIsLeafedThroughAndFliesToItsButton) {
    logInUndisturbed(30);
    writeContent("guide.xml", R"(<page csize="0,0,1,1" touch="=child;click">
        <child ctype="lbbtn" csize="200,60,0,0" position="1,1,0,0,0,0" str="back" callback="prepage"/>
        <child ctype="sprite" t="21001" tfile="ui/icon/book.png" position="5,5,0,0,0,0"/></page>)");
    writeContent(
        "owner.xml",
        R"(<page csize="0,0,1,1"><child ctype="node" t="222222" position="9,9,-50,-50,0,0"/></page>)");
    auto* owner = UIXMLMgr::createLayerWithXmlByPath<CommonLayer>("owner.xml", &hud());
    auto* guide = open<CNewbieLayer>("guide.xml");
    ASSERT_TRUE(guide && owner);
    std::vector<int> asked;
    guide->pageAsked += [&](engine::Node* of, int flag, int page) {
        EXPECT_EQ(of, owner);
        asked.push_back(flag * 100 + page);
    };
    for (const int page : {0, 1}) {
        guide->setPage(*owner, page);
        ASSERT_TRUE(play("wait 0.5\ntap \"back\"\nwait 0.5\ntap 640,300\nwait 0.5"));
    }
    EXPECT_EQ(asked, (std::vector{1, 0, 2})) << "there is no page before the first";
    guide->close();
    ASSERT_TRUE(playUntil([&] { return asked.size() == 4; }));
    EXPECT_EQ(asked.back(), 100);
    EXPECT_LT((guide->find(21001)->getPosition() - owner->find(222222)->getPosition()).x, 1);
}

}  // namespace
