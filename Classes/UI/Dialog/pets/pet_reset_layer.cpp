#include "Classes/UI/Dialog/pets/pet_reset_layer.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/pet_tables.h"
#include "Classes/common/hud_screens.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/requests/pets.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

namespace {

// Each row of the table: now, an arrow, and what is offered; what is possible stands apart.
constexpr int kFirstRowTag = 2001, kTagsPerRow = 3, kFirstRangeTag = 2100;
enum Column { kNow, kArrow, kOffered };

enum Tag {
    kNameTag = 1001,
    kRollTag = 4001,
    kTakeTag,
    kLeaveTag,
};

enum LoggedAction { kRolled, kTaken, kLeft };

void writeLog(LoggedAction action) {
    constexpr unsigned kAptitudes = 2;
    gameApp().WriteOperateLog(Log_Pets, kAptitudes, action);
}

}  // namespace

const CallbackTable<PetResetLayer> PetResetLayer::callbacks = {
    {"btnReset", &PetResetLayer::btnResetCallback},
    {"btnSure", &PetResetLayer::btnSureCallback},
    {"btnCancel", &PetResetLayer::btnCancelCallback},
    {"btnBuy", &PetResetLayer::btnBuyCallback},
};

bool PetResetLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) return false;
    events_.listenAbout([this] { return pet_; }, hero->pets->petEvent,
                        [this](const PetPtr& pet, PetEvent event, int, int) {
                            if (event == PetEvent::AptitudesReset) setDatas(pet);
                        });
    events_.listen(screens<PetScreens>().aptitudesRolled,
                   [this](int strength, int intelligence, int physique) {
                       setChangeDatas(unsigned(strength), unsigned(intelligence), unsigned(physique));
                   });
    if (QXWallet* bag = hero->get_Wallet(WalletClassify::Backpack))
        events_.listen(bag->event, [this](QXWallet*, WalletEvent, int) { updateData(); });
    setVisible(false);
    return true;
}

void PetResetLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto hero = leadHero();
    if (!visible || !hero) return;
    SetResetEnable(true);
    const auto [strength, intelligence, physique] = hero->pets->unseenRoll;
    if (strength) setChangeDatas(strength, intelligence, physique);
}

void PetResetLayer::SetResetEnable(bool canRoll) {
    enablePart(this, kRollTag, canRoll);
    enablePart(this, kTakeTag, !canRoll);
    enablePart(this, kLeaveTag, !canRoll);
}

void PetResetLayer::setDatas(const PetPtr& pet) {
    if (!pet) return;
    pet_ = pet;
    offer_ = {};
    updateData();
    showPetName(*this, kNameTag, *pet);
    for (int row = 0; const unsigned aptitude : aptitudesOf(*pet)) {
        const int tag = kFirstRowTag + row * kTagsPerRow;
        setPartText(this, tag, numberText(aptitude));
        for (const int offered : {tag + kArrow, tag + kOffered, kFirstRangeTag + row})
            showPart(this, offered, false);
        ++row;
    }
}

// What a roll takes.
void PetResetLayer::updateData() {
    const PetOptionConsume* cost = rowOrNothing(petTables().petMaterials, 0);
    if (cost) showPetMaterial(*this, cost->material, cost->count);
}

void PetResetLayer::setChangeDatas(unsigned strength, unsigned intelligence, unsigned physique) {
    const auto hero = leadHero();
    const bool isSeen = hero && pet_ && pet_ == hero->pets->rolledPet.lock() && isVisible() && !isHiding();
    const auto ranges = isSeen ? aptitudeRangesOf(*pet_) : std::nullopt;
    if (!ranges) return;
    hero->pets->unseenRoll = {};
    updateData();
    offer_ = {strength, intelligence, physique};
    SetResetEnable(false);  // the pop-up may have been closed and opened since the roll
    for (int row = 0; const unsigned aptitude : aptitudesOf(strength, intelligence, physique)) {
        const int tag = kFirstRowTag + row * kTagsPerRow;
        showPart(this, tag + kArrow, true);
        showPartText(this, tag + kOffered, numberText(aptitude));
        showPartText(this, kFirstRangeTag + row, rangeText((*ranges)[size_t(row)]));
        ++row;
    }
}

// ---- The buttons

void PetResetLayer::btnResetCallback(engine::Object*) {
    const auto hero = leadHero();
    if (!hero || !pet_) return;
    const PetPtr rolled = hero->pets->rolledPet.lock();
    const bool isAnothers = rolled != pet_ && hero->pets->FindFirstPetSlot(rolled) > 0;
    if (hero->pets->unseenRoll[0] && isAnothers) return toast("还有一只宠物的新资质没有看");
    if (hero->pets->Pet_ResetAtt(unsigned(hero->pets->FindFirstPetSlot(pet_)), true)) {
        offer_ = {};
        hero->pets->rolledPet = pet_;
        hero->pets->unseenRoll = {};
        SetResetEnable(false);
        unansweredRequests().onFailure([page = engine::Weak(this)] {
            if (page && !page->offer_[0]) page->SetResetEnable(true);
        });
    }
    writeLog(kRolled);
}

// In whole hundreds, as they are shown.
void PetResetLayer::btnSureCallback(engine::Object*) {
    const auto hero = leadHero();
    if (!hero || !pet_) return;
    auto shown = [](unsigned aptitude) { return aptitude / 100 * 100; };
    if (!hero->pets->Pet_SureReset(unsigned(hero->pets->FindFirstPetSlot(pet_)), shown(offer_[0]),
                                   shown(offer_[1]), shown(offer_[2]), true))
        return;
    SetResetEnable(true);
    writeLog(kTaken);
}

void PetResetLayer::btnCancelCallback(engine::Object*) {
    // What he sees may still be the offer before: he has paid for the next.
    if (!offer_[0] && unansweredRequests().awaits(kRollAptitudes.id)) return toast("请稍候");
    offer_ = {};
    if (const auto hero = leadHero()) hero->pets->rolledPet.reset();
    SetResetEnable(true);
    writeLog(kLeft);
}

void PetResetLayer::btnBuyCallback(engine::Object*) {
    openStorePage(kPetPage);
}

}  // namespace Tarnhold
