// The hero and his guild: the main actions against the server, rights and news against its messages.
#include "Classes/netpkt/requests/guild.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/qx_chat.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/witness.h"

using namespace Tarnhold;

namespace {

class GuildTest : public LeadHeroTest {
protected:
    void enter(int gold = 1000, int copper = 50'000) {
        logIn([&](ServerHero& lin) {
            lin.stored(Money_Gold) = gold;
            lin.stored(Money_Copper) = copper;
        });
        listening_ = subject().event.subscribe([this](GuildEvent what, int value, const XString& text) {
            events_ +=
                std::to_string(int(what)) + (value ? "=" + std::to_string(value) : "") + text.c_str() + " ";
        });
    }

    // As a plain member of the townsmen's guild, whose members he knows.
    void join() {
        subject().ApplyGuild("听雨楼", false);
        quieten();
        subject().AskMemberList();
        takeRequests();
        takeEvents();
        takeToast();
    }

    static QXGuildSubject& subject() { return *hero().guildSubject; }
    static QXGuild& guild() { return *subject().guild; }
    static std::string lastLine() { return hero().chat->get_Chat(Chat_Guild)->lines.back().text.c_str(); }
    static int strengthShare() { return subject().battleShare[BattleDataExClassify::Strenth].x; }

    static GuildMemberNetDefine member(const char* name, int position, uint32_t contribution = 0,
                                       bool online = false) {
        return {name, 1, 1, uint8_t(position << 1 | online), contribution, 10};
    }

    // "Lin1 Bo3 ": names and positions.
    static std::string roll(const QXGuild& of = guild()) {
        std::string names;
        for (const auto& one : of.members)
            names += one.name.c_str() + std::to_string(one.position()) + " ";
        return names;
    }

    std::string takeEvents() {
        quieten();
        return std::exchange(events_, {});
    }

private:
    std::string events_;
    Tovic::Subscription listening_;
};

TEST_F(GuildTest, HeFindsAGuildJoinsTalksAndLeaves) {
    enter();
    expectRefusal(subject().LeaveGuild(), "你还未加入任何宗门");
    subject().AskGuildList(0, 0);
    quieten();
    ASSERT_TRUE(subject().ApplyGuild(subject().guildList.at(0).name, false));
    EXPECT_EQ(takeEvents(), "18 1听雨楼 4 ");
    EXPECT_EQ(takeToast(), "你加入了宗门<听雨楼>");
    EXPECT_TRUE(subject().applications.empty());
    EXPECT_EQ(strengthShare(), 4);

    subject().AskMemberList();
    EXPECT_EQ(takeEvents(), "22 22 ");
    EXPECT_EQ(roll(), "柳如烟1 铁牛2 沈星河3 Lin3 ");
    EXPECT_STREQ(subject().GetGuildPosition("柳如烟") + subject().GetGuildPosition("铁牛") +
                     subject().GetGuildPosition("Lin"),
                 "宗主长老");
    hero().chat->Chat_sayMsg(Chat_Guild, "hello", "");
    EXPECT_EQ(lastLine(), "Lin:hello");
    EXPECT_FALSE(subject().AskApplicantList());
    expectRefusal(subject().DismissGuild(), "只有宗主才能执行此操作");
    expectRefusal(subject().CreateNewGuild("Cranes"), "退出当前所在宗门才能建立新的宗门");

    receive(NetPacket_Int(420, 3));
    change([](ServerHero& lin) { lin.society.helps = 3; });
    ASSERT_TRUE(subject().LeaveGuild());
    EXPECT_EQ(takeEvents(), "0 ");
    EXPECT_EQ(std::pair(subject().guildHelpCount, serverHero().society.helps), std::pair(0, 3));
    EXPECT_EQ(takeToast(), "你离开了宗门<听雨楼>");
    EXPECT_FALSE(subject().HasGuild() || serverHero().society.guild);
    EXPECT_EQ(strengthShare(), 0);
}

TEST_F(GuildTest, HeFoundsAGuildAndLeadsIt) {
    enter(500);
    ASSERT_TRUE(subject().CreateNewGuild("Cranes"));
    EXPECT_EQ(takeEvents(), "4 19 ");
    EXPECT_EQ(takeToast(), "");
    EXPECT_TRUE(subject().IsShowCheck()) << "some have applied already";
    subject().AskMemberList();
    subject().AskApplicantList();
    takeEvents();
    expectRefusal(subject().LeaveGuild(), "宗主不能离开宗门");

    EXPECT_TRUE(subject().AgreeApplicant("铁牛") && subject().AgreeApplicant("沈星河") &&
                subject().DenyApplicant("柳如烟", false));
    EXPECT_EQ(takeEvents(), "5铁牛 5沈星河 3柳如烟 ");
    EXPECT_TRUE(subject().ChangePosition("铁牛", 2) && subject().ExpelMember("沈星河", false));
    EXPECT_TRUE(subject().ChangeApplyState(true, false) && subject().PublicAnnouncement("Fly", false));
    EXPECT_EQ(takeEvents(), "9铁牛 6沈星河 11 8Fly ");
    EXPECT_EQ(lastLine(), ":[公告]Fly");
    EXPECT_EQ(roll(), "Lin1 铁牛2 ");
    EXPECT_EQ(guild().applicants.size(), serverHero().society.guild.applicants.size());
    expectSameNumbers();

    logOut();
    enter(0);
    EXPECT_STREQ(hero().GetGuildName() + guild().master + guild().announcement, "CranesLinFly");
    EXPECT_TRUE(guild().forbidsApplications() && guild().GetMemberCount() == 2);
    EXPECT_TRUE(subject().IsShowCheck());
    subject().AskMemberList();
    takeEvents();
    ASSERT_TRUE(subject().Abdicate("铁牛"));
    EXPECT_EQ(takeEvents(), "9铁牛 17 9Lin ");
    EXPECT_EQ(takeToast(), "你被降职为【门众】");
    EXPECT_FALSE(subject().IsGuildMaster());

    receive(NetPacket_Null(166));
    EXPECT_EQ(takeEvents(), "7 ");
    EXPECT_NE(takeBox().find("你所在的宗门被解散了"), std::string::npos);
    EXPECT_FALSE(subject().CreateNewGuild("Again")) << "no gold";
}

TEST_F(GuildTest, WhatHeContributedGoesWithHisGuild) {
    enter(600);
    subject().CreateNewGuild("Cranes");
    quieten();
    subject().AskMemberList();
    quieten();
    ASSERT_TRUE(subject().Activity_Contribution(1));
    quieten();
    EXPECT_EQ(subject().get_ConsumeContribution(), 40);
    ASSERT_TRUE(subject().DismissGuild());
    quieten();
    EXPECT_EQ(subject().get_ConsumeContribution(), 0);
}

TEST_F(GuildTest, APrayerIsPaidOnceAndCountsForTheDay) {
    enter();
    join();
    Witness hall(screens<GuildScreens>().hallChanged);
    ASSERT_TRUE(subject().Activity_Contribution(1));
    EXPECT_EQ(takeRequests(), Ids{kPrayInGuild.id});
    EXPECT_EQ(takeEvents(), "15=40 23=40 9Lin 26=40 14=4030 ");
    EXPECT_EQ(hall.take(), "()()");
    EXPECT_EQ(lastLine(), ":【Lin】通过捐献，为宗门增加了【40】经验值");
    EXPECT_EQ(roll(), "柳如烟1 铁牛2 Lin3 沈星河3 ");
    EXPECT_EQ(std::pair(hero().GetCurrency(Money_Gold), subject().prayerCount), std::pair(980, 1));
    expectSameNumbers();

    receive(NetPacket_Int(188, vipTables().vipLevels[0].guildPrayers));
    expectRefusal(subject().Activity_Contribution(0), "已经达到最大祈福次数！");
    expectRefusal(subject().Activity_Contribution(6), "");
    receive(NetPacket_Int(188, 0));
    hero().ChgCurrency(Money_Copper, 19'999);
    EXPECT_TRUE(subject().Activity_TestContribution(0, false));
    EXPECT_FALSE(subject().Activity_Contribution(0));
    EXPECT_NE(takeBox().find("铜币不足"), std::string::npos);
    guild().level = 0;
    expectRefusal(subject().Activity_Contribution(1), "你还未开启宗门大厅");
    EXPECT_EQ(takeRequests(), Ids());
}

TEST_F(GuildTest, DonationsRaiseASkillAsFarAsTheGuildsLevelAllows) {
    enter();
    join();
    frame();
    const int strength = (*hero().battleData)[BattleDataExClassify::Strenth].x;
    Witness academy(screens<GuildScreens>().skillExpChanged);
    expectRefusal(subject().Activity_Material(5, 1), "此技能没达到升级条件");
    ASSERT_TRUE(subject().Activity_Material(4, 0));
    quieten();
    EXPECT_EQ(guild().skills[0].exp, 50u);
    ASSERT_TRUE(subject().Activity_Material(5, 0));
    quieten();
    frame();
    EXPECT_EQ(academy.take(), "(0)(0)(0)") << "two donations, and the level";
    EXPECT_EQ((*hero().battleData)[BattleDataExClassify::Strenth].x, strength + 4);
    expectRefusal(subject().Activity_Material(5, 0), "宗门达到4级后才可捐献");

    logOut();
    enter();
    EXPECT_EQ(std::pair(strengthShare(), guild().skills.at(0).exp), std::pair(8, 50u));
    EXPECT_EQ(subject().get_ConsumeContribution(), 190);

    takeEvents();
    NetPacket_SynchGuildInfo info;
    info.level = 2;
    info.skills = {{0, 7003}, {0, 7101}, {0, 1}};
    receive(info);
    EXPECT_EQ(strengthShare(), 0) << "the skill is beyond the guild's level";
    receive(NetPacket_Int(175, 4));
    EXPECT_EQ(takeEvents(), "17 13=4 ");
    EXPECT_EQ(strengthShare(), 12);
    EXPECT_EQ(subject().battleShare[BattleDataExClassify::MaxLife].x, 100);
    EXPECT_TRUE(subject().IsStudySkill(theAtt.table<SkillAttribute>().find(7001u)->Guid));
    expectRefusal(subject().Activity_Material(5, 0), "宗门技能已经达到最高级");
    guild().level = 1;
    expectRefusal(subject().Activity_Material(5, 0), "你还未开启宗门书院");
}

TEST_F(GuildTest, OfficersMayDoWhatTheirRankAllows) {
    enter();
    QXGuild sect;
    sect.master = "Master";
    sect.members = {{member("Master", 1)}, {member("Elder", 2)}, {member("Second", 2)}, {member("Plain", 3)}};
    sect.applicants = {{"New"}};
    const char* tooLow = "你的职位过低，不能执行此操作";

    expectRefusal(sect.PublicAnnouncement("Plain", "x", false), tooLow);
    expectRefusal(sect.ChangeApplyState("Stranger", true, false), "");
    expectRefusal(sect.Abdicate("Elder", "Plain"), "只有宗主才能执行此操作");
    expectRefusal(sect.Abdicate("Master", "Stranger"), "");
    expectRefusal(sect.ChangePosition("Master", "Plain", 1), "");
    expectRefusal(sect.ChangePosition("Elder", "Plain", 2), tooLow);
    expectRefusal(sect.ChangePosition("Master", "Plain", 2), "长老数量已达到最大");
    expectRefusal(sect.AgreeApplicant("Plain", "New"), tooLow);
    expectRefusal(sect.AgreeApplicant("Elder", "plain"), "该玩家已经是宗门成员了");
    expectRefusal(sect.DenyApplicant("Elder", "Stranger", false), "该玩家并未申请加入宗门");
    expectRefusal(sect.ExpelMember("Elder", "Stranger", false), "该玩家不是宗门成员");
    expectRefusal(sect.ExpelMember("Master", "master", false), "宗主不能被开除");
    EXPECT_EQ(takeRequests(), Ids());

    EXPECT_TRUE(sect.ChangePosition("ELDER", "second", 3) && sect.AgreeApplicant("Elder", "new"));
    EXPECT_EQ(takeRequests(), (Ids{kSetGuildPosition.id, kAgreeApplicant.id}));
    EXPECT_EQ(roll(sect), "Master1 Elder2 Second2 Plain3 ") << "only the server changes the guild";
    sect.members.resize(sect.GetMaxMemberCount());
    expectRefusal(sect.AgreeApplicant("Stranger", "New"), "不能再加入更多的成员了");
}

TEST_F(GuildTest, MembersAreSortedWhenTheirListIsComplete) {
    QXGuild sect;
    Witness total(screens<GuildScreens>().totalCombatValue);
    NetPacket_SynchGuildMemberList page;
    page.members = {member("a", 3), member("B", 3), member("z", 3, 0, true), member("rich", 3, 0x80000000)};
    sect.UpdateMemberList(page);
    EXPECT_EQ(roll(sect) + std::to_string(sect.GetMemberCount()), "a3 B3 z3 rich3 0");
    sect.UpdateMemberList(NetPacket_SynchGuildMemberList());
    EXPECT_EQ(roll(sect) + std::to_string(sect.GetMemberCount()), "rich3 z3 B3 a3 4");
    sect.UpdateMemberList(page);  // it was asked for twice
    EXPECT_EQ(roll(sect), "rich3 z3 B3 a3 ");
    sect.MemberCombatChanged("A", 15);
    EXPECT_EQ(total.take(), "(40)(45)");

    EXPECT_FALSE(sect.MemberJoinGuild(member("RICH", 3)));
    expectRefusal(sect.MemberTestContributionChange("a", -1), "你的贡献值不足");
    EXPECT_TRUE(sect.MemberTestContributionChange("rich", 1));
    EXPECT_EQ(takeToast(), "你的贡献值已达到最大，将只增加宗门经验而不增加个人贡献值");
}

TEST_F(GuildTest, NewsCountsAlsoWhileTheMembersAreUnknown) {
    enter();
    load(subject(), R"(<g><guild Name="Cranes" Master="Lin" Count="27"/></g>)");
    NetPacket_SynchMember bo;
    bo.name = "Bo";
    receive(bo);
    receive(NetPacket_String(163, "Wu"));
    receive(NetPacket_String(165, "Zhao"));
    EXPECT_EQ(guild().GetMemberCount(), 26);
    receive(NetPacket_StringString(183, "Lin", "Mei"));
    EXPECT_STREQ(guild().master, "Mei");
}

TEST_F(GuildTest, NewsIsToldInTheGuildsChat) {
    enter();
    join();
    auto expectNews = [&](const NetPacket& message, const char* events, std::string line,
                          const char* toast = "") {
        hero().chat->get_Chat(Chat_Guild)->lines = {{.name = "", .text = ":"}};
        receive(message);
        EXPECT_EQ(takeEvents(), events) << message.id;
        EXPECT_EQ(lastLine(), ":" + line);
        EXPECT_EQ(takeToast(), toast);
    };
    expectNews(NetPacket_Int(177, 5), "12=5 ", "宗门排名从【第1名】降到了【第5名】，大家要努力啊……");
    expectNews(NetPacket_Int(177, 2), "12=2 ", "宗门排名从【第5名】升到了【第2名】，大家鼓爪庆祝啊~");
    expectNews(NetPacket_Int(177, 2), "12=2 ", "");
    expectNews(NetPacket_Int(177, 0), "12 ", "");
    expectNews(NetPacket_IntString(181, 2, "lin"), "9lin ", "【lin】被升职为【长老】", "你被升职为【长老】");
    expectNews(NetPacket_IntString(181, -1, "Lin"), "", "");
    expectNews(NetPacket_IntString(181, 1, "铁牛"), "9铁牛 17 ", "【柳如烟】指定【铁牛】为新一任宗主！");
    expectNews(NetPacket_StringString(183, "铁牛", "Ox"), "", "");
    EXPECT_STREQ(guild().master, "Ox");
    expectNews(NetPacket_IntIntIntString(180, 7, 0x32, 9, "Ox"), "15=3 9Ox ",
               "【Ox】通过唤魔，为宗门增加了【3】经验值");
    const char* reward = "恭喜唤魔成功，获得今天的唤魔奖励：2贡献值";
    expectNews(NetPacket_IntIntIntString(180, 7, 0x22, 9, "Lin"), "15=5 23=7 9Lin ", reward, reward);
    expectNews(NetPacket_Int64(197, 99), "15 16 ", "");
    expectNews(NetPacket_Int(190, 2), "11 ", "", "已允许其他玩家申请加入宗门");
    expectNews(NetPacket_IntInt(194, 3 << 16 | 7, 2), "30=7 31=35 ", "");
    expectNews(NetPacket_Int(185, INT_MIN), "24=-2147483648 ", "");
    EXPECT_TRUE(subject().TestChgBit(40, false) && !subject().TestChgBit(257, false));
    NetPacket_SynchApplicant applicant;
    applicant.name = "Bo";
    expectNews(applicant, "20Bo ", "", "【Bo】申请加入宗门");
    expectNews(applicant, "20Bo ", "");
    expectNews(NetPacket_String(170, "BO"), "21BO ", "");
    expectNews(NetPacket_String(163, "Ox"), "6Ox ", "【Ox】离开了宗门，从此成为孤魂野鬼……");

    receive(NetPacket_Int(420, 2));
    expectNews(NetPacket_String(165, "Lin"), "0 ", "", "你被开除出了宗门<听雨楼>");
    EXPECT_EQ(subject().guildHelpCount, 2);
    expectNews(NetPacket_String(189, "Fly"), "0 ", "");
    expectNews(NetPacket_Int(176, 5), "", "");
}

TEST_F(GuildTest, APromotionIsNoDemotionWhileTheMembersAreUnknown) {
    enter();
    load(subject(), R"(<g Name="Cranes"/>)");
    for (auto [position, toast] : {std::pair(1, "你被升职为【宗主】"),
                                   {2, "你被升职为【长老】"},
                                   {3, "你被降职为【门众】"},
                                   {0, ""}}) {
        receive(NetPacket_IntString(181, position, "Lin"));
        EXPECT_EQ(takeToast(), toast);
    }
}

TEST_F(GuildTest, MembersChangeLevelPresenceAndStrength) {
    enter();
    join();
    Witness total(screens<GuildScreens>().totalCombatValue);
    receive(NetPacket_IntString(178, 25, "铁牛"));
    receive(NetPacket_IntString(179, 0, "铁牛"));
    receive(NetPacket_IntString(182, 7, "铁牛"));
    QXGuildMemberInfo ox;
    ASSERT_TRUE(guild().FindMemberData("铁牛", ox));
    EXPECT_EQ(std::tuple(ox.level, ox.isOnline(), ox.position()), std::tuple(25, false, 2));
    const auto own = int(hero().GetSingleValue(SingleValue_Combat));
    EXPECT_EQ(total.take(), "(" + std::to_string(2860 + 682 + 7 + own) + ")");

    receive(NetPacket_IntString(179, 2, "铁牛"));
    ASSERT_TRUE(guild().FindMemberData("铁牛", ox));
    EXPECT_EQ(std::pair(ox.isOnline(), ox.position()), std::pair(true, 2));
    EXPECT_EQ(takeEvents(), "9铁牛 9铁牛 9铁牛 ");
}

TEST_F(GuildTest, TheHerosNameLabelFollowsHisMembership) {
    enter();
    app().firstGuildName = "听雨楼";
    app().firstGuildMembers = {"Lin"};
    auto wearsIt = [] { return textsIn(hero().get_NameRoot()).find("<听雨楼>") != std::string::npos; };
    join();
    EXPECT_TRUE(wearsIt());
    receive(NetPacket_Null(166));
    EXPECT_FALSE(wearsIt());
}

TEST_F(GuildTest, TheHallAsksTheServerAndTheSeenLevelIsKept) {
    enter();
    expectRefusal(subject().Activity_Lottery(), "你还未加入任何宗门");
    join();
    EXPECT_TRUE(subject().Activity_Lottery() && subject().SureUp() && subject().OnGetTiLi() &&
                guild().setNotifyGuildLevel(2));
    EXPECT_EQ(takeRequests(), (Ids{kRaiseGuild.id, kTakeGuildStamina.id, kGuildLevelSeen.id}));
    logOut();
    enter();
    EXPECT_EQ(guild().notifiedLevel, 2u);
}

TEST_F(GuildTest, ThreeApplicationsMayWait) {
    enter();
    load(subject(), R"(<g Apply="A;B"/>)");
    expectRefusal(subject().ApplyGuild("a", false), "已向该宗门递交过申请了");
    expectRefusal(subject().CancelApply("C", false), "你未向该宗门递交过申请");
    receive(NetPacket_String(167, "C"));
    EXPECT_EQ(takeToast(), "你向宗门<C>递交了加入申请");
    expectRefusal(subject().ApplyGuild("D", false), "最多只能向3个宗门递交申请");
    receive(NetPacket_String(169, "a"));
    receive(NetPacket_String(173, "B"));
    receive(NetPacket_String(173, "D"));
    EXPECT_EQ(takeEvents(), "1C 2a 2=-1B ");
    EXPECT_EQ(subject().applications, std::vector<XString>{"C"});
}

TEST_F(GuildTest, TheListOfGuildsComesInPages) {
    enter();
    auto receivePage = [&](uint32_t start, uint32_t total, uint32_t stamp) {
        NetPacket_SynchGuildList page;
        page.start = start;
        page.total = total;
        page.stamp = stamp;
        page.guilds.assign(7, {.name = "x", .secondName = ""});
        page.rankedNames = start == 0 ? "A;B" : "C";
        receive(page);
        std::string rows;
        for (const auto& row : subject().guildList)
            rows += row.name.IsEmpty() ? "." : "x";
        return rows;
    };
    EXPECT_EQ(receivePage(0, 10, 77), "xxxxxxx...");
    EXPECT_EQ(receivePage(7, 9, 88), "xxxxxxxxx");
    EXPECT_EQ(receivePage(7, 7, 88), "xxxxxxx");
    EXPECT_EQ(receivePage(8, 7, 88), "xxxxxxx");
    EXPECT_EQ(receivePage(0, 4'000'000'000, 88), "xxxxxxx");
    EXPECT_EQ(takeEvents(), "18 18=7 18=-1 ");
    EXPECT_EQ(subject().rankedGuildNames, (std::vector<XString>{"A", "B"}));

    for (auto [start, stamp] : {std::pair(14u, 0), {7u, 77}, {7u, 77}, {14u, 0}}) {
        subject().AskGuildList(0, start);
        EXPECT_EQ(sent(kAskForGuilds)->value, stamp) << start;
    }
}

TEST_F(GuildTest, TheDocumentGivesTheWholeGuildItsNameOrNone) {
    enter();
    const char* whole =
        R"(<g Contribute="5" Bit="-2" MyBit="9"><guild Name="Cranes" Lev="0x102" ClearTime="-7">
        <GuildSkill Skill="00000007-0000-0000-0000-000000007002" nCur="010"/><GuildSkill nCur="1"/></guild></g>)";
    load(subject(), whole);
    load(subject(), whole);
    ASSERT_EQ(guild().skills.size(), 1u);
    EXPECT_EQ(std::tuple(guild().level, guild().clearTime, guild().skills[0].exp), std::tuple(2, -7, 8u));
    EXPECT_EQ(strengthShare(), 8);

    XmlNode saved;
    subject().SerializeXml(saved, 0, 1);
    EXPECT_STREQ(saved.FindAttribValue("Contribute") + saved.FindAttribValue("MyBit"), "5-2");
    EXPECT_TRUE(saved.attribCount() == 2 && saved.children().empty());

    load(subject(), R"(<g Name="Herons"/>)");
    EXPECT_STREQ(subject().GetGuildName(), "Herons");
    load(subject(), "<g/>");
    EXPECT_FALSE(subject().HasGuild());
    EXPECT_EQ(strengthShare(), 0);
}

}  // namespace
