// The gem page as a whole, and the bag on it.
#include "Classes/UI/Dialog/forge/equipment_gem_layer.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/forge/gem_tags.h"
#include "Classes/att/screen_tables.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/progress_timer.h"

namespace Tarnhold {

const CallbackTable<CEquipmentGemLayer> CEquipmentGemLayer::callbacks = {
    {"itemcallback_DoubleClick", &CEquipmentGemLayer::itemCallback_DoubleClick},
    {"itemcallback_DigHole", &CEquipmentGemLayer::itemCallback_DigHole},
    {"itemcallback_Inlay", &CEquipmentGemLayer::itemCallback_Inlay},
    {"itemcallback_DismountGem", &CEquipmentGemLayer::itemCallback_DismountGem},
    {"itemcallback_Gem_ComposeInlay", &CEquipmentGemLayer::itemcallback_Gem_ComposeInlay},
    {"itemcallback_Compose", &CEquipmentGemLayer::itemCallback_Compose},
    {"itemcallback_Gem_AllCompose", &CEquipmentGemLayer::itemcallback_Gem_AllCompose},
    {"btnTabInlay", &CEquipmentGemLayer::btnTabInlayCallback},
    {"btnTabCompose", &CEquipmentGemLayer::btnTabComposeCallback},
    {"btnCompose", &CEquipmentGemLayer::btnComposeCallback},
    {"BtnAdd", &CEquipmentGemLayer::BtnAdd},
    {"BtnSubtract", &CEquipmentGemLayer::BtnSubTract},
    {"BtnMax", &CEquipmentGemLayer::BtnMax},
};

bool CEquipmentGemLayer::initAfterCreate() {
    findOrMake(bag_, GemTag::kBag);
    findOrMake(sockets_, GemTag::kSockets);
    findOrMake(source_, GemTag::kSource);
    findOrMake(result_, GemTag::kResult);
    findOrMake(progress_, GemTag::kProgress);
    const auto hero = leadHero();
    gems_ = hero ? hero->unit().wallets[size_t(WalletClassify::Gems)] : nullptr;
    if (!gems_) return false;
    buildSockets();
    buildBag();
    events_.listen(gems_->event,
                   [this](QXWallet*, WalletEvent event, int slot) { OnGemWalletChanged(event, slot); });
    events_.listen(screens<GoodsScreens>().holeDug,
                   [this](int unit, int slot) { showDigHoleAnimation(unit, slot); });
    return true;
}

// Descriptions open beside the dialog, not inside of it.
void CEquipmentGemLayer::SetParent(CEquipmentForgeLayer& forge) {
    forge_ = &forge;
    engine::Node* descParent = forge.getParent();
    for (ItemIconCtl* icon : {source_, result_})
        icon->setDescLayerParent(descParent);
    for (engine::Node* socket : sockets_->getUnits())
        static_cast<ItemIconCtl*>(socket)->setDescLayerParent(descParent);
    for (int i = 0; i < bag_->getUnitCounts(); ++i)
        static_cast<ItemIconCtl*>(bag_->getUnit(i))->setDescLayerParent(descParent);
}

void CEquipmentGemLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (!visible) return CLeadInfoLayer::Close(nullptr);
    if (!gems_->holdsUnknown) sendUntilAnswered(kSortWallet(int(WalletClassify::Gems)));
    showGuide();
}

void CEquipmentGemLayer::ShowCompose(bool compose, int slot) {
    // "Choose a gem" means one for a socket, and would lie over the buttons that count.
    if (compose && CLeadInfoLayer::HideStepOf(this)) CLeadInfoLayer::Close(nullptr);
    composes_ = compose;
    slot_ = slot;
    isComposing_ = false;
    progress_->stopAllActions();
    showPart(this, GemTag::kSpark, false);
    count_ = 1;
    showPart(this, GemTag::kSocketPage, !compose);
    for (const int tag : {GemTag::kComposePage, GemTag::kComposePageToo, GemTag::kComposeButton})
        showPart(this, tag, compose);
    updateInlayData();
    updateComposeData();
}

void CEquipmentGemLayer::setChooseEquip(int slot) {
    slot_ = slot;
    updateInlayData();
}

bool CEquipmentGemLayer::openTab(int tab) {
    return forge_->getChooseIndex() == tab || forge_->setChooseIndex(tab);
}

void CEquipmentGemLayer::btnTabInlayCallback(engine::Object*) {
    openTab(CEquipmentForgeLayer::kGemTab);
}

void CEquipmentGemLayer::btnTabComposeCallback(engine::Object*) {
    openTab(CEquipmentForgeLayer::kComposeTab);
}

void CEquipmentGemLayer::showGuide() {
    constexpr unsigned kStep = 511, kPagedScroll = 1;
    constexpr int kWeapon = 1;
    const GoodsPtr weapon = leadHero() ? leadHero()->unit().get_Equipment(kWeapon) : nullptr;
    if (composes_ || !forge_->isVisible() || !weapon || !weapon->hasEmptyHole()) return;
    if (CLeadInfoLayer::CheckShow(kStep, this) < 0) return;
    const int gem = gems_->FindFirstSlot(CLeadInfoLayer::GetLeadInfoAtt(kStep)->subject);
    if (gem < 0) return;
    forge_->setChooseEquip(kWeapon);
    bag_->setChoosedPageIndex(gem / std::max(bag_->getUnitsPerPage(), 1), true, true);
    CLeadInfoLayer::ShowLead(kStep, GemTag::kBag, kPagedScroll, unsigned(gem), this, nullptr);
}

// ---- The bag

void CEquipmentGemLayer::buildBag() {
    for (int i = 0; i < int(gems_->get_NumSlot()); ++i) {
        auto* icon = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon");
        if (!icon) return;
        icon->setIconClassify(ItemIcon_GemInBag);
        icon->setTouchFlags(icon->getTouchFlags() | engine::touch::kDoubleClick);
        bag_->addUnit(icon, i, false, false);
    }
    bag_->placePages(true, false, 0);
    updateBag(QXWallet::kAllSlots);
}

void CEquipmentGemLayer::updateBag(int slot) {
    const int first = std::max(slot, 0), last = slot < 0 ? bag_->getUnitCounts() - 1 : slot;
    for (int i = first; i <= last; ++i) {
        if (auto* icon = static_cast<ItemIconCtl*>(bag_->getUnit(i))) icon->setItem((*gems_)[unsigned(i)]);
    }
    const bool isEmpty = gems_->get_NumItemSlot() == 0;
    bag_->setVisible(!isEmpty);
    showPart(this, GemTag::kEmptyBag, isEmpty);
}

void CEquipmentGemLayer::OnGemWalletChanged(WalletEvent event, int slot) {
    if (event != WalletEvent::Slot) return;
    updateBag(slot);
    if (gem_ && gems_->NumOfItem(gem_) < 2) gem_ = nullptr;
    if (!isComposing_) updateComposeData();
    forge_->SetGemNotifyVisible();
}

void CEquipmentGemLayer::itemCallback_DoubleClick(engine::Object* icon) {
    composes_ ? itemCallback_Compose(icon) : itemCallback_Inlay(icon);
}

}  // namespace Tarnhold
