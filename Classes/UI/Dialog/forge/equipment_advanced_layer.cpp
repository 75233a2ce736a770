// The advancing page.
#include "Classes/UI/Dialog/forge/equipment_advanced_layer.h"

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/forge/advance_tags.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/map/shape_function.h"
#include "Classes/unit/goods/forge_due.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr engine::Rgb kTooLittle = {255, 20, 20}, kEnough = {0, 255, 0};

XString gradeName(unsigned grade) {
    constexpr const char* kNames[] = {"普通", "优良", "优良", "精致", "精致", "传说",
                                      "传说", "传说", "神工", "神工", "神工"};
    return grade < std::size(kNames) ? XString(translate(kNames[grade])) : XString();
}

GoodsPtr wornIn(int slot) {
    return leadUnit() && slot > 0 ? leadUnit()->get_Equipment(unsigned(slot)) : nullptr;
}

const ItemAdvanced* nextStep(const QXGoods* piece) {
    return piece ? theAtt.GetItemAdvancedData(piece->record->slot, int(piece->record->level + 1)) : nullptr;
}

// It keeps the forge level that the step asks for.
GoodsPtr successorOf(const QXGoods& piece, const ItemAdvanced& step) {
    const GoodsPtr next = QXGoods::make(piece.record->forge);
    if (next) next->set_ForgeLev(unsigned(step.forgeLevelNeeded));
    return next;
}

XString valueText(const QXGoods* piece) {
    if (!piece) return {};
    return piece->record->getValidValueIndex() ? statAmountText(piece->getValue()) : XString(translate("无"));
}

}  // namespace

const CallbackTable<CEquipmentAdvancedLayer> CEquipmentAdvancedLayer::callbacks = {
    {"btnAdvancedCallback", &CEquipmentAdvancedLayer::btnAdvancedCallback},
};

bool CEquipmentAdvancedLayer::initAfterCreate() {
    engine::Node* title = nullptr;
    if (!need(title, AdvanceTag::kStat)) return false;
    grid_ = find<CommonGrid>(AdvanceTag::kGrid);
    if (grid_) {
        const auto choose = [this](int index, EquipmentForgeLevCtl::Click) {
            forge_->setChooseEquip(index + 1);
        };
        addEquipmentCells<EquipmentAdvancedLevCtl>(*grid_, EquipSlot_LastOrdinary, events_, choose);
    }
    return true;
}

void CEquipmentAdvancedLayer::setChoosedEquipId(int slot) {
    slot_ = slot;
    updateEquipmentData();
}

// ---- What the step takes and brings

void CEquipmentAdvancedLayer::updateEquipmentData() {
    const GoodsPtr piece = wornIn(slot_);
    const ItemAdvanced* step = nextStep(piece.get());
    const GoodsPtr next = step ? successorOf(*piece, *step) : nullptr;
    if (!next) step = nullptr;
    updateCells();
    showIcon(AdvanceTag::kIcon, piece);
    showIcon(AdvanceTag::kNextIcon, next);
    showPiece(piece.get());
    showNext(next.get());
    showNeededLevel(piece.get(), step);
    showMaterial(step);
    showPrices(step);
    enablePart(this, AdvanceTag::kButton, step);
}

void CEquipmentAdvancedLayer::updateCells() {
    for (int i = 0; grid_ && i < grid_->getUnitCount(); ++i) {
        auto* cell = static_cast<EquipmentAdvancedLevCtl*>(grid_->getUnit(i));
        const int slot = cell->getTag() + 1;
        cell->setData(wornIn(slot), forge_->getParent(), ItemIcon_Display);
        cell->setChoose(slot == slot_);
    }
}

void CEquipmentAdvancedLayer::showPiece(const QXGoods* piece) {
    const int stat = piece ? piece->record->getValidValueIndex() : 0;
    showPart(this, AdvanceTag::kEmptyHint, !piece);
    setPartText(this, AdvanceTag::kName, piece ? piece->record->Name : XString());
    setPartText(this, AdvanceTag::kGrade, piece ? gradeName(piece->record->level) : XString());
    setPartText(this, AdvanceTag::kStat, piece ? statTitle(stat) : XString(translate("装备属性")) + ":");
    setPartText(this, AdvanceTag::kValue, valueText(piece));
    for (const int tag : {AdvanceTag::kForgeLevel, AdvanceTag::kForgeLevelToo})
        setPartText(this, tag, piece ? numberText(piece->get_ForgeLev()) : XString());
}

void CEquipmentAdvancedLayer::showNext(const QXGoods* next) {
    setPartText(this, AdvanceTag::kNextName, next ? next->record->Name : XString());
    setPartText(this, AdvanceTag::kNextGrade, next ? gradeName(next->record->level) : XString());
    setPartText(this, AdvanceTag::kNextValue, valueText(next));
}

// No piece is forged beyond the level of its hero.
void CEquipmentAdvancedLayer::showNeededLevel(const QXGoods* piece, const ItemAdvanced* step) {
    XString figure, forged, grown, later;
    if (step) {
        const ItemAdvanced* next = theAtt.GetItemAdvancedData(step->slot, step->itemLevel + 1);
        figure = numberText(step->forgeLevelNeeded);
        forged = translateFormat("强化:  %d级", step->forgeLevelNeeded);
        grown = translateFormat("角色等级:%d级", step->forgeLevelNeeded);
        if (next) later = numberText(next->forgeLevelNeeded);
    } else if (piece) {
        figure = translate("已满阶");
    } else {
        forged = translateFormat("角色等级:%d级", 1);
    }
    for (const int tag : {AdvanceTag::kForgeLevelNeeded, AdvanceTag::kForgeLevelNeededToo,
                          AdvanceTag::kForgeLevelNeededAgain})
        setPartText(this, tag, figure);
    setPartText(this, AdvanceTag::kForgeLevelInWords, forged);
    setPartText(this, AdvanceTag::kHeroLevelInWords, grown);
    setPartText(this, AdvanceTag::kForgeLevelNeededLater, later);
}

void CEquipmentAdvancedLayer::showIcon(int tag, const GoodsPtr& goods) {
    auto* icon = find<ItemIconCtl>(tag);
    if (!icon) return;
    icon->setDescLayerParent(forge_->getParent());
    icon->setItem(goods);
    showWornKind(*icon, goods ? 0 : slot_);
}

void CEquipmentAdvancedLayer::showMaterial(const ItemAdvanced* step) {
    const ItemAttribute* material = step ? ItemRef(step->material).record : nullptr;
    if (auto* icon = find<ItemIconCtl>(AdvanceTag::kMaterial)) {
        icon->setDescLayerParent(forge_->getParent());
        icon->setItemAtt(material);
    }
    setPartText(this, AdvanceTag::kMaterialName, material ? material->Name + ":" : XString());
    XString count;
    if (material && step->needsMaterial) {
        const int held = leadUnit()->get_Wallet(WalletClassify::Backpack)->NumOfItem(material);
        count.Format("%d/%d", held, step->materialCount);
        tintPart(this, AdvanceTag::kMaterialCount, held < step->materialCount ? kTooLittle : kEnough);
    }
    setPartText(this, AdvanceTag::kMaterialCount, count);
}

void CEquipmentAdvancedLayer::showPrices(const ItemAdvanced* step) {
    const int copper = step ? step->copper : 0, gold = step ? step->gold : 0;
    if (auto* price = find<IconValueCtl>(AdvanceTag::kCopperPrice))
        price->showPrice(*leadUnit(), Money_Copper, copper);
    if (auto* price = find<IconValueCtl>(AdvanceTag::kGoldPrice))
        price->showPrice(*leadUnit(), Money_Gold, gold);
    forge_->showShortage(copper, gold);
}

// ---- Taking it

void CEquipmentAdvancedLayer::btnAdvancedCallback(engine::Object*) {
    constexpr int kEffectZ = 1000, kSuccessPath = 18;
    CLeadInfoLayer::Close(nullptr);
    const auto hero = leadUnit();
    if (!hero) return;
    if (!hero->Wallet_EquipAdvanced(unsigned(slot_))) {
        if (hero->get_AdvanceRefusal() == QXEquipableUnit::kMaterialsMissing) askForMaterial();
        return;
    }
    if (auto* icon = find<ItemIconCtl>(AdvanceTag::kNextIcon)) {
        const float middle = icon->getContentSize().width / 2;
        ShapeFunction::AddDelayRemoveShape(icon, uiXml().ImgPath[kSuccessPath], {middle, middle}, kEffectZ, 1,
                                           false);
    }
}

void CEquipmentAdvancedLayer::askForMaterial() const {
    const GoodsPtr piece = wornIn(slot_);
    const ItemAdvanced* step = nextStep(piece.get());
    const MainGameScene* town = gameApp().mainScene.get();
    if (step && town && town->m_pMainFuncLayer)
        town->m_pMainFuncLayer->showMaterialLayer(ItemRef(step->material).record);
}

void CEquipmentAdvancedLayer::showGuide() {
    constexpr unsigned kToTab = 520, kToButton = 521;
    int slot = EquipSlot_First;
    while (slot <= EquipSlot_LastOrdinary && !shouldAdvance(*leadUnit(), unsigned(slot)))
        ++slot;
    if (slot > EquipSlot_LastOrdinary || !CLeadInfoLayer::ShowLead(kToButton, this, nullptr)) return;
    forge_->setChooseEquip(slot);
    CLeadInfoLayer::SaveLeadInfo(kToTab);
    CLeadInfoLayer::SaveLeadInfo(kToButton);
}

}  // namespace Tarnhold
