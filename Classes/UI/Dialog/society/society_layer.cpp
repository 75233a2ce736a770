#include "Classes/UI/Dialog/society/society_layer.h"

#include <algorithm>
#include <utility>

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/society/society_unit_btns_layer.h"
#include "Classes/UI/Dialog/society/society_unit_layer.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

enum Tag {
    kListTag = 11401,
    kNameFieldTag = 11404,
    kAddTag = 11405,
    kButtonsTag = 11406,
    kTabsTag = 11407,
    kNoFriendsTag = 11408,
    kNobodyBlockedTag = 11409,
};

using Player = std::pair<const XString, SocietyAttribute>;

// Who is online comes first, then who is strongest; their map has them by name.
std::vector<const Player*> playersOf(const QXSocietySubject& society, bool friends) {
    std::vector<const Player*> listed;
    for (const Player& player : society.players) {
        if (player.second.isFriend() == friends) listed.push_back(&player);
    }
    std::ranges::stable_sort(listed, std::greater(), [](const Player* player) {
        return std::pair(player->second.isOnline(), player->second.level);
    });
    return listed;
}

std::vector<XString> namesOf(const std::vector<const Player*>& players) {
    std::vector<XString> names;
    for (const Player* player : players)
        names.push_back(player->first);
    return names;
}

}  // namespace

const CallbackTable<SocietyLayer> SocietyLayer::callbacks = {
    {"callback", &SocietyLayer::callback},
    {"FriendListCallBack", &SocietyLayer::FriendListCallBack},
    {"BlackListCallBack", &SocietyLayer::BlackListCallBack},
};

bool SocietyLayer::initAfterCreate() {
    if (!need(list_, kListTag)) return false;
    tabs_ = find<CTabControlButton>(kTabsTag);
    nameField_ = find<CTextField>(kNameFieldTag);
    buttons_ = UIXMLMgr::createLayerWithXmlByPath<SocietyUnitBtnsLayer>(SocietyUnitBtnsLayer::kLayout, this);
    if (!buttons_) return false;
    buttons_->setTag(kButtonsTag);
    buttons_->setVisible(false);
    pageTurned_ = list_->pageEvent.subscribe([this](CommonPageScroll*, int) { buttons_->setVisible(false); });
    return true;
}

void SocietyLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);  // without a sound
    buttons_->setVisible(false);
    societyChanged_ = homeChanged_ = {};
    if (!visible) return;

    if (const auto society = leadSubject<QXSocietySubject>()) {
        societyChanged_ =
            society->event.subscribe([this](QXSocietySubject*, SocietyEvent event, const XString& name) {
                onSocietyChanged(event, name);
            });
    }
    if (const auto home = leadSubject(&HeroParts::homeSubject)) {
        homeChanged_ = home->homeEvent.subscribe([this](HomeFuncEvent event, int, int, const XString& name) {
            if (event == HomeFunc_FedFriend && mode_ != SocietyInteractiveClassify::None) refreshRowOf(name);
        });
    }
}

// ---- What it shows

void SocietyLayer::setInteractive(SocietyInteractiveClassify mode) {
    if (std::exchange(mode_, mode) != mode) renew();
}

void SocietyLayer::setState(int page) {
    if (tabs_) tabs_->activateBtn(page, true);
}

void SocietyLayer::setFriendName(const XString& name) {
    if (nameField_) nameField_->setString(name.IsEmpty() ? nameField_->getPlaceholder() : name);
}

void SocietyLayer::turnTo(int page) {
    if (std::exchange(page_, page) != page) renew();
}

void SocietyLayer::renew() {
    if (!isVisible()) return;
    const auto society = leadSubject<QXSocietySubject>();
    const auto players = society ? playersOf(*society, page_ == kFriends) : std::vector<const Player*>();
    const bool isAnew = namesOf(players) != std::exchange(listed_, namesOf(players));
    const XString chosen = buttons_->getPlayer();
    if (isAnew) listAnew(players.size());
    for (size_t i = 0; i < players.size(); ++i) {
        auto* row = dynamic_cast<SocietyUnitLayer*>(list_->getUnit(int(i)));
        if (!row) continue;
        row->updateSocietyAttribute(players[i]->first, players[i]->second);
        const bool isInView = int(i) / list_->getUnitsPerPage() == list_->getChoosedPageIndex();
        if (isAnew && isInView && players[i]->first == chosen) buttons_->setRelativeUnit(row);
    }
    if (isAnew && !chosen.IsEmpty()) turnPage(kRead);
    showPart(this, kNoFriendsTag, players.empty() && page_ == kFriends);
    showPart(this, kNobodyBlockedTag, players.empty() && page_ == kBlacklist);
}

// The rows change places, and the buttons go with theirs.
void SocietyLayer::listAnew(size_t players) {
    buttons_->setVisible(false);
    const int shownPage = list_->getChoosedPageIndex();
    list_->clear();
    for (size_t i = 0; i < players; ++i) {
        auto* row = UIXMLMgr::createLayerWithXmlByPath<SocietyUnitLayer>(SocietyUnitLayer::kLayout);
        if (!row) break;
        row->setDialog(this);
        list_->addUnit(row, list_->getUnitCounts(), false, false);
    }
    list_->placePages(true, true, shownPage < list_->getPageCount() ? shownPage : 0);
}

void SocietyLayer::refreshRowOf(const XString& name) {
    const auto society = leadSubject<QXSocietySubject>();
    const SocietyAttribute* record = society ? society->FindSociety(name) : nullptr;
    for (int i = 0; record && i < list_->getUnitCounts(); ++i) {
        auto* row = dynamic_cast<SocietyUnitLayer*>(list_->getUnit(i));
        if (row && row->getPlayerName() == name) row->updateSocietyAttribute(name, *record);
    }
}

void SocietyLayer::onSocietyChanged(SocietyEvent event, const XString& name) {
    event == SocietyEvent::Refreshed ? refreshRowOf(name) : renew();
}

// ---- What can be done

void SocietyLayer::callback(engine::Object* sender) {
    const engine::Node* button = sender ? sender->asNode() : nullptr;
    if (button && button->getTag() == kAddTag) handleAddFriend();
}

// Whether there is such a player, and room for him, is for the server to say.
void SocietyLayer::handleAddFriend() {
    if (!nameField_) return;
    XString name = nameField_->hasContentExceptHold() ? nameField_->getString() : XString();
    name.TrimLeft();
    name.TrimRight();  // keyboards like to add a blank
    if (!isHeroToTheLetter(name)) sendRequest((page_ == kFriends ? kAddFriend : kBlockPlayer)(name));
}

void SocietyLayer::onTalkWith(const XString& name) {
    openPrivateChatDialog(name);
}

void SocietyLayer::onLookoverTarget(const XString& name) {
    viewPlayer(name);
}

void SocietyLayer::onGotoFarm(const XString& name) {
    openFriendHomeDialog(name);
}

void SocietyLayer::onDelFriend(const XString& name) {
    const auto society = leadSubject<QXSocietySubject>();
    if (society && society->FindSociety(name)) sendRequest(kDropAcquaintance(name));
}

}  // namespace Tarnhold
