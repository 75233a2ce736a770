#include "Classes/UI/Dialog/home/friend_home_layer.h"

#include <functional>

#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/rows/farm_rows.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/att/home_tables.h"
#include "Classes/common/player_name.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr unsigned kGatheringSeconds = 120, kMinute = 60;

unsigned minutesGathered(unsigned secondsLeft) {
    return secondsLeft < kGatheringSeconds ? (kGatheringSeconds - secondsLeft) / kMinute : 0;
}

}  // namespace

MenuSelector CFriendHomeLayer::getMenuSelectorFunc(const char* name) {
    const MenuSelector shared = HomeLayer::getMenuSelectorFunc(name);
    return shared ? shared : static_cast<MenuSelector>(&CFriendHomeLayer::ignore);
}

bool CFriendHomeLayer::initAfterCreate() {
    HomeLayer::initAfterCreate();
    for (int tag : {kPetAreaTag, kCopperTag, kGoldTag, kVitalityTag, kThieveryTag})
        showPart(this, tag, false);
    if (engine::Node* gift = find(kGiftTag)) gift->setTouchFlags(0);  // the visitor only sees it
    reset();
    if (missingTag_ != 0) NodeUtil::logMissingControl(*this, missingTag_);
    return true;
}

void CFriendHomeLayer::setVisible(bool visible) {
    HomeLayer::setVisible(visible);
    events_.clear();
    if (!visible) return;
    listen();
    engine::Node* yard = find(kYardTag);
    if (yard && owner_.IsEmpty()) WaitingNote::awaitAnswers(*this, yard);
}

void CFriendHomeLayer::listen() {
    auto& news = screens<HomeScreens>();
    events_.listen(news.friendHomeArrived, std::bind_front(&CFriendHomeLayer::setOwner, this));
    events_.listen(news.friendPetHouseChanged, std::bind_front(&CFriendHomeLayer::updateChickenState, this));
    if (const auto society = leadSubject<QXSocietySubject>())
        events_.listen(society->event, std::bind_front(&CFriendHomeLayer::onSocietyChanged, this));
    if (const auto home = leadSubject(&HeroParts::homeSubject))
        events_.listen(home->cemeteryEvent, [this](HomeFuncEvent event, int, const XString&) {
            if (event == HomeFunc_EndMyExp) QueryNewDataIfIAmPrayer();
        });
    if (const auto timers = leadSubject(&HeroParts::timePoolSubject))
        events_.listen(timers->event, [this](TimePoolClassify timer, int length, int) {
            const auto* shown = find<TimeCountCtl>(kGatheringTimeTag);
            const int left = shown ? int(shown->getLastSecs()) : 0;
            const bool isNews = length == 0 || std::abs(length - left) > 1;  // 0 comes once, when she is done
            if (timer == TimePool_OwnGoddess && isNews) QueryNewDataIfIAmPrayer();
        });
}

// ---- News

void CFriendHomeLayer::askAgain() {
    if (const auto home = leadSubject(&HeroParts::homeSubject)) home->QueryFriendFarmData(owner_);
}

void CFriendHomeLayer::QueryNewDataIfIAmPrayer() {
    if (isHeroHimself(gatherer_)) askAgain();
}

// A server may refresh his entry, and her time, with each answer: only what can be seen in his home is news.
void CFriendHomeLayer::onSocietyChanged(QXSocietySubject* society, SocietyEvent event, const XString& name) {
    if (event != SocietyEvent::Refreshed || name != owner_) return;
    const SocietyAttribute& entry = *society->FindSociety(name);
    const std::array now{entry.stealableFields, entry.shownNumber, entry.flags};
    if (std::exchange(entry_, now) != now) askAgain();
}

// ---- What it shows

void CFriendHomeLayer::reset(const XString& owner) {
    visited_ = owner;
    owner_.Empty();
    gatherer_.Empty();
    entry_ = {};
    expPerMinute_ = 0;
    if (!owner.IsEmpty()) showOwner(owner);
    for (CFarmlandUnitCtl* field : fields_) {
        if (!field) continue;
        field->setOpend(false);
        field->setExpandAvailable(false);
        field->setLastSecs(CFarmlandUnitCtl::kEmpty);
    }
    for (int tag : {kPetHouseTag, kGiftTimeTag, kGiftTag})
        showPart(this, tag, false);
    showPartText(this, kNoPetHouseTag, translate("清扫功能未开放"));
    hideThrone();
}

void CFriendHomeLayer::hideThrone() {
    for (int tag : {kThroneLevelTag, kNextLevelTag, kThroneTag})
        showPart(this, tag, false);
    showPartText(this, kGoddessNameTag, translate("聚灵功能未开放"));
}

// On a slow line that of the friend before may still come.
void CFriendHomeLayer::setOwner(const NetPacket_FriendFarmData& home) {
    if (!isSameName(home.owner, visited_)) return;
    owner_ = home.owner;
    gatherer_ = home.gatherer;
    showOwner(owner_);
    showFields(home);
    showPetHouse(home.petHouse);
    if (home.throneLevel != 0) showThroneOf(home);
}

void CFriendHomeLayer::showFields(const NetPacket_FriendFarmData& home) {
    for (size_t i = 0; i < std::min(home.farmFields.size(), fields_.size()); ++i) {
        CFarmlandUnitCtl* control = fields_[i];
        if (!control) continue;
        const auto& field = home.farmFields[i];
        const bool isWild = field.state == FarmFieldUnit::kWild, isRipe = field.state >= FarmFieldUnit::kRipe;
        control->setOpend(!isWild);
        control->setExpandAvailable(isWild);
        showPart(control, CFarmlandUnitCtl::kCostTag, false);  // it isn't the visitor who pays for it
        showCrop(*control, field.state, field.plant, field.quality);
        control->setLastSecs(isRipe ? CFarmlandUnitCtl::kGrown : field.secondsToRipe);
        control->setStealAvailable(field.state == FarmFieldUnit::kRipe);
    }
}

void CFriendHomeLayer::showPetHouse(int state) {
    constexpr int kClosed = -1, kGift = 3;
    showPart(this, kPetHouseTag, false);
    if (unsigned(state) <= QXHomeSubject::kCleaningsADay) updateChickenState(unsigned(state));
    showPart(this, kNoPetHouseTag, state == kClosed);
    showGift(state == kGift);
}

void CFriendHomeLayer::updateChickenState(unsigned cleanings) {
    showCleanings(cleanings);
    showPart(this, kPetHouseTag, true);
}

void CFriendHomeLayer::showThroneOf(const NetPacket_FriendFarmData& home) {
    const auto seconds = unsigned(std::max(home.gatheringSeconds, 0));
    const int* rate = rowOrNothing(homeTables().PrayExpPerMin, int64_t(home.throneLevel) - 1);
    if (rate) expPerMinute_ = *rate;
    showThrone(unsigned(home.throneLevel));
    showGoddess(gatherer_, rate && !gatherer_.IsEmpty() ? *rate * int(minutesGathered(seconds)) : 0, seconds);
    const bool isMine = isHeroHimself(gatherer_);
    showPart(this, kTakeExpTag, isMine);
    showPart(this, kDriveOutTag, false);
    showPart(this, kSpeedUpTag, isMine && seconds != 0);
    showPart(this, kPrayTag, gatherer_.IsEmpty());
    showPart(this, kFindTag, false);
}

void CFriendHomeLayer::onPrayTimerPerMinCallback() {
    const auto* time = find<TimeCountCtl>(kGatheringTimeTag);
    if (time) showAmount(kGatheredTag, expPerMinute_ * int(minutesGathered(time->getLastSecs())));
}

// ---- What the visitor does

void CFriendHomeLayer::onFarmfieldClicked(engine::Node* node) {
    const auto* field = dynamic_cast<CFarmlandUnitCtl*>(node);
    const auto home = leadSubject(&HeroParts::homeSubject);
    if (field && home) home->StealPlant(owner_, unsigned(field->getUITag()), true);
}

}  // namespace Tarnhold
