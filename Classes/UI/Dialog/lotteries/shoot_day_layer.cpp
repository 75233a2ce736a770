// The dialog around the sky: the bow, the gifts for points and the news.
#include "Classes/UI/Dialog/lotteries/shoot_day_layer.h"

#include <cmath>
#include <numbers>

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/lotteries/shoot_day_armory_layer.h"
#include "Classes/UI/Dialog/lotteries/shoot_day_units.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag {
    kTimeTag = 1001,
    kFirstLineTag = 4001,
    kEffectsTag = 5000,
    kGoldTag,
    kCopperTag,
    kArrowsTag = 7000,
    kFirstFreeTag,
    kBowTag = 7006,
    kBowAreaTag = 7010,
    kStringTag = 7100,
    kArrowTag,
    kTenArrowsTag,
    kHintTag,
    kSkyMaskTag,
    kGroundMaskTag,
    kFirstGiftMarkTag = 8001,
    kFirstPointsTag = 10001,
    kFirstGiftTag = 20001,
};

constexpr int kArrowKinds = 3, kTenArrows = 2, kLines = 3, kFreeShots = 5;
constexpr float kNewsSeconds = 2, kWidestAim = 25;

// The table begins with the awards of the three best.
const ShootSunAwardAtt* giftRow(int gift) {
    return rowOrLast(activityTables().shootSunAwards, gift + 3);
}

XString newsOf(const XString& winner, unsigned itemId) {
    const auto* item = theAtt.table<ItemAttribute>().find(itemId);
    return translateFormat("恭喜 %s 获得 %s", winner.c_str(),
                           item ? item->Name.c_str() : translate("未知物品"));
}

}  // namespace

const CallbackTable<ActivityShootDayLayer> ActivityShootDayLayer::callbacks = {
    {"btnArmory", &ActivityShootDayLayer::btnArmoryCallback},

    // Layouts may still name these, but a finger on the bow shoots, and one on a gift takes it.
    {"btnShootSun", &ActivityShootDayLayer::ignores},
    {"itemcallback_ShootSun_Award_Receive", &ActivityShootDayLayer::ignores},
};

bool ActivityShootDayLayer::initAfterCreate() {
    if (!leadHero()) return false;
    findSuns();
    findGifts();
    news_.findLines(*this, kFirstLineTag, kLines);
    findOrMake(bow_, kBowTag);
    findOrMake(string_, kStringTag);
    findOrMake(bowArea_, kBowAreaTag);
    findOrMake(effects_, kEffectsTag);
    InitDatas();
    setTouchFlags(getTouchFlags() | kClickWord | touch::kSlide | touch::kSlideEnd | kCostly);
    schedule(&ActivityShootDayLayer::update, kNewsSeconds);
    listen();
    RefreshTime();
    return true;
}

void ActivityShootDayLayer::listen() {
    showPurses(*this, {{Money_Copper, kCopperTag}, {Money_Gold, kGoldTag}}, events_);
    auto& shooting = screens<LotteryScreens>().luxury;
    events_.listen(shooting.infoCame, [this] {
        RefreshTime();
        renew();
    });
    events_.listen(shooting.drawn, [this] { renew(); });
    events_.listen(shooting.records,
                   [this](const NetPacket_ShootSunRecords& records) { RefreshRecord(records); });
    events_.listen(shooting.recordAdded,
                   [this](const XString& winner, int item) { InsertNewRecord(winner, item); });
    events_.listen(screens<GoodsScreens>().luxuryDrawn, [this](GoodsScreens::Award award, bool& isShown) {
        if (isShown) return;
        isShown = true;
        PlayHitAnimation(award);
    });
}

void ActivityShootDayLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    Reset();
    if (const auto shooting = leadSubject<QXShootSunSubject>()) shooting->SynchInfo();
    WaitingNote::awaitAnswers(*this, find(kTimeTag));
}

// His prize still falls.
void ActivityShootDayLayer::afterClose() {
    events_.clear();
    if (isHit_) screens<GoodsScreens>().missed(won_);
}

// ---- Around the sky

void ActivityShootDayLayer::RefreshTime() {
    const auto shooting = leadSubject<QXShootSunSubject>();
    auto* time = find<TimeCountCtl>(kTimeTag);
    if (shooting && time) time->countDown(shooting->secondsLeft, TimeCountCtl::kWordsWithDays);
}

void ActivityShootDayLayer::RefreshRecord(const NetPacket_ShootSunRecords& records) {
    for (const auto& record : records.records)
        news_.add(newsOf(record.name, record.itemOrProfession));
}

// His own luck is no news to him.
void ActivityShootDayLayer::InsertNewRecord(const XString& winner, int item) {
    news_.addLatest(newsOf(winner, unsigned(item)), !isHeroHimself(winner));
}

void ActivityShootDayLayer::btnArmoryCallback(Object*) {
    using Popup = ShootDayArmoryLayer;
    if (!armory_) armory_ = UIXMLMgr::createLayerWithXmlByPath<Popup>(Popup::kLayout, this);
    if (!armory_) return;
    armory_->QueryArmoryDatas();
    armory_->setVisible(true);
}

// ---- The gifts for points

// Their tags become their numbers.
void ActivityShootDayLayer::findGifts() {
    for (int gift = 0; gift < kGifts; ++gift) {
        ItemIconCtl*& icon = gifts_[size_t(gift)];
        const ShootSunAwardAtt* row = giftRow(gift);
        findOrMake(icon, kFirstGiftTag + gift);
        icon->setTag(gift);
        icon->setAsync(false);
        icon->setDescLayerParent(this);
        events_.listen(icon->clickEvent, [this](int number, unsigned) { onTotalAwardClicked(number); });
        if (!row) continue;
        icon->setItemAttGuid(row->prize.item);
        icon->setItemCount(row->prize.count > 1 ? row->prize.count : 0);
        XString points;
        points.Format("(%d)", row->points);
        setPartText(this, kFirstPointsTag + gift, points);
    }
}

void ActivityShootDayLayer::renew() {
    const auto shooting = leadSubject<QXShootSunSubject>();
    if (!shooting) return;
    for (int shot = 0; shot < kFreeShots; ++shot)
        showPart(this, kFirstFreeTag + shot, int64_t(shooting->freeShots) > shot);
    for (int gift = 0; gift < kGifts; ++gift) {
        const ShootSunAwardAtt* row = giftRow(gift);
        const bool isReached = row && int64_t(shooting->points) >= row->points;
        showPart(this, kFirstGiftMarkTag + gift, isReached);
        shakeGift(gift, isReached && !hasBit(uint32_t(shooting->giftsTaken), unsigned(gift)));
    }
}

void ActivityShootDayLayer::shakeGift(int gift, bool waits) {
    const auto turn = [](float angle) { return RotateTo::create(0.05f, angle); };
    ItemIconCtl* icon = gifts_[size_t(gift)];
    icon->stopAllActions();
    icon->setRotation(0);
    icon->setGray(!waits);
    if (!waits) return;
    icon->runAction(RepeatForever::create(Sequence::create(
        Repeat::create(Sequence::create(turn(-20), turn(0), turn(20), turn(0)), 2), Delay::create(1))));
}

void ActivityShootDayLayer::onTotalAwardClicked(int gift) {
    const auto shooting = leadSubject<QXShootSunSubject>();
    if (!shooting || !shooting->AwardGift(unsigned(gift))) return;
    if (ItemDescCtl* description = ItemIconCtl::getDescLayer(gifts_[size_t(gift)])) description->close();
    shakeGift(gift, false);
}

// ---- The bow

void ActivityShootDayLayer::InitDatas() {
    findOrMake(arrows_, kArrowsTag);
    for (int kind = 0; kind < kArrowKinds; ++kind) {
        auto* cell = UIXMLMgr::createNodeFromCommonCtlName<ArrowUnitCtl>("common_shoot_day_arrow_unit");
        if (!cell) break;
        cell->SetUnit(kind);
        cell->setListener(this, &ActivityShootDayLayer::btnArrowChoosedCallBack);
        arrows_->addUnit(cell, kind, kind, false);
    }
    arrows_->placeUnits(false);
    if (const Node* arrow = arrowSprite(true)) arrowStart_ = arrow->getPosition();
}

CommonSprite* ActivityShootDayLayer::arrowSprite(bool chosen) const {
    return find<CommonSprite>((arrow_ == kTenArrows) == chosen ? kTenArrowsTag : kArrowTag);
}

void ActivityShootDayLayer::btnArrowChoosedCallBack(Node* cell) {
    updateChooseFrame(cell->getTag());
}

// The string is drawn, and the arrow with it.
void ActivityShootDayLayer::updateChooseFrame(int arrow) {
    arrow_ = arrow;
    for (Node* cell : arrows_->getUnits())
        static_cast<ArrowUnitCtl*>(cell)->setChoose(cell->getTag() == arrow);

    if (string_->storedAction) {
        string_->stopAllActions();
        string_->runAction(string_->storedAction->copy());
    }
    if (auto* hint = find<CommonSprite>(kHintTag)) {
        hint->stopAllActions();
        hint->setScale(1);
        hint->setVisible(false);
        hint->runAction(Sequence::create(Delay::create(1.5f), Show::create(),
                                         RepeatForever::create(Sequence::create(
                                             ScaleTo::create(0.5f, {1, 1.3f}), ScaleTo::create(0.5f, 1)))));
    }
    if (CommonSprite* other = arrowSprite(false)) other->setVisible(false);
    if (CommonSprite* shown = arrowSprite(true)) {
        shown->stopAllActions();
        shown->setPosition(arrowStart_);
        shown->setVisible(true);
        shown->setOpacity(255);
        shown->runAction(Sequence::create(Delay::create(0.45f), MoveBy::create(1, {0, -90})));
    }
}

// It follows the finger wherever that goes, but shoots only from inside of its area.
uint32_t ActivityShootDayLayer::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) {
    const Point place = bowArea_->toNode(toWorld(point));
    const bool isInside = Rect{{}, bowArea_->getContentSize()}.contains(place);
    if (isShooting_) return CommonFullScreenFuncLayer::qmOnNativeTouchEvent(point, event, touch);
    if (event == touch::kPress && isInside) isAiming_ = true;
    if (isAiming_ && (event == touch::kPress || event == touch::kSlide)) aimAt(place);
    if (event == touch::kSlideEnd || event == touch::kClick) {
        if (std::exchange(isAiming_, false) && isInside) Shoot();
    }
    return CommonFullScreenFuncLayer::qmOnNativeTouchEvent(point, event, touch);
}

// The bow turns about the middle of the area's lower edge.
void ActivityShootDayLayer::aimAt(Point place) {
    const float aside = place.x - bowArea_->getContentSize().width / 2;
    turnBow(std::atan2(aside, place.y) * 180 / std::numbers::pi_v<float>);
}

void ActivityShootDayLayer::turnBow(float angle) {
    aim_ = std::clamp(angle, -kWidestAim, kWidestAim);
    bow_->setRotation(aim_);
}

// When the server gives him nothing, he may shoot again after some seconds.
void ActivityShootDayLayer::Shoot() {
    constexpr float kPatience = 10;
    const auto shooting = leadSubject<QXShootSunSubject>();
    if (!shooting || !shooting->Shoot(unsigned(arrow_))) return;
    isShooting_ = true;
    showMasks(true);
    callLater(kHitAction, kPatience, &ActivityShootDayLayer::Reset);
}

void ActivityShootDayLayer::showMasks(bool shown) {
    constexpr uint8_t kDim = 50;
    for (const int tag : {kSkyMaskTag, kGroundMaskTag}) {
        auto* mask = find<CommonLayer>(tag);
        if (!mask) continue;
        mask->setOpacity(kDim);
        mask->setVisible(shown);
    }
}

}  // namespace Tarnhold
