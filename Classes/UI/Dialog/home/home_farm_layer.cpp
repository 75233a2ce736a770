// The home as a whole, and its six fields.
#include "Classes/UI/Dialog/home/home_farm_layer.h"

#include <functional>

#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/game/rows/farm_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/home/feed_chicken_info_popup.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "foundation/translate.h"

namespace Tarnhold {

const CallbackTable<CHomeFarmLayer> CHomeFarmLayer::callbacks = {
    {"btnPlant", &CHomeFarmLayer::btnPlantCallback},
    {"btnPlantMoney", &CHomeFarmLayer::btnPlantMoneyCallback},
    {"btnPlantExp", &CHomeFarmLayer::btnPlantExpCallback},
    {"btnPlantVitality", &CHomeFarmLayer::btnPlantVitalityCallback},
    {"btnFieldUpLevel", &CHomeFarmLayer::btnFieldUpLevelCallback},
    {"btnCloseAll", &CHomeFarmLayer::btnCloseAllCallback},
    {"btnFeedList", &CHomeFarmLayer::btnFeedListCallback},
    {"btnFriend", &CHomeFarmLayer::btnFriendCallback},
    {"btnFindGod", &CHomeFarmLayer::btnFindGodCallback},
    {"btnKickOut", &CHomeFarmLayer::btnKickOutCallback},
};

bool CHomeFarmLayer::initAfterCreate() {
    constexpr int kDeedsTag = 14248, kSeedsTag = 14249;
    HomeLayer::initAfterCreate();
    deeds_ = find(kDeedsTag);
    seeds_ = find(kSeedsTag);
    // No message says when the throne opens: whoever has a home has one. His goddess may be away already.
    const auto home = leadSubject(&HeroParts::homeSubject);
    if (home && !home->cemeteryOpened && home->MyFireLive.IsEmpty()) home->CemeteryFuncOpened();

    listen();
    showPart(this, kNoPetHouseTag, false);  // before the popup, which has the same tag
    cleaners_ =
        UIXMLMgr::createLayerWithXmlByPath<CFeedChickenInfoPopup>(CFeedChickenInfoPopup::kLayout, this);
    if (cleaners_) {
        cleaners_->setVisible(false);
    } else {
        missingTag_ = kRecordTag;
    }
    if (missingTag_ != 0) NodeUtil::logMissingControl(*this, missingTag_);
    return true;
}

void CHomeFarmLayer::listen() {
    const auto hero = leadHero();
    if (!hero) return;
    const auto follow = [this](auto& event, auto method) {
        events_.listen(event, std::bind_front(method, this));
    };
    if (const auto home = leadSubject(&HeroParts::homeSubject)) {
        follow(home->homeEvent, &CHomeFarmLayer::onHomeFuncChanged);
        follow(home->cemeteryEvent, &CHomeFarmLayer::onCemeteryChanged);
    }
    if (const auto timers = leadSubject(&HeroParts::timePoolSubject))
        follow(timers->event, &CHomeFarmLayer::OnTimerCallback);
    follow(hero->singleValueEvent, &CHomeFarmLayer::OnLevChanged);
    follow(hero->moneyEvent, &CHomeFarmLayer::OnMoneyChanged);
    follow(hero->pets->petEvent, &CHomeFarmLayer::OnPetChanged);
}

// Whoever has seen his fields needs no notice of what is ripe.
void CHomeFarmLayer::setVisible(bool visible) {
    const bool isLeft = !visible && wasDrawn();
    HomeLayer::setVisible(visible);
    closeAllLayer();
    const auto hero = leadHero();
    if (!isLeft || !hero) return;
    if (const long long notice = hero->mail->tipinfo->FindTipinfo("_PlantRipe"))
        hero->mail->ExecuteTipinfo(notice);
}

XString CHomeFarmLayer::ownerName() const {
    const auto hero = leadHero();
    return hero ? hero->get_Name() : XString();
}

// ---- What has changed

void CHomeFarmLayer::renew() {
    updateFarmfields();
    updateChickenShow();
    updatePrayBaseData();
    if (const auto home = leadSubject(&HeroParts::homeSubject))
        updateStealTimesShow(home->GetLastStealTimes());
    const auto hero = leadHero();
    if (!hero) return;
    for (const MoneyClassify kind : {Money_Copper, Money_Gold})
        OnMoneyChanged(kind, hero->GetCurrency(kind), 0);
    OnLevChanged(SingleValue_Vitality, int(hero->GetSingleValue(SingleValue_Vitality)), 0);
    showOwner(hero->get_ShowName());
}

void CHomeFarmLayer::OnMoneyChanged(MoneyClassify kind, int amount, int) {
    if (kind == Money_Copper) showAmount(kCopperTag, amount);
    if (kind == Money_Gold) showAmount(kGoldTag, amount);
}

void CHomeFarmLayer::OnLevChanged(SingleValueClassify kind, int value, int) {
    if (kind == SingleValue_Vitality) showAmount(kVitalityTag, value);
    if (kind != SingleValue_Level) return;
    updateFarmfields();
    updatePrayBaseData();
}

void CHomeFarmLayer::OnTimerCallback(TimePoolClassify timer, int, int) {
    constexpr int kEndOfFields = TimePool_FirstField + int(QXHomeSubject::kMostFields);
    if (timer >= TimePool_FirstField && timer < kEndOfFields)
        updateFarmfield(unsigned(timer - TimePool_FirstField));
    if (timer == TimePool_PetGift) updateChickenShow();
    if (timer == TimePool_OwnGoddess || timer == TimePool_GuestGoddess) updatePrayDynamicData();
}

void CHomeFarmLayer::onHomeFuncChanged(HomeFuncEvent event, int a, int, const XString&) {
    if (cleaners_) cleaners_->renew();
    switch (event) {
        case HomeFunc_FeedCount:
            return showCleanings(unsigned(a));
        case HomeFunc_ChickenState:
        case HomeFunc_FeedOpened:
            return updateChickenShow();
        case HomeFunc_Steal:
            if (const auto home = leadSubject(&HeroParts::homeSubject))
                updateStealTimesShow(home->GetLastStealTimes());
            return;
        case HomeFunc_ExpandField:
            updateFarmfield(unsigned(a) + 1);
            [[fallthrough]];
        case HomeFunc_Plant:
        case HomeFunc_PlantRipe:
        case HomeFunc_Harvest:
            return updateFarmfield(unsigned(a));
        case HomeFunc_FieldLevel:
            return renewRaising();
        default:
            return;
    }
}

void CHomeFarmLayer::updateStealTimesShow(unsigned left) {
    showAmount(kThieveryTag, int(left));
}

// ---- The fields

void CHomeFarmLayer::updateFarmfields() {
    for (unsigned i = 0; i < fields_.size(); ++i)
        updateFarmfield(i);
}

void CHomeFarmLayer::updateFarmfield(unsigned index) {
    const auto home = leadSubject(&HeroParts::homeSubject);
    CFarmlandUnitCtl* control = index < fields_.size() ? fields_[index] : nullptr;
    if (!home || !control) return;
    const auto field = home->GetFarmfieldUnit(index);
    const int state = field ? field->State : FarmFieldUnit::kWild;
    const bool isNext = int(index) == home->GetExpandbleFieldIndex();
    control->setOpend(state != FarmFieldUnit::kWild);
    control->setExpandAvailable(isNext);
    mark(control, kCostly, isNext);
    if (isNext) control->setFieldIndex(index);
    if (field) showCrop(*control, state, field->Classify, field->Quality);

    unsigned secondsLeft = CFarmlandUnitCtl::kEmpty;
    const auto timers = leadSubject(&HeroParts::timePoolSubject);
    if (state == FarmFieldUnit::kGrowing && timers)
        secondsLeft = unsigned(
            std::max(timers->GetTimerLastSecs(TimePoolClassify(TimePool_FirstField + int(index))), 0));
    control->setLastSecs(state == FarmFieldUnit::kRipe ? CFarmlandUnitCtl::kGrown : secondsLeft);
}

void CHomeFarmLayer::onFarmfieldClicked(engine::Node* node) {
    const bool hasChosen = deeds_ && deeds_->isVisible();
    closeAllLayer();
    const auto* control = dynamic_cast<CFarmlandUnitCtl*>(node);
    const auto home = leadSubject(&HeroParts::homeSubject);
    if (!control || !home) return;
    chosenField_ = unsigned(control->getUITag());
    const auto field = home->GetFarmfieldUnit(chosenField_);
    switch (field ? field->State : FarmFieldUnit::kWild) {
        case FarmFieldUnit::kWild:
            if (hasChosen) return;  // he only leaves the other one, and this one costs a lot
            if (int(chosenField_) != home->GetExpandbleFieldIndex()) return toast("该田地现在还不能开垦");
            home->ExpandField(true);
            return;
        case FarmFieldUnit::kEmpty:
            return openPlantFunc();
        case FarmFieldUnit::kGrowing:
            return hurryCrop(chosenField_);
        case FarmFieldUnit::kRipe:
            home->Harvest(chosenField_, false, true);
    }
}

void CHomeFarmLayer::hurryCrop(unsigned field) {
    const auto timers = leadSubject(&HeroParts::timePoolSubject);
    const int seconds =
        timers ? timers->GetTimerLastSecs(TimePoolClassify(TimePool_FirstField + int(field))) : 0;
    if (seconds <= 0) return;
    const auto hurry = [field] {
        if (const auto home = leadSubject(&HeroParts::homeSubject)) home->Harvest(field, true, true);
    };
    askForGoldWith(translate("加速生长需花费"), unsigned(QXHomeSubject::GoldToFinish(seconds)),
                   "Affirm/HomeFarmLand/PlantSpend", hurry, "加 速", "农场");
}

}  // namespace Tarnhold
