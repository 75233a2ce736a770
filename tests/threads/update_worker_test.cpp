// The update's worker, on its thread and against real sockets, while this thread reads its news as the screen
// does.
#include "Classes/UI/Dialog/update/update_worker.h"

#include <sys/inotify.h>

#include "foundation/md5.h"
#include "localserver/web_server.h"
#include "tests/eventually.h"
#include "tests/files/packs.h"

using namespace Tarnhold;
using W = UpdateWorker;

namespace {

XmlParse parsed(const std::string& text) {
    XmlParse document;
    EXPECT_TRUE(document.Parse(text.c_str())) << text;
    return document;
}

TEST(UpdateOffers, TheNextPatchFollowsFromTheListAndFromWhatIsApplied) {
    const std::string chain =
        "<e Ver='4' DependVersion='2' File='d'/><e Ver='5' DependVersion='4' File='e'/>";
    const struct {
        int applied;
        std::string entries, chosen;
    } cases[] = {
        {3, chain, "d"},
        {4, "<e Ver='4' File='old' MD5='m'/><e Ver='5' DependVersion='4' File='e'/>", "e"},
        {1, chain, ""},
        {-1, "<e Ver='1' File='a'/><!-- a note --><e Ver='2' File='b'/>", "b"},
        {3, "<e Ver='3' File='old' MD5='m'/><e Ver='2' File='b'/>", ""},
        {3, "<e Ver='3' File='old' MD5='other'/>", "old"},
        {0, "<e Ver='-1' Version='7' MinClientVersion='10006' MaxClientVersion='10006' File='g'/>", "g"},
        {0, "<e Ver='-1' Version='7' MinClientVersion='10007' MaxClientVersion='19999' File='g'/>", ""},
        {0, "<e Ver='-1' Version='7' File='g'/>", ""},
        {0, "<e Ver='1' File='a' Begin='2019/1/1 0:0:0' End='2021-1-1 0:0:0'/>", "a"},
        {0, "<e Ver='1' File='a' End='2019/1/1 0:0:0'/><e Ver='2' File='b' Begin='2021/1/1 0:0:0'/>", ""},
        {0, "<e Ver='1' File='a'/><e Ver='2' DependVersion='2' File='b'/><e Ver='3'/>", "a"},
        {0, "<e Ver='1' File='x/..'/><e Ver='2' File='.'/><e Ver='3' File='/'/>", ""},
    };
    constexpr int64_t kSummer2020 = 1594000000;
    for (const auto& [applied, entries, chosen] : cases) {
        const std::vector<versioninfo_tuple> latest = {{applied, 0, "old", "m"}};
        const UpdateOffer offer(parsed("<v>" + entries + "</v>"), latest, kSummer2020);
        EXPECT_EQ(offer.nextPatch() ? offer.nextPatch()->file.c_str() : "", chosen) << entries;
    }
}

std::string lastDeleted(int watch) {
    alignas(inotify_event) char events[4096];
    std::string name;
    for (ssize_t length = read(watch, events, sizeof events), at = 0; at < length;) {
        const auto* event = reinterpret_cast<const inotify_event*>(events + at);
        name = event->name;
        at += ssize_t(sizeof *event + event->len);
    }
    close(watch);
    return name;
}

struct UpdateJobs : DiskTest {
    ~UpdateJobs() override {
        worker.reset();
        unsetenv("QUARRYMOOR_PACKAGE");
    }

    // As at a start of the game.
    void begin(const std::string& servers) { worker.emplace(parsed("<c>" + servers + "</c>"), "vq"); }
    void serve(std::vector<HttpServer::Pieces> answers) {
        web.emplace(std::move(answers));
        begin("<Download Url='" + web->url("/") + "'/>");
    }
    static HttpServer::Pieces listOf(const std::string& md5) {
        return whole("<v><e Ver='2' File='v2/p.zip' MD5='" + md5 + "'/></v>");
    }
    static std::string md5Of(const std::string& bytes) { return Md5().add(bytes).hex().c_str(); }

    void listen() {
        const W::News news = worker->takeNews();
        flags |= news.flags & ~W::ProgressPending;
        if (news.flags & W::ProgressPending) text = news.text.c_str(), percent = news.percent;
    }
    uint32_t run(W::Job job) {
        flags = 0;
        worker->start(job);
        EXPECT_TRUE(eventually([this] { return listen(), flags != 0; }));
        worker->stop();
        return flags;
    }
    uint32_t update() {
        EXPECT_EQ(run(&W::_startCheckUpdate), W::PatchChosen);
        return run(&W::_startDownloadUpdate);
    }
    uint32_t apply(const Contents& patch) {
        serve({listOf("any"), whole(zipped(patch))});
        return update();
    }
    void cache(const Contents& package) {
        writePack(root / "game.apk", package);
        setenv("QUARRYMOOR_PACKAGE", (root / "game.apk").c_str(), 1);
        EXPECT_EQ(run(&W::_startCacheApk), W::FirstRunCached);
    }
    bool has(const std::string& name) const { return fs::exists(root / "home" / name); }
    std::string packList(const char* key) const {
        return parsed(read((root / "home/qm_client_pak2_file.xml").c_str())).FindAttribValueEx(key).c_str();
    }

    std::optional<HttpServer> web;
    std::optional<W> worker;
    uint32_t flags = 0;
    int percent = -1;
    std::string text;
    const std::string big = zipped({{"big", noise(40000)}});
};

TEST_F(UpdateJobs, PatchesArriveInTheOrderOfTheirChainAndOnlyOnce) {
    write(root / "assets/db/Items.xml", "shipped");
    write(root / "home/fetched/db/items.xml", "sent by the game server, before there were patches");
    write(root / "web/1.zip", zipped({{"db/Items.xml", "first"},
                                      {"Music/B.OGG", "tune"},
                                      {"x.BAK", ""},
                                      {"\xb1\\", ""},
                                      {"new/", ""}}));
    write(root / "web/2.zip",
          zipped({{"db/Items.xml", "second"}, {"Config/a.xml", ""}, {"4_totalinnerdata.zip", ""}}));
    localserver::WebServer server((root / "web").c_str());
    ASSERT_TRUE(server.offerPatch("1.zip") && server.offerPatch("2.zip"));
    begin(("<Download Url='" + server.url() + "'/>").c_str());

    EXPECT_EQ(update(), W::CheckAgain);
    EXPECT_EQ(read("db/Items.xml") + read("music/b.og_") + read("x.bak"), "firsttune(none)");
    EXPECT_TRUE(has("download/new"));
    EXPECT_FALSE(worker->configChanged);

    EXPECT_EQ(update(), W::CheckAgain);
    EXPECT_EQ(read("db/Items.xml"), "second");
    EXPECT_TRUE(worker->configChanged);
    EXPECT_EQ(packList("pak2res/min") + '-' + packList("pak2res/max"), "-4");
    EXPECT_EQ(packList("4/filename"), root / "home/download/4_totalinnerdata.zip");

    EXPECT_EQ(run(&W::_startCheckUpdate), W::UpdateFinished);
    EXPECT_EQ(text, "无需更新");
}

TEST_F(UpdateJobs, TwoPatchesWithOneNumberDoNotReplaceEachOtherForEver) {
    const std::string a = "<e Ver='2' File='a.zip' MD5='a'/>", b = "<e Ver='2' File='b.zip' MD5='b'/>";
    const auto list = [](const std::string& entries) { return whole("<v>" + entries + "</v>"); };
    serve({list(a + b), whole(zipped({{"x", "a"}})), list(a + b), whole(zipped({{"x", "b"}}))});
    EXPECT_EQ(update(), W::CheckAgain);
    EXPECT_EQ(update(), W::CheckAgain);
    EXPECT_EQ(read("x"), "b");
    serve({list(a + b), list(a), whole(zipped({{"x", "a"}})), list(a)});
    EXPECT_EQ(run(&W::_startCheckUpdate), W::UpdateFinished) << "nor at the next start";
    EXPECT_EQ(update(), W::CheckAgain) << "taken back";
    EXPECT_EQ(read("x"), "a");
    EXPECT_EQ(run(&W::_startCheckUpdate), W::UpdateFinished);
}

TEST_F(UpdateJobs, AServerGetsNineAttemptsAndThenTheNextIsAsked) {
    std::vector answers(9, HttpServer::Pieces{httpAnswer("404 Not Found", 0, "")});
    answers.push_back(listOf("m"));
    web.emplace(answers);
    write(root / "assets/version.xml", "<version><List Ver='2' File='v2/p.zip' MD5='m'/></version>");
    begin("<Platform Url='x/'/><Download Url='" + web->url("/a") + "' Url2='" + web->url("/b/") +
          "'/><Download Url='" + web->url("/c") + "'/>");
    EXPECT_EQ(run(&W::_startCheckUpdate), W::UpdateFinished) << "the package has that patch in it";
    std::string asked;
    for (const std::string& request : web->requests())
        asked += request.ends_with("/x_android/version.xml") ? request[5] : '?';
    EXPECT_EQ(asked,
              "babababab"
              "c");

    EXPECT_EQ(run(&W::_startCheckUpdate), W::RetryPrompt | W::SaveResumeState);
    EXPECT_EQ(text, "检查更新失败,无有效更新服务器");
    serve({whole("<v><e")});
    EXPECT_EQ(run(&W::_startCheckUpdate), W::RetryPrompt | W::SaveResumeState);
    EXPECT_STREQ(worker->retryQuestion, "读取更新记录信息失败，是否重试？");
}

TEST_F(UpdateJobs, PatchesComeFromAServerThatHasOnlyItsSecondAddress) {
    web.emplace(std::vector{listOf("any"), whole(big)});
    begin("<Download Url2='" + web->url("/") + "'/>");
    EXPECT_EQ(update(), W::CheckAgain);

    const HttpServer::Pieces missing = {httpAnswer("404 Not Found", 0, "")};
    web.emplace(std::vector{listOf("other"), missing, whole(big)});
    begin("<Download Url='" + web->url("/a") + "' Url2='" + web->url("/b") + "'/>");
    EXPECT_EQ(update(), W::CheckAgain) << "which the first address doesn't have";
    EXPECT_EQ(web->requests()[1] + web->requests()[2], "GET /a/pb/v2/p.zipGET /b/pb/v2/p.zip");
}

TEST_F(UpdateJobs, ADownloadThatWasStoppedGoesOnAtTheNextStart) {
    const size_t half = big.size() / 2;
    serve({listOf(md5Of(big)), inHalves(big)});
    ASSERT_EQ(run(&W::_startCheckUpdate), W::PatchChosen);
    worker->start(&W::_startDownloadUpdate);
    ASSERT_TRUE(
        eventually([&] { return listen(), text == "下载数据中(" + std::to_string(half) + ")......"; }));
    EXPECT_EQ(percent, 50);
    worker->stop();
    worker->saveBreakDownloading();

    serve({listOf(md5Of(big)), {httpAnswer("206 Partial Content", big.size() - half, big.substr(half))}});
    EXPECT_EQ(update(), W::CheckAgain);
    EXPECT_EQ(web->requests().back(), "GET /pb/v2/p.zip bytes=" + std::to_string(half) + "-");
    EXPECT_EQ(read("big"), noise(40000));
}

TEST_F(UpdateJobs, WhatIsLeftOfAnotherPatchIsNotBuiltUpon) {
    write(root / "home/temporary/p.zip", "something else");
    write(root / "home/temporary/downloading.xml", "<Downloading File='v2/p.zip' MD5='other' Length='14'/>");
    XString capitals = md5Of(big).c_str();
    serve({listOf(strupr(capitals.GetBuffer())), whole(big)});
    EXPECT_EQ(update(), W::CheckAgain);
    EXPECT_EQ(web->requests().back(), "GET /pb/v2/p.zip");
}

TEST_F(UpdateJobs, ADamagedOrHostilePatchChangesNothingAndIsThrownAway) {
    const auto with = [](const std::string& name) { return zipped({{"good", ""}, {name, "evil"}}); };
    const std::pair<std::string, std::string> cases[] = {
        {"no archive", "any"},    {zipped({}), "any"},           {with("fine"), md5Of(big)},
        {with("../evil"), "any"}, {with("a/../../evil"), "any"}, {with(root / "home/evil"), "any"},
        {with("a\\evil"), "any"}, {with("c:evil"), "any"},       {with(""), "any"},
    };
    for (const auto& [archive, md5] : cases) {
        serve({listOf(md5), whole(archive)});
        EXPECT_EQ(update(), W::RetryPrompt | W::StopWorker);
        EXPECT_STREQ(worker->retryQuestion, "下载的更新包发现损坏，是否重试？");
        EXPECT_TRUE(fs::is_empty(root / "home/download"));
        EXPECT_FALSE(has("evil") || has("temporary/p.zip"));
    }
}

TEST_F(UpdateJobs, AListThatDescribesAPatchWronglyShutsNobodyOut) {
    const auto list = whole("<v><e Ver='2' File='p.zip' MD5='" + md5Of("other") + "' Length='2M'/></v>");
    serve({list, whole(big), list, whole(zipped({{"big", "tampered"}})), list, whole(big), list, whole(big)});
    for (const uint32_t outcome : {W::RetryPrompt | W::StopWorker, W::RetryPrompt | W::StopWorker,
                                   W::RetryPrompt | W::StopWorker, uint32_t(W::CheckAgain)})
        EXPECT_EQ(update(), outcome);
    EXPECT_EQ(read("big"), noise(40000));
}

TEST_F(UpdateJobs, AnOldFileStaysWhenItsSuccessorBreaksOff) {
    write(root / "home/download/big", "old");
    std::string spoilt = big;
    spoilt[30000] ^= 1;
    serve({listOf("any"), whole(spoilt)});
    EXPECT_EQ(update(), W::RetryPrompt | W::StopWorker);
    EXPECT_EQ(text, "更新失败,无法读取压缩文件");
    EXPECT_EQ(read("big"), "old");
    EXPECT_EQ(std::ranges::distance(fs::directory_iterator(root / "home/download")), 1);
}

TEST_F(UpdateJobs, AfterAWriteErrorThePatchIsNotOnRecordAndNeedsNoSecondDownload) {
    for (const char* obstacle : {"download/b", "download/version.xml"}) {
        write(root / "home" / obstacle / "in the way", "");
        EXPECT_EQ(apply({{"a", "1"}, {"b", "2"}}), W::StopWorker);
        EXPECT_EQ(text, "更新失败,打开本地文件失败");
        fs::remove_all(root / "home" / obstacle);
    }
    serve({listOf("any")});
    EXPECT_EQ(update(), W::CheckAgain);
    EXPECT_EQ(read("b"), "2");
}

TEST_F(UpdateJobs, TheAnnouncementIsKeptOnlyWholeAndOnlyInTheDownloadFolder) {
    const HttpServer::Pieces cut = {httpAnswer("200 OK", 7, "<pa")}, page = whole("<page/>");
    const auto check = [this](const std::string& attributes, std::vector<HttpServer::Pieces> answers) {
        answers.insert(answers.begin(), whole("<v " + attributes + "/>"));
        serve(answers);
        EXPECT_EQ(run(&W::_startCheckUpdate), W::UpdateFinished);
        return worker->activityPanelFile.c_str() + (' ' + std::to_string(web->requests().size() - 1));
    };
    EXPECT_EQ(check("ActivityVersion='../n.xml'", {page}), " 0");
    EXPECT_EQ(check("a='' ActivityVersion='n.xml'", {cut, page}), " 1");
    EXPECT_EQ(check("ActivityVersion='n.xml' a=''", {cut, page}), "n.xml 2");
    EXPECT_EQ(web->requests().back(), "GET /pb_android/n.xml");
    EXPECT_EQ(check("ActivityVersion='n.xml'", {page}), "n.xml 0");
    EXPECT_EQ(read("n.xml"), "<page/>");
}

TEST_F(UpdateJobs, TheFirstRunIsOverOnlyWhenAllAssetsAreCopied) {
    const Contents package = {
        {"AndroidManifest.xml", "manifest"}, {"lib/x.so", ""},           {"assets/", ""},
        {"assets/Music/a.mp3", "tune"},      {"assets/blocked", "late"}, {"assets/3_totalinnerdata.zip", ""}};
    begin("");
    write(root / "home/download/blocked/in the way", "");
    write(root / "home/download/music/a.mp_", "patch of an older client");
    write(root / "home/fetched/music/a.mp3", "sent to an older client");
    cache(package);
    EXPECT_EQ(read("Music/a.mp_") + read("lib/x.so"), "tune(none)");
    EXPECT_FALSE(has("fetched/music/a.mp3"));
    EXPECT_EQ(packList("pak2res/min") + packList("pak2res/max"), "33");
    EXPECT_TRUE(worker->isFirstRun());

    fs::remove_all(root / "home/download/blocked");
    cache(package);
    EXPECT_EQ(read("AndroidManifest_10006.xml") + read("blocked"), "manifestlate");
    EXPECT_EQ(percent, 100);
    EXPECT_FALSE(worker->isFirstRun());
    writePack(root / "game.apk", {{"AndroidManifest.xml", "manifest 2"}});
    EXPECT_TRUE(worker->isFirstRun()) << "a newer package of this version";
    writePack(root / "game.apk", package);
    fs::remove(root / "home/qm_client_pak2_file.xml");
    EXPECT_TRUE(worker->isFirstRun());
}

TEST_F(UpdateJobs, PatchesStayOnTopOfAPackageWithoutPacks) {
    const Contents package = {{"AndroidManifest.xml", ""}, {"assets/a", "shipped"}};
    write(root / "home/qm_client_pak2_file.xml", "<x><pak2res min='3' max='3'/><3 filename='old.zip'/></x>");
    begin("");
    cache(package);
    EXPECT_EQ(packList("pak2res/min") + '/' + packList("pak2res/max"), "0/-1") << "no older package's either";
    fs::remove(root / "home/qm_client_pak2_file.xml");
    cache(package);
    EXPECT_EQ(apply({{"a", "patched"}}), W::CheckAgain);
    begin("");
    EXPECT_FALSE(worker->isFirstRun());
    EXPECT_EQ(read("a"), "patched");
    cache(package);
    EXPECT_EQ(apply({{"a", "patched"}}), W::CheckAgain) << "the package lies on top of it";
}

// Without a package, as on a desktop.
TEST_F(UpdateJobs, ANewVersionForgetsOldPatchesAndNothingElse) {
    const auto patch = [this](const fs::path& folder) {
        write(folder / "version.xml", "<version><List Ver='1' File='p.zip'/></version>");
        write(folder / "db/items.xml", "patched");
        write(folder / "assemble/far/map", "of a resource pack");
    };
    write(root / "assets/db/Items.xml", "shipped");
    write(root / "foreign/letter", "");
    write(root / "home/download/letter", "");
    write(root / "home/download/version.xml", "<project version='3.1'/>");
    write(root / "home/download/AndroidManifest_10005.xml", "");
    begin("");
    EXPECT_EQ(run(&W::_startCacheApk), W::FirstRunCached);
    EXPECT_TRUE(has("download/letter")) << "no patch was there";
    EXPECT_FALSE(has("download/AndroidManifest_10005.xml")) << "its next start forgets this one's patches";
    EXPECT_FALSE(worker->configChanged || worker->isFirstRun());

    patch(root / "home/download");
    fs::create_directory_symlink(root / "foreign", root / "home/download/link");
    fs::remove(root / "home/download/AndroidManifest_10006.xml");
    begin("");
    const int watch = inotify_init1(IN_NONBLOCK);
    inotify_add_watch(watch, (root / "home/download").c_str(), IN_DELETE);
    run(&W::_startCacheApk);
    EXPECT_EQ(read("db/Items.xml"), "shipped");
    EXPECT_TRUE(has("download/assemble/far/map") && fs::exists(root / "foreign/letter"));
    EXPECT_FALSE(has("download/link") || worker->isFirstRun());
    EXPECT_TRUE(worker->configChanged);
    EXPECT_EQ(lastDeleted(watch), "version.xml") << "or the rest would stay, if the game had ended before";

    patch(root / "home/download");
    fs::remove(root / "home/qm_client_pak2_file.xml");
    EXPECT_TRUE(worker->isFirstRun());
    run(&W::_startCacheApk);
    EXPECT_EQ(read("db/Items.xml"), "patched") << "by the present version";
    EXPECT_FALSE(worker->configChanged);

    patch(root / "foreign");
    fs::remove_all(root / "home/download");
    fs::create_directory_symlink(root / "foreign", root / "home/download");
    begin("");
    run(&W::_startCacheApk);
    engine::files().setDownloadFolder((root / "foreign").c_str());
    begin("");
    run(&W::_startCacheApk);
    EXPECT_EQ(read("db/Items.xml"), "patched") << "neither folder is the game's own";
    EXPECT_FALSE(worker->configChanged);
}

TEST_F(UpdateJobs, ANewerClientWinsOverPatchesAndMustBeASoundPackage) {
    const auto list =
        whole(R"(<v><e Ver="2" File="p.zip"/><e ClientVersion="10008" ClientUrl="$PLATFORM$.apk"/>
                                  <e ClientVersion="10007" ClientUrl="older.apk"/></v>)");
    const auto hostile = whole(zipped({{"assets/good", ""}, {"assets/../evil", ""}})),
               sound = whole(zipped({{"assets/a", "new"}}));
    std::vector answers(9, hostile);
    answers[0] = list;
    answers.insert(answers.end(), {whole("no archive"), sound});
    serve(answers);
    ASSERT_EQ(run(&W::_startCheckUpdate), W::ClientUpdateFound);
    EXPECT_EQ(run(&W::_startDownloadApk), W::ClientDownloadFailed);
    EXPECT_FALSE(has("evil") || has("download/good") || has("vq.apk"));
    EXPECT_EQ(run(&W::_startDownloadApk), W::ClientDownloaded);
    EXPECT_EQ(web->requests().size(), 11u);
    EXPECT_EQ(read("a"), "new");
    EXPECT_TRUE(has("vq.apk"));
}

TEST_F(UpdateJobs, APackageIsOnlyWhatTheServerSentAndTheListDescribes) {
    const std::string sound = zipped({{"assets/a", "new"}}), half = sound.substr(0, sound.size() / 2);
    const auto download = [&](const std::string& described, const HttpServer::Pieces& answer) {
        std::vector answers(9, answer);
        answers[0] = whole("<v><e ClientVersion='10007' ClientUrl='q.apk' " + described + "/></v>");
        serve(answers);
        EXPECT_EQ(run(&W::_startCheckUpdate), W::ClientUpdateFound);
        return run(&W::_startDownloadApk);
    };
    const fs::path shared = root / "home/q.apk";  // where any application may write
    for (const std::string& other :
         {"Length='" + std::to_string(sound.size() + 1), "MD5='" + md5Of("other")}) {
        EXPECT_EQ(download(other + "'", whole(sound)), W::ClientDownloadFailed);
        EXPECT_FALSE(has("download/a") || fs::exists(shared)) << other;
    }
    write(root / "victim", "precious");
    fs::create_symlink(root / "victim", shared);
    const std::string described = "Length='" + std::to_string(sound.size()) + "' MD5='" + md5Of(sound) + "'";
    EXPECT_EQ(download(described, whole(sound)), W::ClientDownloaded);
    EXPECT_EQ(web->requests().back(), "GET /pb/q.apk") << "what lay there was not continued";
    EXPECT_EQ(read("a") + read((root / "victim").c_str()), "newprecious");
    EXPECT_EQ(read(shared.c_str()), sound);

    write(root / "home/temporary/q.apk", half);
    EXPECT_EQ(download(described, {httpAnswer("206 Partial Content", sound.size() - half.size(),
                                              sound.substr(half.size()))}),
              W::ClientDownloaded);
}

TEST_F(UpdateJobs, AFullDiskIsCalledByItsName) {
    const char* question = "无法保存更新数据，请检查是否有足够的存储空间，是否重试？";
    serve({listOf("any"), whole(big), whole(big)});
    fs::create_symlink("/dev/full", root / "home/temporary/version.xml");
    EXPECT_EQ(run(&W::_startCheckUpdate), W::RetryPrompt | W::SaveResumeState);
    EXPECT_EQ(text, "检查更新失败,写入本地文件失败");
    EXPECT_STREQ(worker->retryQuestion, question);
    EXPECT_EQ(web->requests().size(), 1u) << "no other attempt would help";

    serve({listOf("any"), whole(big)});
    fs::remove(root / "home/temporary/version.xml");
    fs::create_symlink("/dev/full", root / "home/temporary/p.zip");
    EXPECT_EQ(update(), W::RetryPrompt | W::SaveResumeState);
    EXPECT_STREQ(worker->retryQuestion, question);
}

TEST_F(UpdateJobs, OnlyTheGamesOwnTemporaryFolderIsEmptied) {
    const auto keepNothing = [](const XString&) { return false; };
    write(root / "foreign/letter", "");
    write(root / "home/temporary/a/b", "");  // by a start that could not mark the folder
    begin("");
    fs::create_directory_symlink(root / "foreign", root / "home/temporary/link");
    worker->_cleardir(keepNothing);
    EXPECT_FALSE(has("temporary/a") || has("temporary/link"));

    engine::files().setTemporaryFolder((root / "foreign").c_str());
    begin("");
    worker->_cleardir(keepNothing);
    EXPECT_TRUE(fs::exists(root / "foreign/letter"));
}

TEST_F(UpdateJobs, StoppedAtAnyMomentItLeavesFilesWholeAndFinishesLater) {
    Contents patch;
    for (char name = 'a'; name <= 'z'; ++name)
        patch.push_back({{name}, noise(9000)});
    write(root / "web/p.zip", zipped(patch));
    write(root / "assets/m", "shipped");
    localserver::WebServer server((root / "web").c_str());
    ASSERT_TRUE(server.offerPatch("p.zip"));
    begin(("<Download Url='" + server.url() + "'/>").c_str());

    for (int round = 0; run(&W::_startCheckUpdate) == W::PatchChosen; ++round) {
        ASSERT_LT(round, 30);
        worker->start(round % 3 ? &W::_startDownloadUpdate : &W::_startCheckUpdate);
        std::this_thread::sleep_for(std::chrono::microseconds(20 << round));
        listen();
        const std::string seen = read("m");
        EXPECT_TRUE(seen == "shipped" || seen == noise(9000));
        worker->stop();
        worker->saveBreakDownloading();
    }
    EXPECT_EQ(flags, W::UpdateFinished);
    for (const auto& [name, bytes] : patch)
        EXPECT_EQ(read(name.c_str()), bytes) << name;
}

}  // namespace
