// Arena leaders, title holders and the first guild, as the server names them.
#include "tests/game/town_test.h"

using namespace Tarnhold;

namespace {

using Titles = BeforeTownTest;

TEST_F(Titles, AnArenaLeaderHasHisBestPlace) {
    EXPECT_EQ(app().GetToplistIndexByName(""), 1);
    receive(NetPacket_3String(148, "An", "Bo", "Cai"));
    EXPECT_EQ(app().GetToplistIndexByName("An"), 1);
    EXPECT_EQ(app().GetToplistIndexByName("Cai"), 3);
    EXPECT_EQ(app().GetToplistIndexByName("an"), 0);
    receive(NetPacket_3String(148, "An", "Cai", "Cai"));
    EXPECT_EQ(app().GetToplistIndexByName("Cai"), 2);
    EXPECT_EQ(app().GetToplistIndexByName("Bo"), 0);
}

TEST_F(Titles, TheDuelTitleIsHeldBesideTheOthers) {
    for (int index : {4, 5, -1})
        receive(NetPacket_IntString(391, index, "An"));
    EXPECT_EQ(app().GetSortTitleNameIndex("An"), -1);
    EXPECT_TRUE(app().IsDouShenFirst("An"));
    for (int index : {3, 1})
        receive(NetPacket_IntString(391, index, "An"));
    EXPECT_EQ(app().GetSortTitleNameIndex("An"), 1);
    EXPECT_EQ(app().GetSortTitleNameIndex("Bo"), -1);
    EXPECT_FALSE(app().IsDouShenFirst("Bo"));

    EXPECT_STREQ(GameApp::GetTitleByIndex(4), "至尊斗神");
    EXPECT_STREQ(GameApp::GetTitleByIndex(5), "");
    EXPECT_STREQ(GameApp::GetTitleByIndex(-1), "");
}

TEST_F(Titles, TheFirstGuildFollowsEveryChange) {
    auto rankOf = [](const char* name) {
        XString guild = "?", rank = "?";
        bool member = app().IsFirstGuildMember(name, guild, rank);
        EXPECT_STREQ(guild, member ? "Cranes" : "?");
        return rank;
    };
    NetPacket_FirstGuildList whole;
    whole.guild = "Cranes";
    whole.leader = "An";
    whole.members = {"Bo"};
    whole.elders = {"An", "Cai"};
    receive(whole);
    EXPECT_STREQ(rankOf("An"), "宗主");

    enum { joins = 1, leaves, becomes };
    enum { leader = 1, elder, member };
    const struct {
        uint8_t mode;
        int list;
        const char *name, *rank;
    } changes[] = {
        {joins, member, "Du", ""},       {joins, leader, "Du", ""},       {leaves, member, "Du", ""},
        {leaves, elder, "Du", ""},       {leaves, member, "Du", "?"},     {becomes, elder, "Bo", "长老"},
        {leaves, elder, "Bo", "?"},      {becomes, member, "Cai", ""},    {leaves, member, "Cai", "?"},
        {becomes, elder, "Fei", "长老"}, {joins, member, "Fei", ""},      {joins, elder, "Gu", "长老"},
        {4, member, "Hu", "?"},          {becomes, leader, "Hu", "宗主"},
    };
    for (const auto& change : changes) {
        NetPacket_FirstGuildList packet;
        packet.mode = change.mode;
        packet.changedList = change.list;
        packet.changedName = change.name;
        receive(packet);
        EXPECT_STREQ(rankOf(change.name), change.rank) << "change " << &change - changes;
    }
    EXPECT_STREQ(rankOf("An"), "长老");
    receive(whole);
    EXPECT_STREQ(rankOf("Fei"), "?");
    EXPECT_STREQ(rankOf("Gu"), "?");
}

}  // namespace
