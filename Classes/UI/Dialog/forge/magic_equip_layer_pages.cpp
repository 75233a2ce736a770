// The pages of the magic equipment: what a star or a stage more makes of the chosen piece, and what it costs.
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/MagicEquipLevCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/forge/magic_equip_layer.h"
#include "Classes/UI/Dialog/forge/magic_equip_tags.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/question.h"
#include "Classes/unit/goods/magic_steps.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tab { kStarTab, kStageTab };
constexpr engine::Rgb kTooLittle = {255, 20, 20};
constexpr int kHudButton = 5203;  // shows that the function is open

XString statText(const QXGoods& piece) {
    const int stat = piece.record->getValidValueIndex();
    if (!stat) return translate("无");
    return XString(BattleDataTitle(stat, true)) + " " + statAmountText(piece.getValue());
}

GoodsPtr madeOf(const ItemAttribute* item, unsigned level) {
    const GoodsPtr goods = QXGoods::make(item);
    if (goods) goods->set_ForgeLev(level);
    return goods;
}

}  // namespace

struct CMagicEquipLayer::PageTags {
    int icon, nextIcon, stat, nextStat, level, nextLevel;
    const char* complete;
};

struct CMagicEquipLayer::GoldStep {
    bool stage;
    const char *question, *button, *name, *setting;
};

// ---- Showing a page

void CMagicEquipLayer::btnTabStarUpCallback(engine::Object*) {
    showPage(kStarTab);
}

void CMagicEquipLayer::btnTabLevUpCallback(engine::Object*) {
    showPage(kStageTab);
}

void CMagicEquipLayer::showPage(int tab) {
    starPage_->setVisible(tab == kStarTab);
    stagePage_->setVisible(tab == kStageTab);
    showPart(this, MagicTag::kWayToMine, false);
    showPart(this, MagicTag::kWayToPieces, tab == kStarTab && isMainBtnValid(kHudButton));
    updatePage();
}

void CMagicEquipLayer::updatePage() {
    tabs_->getChoosedIndex() == kStageTab ? updateLevUpData() : updateStarUpData();
    showPart(this, MagicTag::kNothingWorn, !chosenPiece());
}

// Without a next one the piece has gone as far as it can.
void CMagicEquipLayer::showStep(const engine::Node* page, const PageTags& tags, const GoodsPtr& piece,
                                const GoodsPtr& next) {
    const auto showPiece = [&](int icon, int level, const GoodsPtr& goods) {
        if (auto* control = findControl<ItemIconCtl>(page, icon)) {
            control->setDescLayerParent(getParent());
            control->setItem(goods);
        }
        auto* stars = findControl<MagicEquipLevCtl>(page, level);
        if (!stars) return;
        stars->setVisible(bool(goods));
        if (goods) stars->setData(goods->get_ForgeLev());
    };
    showPiece(tags.icon, tags.level, piece);
    showPiece(tags.nextIcon, tags.nextLevel, next);
    setPartText(page, tags.stat, piece ? statText(*piece) : XString());
    setPartText(page, tags.nextStat,
                next    ? statText(*next)
                : piece ? XString(translate(tags.complete))
                        : XString());
}

void CMagicEquipLayer::updateStarUpData() {
    constexpr PageTags kTags = {18011, 18013, 18014, 18015, 18016, 18017, "已满星"};
    const GoodsPtr piece = chosenPiece();
    const MagicStep step = piece ? MagicStep::nextStar(*piece->record, piece->get_ForgeLev()) : MagicStep();
    showStep(starPage_, kTags, piece, step.row ? madeOf(piece->record, step.leadsTo) : nullptr);

    const GoodsList spares = step.row && bag_ ? sparesFor(*piece, *bag_) : GoodsList();
    if (auto* icon = findControl<ItemIconCtl>(starPage_, MagicTag::kSpare)) {
        icon->setDescLayerParent(getParent());
        icon->setItem(spares.empty() ? nullptr : spares.front());
    }
    const XString count = !piece     ? XString()
                          : step.row ? translateFormat("辅料个数：%d", int(spares.size()))
                                     : XString(translate("材料个数：0/1"));
    setPartText(starPage_, MagicTag::kSpareCount, count);
    enablePart(starPage_, MagicTag::kStarButton, !spares.empty());
    enablePart(this, MagicTag::kStarForGoldButton, step.row);
    showPart(this, MagicTag::kStarForGoldButton, mayPayWithGold(false));
    showNextPrice(this, MagicTag::kStarGoldPrice, step.row && mayPayWithGold(false) ? step.row->starGold : 0);
}

void CMagicEquipLayer::updateLevUpData() {
    constexpr PageTags kTags = {18051, 18054, 18052, 18055, 18053, 18056, "已满阶"};
    const GoodsPtr piece = chosenPiece();
    const MagicStep step = piece ? MagicStep::nextStage(*piece->record, piece->get_ForgeLev()) : MagicStep();
    const GoodsPtr next = step.row ? madeOf(ItemRef(piece->record->forge).record, step.leadsTo) : nullptr;
    showStep(stagePage_, kTags, piece, next);

    const bool hasStars = next && MagicStep::hasStarsForStage(piece->get_ForgeLev());
    const int price = next ? step.row->stageCrystals : 0;
    const bool canPay = leadHero() && leadHero()->canPay(Money_MagicForge, price);
    if (auto* cost = findControl<IconValueCtl>(stagePage_, MagicTag::kCrystalPrice)) {
        cost->setVisible(bool(piece));
        cost->setValue(price);
        cost->ReSetColor();
        if (!canPay) cost->setStringColor(kTooLittle);
    }
    showPart(stagePage_, MagicTag::kStarsMissing, next && !hasStars);
    enablePart(stagePage_, MagicTag::kStageButton, hasStars && canPay);
    enablePart(stagePage_, MagicTag::kStageForGoldButton, hasStars);
    showPart(stagePage_, MagicTag::kStageForGoldButton, mayPayWithGold(true));
    showNextPrice(this, MagicTag::kStageGoldPrice, next && mayPayWithGold(true) ? step.row->stageGold : 0);
}

bool CMagicEquipLayer::mayPayWithGold(bool stage) const {
    const auto hero = leadHero();
    const VipCapability* vip = hero ? hero->vip() : nullptr;
    return vip && (stage ? vip->magicStagesForGold : vip->magicStarsForGold);
}

// ---- Taking the step

void CMagicEquipLayer::btnUpStarBySrcCallback(engine::Object*) {
    raise(false, false);
}

void CMagicEquipLayer::btnUpLevByGhostPoinCallback(engine::Object*) {
    raise(true, false);
}

void CMagicEquipLayer::btnUpStarByGoldCallback(engine::Object*) {
    static constexpr GoldStep kStar = {.stage = false,
                                       .question = "鬼器升星需要花费",
                                       .button = "升 星",
                                       .name = "鬼器升星",
                                       .setting = "Affirm/MagicEquipUpStar/Value"};
    raiseForGold(kStar);
}

void CMagicEquipLayer::btnUpLevByGoldCallback(engine::Object*) {
    static constexpr GoldStep kStage = {.stage = true,
                                        .question = "鬼器升阶需要花费",
                                        .button = "升 阶",
                                        .name = "鬼器升阶",
                                        .setting = "Affirm/MagicEquipUpLev/Value"};
    raiseForGold(kStage);
}

void CMagicEquipLayer::raise(bool stage, bool useGold) {
    if (const auto unit = chosenUnit()) unit->Wallet_ForgeMagicEquip(slot_, stage, useGold);
}

// He is asked until he says not to be.
void CMagicEquipLayer::raiseForGold(const GoldStep& kind) {
    const auto unit = chosenUnit();
    if (!unit || !unit->Wallet_TestForgeMagicEquip(slot_, kind.stage, true, false)) return;
    const GoodsPtr piece = chosenPiece();
    const auto nextStep = kind.stage ? &MagicStep::nextStage : &MagicStep::nextStar;
    const auto* row = nextStep(*piece->record, piece->get_ForgeLev()).row;
    const int price = kind.stage ? row->stageGold : row->starGold;
    askForGoldWith(
        translate(kind.question), unsigned(price), kind.setting,
        [unit, slot = slot_, stage = kind.stage] { unit->Wallet_ForgeMagicEquip(slot, stage, true); },
        kind.button, kind.name);
}

}  // namespace Tarnhold
