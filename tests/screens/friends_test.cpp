// The friends and the blacklist: their order, what can be done with each, and adding by name.
#include "Classes/netpkt/requests/friends.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/society/society_layer.h"
#include "Classes/UI/Dialog/society/society_unit_btns_layer.h"
#include "Classes/UI/Dialog/society/society_unit_layer.h"
#include "Classes/common/UIDefine.h"
#include "Classes/common/renewals.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "engine/sprite.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr uint8_t kFriend = 1, kOnline = 2;
constexpr int kList = 11401, kAway = 5, kNumber = 13;

class FriendsDialog : public TownScreenTest {
protected:
    void open(int page = 0, const char* name = "", int mode = 0) {
        openSocietyDialog(page, name, mode);
        ASSERT_TRUE(play("wait 0.6"));
        takeRequests();
    }
    static void know(const char* name, int level, uint8_t flags, uint8_t shownNumber = 0) {
        hero().societySubject->FlashSociety(name, {.level = int16_t(level),
                                                   .profession = uint8_t(1 + level % 3),
                                                   .shownNumber = shownNumber,
                                                   .flags = flags});
    }
    static SocietyLayer* dialog() { return find<SocietyLayer>(); }
    static CommonPageScroll& list() { return *findControl<CommonPageScroll>(dialog(), kList); }
    static SocietyUnitLayer* row(int index) { return dynamic_cast<SocietyUnitLayer*>(list().getUnit(index)); }
    static std::string names() {
        std::string all;
        for (int i = 0; i < list().getUnitCounts(); ++i)
            all += std::string(row(i)->getPlayerName()) + " ";
        return all;
    }
    std::string asked(const Request<NetPacket_String>& kind) {
        const auto request = sent(kind);
        takeRequests();
        return request ? request->text.c_str() : "nothing";
    }
};

TEST_F(FriendsDialog, WhoIsOnlineComesFirstThenTheStrongest) {
    logInUndisturbed(30);
    hero().societySubject->players.clear();
    know("Old", 50, kFriend);
    know("Bo", 30, kFriend | kOnline);
    know("Al", 30, kFriend | kOnline);
    know("Foe", 60, kOnline);
    open();
    EXPECT_EQ(names(), "Al Bo Old ");
    EXPECT_EQ(findControl<engine::Sprite>(row(2), kAway)->getUsedShader(), engine::Shader::silhouette);
    EXPECT_EQ(findControl<engine::Sprite>(row(0), kAway)->getUsedShader(), engine::Shader::colour);

    know("Al", 31, kFriend | kOnline, 2);
    EXPECT_EQ(text(row(0), kNumber), "2");
    know("Foe", 60, kFriend | kOnline);
    EXPECT_EQ(names(), "Foe Al Bo Old ");
}

TEST_F(FriendsDialog, ALongListStaysAtItsPage) {
    logInUndisturbed(30);
    for (int i = 0; i < 200; ++i)
        know("一二三四五六" + numberText(i), 1000 + i, kFriend | (i % 3 ? kOnline : 0), 255);
    open();
    ASSERT_TRUE(play("shot friends_many.png"));
    list().setChoosedPageIndex(3, true, true);
    know("Mei", 1, kFriend);
    EXPECT_EQ(list().getChoosedPageIndex(), 3);
}

TEST_F(FriendsDialog, TheButtonsOfARowOutliveIt) {
    logInUndisturbed(30);
    open();
    ASSERT_TRUE(play("tap \"柳如烟\"\nwait 0.5\nshot friends_buttons.png\ntap \"查看\" 2"));
    EXPECT_EQ(asked(kViewPlayer), "柳如烟");
    hud().closeAllUI();
    open();

    ASSERT_TRUE(play("tap \"柳如烟\"\nwait 0.5\nexpect \"移除\""));
    ++stateRenewals;
    frame(0.1f, 5);
    EXPECT_TRUE(dialog()->getBtnsLayer()->isVisible());
    know("Mei", 1, kFriend);
    EXPECT_TRUE(dialog()->getBtnsLayer()->isVisible()) << "they go with her row";
    ASSERT_TRUE(play("wait 0.5\nshot friends_buttons_moved.png\ntap 640,80\ngone \"移除\" 2"));
    EXPECT_EQ(takeRequests(), Ids{});
    ASSERT_TRUE(play("wait 0.5\ntap \"柳如烟\"\nwait 0.5\nkey back\ngone \"移除\" 2\nexpect SocietyLayer"));
    ASSERT_TRUE(play("tap \"柳如烟\"\nwait 0.5\ntap \"移除\" 2"));
    EXPECT_EQ(asked(kDropAcquaintance), "柳如烟");
    EXPECT_EQ(names(), "Mei ");
    dialog()->onDelFriend("Nobody");
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(FriendsDialog, WhomHeLooksAtComesUnlessHeHasClosedItMeanwhile) {
    logInUndisturbed(30);
    for (const bool closes : {false, true}) {
        open();
        requestTargetDialog("柳如烟");
        if (closes) hud().closeTopmostUI();
        openSetUpDialog();
        quieten();
        EXPECT_EQ(hud().showsDialog("CTargetEquipLayer"), !closes);
        hud().closeAllUI();
    }
    requestTargetDialog("柳如烟");
    quieten();
    EXPECT_TRUE(hud().showsDialog("CTargetEquipLayer")) << "asked in the street";
}

TEST_F(FriendsDialog, ANameIsAddedToTheShownPage) {
    logInUndisturbed(30);
    open(0, "铁牛");
    ASSERT_TRUE(play("tap \"添加\" 2"));
    EXPECT_EQ(asked(kAddFriend), "铁牛");
    EXPECT_EQ(takeToast(), "将铁牛添加到好友成功");
    ASSERT_TRUE(play("wait 0.5\ntap \"黑名单\" 2\nexpect \"江湖太平\" 2\ntap \"添加\" 2"));
    EXPECT_EQ(asked(kBlockPlayer), "铁牛");
    takeToast();
    ASSERT_TRUE(play("wait 0.5\ntap SocietyUnitLayer\"铁牛\" 2\nwait 0.5\nshot blacklist.png"));
    EXPECT_EQ(shownOf(dialog()->getBtnsLayer(), {20001, 20002, 20003}), Tags{20002});

    dialog()->getBtnsLayer()->setVisible(false);
    dialog()->setFriendName(hero().get_ShowName());
    ASSERT_TRUE(play("wait 0.5\ntap \"添加\" 2"));
    EXPECT_EQ(takeRequests(), Ids{});
    dialog()->setFriendName("");  // which shows the hint, and that is no name
    ASSERT_TRUE(play("wait 0.5\ntap \"添加\" 2"));
    EXPECT_EQ(asked(kBlockPlayer), "");
}

// Only a friend can be visited, and only there can he take what she has gathered.
TEST_F(FriendsDialog, WhoIsDroppedOrBlockedSendsTheGoddessHome) {
    logInUndisturbed(30);
    QXHomeSubject& home = *hero().homeSubject;
    for (const auto& parting : {kDropAcquaintance, kBlockPlayer}) {
        app().netSend(kAddFriend("柳如烟"));
        quieten();
        home.Cemetery_LiveInCemetery("柳如烟", true);
        quieten();
        ASSERT_STREQ(home.MyFireLive, "柳如烟");
        app().netSend(parting("柳如烟"));
        quieten();
        EXPECT_STREQ(home.MyFireLive, "") << parting.id;
    }
}

TEST_F(FriendsDialog, FromTheHomeItCleansAFriendsPetHouse) {
    logInUndisturbed(30);
    know("Al", 30, kFriend | kOnline);
    open();
    ASSERT_TRUE(play("gone SocietyUnitLayer#14"));
    hud().closeAllUI();
    open(0, "", 1);
    ASSERT_TRUE(play("shot friends_clean.png\ntap SocietyUnitLayer#14 2"));
    EXPECT_EQ(takeRequests().size(), 1u);
    hero().societySubject->players["Al"].shownNumber = 1;
    hero().homeSubject->homeEvent(HomeFunc_FedFriend, -1, 0, "Al");
    EXPECT_EQ(text(row(1), kNumber), "1");
}

}  // namespace
