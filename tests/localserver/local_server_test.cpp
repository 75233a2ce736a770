// The local server as a client meets it: request by request, over a real connection.
#include "localserver/local_server.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <sys/wait.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <list>

#include "Classes/att/xml_fields.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/batch.h"
#include "Classes/netpkt/messages.h"
#include "Classes/netpkt/packets.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "foundation/content.h"
#include "foundation/crc32.h"
#include "foundation/http.h"
#include "foundation/xml.h"
#include "localserver/web_server.h"
#include "tests/localserver/client.h"

using namespace localserver;
using namespace std::chrono_literals;
namespace fs = std::filesystem;

namespace {

// A refusal is this number plus a small reason: kRefused + 7 is -2147483641. Being far below zero,
// it can't be mistaken for a result such as the hero's 7.
constexpr int32_t kRefused = INT32_MIN;

// The tests count on these values: making a hero answers 7, he begins with 500 copper and 20 gold
// at 300, -40 in gate.xml, and 3 is the one profession there is.
constexpr char kHeroes[] = R"(<t Version="1"><item ID="7" Guid="00000001-0000-0000-0000-000000000000"
    Profession="3" Money="500" Gold="20" Scene="gate.xml" Location="300; -40"/></t>)";
// Of the two places, the second lies in the hero's scene. A client in gate.xml has to be told 640,
// 90 and not 1, 2.
constexpr char kNpcs[] =
    R"(<t Version="1"><item ID="4" Guid="00000002-0000-0000-0000-000000000000" Flags="0x20">
    <Navigate Scene="far.xml" Location="1; 2"/><Navigate Scene="gate.xml" Location="640; 90"/></item></t>)";
// Stands in for the game's content: whichever table is neither the heroes' nor the populace's is
// there but empty.
REF<ByteArray> readTable(const char* name, const char*, bool) {
    std::string text = strstr(name, "hero") ? kHeroes : strstr(name, "populace") ? kNpcs : "<t/>";
    return REF<ByteArray>(new ByteArray(text));
}

// Each test has a folder, a server and a client of its own. Options changed in a test take effect
// at the next restart().
class LocalServerTest : public testing::Test {
protected:
    LocalServerTest() {
        // This comes before the first server is built, so that no server of these tests reads
        // other tables.
        setContentReader(readTable);
        fs::create_directories(folder / "files/db");
        options.filesFolder = (folder / "files").c_str();
        options.playerFile = (folder / "kept/player.xml").c_str();
        restart();
    }
    ~LocalServerTest() override {
        // The server goes first, or it could still be using the folder while that is removed.
        server.reset();
        fs::remove_all(folder);
    }

    // emplace() destroys the old server before it builds the new one, so the new one reads what
    // the old one left behind. The port is asked anew because it belongs to the new server.
    void restart() {
        client.reset();
        server.emplace(options);
        client.emplace(server->gamePort());
    }
    // False for a file that isn't there as well as for one without the text. The search stops at
    // the first zero byte.
    bool holds(const char* name, const char* text) const {
        REF<ByteArray> file = readDiskFile((folder / name).c_str());
        return file && strstr(file->data(), text);
    }
    // The program, in the test's folder.
    int run(const std::string& arguments) const {
        // The shell changes into the folder first, so tests can name their files by relative paths
        // such as "home". The result is the exit code that the shell passes on.
        int status = system(("cd " + folder.string() + " && '" LOCAL_SERVER "' " + arguments).c_str());
        return WEXITSTATUS(status);
    }

    const fs::path folder = testing::TempDir() + "local_server_" + std::to_string(getpid());
    Options options;
    // Both are optional so that they can be replaced during a test. The client is declared last
    // and so is destroyed first.
    std::optional<LocalServer> server;
    std::optional<Client> client;
};

TEST_F(LocalServerTest, TheListNamesTheGameServerAndEachPortKeepsToItsOwn) {
    const auto request = kAskForServers(0x20000, kClientVersion, "vq");
    EXPECT_EQ(client->ask(request).ids(), "");

    Client list(server->listPort());
    // The ping goes in front here, and the list port leaves it without an answer. ask() would wait
    // for that answer, so the test sends by hand and ends the connection itself.
    list.send(join({NetPacket_Ping().frame(), request.frame()}));
    // Two, because the request that went to the game port was counted as well, though it brought
    // nothing. Hanging up before the second one is in could lose its answer.
    ASSERT_TRUE(eventually([&] { return server->count(kAskForServers.id) == 2; }));
    server->hangUp(Port::list);
    Answers answers = list.hear();
    ASSERT_EQ(answers.ids(), "8");
    auto entry = answers.as<NetPacket_ListGameServer>().servers.at(0);
    EXPECT_EQ(entry.host, "127.0.0.1");
    EXPECT_EQ(entry.port, server->gamePort());
    EXPECT_TRUE(entry.channels.contains("all"));
    // ask() sends its ping behind the request, the list client sent it in front: hence request,
    // ping, ping, request.
    EXPECT_EQ(server->receivedIds(),
              (std::vector<int>{kAskForServers.id, kPing.id, kPing.id, kAskForServers.id}));
    EXPECT_EQ(server->last(kAskForServers)->text, "vq");
    EXPECT_EQ(server->connections(), 1);
}

TEST_F(LocalServerTest, ANewPlayerMakesOneHero) {
    // Before a login a hero can't be made, and there isn't even a refusal.
    EXPECT_EQ(client->makeHero().ids(), "");
    EXPECT_EQ(client->logIn().ids(), "9 39");
    server->change([](World& world) { world.showsComic = true; });
    EXPECT_EQ(client->logIn().ids(), "9 365");
    EXPECT_EQ(client->ask(kAskForUnits()).ids(), "");
    // An empty name is refused, and so is profession 1, for which the table of heroes has no row.
    EXPECT_EQ(client->makeHero("", 3).result(), kRefused + 7);
    EXPECT_EQ(client->makeHero("林小满", 1).result(), kRefused + 7);

    Answers made = client->makeHero();
    ASSERT_EQ(made.ids(), "9 40 58 307 307");  // with his buddy, his pet, and the end of those
    EXPECT_EQ(made.result(), 7);
    auto hero = made.as<NetPacket_LoadHero>(1);
    EXPECT_EQ(std::tuple(hero.name, hero.flags, hero.copper, hero.gold, hero.level),
              std::tuple(XString("林小满"), 3, 500, 20, 1));
    EXPECT_TRUE(XmlParse().Parse(hero.xml));
    EXPECT_EQ(client->makeHero("别人").result(), kRefused + 7);
}

TEST_F(LocalServerTest, WalletsAndSubjectsLeadIntoTheTown) {
    client->logIn();
    client->makeHero();
    NetPacket_WalletSynchClient wallet;
    // The answer has the top bit of the byte set: 5 | 0x80 = 0x85.
    wallet.wallet = 5;
    EXPECT_EQ(client->ask(wallet).as<NetPacket_WalletSynchClient>().wallet, 0x85);
    wallet.unitIndex = 1;
    EXPECT_EQ(client->ask(wallet).as<NetPacket_WalletSynchClient>().unitIndex, 255);

    server->change([](World& world) { world.player.hero->subjects = {{"Skill", "<s/>"}, {"Home", "<h/>"}}; });
    // A subject is asked for by major index in the upper 16 bits and minor index in the lower.
    // Adding 1 to the minor index asks for what follows: after major 1, minor 0 comes 1 << 16 | 1
    // = 65537.
    int next = 0;
    for (const char* name : {"Skill", "Home"}) {
        auto subject = client->ask(kAskForSubject(next)).as<NetPacket_SynchSubject>();
        EXPECT_EQ(subject.name, name);
        next = subject.majorIndex << 16 | (subject.minorIndex + 1);
    }
    // Those that the features write come next.
    Answers end = client->ask(kAskForSubject(next));
    // While exactly one subject comes back, the next major index is asked for. The answer that
    // ends the loop holds more: the closing frame 41 first and the way into the town, frame 44,
    // last.
    for (; end.ids() == "41"; end = client->ask(kAskForSubject(next += 1 << 16))) {
        auto subject = end.as<NetPacket_SynchSubject>();
        EXPECT_TRUE(subject.name != "Skill" && subject.name != "Home" && XmlParse().Parse(subject.xml));
    }
    ASSERT_TRUE(end.ids().starts_with("41 ") && end.ids().ends_with(" 44")) << end.ids();
    EXPECT_EQ(end.frames[0], frameOf(41, fromHex("FF FF FF FF 00 00")));
    auto town = end.as<NetPacket_EnterScene>(end.frames.size() - 1);
    EXPECT_EQ(std::tuple(town.scene, town.x, town.y), std::tuple(XString("gate.xml"), 300, -40));

    Answers units = client->ask(kAskForUnits());
    ASSERT_EQ(units.ids(), "49 48 46");
    auto npc = units.as<NetPacket_LoadPopulace>();
    EXPECT_EQ(std::tuple(npc.populaceId, npc.x, npc.y), std::tuple(4u, 640, 90));
    // A set drops duplicates, so a size of 3 means that the hero, the NPC and the other player
    // have three different unit numbers.
    EXPECT_EQ((std::set{town.heroUnit, npc.unit, units.as<NetPacket_LoadPlayer>(1).unit}).size(), 3u);
    // The list of units is closed by a frame 46 with a negative value.
    EXPECT_LT(units.as<NetPacket_Int>(2).value, 0);
}

TEST_F(LocalServerTest, OnlyTheRightPasswordOpensTheAccount) {
    // An empty password makes no account, so "lin" is still free on the next line. Once taken, the
    // name can't be created again with another password.
    EXPECT_EQ(client->ask(kCreateAccount("lin", "")).result(), kRefused + 3);
    EXPECT_EQ(client->ask(kCreateAccount("lin", "sesame")).ids(), "37 9 39");
    EXPECT_EQ(client->ask(kCreateAccount("lin", "mine")).result(), kRefused + 3);
    EXPECT_EQ(client->logIn("mei", "sesame").result(), kRefused + 2);
    EXPECT_EQ(client->logIn("lin", "mine").result(), kRefused + 2);
    // No answer comes and nothing changes: the old password still opens the account below.
    EXPECT_EQ(client->ask(kChangePassword("lin", "mine")).ids(), "");

    EXPECT_EQ(client->logIn().result(), 2);
    EXPECT_EQ(client->ask(kChangePasswordOutGame("guess", "mine")).result(), kRefused + 5);
    EXPECT_EQ(client->ask(kChangePasswordOutGame("sesame", "barley")).result(), 5);
    EXPECT_EQ(client->logIn().result(), kRefused + 2);
    EXPECT_EQ(client->logIn("lin", "barley").result(), 2);
    // Binding replaces name and password together, and answers with 35 before the usual 9.
    EXPECT_EQ(client->ask(kBindAccount("mei", "plum")).ids(), "35 9");
    EXPECT_EQ(client->logIn("mei", "plum").result(), 2);
}

TEST_F(LocalServerTest, TheAccountBelongsToWhoeverHasTheHome) {
    client->logIn();
    // An account given in the options goes before the one in the player's file: "lin", who was
    // kept there, is now refused.
    options.account = {"player", "of the home"};
    restart();
    EXPECT_EQ(client->logIn().result(), kRefused + 2);
    EXPECT_EQ(client->logIn("player", "of the home").ids(), "9 39");
}

TEST_F(LocalServerTest, ThePlayerOutlivesTheServerAndHisPasswordIsNotInHisFile) {
    // The hero's frame contains the time, and below two of these frames are compared byte for byte
    // across a restart. With a running clock they would differ.
    Tarnhold::readClock = [](time_t*) {
        return time_t(1'800'000'000);
    };  // which the hero hears at each login
    client->logIn();
    Bytes hero = client->makeHero().frames.at(1);
    EXPECT_TRUE(holds("kept/player.xml", "林小满"));
    EXPECT_FALSE(holds("kept/player.xml", "sesame"));
    // Quotes and a line break inside a subject have to come back from the file unchanged.
    server->change([](World& world) { world.player.hero->subjects = {{"Home", "<h a=\"1\">\n</h>"}}; });

    restart();
    EXPECT_EQ(client->logIn("lin", "other").result(), kRefused + 2);
    EXPECT_EQ(client->logIn().frames.at(1), hero);
    EXPECT_EQ(client->ask(kAskForSubject()).as<NetPacket_SynchSubject>().xml, "<h a=\"1\">\n</h>");

    // With both saves unreadable there is nothing to go back to. The server then doesn't listen,
    // and it leaves the damaged file as it is instead of writing a new player over it.
    for (const char* save : {"kept/player.xml", "kept/player.xml.old"})
        std::ofstream(folder / save) << "<player damaged";
    EXPECT_FALSE(LocalServer(options).isListening());
    EXPECT_TRUE(holds("kept/player.xml", "damaged"));
    Tarnhold::readClock = std::time;
}

TEST_F(LocalServerTest, ADamagedSaveGivesWayToTheOneBefore) {
    client->logIn();
    client->makeHero();
    restart();
    client->logIn();
    // Binding saves once more, so player.xml has "mei" and the .old beside it still has "lin".
    // Damaging the first should lead back to "lin" and his password.
    client->ask(kBindAccount("mei", "plum"));
    std::ofstream(folder / "kept/player.xml") << "<player damaged";
    restart();
    EXPECT_EQ(client->logIn("mei", "plum").result(), kRefused + 2);
    EXPECT_EQ(client->logIn().result(), 2);
    // A frame 9 behind the list of units is how the player learns that an earlier save was used.
    const auto isTold = [this] { return client->ask(kAskForUnits()).ids().ends_with(" 9"); };
    EXPECT_TRUE(isTold());
    EXPECT_FALSE(isTold()) << "once is enough";
    // The next save must not push the damaged file into the place of the good one: .old still has
    // "lin" afterwards.
    client->ask(kBindAccount("mei", "plum"));
    EXPECT_TRUE(holds("kept/player.xml", "mei") && holds("kept/player.xml.old", "lin"));
}

TEST(Saves, KeepTheFarmThatAnOlderServerWrote) {
    XmlParse document;
    // The second field has no attributes at all and must still count, or the fields behind it
    // would move up by one.
    ASSERT_TRUE(document.Parse("<player><hero><farm><field Level='3'/><field/></farm></hero></player>"));
    XmlFields reader(document, true);
    Player player;
    player.fields(reader);
    ASSERT_EQ(player.hero->home.farm.size(), 2u);
    EXPECT_EQ(player.hero->home.farm[0].level, 3);
}

// ---- Other users of the machine

// Says nothing.
struct Stranger : Descriptor {
    explicit Stranger(uint16_t port) : Descriptor(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in place = {};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        place.sin_port = htons(port);
        // connect() succeeds as soon as the system has queued the connection, even if the server
        // hasn't accepted it yet.
        EXPECT_EQ(connect(descriptor(), reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
    }
};

TEST_F(LocalServerTest, StrangersKeepNobodyOut) {
    client->logIn();
    // A list builds its elements in place and never moves them, so each connection stays open
    // until the list goes.
    std::list<Stranger> strangers;
    const auto bringStrangers = [&](int count) {
        for (int i = 0; i < count; ++i)
            strangers.emplace_back(server->gamePort());
    };
    // Whoever logs in within a second is let in, but this machine may be slower than that.
    for (bool isQuick = false; !isQuick;) {
        const auto began = Clock::now();
        Client player(server->gamePort());
        bringStrangers(40);
        const bool isIn = player.ask(kVerifyVersion()).ids() == "6";
        isQuick = Clock::now() - began < 1s;
        EXPECT_TRUE(isIn || !isQuick);
    }
    // With the 40 of each round before, this is more than the 256 connections that may be open at
    // once. The silent ones are then dropped after a while, but the client who had logged in keeps
    // his place.
    bringStrangers(300);
    EXPECT_LE(server->connections(), 256);
    EXPECT_TRUE(eventually([&] { return server->connections() < 20; }));
    EXPECT_EQ(client->ask(kVerifyVersion()).ids(), "6");
    EXPECT_EQ(Client(server->gamePort()).logIn().result(), 2);
}

TEST_F(LocalServerTest, WhoGuessesPasswordsIsCutOff) {
    client->logIn();
    Client guesser(server->gamePort());
    Bytes guesses;
    // All hundred guesses travel in one piece. Three are answered before the line is cut, so those
    // already sent don't get their turn.
    for (int i = 0; i < 100; ++i)
        guesses = join({guesses, kLogIn("lin", "guess").frame()});
    guesser.send(guesses);
    EXPECT_EQ(guesser.hear().ids(), "9 9 9");
    EXPECT_FALSE(guesser.isConnected());
}

TEST_F(LocalServerTest, GuessesCostNoTime) {
    const auto began = Clock::now();
    client->logIn();  // the first password is looked at
    const auto look = Clock::now() - began;
    // Two guesses for each connection, since the third would end it. If each of the 40 cost as
    // much as the first look, the whole would take 41 looks, well over the 30 allowed.
    for (int i = 0; i < 20; ++i) {
        Client guesser(server->gamePort());
        for (int guess = 0; guess < 2; ++guess)
            EXPECT_EQ(guesser.logIn("lin", "guess").result(), kRefused + 2);
    }
    EXPECT_LT(Clock::now() - began, 30 * look);
}

TEST_F(LocalServerTest, SilentVisitorsHoldUpNoDownload) {
    std::ofstream(folder / "files/a.zip") << "the archive";
    WebServer web(options.filesFolder);
    const XString url = web.url();
    std::list<Client> silent;
    // The port stands behind the last colon of the address, and atoi() stops at the slash after
    // it: ":8080/" gives 8080.
    for (int i = 0; i < 40; ++i)
        silent.emplace_back(uint16_t(atoi(strrchr(url, ':') + 1)));
    EXPECT_TRUE(HttpConnect().GetFile(url + "pb/a.zip", (folder / "copy").c_str(), 0));
}

TEST_F(LocalServerTest, TakesNoNameThatWouldSpoilHisFileOrHisMessages) {
    // The length 3 is given because the text would otherwise end at its zero byte. The other name
    // leaves just 35 of the 65,535 bytes that a 16-bit length can count, too few for a message
    // with much beside it.
    const XString names[] = {XString("a\0b", 3), std::string(65500, 'a').c_str()};
    for (const XString& name : names) {
        ASSERT_EQ(client->logIn(name).result(), kRefused + 2);
    }
    // This succeeds only because the refused names didn't become the account: the first login that
    // is accepted decides it.
    client->logIn();
    for (const XString& name : names) {
        ASSERT_EQ(client->makeHero(name).result(), kRefused + 7);
    }
}

TEST_F(LocalServerTest, WhatCouldNotBeKeptIsNotConfirmedAndKeptLater) {
    client->logIn();
    // Each save is written to player.xml.new first. Through this link every write fails as if the
    // disk were full, and player.xml stays as it was.
    fs::create_symlink("/dev/full", folder / "kept/player.xml.new");  // for one save
    client->send(kBindAccount("mei", "plum").frame());
    const XString why = "磁盘已满，无法保存。请先腾出空间。";
    // Nothing else has come before the refusal, in particular no 35, which would have confirmed
    // the binding.
    EXPECT_EQ(client->hear(NetPacket_IntString(9, kRefused + 16, why).frame()).ids(), "");
    EXPECT_TRUE(holds("kept/player.xml", "lin"));
    EXPECT_EQ(client->ask(kChangePassword("mei", "mine")).ids(), "") << "he is out";
    // The new account was held in memory all the same: it opens with "plum", and with this login
    // it reaches the file.
    EXPECT_EQ(client->logIn("mei", "plum").ids(), "9 39");
    EXPECT_TRUE(holds("kept/player.xml", "mei"));
}

// An older server kept each of his payments among what the client is told.
TEST_F(LocalServerTest, WhoHasPaidAThousandTimesGetsInAndPaysOnce) {
    client->logIn();
    client->makeHero();
    server->change([](World& world) {
        for (int order = 1; order <= 5000; ++order)
            world.player.hero->chargeRecords["orders"].insert(order);
    });
    restart();
    ASSERT_TRUE(client->logIn().ids().starts_with("9 40 "));
    const auto pay = [this](int order) {
        // The number behind # tells one payment from another. The total grows by 60 for a number
        // not seen before and stays as it is for one that is known, even after a restart.
        client->ask(kPaymentDone(600, ("gold60#" + std::to_string(order)).c_str()));
        return server->world().player.hero->GetSingleValue(SingleValue_TotalGold);
    };
    EXPECT_EQ(pay(5000), 0u);
    EXPECT_EQ(pay(5001), 60u);
    restart();
    client->logIn();
    EXPECT_EQ(pay(5001), 60u);
    // Of more than five thousand orders, just 100 are kept.
    EXPECT_EQ(server->world().player.hero->offers.orders.size(), 100u);
}

TEST_F(LocalServerTest, WhatWasBegunWhileTheClockWasAheadBeginsAnew) {
    client->logIn();
    client->makeHero();
    server->change([](World& world) {
        Hero& hero = *world.player.hero;
        hero.timers.set(TimePool_FirstField, 60);
        // Moves the end of the timer nine hours on, as if the clock had since been set back, and
        // gives the same late moment to the stamina.
        hero.nextStaminaTime = hero.timers.running.back().end += 9 * 3600;
    });
    // Waits can't be longer than they are from a fresh start: 300 seconds for stamina, 60 for the
    // field.
    EXPECT_LE(client->ask(kAskForStaminaTime()).as<NetPacket_Int>().value, 300);
    EXPECT_LE(server->world().player.hero->timers.secondsLeft(TimePool_FirstField), 60);
}

TEST_F(LocalServerTest, AFullMailboxComesInPages) {
    client->logIn();
    client->makeHero();
    const Mail mail = {1, "SystemGift", "奖励", {}, {}};
    // In one frame, 6000 mails would have to share at most 65,535 bytes, not eleven for each. So
    // they come in several, and the last one alone is marked as such.
    server->change([&](World& world) { world.player.hero->society.mails.resize(6000, mail); });
    const Answers pages = client->ask(kAskForMailList());
    size_t mails = 0;
    for (size_t i = 0; i < pages.frames.size(); ++i) {
        const auto page = pages.as<NetPacket_MailList>(i);
        mails += page.mails.size();
        EXPECT_EQ(page.lastPage, i + 1 == pages.frames.size());
    }
    EXPECT_EQ(mails, 6000u);
}

TEST_F(LocalServerTest, AMessageTooLongForAFrameIsDroppedWhole) {
    // One byte more than a 16-bit length can tell. The text goes out in two ways, as an award that
    // is asked for and as a message that is pushed.
    const XString text = std::string(65536, 'a').c_str();
    server->change([&](World& world) { world.award = {"", "", 1, text, ""}; });
    server->push(NetPacket_String(151, text));
    Bytes query = kAskForAwards().frame();
    // The first two bytes behind the four of the header are mixed before they are sent, as this
    // request needs.
    NetPacket::MixEncrypt(&query[4], 2, 0);
    client->send(query);
    // The version comes over the same connection behind both long messages. Were a part of either
    // sent, it would show up here or spoil the frames after it.
    EXPECT_EQ(client->ask(kVerifyVersion()).ids(), "6");
}

TEST_F(LocalServerTest, AfterALostConnectionTheHerosIdentifierLetsHimPlayOn) {
    client->logIn();
    auto hero = client->makeHero().as<NetPacket_LoadHero>(1);
    // A new connection that hasn't logged in. It gets nothing until the hero's name and identifier
    // are presented together; the name alone is refused.
    client.emplace(server->gamePort());
    EXPECT_EQ(client->ask(kResumeSession(hero.name, "")).result(), kRefused + 16);
    EXPECT_EQ(client->ask(kAskForFirstGuilds()).ids(), "");
    const std::string told = client->ask(kResumeSession(hero.name, _Guid2StringA(hero.guid))).ids();
    EXPECT_TRUE(told.starts_with("9 ") && told.ends_with(" 44")) << "welcome, and into the town: " << told;
    EXPECT_EQ(client->ask(kAskForFirstGuilds()).ids(), "203");
}

TEST_F(LocalServerTest, WhoPlaysOnAfterItsRestartKeepsHisVipLevel) {
    client->logIn();
    const auto hero = client->makeHero().as<NetPacket_LoadHero>(1);
    server->change([](World& world) { world.player.hero->stored(SingleValue_VipLevel) = 3; });
    restart();
    const Answers told = client->ask(kResumeSession(hero.name, _Guid2StringA(hero.guid)));
    // Level and gold share one number: 3 * 100,000,000 + 20, where 20 is the gold he began with.
    // The shift binds tighter than the |, so the 1 lands in the upper half of the first number.
    const NetPacket_IntInt levelAndGold(113, Tarnhold::SingleValue_VipLevel | 1 << 16, 300'000'020);
    EXPECT_EQ(std::ranges::count(told.frames, levelAndGold.frame()), 1);
}

TEST_F(LocalServerTest, WhatComesLateOverALostLineIsNotDone) {
    client->logIn();
    const auto hero = client->makeHero().as<NetPacket_LoadHero>(1);
    Client next(server->gamePort());
    // Once the second connection has taken over the hero, a request over the first has no effect,
    // although that line is still open.
    EXPECT_TRUE(next.ask(kResumeSession(hero.name, _Guid2StringA(hero.guid))).ids().starts_with("9 "));
    EXPECT_EQ(client->ask(kAskForFirstGuilds()).ids(), "");
    EXPECT_EQ(next.ask(kAskForFirstGuilds()).ids(), "203");
}

TEST_F(LocalServerTest, FilesComeInPiecesAndOnlyFromTheirFolder) {
    Bytes bytes(100000);
    // The pattern repeats after 251 bytes, which divides no power of two, so pieces that are
    // swapped or sent twice would be noticed.
    std::ranges::generate(bytes, [n = 0]() mutable { return uint8_t(n++ % 251); });
    std::ofstream(folder / "files/db/big").write(reinterpret_cast<char*>(bytes.data()), std::ssize(bytes));
    std::ofstream(folder / "files/empty").flush();
    // Its path begins with the very letters of the shared folder's path. Comparing the beginnings
    // alone would take it for a file inside.
    const fs::path secret = folder / "files-secret";
    std::ofstream(secret) << "secret";
    fs::create_symlink(secret, folder / "files/link");
    auto download = [&](const char* name, unsigned checksum = 0) {
        return client->ask(kDownloadFile(9, int32_t(checksum), name));
    };

    Bytes copy;
    // The checksum 1 isn't that of the file, so all of it is sent. Every piece repeats the full
    // size and begins where the one before ended.
    Answers pieces = download("db/big", 1);
    for (size_t i = 0; i < pieces.frames.size(); ++i) {
        auto piece = pieces.as<NetPacket_DownloadFile>(i);
        EXPECT_EQ(std::tuple(piece.size, piece.offset, piece.request), std::tuple(100000, copy.size(), 9u));
        copy = join({copy, piece.chunk});
    }
    EXPECT_TRUE(copy == bytes);
    unsigned checksum = CRC32_Generate(0, bytes.data(), 100000);
    // A client whose checksum fits has the file already and gets -2 instead of its bytes. An empty
    // file is 0, and -1 is for what can't be had.
    EXPECT_EQ(download("db/big", checksum).as<NetPacket_DownloadFile>().size, -2);
    EXPECT_EQ(download("empty").as<NetPacket_DownloadFile>().size, 0);
    for (const char* name : {"missing", "db", "", "../files-secret", "link", secret.c_str()}) {
        EXPECT_EQ(download(name).as<NetPacket_DownloadFile>().size, -1) << name;
    }
}

TEST_F(LocalServerTest, APackIsWhereItIsAnnouncedAndNothingElseIs) {
    std::ofstream(folder / "files/town.zip") << "the archive";
    std::ofstream(folder / "secret") << "secret";
    const XString home = (folder / "home").c_str(), copy = (folder / "copy").c_str();
    options.webFolder = options.filesFolder;
    restart();
    WebServer& web = server->web();
    EXPECT_FALSE(web.announcePack(home, "town.zip"));  // no folder to write into
    // After this the home can take announcements; a moment ago the same pack was turned down.
    ASSERT_TRUE(server->announce(home));
    EXPECT_FALSE(web.announcePack(home, "missing.zip"));
    ASSERT_TRUE(web.announcePack(home, "town.zip"));

    XmlParse list;
    ASSERT_TRUE(list.ParseFromFile(home + "/config/qm_assemble.xml"));
    const XString url = list.FindAttribValue("url");
    // The name in the list is relative to its url, so joining the two has to give an address that
    // works.
    EXPECT_TRUE(HttpConnect().GetFile(url + list.FindAttribValueEx("ver/lvl/name"), copy, 0));
    EXPECT_TRUE(holds("copy", "the archive"));

    const std::string secret = folder / "secret";
    std::filesystem::create_symlink(secret, folder / "files/link");
    for (const std::string& name :
         {std::string("../secret"), {"link"}, secret, {"."}, std::string(300, 'x')}) {
        for (const XString& base : {url, url + "pb/"})
            EXPECT_FALSE(HttpConnect().GetFile(base + name.c_str(), copy, 0)) << base.c_str() << name;
    }
    server.reset();
    EXPECT_FALSE(holds("home/config/qm_assemble.xml", "url")) << "nobody would send it";
}

TEST_F(LocalServerTest, ADownloadThatWasCutOffIsResumed) {
    std::ofstream(folder / "files/a.zip") << "0123456789";
    WebServer web(options.filesFolder);
    // The first download breaks off halfway, after 5 of the 10 bytes, and what has come stays in
    // the copy.
    web.misbehave({.cut = {"a.zip"}});
    const XString url = web.url() + "pb/a.zip", copy = (folder / "copy").c_str();
    EXPECT_FALSE(HttpConnect().GetFile(url, copy, 0));
    EXPECT_TRUE(holds("copy", "01234"));

    // The copy gets other text of the same length, so the result shows that the first five bytes
    // weren't fetched again. At offset 10 nothing is left to fetch, which must count as success
    // and change nothing.
    std::ofstream(folder / "copy") << "kept.";
    for (int offset : {5, 10}) {
        EXPECT_TRUE(HttpConnect().GetFile(url, copy, offset));
        EXPECT_TRUE(holds("copy", "kept.56789"));
    }
}

TEST_F(LocalServerTest, AnswersCanTravelAsOneBatch) {
    options.batches = true;
    restart();
    // The answer to the ping is wrapped in a batch too, so ask() has to wait for the wrapped form.
    Bytes ping = packBatch(NetPacket_Ping().frame());
    EXPECT_EQ(client->ask(kVerifyVersion(), ping).ids(), "1");
    EXPECT_EQ(client->ask(kLogIn("lin", "sesame"), ping).frames,
              std::vector<Bytes>{packBatch(join({NetPacket_IntString(9, 2).frame(), frameOf(39)}))});
}

TEST_F(LocalServerTest, MischiefStrikesOnce) {
    NetPacket_IntIntString version(6);
    Mischief mischief;
    // The same request is to suffer all three, one at a time: first the connection is dropped,
    // then the answer is left out, then its body is overwritten. The fourth time it is answered as
    // usual.
    mischief.drop = mischief.ignore = mischief.corrupt = {kVerifyVersion.id};
    server->misbehave(mischief);
    EXPECT_EQ(client->ask(version).ids(), "");
    EXPECT_FALSE(client->isConnected());

    client.emplace(server->gamePort());
    EXPECT_EQ(client->ask(version).ids(), "");
    EXPECT_EQ(client->ask(version).frames, std::vector<Bytes>{frameOf(6, Bytes(6, 0xFF))});
    EXPECT_EQ(client->ask(version).as<NetPacket_IntInt>().value2, kClientVersion);
}

TEST_F(LocalServerTest, CanBeSlowOrSilent) {
    Mischief mischief;
    mischief.delay = 150ms;
    server->misbehave(mischief);
    auto start = Clock::now();
    EXPECT_EQ(client->ask(kVerifyVersion()).ids(), "6");
    EXPECT_GE(Clock::now() - start, 150ms);

    // Even a ping brings nothing now, so ask() would wait in vain. The count is 2 with the ping of
    // the question before.
    mischief.silent = true;
    server->misbehave(mischief);
    client->send(NetPacket_Ping().frame());
    ASSERT_TRUE(eventually([&] { return server->count(kPing.id) == 2; }));
    server->push(NetPacket_String(151, "last words"));
    // Hanging up must not lose what was pushed just before: 151 still arrives.
    server->hangUp();
    EXPECT_EQ(client->hear().ids(), "151");
}

TEST_F(LocalServerTest, SurvivesAnyBodyAndHangsUpOnABrokenStream) {
    client->logIn();
    client->makeHero();
    for (uint16_t id = 0; id <= kLastMessageId; ++id) {
        // Each id comes with no body and with 40 bytes of 0xFF, so both missing and absurd values
        // reach every handler.
        client->send(join({frameOf(id), frameOf(id, Bytes(40, 0xFF))}));
    }
    EXPECT_FALSE(client->ask(NetPacket_Null(0)).frames.empty());
    // A frame with id 6 and a length of 2, which is less than its own header of 4 bytes. Where the
    // next one begins can't be told, so the connection has to end.
    client->send(fromHex("06 00 02 00"));
    client->hear();
    EXPECT_FALSE(client->isConnected());
    EXPECT_EQ(Client(server->gamePort()).logIn().ids(), "9 40 58 307 307");
}

// To the port of a game its first words are a frame of 21,587 bytes.
TEST_F(LocalServerTest, AWebPageIsNotObeyed) {
    std::string request = "POST / HTTP/1.1\r\nContent-Length: 99999\r\n\r\n";
    // The third and fourth letter of POST, 0x53 and 0x54, are read as the length 0x5453. Filled up
    // to that size, the request makes one whole frame, and the login behind it would be next in
    // line.
    request.resize(0x5453, ' ');
    client->send(join({Bytes(request.begin(), request.end()), kLogIn("page", "its").frame()}));
    client->hear();
    EXPECT_FALSE(client->isConnected());
    // The first login that is accepted decides the account, so an empty name shows that "page" was
    // never let in.
    EXPECT_EQ(server->world().player.account, "");
}

TEST_F(LocalServerTest, TheProgramAnnouncesItselfToItsCommandAndEndsLikeIt) {
    fs::create_directories(folder / "home/config");
    std::ofstream(folder / "home/config/qm_client.xml") << R"(<c><Sound LevUp="a.wav"/></c>)";
    // The game of this test copies the profile as it is while the server runs, finds the port in
    // the files of the home and connects to it. It ends with 7 only if the connection worked.
    std::ofstream(folder / "game") << R"(cp home/qm_profile.xml seen
              port=$(grep -aoP 'port="\K\d+' home/config/*); exec 3<>/dev/tcp/127.0.0.1/$port && exit 7)";
    std::ofstream(folder / "home/qm_profile.xml") << R"(<p><otherserver host="127.0.0.1" port="1"/>
        <lastloginserver host="elsewhere" port="2"/></p>)";
    EXPECT_EQ(run("--home home --player home/player.xml -- bash game"), 7);
    const auto lastServer = [this](const char* profile, const char* what) {
        XmlParse document;
        document.ParseFromFile((folder / profile).c_str());
        return document.FindAttribValueEx("lastloginserver", what);
    };
    // During the game the last server is the local one; afterwards the entry is back to what the
    // player had.
    EXPECT_EQ(lastServer("seen", "host"), "127.0.0.1");
    EXPECT_NE(lastServer("seen", "port"), "1");
    // The game may be played without this server next time.
    EXPECT_EQ(lastServer("home/qm_profile.xml", "host"), "elsewhere");
    EXPECT_TRUE(holds("home/config/qm_client.xml", "a.wav") &&
                !holds("home/config/qm_client.xml", "127.0.0.1"));
    // Readable and writable for their owner and for nobody else.
    for (const char* secret : {"home/account", "home/password", "home/player.xml"})
        EXPECT_EQ(fs::status(folder / secret).permissions(), fs::perms(0600)) << secret;

    // The command ends its own parent, which is the program. 128 + 15 = 143 is how a shell reports
    // an end by SIGTERM.
    EXPECT_EQ(run("--home home -- sh -c 'kill $PPID; exec sleep 100'"), 128 + SIGTERM);
    EXPECT_EQ(run("--home home -- ./missing"), 127);
    // The port is already taken by the server of this test, so the program gives up with 1 instead
    // of running the command.
    EXPECT_EQ(run("--home home --game-port " + std::to_string(server->gamePort()) + " -- true"), 1);
    EXPECT_EQ(run("--drop 70000 2>/dev/null"), 2);
}

}  // namespace
