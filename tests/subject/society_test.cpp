// Friends and the blacklist, and the two subjects that no hero has unless he is given them.
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/home.h"
#include "Classes/subject/shops/qx_subject_hometown.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/subject/stages/qx_subject_friend_battle.h"
#include "Classes/unit/qx_playerunit.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;

namespace {

class SocietyTest : public LeadHeroTest {
protected:
    static QXSocietySubject& society() { return *hero().societySubject; }

    template <class Subject>
    static Subject& give() {
        auto subject = stl::shared_ptr<Subject>::make();
        hero().AddSubject(subject);
        return *subject;
    }
};

TEST_F(SocietyTest, PlayersAreBefriendedBlacklistedAndForgotten) {
    logIn();
    std::string events;
    auto listening =
        society().event.subscribe([&](QXSocietySubject*, SocietyEvent what, const XString& name) {
            events += std::to_string(int(what)) + name.c_str() + " ";
        });
    const struct {
        uint16_t request;
        const char *name, *toast;
        int friends;
    } steps[] = {
        {121, "铁牛", "将铁牛添加到好友成功", 2},
        {121, "铁牛", "", 2},
        {123, "铁牛", "将铁牛添加到黑名单成功", 1},
        {122, "柳如烟", "", 0},
    };
    for (auto [request, name, toast, friends] : steps) {
        app().netSend(NetPacket_String(request, name));
        quieten();
        EXPECT_EQ(takeToast(), toast);
        EXPECT_EQ(society().GetFriendsCount(), friends);
    }
    receive(NetPacket_String(124, "Nobody"));
    EXPECT_EQ(events, "0铁牛 2铁牛 0铁牛 1柳如烟 ");

    const auto before = society().players;
    logOut();
    logIn();
    EXPECT_EQ(society().players, before);
}

TEST_F(SocietyTest, MessagesAndDocumentsAgreeOnARecord) {
    logIn([](ServerHero& lin) { lin.society.acquaintances.clear(); });
    NetPacket_FlashSociety message;
    static_cast<SocietyNetDefine&>(message) = {"Bo", 1, 2, 3, 4, 5, 6, 9};
    receive(message);
    EXPECT_EQ(takeToast(), "");
    load(society(),
         R"(<s><S N="Mei" A="2,3,1,9,4,5,6"/><S N="Lin" A="1,1"/><S A="1,1"/><S N="lin" A="3"/></s>)");
    ASSERT_EQ(society().players.size(), 3u);
    EXPECT_EQ(*society().FindSociety("Mei"), *society().FindSociety("Bo"));
    EXPECT_EQ(society().FindSociety("Bo")->stealableFields, 6);
    EXPECT_FALSE(society().FindSociety("bo"));

    XmlNode saved;
    society().SerializeXml(saved, 0, 0);
    EXPECT_STREQ(saved.children()[0]->FindAttribValue("A"), "2,3,1,9,4,5,6");
    EXPECT_STREQ(saved.children()[2]->FindAttribValue("A"), "3,0,1,0,0,0,0");
}

TEST_F(SocietyTest, FriendBattlesFollowTheServer) {
    logIn();
    receive(NetPacket_Int(133, 5));
    EXPECT_FALSE(hero().QuerySubject<QXFriendBattle>());

    auto& battles = give<QXFriendBattle>();
    load(battles, "<f AB=\"0x10\">1@cave\r\n2@tomb</f>");
    EXPECT_EQ(battles.assist, 16);
    EXPECT_FALSE(battles.IsFigthable("tomb", 2));
    NetPacket_FriendBattle_SynchPassed passed;
    passed.passed = {"3@cave"};
    receive(passed);
    EXPECT_TRUE(battles.IsFigthable("tomb", 2) && !battles.IsFigthable("cave", 3));

    NetPacket_FriendBattle_FlushFriends offered;
    offered.friends = {{{"Bo", 1, 9}, {"Mei", 2, 8}, {}}};
    receive(offered);
    offered.friends = {{{"Gui", 3, 7}, {"Nobody", 99, 1}, {}}};
    receive(offered);
    EXPECT_STREQ(battles.friends[0].name + battles.friends[1].name, "GuiMei");
    EXPECT_FALSE(battles.friends[2].unit);
}

TEST_F(SocietyTest, TheHometownExchangesWhileGoldAndTurnsLast) {
    logIn([](ServerHero& lin) { lin.stored(Money_Gold) = 10'000; });
    auto& hometown = give<QXYearnHometown>();
    ASSERT_GT(hometown.get_MaxExchange(), 0);
    EXPECT_TRUE(hometown.MakeExchanged());
    receive(NetPacket_Int(134, hometown.get_MaxExchange()));
    EXPECT_FALSE(hometown.MakeExchanged());
    receive(NetPacket_Int(134, 0));
    hero().ChgCurrency(Money_Gold, hometown.get_CostGold() - 1);
    EXPECT_FALSE(hometown.MakeExchanged());
    EXPECT_EQ(takeRequests(), Ids{kYearnHometown.id});
}

}  // namespace
