#include "Classes/UI/Controller/game/IconValueCtl.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/descriptions/IconValueCtrlDesc.h"
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/descriptions/desc_popup.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/item_attribute.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "foundation/log.h"

namespace Tarnhold {

bool IconValueCtl::onAfterChildPrepared() {
    label_ = find<CTTFLabel>(kLabelTag);
    if (label_) {
        textColour_ = layoutColour_ = label_->getColor();
    } else {
        logLine("IconValueCtl cannot find m_pLabel");
    }
    return true;
}

// ---- what it shows

bool IconValueCtl::initData(ValueIconShow kind, int value) {
    showAmount(value, MoneyConvert(value));
    if (kind > ValueIcon_Last) {
        showPart(this, kKindIconTag, false);
    } else if (const XString& icon = uiXml().IconPath[kind]; !icon.IsEmpty()) {
        showPartPicture(this, kKindIconTag, icon);
    } else {
        logLine("IconValueCtl::initData cannot find strIconPath, valueClassify=[%d]", int(kind));
    }
    showPart(this, kItemIconTag, false);
    kind_ = kind;
    item_ = nullptr;
    descParent_ = nullptr;
    return true;
}

bool IconValueCtl::initData(const ItemAttribute* item, int count, engine::Node* descParent) {
    showAmount(count, numberText(count));
    if (item) showPartPicture(this, kItemIconTag, pathOrDefault(item->icon, DefaultPicture::Item));
    showPart(this, kKindIconTag, false);
    item_ = item;
    descParent_ = descParent;
    return true;
}

void IconValueCtl::showAmount(int value, const XString& text) {
    value_ = value;
    if (value == 0 || !label_) return;
    label_->setString(text);
    label_->setVisible(true);
}

void IconValueCtl::setValue(int value) {
    value_ = value;
    setString(numberText(value));
}

CTTFLabel* IconValueCtl::labelOrComplain() const {
    if (!label_) logLine("IconValueCtl::setString failed: should call initData() first");
    return label_;
}

XString IconValueCtl::getString() const {
    return label_ ? label_->getString() : XString();
}

void IconValueCtl::setString(const XString& text) {
    if (labelOrComplain()) label_->setString(text);
}

void IconValueCtl::setStringPic(const XString& text, bool showIcon) {
    showPart(this, kKindIconTag, showIcon);
    setString(text);
}

void IconValueCtl::showPurse(int value, int change) {
    setString(MoneyConvert(value));
    if (change < 0) blink();
}

void IconValueCtl::setPayable(bool payable) {
    constexpr engine::Rgb kTooMuch{255, 20, 20};
    payable ? ReSetColor() : setStringColor(kTooMuch);
}

void IconValueCtl::showPrice(const QXEquipableUnit& payer, MoneyClassify kind, int64_t price) {
    setVisible(price > 0);
    setString(numberText(price));
    setPayable(payer.canPay(kind, price));
}

// ---- its looks

void IconValueCtl::fitToText() {
    if (!label_) return;
    const engine::Rect text = label_->getBoundingBox();
    setContentSize({text.x + text.width, getContentSize().height});
}

void IconValueCtl::setHorizontalAlignment(engine::Horizontal alignment) {
    if (!label_) return;
    engine::TextStyle style = label_->getStyle();
    style.horizontal = alignment;
    label_->setStyle(style);
}

void IconValueCtl::setFontSize(float size) {
    if (!label_) return;
    engine::TextStyle style = label_->getStyle();
    style.size = size;
    label_->setStyle(style);
}

void IconValueCtl::setStringColor(engine::Rgb colour) {
    textColour_ = colour;
    setStringColorOnce(colour);
}

void IconValueCtl::setStringColorOnce(engine::Rgb colour) {
    if (labelOrComplain()) label_->setColor(colour);
}

void IconValueCtl::ReSetColor() {
    setStringColor(layoutColour_);
}

void IconValueCtl::blink() {
    if (!label_) return;
    const auto tint = [](engine::Rgb colour) { return engine::TintTo::create(0.2f, colour); };
    auto* flash = engine::Sequence::create(tint({10, 255, 10}), tint({255, 10, 10}), tint(textColour_));
    // The colour may have changed meanwhile.
    auto* end = engine::make<engine::Call>([this](engine::Node*) { label_->setColor(textColour_); });
    label_->stopAllActions();
    label_->runAction(engine::Sequence::create(engine::Repeat::create(flash, 2), end));
}

void IconValueCtl::setColor(engine::Rgb colour) {
    Tintable::setColor(colour);
    if (auto* background = dynamic_cast<Tintable*>(NodeUtil::getBgImg(this))) background->setColor(colour);
}

// ---- its pop-ups

uint32_t IconValueCtl::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    if (event == engine::touch::kPress) openValueDesc();
    if (event == engine::touch::kClick && item_ && descParent_) {
        openItemDesc();
        passClickOutwards(*this, point, touch);
    }
    return event & getTouchFlags();
}

void IconValueCtl::openItemDesc() {
    if (!item_) return;
    auto* popup = sharedDescPopup<ItemDescCtl>(descParent_.get(), ItemDescCtl::kLayout, "IconValueCtl");
    if (popup) popup->setItem(item_, {}, this, {});
}

void IconValueCtl::openValueDesc() {
    engine::Node* hud = gameApp().getHudNode();
    // In a battle it would open unseen, and hang over the town afterwards.
    if (item_ || uiXml().IconStr[kind_] == "no" || !hud || !hud->isOnStage()) return;
    auto* popup =
        sharedDescPopup<IconValueCtrlDesc>(hud, "ui/config/ui_config_iconvaluectrl.xml", "IconValueCtl");
    if (popup) popup->SetStr(kind_, this);
}

// ---- IconValueCtl_Anime

bool IconValueCtl_Anime::onAfterChildPrepared() {
    plus_ = find<engine::GlyphLabel>(kPlusTag);
    minus_ = find<engine::GlyphLabel>(kMinusTag);
    return IconValueCtl::onAfterChildPrepared();
}

bool IconValueCtl_Anime::initData(ValueIconShow kind, int value) {
    addValue(value, 0);
    return IconValueCtl::initData(kind, value);
}

// Most changes are counted within about a second, whatever their size.
void IconValueCtl_Anime::addValue(int newValue, int change) {
    unschedule(&IconValueCtl_Anime::updateValue);
    change_ = change;
    if (change == 0) return setAddValueLabel(0);

    const int64_t size = std::abs(int64_t(change));
    const int steps = size < 10 ? int(size) : size < 1000 ? 10 : size < 10'000 ? 20 : 25;
    const float interval = 1 / float(std::max(steps, 10));
    step_ = change / steps;
    displayTime_ = std::max(1.f, interval * float(change / step_));  // 19 takes 19 steps
    if (const engine::Node* ground = find(kGroundTag)) setContentSize(ground->getContentSize());
    setOldValueLabel(int(int64_t(newValue) - change));
    setAddValueLabel(step_);
    schedule(&IconValueCtl_Anime::updateValue, interval);
}

void IconValueCtl_Anime::setAddValueLabel(int change) {
    shownChange_ = change;
    showPart(this, kGroundTag, change != 0);
    if (!plus_ || !minus_) return;
    plus_->setVisible(change > 0);
    minus_->setVisible(change < 0);
    XString text;
    text.Format("%+d", change);
    (change > 0 ? plus_ : minus_)->setString(text);
}

void setAmount(const engine::Node* parent, int tag, int amount) {
    if (auto* value = findControl<IconValueCtl>(parent, tag)) value->setValue(amount);
}

void showNextPrice(const engine::Node* parent, int tag, int price) {
    showPart(parent, tag, price != 0);
    setAmount(parent, tag, price);
}

void showPurses(const engine::Node& dialog, const std::vector<Purse>& purses, Tovic::Subscriptions& events) {
    const auto hero = leadHero();
    if (!hero) return;
    for (const auto& [money, tag] : purses) {
        auto* purse = findControl<IconValueCtl>(&dialog, tag);
        if (!purse) {
            NodeUtil::logMissingControl(dialog, tag);
            continue;
        }
        purse->showPurse(hero->GetCurrency(money), 0);
        events.listen(hero->moneyEvent, [money, purse](MoneyClassify changed, int value, int change) {
            if (changed == money) purse->showPurse(value, change);
        });
    }
}

void IconValueCtl_Anime::updateValue(float) {
    const bool last = std::abs(int64_t(change_) - shownChange_) <= std::abs(step_);
    setAddValueLabel(last ? change_ : shownChange_ + step_);
    if (last) unschedule(&IconValueCtl_Anime::updateValue);
}

}  // namespace Tarnhold
