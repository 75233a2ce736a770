#include "Classes/UI/Controller/controls/CommonLayer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/Afterimage.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/sounds.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr uint8_t kMaskOpacity = 100, kCoverOpacity = 240;
constexpr int kShrinking = 1;  // the tag of the panel's action

TimedAction* shrink() {
    return Ease::backIn(ScaleTo::create(CommonLayer::kPopSeconds, 0.2f));
}

TimedAction* brighten() {
    return FadeTo::create(CommonLayer::kPopSeconds, 0);
}

void darken(Node& shade, uint8_t opacity) {
    // Else it would dim the whole screen until it begins.
    if (auto* tinted = dynamic_cast<Tintable*>(&shade)) tinted->setOpacity(0);
    shade.runAction(FadeTo::create(CommonLayer::kPopSeconds, opacity));
}

}  // namespace

void CommonLayer::callbackVisibleFalse() {
    engine::Layer::setVisible(false);
}

void CommonLayer::callbackVisibleTrue() {
    setScale(1);
    if (!wasSeen()) comeAnew();  // on a slow phone: else he has watched it grow
}

void CommonLayer::setVisible(bool visible) {
    if (visible && !isVisible()) {
        comeAnew();
        wasDrawn_ = false;
    }
    if (isPopup) {
        popupAnimation(visible);
    } else if (visible) {
        engine::Layer::setVisible(true);
    } else {
        callbackVisibleFalse();
    }
    if (!visible) return;
    shownState_ = stateRenewals;
    renew();
}

// Much may come at once: it is shown once, and only if somebody looks.
void CommonLayer::visit() {
    pictures_ = std::min(pictures_ + 1, 2);
    if (!isDrawn()) return;
    wasDrawn_ = true;
    if (std::exchange(knownLine_, lineRenewals) != lineRenewals) askAgain();
    if (std::exchange(shownState_, stateRenewals) != stateRenewals) renewInPlace();
    engine::Layer::visit();
}

void CommonLayer::renewInPlace() {
    CommonScrollLayer::isRenewed = true;
    renew();
    CommonScrollLayer::isRenewed = false;
}

bool CommonLayer::isHiding() const {
    const engine::Node* panel = getChildByTag(kPanelTag);
    return panel && panel->getActionByTag(kShrinking);
}

engine::Node* CommonLayer::getPanel() {
    engine::Node* panel = getChildByTag(kPanelTag);  // its pages may bring panels, too
    return panel ? panel : this;
}

engine::Node* CommonLayer::getPageGround() {
    constexpr int kGroundTag = 70995;
    Node* panel = getPanel();
    if (!isPopup || panel == this || !getChildByTag(kMaskTag)) return this;  // the panel never moves
    if (Node* ground = panel->getChildByTag(kGroundTag)) return ground;
    Node* ground = Node::create();
    const Size size = panel->getContentSize();
    const Point anchor = panel->isAnchorIgnored() ? Point() : panel->getAnchorPoint();
    ground->setContentSize(getContentSize());
    ground->setPosition(Point{anchor.x * size.width, anchor.y * size.height} - panel->getPosition());
    panel->addChild(ground, 0, kGroundTag);
    return ground;
}

// The panel and the darkness behind it come and go together.
void CommonLayer::popupAnimation(bool show) {
    if (!show && isHiding()) return;  // closed twice, it would flicker
    if (show) engine::Layer::setVisible(true);
    Node* panel = getChildByTag(kPanelTag);
    Node* mask = getChildByTag(kMaskTag);
    if (!panel || !mask) return show ? callbackVisibleTrue() : callbackVisibleFalse();

    Node* cover = panel->getChildByTag(kCoverTag);
    for (Node* part : {panel, mask, cover})
        if (part) part->stopAllActions();
    if (!show && !wasDrawn_) return callbackVisibleFalse();
    // On its way out it still covers what lies below, but its buttons are dead.
    const uint32_t word = getTouchFlags();
    setTouchFlags(show ? word | touch::kSearchChildren : word & ~touch::kSearchChildren);
    if (show) {
        panel->setScale(0.1f);
        panel->runAction(Sequence::create(Ease::backOut(ScaleTo::create(kPopSeconds, 1)),
                                          Call::create(this, &CommonLayer::callbackVisibleTrue)));
        darken(*mask, kMaskOpacity);
        if (cover) darken(*cover, kCoverOpacity);
    } else {
        panel->runAction(Sequence::create(shrink(), Call::create(this, &CommonLayer::callbackVisibleFalse)))
            ->setTag(kShrinking);
        mask->runAction(brighten());
        if (cover) cover->runAction(brighten());
    }
}

void CommonLayer::removeSoftly() {
    Node* panel = getChildByTag(kPanelTag);
    Node* mask = getChildByTag(kMaskTag);
    if (!isPopup || !panel || !mask) return removeFromParent();
    std::vector<Afterimage::Motion> wayOut{{panel, shrink()}, {mask, brighten()}};
    if (Node* cover = panel->getChildByTag(kCoverTag)) wayOut.push_back({cover, brighten()});
    Afterimage::leave(*this, wayOut);
}

void CommonLayer::turnPage(Notice needed) {
    if (needed == kSeen) comeAnew();
    if (auto* touches = QuarrymoorTouchDispatcher::installed()) touches->turnPage(*this, needed == kRead);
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
    gameApp().popTopmostUI(this);
}

const CallbackTable<CRuleLayer> CRuleLayer::callbacks = {
    {"btnClose", &CRuleLayer::btnCloseCallBack},
};

}  // namespace Tarnhold
