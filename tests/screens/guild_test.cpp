// The guild dialog, with a hero who has no guild, is one of its members, or leads it.
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Dialog/guild/guild_layer.h"
#include "Classes/subject/qx_subject_guild.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

enum Tag {
    kTabs = 26001,
    kNoGuild = 26002,
    kCombat = 102,
    kInfoTab = CGuildLayer::kInfoTab,
    kListTab = CGuildLayer::kListTab,
    kActivityTab = CGuildLayer::kActivityTab,
    kApplicantTab = CGuildLayer::kApplicantTab,
    kDot = 3,
};

class GuildDialog : public TownScreenTest {
protected:
    // 0: in none.
    void open(int position) {
        logIn([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 5000;
            if (position == GuildPosition_None) return;
            hero.society.guild = {.name = "Cranes", .announcement = "Fly"};
            hero.society.guild.members = {{"Lin", position, 50}, {"Mei", 3, 90}, {"Ox", 3, 20}};
            if (position != GuildPosition_Master) hero.society.guild.members[1].position = 1;
            hero.society.guild.applicants = {"铁牛", "沈星河"};
        });
        ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
        hud().closeAllUI();
        takeToast();
        hud().openGuildDialog();
        quieten();
        ASSERT_TRUE(play("wait CGuildLayer 5\nwait 0.5"));
    }
    static CGuildLayer* dialog() { return find<CGuildLayer>(); }
    static QXGuildSubject& membership() { return *hero().guildSubject; }
    static QXGuild& guild() { return *membership().guild; }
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

    NetPacket_SynchApplicant applicant;
    applicant.name = "铁牛";
    receive(applicant);
    EXPECT_TRUE(dots(kApplicantTab));
    receive(NetPacket_String(172, "铁牛"));
    EXPECT_FALSE(dots(kApplicantTab));
}

TEST_F(GuildDialog, TheMembersCombatValuesAreAddedUp) {
    open(GuildPosition_Master);
    membership().AskMemberList();
    quieten();
    int sum = 0;
    for (const QXGuildMemberInfo& member : guild().members)
        sum += int(member.combat);
    EXPECT_EQ(text(dialog(), kCombat), "总战力：" + std::to_string(sum));
}

}  // namespace
