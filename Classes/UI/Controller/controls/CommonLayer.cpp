#include "Classes/UI/Controller/controls/CommonLayer.h"

#include "Classes/UI/Controller/controls/AlphaAction.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/sounds.h"
#include "engine/actions.h"

namespace Tarnhold {
namespace {

constexpr float kPopSeconds = 0.2f;
constexpr uint8_t kMaskOpacity = 100;
constexpr int kShrinking = 1;  // the tag of the panel's action

}  // namespace

void CommonLayer::callbackVisibleFalse() {
    engine::Layer::setVisible(false);
}

void CommonLayer::callbackVisibleTrue() {
    setScale(1);
}

void CommonLayer::setVisible(bool visible) {
    if (isPopup && (visible || !std::exchange(firstHide, false))) return popupAnimation(visible);
    if (!visible) return callbackVisibleFalse();
    engine::Layer::setVisible(true);
}

bool CommonLayer::isHiding() const {
    const engine::Node* panel = getChildByTag(kPanelTag);
    return panel && panel->getActionByTag(kShrinking);
}

void CommonLayer::popupAnimation(bool show) {
    using namespace engine;
    if (!show && isHiding()) return;  // closed twice, it would flicker
    if (show) engine::Layer::setVisible(true);
    Node* panel = getChildByTag(kPanelTag);
    Node* mask = getChildByTag(kMaskTag);
    if (!panel || !mask) return show ? callbackVisibleTrue() : callbackVisibleFalse();

    panel->stopAllActions();
    mask->stopAllActions();
    if (show) {
        panel->setScale(0.1f);
        panel->runAction(Sequence::create(Ease::backOut(ScaleTo::create(kPopSeconds, 1)),
                                          Call::create(this, &CommonLayer::callbackVisibleTrue)));
        // Else it would dim the screen while it waits, and then blink.
        if (auto* tinted = dynamic_cast<Tintable*>(mask)) tinted->setOpacity(0);
        mask->runAction(
            Sequence::create(Delay::create(kPopSeconds), AlphaAction::create(kPopSeconds, 0, kMaskOpacity)));
    } else {
        Action* shrink = Sequence::create(Ease::backIn(ScaleTo::create(kPopSeconds, 0.2f)),
                                          Call::create(this, &CommonLayer::callbackVisibleFalse));
        shrink->setTag(kShrinking);
        panel->runAction(shrink);
        mask->runAction(AlphaAction::create(0.1f, kMaskOpacity, 0));
    }
}

uint32_t CommonLayer::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) {
    if (event == engine::touch::kBackKey) backKeyPressed();
    if (event == engine::touch::kMenuKey) menuKeyPressed();
    return event & getTouchFlags();
}

const CallbackTable<CommonFullScreenFuncLayer> CommonFullScreenFuncLayer::callbacks = {
    {"btnClose", &CommonFullScreenFuncLayer::btnCloseCallback},
    {"btnQuestion", &CommonFullScreenFuncLayer::btnQuestionCallback},
};

void CommonFullScreenFuncLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (visible) playConfiguredSound("Sound/OpenUI");
}

void CommonFullScreenFuncLayer::btnCloseCallback(engine::Object*) {
    gameApp().popTopmostUI(this, false);
}

const CallbackTable<CRuleLayer> CRuleLayer::callbacks = {
    {"btnClose", &CRuleLayer::btnCloseCallBack},
};

}  // namespace Tarnhold
