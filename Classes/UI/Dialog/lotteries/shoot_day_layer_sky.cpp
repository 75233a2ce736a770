// The sky: the suns drift from place to place, until one of them is hit.
#include <algorithm>
#include <numeric>
#include <random>
#include <utility>

#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/rows/prize_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/lotteries/shoot_day_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

float randomBetween(float least, float most) {
    return least + float(drand48()) * (most - least);
}

ScaleTo* scaleTo(float seconds, property::Scale::Value scale) {
    return ScaleTo::create(seconds, scale);
}

}  // namespace

void ActivityShootDayLayer::findSuns() {
    constexpr int kFirstSunTag = 3001;
    for (size_t i = 0; i < kSuns; ++i) {
        findOrMake(suns_[i], kFirstSunTag + int(i));
        suns_[i]->SetUnit(theAtt.table<ShootDayItemAttribute>().find(uint32_t(i + 1)));
        suns_[i]->setListener(this, &ActivityShootDayLayer::onUnitCtrlClicked);
        places_[i] = suns_[i]->getPosition();
    }
}

void ActivityShootDayLayer::onUnitCtrlClicked(Node* sun) {
    const PrizeAttribute* prize = static_cast<ShootDayItemsUnitCtrl*>(sun)->getPrize();
    if (prize) openItemSetListDialog(prize->item);
}

// In place of the former call with that tag.
void ActivityShootDayLayer::callLater(int tag, float seconds, void (ActivityShootDayLayer::*next)()) {
    stopActionByTag(tag);
    runAction(Sequence::create(Delay::create(seconds), Call::create(this, next)))->setTag(tag);
}

void ActivityShootDayLayer::Reset() {
    for (const int tag : {kMoveAction, kHitAction})
        stopActionByTag(tag);
    isAiming_ = isShooting_ = isHit_ = false;
    turnBow(0);
    showMasks(false);
    effects_->removeAllChildren();
    for (Node* sun : suns_) {
        sun->stopAllActions();
        sun->setScale(1);
        sun->runAction(
            RepeatForever::create(Sequence::create(scaleTo(0.5f, {1.06f, 0.9f}), scaleTo(0.5f, 1))));
    }
    SunLoop();
    updateChooseFrame(arrow_);
}

void ActivityShootDayLayer::SunLoop() {
    const float seconds = moveSuns() + randomBetween(0.15f, 0.5f);
    callLater(kMoveAction, seconds, &ActivityShootDayLayer::callbackSunLoopEnd);
}

void ActivityShootDayLayer::callbackSunLoopEnd() {
    isHit_ ? RefreshSunRowAnimation() : SunLoop();
}

// Each flies to a place of its own; a sun that is hit, into the line of fire. Tells how long that takes.
float ActivityShootDayLayer::moveSuns(int hit) {
    std::array<size_t, kSuns> places;
    std::iota(places.begin(), places.end(), 0);
    std::ranges::shuffle(places, std::minstd_rand(unsigned(lrand48())));
    if (hit >= 0) std::swap(places[size_t(hit)], *std::ranges::find(places, placeInLine(size_t(hit))));
    const float seconds = randomBetween(0.2f, 0.8f);
    for (size_t i = 0; i < kSuns; ++i) {
        suns_[i]->stopActionByTag(kMoveAction);
        suns_[i]->runAction(MoveTo::create(seconds, places_[places[i]]))->setTag(kMoveAction);
        suns_[i]->setZ(-1 - int(places[i]));  // the upper ones in front, with their names below them
    }
    return seconds;
}

std::vector<size_t> ActivityShootDayLayer::placesInLine(float aim) {
    if (aim >= 22) return {7, 3};
    if (aim >= 15) return {6, 7, 3};
    if (aim >= 8) return {6, 2, 3};
    if (aim >= 0) return {2, 6};
    if (aim > -8) return {1, 5};
    if (aim > -15) return {0, 1, 5};
    if (aim >= -22) return {0, 4};
    return {0, 4, 5};
}

// Of these the one whose sun is nearest.
size_t ActivityShootDayLayer::placeInLine(size_t sun) const {
    return std::ranges::min(placesInLine(aim_), {}, [&](size_t place) {
        return (suns_[place]->getPosition() - suns_[sun]->getPosition()).length();
    });
}

// ---- A hit

// On a slow line the prizes of an earlier shot may still be falling: he is told of all at their end, and
// shoots again only then.
void ActivityShootDayLayer::PlayHitAnimation(const NetPacket_AwardItemsShowTip& award) {
    if (!std::exchange(isHit_, true)) {
        stopActionByTag(kHitAction);
        won_.clear();
        isShooting_ = true;
        showMasks(true);
    }
    won_.insert(won_.end(), award.items.begin(), award.items.end());
}

// What no sun holds is his all the same.
void ActivityShootDayLayer::RefreshSunRowAnimation() {
    hits_.clear();
    for (const ItemCount& won : won_) {
        const auto* item = theAtt.table<ItemAttribute>().find(won.itemId);
        const auto sun = std::ranges::find_if(suns_, [&](auto* one) { return item && one->holds(*item); });
        if (sun != suns_.end()) hits_.push_back({size_t(sun - suns_.begin()), item});
    }
    if (hits_.empty()) return callbackHitAnimationEnd();

    // The arrow is there before the suns have come to rest.
    const float seconds = moveSuns(int(hits_[size_t(lrand48()) % hits_.size()].sun));
    callLater(kHitAction, randomBetween(seconds / 2, seconds),
              &ActivityShootDayLayer::callbackHitMoveAnimationEnd);
    string_->stopAllActions();
    if (CommonSprite* arrow = arrowSprite(true)) {
        arrow->runAction(Group::create(MoveBy::create(0.05f, {0, 20}),
                                       Sequence::create(Delay::create(0.03f), FadeOut::create(0.02f))));
    }
}

void ActivityShootDayLayer::callbackHitMoveAnimationEnd() {
    for (Node* sun : suns_)
        sun->stopActionByTag(kMoveAction);
    for (const Hit& hit : hits_)
        dropFrom(*suns_[hit.sun], *hit.item);
    callLater(kHitAction, 1.5f, &ActivityShootDayLayer::callbackHitAnimationEnd);
}

// The arrow sticks in the sun, and out of it falls the prize.
void ActivityShootDayLayer::dropFrom(Node& sun, const ItemAttribute& item) {
    sun.stopAllActions();
    sun.setScale(1);
    sun.runAction(
        Sequence::create(scaleTo(0.1f, {1.2f, 0.6f}), scaleTo(0.1f, {0.9f, 1.1f}), scaleTo(0.1f, 1)));

    const Point place = effects_->toNode(sun.getParent()->toWorld(sun.getPosition()));
    const Point wound = place + Point{0, randomBetween(0, 25)};
    if (Node* arrow = UIXMLMgr::createCommonCtrlByName("shoot_arrow", effects_)) {
        const auto turn = [](float seconds, float angle) { return RotateBy::create(seconds, angle); };
        arrow->setPosition(wound);
        arrow->setRotation(aim_ / 2);
        arrow->runAction(Sequence::create(turn(0.05f, -10), turn(0.1f, 20), turn(0.05f, -10)));
    }
    if (Node* drop = UIXMLMgr::createCommonCtrlByName("shoot_drop", effects_)) {
        NodeUtil::createBgImageNoDelay(drop, item.icon);
        drop->setPosition(wound - Point{0, randomBetween(130, 180)});
        drop->setVisible(false);
        drop->runAction(Sequence::create(Delay::create(0.15f), Show::create(),
                                         MoveBy::create(0.3f, {0, -100}), scaleTo(0.08f, {1.3f, 0.7f}),
                                         scaleTo(0.15f, {0.8f, 1.2f}), scaleTo(0.08f, 1)));
    }
}

void ActivityShootDayLayer::callbackHitAnimationEnd() {
    const MainGameScene* town = gameApp().mainScene.get();
    if (won_.empty()) {
        toast("衰神附体，什么也没得到。。");
    } else if (town && town->m_pMainFuncLayer) {
        town->m_pMainFuncLayer->awardItem(
            translate("后羿奋力射出箭矢，霸下金乌惨叫一声吼从口中掉出下列宝物："), won_);
    }
    Reset();
}

}  // namespace Tarnhold
