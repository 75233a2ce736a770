// What a member does for his guild and has from it: the day's gift, prayers, donations for its skills, and
// help in a stage.
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/guild/guild_activity_layer.h"
#include "Classes/UI/Dialog/guild/guild_ceremony_layer.h"
#include "Classes/UI/Dialog/guild/guild_contribution_layer.h"
#include "Classes/UI/Dialog/guild/guild_hall_layer.h"
#include "Classes/UI/Dialog/guild/guild_help_layer.h"
#include "Classes/UI/Dialog/guild/guild_help_unit.h"
#include "Classes/UI/Dialog/guild/guild_layer.h"
#include "Classes/UI/Dialog/guild/guild_learning_layer.h"
#include "Classes/UI/Dialog/guild/guild_lottery_layer.h"
#include "Classes/UI/Dialog/stages/battle_dlevel_choose_layer.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/qx_chat.h"
#include "engine/menu.h"
#include "localserver/battle.h"
#include "localserver/calendar.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class GuildWorks : public TownScreenTest {
protected:
    void logInAsMember(int guildLevel) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 5000;
            hero.stored(Money_Copper) = 900'000;
            hero.progress.completed = {1, 2, 3};
            hero.society.guild = {.name = "Cranes", .level = guildLevel, .exp = 3990};
            hero.society.guild.members = {{"Lin", 3, 50}, {"铁牛", 3, 20}, {"柳如烟", 1, 90}};
            hero.society.guild.skills = {{7001, 150}, {7101, 0}};
        });
    }
    void openActivities(int guildLevel) {
        logInAsMember(guildLevel);
        openGuildDialog();
        membership().AskMemberList();
        quieten();
        ASSERT_TRUE(play("wait CGuildLayer 5\nwait 0.5\ntap #26300 2\nwait 0.5"));
        takeRequests();
    }
    void openHelpers() {
        logInAsMember(2);
        openBattleStageChooseDialog();
        frame(0.1f, 10);
        find<CBattleStageChooseLayer>()->openDLevChoose(1);
        ASSERT_TRUE(play("wait 0.5\ntap " + quoted("宗门援助") + " 2\nwait 0.5"));
        quieten();
    }

    static std::string tapText(const char* chinese) { return "tap " + quoted(chinese) + " 2\nwait 0.5\n"; }
    static QXGuildSubject& membership() { return *hero().guildSubject; }
    static bool enabled(const engine::Node* control, int tag) {
        return findControl<engine::MenuItem>(control, tag)->isEnabled();
    }
};

// ---- The activities

TEST_F(GuildWorks, TheGuildsLevelOpensItsActivities) {
    openActivities(1);
    const Tags locks = {26306, 26305, 26309, 26313, 26307};
    EXPECT_EQ(shownOf(find<CGuildLayer>(), locks), Tags{26313});
    ASSERT_TRUE(play("tap 503,320\nwait 0.5"));
    EXPECT_FALSE(find<CGuildLearningLayer>());
    receive(NetPacket_Int(175, 3));
    EXPECT_EQ(shownOf(find<CGuildLayer>(), locks), Tags{});
    ASSERT_TRUE(play("tap 503,320\nwait CGuildLearningLayer 2\nwait 0.5\nkey back\nwait 0.5"));
}

// Another layout may have buttons for more than there is.
TEST_F(GuildWorks, WhatIsYetToComeSaysSo) {
    openActivities(1);
    auto* page = find<GuildActivityLayer>();
    for (const char* name : {"HouShanBtn", "NeiTangBtn"}) {
        (page->*page->getMenuSelectorFunc(name))(nullptr);
        EXPECT_EQ(takeToast(), "此功能还未开启");
    }
}

TEST_F(GuildWorks, ItGrowsWithEachDay) {
    logInAsMember(2);
    change([](ServerHero& hero) {
        hero.society.guild.saving = 250;
        --hero.day;
    });
    logOut();
    logIn();
    membership().AskMemberList();
    quieten();
    const QXGuild& guild = *membership().guild;
    EXPECT_EQ(std::tuple(guild.exp, guild.saving, guild.GetMemberCount()),
              std::tuple(3990u + 250 + 2 * 100, 0u, 4));
}

TEST_F(GuildWorks, ANewLevelOfTheGuildIsNewsOnce) {
    openActivities(2);
    const auto hasNews = [] { return shows(findControl(find<CGuildLayer>(), 26330), 7); };
    EXPECT_TRUE(hasNews());
    EXPECT_EQ(serverHero().society.guild.notifiedLevel, 2);
    ASSERT_TRUE(
        play("tap #26330 2\nwait CGuildGongGaoLayer 2\nwait 0.5\nkey back\ngone CGuildGongGaoLayer 2\n"
             "tap #26100\nwait 0.5\ntap #26300\nwait 0.5"));
    EXPECT_FALSE(hasNews());
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(GuildWorks, TheSavingsAreClearedAtMidnight) {
    openActivities(2);
    receive(NetPacket_Int(196, 250));
    EXPECT_EQ(text(find<CGuildLayer>(), 26310), "250/1000");
    const auto left = [] { return findControl<TimeCountCtl>(find<CGuildLayer>(), 26311)->getLastSecs(); };
    EXPECT_NEAR(left(), localserver::secondsToNextDay(), 5);
    receive(NetPacket_Int64(197, 1000));
    EXPECT_EQ(text(find<CGuildLayer>(), 26310), "0/1000");
    EXPECT_EQ(left(), 0u);
}

// ---- The hall

class GuildHall : public GuildWorks {
protected:
    enum Tag {
        kRaise = 101,
        kTake = 4114,
        kTaken = 4116,
        kNextLevel = 4115,
        kGuildBox = 1001,
        kPrayers = 1002
    };

    void openHall() {
        openActivities(2);
        ASSERT_TRUE(play(tapText("宗门大厅")));
    }
    static CGuildHallLayer* hall() { return find<CGuildHallLayer>(); }
    static std::string levelAndExp() {
        const auto* box = findControl(hall(), kGuildBox);
        return text(box, 3) + " " + text(box, 5) + (enabled(hall(), kRaise) ? " ready" : "");
    }
    static const engine::Node* prayer(int kind) {
        return findControl(findControl(hall(), kPrayers), 2 + kind);
    }
    static std::string count() { return text(prayer(2), 6); }
};

TEST_F(GuildHall, APrayerRaisesTheGuildAndTheDayHasOneGift) {
    openHall();
    EXPECT_EQ(levelAndExp(), "2 3990/4000");
    EXPECT_EQ(count(), "VIP0特权次数：0/1次");
    ASSERT_TRUE(play("tap CGuildHallLayer\"祈福\""));
    quieten();
    EXPECT_EQ(levelAndExp(), "2 4000/4000 ready");
    EXPECT_EQ(count(), "VIP0特权次数：1/1次");
    EXPECT_FALSE(enabled(prayer(0), 3) || enabled(prayer(1), 3) || enabled(prayer(2), 3));
    hero().ModifySingleValue(SingleValue_VipLevel, 2);
    EXPECT_EQ(count(), "VIP2特权次数：1/2次");
    EXPECT_TRUE(enabled(prayer(0), 3) && enabled(prayer(1), 3) && enabled(prayer(2), 3));
    hero().ModifySingleValue(SingleValue_VipLevel, 0);
    ASSERT_TRUE(play("wait 0.5\n" + tapText("提升宗门")));
    quieten();
    EXPECT_EQ(levelAndExp(), "3 0/9000");

    const unsigned stamina = hero().GetSingleValue(SingleValue_Stamina);
    ASSERT_TRUE(play(tapText("领取")));
    quieten();
    EXPECT_TRUE(shows(hall(), kTaken) && !enabled(hall(), kTake));
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Stamina), stamina + 15);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 5006);
    EXPECT_FALSE(shows(findControl(find<CGuildLayer>(), 26302), 1))
        << "the way to the hall still has its dot";
    expectSameNumbers();
    logOut();
    logIn();
    EXPECT_FALSE(membership().IsShowStationNotify()) << "he is offered it again";
}

TEST_F(GuildHall, TheLastLevelsRowServesAllBeyondIt) {
    openHall();
    const struct {
        int level;
        const char *shown, *next;
    } cases[] = {
        {9, "9 3990/81000", "宗门达到10级"}, {10, "10 3990/100000", ""}, {200, "200 3990/100000", ""}};
    for (const auto& c : cases) {
        receive(NetPacket_Int(175, c.level));
        EXPECT_EQ(levelAndExp(), c.shown);
        EXPECT_EQ(text(hall(), kNextLevel), c.next);
    }
    receive(NetPacket_Int(188, 5));
    EXPECT_EQ(count(), "VIP0特权次数：1/1次");
}

// ---- The academy

class GuildAcademy : public GuildWorks {
protected:
    void openAcademy(int guildLevel) {
        openActivities(guildLevel);
        ASSERT_TRUE(play(tapText("宗门书院")));
    }
    static CGuildLearningLayer* academy() { return find<CGuildLearningLayer>(); }
    static SkillIconCtl* icon(int index) {
        return dynamic_cast<SkillIconCtl*>(findControl<CommonPageScroll>(academy(), 16002)->getUnit(index));
    }
    // The skill's level and the next, the material, and the guild's level that is needed.
    static std::string chosen() {
        return text(academy(), 1017) + " " + text(academy(), 1019) + " " + text(academy(), 1009) + " " +
               text(academy(), 1007);
    }
};

TEST_F(GuildAcademy, ADonationRaisesTheChosenSkill) {
    openAcademy(3);
    EXPECT_FALSE(icon(0)->getLocked() || icon(1)->getLocked());
    EXPECT_EQ(chosen(), "1 2 150/200 2");
    icon(1)->clickEvent(icon(1), engine::touch::kClick);
    EXPECT_TRUE(icon(1)->getChildByTag(SkillIconCtl::kSkillChooseTag)->isVisible());
    EXPECT_EQ(chosen(), "1 2 0/200 3");

    const int life = (*hero().battleData)[BattleDataExClassify::MaxLife].x;
    ASSERT_TRUE(play("wait 0.5\n" + tapText("捐献仙材")));
    GuildContributionLayer& donations = *find<GuildContributionLayer>();
    findControl<engine::MenuItem>(findControl(&donations, 4), 3)->activate();
    quieten();
    frame();
    EXPECT_EQ(chosen(), "2 3 0/800 5");
    EXPECT_EQ((*hero().battleData)[BattleDataExClassify::MaxLife].x, life + 100);
    EXPECT_TRUE(donations.isVisible());

    receive(NetPacket_IntInt(200, 199, 0));
    EXPECT_EQ(chosen(), "2 3 0/800 5") << "another skill's news";
    ASSERT_TRUE(
        play("wait 0.5\nkey back\ngone GuildContributionLayer 2\nkey back\ngone CGuildLearningLayer 2"));
}

TEST_F(GuildAcademy, WhatTheGuildsLevelDoesNotAllowIsLocked) {
    openAcademy(2);
    EXPECT_TRUE(!icon(0)->getLocked() && icon(1)->getLocked());

    // With more skills than the table nobody knows which is which, and an unknown one has nothing to tell.
    NetPacket_SynchGuildInfo info;
    info.level = 4;
    info.skills = {{5, 7003}, {0, 7101}, {0, 1'000'000}};
    receive(info);
    academy()->setVisible(true);
    EXPECT_FALSE(icon(0)->getLocked() || icon(1)->getLocked() || icon(2)->getLocked());
    EXPECT_EQ(chosen(), "3 3 0/0 4");
    EXPECT_FALSE(icon(2)->getSkillAtt());
    icon(2)->clickEvent(icon(2), engine::touch::kClick);
    EXPECT_EQ(chosen(), "3 3 0/0 4");
}

// ---- Help in a stage

class GuildHelp : public GuildWorks {
protected:
    static GuildHelpLayer* list() { return find<GuildHelpLayer>(); }
    static std::string ownLife() {
        return std::to_string((*hero().battleData)[BattleDataExClassify::MaxLife].x);
    }
    static std::string names() {
        const auto* rows = findControl<CommonPageScroll>(list(), 310001);
        std::string all;
        for (const auto& row : dynamic_cast<CommonGrid*>(rows->getPage(0))->getUnits())
            all += text(row, 1) + " ";
        return all;
    }
    static void callTheFirst() {
        ASSERT_TRUE(play("tap GuildHelpUnit\"查看\" 2\nwait 0.5\ntap " + quoted("请求援助") + " 2"));
    }
    void expectHelpOnBothSides() {
        ASSERT_TRUE(playUntil([] { return hero().battleManager && !find<LoadingLayer>(); }));
        quieten();
        server.change([](localserver::World& world) {
            EXPECT_TRUE(world.battle->isHelped);
            EXPECT_EQ(ownLife(), std::to_string(world.battle->hero().maxLife()));
        });
    }
};

TEST_F(GuildHelp, TheStrongestComesFirstAndHelpsOnce) {
    openHelpers();
    EXPECT_EQ(names(), "柳如烟 铁牛 ");
    EXPECT_EQ(text(list(), 310010), "宗门援助次数:3");
    ASSERT_TRUE(play("tap GuildHelpUnit\"查看\" 2\nwait 0.5"));
    quieten();
    EXPECT_EQ(text(list(), 310101), "柳如烟");
    const std::string life = text(list(), 310104);
    ASSERT_TRUE(play(tapText("请求援助")));
    quieten();
    EXPECT_EQ(hero().chat->get_Chat(Chat_Guild)->lines.back().text,
              "Lin:Lin请求柳如烟援助，副本轻轻松松5星过关");
    EXPECT_EQ(sent(kLogAction).value().value, int(Log_StageEntry));
    EXPECT_TRUE(hero().figures->guildHelp);
    EXPECT_EQ(ownLife(), life);
    hero().figures->FlushBD();  // he may reach a new level
    EXPECT_EQ(ownLife(), life);
    winBattle();
    EXPECT_FALSE(hero().figures->guildHelp);
    EXPECT_EQ(membership().getHelpsLeft(), 2);
    EXPECT_EQ(serverHero().society.helps, 1);
    EXPECT_NE(ownLife(), life);
}

// The line breaks before the server has answered.
TEST_F(GuildHelp, HeCallsWhomHeSeesForTheLevelThatHeHasChosen) {
    const auto reconnect = [&] {
        ASSERT_TRUE(play("tap \"重连\" 5"));
        ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
        quieten();
    };
    openHelpers();
    ASSERT_TRUE(play("tap GuildHelpUnit#0\"查看\" 2\nwait 0.5\nkey back\nwait 0.5"));
    quieten();
    find<GuildHelpUnit>()->clickEvent("铁牛");
    app().gameClient.Close();
    EXPECT_EQ(text(list(), 310101), "") << "not the one before";
    EXPECT_FALSE(enabled(list(), 310111));
    reconnect();
    EXPECT_EQ(text(list(), 310101), "铁牛");

    const unsigned level = find<CBattleDLevelChooseLayer>()->getChosenLevel();
    findControl<engine::MenuItem>(list(), 310111)->activate();
    app().gameClient.Close();
    find<CBattleStageChooseLayer>()->openDLevChoose(2);
    EXPECT_FALSE(hero().figures->guildHelp);
    reconnect();
    ASSERT_TRUE(playUntil([] { return hero().figures->guildHelp; }));
    EXPECT_EQ(app().get_Battle()->GetBattleStageDLevelId(), level);
}

// He waits for the answer, and looks at the list again.
TEST_F(GuildHelp, BothSidesKnowThatHeIsHelped) {
    openHelpers();
    server.misbehave({.delay = std::chrono::milliseconds(300)});
    callTheFirst();
    EXPECT_FALSE(hero().battleManager);
    list()->setVisible(true);
    expectHelpOnBothSides();
}

TEST_F(GuildHelp, WhomHeHasCalledComesAlsoWhenTheLineBreaksOnTheWay) {
    openHelpers();
    server.misbehave({.drop = {kEnterStage.id}});
    callTheFirst();
    ASSERT_TRUE(play("tap \"重连\" 5"));
    ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
    quieten();
    EXPECT_FALSE(hero().figures->guildHelp) << "he is still in town";
    app().netSend(kEnterStage(11, 1));
    expectHelpOnBothSides();
}

TEST_F(GuildHelp, AllOfALargeGuildCanBeSeen) {
    openHelpers();
    for (uint32_t i = 0; i < 64; ++i) {
        QXGuildMemberInfo member;
        member.name = "一二三四五六" + numberText(i);
        member.level = 999;
        member.profession = uint8_t(i);
        member.combat = 2'000'000'000 + i;
        membership().guild->members.push_back(member);
    }
    membership().event(GuildEvent::MemberList, 0, "");
    ASSERT_TRUE(
        play("wait 0.2\nexpect \"一二三四五六63\"\nshot guild_helpers_many.png\n"
             "drag 500,150 500,600 0.3\nwait 1\ngone \"一二三四五六63\""));
    std::erase_if(membership().guild->members, [](const auto& member) { return member.name != "Lin"; });
    membership().event(GuildEvent::MemberList, 0, "");
    ASSERT_TRUE(play("expect \"宗门里还没有别人\" 2\nshot guild_helpers_none.png"));
}

TEST_F(GuildHelp, TheGuildsLevelSaysHowOften) {
    const std::pair<int, int> cases[] = {{-1, 0}, {0, 0}, {1, 3}, {3, 3}, {4, 4}, {9, 5}, {10, 6}, {255, 6}};
    for (const auto& [level, helps] : cases)
        EXPECT_EQ(QXGuildSubject::helpsEachDay(level), helps) << level;

    openHelpers();
    receive(NetPacket_Int(420, 5));
    ASSERT_TRUE(play("tap GuildHelpUnit\"查看\" 2\nwait 0.5"));
    takeRequests();
    ASSERT_TRUE(play(tapText("请求援助")));
    EXPECT_EQ(takeToast(), "今日援助次数已用尽");
    EXPECT_EQ(takeRequests(), Ids{});
}

// ---- What nothing opens yet

class GuildFairs : public GuildWorks {
protected:
    // With a control for each of these tags, in a row.
    template <class Dialog>
    Dialog* open(const char* buttons, const std::string& controls) {
        writeContent("ui/config/fair.xml", "<dialog>" + std::string(buttons) + controls + "</dialog>");
        return UIXMLMgr::createLayerWithXmlByPath<Dialog>("ui/config/fair.xml", &hud());
    }
    static std::string row(const char* control, int firstTag, int count) {
        std::string all;
        for (int i = 0; i < count; ++i)
            all += "<child " + std::string(control) + " t=\"" + std::to_string(firstTag + i) +
                   "\" position=\"1,1," + std::to_string(100 * i) + ",0,0,0\"/>";
        return all;
    }
    static void tell(int event, int value, const char* text = "") {
        membership().event(GuildEvent(event), value, text);
    }
};

TEST_F(GuildFairs, ACeremonyShowsWhoSitsWhereAndEndsAfterFiveSeconds) {
    logInAsMember(2);
    auto* fair = open<GuildCeremonyLayer>(
        R"(<child ctype="lbbtn" t="29001" callback="Ceremony"/><child ctype="lbbtn" t="29002"/>)",
        row(R"(common_type="common_ceremony_icon")", 29003, 6) + row(R"(ctype="node")", 29009, 2));
    ASSERT_TRUE(fair);
    const auto sitting = [&](int seat) { return text(findControl(fair, 29003 + seat), 2); };
    tell(27, 5, "*");
    tell(27, 6, "Lin");
    tell(27, 0, "Lin");
    EXPECT_EQ(sitting(5) + sitting(0), "门众Lin");
    tell(28, 0);
    EXPECT_TRUE(shows(fair, 29009) && !shows(fair, 29010) && !enabled(fair, 29001));
    frame(0.1f, 55);
    EXPECT_EQ(sitting(5) + sitting(0), "");
    EXPECT_TRUE(!shows(fair, 29009) && shows(fair, 29010) && enabled(fair, 29001));
}

TEST_F(GuildFairs, TheLightStopsAtThePrizeThatWasWon) {
    logInAsMember(2);
    auto* fair = open<GuildLotteryLayer>(
        R"(<child ctype="lbbtn" t="29009" callback="Lottery"/><child common_type="price" t="29010"/>)",
        row(R"(ctype="node")", 29001, 8) + row(R"(ctype="node")", 29012, 1));
    ASSERT_TRUE(fair);
    EXPECT_STREQ(findControl<IconValueCtl>(fair, 29010)->getString(), "50");
    const engine::Node* light = findControl(fair, 29012);
    findControl<engine::MenuItem>(fair, 29009)->activate();
    EXPECT_FALSE(enabled(fair, 29009));
    tell(30, 8);
    frame(0.05f, 20);
    EXPECT_EQ(light->getPosition().x, 0) << "there is no such prize";
    tell(30, 5);
    tell(31, 7 << 4 | ValueIcon_Gold);
    ASSERT_TRUE(playUntil([&] { return enabled(fair, 29009); }));
    EXPECT_EQ(light->getPosition(), findControl(fair, 29001 + 5)->getPosition());
}

// ---- In both languages

using GuildWorksLooks = Looks<GuildWorks>;

TEST_P(GuildWorksLooks, EveryTextCanBeRead) {
    openActivities(2);
    EXPECT_TRUE(play(shot("guild_activities") + tapText("宗门大厅") + shot("guild_hall") +
                     "key back\nwait 0.5\n" + tapText("宗门书院") + shot("guild_academy") +
                     tapText("捐献仙材") + shot("guild_donations") +
                     "key back\nwait 0.5\nkey back\nwait 0.5\ntap #26330" + shot("guild_notice")));
    logOut();
    openHelpers();
    EXPECT_TRUE(play(shot("guild_helpers") + tapText("查看") + shot("guild_helper")));
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, GuildWorksLooks, testing::Bool());

}  // namespace
