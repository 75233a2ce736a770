// The robbing of souls, which only its messages know: a round from its targets to its award.
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/contests/robsoul_layer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/netpkt/packets_arena.h"
#include "Classes/netpkt/requests/contests.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class RobSoul : public TownScreenTest {
protected:
    void open(int gold) {
        logIn([=](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = gold;
        });
        ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
        hud().closeAllUI();
        dialog = UIXMLMgr::createLayerWithXmlByPath<RobSoulLayer>(RobSoulLayer::kLayout, &hud());
        ASSERT_TRUE(dialog);
        dialog->setVisible(false);
        hud().pushFullscreenUI(dialog, CMainGameLayer::kNoArea);
        EXPECT_EQ(takeRequests(), Ids{kAskForRobSoulTargets.id});
        NetPacket_RobSoulFlushList round;
        round.seconds = 120;
        round.round = 3;
        for (int i = 0; i < 8; ++i)
            round.targets.push_back({"侠客" + numberText(i), 20 + i, 1 + i % 3, 1000 * i, 10 * i});
        dialog->Flush(round);
        EXPECT_EQ(takeToast(), "争夺魂能 第3轮开始");
        ASSERT_TRUE(play("wait 1"));
    }

    void fight(int soulWon, const char* target) {
        NetPacket_RobSoulAward fight;
        fight.soulWon = soulWon;
        fight.soul = 130;
        fight.percent = 13;
        fight.target = target;
        dialog->SetFight(fight);
    }

    RobSoulLayer* dialog = nullptr;
};

TEST_F(RobSoul, ATargetIsChosenAndRobbedOnceARound) {
    open(0);
    ASSERT_TRUE(play("tap \"侠客4\"\nwait 0.2\nshot robsoul.png\ntap \"掠夺\""));
    EXPECT_EQ(sent(kRobSoul)->value, 4);
    fight(30, "侠客4");
    dialog->SetFightFail(90'040, "Mei");
    NetPacket_RobSoulCircleAward award;
    award.copper = 250'000;
    dialog->SetAward(award);
    EXPECT_EQ(text(dialog, 103), "9");
    ASSERT_TRUE(play(R"(expect "你挑战侠客4,你胜利了,获得了30点魂能"
expect "Mei挑战了你,你失败了,损失了40点魂能"
expect "25万"
shot robsoul_log.png
tap "侠客4"
tap "掠夺")"));
    EXPECT_EQ(takeToast(), "本轮已战斗过");
    EXPECT_EQ(takeRequests(), Ids{kRobSoul.id});
}

TEST_F(RobSoul, GoldBuysAnotherFightOnceARound) {
    open(60);
    const auto buy = [&] {
        EXPECT_TRUE(play(R"(tap "再战一场")"));
        takeBox(MessageLayer::kButton1);
        return takeToast();
    };
    EXPECT_EQ(buy(), "可以掠夺,不用购买");
    fight(-1, "侠客4");
    EXPECT_EQ(buy(), "");
    EXPECT_EQ(takeRequests(), Ids{kBuyRobSoulFight.id});
    dialog->FlushFight(true, 1);
    EXPECT_TRUE(play("expect #206\"100\" 2")) << "the next costs more";
    EXPECT_EQ(buy(), "可以掠夺,不用购买");
    fight(-1, "侠客4");
    EXPECT_EQ(buy(), "每轮只能购买次数一次");
    dialog->Flush({});
    takeToast();
    fight(-1, "侠客4");
    EXPECT_EQ(buy(), "元宝数量不足");
}

}  // namespace
