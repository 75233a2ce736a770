// The pet house, in front of which the hero's pet walks.
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/home/feed_chicken_info_popup.h"
#include "Classes/UI/Dialog/home/home_farm_layer.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

void CHomeFarmLayer::updateChickenShow() {
    const auto home = leadSubject(&HeroParts::homeSubject);
    const auto timers = leadSubject(&HeroParts::timePoolSubject);
    const int state = home ? home->ChickenState : QXHomeSubject::kHouseOpen;
    showCleanings(home ? home->GetFeedCount() : 0);
    showPart(this, kPetHouseTag, state == QXHomeSubject::kHouseOpen);
    showPart(this, kPetAreaTag, state != QXHomeSubject::kHouseClosed);

    const int seconds = timers ? std::max(timers->GetTimerLastSecs(TimePool_PetGift), 0) : 0;
    if (auto* time = find<TimeCountCtl>(kGiftTimeTag)) {
        time->countDown(seconds);
        time->setVisible(seconds > 0 && state != QXHomeSubject::kHouseClosed);
    }
    showGift(state == QXHomeSubject::kGiftReady);
    updatePetShow();
}

void CHomeFarmLayer::updatePetShow() {
    const auto hero = leadHero();
    const auto home = leadSubject(&HeroParts::homeSubject);
    const bool isClosed = home && home->ChickenState == QXHomeSubject::kHouseClosed;
    const auto pet = hero && !isClosed ? hero->pets->carriedPet.lock() : nullptr;
    pet_.show(find(kPetStageTag), pet.get());
}

void CHomeFarmLayer::OnPetChanged(const stl::shared_ptr<QXPetUnit>&, PetEvent event, int, int) {
    if (event == PetEvent::Carried || event == PetEvent::Withdrawn) updatePetShow();
}

void CHomeFarmLayer::btnFeedListCallback(engine::Object*) {
    if (cleaners_) cleaners_->setVisible(true);
}

void CHomeFarmLayer::btnFriendCallback(engine::Object*) {
    constexpr int kFriends = 0, kCleansPetHouses = 1;
    openSocietyDialog(kFriends, {}, kCleansPetHouses);
}

}  // namespace Tarnhold
