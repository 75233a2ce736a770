// Presents for a famous person; the layout is ui_config_advancedfamous_layer.xml.
#include "Classes/UI/Dialog/famous/famous_advanced_relation_layer.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/famous/famous_info_layer.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/famous/gold_question.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kHeadTag = 1101,
    kSkillTag = 1108,
    kSlotTags = 1110,
    kLikesTag = 1115,
    kSlidingTag,
    kRestingPlaceTag,
};
enum SlotTag { kIconTag = 2, kCountTag = 3, kPriceTag = 5, kGainTag = 7, kGiveTag = 10 };

constexpr engine::Point kWayIn{-1000, 0};
constexpr unsigned kGiveStep = 402, kFirstPresentStep = 51;  // of the guide

}  // namespace

const CallbackTable<CFamousAdvancedRelationLayer> CFamousAdvancedRelationLayer::callbacks = {
    {"btnGiveGold", &CFamousAdvancedRelationLayer::btnGiveGold},
};

bool CFamousAdvancedRelationLayer::initAfterCreate() {
    findOrMake(panel_, kSlidingTag);
    const engine::Node* place = find(kRestingPlaceTag);
    restingPlace_ = (place ? place : panel_)->getPosition();
    for (int slot = 0; slot < kSlots; ++slot) {
        auto* give = findControl<CMenuTTFLabel>(slotNode(slot), kGiveTag);
        if (give) onClick(*give, {this, &CFamousAdvancedRelationLayer::OnBtnCallBack});
        mark(give, kCostly);
    }
    return true;
}

void CFamousAdvancedRelationLayer::setVisible(bool visible) {
    if (!visible) return slide(false);
    slot_ = 0;
    showPresents();
    slide(true);
    CommonFullScreenFuncLayer::setVisible(true);
}

void CFamousAdvancedRelationLayer::slide(bool in) {
    const engine::Point away = restingPlace_ + kWayIn;
    auto* way = engine::MoveTo::create(kSlideSeconds, in ? restingPlace_ : away);
    panel_->stopAllActions();
    if (in) panel_->setPosition(away);
    panel_->runAction(
        engine::Sequence::create(in ? engine::Ease::backOut(way) : engine::Ease::backIn(way),
                                 engine::Call::create(this, in ? &CFamousAdvancedRelationLayer::OutEnd
                                                               : &CFamousAdvancedRelationLayer::End)));
}

// A stranger takes no presents, and the guide points to the first one, which the hero may lack.
void CFamousAdvancedRelationLayer::OutEnd() {
    const auto famous = leadSubject<CFamousPersonSubject>();
    const auto* give = findControl<engine::MenuItem>(slotNode(0), kGiveTag);
    if (!famous || !record_ || !famous->IsExchange(record_->Guid) || !give || !give->isEnabled()) return;
    if (CLeadInfoLayer::ShowLead(kGiveStep, this, nullptr)) CLeadInfoLayer::SaveLeadInfo(kGiveStep);
}

void CFamousAdvancedRelationLayer::End() {
    CommonFullScreenFuncLayer::setVisible(false);
}

// ---- What is shown

const ItemCountGuid* CFamousAdvancedRelationLayer::presentAt(int slot) const {
    return record_ ? rowOrNothing(record_->presents, slot) : nullptr;
}

engine::Node* CFamousAdvancedRelationLayer::slotNode(int slot) const {
    return find(kSlotTags + slot);
}

void CFamousAdvancedRelationLayer::showPresents() {
    if (!record_) return;
    CFamousLayer::showHead(find(kHeadTag), *record_, true);
    setPartText(this, kLikesTag, record_->likes);
    const auto* skill = theAtt.table<SkillAttribute>().find(skill_);
    setPartText(this, kSkillTag, skill ? skill->description : XString(translate("暂无描述")));
    for (int slot = 0; slot < kSlots; ++slot) {
        auto* icon = findControl<ItemIconCtl>(slotNode(slot), kIconTag);
        if (!icon) continue;
        const ItemCountGuid* present = presentAt(slot);
        const auto* item = present ? theAtt.table<ItemAttribute>().find(present->item) : nullptr;
        icon->setItemAtt(item);
        if (present && !item) icon->setItemIcon(uiXml().IconPath[ValueIcon_Gold]);
    }
}

void CFamousAdvancedRelationLayer::renew() {
    for (int slot = 0; slot < kSlots; ++slot) {
        const engine::Node* node = slotNode(slot);
        const ItemCountGuid* present = presentAt(slot);
        showPart(node, kGainTag, present);
        showPart(node, kPriceTag, present && present->gold != 0);
        if (!present) continue;
        setAmount(node, kGainTag, int(present->relation));
        setAmount(node, kPriceTag, int(present->gold));
    }
    updateCounts();
}

// What he has none of can't be given; what costs only gold can.
void CFamousAdvancedRelationLayer::updateCounts() {
    const auto hero = leadHero();
    const QXWallet* bag = hero ? hero->get_Wallet(WalletClassify::Backpack) : nullptr;
    for (int slot = 0; bag && slot < kSlots; ++slot) {
        const engine::Node* node = slotNode(slot);
        const ItemCountGuid* present = presentAt(slot);
        const bool isGoods = present && present->item;
        const int count = isGoods ? bag->NumOfItem(present->item) : 0;
        setPartText(node, kCountTag, numberText(count));
        showPart(node, kCountTag, isGoods);
        auto* button = findControl<engine::MenuItem>(node, kGiveTag);
        if (!button) continue;
        resumeButton(*button);
        button->setEnabled(present && (!isGoods || count > 0));
    }
}

// ---- Giving

void CFamousAdvancedRelationLayer::OnBtnCallBack(engine::Object* button) {
    for (int slot = 0; slot < kSlots; ++slot) {
        if (findControl(slotNode(slot), kGiveTag) == button->asNode()) slot_ = slot;
    }
    btnGiveGold(nullptr);
}

void CFamousAdvancedRelationLayer::btnGiveGold(engine::Object*) {
    const auto famous = leadSubject<CFamousPersonSubject>();
    if (!famous || !record_) return;
    if (!famous->IsExchange(record_->Guid)) return toast("此名人尚未结识无法送礼");
    // Until the server has taken it, a second tap could find none left and cost gold.
    if (!famous->IsGold(record_->Guid, unsigned(slot_))) {
        auto* give = findControl<engine::MenuItem>(slotNode(slot_), kGiveTag);
        if (famous->GiveGoods(record_->Guid, unsigned(slot_)) && give) pauseButton(*give);
        return;
    }
    auto give = [person = record_->Guid, slot = unsigned(slot_)] {
        if (const auto friends = leadSubject<CFamousPersonSubject>()) friends->Give(person, slot);
    };
    const ItemCountGuid* present = presentAt(slot_);
    XString setting;
    setting.Format("Affirm/Cfamous/AddAdvancedoneRelation/flg%u", record_->ID);
    askToSpend(present ? present->gold : 0, translate("你没有物品，将使用元宝进行兑换，是否同意"),
               translate("兑换"), setting, give);
}

// ---- What it gains flies to the relation's bar

void CFamousAdvancedRelationLayer::SetEffect(engine::Point target) {
    const engine::Node* gain = findControl(slotNode(slot_), kGainTag);
    const ItemCountGuid* present = presentAt(slot_);
    auto* icon = gain && present
                     ? UIXMLMgr::createNodeFromCommonCtlName<IconValueCtl>("value_iconsmall", this)
                     : nullptr;
    if (!icon) return actionMainBtnActionEnd();
    const engine::Size size = gain->getContentSize();
    icon->initData(ValueIcon_Relation, 0);
    icon->setValue(int(present->relation));
    icon->setPosition(toNode(gain->toWorld({size.width / 2, size.height / 2})));
    reorder(icon, 20);
    icon->runAction(engine::Sequence::create(
        engine::MoveTo::create(1, toNode(target)),
        engine::Call::create(this, &CFamousAdvancedRelationLayer::actionMainBtnActionEnd),
        engine::Remove::create()));
    CLeadInfoLayer::Close(nullptr);
    CLeadInfoLayer::SaveLeadInfo(kFirstPresentStep);
}

void CFamousAdvancedRelationLayer::actionMainBtnActionEnd() {
    if (page_) page_->showRelationBar();
}

}  // namespace Tarnhold
