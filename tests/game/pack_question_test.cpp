// The player's road to a resource pack: the question, the progress dialog, and what the game is told at the
// end.
#include <optional>

#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/DownloadAssembleLayer.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/files/qx_assemble.h"
#include "Classes/netpkt/packets_connection.h"
#include "engine/texture_cache.h"
#include "tests/files/packs.h"
#include "tests/game/game_test.h"

using namespace Tarnhold;

namespace {

using Texts = std::vector<std::string>;

struct PackQuestion : GameTest {
    // Must run before the first ask: the list is made from the running server, and the manager
    // reads that list. Each answer stands for one download, in the order in which the downloads
    // are requested.
    void serve(std::vector<HttpServer::Pieces> answers) {
        packServer.emplace(std::move(answers));
        writeHome("config/qm_assemble.xml", packList(*packServer));
        ASSERT_TRUE(app().assembleManager->Initialize("config/qm_assemble.xml"));
    }
    // An outcome lands in results as its text plus ok or failed, whenever the callback comes. The
    // returned bool is a separate answer, false for instance while the pack is being loaded.
    bool ask(auto nameOrLevel) {
        return app().CheckAndDownloadAssemble(nameOrLevel, [this](const XString& text, bool ok) {
            results.push_back((text + (ok ? " ok" : " failed")).c_str());
        });
    }
    static bool shows(const char* text) { return textsIn().find(text) != std::string::npos; }
    static bool comesToShow(const char* text) {
        return runUntil([text] { return shows(text); });
    }
    static void answer(unsigned button) {
        MessageLayer* box = find<MessageLayer>();
        ASSERT_TRUE(box);
        box->onCloseMessageBox(button);
    }
    // Nothing of the road may be left on the screen then.
    Texts takeResults() {
        // Waits for the first result, then gives the dialogs one more frame to go. The exchange
        // empties results, so that the next call sees new ones alone.
        EXPECT_TRUE(runUntil([this] { return !results.empty(); }));
        frame();
        EXPECT_FALSE(find<MessageLayer>());
        EXPECT_FALSE(find<DownloadAssembleLayer>());
        return std::exchange(results, {});
    }
    static NetPacket_EnterScene enterSceneWith(const char* neededPack) {
        NetPacket_EnterScene message;
        message.scene = "qingshi.xml";
        message.pack = neededPack;
        return message;
    }
    static bool comesToBe(const char* name, AssembleState state) {
        return runUntil([&] { return app().assembleManager->GetAssembleState(name) == state; });
    }

    const std::string pack = packWith("map");
    std::optional<HttpServer> packServer;
    Texts results;
};

TEST_F(PackQuestion, NobodyIsAskedWhenNothingIsMissing) {
    writeContent("assemble/a/mark.txt", "");
    serve({});
    EXPECT_TRUE(ask("") && ask("a.zip") && ask("unlisted.zip") && ask(19));
    const std::string here = "数据包已经下载完毕 ok";
    EXPECT_EQ(takeResults(), (Texts{"数据包无需下载 ok", here, here, here}));
    // b.zip is not there, but without a callback nobody is asked: the call just returns false.
    EXPECT_FALSE(app().CheckAndDownloadAssemble("b.zip", nullptr));
    EXPECT_FALSE(find<MessageLayer>());
}

TEST_F(PackQuestion, ThePlayerMayPutItOffAndAgreeLater) {
    serve({inHalves(pack)});
    ask("b.zip");  // for a town that the server names again after a lost line
    // Two asks while the box is open must lead to one box and one result, as takeResults finds
    // below after a single answer.
    EXPECT_TRUE(ask("b.zip"));
    EXPECT_TRUE(shows("继续游戏需要立刻下载一个大约2M大小的更新包(b.zip)\n开始下载吗？"));
    answer(MessageLayer::kButton2);
    EXPECT_EQ(takeResults(), Texts{"您已经取消了数据包下载 failed"});

    ask("b.zip");
    answer(MessageLayer::kButton1);
    // The server holds back the second half until goOn, so the download stands still at 50%. An
    // ask in that state is refused and its callback stays silent, which is why one result follows.
    ASSERT_TRUE(comesToShow("b.zip(50%)......"));
    EXPECT_FALSE(ask("b.zip"));
    EXPECT_TRUE(shows("数据包正在下载，请稍后再试"));
    packServer->goOn();
    EXPECT_EQ(takeResults(), Texts{"b.zip下载成功 ok"});
    EXPECT_EQ(read("map"), noise(20000));
}

TEST_F(PackQuestion, ALevelNeedsAllItsPacksEvenWhenTheLastOneArrives) {
    // a.zip gets a file that is no archive and fails, b.zip gets the first good pack, and the
    // third answer serves the second ask. That ask names a.zip alone, so b.zip did arrive after
    // the failure.
    serve({whole("no archive"), whole(pack), whole(pack)});
    ask(20);
    EXPECT_TRUE(shows("下载一个大约1M大小的更新包(a.zip)，一个大约2M大小的更新包(b.zip)，\n开始下载吗？"));
    answer(MessageLayer::kButton1);
    ASSERT_TRUE(comesToShow("a.zip下载失败"));
    // The failure is reported after the player has answered its box, and the arrival of b.zip must
    // not turn it into a success.
    EXPECT_EQ(results, Texts{});
    answer(MessageLayer::kButton1);
    EXPECT_EQ(takeResults(), Texts{"a.zip下载失败，请稍后重试 failed"});

    ask(20);
    EXPECT_TRUE(shows("(a.zip)\n开始下载吗？"));
    answer(MessageLayer::kButton1);
    EXPECT_EQ(takeResults(), Texts{"a.zip下载成功 ok"});
}

TEST_F(PackQuestion, APackThatArrivedDuringTheQuestionDoesNotStandForTheOthers) {
    serve({whole(pack), whole(pack)});
    ask(20);
    // b.zip arrives behind the open box. The yes must then load a.zip alone: the server's second
    // and last answer is meant for it, and the result names it.
    app().assembleManager->DownloadAssemble("b.zip", nullptr);
    ASSERT_TRUE(comesToBe("b.zip", AssembleState::present));
    answer(MessageLayer::kButton1);
    EXPECT_EQ(takeResults(), Texts{"a.zip下载成功 ok"});
}

TEST_F(PackQuestion, CancellingClosesTheDialogAlsoBeforeItsOwnPackHasBegun) {
    serve({inHalves(pack)});
    ask(30);
    answer(MessageLayer::kButton1);
    ASSERT_TRUE(comesToBe("a.zip", AssembleState::downloading));
    // The cancelling comes while a.zip is still loading, yet the failure that is shown and
    // reported is that of c.zip. The first yes below confirms the cancelling, the second answers
    // the box about the failure.
    find<DownloadAssembleLayer>()->backKeyPressed();
    EXPECT_TRUE(shows("您现在就要取消下载更新包吗？"));
    answer(MessageLayer::kButton1);
    ASSERT_TRUE(comesToShow("c.zip下载失败"));
    answer(MessageLayer::kButton1);
    EXPECT_EQ(takeResults(), Texts{"c.zip下载失败，请稍后重试 failed"});
}

TEST_F(PackQuestion, ALayoutOfAPackReplacesTheOneInUse) {
    constexpr const char* kLayout = "ui/config/ui_config_tipinfo.xml";
    serve({whole(zipped({{"mark.txt", ""}, {kLayout, "<tip t='5'/>"}}))});
    // This read also brings the old layout into use before the pack arrives; without it there
    // would be nothing to replace.
    EXPECT_NE(uiXml().getXMLData(kLayout)->FindAttribValue("t"), "5");
    ask("a.zip");
    answer(MessageLayer::kButton1);
    EXPECT_EQ(takeResults(), Texts{"a.zip下载成功 ok"});
    EXPECT_EQ(uiXml().getXMLData(kLayout)->FindAttribValue("t"), "5");
}

TEST_F(PackQuestion, FilesOfAPackReplaceThoseThatAreCached) {
    const std::string cross = read("ui/parts/close.png");
    serve({whole(zipped({{"mark.txt", ""}, {"db/name.xml", "<new/>"}, {"ui/parts/dot.png", cross}}))});
    const auto widthOf = [](const char* file) { return engine::textures().load(file)->getWidth(); };
    // The files must differ beforehand, or the checks after the download would prove nothing.
    // These reads also fill the caches. The pack then puts the bytes of close.png into dot.png, so
    // the widths must become equal.
    ASSERT_NE(widthOf("ui/parts/dot.png"), widthOf("ui/parts/close.png"));
    ASSERT_NE(read("db/name.xml", true), "<new/>");
    ask("a.zip");
    answer(MessageLayer::kButton1);
    EXPECT_EQ(takeResults(), Texts{"a.zip下载成功 ok"});
    EXPECT_EQ(read("db/name.xml", true), "<new/>");
    EXPECT_EQ(widthOf("ui/parts/dot.png"), widthOf("ui/parts/close.png"));
}

TEST_F(PackQuestion, TheDownloadOutlivesItsDialog) {
    serve({inHalves(pack)});
    ask("a.zip");
    answer(MessageLayer::kButton1);
    ASSERT_TRUE(comesToShow("a.zip(50%)"));
    // Weak, so that the test doesn't keep the dialog alive: it has to go with its scene while the
    // second half is still held back.
    engine::Weak dialog = find<DownloadAssembleLayer>();
    engine::director().runScene(engine::make<CommonScene>());
    frame(0, 2);
    ASSERT_FALSE(dialog);

    packServer->goOn();
    ASSERT_TRUE(comesToBe("a.zip", AssembleState::present));
    frame();
    EXPECT_EQ(results, Texts{});
}

TEST_F(PackQuestion, WhoNeedsAPackWhoseDialogHasGoneMayLogInAgainWhenItIsThere) {
    serve({inHalves(pack)});
    ask("a.zip");
    answer(MessageLayer::kButton1);
    ASSERT_TRUE(connect() && comesToShow("a.zip(50%)"));
    const NetPacket_EnterScene message = enterSceneWith("a.zip");
    server.push(message);
    ASSERT_TRUE(settle());
    EXPECT_TRUE(find<DownloadAssembleLayer>()) << "while it is there, it goes on";

    engine::director().runScene(engine::make<CommonScene>());
    frame(0, 2);
    // The same message as before, but now no dialog is left to lead him on when the pack arrives.
    // So he is sent to the login and disconnected, with the reason on the screen.
    server.push(message);
    ASSERT_TRUE(runUntil([] { return running<LoginScene>(); }));
    EXPECT_TRUE(shows("数据包正在下载，请稍后再试"));
    EXPECT_FALSE(app().gameClient.isConnected());
}

TEST_F(PackQuestion, AConnectionLostDuringADownloadLeadsToTheLoginAndNotIntoATownWithoutNews) {
    serve({inHalves(pack)});
    ASSERT_TRUE(connect());
    server.push(enterSceneWith("a.zip"));
    ASSERT_TRUE(comesToShow("(a.zip)"));
    answer(MessageLayer::kButton1);
    ASSERT_TRUE(comesToShow("a.zip(50%)"));
    // The line is cut at 50% and the pack completes afterwards. It is kept, as its state shows
    // below, but its arrival must not lead into the town that was named before the cut.
    app().gameClient.Close();
    packServer->goOn();
    ASSERT_TRUE(runUntil([] { return running<LoginScene>(); }));
    EXPECT_TRUE(shows("与游戏服务器的连接已断开"));
    EXPECT_EQ(app().assembleManager->GetAssembleState("a.zip"), AssembleState::present);
}

TEST_F(PackQuestion, WhoLogsInAgainDuringADownloadEntersTheTownThatIsNamedThen) {
    serve({inHalves(pack)});
    ASSERT_TRUE(connect());
    const auto tell = [this](const NetPacket& message) {
        server.push(message);
        ASSERT_TRUE(settle());
    };
    NetPacket_LoadHero hero;
    hero.flags = 2;
    tell(hero);
    tell(enterSceneWith("a.zip"));
    answer(MessageLayer::kButton1);
    ASSERT_TRUE(comesToShow("a.zip(50%)"));
    // A second LoadHero in the middle of the download stands for a new login and makes the earlier
    // EnterScene void. The pack's arrival closes the dialog, but the way into the town waits for
    // the next EnterScene.
    tell(hero);
    packServer->goOn();
    ASSERT_TRUE(runUntil([] { return !find<DownloadAssembleLayer>(); }));
    EXPECT_FALSE(find<LoadingLayer>()) << "his subjects haven't come yet";
    tell(enterSceneWith("a.zip"));
    EXPECT_TRUE(playUntil([] { return running<MainGameScene>(); }));
}

TEST_F(PackQuestion, TheGameMayEndDuringADownload) {
    serve({inHalves(pack)});
    ask("a.zip");
    answer(MessageLayer::kButton1);
    ASSERT_TRUE(comesToShow("a.zip(50%)"));
    // Quitting reports no result, and the half that has arrived stays in the temporary folder byte
    // for byte.
    quit();
    EXPECT_EQ(results, Texts{});
    EXPECT_EQ(readHome("temporary/a.zip"), pack.substr(0, pack.size() / 2));
}

}  // namespace
