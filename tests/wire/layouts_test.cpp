// What the vectors can't show: which member is which, and lists that are not as they should be. Bodies are
// worked out by hand.
#include <gtest/gtest.h>

#include "Classes/netpkt/packets.h"
#include "tests/wire/frames.h"

using namespace Tarnhold;

namespace {

template <class Message>
Message received(const std::string& body) {
    Message message;
    Bytes frame = fromHex("00000000" + body);
    NetReadStream stream(frame.data(), unsigned(frame.size()));
    EXPECT_TRUE(message.ReadStream(stream)) << body;
    EXPECT_EQ(stream.left(), 0u) << body;
    return message;
}

template <class Message>
Message passedOn(const Message& sent) {
    Message message;
    EXPECT_TRUE(readFrame(message, sent.frame()));
    return message;
}

void expectSent(const NetPacket& packet, int id, const std::string& body) {
    Bytes frame = packet.frame();
    EXPECT_EQ(Iocp::NetHeader::of(frame.data()).id, id);
    EXPECT_EQ(Bytes(frame.begin() + sizeof(Iocp::NetHeader), frame.end()), fromHex(body)) << "message " << id;
}

TEST(wireRequests, OfChat) {
    NetPacket_Msg line;
    line.channel = 1, line.text = "a", line.sender = "b", line.receiver = "c", line.vipLevel = 9;
    expectSent(line, 57, "01000000 0261 0262 0263 09");

    NetPacket_VoiceChat voice;
    voice.channel = 2, voice.sender = "a", voice.clipSize = 3, voice.seconds = 5, voice.clip = {7, 8, 9};
    expectSent(voice, 374, "02000000 0261 03000000 00000000 05000000 03000000 06070809");

    NetPacket_VoiceChat_RequestData fetch;
    fetch.clipId = 7, fetch.channel = 2;
    expectSent(fetch, 375, "07000000 02000000 00000000 00000000");
}

TEST(wireRequests, OfWalletAndStore) {
    NetPacket_WalletSynchClient wallet;
    wallet.unitIndex = 1, wallet.wallet = 5;
    expectSent(wallet, 67, "01 05 00");

    expectSent(NetPacket_Store_Version(), 376, "00 00 00 00");
    expectSent(NetPacket_StoreAll(), 379, "00 00 00000000 00000000");

    NetPacket_StoreBuy buy;
    buy.goodsId = 258, buy.countOrResult = 3;
    expectSent(buy, 380, "02010000 03000000 00000000 00000000 00000000");
}

TEST(wireRequests, OfPetsAndActivities) {
    NetPacket_GobbleUpArray feed;
    feed.pet = 1, feed.eatenPets = {2, 3}, feed.bagSlots = {300};
    expectSent(feed, 308, "02 04 04 06 02 b104");

    NetPacket_FamousVisit visit;
    visit.famousId = 7, visit.operation = visit.end;
    expectSent(visit, 255, "07000000 14000000" + std::string(64, '0'));

    NetPacket_AchievementAwardGift gift;
    gift.type = 4, gift.step = 2, gift.result = gift.invalid;
    expectSent(gift, 343, "04000000 02000000 ffffffff 0000000000000000");

    NetPacket_LoginSevenDay day;
    day.operation = day.takeGift, day.value = 6;
    expectSent(day, 386, "01000000 06000000");

    expectSent(NetPacket_LandRewardServer(7, NetPacket_LandRewardServer::series), 239, "0e 01000000");

    NetPacket_StorePage pages;
    pages.pages.resize(1);
    expectSent(pages, 377, "04 00 00 00 01 00 00");
    expectSent(NetPacket_StoreGoods(), 378, "00");

    NetPacket_Active chest;
    chest.operation = chest.goods, chest.value = 7;
    expectSent(chest, 388, "00000000 07000000 01000000");
}

TEST(wireLists, TheStoreKeepsTheFirstGoodsOfAnId) {
    std::string goods = "04 06 08 01 00 02 0c 0e 10 12 14 16 18 1a 1c 1e";
    auto store =
        received<NetPacket_StoreAll>("00 00 00000000 02000000 02" + goods + "02" + std::string(32, '0'))
            .store;
    ASSERT_EQ(store.goods.size(), 1u);
    auto& first = store.goods.at(1);
    EXPECT_EQ(first.price, 3u);
    EXPECT_EQ(first.timeLimitStart, -1);
    EXPECT_EQ(first.buyPlayerLevel, 11u);
    EXPECT_EQ(first.buyVipLevel, 12u);
    EXPECT_EQ(first.pageID, 13u);
}

TEST(wireLists, EqualKeys) {
    EXPECT_EQ(received<NetPacket_MissionDaily_Award>("06 0c 0c 14").taken, (std::set{3, 5}));

    auto progress = received<NetPacket_AchievementProgress>(
                        "02000000 0c000000 0c000000 01000000 09000000 00 0300000000000000"
                        "         0c000000 0c000000 00000000 08000000 00 0000000000000000")
                        .progress;
    ASSERT_EQ(progress.size(), 1u);
    EXPECT_EQ(progress[12].nParameter, 9);
    EXPECT_EQ(progress[12].giftFlags, 3u);

    auto sweep = received<NetPacket_SweepTen>(
        "00000000 00000000 03000000 0500000001000000 0300000002000000 0500000007000000");
    sweep.id = 404;
    expectSent(sweep, 404, "00000000 00000000 03000000 0300000002000000 0500000001000000 0500000007000000");
}

TEST(wireLists, SomeNegativeCountsMeanNone) {
    EXPECT_TRUE(received<NetPacket_AuthGoodsInfo>("0a").goods.empty());
    EXPECT_TRUE(received<NetPacket_Achievement>("efffffff1f").achievements.empty());
    EXPECT_TRUE(received<NetPacket_AchievementProgress>("ffffffff").progress.empty());
    EXPECT_TRUE(received<NetPacket_SweepTen>("00000000 00000000 feffffff").items.empty());
}

// Sends three elements too many, the first of them marked.
template <class Message, class Element, class Mark>
void expectRoom(size_t room, std::vector<Element> Message::*list, Mark Element::*mark,
                std::type_identity_t<Mark> value) {
    Message sent;
    (sent.*list).resize(room + 3);
    (sent.*list)[0].*mark = value;
    auto kept = passedOn(sent).*list;
    ASSERT_EQ(kept.size(), room) << "message " << sent.id;
    EXPECT_EQ(kept[0].*mark, value) << "message " << sent.id;
}

TEST(wireLists, OfTooManyElementsTheFirstAreKept) {
    expectRoom(12, &NetPacket_SynchPlayersItems::items, &GoodsNetDefine::itemId, 7);
    expectRoom(6, &NetPacket_FriendFarmData::farmFields, &NetPacket_FriendFarmData::Field::plant, 7);
    expectRoom(7, &NetPacket_SynchGuildList::guilds, &GuildListNetDefine::level, 7);
    expectRoom(12, &NetPacket_SynchApplicantList::applicants, &ApplicantListNetDefine::level, 7);
    expectRoom(10, &NetPacket_SynchGuildMemberList::members, &GuildMemberNetDefine::level, 7);
    expectRoom(6, &NetPacket_AthleticsForward::rivals, &NetPacket_AthleticsForward::AthleticsUnit::rank, 7);

    auto history = received<NetPacket_AthleticsHistory>("0e 0231 0232 0233 0234 0235 0236 0237");
    EXPECT_EQ(history.lines, (std::vector<XString>{"1", "2", "3", "4", "5", "6"}));

    NetPacket_SynchGuildList page;
    page.guilds.resize(9);
    page.rankedNames = "behind the list";
    EXPECT_EQ(passedOn(page).rankedNames, page.rankedNames);
}

TEST(wireLists, AServerWithTooManyChannelsIsWrittenWithNone) {
    NetPacket_ListGameServer list;
    auto& channels = list.servers.emplace_back().channels;
    while (channels.size() < 500) {
        channels.insert(std::to_string(channels.size()).c_str());
    }
    EXPECT_EQ(passedOn(list).servers.at(0).channels, channels);
    channels.insert("all");
    EXPECT_TRUE(passedOn(list).servers.at(0).channels.empty());
}

TEST(wireValues, AClipIsAsLongAsItsBytesWhateverIsAnnounced) {
    auto answer = received<NetPacket_VoiceChat_RequestData>("01000000 02000000 ffffffff 04aabb 05000000");
    EXPECT_EQ(answer.clip, fromHex("aabb"));
    EXPECT_LT(answer.clip.capacity(), 100u);
    EXPECT_EQ(answer.seconds, 5u);
}

TEST(wireValues, OnlyABuddysStatsAreWrittenWithTheirBonuses) {
    NetPacket_SynchBuddyOfPlayer buddy;
    buddy.buddyId = 1;
    buddy.stats.values[0] = {200, 500};
    buddy.stats.values[1] = {-7, 0};
    expectSent(buddy, 54, "02 00 00 00 00 00 b104 2fffffff1f" + std::string(24, '0'));

    NetPacket_SynchPlayer player;
    player.stats = buddy.stats;
    EXPECT_EQ(passedOn(player).stats.values[0].x, 200);
}

}  // namespace
