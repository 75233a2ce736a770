#include "Classes/UI/Dialog/home/home_layer.h"

#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/rows/farm_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/home_tables.h"
#include "Classes/common/sounds.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kMinute = 60;

}  // namespace

const CallbackTable<HomeLayer> HomeLayer::callbacks = {
    {"btnFeed", &HomeLayer::btnFeedCallback},
    {"btnPray", &HomeLayer::btnPrayCallback},
    {"btnAwardExp", &HomeLayer::btnAwardExpCallback},
    {"btnSpeedUpPray", &HomeLayer::btnSpeedUpPrayCallback},
};

bool HomeLayer::initAfterCreate() {
    for (int i = 0; i < int(fields_.size()); ++i) {
        CFarmlandUnitCtl*& field = fields_[size_t(i)];
        field = find<CFarmlandUnitCtl>(kFieldTag + i);
        if (!field) {
            missingTag_ = kFieldTag + i;
            continue;
        }
        field->setUITag(i);
        field->setListener(this, &HomeLayer::onFarmfieldClicked);
    }
    mark(find(kSpeedUpTag), kCostly);
    return true;
}

void HomeLayer::showOwner(const XString& name) {
    setPartText(this, kTitleTag, translateFormat("%s的家园", name.c_str()));
}

void HomeLayer::showAmount(int tag, int amount) {
    if (auto* value = find<IconValueCtl>(tag)) value->setString(MoneyConvert(amount));
}

// ---- The farm and the pet house

void HomeLayer::showCrop(CFarmlandUnitCtl& field, int state, FarmPlantClassify kind,
                         ItemQualityClassify quality) {
    const XString sign = formatPath(PathFormat::CropQuality, quality);
    if (state == FarmFieldUnit::kGrowing) field.setSeedling(formatPath(PathFormat::Seedling, kind), sign);
    if (state >= FarmFieldUnit::kRipe) field.setPlant(formatPath(PathFormat::GrownPlant, kind), sign);
}

void HomeLayer::showCleanings(unsigned count) {
    XString text;
    text.Format("%u/%u", count, QXHomeSubject::kCleaningsADay);
    setPartText(this, kPetHouseTag, text);
}

void HomeLayer::showGift(bool ready) {
    using namespace engine;
    constexpr float kSwing = 0.3f;
    Node* gift = find(kGiftTag);
    if (!gift) return;
    gift->stopAllActions();
    gift->setRotation(0);
    gift->setVisible(ready);
    if (ready)
        gift->runAction(RepeatForever::create(
            Sequence::create(RotateTo::create(kSwing, 90), RotateTo::create(kSwing, 0))));
}

void HomeLayer::btnFeedCallback(engine::Object*) {
    const auto home = leadSubject(&HeroParts::homeSubject);
    const XString owner = ownerName();
    if (!home || owner.IsEmpty()) return;
    if (engine::Node* broom = getChildByTag(kBroomTag)) broom->removeFromParent();
    const bool isOwn = isHeroHimself(owner);
    const bool isGift = isOwn && home->ChickenState != QXHomeSubject::kHouseOpen;
    if (home->FeedChicken(owner)) {
        playConfiguredSound("Sound/Feed");
        engine::Node* broom = isGift ? nullptr : UIXMLMgr::createCommonCtrlByName("clean_anime", this);
        if (broom) broom->setTag(kBroomTag);
    }
    CLeadInfoLayer::Close(nullptr);
}

// ---- The throne

void HomeLayer::showThrone(unsigned level) {
    const int* rate = level > 0 ? rowOrLast(homeTables().PrayExpPerMin, level - 1) : nullptr;
    showPartText(this, kThroneLevelTag, translateFormat("莲花王座 %d级", int(level)));
    showPart(this, kThroneTag, true);
    showAmount(kThroneRateTag, rate ? *rate : 0);
}

void HomeLayer::showGoddess(const XString& owner, int exp, unsigned secondsLeft) {
    showAmount(kGatheredTag, exp);
    if (auto* time = find<TimeCountCtl>(kGatheringTimeTag)) {
        time->countDown(secondsLeft);
        if (secondsLeft > 0) time->setSecsPassListener(this, &HomeLayer::onMinuteGathered, kMinute);
    }
    setAmount(this, kSpeedUpPriceTag, QXHomeSubject::GoldToFinish(int(secondsLeft)));
    showPart(this, kGoddessTag, !owner.IsEmpty());
    showPartText(this, kGoddessNameTag,
                 owner.IsEmpty() ? XString(translate("没有正在聚灵的女神"))
                                 : translateFormat("%s的女神", owner.c_str()));
}

// She has gathered more, and costs less to hurry.
void HomeLayer::onMinuteGathered() {
    onPrayTimerPerMinCallback();
    auto* time = find<TimeCountCtl>(kGatheringTimeTag);
    const unsigned left = time ? time->getLastSecs() : 0;
    if (time) setAmount(this, kSpeedUpPriceTag, QXHomeSubject::GoldToFinish(int(left)));
    if (left > 0) time->setSecsPassListenerEx(this, &HomeLayer::onMinuteGathered, kMinute);
}

void HomeLayer::btnPrayCallback(engine::Object*) {
    const auto home = leadSubject(&HeroParts::homeSubject);
    if (home && !ownerName().IsEmpty()) home->Cemetery_LiveInCemetery(ownerName(), true);
}

void HomeLayer::btnAwardExpCallback(engine::Object*) {
    if (const auto home = leadSubject(&HeroParts::homeSubject))
        home->Cemetery_EndExpAward(false, false, true);
}

void HomeLayer::btnSpeedUpPrayCallback(engine::Object*) {
    if (const auto home = leadSubject(&HeroParts::homeSubject)) home->Cemetery_SpeedUpExpAward();
}

}  // namespace Tarnhold
