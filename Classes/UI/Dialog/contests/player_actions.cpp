#include "Classes/UI/Dialog/contests/player_actions.h"

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"

namespace Tarnhold {

void placeOver(engine::Node& panel, const engine::Node& card) {
    const auto middleOf = [](const engine::Node& node) {
        const engine::Size size = node.getContentSize();
        return node.toWorld({size.width / 2, size.height / 2});
    };
    const engine::Node* parent = panel.getParent();
    if (!parent) return;
    panel.setPosition(panel.getPosition() + parent->toNode(middleOf(card)) - parent->toNode(middleOf(panel)));
}

void popInButtons(const engine::Node& panel, int firstTag, int count) {
    using namespace engine;
    for (int i = 0; i < count; ++i) {
        Node* button = findControl(&panel, firstTag + i);
        if (!button || !button->isVisible()) continue;
        button->setVisible(false);
        button->setScale(1.5f);
        button->runAction(
            Sequence::create(Delay::create(0.05f * i), Show::create(), ScaleTo::create(0.2f, 1)));
    }
}

void viewPlayer(const XString& name, const char* ifOneself) {
    if (isHeroToTheLetter(name)) return toast(ifOneself);
    if (!name.IsEmpty()) requestTargetDialog(name);
}

void befriendPlayer(const XString& name) {
    if (!name.IsEmpty()) sendRequest(kAddFriend(name));
}

void askForFriendship(const XString& name) {
    constexpr int kMostFriends = 48;
    const auto society = leadSubject<QXSocietySubject>();
    if (!society) return;
    if (const SocietyAttribute* known = society->FindSociety(name); known && known->isFriend())
        return toast("目标已经在好友列表中");
    if (society->GetFriendsCount() >= kMostFriends) return toast("好友数已达到上限");
    befriendPlayer(name);
}

}  // namespace Tarnhold
