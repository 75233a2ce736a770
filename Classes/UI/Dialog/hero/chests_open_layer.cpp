// What comes out of a chest; the layout is ui_config_boxopen.xml.
#include "Classes/UI/Dialog/hero/chests_open_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/sounds.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/subject/lotteries/qx_subject_tombs.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/changes.h"
#include "engine/composites.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag { kClosedTag = 4, kOpenTag = 5, kHintTag = 20, kNameTag = 10, kFirstIconTag = 310010 };

// They lie side by side below the chest. Of an even number none lies in the middle.
float offsetOf(int index, int count) {
    constexpr float kStep = 150;
    const int half = count / 2;
    const bool skipsMiddle = count % 2 == 0 && index >= half;
    return float(index - half + skipsMiddle) * kStep;
}

}  // namespace

bool CChestsOpenLayer::initAfterCreate() {
    if (Node* chest = find(kClosedTag)) closed_ = {chest, chest->getPosition()};
    if (Node* chest = find(kOpenTag)) open_ = {chest, chest->getPosition()};
    for (int tag = kFirstIconTag; auto* icon = find<ItemIconCtl>(tag); ++tag)
        icons_.push_back({icon, icon->getPosition()});
    return true;
}

void CChestsOpenLayer::openChestsDropLayer(const NetPacket_AwardItemsShowTip& award) {
    if (isVisible()) afterClose();  // he has not seen yet what the one before holds
    Refresh(award);
    gameApp().pushCenterUI(this);
}

// More items than there are icons for are in the bag all the same.
void CChestsOpenLayer::Refresh(const NetPacket_AwardItemsShowTip& award) {
    items_ = award.items;
    count_ = int(std::min(award.items.size(), icons_.size()));
    for (int i = 0; i < count_; ++i) {
        ItemIconCtl* icon = icons_[size_t(i)].node;
        const auto& [id, count] = award.items[size_t(i)];
        const ItemAttribute* item = theAtt.table<ItemAttribute>().find(id);
        icon->setItem(item ? QXGoods::make(id) : nullptr);
        icon->setItemCount(count > 1 ? int(count) : 0);
        setPartText(icon, kNameTag, item ? item->Name : XString());
    }
    PlayAction();
}

// ---- The animation

void CChestsOpenLayer::PlayAction() {
    const auto aside = [](float x, float seconds) { return MoveBy::create(seconds, {x, 0}); };
    isOver_ = false;
    showPart(this, kHintTag, false);
    for (const auto& [icon, place] : icons_) {
        icon->stopAllActions();
        icon->setPosition(place);
        icon->setVisible(false);
        showPart(icon, kNameTag, false);
    }
    if (open_.node) {
        open_.node->stopAllActions();
        open_.node->setPosition(open_.place);
        open_.node->setScale(1);
        open_.node->setVisible(false);
    }
    if (!closed_.node) return BoxOpen();
    closed_.node->stopAllActions();
    closed_.node->setPosition(closed_.place);
    closed_.node->setVisible(true);
    closed_.node->runAction(Sequence::create(
        aside(-10, 0.05f), Repeat::create(Sequence::create(aside(20, 0.1f), aside(-20, 0.1f)), 6),
        aside(10, 0.05f), Hide::create(), Call::create(this, &CChestsOpenLayer::BoxOpen)));
}

void CChestsOpenLayer::BoxOpen() {
    constexpr float kRise = 100, kShrunk = 0.8f, kUp = 50, kDown = 250;
    playConfiguredSound("Sound/Suc");
    if (open_.node) {
        open_.node->runAction(Sequence::create(
            Show::create(), Delay::create(0.1f),
            Group::create(MoveBy::create(0.5f, {0, kRise}), ScaleTo::create(0.5f, kShrunk))));
    }
    for (int i = 0; i < count_; ++i) {
        const auto& [icon, place] = icons_[size_t(i)];
        const float x = place.x + offsetOf(i, count_);
        icon->setScale(0.1f);
        icon->setRotation(0);
        icon->runAction(
            Sequence::create(Show::create(), ScaleTo::create(0.3f, 1),
                             CubicMoveTo::create(0.8f, {place, {x, place.y + kUp}, {x, place.y - kDown}}),
                             Call::create(this, &CChestsOpenLayer::AddClick)));
    }
}

// They land together. In the air their names would lie over each other.
void CChestsOpenLayer::AddClick() {
    isOver_ = true;
    for (const auto& [icon, _] : icons_)
        showPart(icon, kNameTag, true);
    showPart(this, kHintTag, true);
}

// ---- The end

// An early tap does nothing, not even to what lies below.
uint32_t CChestsOpenLayer::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) {
    const uint32_t answer = CommonFullScreenFuncLayer::qmOnNativeTouchEvent(point, event, touch);
    if (event == touch::kClick && isOver_) btnCloseCallback(nullptr);
    return answer;
}

// The back key may do that before it opens.
void CChestsOpenLayer::afterClose() {
    if (!isOver_) screens<GoodsScreens>().missed(items_);
}

// Whoever has raided a tomb hears of the next one.
void CChestsOpenLayer::btnCloseCallback(Object* sender) {
    CommonFullScreenFuncLayer::btnCloseCallback(sender);
    const CommonLayer* tomb = findDialog("CActivityMoJinAwardLayer");
    if (!tomb || !tomb->isVisible()) return;
    gameApp().closeTopmostUI();
    if (const auto tombs = leadSubject(&HeroParts::moJinSubject)) tombs->SynchInfo();
}

}  // namespace Tarnhold
