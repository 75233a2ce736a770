// All the game's threads at work beside the main thread. The preset "threads" builds this with the thread
// sanitizer, which fails a test at any race, also one that did no harm this time.
#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/att/all_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_tables.h"
#include "Classes/files/qx_assemble.h"
#include "Classes/files/qx_cache_file_utils.h"
#include "Classes/netpkt/requests/town.h"
#include "engine/texture_cache.h"
#include "foundation/translate.h"
#include "tests/eventually.h"
#include "tests/files/packs.h"
#include "tests/game/game_test.h"

using namespace Tarnhold;

namespace {

std::string namesOfAllRecords() {
    std::string names;
    AllTables::forEach([&]<class T>() {
        for (const T& record : theAtt.table<T>())
            names += record.Name.view();
    });
    return names;
}

// Does its job again and again for as long as it lives.
std::jthread busyWith(const std::function<void()>& job) {
    return std::jthread([job](std::stop_token stop) {
        do {
            job();
            std::this_thread::yield();
        } while (!stop.stop_requested());
    });
}

// The game speaks English, so that there are texts to load, and every other table lies in a mounted pack.
struct Threads : GameStartTest {
    Threads() {
        XmlParse config;
        EXPECT_TRUE(config.ParseFromFile((contentFolder / "config/qm_client.xml").c_str()));
        config.AddAttrib("language") = "en";
        writeContent("config/qm_client.xml", "");
        SaveXmlToFile(config, (home / "download/config/qm_client.xml").c_str());

        Contents packed;
        for (const fs::path& file : fs::recursive_directory_iterator(contentFolder / "db")) {
            if (!fs::is_regular_file(file)) continue;
            REF<ByteArray> bytes = readDiskFile(file.c_str());
            tables.emplace_back(file.lexically_relative(contentFolder),
                                std::string(bytes->data(), bytes->length()));
            if (tables.size() % 2) packed.push_back(tables.back());
        }
        writePack(home / "tables.zip", packed);
        writeHome("qm_client_pak2_file.xml", "<packs><pak2res min='1' max='1'/><1 filename='" +
                                                 (home / "tables.zip").string() + "'/></packs>");
        theAtt.unload();
    }

    void readTablesAhead() const {
        for (const auto& table : tables)
            app().cacheFileUtils->cacheFile(table.first.c_str());
    }

    Contents tables;
};

TEST_F(Threads, SeveralLoadersAndAReaderSeeWholeTables) {
    ASSERT_TRUE(launch());
    app().languageThread.Join();
    AttributeLoadThreadMain();
    const std::string names = namesOfAllRecords();
    const size_t levels = heroTables().heroLevels.size();
    ASSERT_GT(levels, 0u);

    for (int round = 0; round < 6; ++round) {
        theAtt.unload();
        std::jthread first(AttributeLoadThreadMain), second(AttributeLoadThreadMain);
        std::jthread third([] { theAtt.LoadAllAttribute(); });
        // Tables are asked for before the loaders get to them, or behind them.
        if (round % 2) {
            EXPECT_EQ(namesOfAllRecords(), names);
        }
        ASSERT_TRUE(eventually([] { return !heroTables().heroLevels.empty(); }));
        EXPECT_EQ(heroTables().heroLevels.size(), levels);
        EXPECT_EQ(namesOfAllRecords(), names);
    }
}

// After an update the configuration is read again, and the language with it. Nobody can tell when its
// loader gets to the old texts.
TEST_F(Threads, TextsAreShownWhileTheLanguageLoads) {
    ASSERT_TRUE(launch());
    for (int round = 0; round < 5; ++round) {
        ASSERT_TRUE(eventually([] { return translateFormat("%s下载成功", "a") == "a is ready"; }));
        app().languageThread.Join();
        const char* inUse = translate("立刻下载");
        ASSERT_TRUE(app().initializeConfig());
        EXPECT_STREQ(inUse, "Download");
    }
}

TEST_F(Threads, ConnectionsAreOpenedAndClosedAtAnyMoment) {
    ASSERT_TRUE(launch());
    engine::director().runScene(engine::make<CommonScene>());
    rememberServer();
    for (int round = 0; round < 12; ++round) {
        app().connectToSvrlist();
        app().connectToServer(nullptr);
        frame(0, round);
        ASSERT_TRUE(connect());
        for (int i = 0; i < 20; ++i)
            app().netSend(kAskForUnits());
        if (round % 2) {
            server.hangUp();
            ASSERT_TRUE(runUntil([] { return !app().gameClient.isConnected(); }));
        }
        ASSERT_TRUE(runUntil([] { return app().svrlistClient.isConnected(); }));
        app().serverList.clear();
        app().getServerList();
        ASSERT_TRUE(runUntil([] { return !app().serverList.empty(); }));
    }
}

TEST_F(Threads, FilesStayWholeWhileTheCacheIsPurgedAndPacksAreReopened) {
    ASSERT_TRUE(launch());
    const auto readAll = [this] {
        for (const auto& [name, bytes] : tables)
            ASSERT_EQ(read(name.c_str(), true), bytes) << name;
    };
    std::jthread first = busyWith(readAll), second = busyWith(readAll);
    for (int round = 0; round < 10; ++round) {
        readTablesAhead();
        for (const auto& table : tables)
            app().uncacheFile(table.first.c_str());
        readTablesAhead();
        if (round % 2) {
            ASSERT_TRUE(eventually([] { return app().cacheFileUtils->requestCount() == 0; }));
        }
        readAll();
        ASSERT_TRUE(app().initializePak2FileSystem());
        app().PurgeCachedData();
    }
}

TEST_F(Threads, ResourcePacksAreCancelledAndInstalledWhileFilesAreSearched) {
    const std::string pack = packWith("map");
    HttpServer web(std::vector(20, whole(pack)));
    writeHome("config/qm_assemble.xml", packList(web));
    ASSERT_TRUE(launch());
    AssembleManager& packs = *app().assembleManager;
    std::jthread searcher = busyWith([] {
        const std::string map = read("map");
        ASSERT_TRUE(map == "(none)" || map == noise(20000));
    });

    int open = 0;
    const auto requestAll = [&] {
        // Like the game's own, the delegates watch a node.
        engine::Weak scene = engine::director().getRunningScene();
        for (const AssembleInfo& info : packs.GetAssemblesByLevel(99)) {
            open += packs.DownloadAssemble(info.name, [&open, scene](int cur, int total, const XString&) {
                open -= total == AssembleManager::kFailed || (total > 0 && cur == total);
            }) == AssembleState::missing;
        }
    };
    for (int round = 0; round < 4; ++round) {
        requestAll();
        frame(0, round * 3);
        packs.CancelDownloadAssemble(round % 2);
        ASSERT_TRUE(runUntil([&] { return open == 0; }));
    }
    requestAll();
    EXPECT_TRUE(
        runUntil([&] { return packs.GetAssembleState("c.zip") == AssembleState::present && open == 0; }));
    EXPECT_EQ(read("map"), noise(20000));
}

TEST_F(Threads, TheGameEndsWhileAllOfThemWork) {
    for (int frames : {0, 1, 3, 10, 30}) {
        HttpServer web({inHalves(packWith("map"))});
        writeHome("config/qm_assemble.xml", packList(web));
        ASSERT_TRUE(launch());
        rememberServer();
        app().getServerList();
        app().connectToServer(nullptr);  // starts the loader of the tables
        readTablesAhead();
        engine::textures().loadLater("scene/gate/ground.png");
        ASSERT_EQ(app().assembleManager->DownloadAssemble("a.zip", [](int, int, const XString&) {}),
                  AssembleState::missing);
        frame(0, frames);
        quit();

        // A loader that outlived the game would race with this, or bring the texts back.
        theAtt.unload();
        EXPECT_STREQ(translate("立刻下载"), "立刻下载");
        EXPECT_EQ(engine::files().getCache(), nullptr);
    }
}

}  // namespace
