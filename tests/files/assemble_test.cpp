// Resource packs, from a real server that doesn't always behave into the folders that the engine searches.
#include <optional>

#include "Classes/files/qx_assemble.h"
#include "tests/eventually.h"
#include "tests/files/packs.h"

using namespace Tarnhold;
using enum AssembleState;

namespace {

using Texts = std::vector<std::string>;

// What one request's delegate was told, as "cur/total text".
struct Diary {
    Texts lines;
    bool ended = false;

    // The function keeps a pointer to this diary, which must therefore stay where it is until the
    // request has ended.
    AssembleManager::Progress progress() {
        return [this](int cur, int total, const XString& text) {
            EXPECT_FALSE(ended) << text.c_str();
            lines.push_back(std::to_string(cur) + "/" + std::to_string(total) + " " + text.c_str());
            // Other negative totals only name the fault: after "0/-5" the request goes on, and
            // "0/-1001" ends it. A total above zero is asked for so that 0/0 doesn't count as an
            // end.
            ended = total == AssembleManager::kFailed || (total > 0 && cur == total);
        };
    }
    Texts last(size_t count) const {
        return {lines.end() - long(std::min(count, lines.size())), lines.end()};
    }
};

const std::string kSuccess = "100/100 a.zip下载成功", kFailure = "0/-1001 a.zip下载失败，请稍后重试",
                  kDamaged = "0/-1001 a.zip数据损坏，请稍后重试";

// A test scripts the answers of a local server, writes a list that points to it and has the
// manager read that list. The transfer and the unpacking go on in the background, while delegates
// are called from Update(), so waiting for a delegate means calling Update() again and again.
// Reading the list anew stands for a restart of the game.
struct ResourcePacks : DiskTest {
    void serve(std::vector<HttpServer::Pieces> answers) {
        server.emplace(std::move(answers));
        ASSERT_TRUE(readList(packList(*server)));
    }
    bool readList(const std::string& list) {
        write(root / "assets/list.xml", list);
        return restart();
    }
    bool restart() { return manager.Initialize("list.xml"); }

    bool updateUntil(const std::function<bool()>& condition) {
        // The comma runs Update() before each look at the condition. Without it, no delegate would
        // hear anything.
        return eventually([&] { return manager.Update(), condition(); });
    }
    std::string endOf(const Diary& request) {
        // A request that never ends gives a text that matches no expectation, so the test fails
        // instead of hanging.
        return updateUntil([&] { return request.ended; }) ? request.lines.back() : "no end";
    }
    void request() {
        diary = {};
        // The state returned is the one from before the request, hence missing and not
        // downloading.
        EXPECT_EQ(manager.DownloadAssemble("a.zip", diary.progress()), missing);
    }
    std::string download() { return request(), endOf(diary); }
    bool halfHasArrived() {
        // Progress lines start with the bytes received, so this waits for the moment when the
        // server has sent one half and holds back the other.
        const std::string half = std::to_string(pack.size() / 2) + "/";
        return updateUntil([&] { return !diary.lines.empty() && diary.lines.back().starts_with(half); });
    }
    AssembleState state() const { return manager.GetAssembleState("a.zip"); }
    std::string rangeFrom(size_t offset) const {
        return "GET /packs/v1/a.zip bytes=" + std::to_string(offset) + "-";
    }
    HttpServer::Pieces restFrom(size_t offset) const {
        return {httpAnswer("206 Partial Content", pack.size() - offset, pack.substr(offset))};
    }

    const std::string pack = packWith("map");
    const fs::path folder = root / "home/download/assemble/a", archive = root / "home/temporary/a.zip";
    std::optional<HttpServer> server;
    Diary diary;
    // Declared last and so destroyed first, while the diary and the server that it may still use
    // exist.
    AssembleManager manager;
};

TEST_F(ResourcePacks, TheListIsThatOfThisVersion) {
    EXPECT_FALSE(restart());
    write(root / "home/download/assemble/here/mark.txt", "");
    // These expectations fit version 10006. The first range ends before it, and of the two that
    // contain it the earlier one is taken, so second.zip stays unlisted.
    ASSERT_TRUE(readList(R"(<a><ver min="1" max="10005"><lvl name="old.zip"/></ver>
        <ver min="10000" max="10006"><lvl name="far.zip" level="9" length="2M"/><lvl name="here.zip" level="3"/></ver>
        <ver min="10006" max="20000"><lvl name="second.zip"/></ver></a>)"));
    XString length;
    EXPECT_EQ(manager.GetAssembleState("far.zip", &length), missing);
    EXPECT_EQ(length, "2M");
    EXPECT_EQ(manager.DownloadAssemble("here.zip", nullptr), present);
    EXPECT_EQ(manager.DownloadAssemble("old.zip", nullptr), unlisted);
    EXPECT_EQ(manager.GetAssembleState("second.zip"), unlisted);
    // A level includes the lower ones: 8 finds only here.zip with its 3, and 9 finds far.zip as
    // well.
    EXPECT_EQ(manager.GetAssemblesByLevel(8).size(), 1u);
    EXPECT_EQ(manager.GetAssemblesByLevel(9).size(), 2u);

    // A list without a fitting range is refused, and the packs of the list before it are forgotten
    // too.
    EXPECT_FALSE(readList(R"(<a><ver min="10007" max="20000"><lvl name="far.zip"/></ver></a>)"));
    EXPECT_EQ(manager.GetAssembleState("far.zip"), unlisted);
}

TEST_F(ResourcePacks, AnUpdatedListReplacesTheShippedOne) {
    write(root / "home/config/qm_assemble.xml",
          R"(<a><ver min="0" max="99999"><lvl name="new.zip"/></ver></a>)");
    serve({});
    EXPECT_EQ(manager.GetAssembleState("new.zip"), missing);
    EXPECT_EQ(state(), unlisted);
}

TEST_F(ResourcePacks, APackThatAnUpdatedListHasReplacedHidesNothingFromItsSuccessor) {
    const std::string start = "<a><ver min='0' max='99999'><lvl name='", end = ".zip'/></ver></a>";
    write(root / "home/download/assemble/old/map", "old");
    write(root / "home/download/assemble/new/map", "new");
    ASSERT_TRUE(readList(start + "old" + end));
    EXPECT_EQ(read("map"), "old");
    // The old folder is still on the disk with a file of the same name. It must no longer be
    // searched, or "old" would be found first.
    ASSERT_TRUE(readList(start + "new" + end));
    EXPECT_EQ(read("map"), "new");
}

TEST_F(ResourcePacks, ListedNamesCannotLeadOutOfTheFolder) {
    // Without its ending, "...zip" is "..", the folder above. The others start above the folder,
    // at the root, or have no name at all.
    ASSERT_TRUE(readList(R"(<a><ver min="0" max="99999">
        <lvl name="../x.zip"/><lvl name="/x.zip"/><lvl name="...zip"/><lvl/></ver></a>)"));
    EXPECT_TRUE(manager.GetAssemblesByLevel(0).empty());
    EXPECT_EQ(engine::files().getDownloadFolders().size(), 1u);
}

TEST_F(ResourcePacks, APacksFilesAreFoundLikeAnyOthersAlsoAfterARestart) {
    serve({whole(zipped({{"./Mark.TXT", ""},
                         {"Empty/", ""},
                         {"Scene/Far/Map.xml", noise(10000)},
                         {"Music/Theme.OGG", "la"},
                         {"nothing", ""}}))});
    // Unpacking has to replace files that are already there.
    write(folder / "scene/far/map.xml", "left by an earlier attempt");
    EXPECT_EQ(download(), kSuccess);
    // The total is one more than the five entries, so that the last entry doesn't look like the
    // end of the request.
    EXPECT_EQ(diary.last(2)[0], "5/6 解压 a.zip(完成)......");
    EXPECT_EQ(server->requests(), Texts{"GET /packs/v1/a.zip"});
    EXPECT_EQ(state(), present);
    EXPECT_EQ(read("Scene/Far/Map.xml"), noise(10000));
    EXPECT_EQ(read("music/theme.og_"), "la");
    EXPECT_EQ(read("nothing"), "");
    // Asked of the disk itself: the names are in small letters there, whatever the archive says.
    EXPECT_TRUE(fs::is_directory(folder / "empty"));
    EXPECT_FALSE(fs::exists(archive));

    ASSERT_TRUE(restart());
    EXPECT_EQ(state(), present);
}

TEST_F(ResourcePacks, AFrameHearsOnlyOfTheLatestStep) {
    serve({whole(pack)});
    request();
    // Waits without Update(), so the work is done before the delegate hears of it. One Update()
    // then brings the latest step and the end, not the steps between.
    ASSERT_TRUE(eventually([&] { return state() == present; }));
    EXPECT_TRUE(diary.lines.empty());
    manager.Update();
    EXPECT_EQ(diary.lines, (Texts{"2/3 解压 a.zip(完成)......", kSuccess}));
}

TEST_F(ResourcePacks, ACutConnectionIsResumedByTheNextRequest) {
    // The first answer promises the whole length but breaks off after 7000 bytes. These stay on
    // the disk, and the next request asks for the rest.
    serve({{httpAnswer("200 OK", pack.size(), pack.substr(0, 7000))}, restFrom(7000)});
    download();
    EXPECT_EQ(diary.last(2), (Texts{"0/-5 下载数据包失败,下载文件失败", kFailure}));
    EXPECT_EQ(state(), missing);

    EXPECT_EQ(download(), kSuccess);
    EXPECT_EQ(server->requests().back(), rangeFrom(7000));
    EXPECT_EQ(read("map"), noise(20000));
}

TEST_F(ResourcePacks, AServerMayIgnoreTheRange) {
    // The answer is the whole pack although only the rest was asked for. It must replace the 7000
    // bytes on the disk, not follow them.
    serve({whole(pack)});
    write(archive, pack.substr(0, 7000));
    EXPECT_EQ(download(), kSuccess);
    EXPECT_EQ(server->requests(), Texts{rangeFrom(7000)});
    EXPECT_EQ(read("map"), noise(20000));
}

TEST_F(ResourcePacks, RedirectsAreFollowed) {
    HttpServer mirror({whole(pack)});
    serve({{httpAnswer("302 Found", 0, "", "Location: " + mirror.url("/mirror/1") + "\r\n")}});
    EXPECT_EQ(download(), kSuccess);
    EXPECT_EQ(read("map"), noise(20000));
}

TEST_F(ResourcePacks, APackThatTheServerLacksFails) {
    serve({{httpAnswer("404 Not Found", 4, "gone")}});
    EXPECT_EQ(download(), kFailure);
    EXPECT_FALSE(fs::exists(archive));
}

TEST_F(ResourcePacks, ADamagedArchiveIsThrownAwayAndNeverCountsAsPresent) {
    // The signatures of a zip's directory entry and of a local file header; the last of each
    // belong to the same file.
    const size_t listed = pack.rfind("PK\1\2"), header = pack.rfind("PK\3\4");
    std::string flipped = pack, longer = pack;
    // One changed bit leaves the structure intact, so the archive opens and the fault shows only
    // when the entry is unpacked.
    flipped[10000] ^= 1;
    // The size is stored lowest byte first, from 24 in the directory entry and from 22 in the
    // header, so these are its third bytes. Both are changed to keep the two in agreement.
    longer[listed + 26] = longer[header + 24] = 1;  // the size, 65536 too high
    const std::string unreadable = "0/-2004 解压数据包失败,无法读取压缩文件";
    // The first two have no directory at their end and can't be opened. The others open, but an
    // entry can't be read or has a name that is empty or leads out of the folder. From
    // home/download/assemble/a, three steps up and "out" give home/out, which is looked for below.
    const std::pair<std::string, std::string> cases[] = {
        {"<html>Log in to use this network</html>", "0/-2001 解压数据包失败,无法打开压缩文件"},
        {pack.substr(0, 15000), "0/-2001 解压数据包失败,无法打开压缩文件"},
        {flipped, unreadable},
        {longer, unreadable},
        {packWith(""), unreadable},
        {packWith("../../../out"), unreadable},
        {packWith("in\\..\\..\\..\\..\\out"), unreadable},
        {packWith(root / "home/out"), unreadable},
    };
    for (const auto& [bytes, fault] : cases) {
        SCOPED_TRACE(testing::Message() << "the archive of " << bytes.size() << " bytes");
        serve({whole(bytes)});
        download();
        EXPECT_EQ(diary.last(2), (Texts{fault, kDamaged}));
        EXPECT_FALSE(fs::exists(archive));
        EXPECT_FALSE(fs::exists(root / "home/out"));
        // An empty folder may remain, as it doesn't make the pack present; the restart below
        // confirms this.
        EXPECT_TRUE(!fs::exists(folder) || fs::is_empty(folder));
        ASSERT_TRUE(restart());
        EXPECT_EQ(state(), missing);
    }
}

TEST_F(ResourcePacks, AFullDiskKeepsTheArchiveForTheNextAttempt) {
    const std::string isWhole = "Content-Range: bytes */" + std::to_string(pack.size()) + "\r\n";
    // The 416 answer gives the full size, which equals that of the archive on the disk. The second
    // attempt thus knows that nothing is left to fetch and goes on to unpack.
    serve({whole(pack), {httpAnswer("416 Range Not Satisfiable", 0, "", isWhole)}});
    write(folder / "mark.txt", "of an older pack");
    // Writing to /dev/full fails as on a full disk. The link bears the name under which the entry
    // is written at first.
    fs::create_symlink("/dev/full", folder / "map.unzipping");
    download();
    EXPECT_EQ(diary.last(2), (Texts{"0/-2003 解压数据包失败,写入本地文件失败",
                                    "0/-1001 下载a.zip时写入数据失败，请检查是否有足够的存储空间"}));
    EXPECT_TRUE(fs::is_empty(folder));

    EXPECT_EQ(download(), kSuccess);
    EXPECT_EQ(read("map"), noise(20000));
}

TEST_F(ResourcePacks, APackThatWasAskedForTwiceIsFetchedOnce) {
    serve({inHalves(pack), whole(pack), whole(pack)});
    request();
    ASSERT_TRUE(halfHasArrived());
    // The total of a transfer is one more than the size, so the last byte doesn't look like the
    // end either.
    EXPECT_TRUE(diary.lines.back().ends_with("/" + std::to_string(pack.size() + 1) + " a.zip(50%)......"));
    EXPECT_EQ(manager.DownloadAssemble("a.zip", nullptr), downloading);

    Diary second;
    EXPECT_EQ(manager.DownloadAssemble("b.zip", nullptr), missing);
    // While b.zip waits behind a.zip it still counts as missing, so the second request is taken
    // too. When its turn comes, the pack is there and it ends at once with 1/1, without a third
    // call to the server.
    EXPECT_EQ(manager.DownloadAssemble("b.zip", second.progress()), missing);
    server->goOn();
    EXPECT_EQ(endOf(second), "1/1 数据包已经下载完毕");
    EXPECT_EQ(server->requests(), (Texts{"GET /packs/v1/a.zip", "GET /packs/v1/b.zip"}));
}

TEST_F(ResourcePacks, CancellingFailsEveryRequestButNotTheNextOne) {
    // The server answers in the order of requests. As b.zip is cancelled before it gets there, the
    // second answer goes to c.zip and the third to the resumed a.zip.
    serve({inHalves(pack), whole(pack), restFrom(pack.size() / 2)});
    request();
    ASSERT_TRUE(halfHasArrived());
    Diary waiting, next;
    manager.DownloadAssemble("b.zip", waiting.progress());
    manager.CancelDownloadAssemble(false);
    manager.DownloadAssemble("c.zip", next.progress());
    EXPECT_EQ(endOf(diary), kFailure);
    EXPECT_EQ(endOf(waiting), "0/-1001 b.zip下载失败，请稍后重试");
    server->goOn();
    EXPECT_EQ(endOf(next), "100/100 c.zip下载成功");

    EXPECT_EQ(download(), kSuccess);
    EXPECT_EQ(server->requests().back(), rangeFrom(pack.size() / 2));
}

TEST_F(ResourcePacks, TheExitDoesNotWaitForASilentServer) {
    using namespace std::chrono;
    serve({inHalves(pack)});
    request();
    ASSERT_TRUE(halfHasArrived());
    const auto start = steady_clock::now();
    manager.Destroy();
    EXPECT_LT(steady_clock::now() - start, 4s);  // left alone, the transfer gives up after five
    // After Destroy() not even a failure is told. The half that arrived stays on the disk.
    manager.Update();
    EXPECT_FALSE(diary.ended);
    EXPECT_EQ(fs::file_size(archive), pack.size() / 2);
}

// A delegate may hold things of the main thread. Also, no request may slip past a worker that is about to
// rest.
TEST_F(ResourcePacks, EveryRequestEndsAndIsLetGoOnTheMainThread) {
    // The address can't be reached, so each request fails quickly and needs no server. The worker
    // runs out of work again and again, just when the next request comes.
    ASSERT_TRUE(readList(R"(<a url="no address"><ver min="0" max="99999"><lvl name="a.zip"/></ver></a>)"));
    for (int i = 0; i < 200; ++i) {
        std::atomic<std::thread::id> letGoOn;
        // A shared pointer calls its deleter even for null, so this notes the thread on which the
        // last holder let go. Moving it into the delegate leaves no holder here.
        std::shared_ptr<void> held(nullptr, [&](void*) { letGoOn = std::this_thread::get_id(); });
        manager.DownloadAssemble("a.zip", [held = std::move(held)](int, int, const XString&) {});
        if (i % 3 == 0) manager.CancelDownloadAssemble(i % 2);
        ASSERT_TRUE(updateUntil([&] { return letGoOn != std::thread::id(); }));
        ASSERT_EQ(letGoOn, std::this_thread::get_id());
    }
}

}  // namespace
