// The mailbox, and how it reads what a mail brings.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/mail/mail_attachments.h"
#include "Classes/UI/Dialog/mail/mail_box_layer.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class MailBox : public TownScreenTest {};

TEST_F(MailBox, AttachmentsAreItemsAndValues) {
    logIn();
    const std::string potion = "00000006-0000-0000-0000-000000000401";
    const std::pair<std::string, std::vector<int>> cases[] = {
        {"", {}},
        {"=5", {}},
        {"note;i=" + potion + "*3&c=500&G=20", {3, 500, 20}},
        {"i=" + potion + "&i=" + potion + "*0&d=2", {1, 1, 2}},
        {"c=0&g=-1&x=9&c=7&g", {7}},
        {"i=" + potion + "*3;c=500;g=20;", {3, 500, 20}},
    };
    for (const auto& [params, counts] : cases) {
        std::vector<std::pair<_GUID, int>> items;
        EXPECT_EQ(serializeTipParam(params.c_str(), items), !counts.empty()) << params;
        std::vector<int> read;
        for (const auto& item : items)
            read.push_back(item.second);
        EXPECT_EQ(read, counts) << params;
    }
}

TEST_F(MailBox, AMailWithoutTextIsAskedForOnce) {
    logIn([](ServerHero& hero) {
        hero.level = 20;
        hero.society.mails = {{1, "SystemGift", "blank", "", ""}, {2, "_PlantRipe", "ripe", "", ""}};
    });
    ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
    hud().closeAllUI();
    takeRequests();
    openMailBoxDialog();
    ASSERT_TRUE(play("wait CMailBoxLayer\"没有附件\" 5\nwait 1"));
    quieten();
    ASSERT_TRUE(play("wait 1"));
    EXPECT_EQ(takeRequests(), (Ids{kAskForMailList.id, kAskForMail.id}));
    const auto* rows = find<CMailBoxLayer>()->find<CommonGrid>(32003);
    EXPECT_EQ(rows->getUnitCount(), 1) << "a feature's notice is no mail";

    ASSERT_TRUE(play("tap CMailBoxLayer\"删除\"\nwait CMailBoxLayer\"信箱是空的\" 5"));
    EXPECT_EQ(rows->getUnitCount(), 0);
}

TEST_F(MailBox, ATextThatDoesNotComeIsNotAwaitedForEver) {
    logInUndisturbed([](ServerHero& hero) { hero.society.mails.clear(); });
    NetPacket_Tipinfo unknown;  // to the server
    unknown.tipId = 9;
    unknown.title = "lost";
    receive(unknown);
    openMailBoxDialog();
    EXPECT_TRUE(play("expect CMailBoxLayer\"没有附件\" 20\ngone \"正在加载中\""));
}

TEST_F(MailBox, AChosenMailStaysInSight) {
    logIn([](ServerHero& hero) {
        hero.level = 20;
        hero.society.mails.clear();
        for (int i = 10; i < 30; ++i)
            hero.society.keep({.type = "SystemGift",
                               .title = ("letter" + std::to_string(i)).c_str(),
                               .text = ("text" + std::to_string(i)).c_str(),
                               .attachments = {}});
    });
    ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
    hud().closeAllUI();
    openMailBoxDialog();
    EXPECT_TRUE(
        play("wait \"letter10\" 5\nwait 1\ndrag 300,150 300,600 0.2\nwait 2\ngone MailUnitCtl\"letter10\"\n"
             "tap MailUnitCtl\"letter29\"\nexpect \"text29\" 5\nwait 0.2\nexpect MailUnitCtl\"letter29\""));
}

}  // namespace
