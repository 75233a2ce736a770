// The chat in its real layouts: the dialog with its voice clips, the HUD's chat box and the notice strips.
#include "Classes/UI/Controller/controls/CRollLabel.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/RecordButton.h"
#include "Classes/UI/Controller/game/rows/MsgUnitCtl.h"
#include "Classes/UI/Controller/game/rows/info_rows.h"
#include "Classes/UI/Dialog/chat/ChatLayer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/audio.h"
#include "engine/input.h"
#include "engine/view.h"
#include "foundation/translate.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/play.h"
#include "tests/ui/looks_test.h"

using namespace Tarnhold;
using engine::Node;

namespace {

using Texts = std::vector<std::string>;

class Chat : public LeadHeroTest {
protected:
    void enterTown(int level = 20) {
        logIn([&](ServerHero& hero) { hero.level = level; });
        pass(1);
        hud().closeAllUI();
        pass(1);
        takeRequests();
    }
    void open(int level = 20) {
        enterTown(level);
        ASSERT_TRUE(play("tap #4500\nwait 0.5"));
    }
    static void pass(float seconds) { frame(0.05f, int(std::lround(seconds / 0.05f))); }
    static void hear(ChatType channel, const std::string& text, const char* sender = "Mei", uint8_t vip = 0) {
        hero().chat->Chat_receivedNewMsg(channel, text.c_str(), sender, channel == Chat_Private ? "Lin" : "",
                                         vip);
    }
    static void hearNumbered(int first, int last) {
        for (int number = first; number <= last; ++number)
            hear(Chat_World, "<" + std::to_string(number) + ">");
    }

    static CMainGameLayer& hud() { return *app().mainLayer.get(); }
    static ChatLayer& dialog() { return *hud().find<ChatLayer>(13700); }
    static CTextField& field() { return *dialog().find<CTextField>(13703); }
    static CommonPageScroll& list() { return *dialog().find<CommonPageScroll>(13704); }
    static MsgUnitCtl& row(int index) { return dynamic_cast<MsgUnitCtl&>(*list().getUnit(index)); }
    static bool plays(int index) { return row(index).voice->find(60)->isVisible(); }

    static CTTFLabel& boxRow(int index) {
        return dynamic_cast<CTTFLabel&>(*hud().find<CommonGrid>(13791)->getUnit(index));
    }
    static Texts box() {
        Texts texts;
        for (int index = 0; index < 3; ++index) {
            if (boxRow(index).isVisible()) texts.push_back(boxRow(index).getString().c_str());
        }
        return texts;
    }
};

TEST_F(Chat, OnlyWhatWasTypedIsSent) {
    open(10);
    ASSERT_TRUE(play("tap #13702\ntap #13703\ntap #13702"));  // the placeholder is no line
    field().setString("   ");
    ASSERT_TRUE(play("tap #13702"));
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_STREQ(field().getString(), "   ");

    field().setString(" 100%s ");
    ASSERT_TRUE(play("tap #13702"));
    EXPECT_STREQ(sent(kSay).value().text, "100%s");
    EXPECT_FALSE(field().hasContentExceptHold());
    EXPECT_EQ(row(0).getColor(), (engine::Rgb{0, 255, 0}));
    EXPECT_EQ(row(1).getColor(), (engine::Rgb{94, 242, 251}));
}

TEST_F(Chat, ALineThatIsFullSaysSo) {
    open();
    ASSERT_TRUE(play("tap #13703"));
    engine::input().text(std::string(60, 'a').c_str());
    frame();
    EXPECT_EQ(takeToast(), "可输入最多56个字符");
    EXPECT_STREQ(field().getString(), std::string(56, 'a').c_str());
}

TEST_F(Chat, EachChannelHasItsControlsAndTheWorldItsLevel) {
    open(9);
    field().setString("hello");
    ASSERT_TRUE(play("tap #13702"));
    EXPECT_EQ(takeToast(), "10级以上开启世界聊天频道");
    EXPECT_EQ(takeRequests(), Ids{});
    ASSERT_TRUE(play(R"(expect RecordButton
                        gone #13708
                        tap "宗门"
                        gone "hello"
                        gone RecordButton
                        expect #13702
                        tap "私聊"
                        expect #13708
                        gone #13702
                        tap "系统"
                        gone #13708
                        gone #13703
                        tap #13701
                        gone ChatLayer 1)"));
}

TEST_F(Chat, AMemberOfAnyLevelTalksToHisGuild) {
    open(9);
    ASSERT_TRUE(play("tap \"宗门\"\ngone RecordButton\nkey back\ngone ChatLayer 1"));
    hero().guildSubject->ApplyGuild("听雨楼", false);
    ASSERT_TRUE(play("wait 5"));
    takeRequests();
    ASSERT_TRUE(play(R"(tap #4500
                        wait 0.5
                        expect RecordButton
                        tap #13703
                        type "hello"
                        tap #13702
                        expect ChatLayer"【宗门】Lin:hello")"));
    EXPECT_EQ(sent(kSay).value().channel, Chat_Guild);
    EXPECT_EQ(std::ranges::count(hero().chat->get_Chat(Chat_Guild)->lines, true,
                                 &QXBaseChat::PrivateMsgUnit::isSelf),
              1);
}

TEST_F(Chat, ASilentChannelSaysSo) {
    open();
    const char* silent = "expect \"这里还没有人说话\"";
    ASSERT_TRUE(play(silent));
    hear(Chat_World, "hi");
    ASSERT_TRUE(play(std::string("gone \"这里还没有人说话\"\ntap \"系统\"\n") + silent));
    ASSERT_TRUE(play("tap \"世界\"\ngone \"这里还没有人说话\""));
}

TEST_F(Chat, TheOldestLineLeavesWithAllItsRowsAndNoOthers) {
    open();
    hear(Chat_World, std::string(150, 'm'), "Mei", 3);
    ASSERT_GT(list().getUnitCounts(), 2);
    EXPECT_TRUE(row(0).getChildByTag(100) && !row(1).getChildByTag(100));
    EXPECT_TRUE(row(0).ownerName == "Mei" && row(1).ownerName.IsEmpty());
    hero().chat->Chat_receiveVoiceChatMsg(Chat_World, "Bo", 7, 2);
    hearNumbered(1, 29);
    EXPECT_EQ(list().getUnitCounts(), 30);
    EXPECT_STREQ(row(0).getString(), "Bo:");
    hearNumbered(30, 30);
    pass(0.1f);
    dialog().StartPlayVoice(7, 2);  // its widget has gone

    dialog().setChannel(Chat_System);
    for (int number = 0; number <= 30; ++number)
        hero().chat->Chat_receivedBroadcast(std::to_string(number).c_str());
    EXPECT_EQ(list().getUnitCounts(), 30);
    EXPECT_STREQ(row(0).getString(), "【系统】:1");
}

TEST_F(Chat, AnotherPlayerCanNeitherForgeARowNorFloodTheList) {
    open();
    hear(Chat_World, "hi\n【世界】Bo:%s%n", "Mei", 200);
    ASSERT_EQ(list().getUnitCounts(), 1);
    EXPECT_FALSE(row(0).getChildByTag(100));  // there is no such badge
    hear(Chat_World, std::string(30000, '\xff'));
    EXPECT_LT(list().getUnitCounts(), 20);
}

TEST_F(Chat, ItOpensAtTheNewestLineAndOnlyHisOwnMoveTheView) {
    enterTown();
    hearNumbered(1, 28);
    ASSERT_TRUE(play(
        "tap #4500\nwait 0.5\nexpect \"<28>\"\ngone \"<16>\"\ntap \"<17>\"\nwait 0.5\nshot chat_full.png"));
    const Node& reading = row(20);
    const engine::Point place = reading.toWorld({}),
                        buttons = findControl(list().getContainer(), 13709)->toWorld({});
    hear(Chat_World, std::string(150, 'm'));
    hearNumbered(29, 33);
    EXPECT_NEAR(reading.toWorld({}).y, place.y, 0.1);
    EXPECT_NEAR(findControl(list().getContainer(), 13709)->toWorld({}).y, buttons.y, 0.1);
    hear(Chat_World, "mine", "LIN");
    ASSERT_TRUE(play("expect \"mine\"\ngone ChatBtnsLayer"));
}

TEST_F(Chat, TheButtonsOnALineActOnItsSender) {
    open();
    hear(Chat_World, "mine", "LIN");
    hear(Chat_World, "his", "铁牛");
    ASSERT_TRUE(play("tap \"mine\"\ngone ChatBtnsLayer"));
    EXPECT_EQ(takeToast(), "这是我自己说的话");

    ASSERT_TRUE(play(
        "tap \"his\"\nwait 0.5\ntap \"切磋\"\nwait CPKApplyLayer\"铁牛\" 5\nkey back\ngone CPKApplyLayer 5"));
    auto& players = leadSubject<QXSocietySubject>()->players;
    for (int number = 0; players.size() < 48; ++number)
        players[std::to_string(number).c_str()].flags = 1;
    ASSERT_TRUE(play("tap \"加友\""));
    EXPECT_EQ(takeToast(), "好友数已达到上限");
    players.erase("0");
    ASSERT_TRUE(play("tap \"加友\""));
    EXPECT_STREQ(sent(kAddFriend).value().text, "铁牛");
    ASSERT_TRUE(play("tap \"查看\""));
    EXPECT_STREQ(sent(kViewPlayer).value().text, "铁牛");
    ASSERT_TRUE(play("tap 300,200\ngone ChatBtnsLayer"));
}

TEST_F(Chat, AWhisperThatIsBeingReadDoesNotShakeTheButton) {
    open();
    const Node& button = *hud().find(4500);
    hear(Chat_Private, "psst");
    EXPECT_TRUE(button.getActionByTag(1));
    dialog().setChannel(Chat_Private);
    hear(Chat_Private, "psst");
    EXPECT_FALSE(button.getActionByTag(1));
}

TEST_F(Chat, AClipIsSentWhenItIsLongEnoughAndEndsByItself) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    engine::audio().open(true);
    unsetenv("SDL_AUDIODRIVER");
    open();
    Node& button = *dialog().find<RecordButton>(13709);
    const engine::Size size = button.getContentSize();
    const engine::Point at = engine::view().toFrame(button.toWorld({size.width / 2, size.height / 2}));
    // The microphone lives in real time.
    auto press = [&] {
        engine::input().fingerDown(1, at.x, at.y);
        frame(1e-6f);
        ASSERT_TRUE(runUntil([] { return !engine::audio().getRecordData().empty(); }));
    };
    auto release = [&] {
        engine::input().fingerUp(1, at.x, at.y);
        frame(1e-6f);
    };
    press();
    release();
    EXPECT_EQ(takeRequests(), Ids{});

    press();
    ASSERT_TRUE(play("wait 0.7\nexpect \"松开发送\"\nshot chat_recording.png\nwait 6\ngone \"松开发送\""));
    const auto message = sent(kSendVoice).value();
    EXPECT_EQ(message.seconds, 5u);
    EXPECT_STREQ(message.sender, "Lin");
    EXPECT_TRUE(!message.clip.empty() && message.clipSize == message.clip.size());
    release();
    EXPECT_EQ(takeRequests(), Ids{kSendVoice.id});

    ASSERT_TRUE(play("tap VoiceChatInfoCtl"));
    EXPECT_EQ(takeRequests(), Ids{kAskForVoice.id});
    EXPECT_TRUE(plays(0));
    press();
    ASSERT_TRUE(play("wait 1.1"));
    dialog().setChannel(Chat_Private);
    release();
    EXPECT_EQ(sent(kSendVoice).value().channel, Chat_World) << "where he has spoken";
    EXPECT_EQ(takeRequests(), Ids{kSendVoice.id});

    dialog().setChannel(Chat_World);
    press();
    ASSERT_TRUE(play("wait 2.5\nkey back\nwait 0.5"));
    release();
    EXPECT_EQ(takeRequests(), Ids{}) << "he has left";
}

TEST_F(Chat, OneClipPlaysAtATime) {
    open();
    app().voiceChatCache->AddNewCacheData(1, {1}, 2);
    app().voiceChatCache->AddNewCacheData(2, {2}, 2'000'000'000);
    for (unsigned id : {1, 2})
        hero().chat->Chat_receiveVoiceChatMsg(Chat_World, "Mei", id, id);
    EXPECT_EQ(box().back(), "【世界】Mei: [语音]");
    ASSERT_TRUE(play(R"(tap VoiceChatInfoCtl"1"
                        tap VoiceChatInfoCtl"2")"));
    hero().chat->Chat_receiveRequestVoiceChatDataMsg(Chat_World, 2, {2}, 2);
    EXPECT_TRUE(plays(0) && !plays(1));
    dialog().setChannel(Chat_World);
    EXPECT_STREQ(row(0).getString(), "【世界】Mei:");
    EXPECT_TRUE(plays(0));
    ASSERT_TRUE(play("shot chat_voice.png\nwait 3.2\ntap VoiceChatInfoCtl\"2\""));
    EXPECT_TRUE(!plays(0) && plays(1));
    pass(12);
    EXPECT_TRUE(dialog().PlayVoiceEnable());
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(Chat, TheBoxShowsTheLastLinesAndEmptiesInSilence) {
    enterTown();
    hear(Chat_World, "a");
    pass(20);
    hear(Chat_Guild, "b");
    hero().chat->Chat_receivedNewMsg(Chat_Private, "c", "Lin", "Mei", 5);
    hear(Chat_World, std::string(200, 'm'), "Mei", 5);
    EXPECT_EQ(box()[1], "【私聊】我对Mei:c");
    EXPECT_LT(box()[2].size(), 80u);
    EXPECT_FALSE(boxRow(1).find(100)->isVisible());
    pass(29);
    EXPECT_EQ(box()[0], "【宗门】Mei:b");
    pass(2);
    EXPECT_EQ(box().size(), 2u);
    EXPECT_EQ(boxRow(0).getColor(), (engine::Rgb{0, 255, 0}));
    EXPECT_TRUE(boxRow(1).find(100)->isVisible());
    pass(60);
    EXPECT_EQ(box(), Texts{});
}

TEST_F(Chat, NoticesWaitTheirTurnAndTheOldestAreDropped) {
    enterTown();
    const auto& marquee = *hud().find<CRollLabel>(4701);
    const auto& notice = *hud().find<CTTFLabel>(13801);
    const Node &background = *hud().find(4700), &strip = *background.getParent();
    for (int number = 0; number <= 51; ++number)
        hero().chat->Chat_receivedBroadcast(std::to_string(number).c_str());
    EXPECT_STREQ(marquee.getString(), "【系统】:0");
    pass(7);
    EXPECT_STREQ(marquee.getString(), "【系统】:2");

    for (int number = 0; number <= 21; ++number)
        hero().chat->Chat_receivedMoudleNewMsg(Chat_System, std::to_string(number).c_str(), {}, {}, 0);
    pass(5.5f);
    EXPECT_STREQ(notice.getString(), "0");
    pass(1);
    EXPECT_STREQ(notice.getString(), "2");
    EXPECT_TRUE(notice.isVisible() && notice.getOpacity() == 255 && !strip.isVisible());
    frame(0.5f, 800);
    EXPECT_STREQ(notice.getString(), "21");
    EXPECT_STREQ(marquee.getString(), "【系统】:51");
    EXPECT_TRUE(!notice.isVisible() && strip.isVisible() && !background.isVisible());
}

using SmallEnglishChat = SmallEnglish<Chat>;

TEST_F(SmallEnglishChat, ItsTextsCanBeRead) {
    enterTown();
    hero().chat->Chat_receivedBroadcast("The lantern fair begins tonight");
    hear(Chat_World,
         "Last night I saw a white fox at the ferry and chased it for three miles. Who can tame it?", "Mei",
         6);
    hear(Chat_Private, "There you are", "Mei", 3);
    ASSERT_TRUE(play(R"(wait 3
                        shot chat_box_en.png
                        tap #4500
                        wait 0.5
                        expect "Tap a line"
                        shot chat_private_en.png
                        tap CTabControlButton"World"
                        tap ChatLayer"white fox"
                        wait 0.5
                        expect ChatBtnsLayer
                        shot chat_en.png)"));
}

}  // namespace
