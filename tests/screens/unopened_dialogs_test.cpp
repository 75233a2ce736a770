// The dialogs that nothing in the game opens yet.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/arena/versus_layer.h"
#include "Classes/UI/Dialog/battle/fight_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/missions/newbie_layer.h"
#include "Classes/UI/Dialog/shops/charge_input_layer.h"
#include "Classes/UI/Dialog/shops/coin_exchange_layer.h"
#include "Classes/UI/Dialog/shops/vip_unit_layer.h"
#include "Classes/att/vip_tables.h"
#include "Classes/netpkt/packets_boss.h"
#include "Classes/netpkt/requests/home.h"
#include "Classes/subject/shops/qx_subject_hometown.h"
#include "engine/scheduler.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

// Each test logs a hero in, puts one dialog on the HUD, drives it with play() scripts of taps,
// keys and waits, and then checks its texts, its positions or what it sent out. Dialogs come up
// through open() with a layout path, through openCentred() with a class name, or through a direct
// call. No server answers here, so a test plays that part itself by changing the subject or
// reporting a payment.
class UnopenedDialogs : public TownScreenTest {
protected:
    // Gives null when the layout yields no dialog, so callers assert on the result before using
    // it. The dialog is hidden before it is pushed as the centre UI.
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
    // The tap only sends the request; the count moves when the subject is told of it. The argument
    // is the number of exchanges used, not left: the dialog offered 2 at first, so 2 used leaves
    // none for today.
    hometown->SynchExchanges(2);
    EXPECT_EQ(text(dialog, 13601), "今日已不可再领取");
}

TEST_F(UnopenedDialogs, GoldIsBoughtForAnAmountOfHisOwn) {
    logInUndisturbed(30);
    const int before = hero().GetCurrency(Money_Gold);
    openCentred("ChargeInputLayer");
    const auto* dialog = find<ChargeInputLayer>();
    ASSERT_TRUE(dialog);
    // Joins the gold bought and the bonus on top, which is half as much again in each case below.
    const auto gold = [&] {
        return text(findControl(dialog, 25003), 1) + "+" + text(findControl(dialog, 25005), 1);
    };
    ASSERT_TRUE(play("wait 0.5\nshot amount.png"));
    EXPECT_EQ(gold(), "60+30") << "the first amount on the wheel";
    ASSERT_TRUE(play("tap WheelScroll\"30\"\nwait 1"));
    EXPECT_EQ(gold(), "300+150");
    // One yuan buys ten gold, so 123450 stands for 12345: the sixth digit typed is not counted,
    // and the player is told that the amount is too large.
    ASSERT_TRUE(play("tap #25001\nkey clear\ntype \"123456\"\nexpect \"你输入的金额太大啦！\" 1"));
    EXPECT_EQ(gold(), "123450+61725");
    // With the field emptied, confirming must bring the toast and no payment question.
    ASSERT_TRUE(play("key clear\ntap ChargeInputLayer#25006\nwait 4\ntap ChargeInputLayer#25008 2"));
    EXPECT_EQ(takeToast(), "请输入或在下方选择充值金额");
    ASSERT_TRUE(play(R"(tap #25001
                        type "20"
                        tap ChargeInputLayer#25006
                        wait 0.5
                        tap ChargeInputLayer#25008 2
                        expect "确定要充值20元人民币吗？" 2
                        wait 0.5
                        shot amount_asked.png
                        tap MessageLayer"确定" 2
                        gone ChargeInputLayer 2)"));
    // The amount goes to the Java side in whole yuan, as typed.
    EXPECT_EQ(takeJavaCalls(), "PaymentAuth(Lin, , 20, , , )\n");

    // The success report counts in hundredths of a yuan, so 2000 is the 20 yuan from above. The
    // first payment brings 200 gold and a bonus of 100, the second just 200.
    for (int payment = 1; payment <= 2; ++payment)
        app().PaymentSucceeded(payment == 1 ? "#1" : "#2", 2000);
    quieten();
    EXPECT_EQ(hero().GetCurrency(Money_Gold), before + 200 + 100 + 200) << "the first brings a bonus";
    openCentred("ChargeInputLayer");
    // After a payment the bonus line still shows when the dialog opens, and then has to go away.
    EXPECT_TRUE(play("expect \"首次充值加送\" 2\ngone \"首次充值加送\" 9\nshot amount_later.png"));
}

TEST_F(UnopenedDialogs, AVipLevelTellsAllThatItAllows) {
    logInUndisturbed(30);
    openCentred("CVIPUnitLayer");
    auto* dialog = find<CVIPUnitLayer>();
    ASSERT_TRUE(dialog);
    dialog->setInfo(0);
    const auto* lines = findControl<CommonGrid>(dialog, 4);
    // The count is kept before the level changes, because the same grid is filled again for level
    // 5.
    const int atFirst = lines->getUnitCount();
    dialog->setInfo(5);
    EXPECT_GT(lines->getUnitCount(), atFirst);
    ASSERT_TRUE(play("wait 0.5\nshot vip_level.png"));
    // Read from the tables, so that the expected text follows the data; the index must match the
    // level given to setInfo().
    const int purchases = vipTables().vipLevels[5].staminaPurchases;
    EXPECT_TRUE(
        play("expect \"每天可购买体力" + std::to_string(purchases) + "次\"\nkey back\ngone CVIPUnitLayer 2"));
}

TEST_F(UnopenedDialogs, TwoRivalsMeetAndTheLoserPales) {
    // Tags in the layout, running on from 1201 to 1204.
    enum { kHero = 1201, kRival, kVersus, kResult };
    logInUndisturbed(30);
    auto* rivals = getDialog<JJCEffectLayer>();
    ASSERT_TRUE(rivals);
    rivals->initRivalImage(2, false);
    const auto places = [&] {
        return std::pair(rivals->find(kHero)->getPosition(), rivals->find(kRival)->getPosition());
    };
    // The resting places have to be read before the dialog opens, since opening moves the
    // portraits away: the hero then starts at x 0 and is back home once the waits are over.
    const auto homes = places();
    openCentred("JJCEffectLayer");
    EXPECT_EQ(places().first.x, 0);
    EXPECT_TRUE(play("wait 1.2\nshot rivals_come.png\nwait 0.9\nshot rivals_meet.png\nwait 1"));
    EXPECT_EQ(places(), homes);
    EXPECT_EQ(shownOf(rivals, {kHero, kRival, kVersus, kResult}), Tags({kHero, kRival, kVersus}));

    const auto paleness = [&] {
        return dynamic_cast<engine::Sprite*>(NodeUtil::getBgImg(rivals->find(kHero)))->getColor();
    };
    for (const bool won : {true, false}) {
        rivals->won = won;
        // Hiding and showing again replays the scene, so the result is set before that. The result
        // mark lands on the winner's place, and the hero's portrait darkens to 150 only when he
        // has lost.
        rivals->setVisible(false);
        rivals->setVisible(true);
        EXPECT_TRUE(play(won ? "wait 2.5\nshot rival_beaten.png" : "wait 2.5\nshot rival_won.png"));
        EXPECT_EQ(rivals->find(kResult)->getPosition(), won ? homes.first : homes.second);
        EXPECT_EQ(paleness(), won ? engine::Rgb(255, 255, 255) : engine::Rgb(150, 150, 150));
    }
}

TEST_F(UnopenedDialogs, TheFightAgainstTheWorldsBossHasAResult) {
    logInUndisturbed(30);
    NetPacket_GlobalBoss_Award award;
    award.damage = 123456;
    // Here -1 leads to the text for a boss that was not killed.
    award.killed = -1;
    award.items = {{501, 2}};
    openGlobalBossResult(award);
    // Damage is shown in whole units of ten thousand: 123456 becomes 12, with the rest dropped.
    ASSERT_TRUE(play("expect \"未击杀\" 2\nexpect \"12万伤害\"\nwait 1\nshot boss_result.png"));
    ASSERT_TRUE(play("tap GlobalBossResult\"离开\" 2\ngone GlobalBossResult 2"));
}

TEST_F(UnopenedDialogs, AFightRunsAtOneOfTwoSpeeds) {
    logInUndisturbed(30);
    ASSERT_TRUE(UIXMLMgr::createLayerWithXmlByPath<FightLayer>("ui/config/ui_config_fight.xml", &hud()));
    // Creating the layer is enough to slow the scheduler to 0.9; the button then switches between
    // 2 and 0.9.
    EXPECT_FLOAT_EQ(engine::scheduler().getTimeScale(), 0.9f);
    ASSERT_TRUE(play("wait 0.5\nshot speed.png\ntap FightLayer\"加速\" 2"));
    EXPECT_FLOAT_EQ(engine::scheduler().getTimeScale(), 2);
    ASSERT_TRUE(play("wait 0.5\ntap FightLayer\"加速\" 2"));
    EXPECT_FLOAT_EQ(engine::scheduler().getTimeScale(), 0.9f);
    // The scheduler is shared, so its normal speed is put back for whatever runs next.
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
        // Packs both arguments into one number: flag 0 with page 2 gives 2, flag 1 with page 0
        // gives 100.
        asked.push_back(flag * 100 + page);
    };
    for (const int page : {0, 1}) {
        guide->setPage(*owner, page);
        ASSERT_TRUE(play("wait 0.5\ntap \"back\"\nwait 0.5\ntap 640,300\nwait 0.5"));
    }
    // On page 0 the back button asks for nothing and the tap elsewhere asks for 1; on page 1 they
    // ask for 0 and 2.
    EXPECT_EQ(asked, (std::vector{1, 0, 2})) << "there is no page before the first";
    guide->close();
    // Closing does not ask at once, so the test runs on until the fourth request arrives, this
    // time with flag 1.
    ASSERT_TRUE(playUntil([&] { return asked.size() == 4; }));
    EXPECT_EQ(asked.back(), 100);
    EXPECT_LT((guide->find(21001)->getPosition() - owner->find(222222)->getPosition()).x, 1);
}

using SmallEnglishUnopened = SmallEnglish<UnopenedDialogs>;

TEST_F(SmallEnglishUnopened, CanBeRead) {
    logInUndisturbed(30);
    openCentred("ChargeInputLayer");
    // The back key takes this dialog away before the next one is opened.
    EXPECT_TRUE(
        play("wait 0.5\nshot amount_en.png\nexpect " + quoted("首次充值加送") + "\nkey back\nwait 0.5"));
    openCentred("CVIPUnitLayer");
    find<CVIPUnitLayer>()->setInfo(12);
    EXPECT_TRUE(play("wait 0.5\nshot vip_level_en.png\nexpect " + quoted("VIP特权")));
}

}  // namespace
