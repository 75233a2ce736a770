// The award service's question, asked of the local server without engine or game.
#include <filesystem>
#include <fstream>

#include "Classes/netpkt/award_notify_service.h"
#include "Classes/netpkt/requests/connection.h"
#include "localserver/local_server.h"
#include "tests/netpkt/net_test.h"

using namespace localserver;

namespace {

// Puts the award service's question to a LocalServer and compares the text that comes back. A
// query starts from a profile file that names host and port, and goes on only while resultOf or
// the test calls update(). What the server answers is set beforehand through its World, and
// Mischief makes it drop or damage answers.
class AwardTest : public testing::Test {
protected:
    ~AwardTest() override { std::filesystem::remove(profile); }

    auto queryWith(const std::string& profileText) {
        // The unnamed stream closes at the end of this statement, so the text is on disk before
        // create opens the file.
        std::ofstream(profile) << profileText;
        return AwardNotifyService::create("first", "second", profile.c_str());
    }
    auto query(int port) {
        return queryWith(R"(<p><lastloginserver host="127.0.0.1" port=")" + std::to_string(port) +
                         R"("/></p>)");
    }
    static std::string resultOf(engine::AwardQuery& query) {
        EXPECT_TRUE(eventually([&] { return !query.update(); }));
        // Once update() has returned false, a further call must return false too.
        EXPECT_FALSE(query.update());
        return query.getResult().c_str();
    }

    // The process id keeps test processes that run side by side from sharing a file.
    const std::string profile = testing::TempDir() + "award_profile_" + std::to_string(getpid());
    LocalServer server;
};

TEST_F(AwardTest, AsksScrambledAndEscapesTheAnswer) {
    server.change([](World& world) {
        // The title is five bytes with a zero in the middle; the answer ends at that zero, so the
        // b is missing from it. Byte 1 and %s come through unchanged, while the slash gains a
        // backslash.
        world.award = {"first", "second", -5, XString("a\"\n\0b", 5), "\b\t\f\r/\\\x01%s奖"};
    });
    EXPECT_EQ(resultOf(*query(server.gamePort())), R"({title:"a\"\n",content:"\b\t\f\r\/\\)"
                                                   "\x01"
                                                   R"(%s奖",id:-5})");

    Bytes request = kAskForAwards("first", "second").frame();
    EXPECT_NE(server.received(), std::vector<Bytes>{request});
    // Scrambling starts behind the four bytes of id and length, which travel plain. The
    // unscrambled request must therefore differ from what the server got, and the scrambled one
    // must match it.
    NetPacket::MixEncrypt(&request[4], unsigned(request.size() - 4), 0);
    EXPECT_EQ(server.received(), std::vector<Bytes>{request});
}

TEST_F(AwardTest, EndsWithNothingWithoutAnAwardAnAnswerOrAServer) {
    server.change([](World& world) { world.award = {"first", "second", 0, "title", "content"}; });
    EXPECT_EQ(resultOf(*query(server.gamePort())), "");

    // With number 0 the result was empty although an answer came. Now there is an award to tell
    // of, so the empty result is due to the dropped answer.
    server.change([](World& world) { world.award.number = 1; });
    Mischief mischief;
    mischief.drop = {kAskForAwards.id};
    server.misbehave(mischief);
    EXPECT_EQ(resultOf(*query(server.gamePort())), "");
    EXPECT_EQ(resultOf(*query(65536)), "");  // port 0, where nobody listens
}

TEST_F(AwardTest, WaitsOnPastOtherMessagesAndDamagedAnswers) {
    Mischief mischief;
    mischief.corrupt = {kAskForAwards.id};
    server.misbehave(mischief);
    auto asking = query(server.gamePort());
    // The query must still be running after the server has counted the request.
    ASSERT_TRUE(eventually([&] { return asking->update() && server.count(kAskForAwards.id) == 1; }));
    server.push(NetPacket_IntStringString(37, 1, "other", "message"));
    // Twenty rounds of 1 ms give the message with id 37 time to arrive and be passed over.
    for (int i = 0; i < 20; ++i) {
        EXPECT_TRUE(asking->update());
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    server.push(NetPacket_IntStringString(18, 2, "a", "b"));
    EXPECT_EQ(resultOf(*asking), R"({title:"a",content:"b",id:2})");
}

TEST_F(AwardTest, NeedsAProfileThatNamesAServer) {
    EXPECT_FALSE(AwardNotifyService::create("first", "second", ""));
    // In turn: a p element left open, an empty host, port 0, and a port that is no number.
    for (const char* text : {
             R"(<p><lastloginserver host="127.0.0.1" port="1"/>)",
             R"(<p><lastloginserver host="" port="1"/></p>)",
             R"(<p><lastloginserver host="127.0.0.1" port="0"/></p>)",
             R"(<p><lastloginserver host="127.0.0.1" port="x1"/></p>)",
         }) {
        EXPECT_FALSE(queryWith(text)) << text;
    }
}

}  // namespace
