// What the vectors can't show: lists that are not as they should be, and values that change on their way.
// Bodies are worked out by hand.
#include <gtest/gtest.h>

#include "Classes/netpkt/packets.h"
#include "tests/wire/frames.h"

using namespace Tarnhold;

namespace {

// Reads a body given in hex and returns the message. A body must be used up to its last byte, so
// every test that calls this also checks that elements which are dropped, or found twice, are
// still read past.
template <class Message>
Message received(const std::string& body) {
    Message message;
    // Four zero bytes stand where the header would be, so the message gets no real id from here.
    Bytes frame = fromHex("00000000" + body);
    NetReadStream stream(frame.data(), unsigned(frame.size()));
    EXPECT_TRUE(message.ReadStream(stream)) << body;
    EXPECT_EQ(stream.left(), 0u) << body;
    return message;
}

// Writes a message and reads it back. A limit seen through this may be kept by the writer or by
// the reader; the result doesn't tell which. Unlike received(), it doesn't check that the frame is
// used up.
template <class Message>
Message passedOn(const Message& sent) {
    Message message;
    EXPECT_TRUE(readFrame(message, sent.frame()));
    return message;
}

// Checks the id in the header and every byte behind it. Other contents of the header are not
// compared.
void expectSent(const NetPacket& packet, int id, const std::string& body) {
    Bytes frame = packet.frame();
    EXPECT_EQ(Iocp::NetHeader::of(frame.data()).id, id);
    EXPECT_EQ(Bytes(frame.begin() + sizeof(Iocp::NetHeader), frame.end()), fromHex(body)) << "message " << id;
}

TEST(WireLists, TheStoreKeepsTheFirstGoodsOfAnId) {
    // All of a goods' bytes but its id, which the test puts in front as 02. A one-byte number is
    // twice its value: 06 is price 3, and 16, 18 and 1a are 11, 12 and 13. The sixth byte, 02, is
    // 1 as well, but the start of the time limit is also folded by zigzag, where 1 stands for -1.
    std::string goods = "04 06 08 01 00 02 0c 0e 10 12 14 16 18 1a 1c 1e";
    auto store =
        received<NetPacket_StoreAll>("00 00 00000000 02000000 02" + goods + "02" + std::string(32, '0'))
            .store;
    // Both goods have id 1, and the second is all zeros otherwise. Had it replaced the first, the
    // price below would be 0.
    ASSERT_EQ(store.goods.size(), 1u);
    auto& first = store.goods.at(1);
    EXPECT_EQ(first.price, 3u);
    EXPECT_EQ(first.timeLimitStart, -1);
    EXPECT_EQ(first.buyPlayerLevel, 11u);
    EXPECT_EQ(first.buyVipLevel, 12u);
    EXPECT_EQ(first.pageID, 13u);
}

TEST(WireLists, EqualKeys) {
    // The elements are folded by zigzag before they are written: 0c is 6, which stands for 3, and
    // 14 is 10, which stands for 5. The count 06 is a plain 3 and includes the repeated element,
    // which the set then holds once.
    EXPECT_EQ(received<NetPacket_MissionDaily_Award>("06 0c 0c 14").taken, (std::set{3, 5}));

    // Both entries have key 12. The first has nParameter 9 and flags 3, the second 8 and 0, so the
    // expectations below show that the first one stays.
    auto progress = received<NetPacket_AchievementProgress>(
                        "02000000 0c000000 0c000000 01000000 09000000 00 0300000000000000"
                        "         0c000000 0c000000 00000000 08000000 00 0000000000000000")
                        .progress;
    ASSERT_EQ(progress.size(), 1u);
    EXPECT_EQ(progress[12].nParameter, 9);
    EXPECT_EQ(progress[12].giftFlags, 3u);

    // Here equal keys are all kept. The pairs arrive as 5:1, 3:2, 5:7 and are written again sorted
    // by key, with the two fives still in their order of arrival.
    auto sweep = received<NetPacket_SweepTen>(
        "00000000 00000000 03000000 0500000001000000 0300000002000000 0500000007000000");
    // The frame above had no id in its header, so the message is given one to be looked for.
    sweep.id = 404;
    expectSent(sweep, 404, "00000000 00000000 03000000 0300000002000000 0500000001000000 0500000007000000");
}

TEST(WireLists, SomeNegativeCountsMeanNone) {
    // 0a is 5, which zigzag turns into -3.
    EXPECT_TRUE(received<NetPacket_AuthGoodsInfo>("0a").goods.empty());
    // The four lowest bits of ef, all ones, announce four more bytes. Read with the lowest byte
    // first and shifted right by five bits, the whole is ffffffff, or -1.
    EXPECT_TRUE(received<NetPacket_Achievement>("efffffff1f").achievements.empty());
    // This count and the next are plain four-byte words, -1 and -2.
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
    // Only the first element bears the mark, so a list that kept its last elements instead would
    // have the right size but fail the second check.
    auto kept = passedOn(sent).*list;
    ASSERT_EQ(kept.size(), room) << "message " << sent.id;
    EXPECT_EQ(kept[0].*mark, value) << "message " << sent.id;
}

TEST(WireLists, OfTooManyElementsTheFirstAreKept) {
    expectRoom(12, &NetPacket_SynchPlayersItems::items, &GoodsNetDefine::itemId, 7);
    expectRoom(6, &NetPacket_FriendFarmData::farmFields, &NetPacket_FriendFarmData::Field::plant, 7);
    expectRoom(7, &NetPacket_SynchGuildList::guilds, &GuildListNetDefine::level, 7);
    expectRoom(12, &NetPacket_SynchApplicantList::applicants, &ApplicantListNetDefine::level, 7);
    expectRoom(10, &NetPacket_SynchGuildMemberList::members, &GuildMemberNetDefine::level, 7);
    expectRoom(6, &NetPacket_AthleticsForward::rivals, &NetPacket_AthleticsForward::AthleticsUnit::rank, 7);

    // The count 0e is 7, and each line is a length of 1 (02) and one digit. Six lines are kept,
    // and received() makes sure that the seventh doesn't stay in the stream.
    auto history = received<NetPacket_AthleticsHistory>("0e 0231 0232 0233 0234 0235 0236 0237");
    EXPECT_EQ(history.lines, (std::vector<XString>{"1", "2", "3", "4", "5", "6"}));

    // Nine guilds are two more than the list keeps. The text behind them arrives whole only if
    // writer and reader agree on how many elements travel; otherwise it would be read from the
    // bytes of a guild.
    NetPacket_SynchGuildList page;
    page.guilds.resize(9);
    page.rankedNames = "behind the list";
    EXPECT_EQ(passedOn(page).rankedNames, page.rankedNames);
}

TEST(WireLists, AServerWithTooManyChannelsIsWrittenWithNone) {
    NetPacket_ListGameServer list;
    auto& channels = list.servers.emplace_back().channels;
    // The loop goes by the size of the container, so it ends with exactly 500 different names, the
    // most that still travel.
    while (channels.size() < 500) {
        channels.insert(std::to_string(channels.size()).c_str());
    }
    EXPECT_EQ(passedOn(list).servers.at(0).channels, channels);
    // The 501st name. The channels are not cut to 500 but dropped altogether, while their server
    // still arrives.
    channels.insert("all");
    EXPECT_TRUE(passedOn(list).servers.at(0).channels.empty());
}

TEST(WireValues, AClipIsAsLongAsItsBytesWhateverIsAnnounced) {
    // The third word announces ffffffff bytes, but the clip has its own length in front: 04 is 2,
    // for aa and bb. The check of the capacity shows that no memory is set aside for the announced
    // size, and the seconds show that reading goes on right behind the two bytes.
    auto answer = received<NetPacket_VoiceChat_RequestData>("01000000 02000000 ffffffff 04aabb 05000000");
    EXPECT_EQ(answer.clip, fromHex("aabb"));
    EXPECT_LT(answer.clip.capacity(), 100u);
    EXPECT_EQ(answer.seconds, 5u);
}

TEST(WireValues, OnlyABuddysStatsAreWrittenWithTheirBonuses) {
    NetPacket_SynchBuddyOfPlayer buddy;
    buddy.buddyId = 1;
    // With a bonus of 500, 200 travels as 300, half as much again. b104 is 0x04b1 with the lowest
    // byte first, or 1201 = 300 * 4 + 1, where the low bits 01 mean two bytes.
    buddy.stats.values[0] = {200, 500};
    // Without a bonus the value stays as it is: 2fffffff1f, shifted right by five bits, is
    // fffffff9, or -7. The remaining twelve stats take one zero byte each.
    buddy.stats.values[1] = {-7, 0};
    expectSent(buddy, 54, "02 00 00 00 00 00 b104 2fffffff1f" + std::string(24, '0'));

    NetPacket_SynchPlayer player;
    // The same stats in a player's message arrive as 200, with the bonus left out of the number.
    player.stats = buddy.stats;
    EXPECT_EQ(passedOn(player).stats.values[0].x, 200);
}

}  // namespace
