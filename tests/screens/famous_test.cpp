// The dialogs of famous persons: whom the hero knows, what he gives them, and what that brings.
#include "Classes/netpkt/requests/famous.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/FamousItemIconCtl.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/famous/famous_advanced_relation_layer.h"
#include "Classes/UI/Dialog/famous/famous_formation_attribute_layer.h"
#include "Classes/UI/Dialog/famous/famous_formation_layer.h"
#include "Classes/UI/Dialog/famous/famous_info_layer.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/famous/famous_person_popups.h"
#include "Classes/UI/Dialog/famous/famous_skill_layer.h"
#include "Classes/UI/Dialog/famous/famous_visit_layer.h"
#include "Classes/UI/Dialog/famous/visit_scene_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/renewals.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

// Pu lives in the first of the dynasties' tabs. His levels fill at 20, 50, 100, 200, 400; the first brings a
// purse and the second a skill. The fourth of his presents costs gold.
constexpr unsigned kPu = 1, kWine = 511, kPaintings = 512;
constexpr int kList = 102100, kPresents = 1110;

class FamousDialog : public TownScreenTest {
protected:
    using Met = std::vector<localserver::Famous::Person>;

    void enterTown(const Met& met, const Change& prepare = {}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 1000;
            hero.famous.met = met;
            if (prepare) prepare(hero);
        });
    }
    void open(const Met& met, const Change& prepare = {}) {
        enterTown(met, prepare);
        openFamousDialog();
        ASSERT_TRUE(play("wait 0.5"));
    }
    void openPu(const localserver::Famous::Person& pu, const Change& prepare = {}) {
        open({pu}, prepare);
        ASSERT_TRUE(play("tap FamousItemIconCtl\"交流\" 2\nwait 1.5"));
    }
    static const FamousAttribute& record(unsigned id) { return *theAtt.table<FamousAttribute>().find(id); }
    static CFamousLayer& dialog() { return *find<CFamousLayer>(); }
    static FamousInfoLayer& info() { return *find<FamousInfoLayer>(); }
    static const CommonPageScroll& list() { return *findControl<CommonPageScroll>(&dialog(), kList); }
    static Ids listed() {
        Ids ids;
        for (int i = 0; i < list().getUnitCounts(); ++i)
            ids.push_back(list().getUnit(i)->getTag());
        return ids;
    }
    static void fillBag(ServerHero& hero) {
        constexpr unsigned kSword = 101;
        while (hero.wallets.add(kSword)) {
        }
    }
    static std::string relation() { return text(info().find(994), 7); }
    static float barOf(const engine::Node* control, int tag = 9) {
        return findControl<engine::ProgressTimer>(control, tag)->getPercentage();
    }
};

// Ten persons of the last dynasty and four of the one before, who have met him or not.
class FullDynasties : public FamousDialog {
protected:
    void SetUp() override {
        FamousDialog::SetUp();
        XString table = "<table>", item;
        for (int id = 1; id <= 14; ++id) {
            item.Format(
                "<item ID='%d' Guid='00000023-0000-0000-0000-0000000000%02d' Name='P%d' nChaoDai='%d' "
                "Quality='%d'"
                " ICONWAYS='role/tao/face.png' nStateValue0='%d' nStateValue1='120'/>",
                id, id, id, id <= 10 ? 6 : 5, id % 6, id % 2 ? 0 : 40);
            table += item;
        }
        writeContent("db/famousattribute.xml", (table + "</table>").c_str());
    }
};

TEST_F(FullDynasties, ListTheMetFirstAndOfBothTheBest) {
    open({{.id = 2, .relation = 30}, {.id = 4}, {.id = 12}});
    EXPECT_EQ(listed(), (Ids{4, 2, 5, 10, 3, 9, 8, 1, 7, 6}));
    const engine::Node* friendly = list().getUnitByTag(2);
    const engine::Node* stranger = list().getUnitByTag(5);
    ASSERT_TRUE(play("wait 1\nshot full.png"));
    EXPECT_EQ(text(friendly, 7) + text(friendly, 8), "30/120初识");
    EXPECT_EQ(text(stranger, 7) + text(stranger, 8), "0/0未结识");
    EXPECT_FLOAT_EQ(barOf(friendly), 25);
    EXPECT_FLOAT_EQ(barOf(stranger), 0);
    EXPECT_EQ(colourOf(stranger, 8), (engine::Rgb{166, 166, 166}));
    EXPECT_EQ(colourOf(findControl(friendly, 13), 1235), engine::Rgb());
    EXPECT_EQ(colourOf(findControl(stranger, 13), 1235), (engine::Rgb{0, 0, 0}));

    // Looking one of them up turns the model's page, but not the dialog's.
    hero().famousSubject->GetExchangeFamousPerson(12);
    NetPacket_ChangeFamous closer;
    closer.operation = closer.relationChanged;
    closer.famousId = 2;
    closer.relation = 60;
    closer.relationLevel = 1;
    receive(closer);
    EXPECT_EQ(text(friendly, 7), "60/120");
    EXPECT_EQ(listed().size(), 10u);

    ASSERT_TRUE(play("tap CFamousLayer\"明\" 2"));
    EXPECT_EQ(listed(), (Ids{12, 11, 14, 13}));
}

TEST_F(FullDynasties, ShowHowAStrangerBecomesAFriend) {
    open({});
    NetPacket_ChangeFamous met;
    met.operation = met.met;
    met.famousId = 13;
    met.acquisitionKind = 2;
    met.show = true;
    receive(met);
    EXPECT_EQ(listed(), (Ids{11, 14, 13, 12}));
    ASSERT_TRUE(play("wait 1"));
    EXPECT_GT(barOf(list().getUnitByTag(13)), 10);
    ASSERT_TRUE(play("wait 1"));
    EXPECT_EQ(listed(), (Ids{13, 11, 14, 12}));

    dialog().OpenFamousInfoDialog(13);
    met.famousId = 11;
    receive(met);
    ASSERT_TRUE(play("wait 2"));
    dialog().OpenFamousInfoDialog(11);
    EXPECT_TRUE(play("expect FamousInfoLayer\"P11\" 2"));
}

TEST_F(FullDynasties, OpenAtTheLatestAndShowEmptyPlacesForNoPresents) {
    open({{.id = 12}});
    EXPECT_EQ(listed().size(), 10u) << "whoever he knows";
    dialog().OpenFamousInfoDialog(12);
    ASSERT_TRUE(play("wait 1\ntap FamousInfoLayer\"送礼\" 2\nwait 1\nshot no_presents.png"));
    EXPECT_EQ(text(&info(), 1108), "暂无描述");
    for (int slot = kPresents; slot < kPresents + 4; ++slot) {
        EXPECT_TRUE(shows(&info(), slot));
        EXPECT_FALSE(findControl<engine::MenuItem>(info().find(slot), 10)->isEnabled());
    }
}

TEST_F(FamousDialog, ANewFriendMayCompleteAFormation) {
    open({{.id = 2}});
    NetPacket_ChangeFamous met;
    met.operation = met.met;
    met.famousId = 6;
    met.acquisitionKind = 2;
    met.show = true;
    receive(met);
    EXPECT_FALSE(shows(dialog().find(17008), 3));
    ASSERT_TRUE(play("wait 2"));
    EXPECT_TRUE(shows(dialog().find(17008), 3));
}

TEST_F(FamousDialog, ALetterIntroducesItsWriter) {
    constexpr unsigned kNalan = 7, kLetter = 411;
    enterTown({{.id = kPu}}, [](ServerHero& hero) {
        hero.wallets = {};
        hero.wallets.add(kLetter, 2);
    });
    hero().Wallet_UseGoods(0, WalletClassify::Backpack);
    ASSERT_TRUE(play("wait CFamousLayer\"纳兰性德\" 5\nwait 0.7\nshot letter.png\nwait 1.5"));
    EXPECT_EQ(listed().front(), int(kNalan));
    EXPECT_EQ(text(list().getUnitByTag(kNalan), 8), "初识");
    hero().Wallet_UseGoods(0, WalletClassify::Backpack);
    ASSERT_TRUE(play("expect \"你已经结识了这位名人\" 5"));
    EXPECT_EQ(hero().Wallet_NumOfItem(kLetter), 1);
}

TEST_F(FamousDialog, ThePersonsOfAnotherPlayerAreOnlyLookedAt) {
    open({{.id = kPu}});
    const auto other = stl::shared_ptr<QXHeroUnit>::make();
    other->famousSubject = hero().famousSubject;
    dialog().SetMaster(other);
    ASSERT_TRUE(play("tap FamousItemIconCtl\"交流\" 2"));
    EXPECT_EQ(takeToast(), "其他人的名人,不能交流");
    ASSERT_TRUE(play("wait 0.5\ntap CFamousLayer\"寻访\" 2"));
    EXPECT_EQ(takeToast(), "其他人的寻访,无法查看");
    EXPECT_TRUE(list().isVisible());
    EXPECT_FALSE(find<FamousInfoLayer>());
    dialog().SetMaster(app().leadHero);
}

TEST_F(FamousDialog, TheGuideToAPresentWaitsForAFriendAndAPresent) {
    constexpr unsigned kStranger = 2, kLotus = 514;
    open({{.id = kPu}});
    auto isGuidedAt = [](unsigned person) {
        constexpr unsigned kStep = 402;
        dialog().OpenFamousInfoDialog(person);
        EXPECT_TRUE(play("wait 1\ntap FamousInfoLayer\"送礼\" 2\nwait 1"));
        const bool isGuided = CLeadInfoLayer::HasSaveLead(kStep);
        EXPECT_TRUE(play("key back\ngone FamousInfoLayer 2"));
        return isGuided;
    };
    EXPECT_FALSE(isGuidedAt(kPu)) << "he has nothing to give";
    for (const unsigned present : {kWine, kLotus})
        hero().Wallet_MergeItem(QXGoods::make(present));
    EXPECT_FALSE(isGuidedAt(kStranger));
    EXPECT_TRUE(isGuidedAt(kPu));
}

// What one of his gifts is good for leads on, as far as to another player.
TEST_F(FamousDialog, ThoseOfAnotherPlayerOpenAlthoughTheHerosOwnLieBelow) {
    openPu({.id = kPu});
    openFullscreen("AthleticsLayer");
    viewPlayer("柳如烟");
    ASSERT_TRUE(play(R"(wait CTargetEquipLayer 5
                        wait 0.5
                        tap CTargetEquipLayer"名人" 2
                        expect CFamousLayer"未结识" 2
                        wait 0.5
                        expect FamousItemIconCtl"益友" 2
                        key back
                        wait CTargetEquipLayer 2
                        wait 0.5
                        key back
                        wait AthleticsLayer 2
                        wait 0.5
                        key back
                        gone AthleticsLayer 2
                        wait 0.5)"));
    EXPECT_FALSE(find<CFamousLayer>() || find<FamousInfoLayer>());
    ASSERT_TRUE(play("tap #4600 2")) << "nothing is left over the town";
}

TEST_F(FamousDialog, APresentIsKeptWhileTheBagHasNoRoomForWhatItBrings) {
    openPu({.id = kPu, .relation = 40}, [](ServerHero& hero) {
        hero.wallets = {};
        hero.wallets.add(kWine, 2);
        fillBag(hero);
    });
    ASSERT_TRUE(play("tap FamousInfoLayer\"送礼\" 2\nwait 1\ntap #1110\"赠送\" 2"));
    ASSERT_TRUE(play("expect \"背包空间不足\" 5"));
    takeBox(1);
    EXPECT_EQ(relation() + " " + text(info().find(kPresents), 3), "40/50 2");
    const auto* give = findControl<engine::MenuItem>(info().find(kPresents), 10);
    EXPECT_TRUE(give->isEnabled());
    hero().Wallet_MergeItem(QXGoods::make(kWine));
    ++stateRenewals;
    frame(0.1f, 2);
    EXPECT_EQ(text(info().find(kPresents), 3), "3") << "some servers answer with all that he has";
}

TEST_F(FamousDialog, PresentsBringFriendshipAndItsGifts) {
    openPu({.id = kPu, .relation = 40}, [](ServerHero& hero) {
        hero.wallets = {};
        hero.wallets.goods[{WalletClassify::Backpack, 0}] = {.itemId = kWine, .count = 2};
        hero.wallets.goods[{WalletClassify::Backpack, 1}] = {.itemId = kPaintings, .count = 2};
    });
    EXPECT_EQ(text(&info(), 1210) + " " + text(&info(), 1212), "40/50 0/100");
    EXPECT_EQ(shownOf(info().find(1204), {7, 8, 9}), (Tags{7, 8}));
    ASSERT_TRUE(play("shot pu.png\ntap FamousInfoLayer\"送礼\" 2\nwait 1\nshot presents.png"));
    const engine::Node* wine = info().find(kPresents);
    EXPECT_EQ(text(wine, 3), "2");
    EXPECT_FALSE(findControl<engine::MenuItem>(info().find(kPresents + 1), 10)->isEnabled()) << "he has none";

    // The relation's bar waits for what flies to it.
    takeRequests();
    auto* give = findControl<engine::MenuItem>(wine, 10);
    give->activate();
    give->activate();
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(takeRequests(), (Ids{kGiveToFamous.id, kLogAction.id})) << "the first is still on its way";
    EXPECT_EQ(text(wine, 3), "1");
    EXPECT_EQ(text(&info(), 1210) + " " + relation(), "50/50 40/50");
    ASSERT_TRUE(play(R"(wait MissionAnimateLayer 3
                        expect "蒲松龄" 5
                        shot story.png
                        wait 1
                        tap "跳过" 3
                        expect #1204"已获得" 5
                        shot gift.png
                        wait 1)"));
    EXPECT_EQ(relation(), "0/100");

    // Two scrolls fill the next friendship, which brings his skill.
    ASSERT_TRUE(play(R"(tap FamousInfoLayer"送礼" 2
                        wait 1
                        tap #1112"赠送" 2
                        wait 0.3
                        shot flying.png
                        wait 1
                        tap #1112"赠送" 2
                        wait MissionAnimateLayer 3
                        wait 1
                        tap "跳过" 3)"));
    ASSERT_TRUE(play("expect \"恭喜! 从(蒲松龄)处习得援助技能(茶摊夜话)\" 5\nshot learned.png"));
    takeBox(1);
    EXPECT_TRUE(hero().skillSubject->FindSkill(6003, false));
    EXPECT_EQ(shownOf(info().find(1205), {7, 8, 9}), Tags{9});
    ASSERT_TRUE(play("key back\ngone FamousInfoLayer 2\nwait 0.5\nshot after.png"));
    EXPECT_TRUE(shows(dialog().find(17007), 3)) << "the skills' tab has news";
}

TEST_F(FamousDialog, APresentMovesNobodyElse) {
    openPu({.id = kPu, .relation = 30}, [](ServerHero& hero) { hero.famous.met.push_back({.id = 2}); });
    ASSERT_TRUE(play("tap FamousInfoLayer\"送礼\" 2\nwait 1"));
    const auto flies = [this](int person) {
        const auto parts = [] { return find<CFamousAdvancedRelationLayer>()->getChildren()->size(); };
        const size_t before = parts();
        NetPacket_ChangeFamous closer;
        closer.operation = closer.relationChanged;
        closer.famousId = person;
        closer.relation = 40;
        receive(closer);
        return parts() > before;
    };
    EXPECT_FALSE(flies(2));
    EXPECT_TRUE(flies(kPu));
}

TEST_F(FamousDialog, GoldIsAskedForUntilHeSaysNotTo) {
    openPu({.id = kPu});
    ASSERT_TRUE(play("tap FamousInfoLayer\"送礼\" 2\nwait 1\ntap #1113\"赠送\" 2\nwait 0.5\nshot gold.png"));
    takeRequests();
    ASSERT_TRUE(play("tap \"不再提醒\" 2\ntap \"取消\" 2\nwait 0.5"));
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 1000);
    ASSERT_TRUE(play("tap #1113\"赠送\" 2"));
    EXPECT_EQ(takeRequests(), (Ids{kGiveToFamous.id, kLogAction.id}));
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 992);
}

TEST_F(FamousDialog, AStrangerLeadsToTheOneWhoKnowsHim) {
    enterTown({});
    hud().getDialog<CFamousLayer>()->OpenFamousInfoDialog(2);
    ASSERT_TRUE(play("expect FamousInfoLayer\"红拂女\" 2\nwait 1\nshot stranger.png\ntap \"委托寻访\" 2"));
    ASSERT_TRUE(play("expect FamousInfoLayer\"(任务:竹林采药)结识(蒲松龄)\" 2\ngone \"委托寻访\""));
    ASSERT_TRUE(play("tap \"送礼\" 2\nwait 1\ntap #1113\"赠送\" 2"));
    EXPECT_EQ(takeToast(), "此名人尚未结识无法送礼");
}

TEST_F(FamousDialog, AStrangerTellsWhetherHisGuideIsAway) {
    enterTown({{.id = kPu}, {.id = 6}});
    hud().getDialog<CFamousLayer>()->OpenFamousInfoDialog(2);
    receive(NetPacket_IntInt(256, kPu, 300));
    EXPECT_EQ(text(&info(), 1119), "寻访中...");
    const auto afterReturnOf = [this](unsigned id) {
        NetPacket_FamousVisit news;
        news.operation = news.end;
        news.famousId = id;
        receive(news);
        return text(&info(), 1119);
    };
    EXPECT_EQ(afterReturnOf(6), "寻访中...");
    EXPECT_EQ(afterReturnOf(kPu), "委托寻访");
}

TEST_F(FamousDialog, ACardTellsInShortWhoSomebodyIs) {
    open({{.id = kPu}});
    ASSERT_TRUE(
        play("tap FamousItemIconCtl#1\"蒲松龄\" 3\nexpect CFamousVisitInfoLayer\"红拂女\" 3\nwait 0.5\nshot "
             "visit_info.png"));
    const auto* visit = find<CFamousVisitInfoLayer>();
    EXPECT_EQ(text(visit->find(1019), 1), "(任务:竹林采药)结识(蒲松龄)");
    EXPECT_EQ(text(visit->find(2006), 7), "李白");
    EXPECT_EQ(findControl<CommonPageScroll>(visit, 10210)->getUnitCounts(), int(record(kPu).goods.size()));
}

TEST_F(FamousDialog, ANewFriendIsPresentedAfterHisOwnStory) {
    enterTown({});
    NetPacket_ChangeFamous news;
    news.operation = news.met;
    news.famousId = kPu;
    receive(news);
    EXPECT_TRUE(
        play("tap \"跳过\" 5\nexpect CFamousMeetLayer\"蒲松龄\" 3\nwait 0.5\nshot meet.png\n"
             "tap CFamousMeetLayer\"确定\"\ngone CFamousMeetLayer 2"));
}

// ---- Visits

class FamousVisits : public FamousDialog {
protected:
    // All four persons of quality 1 to 3, Pu first: he knows Hongfu and Li Bai.
    void openVisits(const Met& met, const Change& prepare = {}) {
        open(met, prepare);
        ASSERT_TRUE(play("tap CFamousLayer\"寻访\" 2\nwait 0.5"));
        quieten();
    }
    static engine::Node* row(unsigned id) {
        return findControl<CommonGrid>(&dialog(), 1007)->getUnitByTag(int(id));
    }
    static std::string latest() {
        const engine::Node* entry = findControl<CommonGrid>(&dialog(), 1010)->getUnit(0);
        return entry ? text(entry, 7) : "";
    }
    static std::string counter() { return text(&dialog(), 908) + text(&dialog(), 907); }
};

TEST_F(FamousVisits, LeadToANewFriendInTwoSteps) {
    openVisits({{.id = kPu}, {.id = 6}});
    ASSERT_TRUE(play("shot visits.png"));
    EXPECT_EQ(text(row(kPu), 2), "名人:红拂女 李白 ");
    EXPECT_EQ(text(row(6), 2), "并蒂莲 山中灵芝 ") << "he knows nobody";
    EXPECT_EQ(colourOf(row(6), 2), (engine::Rgb{0, 0, 0}));
    EXPECT_EQ(counter(), "0/20");

    ASSERT_TRUE(play("tap CFamousVisitLayer\"寻访\" 2"));
    quieten();
    ASSERT_TRUE(play("wait 0.5\nshot place.png"));
    EXPECT_EQ(shownOf(row(kPu), {3, 4, 5}), (Tags{4, 5}));
    EXPECT_EQ(counter(), "1/20");
    EXPECT_EQ(latest(), "蒲松龄见到了红拂女，红拂女记住了你的名字。");
    ASSERT_TRUE(
        play("tap CVistSceneLayer 2\nexpect \"我见到红拂女了，只是聊得不多。\" 2\nexpect \"20/40\"\nwait "
             "0.7\nshot met.png"));
    ASSERT_TRUE(play("tap \"跳过\" 2\nwait 4"));
    EXPECT_FALSE(find<MissionAnimateLayer>()) << "the time is up, and the story has been told";

    // It takes five minutes, for two gold each.
    ASSERT_TRUE(play("tap CFamousVisitLayer\"加速\" 2\nwait 0.5\nshot hurry.png"));
    takeBox(1);
    quieten();
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 990);
    EXPECT_EQ(shownOf(row(kPu), {3, 4, 5}), Tags{3});

    ASSERT_TRUE(play("wait 0.5\ntap CFamousVisitLayer\"寻访\" 2\nwait MissionAnimateLayer 6\nwait 0.7"));
    ASSERT_TRUE(
        play("expect \"红拂女随后就到，我先来报个信！\"\nexpect \"40/40\"\nshot friend.png\ntap \"跳过\" 2"));
    ASSERT_TRUE(play("expect \"红拂女\" 3\nwait 1\ntap \"跳过\" 2\nwait 0.5\nshot two.png"));
    EXPECT_TRUE(hero().famousSubject->IsExchange(record(2).Guid));
    EXPECT_TRUE(row(2));
    EXPECT_EQ(shownOf(row(kPu), {3, 4, 5}), (Tags{4, 5}));
    EXPECT_NE(text(findControl(row(kPu), 5), 1), "00:00:00") << "the new rows know who is away";
}

TEST_F(FamousVisits, LeadToAPlaceThatFitsTheEvent) {
    constexpr int kMountain = 1003, kMarket = 1004, kPalace = 1005;
    openVisits({{.id = kPu}});
    auto* scene = UIXMLMgr::createLayerWithXmlByPath<CVistSceneLayer>(CVistSceneLayer::kLayout, &dialog());
    const std::pair<unsigned, std::set<int>> cases[] = {
        {VisitEventInfo::kMeeting, {kMountain, kMarket, kPalace}},
        {VisitEventInfo::kGoods, {kMarket, kPalace}},
        {VisitEventInfo::kNothingFound, {kMountain, kMarket}},
        {VisitEventInfo::kBadLuck, {kMarket}},
    };
    for (const auto& [event, expected] : cases) {
        std::set<int> places;
        for (int visit = 0; visit < 60; ++visit) {
            scene->showVisitOf(record(kPu), event);
            const Tags shown = shownOf(scene, {kMountain, kMarket, kPalace});
            ASSERT_EQ(shown.size(), 1u);
            places.insert(shown[0]);
        }
        EXPECT_EQ(places, expected) << event;
    }
}

TEST_F(FamousVisits, TakeTheirGuideWithThem) {
    openVisits({{.id = kPu}});
    ASSERT_TRUE(play("expect \"请他引见\" 2\ntap CFamousLayer\"结识\" 2\ngone \"请他引见\" 1"));
}

TEST_F(FamousVisits, EndWhenTheirTimeIsUp) {
    openVisits({{.id = 6}}, [](ServerHero& hero) { hero.wallets = {}; });
    ASSERT_TRUE(play("tap CFamousVisitLayer\"寻访\" 2"));
    quieten();
    EXPECT_EQ(latest(), "李时珍带回2份并蒂莲。");
    change([](ServerHero& hero) { hero.famous.met[0].backAt = 0; });
    receive(NetPacket_IntInt(256, 6, 1));
    ASSERT_TRUE(playUntil([&] { return shows(row(6), 3); }));
    quieten();
    EXPECT_EQ(hero()
                  .get_Wallet(WalletClassify::Backpack)
                  ->NumOfItem(theAtt.table<ItemAttribute>().find(514u)->Guid),
              2);
}

TEST_F(FamousVisits, WhatTheyBringWaitsForRoomInTheBag) {
    openVisits({{.id = 6}}, fillBag);
    ASSERT_TRUE(play("tap CFamousVisitLayer\"寻访\" 2"));
    quieten();
    change([](ServerHero& hero) { hero.famous.met[0].backAt = 0; });
    receive(NetPacket_IntInt(256, 6, 1));
    ASSERT_TRUE(play("expect \"背包空间不足\" 5"));
    takeBox(1);
    EXPECT_FALSE(shows(row(6), 3)) << "he still waits";
    ASSERT_TRUE(play("wait 0.5\ntap CFamousVisitLayer\"加速\" 2\nexpect \"背包空间不足\" 5"));
    takeBox(1);

    logOut();
    logIn([](ServerHero& hero) { hero.wallets = {}; });
    hero().famousSubject->SynVisitTime();
    quieten();
    EXPECT_EQ(hero().Wallet_NumOfItem(514), 2);
}

TEST_F(FamousVisits, AreToldOfAlsoAfterALookElsewhere) {
    openVisits({{.id = kPu}});
    ASSERT_TRUE(play("tap CFamousLayer\"结识\" 2\nwait 0.5"));
    NetPacket_FamousVisit news;
    news.operation = news.start;
    news.famousId = kPu;
    news.event = VisitEventInfo::kNothingFound;
    receive(news);
    ASSERT_TRUE(play("tap CFamousLayer\"寻访\" 2\nwait 0.5"));
    EXPECT_NE(latest().find("蒲松龄"), std::string::npos);
}

// Else he would be asked for no gold, and pay.
TEST_F(FamousVisits, AreOnlyHurriedOnceTheirTimeIsKnown) {
    openVisits({{.id = kPu}});
    ASSERT_TRUE(
        play("tap CFamousVisitLayer\"寻访\" 2\nexpect CVistSceneLayer 2\ndrag 640,360 800,360 0.2\n"
             "tap \"跳过\" 2\nwait 0.5"));  // any touch tells the story
    server.misbehave({.ignore = {kAskForVisitTimes.id}});
    hud().closeAllUI();
    CFamousLayer::openVisits();
    ASSERT_TRUE(play("wait 0.5"));
    takeRequests();
    ASSERT_TRUE(play("tap CFamousVisitLayer\"加速\" 2"));
    EXPECT_EQ(takeRequests(), Ids{kVisitFamous.id});
    ASSERT_TRUE(play("wait 0.5\ntap CFamousVisitLayer\"加速\" 2\nwait 0.5"));
    EXPECT_NE(takeBox(1).find("此次加速需要10个元宝"), std::string::npos);
}

TEST_F(FamousVisits, MoreOfThemCostGold) {
    openVisits({{.id = kPu}}, [](ServerHero& hero) {
        hero.famous.visits = 20;
        hero.stored(SingleValue_TotalGold) = 300;
    });
    ASSERT_TRUE(play("tap CFamousLayer\"增加次数\" 2\nwait 0.5\nshot more.png"));
    EXPECT_NE(takeBox(1).find("增加5次需要10个元宝"), std::string::npos);
    quieten();
    const std::string limit = "/" + std::to_string(hero().famousSubject->GetVisitNum());
    EXPECT_EQ(counter(), "20" + limit + "+5");
    EXPECT_EQ(text(dialog().find(906), 1), "20") << "the next cost more, also for who isn't asked again";
    hero().OnNextDayUpdateSubject();
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(counter(), "0" + limit);
}

// ---- Skills

TEST_F(FamousDialog, SkillsGoOnTwoKeys) {
    open({{.id = kPu}}, [](ServerHero& hero) { hero.skills.others = {6003, 6002}; });
    ASSERT_TRUE(play("tap CFamousLayer\"援助技\" 2\nwait 0.5\nshot skills.png"));
    const engine::Node* page = find<CFamousSkillLayer>();
    EXPECT_EQ(text(page, 1003), "蒲松龄送来一壶热茶，恢复三成生命。");
    EXPECT_EQ(shownOf(page, {10012, 10014, 10015}), Tags{});
    ASSERT_TRUE(play("tap 302,450\nwait 0.5\ntap #1006 2\nexpect #1008\"悬壶济世\" 5"));
    EXPECT_EQ(text(page, 1007), "");
    EXPECT_EQ(hero().skillSubject->GetFamousSkill(1)->skill->ID, 6002u);
    ASSERT_TRUE(play("wait 0.5\nshot keys.png"));
    findControl<SkillKeyCtl>(page, 1006)->qmOnNativeTouchEvent({}, engine::touch::kDoubleClick, nullptr);
    quieten();
    EXPECT_EQ(text(page, 1008), "");
    EXPECT_FALSE(hero().skillSubject->GetFamousSkill(1));
}

// ---- Formations

class Formations : public FamousDialog {
protected:
    void openFormations(const Met& met, const Ids& formations = {}) {
        open(met,
             [&](ServerHero& hero) { hero.famous.formations.assign(formations.begin(), formations.end()); });
        ASSERT_TRUE(play("tap CFamousLayer\"阵法\" 2\nwait 0.5"));
        takeRequests();
    }
    static const CommonPageScroll& cards() {
        return *findControl<CommonPageScroll>(find<CFamousFormationLayer>(), 1001);
    }
    static engine::Node* card(int family) { return cards().getUnitByTag(family); }
    static Tags marks(int family) { return shownOf(card(family), {20, 21, 22, 23, 24, 25, 26}); }
    static std::string member(int family, int row) { return text(findControl(card(family), row), 4); }
};

// The second formation needs persons 2 and 6, at first as acquaintances and then as friends.
TEST_F(Formations, AreFormedAndRaisedAndCount) {
    openFormations({{.id = 2, .level = 2}, {.id = 6, .level = 1}});
    ASSERT_TRUE(play("shot formations.png"));
    EXPECT_EQ(marks(10), (Tags{22, 23}));
    EXPECT_EQ(marks(20), (Tags{20, 21, 22, 24}));
    EXPECT_EQ(text(card(20), 3) + text(card(20), 4), "未获得2人阵");
    EXPECT_EQ(text(card(20), 6) + text(card(20), 7) + text(card(20), 8) + text(card(20), 9),
              "生    命:+250物    防:+12");
    EXPECT_EQ(shownOf(card(20), {10, 11, 12, 13, 15, 16, 17, 18}), (Tags{15, 16}));

    const unsigned strength = hero().GetSingleValue(SingleValue_Combat);
    const int life = hero().famousSubject->battleShare[BattleDataExClassify::MaxLife].x;
    ASSERT_TRUE(play("tap FamousFormationIconCtl\"组成\" 2\nexpect \"LV.1\" 5\nshot formed.png"));
    EXPECT_EQ(takeRequests(), (Ids{kRaiseFormation.id, kLogAction.id}));
    EXPECT_EQ(hero().famousSubject->battleShare[BattleDataExClassify::MaxLife].x, life + 250);
    EXPECT_GT(hero().GetSingleValue(SingleValue_Combat), strength);
    EXPECT_EQ(marks(20), Tags{26}) << "the other must become a friend";
    EXPECT_EQ(member(20, 15) + " " + member(20, 16), "益友/益友 初识/益友");
    EXPECT_EQ(colourOf(findControl(card(20), 15), 4), (engine::Rgb{0, 255, 0}));
    EXPECT_EQ(colourOf(findControl(card(20), 16), 4), (engine::Rgb{255, 255, 255}));
    EXPECT_TRUE(findControl(card(20), 11911));
    ASSERT_TRUE(play("wait 1.2"));
    EXPECT_FALSE(findControl(card(20), 11911));

    change([](ServerHero& hero) { hero.famous.met[1].level = 2; });
    NetPacket_ChangeFamous closer;
    closer.operation = closer.relationChanged;
    closer.famousId = 6;
    closer.relationLevel = 2;
    receive(closer);
    EXPECT_TRUE(shows(dialog().find(17008), 3));
    ASSERT_TRUE(play("wait 0.5\ntap FamousFormationIconCtl\"升级\" 2\nexpect \"LV.2\" 5"));
    EXPECT_EQ(marks(20), Tags{26}) << "there is no third level";
    EXPECT_EQ(member(20, 15), "益友/益友");
}

TEST_F(Formations, ShowAllOrThoseObtainedAndWhatTheyGive) {
    openFormations({{.id = 2}}, {22});
    EXPECT_EQ(cards().getUnitCounts(), 2);
    ASSERT_TRUE(play("tap CFamousFormationLayer\"已获得\" 2\nwait 0.5"));
    EXPECT_EQ(cards().getUnitCounts(), 1);
    EXPECT_EQ(text(card(20), 3), "LV.2");
    ASSERT_TRUE(play("tap \"阵法属性\" 2\nwait 0.5\nshot sum.png"));
    const auto* sum = find<CFamousFormationAttributeLayer>();
    EXPECT_EQ(text(sum->find(1000), 1) + text(sum->find(1000), 2), "生    命:+500");
    EXPECT_EQ(text(sum->find(1001), 1) + text(sum->find(1001), 2), "物    防:+24");
    EXPECT_FALSE(shows(sum, 1002));
    ASSERT_TRUE(play("key back\ngone CFamousFormationAttributeLayer 2\nexpect CFamousFormationLayer"));

    hero().famousSubject->formations.clear();
    ASSERT_TRUE(play("wait 0.5\ntap \"已获得\" 2\nwait 0.3\nshot none.png\ntap \"阵法属性\" 2"));
    EXPECT_EQ(cards().getUnitCounts(), 0);
    EXPECT_EQ(takeToast(), "目前没有阵型获得属性");
    EXPECT_FALSE(sum->isVisible());
}

TEST_F(Formations, OfAnotherPlayerAreNotRaised) {
    open({{.id = 2}, {.id = 6}});
    const auto other = stl::shared_ptr<QXHeroUnit>::make();
    other->famousSubject = hero().famousSubject;
    dialog().SetMaster(other);
    ASSERT_TRUE(play("tap CFamousLayer\"阵法\" 2\nwait 0.5"));
    takeRequests();
    ASSERT_TRUE(play("tap FamousFormationIconCtl\"组成\" 2"));
    EXPECT_EQ(takeToast(), "其他人的缘分,不能操作");
    EXPECT_EQ(takeRequests(), Ids{});
    dialog().SetMaster(app().leadHero);
}

TEST_F(Formations, OfAnotherPlayerAreAddedUpForHim) {
    openFormations({{.id = 2}}, {22});
    const auto other = stl::shared_ptr<QXHeroUnit>::make();
    const auto acquaintances = stl::shared_ptr<CFamousPersonSubject>::make();
    other->famousSubject = acquaintances.get();
    dialog().SetMaster(other);
    ASSERT_TRUE(play("tap CFamousLayer\"阵法\" 2\nwait 0.5\ntap \"阵法属性\" 2"));
    EXPECT_EQ(takeToast(), "目前没有阵型获得属性");
    dialog().SetMaster(app().leadHero);
}

// More families than a page holds, with shares, more stats than a card shows, and persons without number.
class FullFormations : public Formations {
    void SetUp() override {
        Formations::SetUp();
        XString table = "<table>", item;
        for (int id = 1; id <= 6; ++id) {
            item.Format(
                "<item ID='%d' Guid='00000039-0000-0000-0000-00000000000%d' strFormationName='金兰结义之盟'"
                " FormationLev1='00000039-0000-0000-0000-00000000000%d' nLv='1' nQuality='%d'"
                " Icon='ui/icon/wine.png'><BD MaxLife='%d' MaxMana='30' Critical='0,155' MoveSpeed='0,155'"
                " Stiff='7' Strenth='9'/>",
                id, id, id, id - 1, id * 100'000);
            table += item;
            for (int person = 1; person <= 5; ++person) {
                item.Format("<FamousFormation GUID='00000023-0000-0000-0000-00000000000%d' state='5'/>",
                            person);
                table += item;
            }
            table += "</item>";
        }
        writeContent("db/formationattribute.xml", (table + "</table>").c_str());
    }
};

TEST_F(FullFormations, KeepTheirPageAndShowFourOfEach) {
    openFormations({{.id = 1, .level = 5}}, {1, 2, 3, 4, 5, 6});
    ASSERT_TRUE(play("shot many.png"));
    EXPECT_EQ(text(card(1), 4), "5人阵");
    EXPECT_EQ(text(card(1), 11) + text(card(1), 12) + text(card(1), 13), "+15%移动速度:+15%");
    EXPECT_EQ(member(1, 18), "未结识/亲密无间");
    const_cast<CommonPageScroll&>(cards()).setChoosedPageIndex(1, false, true);
    ASSERT_TRUE(play("tap CFamousFormationLayer\"已获得\" 2\nwait 0.5\nshot second.png"));
    EXPECT_EQ(cards().getChoosedPageIndex(), 1);
    ASSERT_TRUE(play("tap \"阵法属性\" 2\nwait 0.5\nshot full_sum.png"));
    const auto* sum = find<CFamousFormationAttributeLayer>();
    EXPECT_EQ(text(sum->find(1002), 2), "+90") << "each share is rounded by itself";
    EXPECT_EQ(text(sum->find(1004), 1), "硬    直:");
    EXPECT_FALSE(shows(sum, 1005)) << "strength is none of them";
}

// ---- In English, on a small screen

using SmallEnglishFamous = SmallEnglish<FamousVisits>;

TEST_F(SmallEnglishFamous, CanBeRead) {
    open({{.id = kPu, .relation = 40, .level = 4}, {.id = 6}, {.id = 7}}, [](ServerHero& hero) {
        hero.skills.others = {6003, 6001, 6002};
    });
    auto tap = [](const char* text) { return play("tap CFamousLayer" + quoted(text) + " 2\nwait 0.6"); };
    ASSERT_TRUE(play("shot en_list.png"));
    ASSERT_TRUE(tap("寻访") && play("shot en_visits.png"));
    ASSERT_TRUE(tap("阵法") && play("shot en_formations.png"));
    ASSERT_TRUE(tap("援助技") && play("shot en_skills.png"));
    dialog().OpenFamousInfoDialog(kPu);
    ASSERT_TRUE(play("wait 1.5\nshot en_info.png\ntap #994\"Gifts\" 2\nwait 1\nshot en_presents.png"));
}

}  // namespace
