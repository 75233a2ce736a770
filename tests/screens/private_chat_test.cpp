// The private chat: the kept lines with one partner, the way to the others, and what else can be done with
// him.
#include <fstream>

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/rows/MsgUnitCtl.h"
#include "Classes/UI/Dialog/chat/ChatPrivateLayer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/unit/hero/hero_chat.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

using Texts = std::vector<std::string>;
constexpr int kPartner = 13751, kTalkedList = 13760, kField = 13761, kList = 13762, kChatButton = 4500;

class PrivateChat : public TownScreenTest {
protected:
    void open(const char* partner) {
        openPrivateChatDialog(partner);
        ASSERT_TRUE(play("wait 0.6"));
        takeRequests();
    }
    static void hear(const char* sender, const std::string& text, uint8_t vip = 0) {
        hero().chat->Chat_receivedNewMsg(Chat_Private, text.c_str(), sender, "Lin", vip);
    }
    static ChatPrivateLayer& dialog() { return *find<ChatPrivateLayer>(); }
    static CommonPageScroll& list() { return *dialog().find<CommonPageScroll>(kList); }
    static MsgUnitCtl& row(int index) { return dynamic_cast<MsgUnitCtl&>(*list().getUnit(index)); }
    static Texts lines() {
        Texts lines;
        for (int i = 0; i < list().getUnitCounts(); ++i)
            lines.push_back(row(i).getString().c_str());
        return lines;
    }
    static std::string talkedNames() {
        std::string names;
        for (const auto& row : dialog().find<CommonGrid>(kTalkedList)->getUnits())
            names += dynamic_cast<ChatPrivateListUnit&>(*row).getString() + " ";
        return names;
    }
};

TEST_F(PrivateChat, TheTalkGoesOnWhereItWasLeft) {
    logInUndisturbed(20);
    open("铁牛");
    ASSERT_TRUE(play("tap \"发送\""));  // the placeholder is no line
    dialog().find<CTextField>(kField)->setString("  100%s ");
    ASSERT_TRUE(play("tap \"发送\"\nexpect \"【私聊】铁牛对我\" 5\nexpect \"说点什么\""));
    EXPECT_EQ(takeRequests(), Ids{kSay.id});
    const Texts talk = lines();
    ASSERT_EQ(talk.size(), 2u);
    EXPECT_EQ(talk[0], "【私聊】我对铁牛:100%s");
    EXPECT_EQ(row(0).getColor(), (engine::Rgb{0, 255, 0}));
    EXPECT_NE(row(1).getColor(), row(0).getColor());

    ASSERT_TRUE(play("key back\ngone ChatPrivateLayer 2"));
    open("铁牛");
    EXPECT_EQ(lines(), talk);
    for (int number = 1; number <= 8; ++number)
        hear("铁牛", std::string(number == 8 ? 200 : 1, 'm'));
    ASSERT_TRUE(play("shot private_chat_full.png"));
    EXPECT_EQ(lines()[6], "【私聊】铁牛对我:m");
    EXPECT_GT(lines().size(), 9u);
}

TEST_F(PrivateChat, OnlyThePartnersLinesAppearAndTheOthersShakeTheButton) {
    logInUndisturbed(20);
    open("Mei");
    const engine::Node& button = *hud().find(kChatButton);
    hear("Mei", "psst", 3);
    EXPECT_FALSE(button.getActionByTag(1));
    EXPECT_TRUE(row(0).getChildByTag(100));
    hero().chat->Chat_receivedNewMsg(Chat_Private, "yes?", "Lin", "Mei", 0);
    EXPECT_TRUE(row(0).getChildByTag(100) && !row(1).getChildByTag(100));

    hear("Bo", "hey");
    EXPECT_EQ(lines().size(), 2u);
    EXPECT_TRUE(button.getActionByTag(1));
    openPrivateChatDialog("Bo");
    EXPECT_FALSE(button.getActionByTag(1));
    EXPECT_EQ(lines(), Texts{"【私聊】Bo对我:hey"});
}

TEST_F(PrivateChat, TheSixLatestPartnersAreATapAway) {
    logInUndisturbed(20);
    for (const char* name : {"A", "B", "C", "D", "E", "F", "G", "d", "D"})
        openPrivateChatDialog(name);
    ASSERT_TRUE(play("wait 0.6"));
    EXPECT_EQ(talkedNames(), "d G F E C B ");
    ASSERT_TRUE(play("shot private_chat_names.png\ntap ChatPrivateListUnit\"C\""));
    EXPECT_EQ(text(&dialog(), kPartner), "C");
    EXPECT_EQ(talkedNames(), "C d G F E B ");
}

TEST_F(PrivateChat, ALayoutMayHaveButtonsForThem) {
    std::ifstream file(contentFolder / "ui/config/ui_config_chat_private.xml");
    std::string layout(std::istreambuf_iterator<char>(file), {});
    for (int tag = 13770; tag < 13776; ++tag) {
        layout.insert(layout.find("<child common_type=\"text_field"),
                      "<child common_type=\"button_quiet\" callback=\"btnTalkedName\" t=\"" +
                          std::to_string(tag) + "\"/>");
    }
    writeContent("ui/config/ui_config_chat_private.xml", layout);
    logInUndisturbed(20);
    open("A");
    openPrivateChatDialog("B");
    EXPECT_EQ(shownOf(&dialog(), {13770, 13771, 13772, 13775}), (Tags{13770, 13771}));
    ASSERT_TRUE(play("tap ChatPrivateLayer#13771"));
    EXPECT_EQ(text(&dialog(), kPartner), "A");
    EXPECT_EQ(text(&dialog(), 13770) + text(&dialog(), 13771), "AB");
}

TEST_F(PrivateChat, ThePartnerCanBeViewedBefriendedAndBlocked) {
    logInUndisturbed(20);
    open("Lin");
    dialog().find<CTextField>(kField)->setString("hello");
    ASSERT_TRUE(play("tap \"发送\""));
    EXPECT_EQ(takeToast(), "不能与自己私聊");
    EXPECT_EQ(takeRequests(), Ids{});

    dialog().setTargetName("柳如烟");
    ASSERT_TRUE(play("wait 0.4\ntap \"加友\""));
    EXPECT_EQ(takeToast(), "目标已经在好友列表中");
    ASSERT_TRUE(play("wait 0.4\ntap \"拉黑\""));
    EXPECT_STREQ(sent(kBlockPlayer).value().text, "柳如烟");
    takeToast();
    dialog().find<CTextField>(kField)->setString("hello");
    ASSERT_TRUE(play("tap \"发送\""));
    quieten();
    EXPECT_EQ(lines().size(), 1u) << "she isn't heard any more";
    ASSERT_TRUE(play("wait 0.4\ntap \"加友\""));
    EXPECT_STREQ(sent(kAddFriend).value().text, "柳如烟");
    takeToast();
    ASSERT_TRUE(play("wait 0.4\ntap \"查看\""));
    EXPECT_STREQ(sent(kViewPlayer).value().text, "柳如烟");
}

using SmallEnglishPrivateChat = SmallEnglish<PrivateChat>;

TEST_F(SmallEnglishPrivateChat, ItsTextsCanBeRead) {
    logInUndisturbed(20);
    for (const char* name : {"Wandering swordsman", "Bo", "一二三四五六七八九十十一", "Mei"})
        open(name);
    hear("Mei", "Last night I saw a white fox at the ferry and chased it for three miles. Who can tame it?",
         6);
    hero().chat->Chat_receivedNewMsg(Chat_Private, "I'll ask around.", "Lin", "Mei", 0);
    ASSERT_TRUE(play("expect \"Block\"\nshot private_chat_en.png"));
}

}  // namespace
