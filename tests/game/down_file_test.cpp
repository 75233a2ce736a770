// Single files and lists of files from the local server, and the packs that are mounted at the launch.
#include "Classes/files/qx_cache_file_utils.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests/connection.h"
#include "engine/texture_cache.h"
#include "foundation/crc32.h"
#include "tests/files/packs.h"
#include "tests/game/game_test.h"

using namespace Tarnhold;

namespace {

using Texts = std::vector<std::string>;

struct SingleFiles : GameTest {
    void SetUp() override {
        GameTest::SetUp();
        ASSERT_TRUE(connect());
        server.forgetReceived();
    }

    GameApp::FileDone note() {
        return [this](bool ok, const XString& path) {
            results.push_back((path + (ok ? " ok" : " failed")).c_str());
        };
    }
    Texts takeResults() {
        EXPECT_TRUE(settle() && settle());  // a list's files are asked for once it has come
        return std::exchange(results, {});
    }
    Texts requested() const {
        Texts names;
        for (const Bytes& frame : server.received()) {
            NetReadStream stream(frame.data(), unsigned(frame.size()));
            NetPacket_IntIntString request;
            if (Iocp::NetHeader::of(frame.data()).id == kDownloadFile.id && request.ReadStream(stream))
                names.push_back(request.text.c_str());
        }
        return names;
    }
    void push(uint32_t request, int size, uint32_t offset = 0, std::string_view chunk = "") {
        NetPacket_DownloadFile piece;
        piece.request = request;
        piece.size = size;
        piece.offset = offset;
        piece.chunk.assign(chunk.begin(), chunk.end());
        server.push(piece);
    }

    Texts results;
};

TEST_F(SingleFiles, ANewFileReplacesTheOldOneAlsoInTheCacheAndIsFetchedOnce) {
    writeContent("News/Today", noise(90000));
    ASSERT_EQ(read("News/Today", true).size(), 90000u);
    writePack(home / "1.zip", {{"news/today", "packed"}});
    engine::files().AddPak2_FileName_Zip(1, (home / "1.zip").c_str());
    engine::files()._InitPak2_FileSys();
    const std::string news = "new" + noise(70000);
    writeHome("server/News/Today", news);

    std::string seen;
    for (int time = 0; time < 2; ++time) {
        app().DownFile("News/Today",
                       [&](bool ok, const XString& path) { seen = ok ? read(path, true) : "failed"; });
        ASSERT_TRUE(settle());
        EXPECT_TRUE(seen == news);
    }
    const auto request = server.last(kDownloadFile).value();
    EXPECT_EQ(unsigned(request.value2),
              CRC32_Generate(0, reinterpret_cast<const unsigned char*>(news.data()), unsigned(news.size())))
        << "the second time the copy is current";
}

TEST_F(SingleFiles, ANewPictureIsSeenHoweverItsNameIsSpelt) {
    const auto widthOf = [](const char* file) { return engine::textures().load(file)->getWidth(); };
    ASSERT_NE(widthOf("ui/parts/dot.png"), widthOf("ui/parts/close.png"));
    writeHome("server/UI/Parts/Dot.png", read("ui/parts/close.png"));
    app().DownFile("UI/Parts/Dot.png", note());
    EXPECT_EQ(takeResults(), Texts{"UI/Parts/Dot.png ok"});
    EXPECT_EQ(widthOf("ui/parts/dot.png"), widthOf("ui/parts/close.png"));
}

TEST_F(SingleFiles, HalfAFileLeavesTheOldOneInUse) {
    writeContent("news", "old");
    server.misbehave({.ignore = {kDownloadFile.id}});
    app().DownFile("news", note());
    push(1, 6, 0, "new");
    ASSERT_TRUE(settle());
    EXPECT_EQ(read("news"), "old");
    push(1, 6, 3, "est");
    EXPECT_EQ(takeResults(), Texts{"news ok"});
    EXPECT_EQ(read("news"), "newest");
}

TEST_F(SingleFiles, AShippedCopyThatIsCurrentIsNotFetched) {
    const std::string page = "ui/config/activity/ui_config_activity_buddies.xml";
    writeHome("server/" + page, read(page.c_str()));
    app().DownFile(page.c_str(), note());
    EXPECT_EQ(takeResults(), Texts{page + " ok"});
    EXPECT_FALSE(fs::exists(home / "fetched"));
}

TEST_F(SingleFiles, WhatCannotBeHadOrWrittenFails) {
    writeContent("old", "still serves");
    writeHome("fetched/blocked", "a file where a folder is needed");
    writeHome("server/blocked/file", noise(40000));
    writeHome("server/empty", "");
    for (const char* path : {"old", "blocked/file", "empty"})
        app().DownFile(path, note());
    EXPECT_EQ(takeResults(), (Texts{"old failed", "blocked/file failed", "empty ok"}));
    EXPECT_EQ(read("old"), "still serves");
    EXPECT_EQ(read("empty"), "");
}

TEST_F(SingleFiles, AnswersFindTheirRequestsByNumber) {
    server.misbehave({.ignore = {kDownloadFile.id, kDownloadFile.id, kDownloadFile.id}});
    for (const char* path : {"one", "two", "three"})
        app().DownFile(path, note());
    push(1, 4, 0, "ab");
    push(0, 1, 0, "x");
    push(4, 1, 0, "x");
    push(2, 2, 0, "longer than told");
    push(3, -7);
    EXPECT_EQ(takeResults(), (Texts{"two ok", "three failed"}));
    EXPECT_EQ(read("two"), "longer than told");
    push(1, 4, 2, "cd");
    push(1, 4, 0, "late");
    EXPECT_EQ(takeResults(), Texts{"one ok"});
    EXPECT_EQ(read("one"), "abcd");
}

TEST_F(SingleFiles, AListCompletesWhenAllItsFilesHaveBeenAnswered) {
    writeHome("server/list", "\xEF\xBB\xBF../first\r\npages/a\r\n\r\nunknown\n/last\npages/b");
    writeHome("server/pages/a", "A");
    writeHome("server/pages/b", "B");
    app().DownListFile("list", [&](bool ok, const XString& path) {
        note()(ok, path + " " + (read("pages/a") + read("pages/b")).c_str());
    });
    EXPECT_EQ(takeResults(), Texts{"list AB ok"});
    EXPECT_EQ(requested(), (Texts{"list", "pages/b", "unknown", "pages/a"}));
}

TEST_F(SingleFiles, AListFailsOnlyWhenThereIsNone) {
    writeHome("server/blank", "\r\n");
    writeContent("old", "page");
    for (const char* path : {"none", "blank", "old"})
        app().DownListFile(path, note());
    EXPECT_EQ(takeResults(), (Texts{"none failed", "blank ok", "old ok"}));
    EXPECT_EQ(requested().back(), "page");
}

TEST_F(SingleFiles, WhatIsAwaitedWhenTheConnectionEndsFails) {
    writeContent("list", "page");
    server.misbehave({.ignore = {kDownloadFile.id, kDownloadFile.id}});
    app().DownFile("news", note());
    app().DownListFile("list", note());
    app().gameClient.Close();
    EXPECT_EQ(std::exchange(results, {}), (Texts{"news failed", "list ok"}));
    app().DownFile("news", note());
    EXPECT_EQ(results, Texts{"news failed"});
}

TEST_F(SingleFiles, NeitherOtherFoldersNorTheWayToTheLoginAreItsToChange) {
    writeHome("secret", "password");
    for (const std::string path :
         {"../secret", "config/qm_client.xml", ".//Config\\qm_client.xml", "Version.xml",
          "ui/config/UI_config_login.xml", "ui/config/activity/../ui_config_common.xml",
          "ui/config/activity/ui_config_activity_operation.xml"}) {
        app().DownFile(path.c_str(), note());
        app().DownListFile(path.c_str(), note());
        EXPECT_EQ(takeResults(), Texts(2, path + " failed"));
    }
    EXPECT_EQ(requested(), Texts{});
}

TEST_F(SingleFiles, ALayoutThatTheGameLacksMayComeAndChange) {
    const std::string layout = "ui/config/ui_config_festival.xml";
    for (const std::string version : {"new", "newer"}) {
        writeHome("server/" + layout, version);
        app().DownFile(layout.c_str(), note());
        EXPECT_EQ(takeResults(), Texts{layout + " ok"});
        EXPECT_EQ(read(layout.c_str()), version);
    }
    writeHome("download/" + layout, "by an update");
    app().DownFile(layout.c_str(), note());
    EXPECT_EQ(takeResults(), Texts{layout + " failed"});
}

using MountedPacks = GameStartTest;

TEST_F(MountedPacks, TheLaunchMountsThoseBetweenTheFirstAndTheLastNumber) {
    std::string list = R"(<packs><pak2res min="2" max="4"/>)";
    for (const std::string number : {"1", "2", "4", "5"}) {
        writePack(home / number, {{"in" + number, ""}, {"in all", number}});
        list += "<" + number + " filename='" + (home / number).string() + "'/>";
    }
    writeHome("qm_client_pak2_file.xml", list + "</packs>");
    ASSERT_TRUE(launch());
    EXPECT_EQ(read("in all"), "4");
    EXPECT_EQ(read("in2"), "");
    EXPECT_EQ(read("in1"), "(none)");
    EXPECT_TRUE(app().cacheFileUtils->IsMainThread());

    writeHome("qm_client_pak2_file.xml",
              "<packs><pak2res min='1' max='1'/><1 filename='" + (home / "1").string() + "'/></packs>");
    EXPECT_TRUE(app().initializePak2FileSystem());
    EXPECT_EQ(read("in all"), "1") << "as after a new package, which makes all earlier packs needless";

    writeHome("qm_client_pak2_file.xml", "<packs><pak2res min='2' max='2147483647'/><2147483647 filename='" +
                                             (home / "5").string() + "'/></packs>");
    EXPECT_TRUE(app().initializePak2FileSystem());
    EXPECT_EQ(read("in all"), "5");

    writeHome("qm_client_pak2_file.xml", "<packs/>");
    EXPECT_FALSE(app().initializePak2FileSystem());
}

}  // namespace
