// The forge's page: what the next step makes of the chosen piece, its price, and the step itself.
#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/forge/forge_tags.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/map/shape_function.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr engine::Rgb kTooLittle = {255, 0, 0}, kEnough = {0, 0, 0};
constexpr int kEffectZ = 1000;
enum EffectPath { kSparksPath = 11, kFailurePath = 17, kSuccessPath = 18 };

struct NextLevel {
    const ItemAttribute* item = nullptr;
    const ItemForgeAttribute* row = nullptr;  // null when it can't get better
};

// A piece that has to be advanced first shows what it becomes by that.
NextLevel nextLevelOf(const QXGoods& piece) {
    const ItemAttribute &item = *piece.record, *successor = ItemRef(item.forge).record;
    const int forged = int(piece.get_ForgeLev()), level = int(item.level);
    if (!successor) return {};
    if (auto* row = theAtt.GetItemForgeData(item.slot, forged + 1, level)) return {&item, row};
    const ItemAdvanced* advance = theAtt.GetItemAdvancedData(item.slot, level + 1);
    const bool isDue = advance && advance->forgeLevelNeeded == forged;
    return {successor, isDue ? theAtt.GetItemForgeData(item.slot, forged, level + 1) : nullptr};
}

}  // namespace

void CEquipmentForgeLayer::updateEquipmentData() {
    const GoodsPtr piece = leadUnit() ? leadUnit()->get_Equipment(unsigned(slot_)) : nullptr;
    if (auto* icon = find<ItemIconCtl>(ForgeTag::kIcon)) {
        icon->setDescLayerParent(getParent());
        icon->setItem(piece);
        showWornKind(*icon, piece ? 0 : slot_);
    }
    showPart(this, ForgeTag::kEmptyHint, !piece);
    showPresent(piece.get());
    showNext(piece.get());
}

void CEquipmentForgeLayer::showPresent(const QXGoods* piece) {
    const int stat = piece ? piece->record->getValidValueIndex() : 0;
    sockets_ = piece ? piece->record->gemSockets : 0;
    setPartText(this, ForgeTag::kName, piece ? piece->record->Name : XString());
    for (const int tag : {ForgeTag::kLevel, ForgeTag::kLevelToo})
        setPartText(this, tag, piece ? numberText(piece->get_ForgeLev()) : XString());
    setPartText(this, ForgeTag::kStat, piece ? statTitle(stat) : XString(translate("装备属性")));
    setPartText(this, ForgeTag::kValue, stat ? statAmountText(piece->getValue()) : XString());
    if (!piece || piece->record->slot != 1 || !standsStill_ || getChooseIndex() != kForgeTab) return;
    if (piece->get_ForgeLev() == 0) CLeadInfoLayer::ShowLead(500, this, nullptr);
    if (piece->get_ForgeLev() == 1) CLeadInfoLayer::Close(nullptr);
}

void CEquipmentForgeLayer::showNext(const QXGoods* piece) {
    const auto [item, next] = piece ? nextLevelOf(*piece) : NextLevel();
    XString level, value, increase;
    if (next) level = numberText(piece->get_ForgeLev() + 1);
    if (const int stat = next ? piece->record->getValidValueIndex() : 0) {
        const int becomes = item->getValueByIndex(unsigned(stat)).x + next->statBonus;
        value = numberText(becomes);
        increase.Format("%s: + %d", BattleDataTitleWide(stat), becomes - piece->getValue().x);
    }
    setPartText(this, ForgeTag::kNextLevel, piece && !next ? XString(translate("已满级")) : level);
    setPartText(this, ForgeTag::kNextValue, value);
    setPartText(this, ForgeTag::kIncrease, increase);
    setPartText(this, ForgeTag::kLevelNeeded, next ? level : "1");
    const bool grownUp = !next || leadUnit()->get_Level() > int(piece->get_ForgeLev());
    tintPart(this, ForgeTag::kLevelNeeded, grownUp ? kEnough : kTooLittle);

    // The step is paid by the level that the piece has, not by the one that it gets.
    const ItemForgeAttribute* step =
        next ? theAtt.GetItemForgeData(piece->record->slot, int(piece->get_ForgeLev()),
                                       int(piece->record->level))
             : nullptr;
    showPrices(step ? step : next);
}

void CEquipmentForgeLayer::showPrices(const ItemForgeAttribute* step) {
    const auto* withGold = find<CheckBoxButton>(ForgeTag::kWithGold);
    const bool isSure = withGold && withGold->getChecked();
    const auto* gold = step && isSure ? rowOrLast(forgeTables().forgeGoldPrices, step->forgeLevel) : nullptr;
    // The other tabs have prices of their own.
    showShortage(step && getChooseIndex() == kForgeTab ? step->copper : 0, 0);
    if (auto* price = find<IconValueCtl>(ForgeTag::kCopperPrice))
        price->showPrice(*leadUnit(), Money_Copper, step ? step->copper : 0);
    if (auto* price = find<IconValueCtl>(ForgeTag::kGoldPrice))
        price->showPrice(*leadUnit(), Money_Gold, gold ? gold->gold : 0);
    setPartText(this, ForgeTag::kSuccessRate,
                step ? translateFormat("成功率:%d%%", isSure ? 100 : step->successPercent) : XString());
}

// ---- Forging

void CEquipmentForgeLayer::btnForgeCallback(engine::Object*) {
    forge(&QXEquipableUnit::Wallet_ForgeGoods);
}

void CEquipmentForgeLayer::btnForgeFiveCallback(engine::Object*) {
    forge(&QXEquipableUnit::Wallet_ForgeGoodsFiveTimes);
}

void CEquipmentForgeLayer::btnOpen(engine::Object*) {
    updateEquipmentData();
}

void CEquipmentForgeLayer::forge(bool (QXEquipableUnit::*request)(unsigned, unsigned)) {
    const auto hero = leadUnit();
    const auto* withGold = find<CheckBoxButton>(ForgeTag::kWithGold);
    const bool isSure = withGold && withGold->getChecked();
    const GoodsPtr piece = hero ? hero->get_Equipment(unsigned(slot_)) : nullptr;
    // The hero refuses the last of its kind without a word.
    if (piece && !nextLevelOf(*piece).row) return toast("强化等级已达到最大");
    if (!hero || !(hero.get()->*request)(unsigned(slot_), isSure ? Money_Gold : Money_Copper)) return;
    forged_ = slot_;
    if (engine::Node* anvil = find(ForgeTag::kSparks))
        ShapeFunction::AddDelayRemoveShape(anvil, uiXml().ImgPath[kSparksPath], {}, kEffectZ, 1, false);
    playConfiguredSound("Sound/Forge");
}

// A success is as large as the icon. On a slow line he may have turned to another piece by now.
void CEquipmentForgeLayer::PlayAnimate(int result) {
    engine::Node* icon = forged_ == slot_
                             ? find(ForgeTag::kIcon)
                             : findControl(grid_->getUnit(forged_ - 1), EquipmentForgeLevCtl::kIconTag);
    if (!icon || !isVisible()) return;
    const bool failed = result != 0;
    const float width = icon->getContentSize().width;
    const engine::Node* drawn = find(ForgeTag::kResultSize);
    const float drawnWidth = drawn ? drawn->getContentSize().width : 0;
    ShapeFunction::AddDelayRemoveShape(icon, uiXml().ImgPath[failed ? kFailurePath : kSuccessPath],
                                       {width / 2, width / 2}, kEffectZ,
                                       failed || drawnWidth <= 0 ? 1 : width / drawnWidth, false);
}

}  // namespace Tarnhold
