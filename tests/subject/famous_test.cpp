// Famous persons and the training of the spirit, against the server and against its messages.
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/missions.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "tests/game/witness.h"
#include "tests/screens/dialog_table_keeper.h"
#include "tests/subject/contest_test.h"

using namespace Tarnhold;
using Stat = BattleDataExClassify;

namespace {

// Pu (1) likes wine, is met through mission 2 and leads to Hongfu (2), who becomes a friend at his second
// visit; his levels fill at 20, 50, 100, 200, 400.
constexpr unsigned kPu = 1, kHongfu = 2, kLiBai = 3, kShizhen = 6, kNalan = 7, kWine = 511;
constexpr unsigned kForGold = 3;  // the present that nobody has in his bag

class FamousTest : public ContestTest {
protected:
    using Change = NetPacket_ChangeFamous;

    void logInKnowing(const std::vector<localserver::Famous::Person>& met, const Items& items = {}) {
        logInWith(items, [&](ServerHero& lin) { lin.famous.met = met; });
    }

    static CFamousPersonSubject& famous() { return *hero().famousSubject; }
    static const FamousAttribute& record(unsigned id) { return *theAtt.table<FamousAttribute>().find(id); }
    static _GUID guid(unsigned id) { return record(id).Guid; }

    static Ids idsOf(const CFamousPersonSubject::Persons& persons) {
        Ids ids;
        for (auto& person : persons)
            ids.push_back(int(person->record->ID));
        return ids;
    }

    void receiveChange(Change::Operation operation, unsigned id, unsigned level = 0, unsigned relation = 0,
                       unsigned giftBits = 0, bool show = false) {
        Change news;
        news.operation = operation;
        news.famousId = id;
        news.relationLevel = level;
        news.relation = relation;
        news.giftBits = giftBits;
        news.show = show;
        receive(news);
    }

    void expectSamePersons() {
        const ServerHero lin = serverHero();
        famous().InitVisitList();
        ASSERT_EQ(famous().visitList.size(), lin.famous.met.size());
        for (auto& theirs : lin.famous.met) {
            const QXFamousUnit& ours = *famous().getUnitByID(theirs.id);
            EXPECT_EQ(std::tie(ours.relation, ours.relationLevel, ours.giftBits, ours.visiting),
                      std::tie(theirs.relation, theirs.level, theirs.giftBits, theirs.visiting));
        }
        EXPECT_EQ(famous().visitsToday, lin.famous.visits);
        EXPECT_EQ(famous().boughtVisits, lin.famous.boughtVisits);
        expectSameNumbers();
    }
};

TEST_F(FamousTest, AMissionIntroducesOneAndHisVisitAnother) {
    logInWith({}, [](ServerHero& lin) {
        lin.progress.missions[2] = 1;
        lin.stored(SingleValue_TotalGold) = 60;
        lin.stored(SingleValue_Reputation) = 35;
    });
    EXPECT_TRUE(famous().IsVisitExchange(guid(kPu)));
    app().netSend(kHandInMission(0, 2));
    takeRequests();
    ASSERT_TRUE(famous().IsExchange(guid(kPu)));
    EXPECT_FALSE(famous().GetNotFamousUnit(kPu));
    frame();
    const int damage = (*hero().battleData)[Stat::PhysicDamage].x;
    auto letReturn = [&](unsigned id) {
        change([&](ServerHero& lin) {
            std::ranges::find(lin.famous.met, id, &localserver::Famous::Person::id)->backAt = 0;
        });
    };

    Witness times(screens<FamousScreens>().visitTime), ends(screens<FamousScreens>().visitEnded);
    EXPECT_TRUE(famous().IsShowNotify());
    EXPECT_TRUE(famous().StartVisit(guid(kPu)));
    EXPECT_EQ(takeRequests(), (Ids{kVisitFamous.id, kLogAction.id}));
    EXPECT_EQ(famous().getUnitByID(kPu)->visitTarget, guid(kHongfu));
    EXPECT_EQ(times.take(), "(1 300)");
    EXPECT_FALSE(famous().IsShowNotify() || famous().StartVisit(guid(kPu)));
    EXPECT_EQ(famous().GetNotFamousUnit(kHongfu)->relation, 20u + 3) << "his renown counts, too";
    expectSamePersons();

    EXPECT_TRUE(famous().EndVisit(guid(kPu)));
    EXPECT_EQ(sent(kVisitFamous)->famousId, kPu);
    EXPECT_EQ(ends.take(), "") << "it is not over yet";
    letReturn(kPu);
    famous().EndVisit({});
    expectSamePersons();
    EXPECT_EQ(ends.take(), "(1)");
    times.take();
    EXPECT_TRUE(famous().StartVisit(guid(kPu)));
    quieten();

    EXPECT_TRUE(famous().AddSpeedEndVisit(guid(kPu), 2));
    expectSamePersons();
    EXPECT_EQ(ends.take(), "(1)");
    frame();
    EXPECT_EQ((*hero().battleData)[Stat::PhysicDamage].x, damage + 18);

    EXPECT_TRUE(famous().AddVsisitNum());
    expectSamePersons();
    EXPECT_EQ(famous().boughtVisits, 5u);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 1000 - 5 * 2 - 10);

    const BattleData share = famous().battleShare;
    logOut();
    logIn();
    expectSamePersons();
    EXPECT_EQ(famous().battleShare, share);
}

TEST_F(FamousTest, ALetterIntroducesItsWriterOnce) {
    logInKnowing({}, {{kLetter, 2}});
    for (int uses = 0; uses < 2; ++uses) {
        EXPECT_EQ(outcome(hero().Wallet_UseGoods(0, Backpack)), "yes");
        EXPECT_EQ(takeRequests(), Ids{kUseGoods.id});
        EXPECT_EQ(idsOf(famous().visitList), Ids{kNalan});
        EXPECT_EQ(wallet(Backpack).NumOfItem(kLetter), 1);
    }
    expectSamePersons();

    const GoodsPtr letter = wallet(Backpack).SwapItem(0, nullptr, WalletSynchClassify::Announce);
    EXPECT_EQ(outcome(hero().Wallet_ItemAddFamous(letter)), "物品个数不足");
}

TEST_F(FamousTest, PresentsAreTakenFromTheBagOrBought) {
    logInKnowing({{.id = kPu}}, {{kWine, 1}});
    EXPECT_FALSE(famous().IsGold(guid(kPu), 0));
    EXPECT_TRUE(famous().GiveGoods(guid(kPu), 0));
    expectSamePersons();
    EXPECT_EQ(famous().getUnitByID(kPu)->relation, 10u);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 1000);
    EXPECT_EQ(outcome(famous().GiveGoods(guid(kPu), 0)), "你背包的物品不足");

    EXPECT_TRUE(famous().IsGold(guid(kPu), kForGold));
    for (int presents = 0; presents < 2; ++presents) {
        EXPECT_TRUE(famous().Give(guid(kPu), kForGold));
        EXPECT_EQ(sent(kGiveToFamous)->gold, 8u);
        expectSamePersons();
    }
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 1000 - 2 * 8);
    EXPECT_EQ(famous().getUnitByID(kPu)->relationLevel, 2u);
    EXPECT_EQ(famous().GetGoodsGuidList(), std::vector{record(kPu).rewards[0].goods});
    EXPECT_TRUE(famous().IsGetGoods(guid(kPu), 0));
    EXPECT_FALSE(famous().IsGetGoods(guid(kPu), 1));
}

TEST_F(FamousTest, PresentsAndVisitsThatAreRefused) {
    logInKnowing({{.id = kPu, .relation = 400, .level = 5}, {.id = kHongfu, .relation = 800, .level = 4}});
    EXPECT_EQ(outcome(famous().GiveGoods(guid(kPu), kForGold)), "你已经拥有最大关系值");
    EXPECT_EQ(outcome(famous().Give(guid(kPu), kForGold)), "yes你已经拥有最大关系值");
    EXPECT_EQ(outcome(famous().Give(guid(kPu), 4)), "no");
    EXPECT_EQ(outcome(famous().GiveGoods(guid(kLiBai), kForGold)), "no");
    EXPECT_EQ(outcome(famous().StartVisit(guid(kLiBai))), "no");
    EXPECT_EQ(outcome(famous().AddSpeedEndVisit(guid(kPu), 1)), "no");
    EXPECT_EQ(outcome(famous().AddVsisitNum()), "已经达到最大购买次数，提升VIP等级可以增加次数");

    setVipLevel(2);  // two more visits, and ten to buy
    famous().visitsToday = 22;
    EXPECT_EQ(outcome(famous().StartVisit(guid(kPu))), "已经达到最大寻访次数");
    famous().boughtVisits = 5;
    EXPECT_FALSE(famous().IsShowVisitNotify());
    setGold(19);
    EXPECT_EQ(outcome(famous().AddVsisitNum()), "元宝不足");
    setGold(1);
    EXPECT_EQ(outcome(famous().GiveGoods(guid(kHongfu), kForGold)), "元宝不足");
    setVipLevel(13);
    EXPECT_EQ(outcome(famous().StartVisit(guid(kPu))), "no");
    EXPECT_EQ(takeRequests(), Ids{});

    setVipLevel(2);
    setGold(8);
    EXPECT_TRUE(famous().StartVisit(guid(kPu)) && famous().GiveGoods(guid(kHongfu), kForGold));
    EXPECT_EQ(takeRequests(), (Ids{kVisitFamous.id, kLogAction.id, kGiveToFamous.id, kLogAction.id}));
    hero().role->level = 4;
    EXPECT_EQ(outcome(famous().StartVisit(guid(kHongfu))), "级别不够不能寻访");
    hero().OnNextDayUpdateSubject();
    EXPECT_EQ(famous().visitsToday + famous().boughtVisits, 0u);
}

TEST_F(FamousTest, TheLogKeepsNineteenVisits) {
    logInKnowing({{.id = kPu}});
    for (unsigned money = 1; money <= 20; ++money)
        EXPECT_TRUE(famous().VisitStartSuccess(3, 1, kPu, money, {}, 0));
    EXPECT_FALSE(famous().VisitStartSuccess(3, 1, kLiBai, 21, {}, 0));
    ASSERT_EQ(famous().visitLog.size(), 19u);
    EXPECT_EQ(famous().visitLog.front().money, 2u);
    EXPECT_EQ(famous().getUnitByID(kPu)->visitResult, 20u);
}

TEST_F(FamousTest, TheDocumentKeepsWhatCountsAndDropsTheUnknown) {
    logInWithSubject("Famous", R"(<s nVisitsNum="20" CurVisitsNum="0x3">
        <0><Famous nID="99"/><Famous nID="1" m_nType="1" m_nID="7" Relation="5" bVisit="1" VisitStartTime="5000000000"
            m_nGetGoodsFlg="2" m_nState="3"/></0>
        <VisitEvent nID="1" nEvent="3" nMoney="40"/>
        <FamousNotExchange><1><Famous nID="2" Relation="9"/></1><2><Famous nID="3" m_nState="1"/></2></FamousNotExchange>
        <FamousFormation><formation nFormationID="21"/><formation nFormationID="21"/><formation nFormationID="5"/>
        </FamousFormation></s>)");
    expectDocument(famous(), R"(<s nVisitsNum="20" CurVisitsNum="3">
        <0><Famous nID="1" m_nType="1" m_nID="7" Relation="5" bVisit="True" VisitStartTime="5000000000"
            m_nGetGoodsFlg="2" m_nState="3"/></0>
        <VisitEvent nID="1" nEvent="3" nMoney="40"/>
        <FamousNotExchange><1><Famous nID="2" Relation="9"/></1></FamousNotExchange>
        <FamousFormation><formation nFormationID="21"/></FamousFormation></s>)");
    EXPECT_EQ(famous().battleShare[Stat::MaxLife].x, 120 + 250);
    EXPECT_EQ(famous().notMet.size(), 7u);
    EXPECT_EQ(idsOf(famous().notMet[2]), (Ids{kLiBai, 10}));
    load(famous(), "<s/>");
    EXPECT_EQ(famous().baseVisits, 20u) << "the server may not tell the usual number";
}

// Four persons of one dynasty, whose only present can't be bought.
class OneDynastyTest : public FamousTest {
protected:
    OneDynastyTest() {
        XString table = "<table>";
        for (auto [id, quality] : {std::pair{1, 1}, {2, 3}, {3, 1}, {4, 2}}) {
            XString item;
            item.Format(
                "<item ID='%d' Guid='00000023-0000-0000-0000-00000000000%d' nChaoDai='2' Quality='%d'>"
                "<itemGUID GuidItem='00000006-0000-0000-0000-000000000511'/></item>",
                id, id, quality);
            table += item;
        }
        writeContent("db/famousattribute.xml", (table + "</table>").c_str());
    }
};

TEST_F(OneDynastyTest, IsListedWithTheBestFirst) {
    logInKnowing({});
    EXPECT_EQ(idsOf(famous().notMet[2]), (Ids{2, 4, 1, 3}));
    EXPECT_EQ(famous().AddMeetFamousList(guid(3), 0, 0), 0);
    EXPECT_EQ(famous().AddMeetFamousList(guid(1), 8, 1), 1);
    EXPECT_EQ(famous().AddMeetFamousList(guid(2), 0, 1), 0);
    EXPECT_EQ(famous().AddMeetFamousList(guid(2), 0, 0), -1);
    EXPECT_EQ(famous().getUnitByID(1)->sourceId, 8u);
    EXPECT_EQ(famous().getUnitByID(2)->sourceType, 0u);
    EXPECT_TRUE(famous().page.empty());
    EXPECT_TRUE(famous().GetExchangeFamousPerson(3));
    EXPECT_EQ(idsOf(famous().page), (Ids{2, 3, 1}));
    EXPECT_EQ(idsOf(famous().notMet[2]), Ids{4});
    EXPECT_EQ(outcome(famous().GiveGoods(guid(1), 0)), "你背包的物品不足");
}

TEST_F(FamousTest, AFormationNeedsItsPersonsAndGivesWayToItsNextLevel) {
    logInKnowing({{.id = kHongfu, .level = 2}});
    EXPECT_FALSE(famous().IsUpLevFormation());
    receiveChange(Change::met, kShizhen);
    EXPECT_TRUE(famous().IsUpLevFormation());
    receive(NetPacket_Int(258, 21));
    EXPECT_FALSE(famous().IsUpLevFormation());
    receive(NetPacket_Int(258, 99));
    receiveChange(Change::relationChanged, kShizhen, 2);
    EXPECT_TRUE(famous().IsUpLevFormation());
    receive(NetPacket_Int(258, 22));
    EXPECT_FALSE(famous().IsUpLevFormation());
    ASSERT_EQ(famous().formations.size(), 1u);
    EXPECT_EQ(famous().GetFormation(famous().formations[0]->firstLevel)->ID, 22u);
    EXPECT_EQ(famous().battleShare[Stat::MaxLife].x, 300 + 500);
}

TEST_F(FamousTest, AChangeOfRelationChoosesItsStory) {
    logInKnowing({{.id = kPu}});
    Witness rewards(screens<FamousScreens>().rewardsUnlocked);
    _GUID story;
    auto subscription =
        screens<FamousScreens>().story.subscribe([&](auto&, const _GUID& scene) { story = scene; });
    const auto& stories = record(kPu).stories;
    const struct {
        unsigned level, relation, giftBits;
        _GUID story;
        const char* rewards;
    } cases[] = {
        {2, 99, 0, {}, ""},          {2, 100, 0, stories[1], ""}, {3, 199, 1, stories[1], ""},
        {3, 200, 0, stories[2], ""}, {5, 400, 0, {}, ""},         {2, 5, 2, {}, "()"},
        {2, 5, 16, {}, ""},  // he has no fifth reward
    };
    for (auto& one : cases) {
        famous().SynFamousRelation(kPu, 0, 2, 0);
        receiveChange(Change::relationChanged, kPu, one.level, one.relation, one.giftBits);
        EXPECT_EQ(std::exchange(story, {}), one.story) << &one - cases;
        EXPECT_EQ(rewards.take(), one.rewards) << &one - cases;
        EXPECT_EQ(famous().getUnitByID(kPu)->relation, one.relation);
    }
}

TEST_F(FamousTest, NewsThatIsToBeShownOpensTheDialog) {
    const DialogTableKeeper keeper;
    std::ranges::find(dialogTable(), "CFamousLayer", &DialogKind::className)->factory = {
        &typeid(CommonLayer), [](const char*, engine::Node* parent) {
            auto* standIn = CommonLayer::create();
            parent->addChild(standIn);
            return standIn;
        }};
    logInKnowing({{.id = kPu}});
    const engine::Held<CMainGameLayer> hud(engine::make<CMainGameLayer>());
    app().mainLayer = hud.get();
    Witness shown(screens<FamousScreens>().show), befriended(screens<FamousScreens>().befriending);

    receive(NetPacket_FamousUpdate());
    const engine::Node* dialog = hud->findDialog("CFamousLayer");
    ASSERT_TRUE(dialog);
    EXPECT_FALSE(dialog->isVisible());
    receiveChange(Change::relationChanged, kPu, 1, 7, 0, true);
    receiveChange(Change::relationChanged, kPu, 1, 9, 0, true);
    EXPECT_EQ(famous().getUnitByID(kPu)->relation, 9u);
    EXPECT_EQ(shown.take(), "(1)") << "an open dialog stays where it is";

    receiveChange(Change::relationChanged, kLiBai, 0, 30);
    hud->closeAllUI();
    receiveChange(Change::met, kLiBai, 0, 0, 0, true);
    EXPECT_TRUE(find<CommonLayer>(hud)->isVisible());
    EXPECT_EQ(befriended.take(), "(3 0 30)");
    EXPECT_EQ(idsOf(famous().visitList), (Ids{kLiBai, kPu}));
}

// ---- The spirit

class SpiritTest : public ContestTest {
protected:
    using enum QXCultureGodSubject::Training;

    static QXCultureGodSubject& spirit() { return *hero().cultureGodSubject; }
};

TEST_F(SpiritTest, ARollCountsOnceItIsConfirmed) {
    logInWith({}, [](ServerHero& lin) {
        lin.stored(SingleValue_Drug) = 11;
        lin.stored(SingleValue_Proficiency) = 100;
    });
    const BattleData before = *hero().battleData;
    EXPECT_TRUE(spirit().Startculture(OnceForCopper));
    expectSameNumbers();
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 995'000);
    EXPECT_EQ(spirit().GetAddAttributeValue(), 6);
    EXPECT_EQ(spirit().GetSubTractAttributeValue(), -2);
    EXPECT_EQ(spirit().GetChangeAttriValue(2), 6);
    EXPECT_EQ(spirit().battleShare, BattleData());

    spirit().SureCulture();
    quieten();
    frame();
    EXPECT_EQ((*hero().battleData)[Stat::MaxLife].x, before[Stat::MaxLife].x - 2);
    EXPECT_EQ((*hero().battleData)[Stat::PhysicDamage].x, before[Stat::PhysicDamage].x + 6);
    EXPECT_EQ(spirit().GetAddAttributeValue(), 0);

    EXPECT_TRUE(spirit().Startculture(TenForGold));
    spirit().SureCulture();
    expectSameNumbers();
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 1000 - 128);
    const BattleData share = spirit().battleShare;
    logOut();
    logIn();
    EXPECT_EQ(spirit().battleShare, share);
    EXPECT_EQ(spirit().trainingsToday, 11u);
}

TEST_F(SpiritTest, WhatATrainingCosts) {
    logInWithSubject("CultureGod", R"(<s nTodayCultureGodTimes="3"/>)");
    EXPECT_EQ(spirit().priceOf(OnceForCopper, 3), 20'000);
    EXPECT_EQ(spirit().priceOf(TenForCopper, 3), 245'000 + 3 * 50'000);
    EXPECT_EQ(spirit().priceOf(OnceForGold, 50), 20);
    EXPECT_EQ(spirit().priceOf(TenForGold, UINT32_MAX), 200);

    EXPECT_FALSE(spirit().IsShowNotify());
    hero().stored(SingleValue_Drug) = 9;
    hero().stored(Money_Copper) = 19'999;
    setGold(7);
    EXPECT_TRUE(spirit().IsShowNotify());
    EXPECT_EQ(outcome(spirit().Startculture(TenForCopper)), "你的培养丹不足");
    EXPECT_EQ(outcome(spirit().Startculture(OnceForCopper)), "铜币不足");
    EXPECT_EQ(outcome(spirit().Startculture(OnceForGold)), "元宝不足");
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(SpiritTest, ManaAndUnknownStatsAreNotTrained) {
    logInWithSubject("CultureGod", R"(<s nMaxMana="4" nMagicDefence="-1" nFlag="2"/>)");
    NetPacket_OriginalSpiritAttri roll;
    roll.changes = {{1, 5}, {6, 5}, {-1, 5}, {5, 3}, {5, 4}};
    receive(roll);
    receive(NetPacket_Int(328, 77));
    expectDocument(spirit(), R"(<s nMaxMana="4" nMagicDefence="6" nLastUseProficiency="77" nFlag="2"/>)");
}

TEST(FamousRequests, HaveFixedWidths) {
    auto bodyOf = [](const NetPacket& packet) {
        const Bytes frame = packet.frame();
        return Bytes(frame.begin() + 4, frame.end());
    };
    NetPacket_FamousConnect present;
    present.famousId = 3;
    present.slot = 2;
    present.gold = 0x105;
    NetPacket_OriginalSpirit training;
    training.kind = 4;
    EXPECT_EQ(bodyOf(present), (Bytes{3, 0, 0, 0, 10, 0, 0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 5, 1, 0, 0}));
    EXPECT_EQ(bodyOf(training), (Bytes{4, 0, 0, 0}));
}

}  // namespace
