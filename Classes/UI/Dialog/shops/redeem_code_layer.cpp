#include "Classes/UI/Dialog/shops/redeem_code_layer.h"

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/common/toast.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"
#include "engine/platform.h"

namespace Tarnhold {

namespace {

enum Tag { kCodeTag = 27001, kConfirmTag = 27002 };

}  // namespace

const CallbackTable<RedeemCodeLayer> RedeemCodeLayer::callbacks = {
    {"Confirm", &RedeemCodeLayer::btnConfirmCallback},
    {"Paste", &RedeemCodeLayer::btnPasteCallback},
};

bool RedeemCodeLayer::initAfterCreate() {
    code_ = find<CTextField>(kCodeTag);
    return true;
}

void RedeemCodeLayer::btnCloseCallback(engine::Object* sender) {
    if (code_) code_->setString(code_->getPlaceholder());
    CommonFullScreenFuncLayer::btnCloseCallback(sender);
}

// The button rests for as long as an answer may take.
void RedeemCodeLayer::btnConfirmCallback(engine::Object*) {
    constexpr float kRestSeconds = 2;
    const auto hero = leadHero();
    if (!hero || !code_) return;
    XString code = code_->getString();
    code.TrimRight(" \t\r\n");
    code.TrimLeft(" \t\r\n");
    if (code.IsEmpty() || !code_->hasContentExceptHold()) return toast("请输入兑换码");
    auto* button = find<engine::MenuItem>(kConfirmTag);
    if (!hero->gifts->SubmitRedeemCode(code) || !button) return;
    button->setEnabled(false);
    button->runAction(callAfter(kRestSeconds, [button] { button->setEnabled(true); }));
}

void RedeemCodeLayer::btnPasteCallback(engine::Object*) {
    const XString text = engine::getClipboardText();
    if (code_ && !text.IsEmpty()) code_->setString(text);
}

}  // namespace Tarnhold
