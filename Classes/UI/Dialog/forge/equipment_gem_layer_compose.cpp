// Composing: two gems of a kind become one of the next level.
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/forge/equipment_gem_layer.h"
#include "Classes/UI/Dialog/forge/gem_tags.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/question.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/map/shape_function.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/unit/goods/gem_prices.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/actions.h"
#include "engine/progress_timer.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kPlaceholderTag = 12;
constexpr int kGemsForOne = 2;
constexpr float kComposeSeconds = 1;
constexpr engine::Rgb kEnough = {0, 255, 0}, kTooFew = {244, 233, 210};
constexpr unsigned kDonePath = 18;

void showGemOrPlaceholder(ItemIconCtl& icon, const ItemAttribute* gem) {
    icon.setItemAtt(gem);
    showPart(&icon, kPlaceholderTag, !gem);
}

const ItemAttribute* gemOf(engine::Object* icon) {
    return static_cast<ItemIconCtl*>(icon)->getItemAtt();
}

void logComposition() {
    constexpr unsigned kCompose = 3;
    gameApp().WriteOperateLog(Log_Equipment, kCompose, 0);
}

// False when the player has been told why not.
bool requestComposition(const ItemAttribute& gem, int count) {
    const auto hero = leadUnit();
    if (!hero || !hero->Wallet_ComposeGems(gem.ID, unsigned(count))) return false;
    logComposition();
    playConfiguredSound("Sound/GemCom");
    return true;
}

}  // namespace

void CEquipmentGemLayer::askToCompose(const ItemAttribute& gem, int count, const char* setting,
                                      const Tovic::Delegate<void()>& compose) {
    const BaoShiComposeUse* price = compositionPrice(gem);
    const int gold = price ? price->gold * count : 0;
    if (gold < 1) return compose();
    askForGoldWith(translateFormat("此次合成需要%d个元宝，你确定要合成吗？", gold), unsigned(gold), setting,
                   compose, "合成");
}

bool CEquipmentGemLayer::needGem() const {
    return gem_ || refuse("请放入要合成的宝石");
}

void CEquipmentGemLayer::updateComposeData() {
    const int held = gem_ ? gems_->NumOfItem(gem_) : 0;
    showGemOrPlaceholder(*source_, gem_);
    showGemOrPlaceholder(*result_, gem_ ? ItemRef(gem_->forge).record : nullptr);
    XString stock;
    stock.Format("%d/%d", held, kGemsForOne);
    setPartText(this, GemTag::kStock, stock);
    tintPart(this, GemTag::kStock, held >= kGemsForOne ? kEnough : kTooFew);
    progress_->setPercentage(0);
    UpdateBaoShiNum(count_);
}

void CEquipmentGemLayer::UpdateBaoShiNum(int count) {
    count_ = count;
    const BaoShiComposeUse* price = gem_ ? compositionPrice(*gem_) : nullptr;
    setPartText(this, GemTag::kCount, numberText(count));
    enablePart(this, GemTag::kComposeButton, gem_ && count > 0);
    if (auto* copper = find<IconValueCtl>(GemTag::kCopperPrice))
        copper->setValue(price ? price->copper * count : 0);
    if (auto* gold = find<IconValueCtl>(GemTag::kGoldPrice)) gold->setValue(price ? price->gold * count : 0);
}

// ---- Which gem, and how many

// After a composition the count is 0, with which the next gem could not be composed.
void CEquipmentGemLayer::itemCallback_Compose(engine::Object* icon) {
    const ItemAttribute* gem = gemOf(icon);
    const auto hero = leadUnit();
    if (!gem || !hero || !openTab(CEquipmentForgeLayer::kComposeTab)) return;
    if (!hero->Wallet_TestComposeGems(gem->ID, 1)) return;
    gem_ = gem;
    count_ = std::max(count_, 1);
    updateComposeData();
    logComposition();
}

void CEquipmentGemLayer::BtnAdd(engine::Object*) {
    if (!needGem()) return;
    if (count_ >= int(leadUnit()->getComposeMaxNum(gem_->ID))) return toast("宝石合成数已经是最大值");
    UpdateBaoShiNum(count_ + 1);
}

void CEquipmentGemLayer::BtnSubTract(engine::Object*) {
    if (!needGem()) return;
    if (count_ < 2) toast("已经最小值");
    UpdateBaoShiNum(std::max(count_ - 1, 1));
}

void CEquipmentGemLayer::BtnMax(engine::Object*) {
    if (needGem()) UpdateBaoShiNum(int(leadUnit()->getComposeMaxNum(gem_->ID)));
}

// ---- Composing

void CEquipmentGemLayer::btnComposeCallback(engine::Object*) {
    if (!gem_ || count_ < 1 || !leadUnit()->Wallet_TestComposeGems(gem_->ID, unsigned(count_))) return;
    askToCompose(*gem_, count_, "Affirm/Compose/Value",
                 [page = engine::Held(this), gem = gem_, count = count_] {
                     if (requestComposition(*gem, count)) page->playComposing();
                 });
}

// From a gem's description, on either page.
void CEquipmentGemLayer::itemcallback_Gem_AllCompose(engine::Object* icon) {
    const ItemAttribute* gem = gemOf(icon);
    const auto hero = leadUnit();
    if (!gem || !hero) return;
    const int count = int(hero->getComposeMaxNum(gem->ID));
    if (count < 1) return toast("没有足够的宝石进行合成,或金钱元宝不足，无法进行合成");
    // A full bag takes not even one; he should hear that before he agrees to pay.
    if (!hero->Wallet_TestComposeGems(gem->ID, 1)) return;
    gem_ = gem;
    count_ = count;
    updateComposeData();
    askToCompose(*gem, count, "Affirm/AllCompose/Value", [gem, count] { requestComposition(*gem, count); });
}

// A spark runs from the gem to what becomes of it.
void CEquipmentGemLayer::playComposing() {
    using namespace engine;
    isComposing_ = true;
    count_ = 0;
    progress_->stopAllActions();
    progress_->runAction(Sequence::create(ProgressFromTo::create(kComposeSeconds, 0, 100),
                                          Call::create(this, &CEquipmentGemLayer::ActionEnd)));
    Node *spark = find(GemTag::kSpark), *start = find(GemTag::kSparkStart);
    if (!spark || !start) return;
    spark->stopAllActions();
    spark->setPosition(start->getPosition());
    spark->runAction(Sequence::create(Show::create(),
                                      MoveBy::create(kComposeSeconds, {progress_->getContentSize().width, 0}),
                                      Hide::create()));
}

void CEquipmentGemLayer::ActionEnd() {
    const float width = result_->getContentSize().width;
    const engine::Node* drawn = find(GemTag::kEffectSize);
    const float drawnWidth = drawn ? drawn->getContentSize().width : 0;
    ShapeFunction::AddDelayRemoveShapeEx(result_, uiXml().ImgPath[kDonePath], {width / 2, width / 2}, 1000,
                                         drawnWidth > 0 ? width / drawnWidth : 1, false,
                                         engine::Call::create(this, &CEquipmentGemLayer::EffectCallBack));
    playConfiguredSound("Sound/Suc");
}

void CEquipmentGemLayer::EffectCallBack() {
    isComposing_ = false;
    updateComposeData();
}

}  // namespace Tarnhold
