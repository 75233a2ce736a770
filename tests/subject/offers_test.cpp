// The store, gifts, lotteries and timed activities: against the local server where it plays them, else with
// pushed messages and the requests that it received.
#include <algorithm>
#include <climits>

#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/device_clock.h"
#include "Classes/common/hud_screens.h"
#include "Classes/handlers/save_data.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_guild.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/shops.h"
#include "Classes/subject/activities/qx_subject_active.h"
#include "Classes/subject/activities/qx_subject_fixtimeactivity.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/activities/qx_subject_login_reward.h"
#include "Classes/subject/activities/qx_subject_online_award.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/activities/qx_subject_thief_hunt.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/shops/qx_subject_exchangecoin.h"
#include "Classes/subject/shops/qx_subject_monthly_card.h"
#include "Classes/subject/shops/qx_subject_store.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_chat.h"
#include "tests/game/witness.h"
#include "tests/screens/dialog_table_keeper.h"
#include "tests/unit/goods_test.h"

using namespace Tarnhold;

namespace {

constexpr char kButtonsOn[] = "(28 1)(39 1)", kButtonsOff[] = "(28 0)(39 0)";

// "name=value" for each attribute, and each child in brackets.
std::string describe(const XmlNode& node) {
    std::string text;
    for (int i = 0; i < node.attribCount(); ++i)
        text += std::string(i ? " " : "") + node.attribName(i).c_str() + "=" + node.attribValue(i).c_str();
    for (const auto& child : node.children())
        text += std::string("[") + child->name.c_str() + " " + describe(*child) + "]";
    return text;
}

std::string saved(QXSubject& subject) {
    XmlNode node;
    subject.SerializeXml(node, 0, 0);
    return describe(node);
}

class OffersTest : public HeroWithGoodsTest {
protected:
    // The frames of the requests since the last time.
    std::vector<Bytes> requests() {
        quieten();
        std::vector<Bytes> all = server.received();
        std::erase_if(all, [](const Bytes& one) { return isRoutine(Iocp::NetHeader::of(one.data()).id); });
        takeRequests();
        return all;
    }
    static std::vector<Bytes> frames(const auto&... packets) { return {packets.frame()...}; }
    static int& gold() { return hero().stored(Money_Gold); }
};

// ---- The store

// Without its dialog, which has it fetched anew whenever it opens.
TEST_F(OffersTest, TheStoreIsFetchedOnlyWhenItHasChanged) {
    logInWith({});
    const DialogTableKeeper keeper;
    std::ranges::find(dialogTable(), "StoreLayer", &DialogKind::className)->factory = {};
    QXStore& store = *app().store;
    int synced = 0;
    const auto listening = store.dataSyncedEvent.subscribe([&](QXStoreGoodsData&) { ++synced; });
    store.RequestStoreVersion();
    EXPECT_EQ(takeRequests(), (Ids{kAskForStoreVersion.id, kAskForStore.id}));
    EXPECT_EQ(synced, 1);
    ASSERT_EQ(store.get_Data().pages.size(), 4u);
    EXPECT_EQ(store.get_Data().pages[2].visiblePlayerLevel, 9u);
    EXPECT_EQ(store.GetGoodsInfo(7)->pageID, 1u);
    EXPECT_EQ(store.GetGoodsInfo(99), nullptr);
    EXPECT_TRUE(store.IsValidDeal(&hero(), 7));
    EXPECT_FALSE(store.IsValidDeal(&hero(), 9));  // for VIPs

    store.RequestStoreVersion();
    EXPECT_EQ(takeRequests(), Ids{kAskForStoreVersion.id});
    store.ReSetStoreVersion();
    store.RequestStoreVersion();
    EXPECT_EQ(takeRequests(), (Ids{kAskForStoreVersion.id, kAskForStore.id}));

    // Pages, goods, the two stamps; and whether the store of 1, 1, 5, 5 is then out of date.
    for (const auto [pages, goods, stamp1, stamp2, stale] : std::vector<std::array<unsigned, 5>>{
             {1, 1, 5, 4, 0}, {1, 1, 6, 5, 1}, {1, 1, 5, UINT_MAX, 1}, {1, 2, 0, 0, 1}, {2, 2, 0, 0, 1}}) {
        NetPacket_StoreAll all;
        all.stamp1 = all.stamp2 = 5;
        receive(all);
        EXPECT_EQ(store.GetGoodsInfo(7), nullptr);
        store.OnSyncStoreVersion(pages, goods, stamp1, stamp2);
        EXPECT_EQ(takeRequests(), stale ? Ids{kAskForStore.id} : Ids{}) << stamp1 << " " << stamp2;
    }
}

TEST_F(OffersTest, BoughtGoodsArriveAndTheGoldIsPaid) {
    logInWith({});
    Witness answers(app().store->buyCompleteEvent);
    app().store->RequestBuyGoods(1, 4);  // five a day
    app().store->RequestBuyGoods(1, 2);
    app().store->RequestBuyGoods(3, 5);
    app().store->RequestBuyGoods(9, 1);
    app().store->RequestBuyGoods(99, 1);
    ASSERT_TRUE(settle());
    NetPacket_StoreBuy fourTeas;  // their number stands where either kind of server looks for it
    fourTeas.goodsId = 1;
    fourTeas.countOrResult = fourTeas.unused = 4;
    EXPECT_EQ(std::ranges::count(server.received(), fourTeas.frame()), 1);
    expectSameNumbers();
    EXPECT_EQ(answers.take(), "(1 4 4 1)(1 4 4 7)(3 0 0 2)(9 0 0 4)(99 0 0 8)");
    EXPECT_EQ(hero().Wallet_NumOfItem(kTea), 4);
    EXPECT_EQ(serverHero().wallets.count(kTea), 4);
    EXPECT_EQ(gold(), 960);

    change([](ServerHero& hero) { --hero.day; });
    app().store->RequestBuyGoods(1, 2);
    quieten();
    EXPECT_EQ(answers.take(), "(1 2 6 1)");
}

TEST_F(OffersTest, AVipBagIsBoughtOnce) {
    logInWith({}, [](ServerHero& hero) { hero.stored(SingleValue_VipLevel) = 1; });
    Witness answers(app().vipStore->event);
    for (const unsigned level : {1, 1, 2}) {
        app().vipStore->RequestBuyGoods(level);
        quieten();
    }
    EXPECT_EQ(answers.take(), "(1 1)(1 8)(2 3)");
    for (int login = 0; login < 2; ++login) {
        EXPECT_EQ(hero().vipStoreSubject->GetBuyTime(1), 0u);
        EXPECT_EQ(hero().vipStoreSubject->GetBuyTime(2), 13u);
        EXPECT_EQ(gold(), 1000 - 48);
        logOut();
        logIn();
    }
}

TEST_F(OffersTest, TheStoreReadsItsFiles) {
    QXStore store;
    XmlParse pages, goods;
    ASSERT_TRUE(
        pages.Parse("<r version='0x10'><!-- x --><tab index='2' title='Gems' visibleVipLevel='010'/></r>"));
    ASSERT_TRUE(goods.Parse(
        "<r version='3'><a goodsID='1' price='5' gameItemGUID='00000006-0000-0000-0000-000000000402'/>"
        "<b goodsID='1' price='9'/><c goodsID='2' gameItemID='7' isHot='TRUE'/></r>"));
    store.SerializeStorePage(pages);
    store.SerializeStoreGoods(goods);
    EXPECT_EQ(store.GetStorePageVersion(), 16u);
    EXPECT_EQ(store.GetStoreGoodsVersion(), 3u);
    ASSERT_EQ(store.get_Data().pages.size(), 1u);
    EXPECT_EQ(store.get_Data().pages[0].visibleVipLevel, 8u);
    EXPECT_EQ(store.GetGoodsInfo(1)->price, 5u);
    EXPECT_EQ(store.GetGoodsInfo(1)->gameItemID, 402u);
    EXPECT_EQ(store.GetGoodsInfo(2)->gameItemID, 0u);
    EXPECT_TRUE(store.GetGoodsInfo(2)->isHot);
}

TEST_F(OffersTest, CopperIsExchangedOnceOrWhileThePriceHolds) {
    logInWith({});  // three a day, for 5, 10 and 10
    QXExchangeCoinSubject& exchange = *hero().exchangeCoinSubject;
    Witness dialog(screens<ExchangeCoinScreens>().exchanged);
    EXPECT_TRUE(exchange.ExchangeCoin(false));
    EXPECT_EQ(requests(), frames(kExchangeCoin(0)));
    gold() = 19;
    EXPECT_EQ(outcome(exchange.ExchangeCoin(true)), "元宝不足，请充值");
    gold() = 20;
    EXPECT_TRUE(exchange.ExchangeCoin(true));
    EXPECT_EQ(requests(), frames(kExchangeCoin(1)));
    EXPECT_EQ(dialog.take(), "(1)(3)");
    expectSameNumbers();
    EXPECT_EQ(gold(), 975);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 1'260'000);
    takeToast();
    EXPECT_EQ(outcome(exchange.ExchangeCoin(false)), "今日次数用尽，提升VIP等级会有更多兑换次数");

    // The VIP level, the exchanges done, and what all at the present price cost.
    for (const auto [vip, done, cost] : std::vector<std::array<int, 3>>{
             {0, 0, 5}, {0, 2, 10}, {1, 3, 40}, {2, 3, 60}, {99, 25, 160}, {0, INT_MIN, 5}}) {
        hero().stored(SingleValue_VipLevel) = unsigned(vip);
        exchange.exchangesToday = done;
        gold() = cost - 1;
        EXPECT_FALSE(exchange.ExchangeCoin(true)) << vip << " " << done;
        gold() = cost;
        EXPECT_TRUE(exchange.ExchangeCoin(true)) << vip << " " << done;
        quieten();
    }
}

// ---- The hero's gifts

TEST_F(OffersTest, ALevelGiftIsOpenedOnce) {
    logInWith({}, [](ServerHero& hero) { hero.level = 9; });
    EXPECT_TRUE(hero().gifts->IsAwardLevel());
    EXPECT_TRUE(hero().gifts->AwardLevelGift(0));
    EXPECT_EQ(requests(), frames(kTakeLevelGift(0)));
    expectSameNumbers();
    EXPECT_EQ(hero().Wallet_NumOfItem(kHelmet), 1);
    EXPECT_FALSE(hero().gifts->IsAwardLevel());
    takeToast();
    EXPECT_EQ(outcome(hero().gifts->AwardLevelGift(0)), "你已经领过这个等级的奖励了");
    EXPECT_EQ(outcome(hero().gifts->AwardLevelGift(7)), "no");
    fillUp(Backpack);
    EXPECT_FALSE(hero().gifts->AwardLevelGift(1));
    EXPECT_EQ(requests(), frames());
}

TEST_F(OffersTest, GiftsForDaysOfPlayWaitUntilTheyAreTaken) {
    logInWith({}, [](ServerHero& hero) {
        hero.name = "L <i/n";
        hero.stored(SingleValue_LoginDays) = 2;
        hero.stored(SingleValueUint64_TotalLoginAward) = 1;
    });
    EXPECT_EQ(outcome(hero().gifts->AwardTotalLoginGift(0)), "你已经领过这个奖励了");
    EXPECT_EQ(outcome(hero().gifts->AwardTotalLoginGift(2)), "no");
    EXPECT_EQ(outcome(hero().gifts->AwardTotalLoginGift(1)), "yes");
    EXPECT_EQ(requests(), frames(kTakeTotalLoginGift(1), kLogAction(17, 1, 0)));
    EXPECT_EQ(std::exchange(hero().stored(SingleValueUint64_TotalLoginAward), 2), 3u);
    fillUp(Backpack);
    EXPECT_EQ(outcome(hero().gifts->AwardTotalLoginGift(0)), "你的背包空间不足");

    EXPECT_FALSE(hero().gifts->TestAwardGet());
    EXPECT_EQ(app().profileDoc.FindAttribValue("AwardGetL_x20__x3C_i_x2F_n"), "1");
    EXPECT_TRUE(hero().gifts->TestAwardGet());
    hero().stored(SingleValueUint64_TotalLoginAward) = 3;
    EXPECT_FALSE(hero().gifts->TestAwardGet());
    EXPECT_EQ(requests(), frames(NetPacket_LandRewardServer(1, NetPacket_LandRewardServer::showAward)));
}

TEST_F(OffersTest, CodesAchievementsAndRanks) {
    logInWith({});
    EXPECT_FALSE(hero().gifts->SubmitRedeemCode(""));
    EXPECT_TRUE(hero().gifts->SubmitRedeemCode("QM-1"));
    EXPECT_EQ(sent(kRedeemCode).value().text, "QM-1");
    hero().gifts->AwardAchievementGift(4, 2);
    const auto gift = sent(kTakeAchievementGift).value();
    EXPECT_EQ(std::tuple(gift.type, gift.step, gift.result), std::tuple(4u, 2u, -1));
    takeToast();
    EXPECT_EQ(outcome(hero().gifts->TestAwardTopListGift({})), "错误的奖品数据");
    EXPECT_EQ(outcome(hero().gifts->TestAwardTopListGift(hero().guid)), "未找到物品数据");
    EXPECT_EQ(outcome(hero().gifts->TestAwardTopListGift(ItemRef(kTea).record->Guid)), "yes");
}

TEST_F(OffersTest, ReturnsAndTreasureSetsFollowTheirTables) {
    for (const auto [amount, threshold, gold] :
         std::vector<std::array<int, 3>>{{50, 0, 15}, {300, 300, 30}, {4999, 1000, 120}, {9000, 5000, 750}}) {
        ChargeReturnAtt row{-1, -1};
        _ChargeReturnGold(unsigned(amount), row);
        EXPECT_EQ(std::pair(row.threshold, row.returnedGold), std::pair(threshold, gold));
    }
    for (const auto [level, setLevel] :
         std::vector<std::array<unsigned, 2>>{{5, 0}, {10, 10}, {29, 20}, {30, 0}}) {
        const TreasureItemSetAttribute* set = HeroGifts::getTreasureItemSet(level);
        EXPECT_EQ(set ? set->level : 0, setLevel) << level;
    }

    const auto hero = QXHeroUnit::make();
    const auto midnight = [] { return beginOfDay(serverDay()); };
    hero->monthGetPayTime = midnight() - 1;
    EXPECT_TRUE(hero->gifts->IsGetChargeRtDay());
    hero->monthGetPayTime = midnight();
    EXPECT_TRUE(!hero->gifts->IsGetChargeRtDay() || midnight() != hero->monthGetPayTime);
}

TEST_F(OffersTest, NewcomersClimbTheLadderAndBuyEachOfferOnce) {
    logInWith({});
    Witness returned(screens<NewbieScreens>().chargeReturned), bought(screens<NewbieScreens>().goodsBought);
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_ReturnCharge(1)), "需要先完成前一档的反馈");
    receive(NetPacket_IntInt(331, 1, 70));
    EXPECT_EQ(returned.take(), "(70)");
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_ReturnCharge(1)), "yes");
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_ReturnCharge(3)), "no");
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_BuyGoods(3)), "yes");
    EXPECT_EQ(requests(), frames(kReturnCharge(1), kBuyNewbieGoods(3)));

    receive(NetPacket_Int(332, INT_MIN | 8));
    EXPECT_EQ(bought.take(), "()");
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_BuyGoods(3)), "已经购买过该商品了");
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_BuyGoods(40)), "已经购买过该商品了");
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_BuyGoods(9)), "no");
    gold() = 187;
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_ReturnCharge(1)), "元宝不足");
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_BuyGoods(4)), "元宝不足");
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_TestBuyGoods(4, false)), "yes");
    fillUp(ItemRef(kEgg).record->wallet);
    EXPECT_EQ(outcome(hero().gifts->NewbieActivity_TestBuyGoods(4, false)), "您的背包已满");
    EXPECT_EQ(requests(), frames());

    Witness clocks(screens<NewbieScreens>().timeChanged);
    receive(NetPacket_Int(333, 7200));
    EXPECT_EQ(hero().newbieSecondsLeft, 7200u);
    EXPECT_EQ(clocks.take(), "()");
}

// ---- For coming, staying and being active

TEST_F(OffersTest, OneCardADayAndTheSeriesOnce) {
    logInWith({}, [](ServerHero& hero) { hero.offers.seriesDays = 1; });  // so this is the second
    auto reward = [] { return hero().loginRewardSubject; };
    bool opened = false;
    const auto opens = screens<HudScreens>().openLandReward.subscribe([&] { opened = true; });
    const engine::Held<CMainGameLayer> hud(engine::make<CMainGameLayer>());
    app().mainLayer = hud.get();
    hero().gifts->ShowLandReward();
    EXPECT_TRUE(opened);
    reward()->GetDayReward(3);
    reward()->GetSeriesReward(7);
    reward()->GetDayReward(1);
    EXPECT_EQ(requests(), frames(NetPacket_LandRewardServer(1, NetPacket_LandRewardServer::daily)));
    expectSameNumbers();
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 1'040'000);
    reward()->GetDayReward(0);
    EXPECT_TRUE(reward()->IsOpenLandLayer());
    reward()->GetSeriesReward(2);
    EXPECT_EQ(requests(), frames(NetPacket_LandRewardServer(2, NetPacket_LandRewardServer::series)));
    EXPECT_EQ(hero().Wallet_NumOfItem(kTea), 2);

    logOut();
    logIn();
    EXPECT_EQ(reward()->chosenCard, 1u);
    EXPECT_FALSE(reward()->OpenLandLayer());
    reward()->GetSeriesReward(2);
    EXPECT_EQ(takeToast(), "你已经领取此物品");
    receive(NetPacket_Int(322, 0));
    EXPECT_EQ(requests(), frames(NetPacket_LandRewardServer(0, NetPacket_LandRewardServer::showAward)));
    reward()->OnNextDayUpdateSubject();
    EXPECT_EQ(requests(), frames(NetPacket_LandRewardServer(1, NetPacket_LandRewardServer::showAward)));
    EXPECT_EQ(saved(*reward()), "RewardNum=1 flg=1 AccumulateDay=3 DaynIndex=100 m_bShowAward=True");

    EXPECT_TRUE(reward()->AddGoodToWallet(ItemRef(kTea).record->Guid, 3));
    EXPECT_EQ(hero().Wallet_NumOfItem(kTea), 5);
    EXPECT_TRUE(reward()->AddGoodToWallet(ItemRef(kAxe).record->Guid, 2));  // these don't stack
    EXPECT_EQ(hero().Wallet_NumOfItem(kAxe), 2);
    EXPECT_NE(wallet(Backpack)[1], wallet(Backpack)[2]);
}

TEST_F(OffersTest, ASevenDayGiftIsForItsOwnDay) {
    logInWith({});
    QXLoginSevenDay& week = *hero().loginSevenSubject;
    Witness dialog(screens<LoginGiftScreens>().sevenDaysChanged),
        over(screens<LoginGiftScreens>().sevenDaysOver);
    const auto push = [&](uint32_t operation, uint32_t value) {
        NetPacket_LoginSevenDay news;
        news.operation = operation;
        news.value = value;
        receive(news);
    };
    push(0, 2);
    push(2, 0x101);
    EXPECT_EQ(outcome(week.getReward(0)), "你已经领取过奖励");
    EXPECT_EQ(outcome(week.getReward(1)), "此奖励已经过期");
    EXPECT_EQ(outcome(week.getReward(8)), "此奖励还不到时候领取");
    EXPECT_EQ(outcome(week.getReward(2)), "yes");
    NetPacket_LoginSevenDay gift;
    gift.operation = gift.takeGift, gift.value = 2;
    EXPECT_EQ(requests(), frames(gift, kLogAction(13, 0, 0)));
    fillUp(Backpack);
    EXPECT_EQ(outcome(week.getReward(2)), "背包空间不足");
    push(2, 5);
    push(0, 6);
    EXPECT_EQ(over.take(), "");
    push(0, 7);
    EXPECT_EQ(over.take(), "()");
    EXPECT_EQ(dialog.take(), "(1)(1)(0)(1)(0)");
}

TEST_F(OffersTest, TheOnlineAwardFollowsTheServer) {
    logInWith({});
    const auto awards = leadSubject<QXOnlineAwardSubject>();
    std::vector<int> countdowns;
    const auto listening =
        awards->event.subscribe([&](QXOnlineAwardSubject* s) { countdowns.push_back(s->countdown); });
    receive(NetPacket_IntIntInt64(371, (1ll << 32) + 300, 1, 1000));
    hero().totalOnline = 1040;
    hero().lastOnline = secondsNow() - 60;
    EXPECT_NEAR(awards->get_NextAwardCountdown(), 300 - 40 - 60, 20);
    receive(NetPacket_Int(373, 12));
    EXPECT_TRUE(app().mainLayer->findDialog("CItemSetlistLayer")->isVisible()) << "what he will get";
    receive(NetPacket_IntInt(372, 0, 4));
    receive(NetPacket_Int(373, 5));
    EXPECT_EQ(takeToast(), "");
    EXPECT_EQ(awards->get_NextAwardCountdown(), INT_MAX);
    EXPECT_EQ(countdowns, (std::vector{300, 12, 0, 5}));
    awards->NextOnlineAward();
    awards->SynchInfo();
    EXPECT_EQ(takeRequests(), (Ids{kTakeOnlineAward.id, kAskForOnlineAward.id}));
}

TEST_F(OffersTest, ActivenessLightsItsButtonWhileABoxWaits) {
    logInWith({});
    QXActiteSubject& activeness = *hero().activeSubject;
    Witness glow(screens<MainButtonScreens>().glow), dialog(screens<LoginGiftScreens>().activenessChanged);
    const auto push = [&](uint32_t operation, uint32_t kind, uint32_t value) {
        NetPacket_Active news;
        news.operation = operation;
        news.type = kind;
        news.value = value;
        receive(news);
    };
    QXActiteSubject untold;
    untold.Initialize(&hero(), 0, nullptr);
    load(activeness, "<s/>");
    for (const auto* one : {&untold, &activeness})
        EXPECT_EQ(one->get_Tasks().size(), activityTables().activeTasks.size())
            << "the server may have nothing to tell of them yet";
    load(activeness, "<s><active ntype='2' curnum='1'/></s>");
    EXPECT_EQ(activeness.get_Tasks().size(), untold.get_Tasks().size()) << "or only of one";
    push(2, 0, 0);
    push(0, 0, 10);
    push(0, 1, 9);
    push(0, 99, 50);
    EXPECT_EQ(glow.take(), "(37 0)");
    EXPECT_EQ(activeness.get_Tasks().front().kind, 2u);
    EXPECT_EQ(activeness.get_Tasks().back().kind, 0u);
    push(0, 2, 1);
    EXPECT_EQ(glow.take(), "(37 1)");
    activeness.GetGoods(3);
    NetPacket_Active chest;
    chest.operation = chest.goods, chest.value = 3;
    EXPECT_EQ(requests(), frames(chest));
    push(1, 0, 257);
    EXPECT_FALSE(activeness.IsComplete(8));
    push(0, 2, 30);
    EXPECT_EQ(glow.take(), "(37 0)");
    push(0, 2, 31);
    EXPECT_EQ(glow.take(), "(37 1)");
    push(1, 0, 3);
    EXPECT_EQ(glow.take(), "(37 0)");
    push(0, 2, 61);
    push(2, 0, 0);
    EXPECT_EQ(glow.take(), "(37 1)(37 0)") << "at midnight it is gone";
    EXPECT_EQ(dialog.take(), "(0)(1)(1)(0)");
}

TEST_F(OffersTest, TheMonthlyCardPaysOnceADay) {
    logInWith({});
    const auto card = leadSubject<QXMonthlyCardSubject>();
    std::vector<int> changes;
    const auto listening =
        card->event.subscribe([&](QXMonthlyCardSubject*, int change) { changes.push_back(change); });
    EXPECT_EQ(outcome(card->GetDayGold()), "no");
    EXPECT_EQ(outcome(card->TestGetDayGold(true)), "你还没有购买月卡");
    receive(NetPacket_Int(338, 6));
    EXPECT_FALSE(card->CanAddCard());
    EXPECT_TRUE(card->GetDayGold());
    receive(NetPacket_IntInt(336, 5, 1));
    EXPECT_TRUE(card->CanAddCard());
    EXPECT_EQ(outcome(card->TestGetDayGold(true)), "今天已经领取过了，明天再来吧");
    EXPECT_FALSE(card->GetDayGold());
    receive(NetPacket_IntInt(337, 5, 0));
    EXPECT_TRUE(card->GetDayGold());
    EXPECT_EQ(takeRequests(), (Ids{kTakeMonthlyGold.id, kTakeMonthlyGold.id}));
    EXPECT_EQ(changes, (std::vector{1, 2, 0}));
}

// ---- Lotteries

TEST_F(OffersTest, TheWheelIsFreeUntilItsSpinsOrItsCooldownSayOtherwise) {
    logInWith({});
    QXLotteryDrawSubject& wheel = *hero().lotteryDrawSubject;
    Witness glow(screens<MainButtonScreens>().glow), drawn(screens<LotteryScreens>().normal.drawn);
    hero().stored(Money_Copper) = 19'999;
    wheel.isOpen = false;
    EXPECT_EQ(outcome(wheel.Shoot(0)), "no");
    EXPECT_EQ(outcome(hero().shootSunSubject->Shoot(0)), "no");
    receive(NetPacket_Int(356, 1));
    EXPECT_EQ(takeToast(), "大转盘活动开启");
    EXPECT_EQ(glow.take(), "(25 1)");
    const auto town = std::exchange(app().mainLayer, nullptr);
    receive(NetPacket_Int(356, 1));
    EXPECT_EQ(takeToast(), "") << "a login brings the news before the town";
    EXPECT_EQ(glow.take(), "(25 1)");
    app().mainLayer = town;
    EXPECT_EQ(outcome(wheel.Shoot(0)), "yes");
    EXPECT_EQ(outcome(wheel.TestShoot(1, false)), "铜币不足");
    EXPECT_EQ(outcome(wheel.Shoot(2)), "no");
    EXPECT_EQ(requests(), frames(kSpinWheel(0), kLogAction(14, 0, 0)));
    EXPECT_EQ(drawn.take(), "()");

    for (const auto [spins, cooldown, free] :
         std::vector<std::array<int, 3>>{{4, 60, 0}, {4, -1, 1}, {0, 0, 0}}) {
        receive(NetPacket_IntIntInt(352, spins, 1, cooldown));
        EXPECT_EQ(drawn.take(), "()");
        EXPECT_EQ(outcome(wheel.TestShoot(0, true)), free ? "yes" : "铜币不足");
    }
    // A cooldown runs out by the clock, wherever it came from.
    for (const auto& start :
         std::vector<std::function<void()>>{[&] { load(wheel, "<s Free='2' CD='600'/>"); },
                                            [&] { receive(NetPacket_IntIntInt(352, 2, 1, 600)); },
                                            [&] {
                                                NetPacket_LotteryDrawInfo news;
                                                news.freeDraws = 2, news.cooldownSeconds = 600;
                                                receive(news);
                                            }}) {
        start();
        EXPECT_EQ(outcome(wheel.TestShoot(0, true)), "铜币不足");
        wheel.cooldown -= 600;
        EXPECT_EQ(outcome(wheel.TestShoot(0, true)), "yes");
    }

    NetPacket_LotteryDrawInfo info;
    info.freeDraws = 1, info.cooldownSeconds = UINT_MAX, info.drawsToday = 3;
    receive(info);
    EXPECT_EQ(outcome(wheel.TestShoot(0, true)), "铜币不足");
    EXPECT_EQ(std::pair(wheel.freeSpins, wheel.spinsToday), std::pair(1u, 3u));
    wheel.OnNextDayUpdateSubject();
    EXPECT_EQ(saved(wheel), "Free=5");
}

TEST_F(OffersTest, ShotsBringPointsForGiftsAndItems) {
    logInWith({});
    QXShootSunSubject& lottery = *hero().shootSunSubject;
    hero().lotteryDrawSubject->isOpen = true;
    gold() = 269;
    EXPECT_EQ(outcome(lottery.Shoot(1)), "元宝不足");
    EXPECT_EQ(outcome(lottery.TestShoot(1, false)), "yes");
    EXPECT_EQ(outcome(lottery.Shoot(0)), "yes");
    EXPECT_EQ(requests(), frames(kShootSun(0), kLogAction(14, 2, 0)));

    receive(NetPacket_IntInt(345, 4, 10));
    EXPECT_EQ(outcome(lottery.AwardGift(1)), "还未达到领取奖品的要求");
    EXPECT_EQ(outcome(lottery.AwardGift(3)), "no");
    EXPECT_EQ(outcome(lottery.AwardGift(UINT_MAX)), "no");
    EXPECT_EQ(outcome(lottery.AwardGift(0)), "yes");
    EXPECT_EQ(outcome(lottery.RedeemItem(3)), "积分不足！");
    EXPECT_EQ(outcome(lottery.RedeemItem(70)), "物品错误！");
    EXPECT_EQ(outcome(lottery.RedeemItem(2)), "yes");
    EXPECT_EQ(requests(), frames(kTakePointsGift(0), kRedeemPoints(2), kLogAction(14, 4, 2)));
    fillUp(Backpack);
    EXPECT_EQ(outcome(lottery.AwardGift(0)), "背包放不下了");

    receive(NetPacket_Int(346, INT_MIN));
    receive(NetPacket_IntInt(351, 4, 7));
    EXPECT_EQ(outcome(lottery.AwardGift(40)), "已经领过这个奖品了");
    EXPECT_EQ(outcome(lottery.RedeemItem(2)), "已经领过这个奖品了");
    EXPECT_EQ(saved(lottery), "Free=4 Shoots=7 FirstDrawLottery=1 Award=-2147483648 redeemItem=4");

    Witness page(screens<LotteryScreens>().luxury.infoCame);
    NetPacket_ShootSunInfo info;
    info.freeShots = 1, info.secondsLeft = 2, info.points = 3, info.giftsTaken = 5,
    info.secondsToNextStart = -6;
    receive(info);
    EXPECT_EQ(page.take(), "()");
    EXPECT_EQ(saved(lottery), "Free=1 Shoots=3 FirstDrawLottery=1 Award=5 redeemItem=4 NextStartTime=-6");
    EXPECT_EQ(lottery.secondsLeft, 2u);
}

// ---- Timed activities

TEST_F(OffersTest, EntriesOfAnActivityAreCountedAndBought) {
    logInWith({}, [](ServerHero& hero) { hero.level = 12; });
    QXGameActivity& activities = *hero().activitySubject;
    constexpr int kTraining = 8;  // from level 12, twice a day
    Witness finished(screens<GameActivityScreens>().finished);
    EXPECT_EQ(outcome(activities.EnterGameActivity(9)), "级别不够");
    EXPECT_EQ(outcome(activities.EnterGameActivity(99)), "no");
    for (const char* expected : {"yes", "yes", "活动次数已满"}) {
        EXPECT_EQ(outcome(activities.EnterGameActivity(kTraining)), expected);
        receive(NetPacket_IntInt(330, kTraining, GameActivity_Finished));
    }
    EXPECT_EQ(requests(), frames(kGameActivity(8, 1), kGameActivity(8, 1)));
    EXPECT_EQ(finished.take(), "(8)(8)(8)");
    activities.AddActivityNum(2);  // sells none
    activities.AddActivityNum(kTraining);
    EXPECT_EQ(requests(), frames(kGameActivity(8, 4)));
    EXPECT_EQ(outcome(activities.EnterGameActivity(kTraining)), "yes");
    receive(NetPacket_IntInt(330, kTraining, GameActivity_Started));
    EXPECT_NE(saved(activities).find("[GameActivity nActivityID=8 nNum=2 StartActivity=True nGoldAddNum=1]"),
              std::string::npos);

    load(activities, "<s><GameActivity nActivityID='99'/><GameActivity nActivityID='4' onActivity='1'/></s>");
    EXPECT_EQ(outcome(activities.EnterGameActivity(4)), "no");
    EXPECT_EQ(activities.GetGameActivity(kTraining)->entriesToday, 2u);
    receive(NetPacket_IntInt(330, kTraining, GameActivity_Ended));
    EXPECT_FALSE(activities.GetGameActivity(kTraining)->isRunning);
    receive(NetPacket_IntInt(330, 0, GameActivity_Cleared));
    EXPECT_EQ(outcome(activities.EnterGameActivity(4)), "yes");
    EXPECT_EQ(activities.GetGameActivity(kTraining)->entriesToday, 0u);

    EXPECT_FALSE(activities.IsStartActivity(0));
    EXPECT_TRUE(activities.IsStartActivity(99));
    EXPECT_TRUE(activities.IsStartActivity("练功房"));
    EXPECT_EQ(activities.GetActivityDesc(5), "28级开放");
    EXPECT_EQ(activities.GetActivityDesc("?"), "");
}

TEST_F(OffersTest, ActivitiesShareTheGlowOfTheirButtons) {
    logInWith({}, [](ServerHero& hero) { hero.stored(SingleValue_LoginDays) = 1; });
    hero().AddSubject(stl::shared_ptr<QXGlobalBossSubject>::make());
    Witness glow(screens<MainButtonScreens>().glow);
    const auto after = [&](uint16_t id, int value, int value2) {
        receive(NetPacket_IntInt(id, value, value2));
        return glow.take();
    };
    SaveData::s_heardOfActivities = false;
    EXPECT_EQ(after(330, 0, 4), "(28 1)(39 1)(34 1)(39 1)");
    EXPECT_EQ(after(330, 0, 4), "");
    EXPECT_EQ(after(324, 0, 2), "");  // a gift waits
    hero().stored(SingleValueUint64_TotalLoginAward) = 1;
    EXPECT_EQ(after(324, 0, 2), kButtonsOff);

    std::string notice;
    const auto listening = hero()
                               .chat->get_Chat(Chat_System)
                               ->event.subscribe([&](ChatEvent, ChatType, int, const XString& line,
                                                     auto&&...) { notice = line.c_str(); });
    EXPECT_EQ(after(330, 2, 6), "");
    EXPECT_EQ(notice, "抓贼活动已经开启");
    EXPECT_EQ(after(330, 4, 6), kButtonsOn);
    notice.clear();
    EXPECT_EQ(after(330, 4, 6), kButtonsOn);
    EXPECT_EQ(notice, "抓贼活动已经开启");
    EXPECT_EQ(after(324, 0, 2), "");  // the thief is about
    for (int period : {1, 4, 7}) {
        EXPECT_EQ(after(324, 1, period), kButtonsOn);
        EXPECT_EQ(after(330, 2, 7), "");  // stamina is handed out
    }
    after(324, 1, 4);
    receive(NetPacket_Int(325, 2));
    EXPECT_EQ(after(324, 1, 4), kButtonsOff);
    EXPECT_EQ(after(324, 0, 5), kButtonsOff);
    EXPECT_EQ(after(330, 2, 7), kButtonsOff);
    leadSubject<QXGlobalBossSubject>()->status = QXGlobalBossSubject::Fighting;
    EXPECT_EQ(after(324, 0, 5) + after(330, 2, 7), "");
}

TEST_F(OffersTest, StaminaIsClaimedOnceInEachPeriod) {
    logInWith({});
    QXFixTimeActivitySubject& handout = *hero().fixTimeSubject;
    EXPECT_EQ(handout.stamina, 30);
    EXPECT_EQ(outcome(handout.GetStaminaValue()), "当前不是活动时间");
    for (const auto [period, bits, taken] : std::vector<std::array<int, 3>>{
             {1, 1, 1}, {1, 6, 0}, {4, 2, 1}, {4, 5, 0}, {7, 4, 1}, {7, 3, 0}, {2, 7, 0}}) {
        receive(NetPacket_IntInt(324, 1, period));
        receive(NetPacket_Int(325, bits));
        EXPECT_EQ(outcome(handout.GetStaminaValue()), taken ? "你已经领取过体力" : "yes") << period;
        EXPECT_EQ(requests(), taken ? frames() : frames(kDrinkTea(0), kLogAction(16, 0, 0)));
    }
}

TEST_F(OffersTest, TheWayToTheThiefClosesTwoDialogs) {
    logInWith({});
    engine::Node* dialogs[3];
    for (engine::Node*& dialog : dialogs)
        app().mainLayer->pushCenterUI(dialog = engine::Node::create());
    hero().randSceneNpcSubject->Transmit();
    EXPECT_EQ(requests(), frames(kCarryMeToThief(0, 0)));
    receive(NetPacket_IntInt(368, 0, 1));
    EXPECT_TRUE(dialogs[2]->isVisible());
    receive(NetPacket_IntInt(368, 1, 0));
    EXPECT_TRUE(dialogs[0]->isVisible());
    EXPECT_FALSE(dialogs[1]->isVisible());
}

TEST_F(OffersTest, HeWorshipsThreeTimesADay) {
    logInWith({});
    QXExpActivitySubject& worship = *hero().expActivitySubject;
    server.misbehave({.ignore = {kWorship.id}});
    receive(NetPacket_IntIntInt(426, 2, 60, 900));
    EXPECT_TRUE(app().mainLayer->findDialog("GuiBaiLayer"));
    EXPECT_TRUE(worship.Activity_GuiBaiJiTian(false));
    EXPECT_TRUE(worship.Activity_GuiBaiJiTian(true));
    receive(NetPacket_IntInt(425, 3, -1));
    EXPECT_EQ(outcome(worship.Activity_GuiBaiJiTian(true)), "次数用完！");
    EXPECT_EQ(takeRequests(), Ids{kWorship.id});
    EXPECT_EQ(saved(worship), "UseTimes=3 nHarvestExp=900") << "no wait is left";
    receive(NetPacket_IntInt(425, 3, 60));
    EXPECT_NE(worship.cooldown, 0);
    worship.OnNextDayUpdateSubject();
    EXPECT_EQ(saved(worship), "nHarvestExp=900");
}

TEST_F(OffersTest, AHelperLendsHisFiguresUntilTheStageIsLeft) {
    logInWith({});
    NetPacket_GuildHelpInfo offered, held;
    offered.stats[BattleDataExClassify::MaxLife].x = 98765;
    auto& dialog = screens<GuildHelpScreens>();
    const auto lists =
        dialog.helperCame.subscribe([&](const NetPacket_GuildHelpInfo& helper) { held = helper; });
    const auto begins = dialog.stageBegins.subscribe(
        [&](QXHeroUnit& hero) { hero.figures->GuildHelp(held.stats, held.combat); });
    const auto life = [] { return (*hero().battleData)[BattleDataExClassify::MaxLife].x; };
    const int own = life();
    receive(offered);
    receive(NetPacket_Null(422));
    EXPECT_EQ(life(), own) << "he is still in town";
    dialog.stageBegins(hero());
    EXPECT_EQ(life(), 98765);
    hero().equipStats[BattleDataExClassify::MaxLife].x += 7;
    hero().figures->FlushBD();
    EXPECT_EQ(life(), 98765);
    hero().figures->EndGuildHelp();
    EXPECT_EQ(life(), own + 7);
}

// ---- News that only screens keep

TEST_F(OffersTest, RecordsAndClocksReachTheirOwnScreensEvenWithoutAHero) {
    std::string heard;
    const auto one = [&](const char* screen) {
        return [&heard, screen](const XString& name, int value) {
            heard += std::string(screen) + " " + name.c_str() + " " + std::to_string(value) + ";";
        };
    };
    const auto all = [&](const char* screen) {
        return [note = one(screen)](const NetPacket_ShootSunRecords& list) {
            for (const auto& record : list.records)
                note(record.name, int(record.itemOrProfession));
        };
    };
    auto& lottery = screens<LotteryScreens>();
    const Tovic::Subscription listening[] = {
        lottery.luxury.records.subscribe(all("luxury list")),
        lottery.luxury.recordAdded.subscribe(one("luxury")),
        lottery.normal.records.subscribe(all("wheel list")),
        lottery.normal.recordAdded.subscribe(one("wheel")),
        screens<NewbieScreens>().records.subscribe([&](const XString& text) { one("bowl list")(text, 0); }),
        screens<NewbieScreens>().recordAdded.subscribe(one("bowl"))};
    Witness time(screens<ClockScreens>().serverTime), stamina(screens<ClockScreens>().nextStamina);
    logInWith({});
    app().leadHero.reset();

    for (const uint16_t id : {348, 350, 354}) {
        NetPacket_ShootSunRecords list(id);
        list.records = {{"Lin", id}};
        receive(list);
    }
    for (const uint16_t id : {349, 355, 335})
        receive(NetPacket_IntString(id, id, "Mei"));
    receive(NetPacket_String(334, "Lin,70"));
    EXPECT_EQ(heard,
              "luxury list Lin 348;wheel list Lin 354;luxury Mei 349;wheel Mei 355;bowl Mei 335;"
              "bowl list Lin,70 0;");
    time.take(), stamina.take();  // the HUD has asked for itself
    receive(NetPacket_Int(428, 3600));
    receive(NetPacket_Int(429, 120));
    EXPECT_EQ(time.take() + stamina.take(), "(3600)(120)");
}

// ---- Documents, and tables without rows

TEST_F(OffersTest, SubjectsKeepWhatTheirDocumentsSay) {
    const auto again = [](auto subject, const char* xml) {
        load(subject, xml);
        return saved(subject);
    };
    EXPECT_EQ(again(QXStoreSubject(),
                    "<s StoreGoodsLCount='1' SGL_0_ID='7' SGL_0_CurrentCount='2' "
                    "SGL_0_LeftTime='-5000000000' SGL_0_ValidCountToday='0x10'/>"),
              "StoreGoodsLCount=1 SGL_0_ID=7 SGL_0_ValidCountToday=16 SGL_0_LeftTime=-5000000000 "
              "SGL_0_CurrentCount=2");
    EXPECT_EQ(again(QXSubjectVIPBag(), "<s BuyVIPBagsCount='4294967295' VIP_1_Lv='3' VIP_1_BuyTime='9'/>"),
              "BuyVIPBagsCount=4096 VIP_1_Lv=3 VIP_1_BuyTime=9");
    EXPECT_EQ(again(QXShootSunSubject(), "<s Time='9' NextStartTime='-3' FirstDrawLottery='1'/>"),
              "FirstDrawLottery=1 NextStartTime=-3");
    EXPECT_EQ(again(QXLoginReward(), "<s bNumWeek='2'><DayReward bIndex='1' bNum='50'/></s>"),
              "bNumWeek=2[DayReward bIndex=1 bNum=50]");
    EXPECT_EQ(again(QXLoginSevenDay(), "<s m_GetFlg='0x1FF' m_LastTime='5' m_CurDay='3'/>"),
              "m_GetFlg=255 m_LastTime=5 m_CurDay=3");
    EXPECT_EQ(again(QXOnlineAwardSubject(), "<s LT='5' NA='0x10' CD='-2'/>"), "LT=5 NA=16 CD=-2");
    EXPECT_EQ(again(QXFixTimeActivitySubject(), "<s StartStamina='1' bGetRewardFlg='5'/>"),
              "StartStamina=1 bGetRewardFlg=5");
    EXPECT_EQ(again(QXMonthlyCardSubject(), "<s Geted='1' CanGetNum='12'/>"), "Geted=1 CanGetNum=12");
    EXPECT_EQ(again(QXActiteSubject(),
                    "<s GetGoodsFlg='259'><active curnum='5' ntype='99'/><active ntype='1'/></s>"),
              "GetGoodsFlg=3[active ntype=1][active curnum=5 ntype=99]");

    QXStoreSubject limits;
    limits.InsertLimitGoods(7, 1, 1, 1);
    limits.InsertLimitGoods(8, 0, 0, 0);
    limits.InsertLimitGoods(7, 0, 2, 0);
    EXPECT_EQ(saved(limits), "StoreGoodsLCount=2 SGL_0_ID=7 SGL_0_CurrentCount=2 SGL_1_ID=8");
    EXPECT_EQ(limits.GetLimitGoodsInfo(9), nullptr);
}

class OffersWithoutTables : public OffersTest {
protected:
    void SetUp() override {
        for (const std::string table :
             {"exchangecoin", "loginsevenday", "active", "activeitem", "main_btn_open_rule"})
            writeContent("db/csv/" + table + ".csv", "\n");
        writeContent("db/global.xml", "<global></global>");
        OffersTest::SetUp();
    }
};

TEST_F(OffersWithoutTables, NothingIsSentForAPriceOrGiftThatIsUnknown) {
    logInWith({});
    EXPECT_FALSE(hero().exchangeCoinSubject->ExchangeCoin(true));
    EXPECT_FALSE(hero().loginSevenSubject->getReward(0));
    EXPECT_FALSE(hero().loginSevenSubject->isGetReward());
    hero().loginRewardSubject->seriesDays = 200;
    hero().loginRewardSubject->GetSeriesReward(1);
    EXPECT_FALSE(hero().loginRewardSubject->IsOpenSeriesReward(1));
    load(*hero().activeSubject, "<s><active curnum='5' ntype='1'/></s>");
    hero().activeSubject->SynActiveTypeNum(1, 500);
    EXPECT_FALSE(hero().activeSubject->get_Tasks()[0].completed);
    EXPECT_EQ(requests(), frames());
}

// ---- All of them at midnight

TEST_F(OffersTest, AfterMidnightTheHeroKnowsWhatANewLoginWouldTellHim) {
    logInWith({});
    change([](ServerHero& hero) {
        auto& today = hero.progress.today;
        today.activeness[Active_Tea] = 6;
        today.activeChests = today.teaTaken = 1;
        today.entries[8] = today.boughtEntries[8] = today.battles[2] = 2;
        today.worships = hero.progress.worshipExp = 2;
        today.nextWorship = secondsFromNow(500);
        hero.offers.cardEnd = int32_t(serverDay()) + 5;
        hero.offers.cardGoldDay = int32_t(serverDay());
        hero.offers.coinExchanges = int32_t(hero.offers.onlineAwards = 2);
        hero.offers.purchases = {{1, 2, 3}};
        hero.lotteries.freeSpins = 1;
        hero.lotteries.spinsToday = 6;
        hero.famous.visits = hero.famous.boughtVisits = 4;
        hero.duels.today = hero.arena.challengesUsed = 3;
        hero.spirit.trainings = hero.society.helps = 2;
    });
    const auto logInAgain = [&] {
        logOut();
        logIn();
        hero().knownDay = serverDay();
        quieten();
    };
    const auto state = [] {
        std::string all;
        for (const char* name :
             {"MonthlyCard", "ExchangeCoin",      "MoJin",          "ExpActivity", "BattleSchedule",
              "Home",        "Society",           "Guild",          "Famous",      "RewardSubject",
              "ShootSun",    "LoginSevenSubject", "LotteryDraw",    "FixTime",     "TimePrision",
              "CultureGod",  "Activity",          "BattleActivity", "Active",      "PKActivity"})
            all += name + (": " + saved(*hero().QuerySubject<QXSubject>(name))) + "\n";
        return all;
    };
    logInAgain();
    const std::string yesterday = state();
    change([](ServerHero& hero) { --hero.day, --hero.offers.cardGoldDay; });
    hero().knownDay = serverDay() - 1;
    frame(1e-6f, 3);
    quieten();
    const std::string today = state();
    EXPECT_NE(today, yesterday);
    EXPECT_EQ(leadSubject<QXOnlineAwardSubject>()->nextAward, 0u);
    logInAgain();
    EXPECT_EQ(today, state());
}

}  // namespace
