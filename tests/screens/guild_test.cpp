// The guild dialog, with a hero who has no guild, is one of its members, or leads it.
#include "Classes/netpkt/requests/guild.h"
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/NotifyRedPoint.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/guild/edit_announcement_layer.h"
#include "Classes/UI/Dialog/guild/guild_applicant_layer.h"
#include "Classes/UI/Dialog/guild/guild_layer.h"
#include "Classes/UI/Dialog/guild/guild_member_edit.h"
#include "Classes/UI/Dialog/guild/guild_society_btns_layer.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

enum Tag {
    kHudButton = 4620,
    kTabs = 26001,
    kNoGuild = 26002,
    kCombat = 102,
    kInfoTab = CGuildLayer::kInfoTab,
    kListTab = CGuildLayer::kListTab,
    kActivityTab = CGuildLayer::kActivityTab,
    kApplicantTab = CGuildLayer::kApplicantTab,
    kDot = 3,
    kMembers = 26102,
    kGuilds = 26202,
    kApplicants = 26401,
    kAnnouncement = 26109,
    kLeave = 26101,
    kAnnounce = 26110,
    kDismiss = 26111,
};

class GuildDialog : public TownScreenTest {
protected:
    // 0: in none.
    void open(int position) {
        enter(position);
        openDialog();
    }
    void enter(int position) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 5000;
            if (position == GuildPosition_None) return;
            hero.society.guild = {.name = "Cranes", .announcement = "Fly"};
            hero.society.guild.members = {{"Lin", position, 50}, {"Mei", 3, 90}, {"Ox", 3, 20}};
            if (position != GuildPosition_Master) hero.society.guild.members[1].position = 1;
            hero.society.guild.applicants = {"铁牛", "沈星河"};
        });
    }
    void openDialog() {
        openGuildDialog();
        quieten();
        ASSERT_TRUE(play("wait CGuildLayer 5\nwait 0.5"));
    }
    static CGuildLayer* dialog() { return find<CGuildLayer>(); }
    static QXGuildSubject& membership() { return *hero().guildSubject; }
    static QXGuild& guild() { return *membership().guild; }
    // Of a list's first page.
    static const engine::Node* row(int list, int index) {
        const auto* page =
            dynamic_cast<CommonGrid*>(findControl<CommonPageScroll>(dialog(), list)->getPage(0));
        return page ? page->getUnit(index) : nullptr;
    }
    static std::string namesIn(int list) {
        EXPECT_TRUE(play("wait 0.1"));
        std::string names;
        for (int i = 0; const engine::Node* unit = row(list, i); ++i)
            names += text(unit, 100) + " ";
        return names;
    }
    static int tab() {
        const auto* tabs = findControl<CTabControlButton>(dialog(), kTabs);
        return tabs->isVisible() ? tabs->getBtnTagByIndex(tabs->getChoosedIndex()) : 0;
    }
};

TEST_F(GuildDialog, TabsAreForMembers) {
    open(GuildPosition_None);
    EXPECT_EQ(shownOf(dialog(), {kTabs, kNoGuild, kCombat}), Tags{kNoGuild});
    NetPacket_SynchGuildInfo info;
    info.name = "Cranes";
    receive(info);
    EXPECT_EQ(shownOf(dialog(), {kTabs, kNoGuild, kCombat}), (Tags{kTabs, kCombat}));
    EXPECT_EQ(tab(), kInfoTab);
    receive(NetPacket_Null(166));
    takeBox(1);
    EXPECT_EQ(shownOf(dialog(), {kTabs, kNoGuild, kCombat}), Tags{kNoGuild});
}

TEST_F(GuildDialog, OnlyOfficersSeeWhoApplies) {
    open(GuildPosition_Member);
    membership().AskMemberList();
    quieten();
    ASSERT_TRUE(play("tap \"申请列表\" 2"));
    EXPECT_EQ(takeToast(), "你的职位过低，不能开启这个页面");
    EXPECT_EQ(tab(), kInfoTab);
    receive(NetPacket_IntString(181, GuildPosition_Elder, "Lin"));
    takeToast();
    ASSERT_TRUE(play("wait 0.5\ntap \"申请列表\" 2"));
    EXPECT_EQ(tab(), kApplicantTab);
    EXPECT_FALSE(shows(dialog(), kCombat));
    ASSERT_TRUE(play("wait 0.5\ntap \"我的宗门\" 2"));
    EXPECT_TRUE(shows(dialog(), kCombat));
}

TEST_F(GuildDialog, DotsTellOfTheDailyGiftAndOfApplicants) {
    open(GuildPosition_Master);
    const auto dots = [](int tab) { return shows(findControl(dialog(), tab), kDot); };
    EXPECT_TRUE(dots(kActivityTab));
    receive(NetPacket_IntInt(113, SingleValue_Guild, 1));
    EXPECT_FALSE(dots(kActivityTab));
    EXPECT_TRUE(dots(kApplicantTab)) << "who applied while he was away";

    const auto hudDot = [] { return shows(findControl(&hud(), kHudButton), NotifyRedPoint::kTag); };
    receive(NetPacket_String(172, "铁牛"));
    EXPECT_TRUE(dots(kApplicantTab) && hudDot());
    receive(NetPacket_String(172, "沈星河"));
    EXPECT_FALSE(dots(kApplicantTab) || hudDot());
    NetPacket_SynchApplicant applicant;
    applicant.name = "铁牛";
    receive(applicant);
    EXPECT_TRUE(dots(kApplicantTab) && hudDot());
    receive(NetPacket_Null(166));
    takeBox(1);
    EXPECT_FALSE(hudDot()) << "it was his guild's";
}

TEST_F(GuildDialog, TheMembersCombatValuesAreAddedUp) {
    open(GuildPosition_Master);
    const unsigned before = hero().GetSingleValue(SingleValue_Combat);
    change([](ServerHero& lin) { lin.spirit.trained[0] = 5000; });
    membership().AskApplicantList();  // after any request the server tells him how strong he is
    quieten();
    EXPECT_GT(hero().GetSingleValue(SingleValue_Combat), before);
    unsigned sum = hero().GetSingleValue(SingleValue_Combat);
    for (const QXGuildMemberInfo& member : guild().members)
        sum += member.name == "Lin" ? 0 : member.combat;
    EXPECT_EQ(text(dialog(), kCombat), "总战力：" + std::to_string(sum));
}

// ---- Members

TEST_F(GuildDialog, MembersAreListedByRankThenByContribution) {
    open(GuildPosition_Elder);
    EXPECT_EQ(namesIn(kMembers), "Mei Lin Ox ");
    EXPECT_EQ(shownOf(dialog(), {kLeave, kAnnounce, kDismiss}), (Tags{kLeave, kAnnounce}));
    NetPacket_SynchMember joined;
    joined.name = "Bo";
    joined.flags = GuildPosition_Member << 1;
    joined.contribution = 4'000'000'000;
    joined.profession = 9;
    receive(joined);
    EXPECT_EQ(namesIn(kMembers), "Mei Lin Bo Ox ");
    EXPECT_EQ(colourOf(row(kMembers, 2), 104), (engine::Rgb{100, 100, 100})) << "he is away";
    receive(NetPacket_IntString(179, 1, "Bo"));
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_NE(colourOf(row(kMembers, 2), 104), (engine::Rgb{100, 100, 100}));
    EXPECT_EQ(text(row(kMembers, 2), 103), "4000000000");
    receive(NetPacket_String(163, "Mei"));
    EXPECT_EQ(namesIn(kMembers), "Lin Bo Ox ");
}

TEST_F(GuildDialog, NewsOfOneMemberIsNotTheirList) {
    enter(GuildPosition_Member);
    NetPacket_SynchMember bo;
    bo.name = "Bo";
    receive(bo);
    openDialog();
    EXPECT_EQ(namesIn(kMembers), "Mei Lin Ox ");
}

TEST_F(GuildDialog, AGuildThatIsSentAgainHasItsMembersAskedFor) {
    open(GuildPosition_Member);
    change([](ServerHero& lin) { lin.society.guild.members.push_back({"Bo"}); });
    NetPacket_EnableSubject again;
    again.name = "Guild";
    again.xml = R"(<g><guild Name="Cranes" Master="Mei" Count="4"/></g>)";
    receive(again);
    quieten();
    EXPECT_EQ(namesIn(kMembers), "Mei Lin Ox Bo ");
}

TEST_F(GuildDialog, AMemberIsManagedByThoseAboveHim) {
    enum { kGiveUpSeat = 2000, kPromote, kDemote, kExpel };
    open(GuildPosition_Master);
    ASSERT_TRUE(play("tap GuildMemberUnit\"Lin\" 2"));
    EXPECT_EQ(takeToast(), "这是我自己");
    ASSERT_TRUE(play("wait 0.4\ntap GuildMemberUnit\"Ox\" 2\nwait 0.5\ntap \"管理\" 2\nwait 0.4"));
    const auto* editor = find<GuildMemberEdit>();
    ASSERT_TRUE(editor);
    const auto allowed = [&] {
        Tags tags{kGiveUpSeat, kPromote, kDemote, kExpel};
        std::erase_if(tags,
                      [&](int tag) { return !findControl<engine::MenuItem>(editor, tag)->isEnabled(); });
        return tags;
    };
    EXPECT_EQ(allowed(), (Tags{kGiveUpSeat, kPromote, kExpel}));
    ASSERT_TRUE(play("tap \"升为长老\" 2"));
    takeBox(1);
    quieten();
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(text(editor, 1004), "长老");
    EXPECT_EQ(allowed(), (Tags{kGiveUpSeat, kDemote, kExpel}));

    // The hero is an elder himself now, and Mei the master.
    receive(NetPacket_IntString(181, GuildPosition_Master, "Mei"));
    receive(NetPacket_IntString(181, GuildPosition_Elder, "Lin"));
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(allowed(), Tags{});
    receive(NetPacket_IntString(181, GuildPosition_Member, "Ox"));
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(allowed(), Tags{kExpel});
    takeToast();
    ASSERT_TRUE(play("tap \"逐出宗门\" 2"));
    takeBox(1);
    quieten();
    ASSERT_TRUE(play("wait 0.5"));
    EXPECT_FALSE(editor->isVisible()) << "he is no member any more";
    EXPECT_EQ(namesIn(kMembers), "Mei Lin ");
}

TEST_F(GuildDialog, TheButtonsOverARowActOnItsPlayer) {
    open(GuildPosition_Member);
    ASSERT_TRUE(play("tap GuildMemberUnit\"Ox\" 2\nwait 0.5"));
    EXPECT_EQ(shownOf(find<GuildSocietyBtnsLayer>(), {26051, 26052, 26053, 26054}),
              (Tags{26051, 26052, 26053}));
    takeRequests();
    ASSERT_TRUE(play("tap \"查看\" 2\nwait CTargetEquipLayer 10"));
    EXPECT_STREQ(sent(kViewPlayer)->text, "Ox");
    hud().closeAllUI();
    openGuildDialog();
    quieten();
    ASSERT_TRUE(play("wait 0.8\ntap GuildMemberUnit\"Ox\" 2\nwait 0.5\ntap \"加友\" 2"));
    EXPECT_STREQ(sent(kAddFriend)->text, "Ox");
    ASSERT_TRUE(play("drag 700,600 700,500 0.2\nwait 0.1"));
    EXPECT_FALSE(find<GuildSocietyBtnsLayer>()->isVisible()) << "the rows move away below them";
}

TEST_F(GuildDialog, TheAnnouncementIsForAll) {
    open(GuildPosition_Master);
    EXPECT_EQ(text(dialog(), kAnnouncement), "Fly");
    ASSERT_TRUE(play("tap \"写公告\" 2\nwait 0.4\ntap \"发布\" 2"));
    EXPECT_EQ(takeToast(), "请输入公告内容");
    findControl<CTextField>(dialog(), 26261)->setString("   ");
    ASSERT_TRUE(play("wait 0.4\ntap \"发布\" 2"));
    EXPECT_EQ(takeToast(), "请输入公告内容");
    findControl<CTextField>(dialog(), 26261)->setString(" Land ");
    ASSERT_TRUE(play("wait 0.4\ntap \"发布\" 2"));
    quieten();
    ASSERT_TRUE(play("wait 0.5"));
    EXPECT_EQ(text(dialog(), kAnnouncement), "Land");
    EXPECT_FALSE(find<EditAnnouncementLayer>()->isVisible());
    receive(NetPacket_String(189, ""));
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(text(dialog(), kAnnouncement), "你家宗主很懒，什么公告都没发布");
}

// ---- Other guilds

TEST_F(GuildDialog, EachPageOfTheListIsAskedForWhenItIsSeen) {
    open(GuildPosition_None);
    auto* list = findControl<CommonPageScroll>(dialog(), kGuilds);
    EXPECT_EQ(list->getPageCount(), 3);
    const auto* last = dynamic_cast<CommonGrid*>(list->getPage(2));
    EXPECT_EQ(last->getUnitCount(), 0);
    takeRequests();
    list->setChoosedPageIndex(2, true, true);
    quieten();
    EXPECT_EQ(sent(kAskForGuilds)->value2, 14);
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(last->getUnitCount(), 2);
    EXPECT_EQ(text(last->getUnit(1), 100), "16");

    // While he looks at its end the list becomes shorter, and then empty.
    NetPacket_SynchGuildList page;
    page.total = 8;
    receive(page);
    EXPECT_EQ(std::pair(list->getPageCount(), list->getChoosedPageIndex()), std::pair(2, 1));
    page.total = 0;
    receive(page);
    EXPECT_EQ(list->getPageCount(), 0);
}

TEST_F(GuildDialog, GuildsThatAreKnownAreListedBeforeTheServerAnswers) {
    open(GuildPosition_None);
    hud().closeAllUI();
    ASSERT_TRUE(play("gone CGuildLayer 2"));
    openGuildDialog();
    EXPECT_EQ(findControl<CommonPageScroll>(dialog(), kGuilds)->getPageCount(), 3);
}

TEST_F(GuildDialog, AnApplicationCanBeWithdrawn) {
    open(GuildPosition_None);
    const auto button = [](int place) {
        const engine::Node* unit = row(kGuilds, place);
        return text(unit, 105) + (findControl<engine::MenuItem>(unit, 105)->isEnabled() ? "" : "!");
    };
    EXPECT_EQ(button(4) + " " + button(3), "申 请 不可申请!");
    for (const char* after : {"取消申请", "申 请"}) {
        ASSERT_TRUE(play("tap 1098,232\nwait 0.5"));
        quieten();
        ASSERT_TRUE(play("wait 0.1"));
        EXPECT_EQ(button(4), after);
        EXPECT_EQ(button(3), "不可申请!") << "it still takes nobody";
    }
    ASSERT_TRUE(play("tap 1098,360\nexpect \"不能再加入更多的成员了\" 2"));
    takeBox(1);
    EXPECT_EQ(button(2), "申 请") << "somebody may leave it";
    NetPacket_SynchGuildInfo info;
    info.name = "Cranes";
    receive(info);
    ASSERT_TRUE(play("wait 0.5\ntap \"宗门列表\" 2"));
    EXPECT_TRUE(playUntil([&] { return button(2) == "不可申请!"; })) << button(2);
}

TEST_F(GuildDialog, AGuildNeedsAGoodNameAndGold) {
    open(GuildPosition_None);
    ASSERT_TRUE(play("tap \"创建宗门\" 2\nwait 0.5"));
    auto* name = findControl<CTextField>(dialog(), 26251);
    const auto found = [&](const char* text) {
        name->setString(text);
        EXPECT_TRUE(play("wait 0.4\ntap CreateGuildLayer\"创建宗门\" 2"));
    };
    takeRequests();
    for (const char* blank : {"", " \t\n"}) {
        found(blank);
        EXPECT_EQ(takeToast(), "请输入宗门名称");
    }
    for (const auto& [bad, refusal] :
         {std::pair("A.B", "宗门名称不能包含下列字符\n`~!@#$%^&*()=+|\\;:'\"<>,.?/"),
          {"A B", "也不能包含空格"},
          {"外挂", "宗门名称包含禁忌用词，请另外起名"}}) {
        found(bad);
        EXPECT_NE(takeBox(1).find(refusal), std::string::npos) << bad;
    }
    hero().ChgCurrency(Money_Gold, -4900);
    found("Cranes");
    EXPECT_NE(takeBox(2), "") << "he can't pay";
    EXPECT_EQ(takeRequests(), Ids{});
    hero().ChgCurrency(Money_Gold, 4900);
    NetPacket_EnableSubject stillNone;  // after a lost line
    stillNone.name = "Guild";
    stillNone.xml = "<g/>";
    receive(stillNone);
    found(" Cranes ");
    quieten();
    ASSERT_TRUE(play("wait 0.5"));
    EXPECT_EQ(tab(), kInfoTab);
    EXPECT_STREQ(guild().name, "Cranes");
}

// ---- Applicants

TEST_F(GuildDialog, TheMasterTakesInWhomHeLikes) {
    open(GuildPosition_Master);
    ASSERT_TRUE(play("tap \"申请列表\" 2"));
    quieten();
    EXPECT_EQ(namesIn(kApplicants), "铁牛 沈星河 ");
    EXPECT_EQ(text(dialog(), 26404) + " " + text(dialog(), 26402), "2/50 3/20");
    ASSERT_TRUE(play("wait 0.3\ntap \"同意\" 2"));
    quieten();
    EXPECT_EQ(namesIn(kApplicants), "沈星河 ");
    EXPECT_EQ(text(dialog(), 26402), "4/20");
    ASSERT_TRUE(play("wait 0.3\ntap GuildApplicantUnit\"沈星河\" 2\nwait 0.5"));
    EXPECT_EQ(shownOf(find<GuildSocietyBtnsLayer>(find<GuildApplicantLayer>()), {26053, 26054}), Tags{26053});
    ASSERT_TRUE(play("tap 200,500\nwait 0.3\ntap \"拒绝\" 2"));
    quieten();
    EXPECT_EQ(namesIn(kApplicants), "");
    EXPECT_TRUE(shows(dialog(), 26405)) << "nobody is left";

    const auto* open = findControl<CheckBoxButton>(dialog(), 26403);
    takeToast();
    for (const bool wanted : {false, true}) {
        ASSERT_TRUE(play("wait 0.4\ntap \"接受新的申请\" 2"));
        quieten();
        EXPECT_EQ(takeToast(), wanted ? "已允许其他玩家申请加入宗门" : "已禁止其他玩家申请加入宗门");
        EXPECT_EQ(open->getChecked(), wanted);
    }
}

}  // namespace
