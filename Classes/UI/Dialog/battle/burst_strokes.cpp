#include "Classes/UI/Dialog/battle/burst_strokes.h"

#include <cmath>

#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/menu.h"

using namespace engine;

namespace Tarnhold {

void BurstStrokes::setBurstMode(int value) {
    constexpr int kKeyTag = 1046, kHintTag = 1047;
    areAllowed_ = value != 0;
    isFree_ = false;
    if (Node* hint = findControl(getParent(), kHintTag)) {
        hint->stopAllActions();
        hint->setVisible(value == 1);
        if (value == 1) hint->runAction(RepeatForever::create(Blink::create(1, 1)));
    }
    if (auto* key = findControl<MenuItem>(getParent(), kKeyTag); key && value != 1) resumeButton(*key);
}

bool BurstStrokes::begin(Point point) {
    isFree_ = areAllowed_;
    rightwards_ = false;
    distance_ = 0;
    last_ = point;
    return areAllowed_;
}

// Only what leads on in one direction counts.
bool BurstStrokes::swipe(Point point) {
    constexpr float kStrokeOfTheWidth = 0.4f;  // that makes him strike
    if (!areAllowed_ || !isFree_) return false;
    const Point way = point - last_;
    if (rightwards_ ? way.x < 0 : way.x > 0) {
        distance_ = 0;
        rightwards_ = !rightwards_;
    }
    distance_ += std::hypot(way.x, way.y);
    last_ = point;
    if (distance_ < kStrokeOfTheWidth * getParent()->getContentSize().width) return true;
    distance_ = 0;
    if (const auto controller = heroController()) controller->XPSkillAttack();
    return true;
}

}  // namespace Tarnhold
