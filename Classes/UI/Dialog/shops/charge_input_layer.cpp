// The layout is ui_config_charge_input.xml.
#include "Classes/UI/Dialog/shops/charge_input_layer.h"

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/WheelScroll.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/recharge.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/java_calls.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/kept_payments.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kFieldTag = 25001,
    kWheelTag = 25002,
    kGoldTag = 25003,
    kExtraTag = 25004,
    kFirstBonusTag = 25005,
    kVipHintTag = 25006,  // a format for the gold of the first VIP level
    kFirstMarkTag = 25007,
};

const std::vector<ChargeRtAtt>& presets() {
    return vipTables().ChargeRtList;
}

engine::Node* makeChoice(int amount) {
    auto* unit = UIXMLMgr::createNodeFromCommonCtlName<CommonNode>("charge_amount");
    if (unit) setPartText(unit, 1, numberText(amount));
    return unit;
}

}  // namespace

const CallbackTable<ChargeInputLayer> ChargeInputLayer::callbacks = {
    {"Charge", &ChargeInputLayer::btnChargeCallback},
};

bool ChargeInputLayer::initAfterCreate() {
    recharged_ = screens<HeroScreens>().totalGoldChanged.subscribe([this] { renew(); });
    if ((field_ = find<CTextField>(kFieldTag))) field_->setDelegate(this);
    if (const VipCapability* first = rowOrNothing(vipTables().vipLevels, 1))
        FormatLabel().show(this, kVipHintTag, first->rechargeNeeded);
    if (!(wheel_ = find<WheelScroll>(kWheelTag))) return true;
    for (const ChargeRtAtt& preset : presets())
        wheel_->AddUnit(makeChoice(preset.amount), makeChoice(preset.amount));
    wheel_->setListener({this, &ChargeInputLayer::chooseAmount});
    wheel_->SetChoose(0);
    chooseAmount(wheel_);
    return true;
}

// ---- The amount

void ChargeInputLayer::chooseAmount(engine::Node*) {
    const ChargeRtAtt* preset = rowOrNothing(presets(), wheel_->GetChoose());
    if (field_ && preset) field_->setString(numberText(preset->amount));
    renew();
}

void ChargeInputLayer::onTextTooLong() {
    toast("你输入的金额太大啦！");
    renew();
}

int ChargeInputLayer::getAmount() const {
    constexpr int kMost = 100'000;  // a pasted text may be longer than what can be typed
    if (field_) return field_->hasContentExceptHold() ? std::clamp(atoi(field_->getString()), 0, kMost) : 0;
    const ChargeRtAtt* preset = wheel_ ? rowOrNothing(presets(), wheel_->GetChoose()) : nullptr;
    return preset ? preset->amount : 0;
}

void ChargeInputLayer::renew() {
    const auto hero = leadHero();
    const bool isFirst = hero && hero->GetSingleValue(SingleValue_TotalGold) == 0;
    const int gold = getAmount() * kGoldForOneYuan;
    setAmount(this, kGoldTag, gold);
    setAmount(this, kExtraTag, 0);
    setAmount(this, kFirstBonusTag, firstRechargeBonus(gold));
    showPart(this, kFirstBonusTag, isFirst);
    showPart(this, kFirstMarkTag, isFirst);
}

// ---- The payment

void ChargeInputLayer::btnChargeCallback(engine::Object*) {
    const int amount = getAmount();
    if (amount < 1) return toast("请输入或在下方选择充值金额");
    auto* question =
        MessageLayer::create(translateFormat("确定要充值%d元人民币吗？", amount), MessageLayer::kBothButtons);
    if (!question) return;
    question->setBtnText(MessageLayer::kButton1, translate("确  定"))->setMainButton(0);
    question->setMessageCallback([self = engine::Weak(this), amount](unsigned answer) {
        if (self && answer & MessageLayer::kButton1) self->pay(amount);
    });
}

void ChargeInputLayer::pay(int amount) {
    const auto hero = leadHero();
    if (!hero) return;
    paymentBegins(amount);
    PaymentAuth(hero->get_Name(), amount, gameApp().heroKeptText, {}, {}, {});
    gameApp().popTopmostUI(this);
}

}  // namespace Tarnhold
