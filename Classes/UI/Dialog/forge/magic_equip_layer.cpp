// The lists of the magic equipment: companions, their slots and the bag, and what is done with a piece.
#include "Classes/UI/Dialog/forge/magic_equip_layer.h"

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/BDValueCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/BuddyIconCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/forge/equipment_forge_lev_ctl.h"
#include "Classes/UI/Dialog/forge/magic_equip_tags.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_buddyunit.h"

namespace Tarnhold {

namespace {

constexpr int kMagicSlots = EquipSlot_Last - EquipSlot_FirstMagic + 1;

GoodsPtr goodsOf(const engine::Object* icon) {
    const auto* itemIcon = dynamic_cast<const ItemIconCtl*>(icon);
    return itemIcon ? itemIcon->getItem() : nullptr;
}

}  // namespace

const CallbackTable<CMagicEquipLayer> CMagicEquipLayer::callbacks = {
    {"btnTabStarUp", &CMagicEquipLayer::btnTabStarUpCallback},
    {"btnTabLevUp", &CMagicEquipLayer::btnTabLevUpCallback},
    {"btnUpStarBySrc", &CMagicEquipLayer::btnUpStarBySrcCallback},
    {"btnUpStarByGold", &CMagicEquipLayer::btnUpStarByGoldCallback},
    {"btnUpLevByGhostPoin", &CMagicEquipLayer::btnUpLevByGhostPoinCallback},
    {"btnUpLevByGold", &CMagicEquipLayer::btnUpLevByGoldCallback},
    {"btnMineField2", &CMagicEquipLayer::btnMineField2Callback},
    {"btnDungeon", &CMagicEquipLayer::btnDungeonCallback},
    {"itemcallback_EquipMagicEquip", &CMagicEquipLayer::itemCallback_Equip},
    {"itemcallback_UnequipMagicEquip", &CMagicEquipLayer::itemCallback_Unequip},
    {"itemcallback_MagicEquipStarUp", &CMagicEquipLayer::itemCallback_StarUp},
    {"itemcallback_MagicEquipUp", &CMagicEquipLayer::itemCallback_LevUp},
};

bool CMagicEquipLayer::initAfterCreate() {
    const auto hero = leadUnit();
    if (!hero) return false;
    findOrMake(companions_, MagicTag::kCompanions);
    findOrMake(slots_, MagicTag::kSlots);
    findOrMake(bagCells_, MagicTag::kBag);
    findOrMake(tabs_, MagicTag::kTabs);
    findOrMake(starPage_, MagicTag::kStarPage);
    findOrMake(stagePage_, MagicTag::kStagePage);
    buildSlots();
    bag_ = hero->wallets[size_t(WalletClassify::MagicEquipment)];
    initBag();
    events_.listen(hero->buddies->buddyEvent,
                   [this](const auto&, BuddyEvent event, int) { OnBuddyChanged(event); });
    showPurses(*this, {{Money_Gold, MagicTag::kGold}, {Money_MagicForge, MagicTag::kCrystals}}, events_);
    events_.listen(hero->moneyEvent, [this](MoneyClassify kind, int, int) {
        if (kind == Money_MagicForge) updatePage();  // what he can pay has changed
    });
    events_.listen(screens<HeroScreens>().vipLevelChanged, [this] { updatePage(); });
    updateBuddyGrid();
    showPage(0);
    return true;
}

void CMagicEquipLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (!visible) return wornEvents_.clear();
    std::exchange(buddiesHaveChanged_, false) ? updateBuddyGrid() : setChoosedBuddyId(unit_);
    if (bag_ && !bag_->holdsUnknown) sendUntilAnswered(kSortWallet(int(bag_->get_Classify())));
}

void CMagicEquipLayer::btnMineField2Callback(engine::Object*) {
    toast("鬼灵精矿场未开放，请升级自宅以开放矿场");
}

void CMagicEquipLayer::btnDungeonCallback(engine::Object*) {
    btnCloseCallback(nullptr);
}

// ---- The hero and his buddies

// Whom he has chosen stays chosen, unless he is gone.
void CMagicEquipLayer::updateBuddyGrid() {
    int chosen = 0;
    companionEvents_.clear();
    companions_->clear();
    const auto hero = leadUnit();
    for (int i = 0; hero && i <= int(hero->buddies->hired.size()); ++i) {
        auto* icon = UIXMLMgr::createNodeFromCommonCtlName<BuddyIconCtl>("common_buddy_icon");
        if (!icon) continue;
        const auto unit = hero->buddies->get_EquipableUnit(unsigned(i));
        if (unit == chosen_.lock()) chosen = i;
        icon->setBindUnit(unit);
        companions_->addUnit(icon, i, false, false);
        companionEvents_.listen(icon->clickEvent, [this](int index, unsigned event) {
            if (event == engine::touch::kClick) OnBuddyClicked(index);
        });
    }
    companions_->placePages(true, true, 0);
    setChoosedBuddyId(chosen);
}

void CMagicEquipLayer::setChoosedBuddyId(int index) {
    unit_ = index;
    const auto unit = chosenUnit();
    chosen_ = unit;
    if (!unit) unit_ = -1;
    for (int i = 0; i < companions_->getUnitCounts(); ++i)
        static_cast<BuddyIconCtl*>(companions_->getUnit(i))->setChoose(i == unit_);
    wornEvents_.clear();
    if (QXWallet* worn = unit ? unit->get_Wallet(WalletClassify::Equipment) : nullptr) {
        wornEvents_.listen(worn->event, [this](QXWallet*, WalletEvent event, int slot) {
            const bool isOrdinary = slot >= EquipSlot_First && slot <= EquipSlot_LastOrdinary;
            if (event == WalletEvent::Slot && !isOrdinary) updateEquipmentGrid();
        });
    }
    updateEquipmentGrid();
}

void CMagicEquipLayer::OnBuddyClicked(int index) {
    const auto hero = leadUnit();
    if (!hero || index == unit_) return;
    hero->buddies->get_EquipableUnit(unsigned(index)) ? setChoosedBuddyId(index) : updateBuddyGrid();
}

void CMagicEquipLayer::OnBuddyChanged(BuddyEvent event) {
    if (event == BuddyEvent::Changed) return;
    buddiesHaveChanged_ = !isVisible();
    if (!buddiesHaveChanged_) updateBuddyGrid();
}

stl::shared_ptr<QXEquipableUnit> CMagicEquipLayer::chosenUnit() const {
    const auto hero = leadUnit();
    return hero && unit_ >= 0 ? hero->buddies->get_EquipableUnit(unsigned(unit_)) : nullptr;
}

GoodsPtr CMagicEquipLayer::chosenPiece() const {
    const auto unit = chosenUnit();
    return unit ? unit->get_Equipment(slot_) : nullptr;
}

// ---- What the chosen one wears

void CMagicEquipLayer::buildSlots() {
    slot_ = EquipSlot_FirstMagic;
    addEquipmentCells<EquipmentForgeLevCtl>(*slots_, kMagicSlots, events_,
                                            [this](int index, EquipmentForgeLevCtl::Click) {
                                                chooseSlot(unsigned(EquipSlot_FirstMagic + index));
                                            });
}

void CMagicEquipLayer::updateEquipmentGrid() {
    const auto unit = chosenUnit();
    for (int i = 0; i < slots_->getUnitCount(); ++i) {
        auto* cell = static_cast<EquipmentForgeLevCtl*>(slots_->getUnit(i));
        const unsigned slot = unsigned(EquipSlot_FirstMagic + cell->getTag());
        cell->setData(unit ? unit->get_Equipment(slot) : nullptr, getParent(), ItemIcon_MagicWorn);
        cell->setChoose(slot == slot_);
    }
    updatePage();
    updateAttShow();
}

void CMagicEquipLayer::chooseSlot(unsigned slot) {
    slot_ = slot;
    updateEquipmentGrid();
}

void CMagicEquipLayer::updateAttShow() {
    const auto unit = chosenUnit();
    for (int i = 0; i < kMagicSlots; ++i) {
        const GoodsPtr piece = unit ? unit->get_Equipment(unsigned(EquipSlot_FirstMagic + i)) : nullptr;
        if (auto* total = find<BDValueCtl>(MagicTag::kTotals + i))
            total->setData(piece ? piece->getValue().x : 0, true);
    }
}

// ---- The bag

void CMagicEquipLayer::initBag() {
    if (!bag_) return;
    events_.listen(bag_->event, [this](QXWallet*, WalletEvent event, int slot) {
        if (event != WalletEvent::Slot) return;
        updateGoods(slot);
        updatePage();
    });
    const int cells = int(bag_->get_NumSlot());
    for (int i = 0; i < cells; ++i) {
        auto* icon = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon");
        if (!icon) continue;
        icon->setIconClassify(ItemIcon_MagicInBag);
        icon->setDescLayerParent(getParent());
        bagCells_->addUnit(icon, i, false, false);
    }
    if (cells) bagCells_->placePages(true, true, 0);
    updateGoods(QXWallet::kAllSlots);
}

void CMagicEquipLayer::updateGoods(int slot) {
    const int first = std::max(slot, 0), last = slot < 0 ? bagCells_->getUnitCounts() - 1 : slot;
    for (int i = first; i <= last; ++i) {
        if (auto* icon = dynamic_cast<ItemIconCtl*>(bagCells_->getUnit(i)))
            icon->setItem((*bag_)[unsigned(i)]);
    }
}

void CMagicEquipLayer::itemCallback_Equip(engine::Object* icon) {
    const auto unit = chosenUnit();
    const GoodsPtr goods = goodsOf(icon);
    if (unit && goods && unit->Wallet_TestEquipGoods(goods))
        unit->sendWalletRequest(WalletOperation::Equip, WalletClassify::MagicEquipment, goods->slot);
}

void CMagicEquipLayer::itemCallback_Unequip(engine::Object* icon) {
    const auto unit = chosenUnit();
    const GoodsPtr goods = goodsOf(icon);
    if (unit && goods)
        unit->sendWalletRequest(WalletOperation::Equip, WalletClassify::Equipment, goods->slot);
}

void CMagicEquipLayer::itemCallback_StarUp(engine::Object* icon) {
    showPageOf(icon, 0);
}

void CMagicEquipLayer::itemCallback_LevUp(engine::Object* icon) {
    showPageOf(icon, 1);
}

void CMagicEquipLayer::showPageOf(engine::Object* icon, int tab) {
    const GoodsPtr goods = goodsOf(icon);
    if (!goods) return;
    chooseSlot(unsigned(goods->record->slot));
    if (tabs_->getChoosedIndex() != tab) tabs_->activateBtn(tab, true);
}

}  // namespace Tarnhold
