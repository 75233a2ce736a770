/*
 * Lists the friends who can come along to a dungeon and asks the server to start the battle with
 * the chosen one. SetDungeonInfo() stores the scene that StartCallback() later sends. The list
 * itself lives in QXFriendBattle: showing the dialog or pressing the invite button queries it, and
 * its event rebuilds the pages through FreshFriends().
 */
#include "Classes/UI/Dialog/stages/dungeon_friend.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/stages/qx_subject_friend_battle.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/path.h"

namespace Tarnhold {

const CallbackTable<DungeonFriend> DungeonFriend::callbacks = {
    {"InviteCallback", &DungeonFriend::InviteCallback},
    {"StartCallback", &DungeonFriend::StartCallback},
};

bool DungeonFriend::initAfterCreate() {
    constexpr int kFriendsTag = 80714;
    if (const auto battles = leadSubject<QXFriendBattle>())
        changes_ = battles->event.subscribe([this](QXFriendBattle* changed, int) { FreshFriends(changed); });
    // The other methods use friends_ without a test, so the result of this search is passed on as
    // the result of the creation.
    return need(friends_, kFriendsTag);
}

void DungeonFriend::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto battles = leadSubject<QXFriendBattle>();
    // An empty first slot is taken to mean that no friends have been loaded. Otherwise the present
    // list stays until InviteCallback() asks for another.
    if (visible && battles && !battles->friends[0].unit) battles->QueryFriends();
}

void DungeonFriend::SetDungeonInfo(const XString& sceneFile, unsigned sceneId, const XString& picture) {
    constexpr int kPictureTag = 80715;
    sceneFile_ = sceneFile;
    sceneId_ = sceneId;
    if (auto* sprite = find<CommonSprite>(kPictureTag)) sprite->init(picture);
    FreshFriends(leadSubject<QXFriendBattle>().get());
}

void DungeonFriend::FreshFriends(const QXFriendBattle* battles) {
    constexpr int kNameTag = 1;
    friends_->clear();
    // Without battles the loop doesn't run and the list is left empty.
    for (size_t i = 0; battles && i < battles->friends.size(); ++i) {
        engine::Node* page = UIXMLMgr::createCommonCtrlByName("dungeon_friend_page");
        if (!page || !battles->friends[i].unit) continue;
        setPartText(page, kNameTag, battles->friends[i].name);
        // Pages carry the slot's index, not a running count: friends in slots 0 and 2 are added
        // with 0 and 2, although only two pages exist.
        friends_->addPage(page, int(i), int(i), false);
    }
    friends_->placePages(false, false, 0);
}

void DungeonFriend::InviteCallback(engine::Object*) {
    if (const auto battles = leadSubject<QXFriendBattle>()) battles->QueryFriends();
}

void DungeonFriend::StartCallback(engine::Object* sender) {
    if (!leadSubject<QXFriendBattle>()) return;
    NetPacket_FriendBattle_StartBattle request;
    request.scene = _tovicFileGetRelativePathA("scene/", sceneFile_);
    request.sceneId = sceneId_;
    request.companion = uint32_t(friends_->getChoosedPageIndex());
    if (sendRequest(request)) btnCloseCallback(sender);
}

}  // namespace Tarnhold
