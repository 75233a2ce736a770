// Where each finger goes.
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/game/icons/BuffUnitCtl.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "engine/menu.h"
#include "foundation/log.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

void logTouch(const char* literal) {
    logLine("%s", translate(literal));
}

}  // namespace

void CBattleMainLayer::takeStick(Point world) {
    strokes->end();
    stick->startJoystick(world);
}

bool CBattleMainLayer::beginStroke(Point point) {
    logTouch("TouchBegin 界面-不在区域内");
    return strokes->begin(point);
}

// ---- As an engine delegate

bool CBattleMainLayer::began(Touch* touch) {
    const Point world = touch->getLocation();
    const Held<Node> control = touchOrder.findControl(world, stick->slidingArea);
    if (!control) return beginStroke(toNode(world));
    if (control == stick->slidingArea) {
        logLine("TouchBegin m_pSlidingArea");
        if (stick->isHeld()) return true;  // by the other hand
        stick->finger = touch->getId();
        takeStick(world);
    } else if (dynamic_cast<SkillKeyCtl*>(control.get())) {
        keys->holdKey(size_t(touch->getId()), control);
    } else if (dynamic_cast<BuffUnitCtl*>(control.get())) {
        buffs->onBuffGridTouched(control);
    } else if (auto* item = dynamic_cast<MenuItem*>(control.get())) {
        item->activate();
    } else if (dynamic_cast<CTabControlButton*>(control.get())) {
        control->qmOnNativeTouchEvent(control->toNode(world), touch::kClick, touch);
        return false;
    }
    return true;
}

// The finger on the stick steers wherever it goes. Any other presses the keys under it, and lets go of those
// that it leaves.
void CBattleMainLayer::moved(Touch* touch) {
    const Point world = touch->getLocation();
    if (stick->isHeld() && stick->finger == touch->getId()) return stick->onSliding(world);
    if (strokes->swipe(toNode(world))) return;
    keys->moveOver(size_t(touch->getId()),
                   dynamic_cast<SkillKeyCtl*>(touchOrder.findControl(world, stick->slidingArea)));
}

void CBattleMainLayer::ended(Touch* touch) {
    if (stick->isHeld() && stick->finger == touch->getId()) return stick->stopJoystick();
    strokes->end();
    keys->holdKey(size_t(touch->getId()), nullptr);
}

// ---- As gestures

uint32_t CBattleMainLayer::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) {
    if (event & touch::kKeys) return CommonLayer::qmOnNativeTouchEvent(point, event, touch);
    const uint32_t answer = event & getTouchFlags();
    const auto isInside = [world = toWorld(point)](const Node* area) {
        return area && containsPoint(*area, world);
    };
    if (!stick->beginArea) return answer;
    const auto end = [this](const char* ofStick, const char* ofNothing) {
        logTouch(stick->isHeld() ? ofStick : ofNothing);
        if (stick->isHeld()) stick->stopJoystick();
    };
    switch (event) {
        case touch::kPress:
            if (!isInside(stick->beginArea)) {
                beginStroke(point);
                break;
            }
            logTouch("TouchBegin 界面");
            takeStick(toWorld(point));
            break;
        case touch::kSlide:
            if (stick->isHeld()) {
                if (stick->slidingArea && !isInside(stick->slidingArea)) return 0;
                stick->onSliding(toWorld(point));
            } else if (!strokes->swipe(point)) {
                logTouch("Sliding 界面-无m_bTouchBegin");
                return 0;
            }
            break;
        case touch::kSlideEnd:
            end("SlidingEnd 界面", "SlidingEnd 界面-无m_bTouchBegin");
            break;
        case touch::kClick:
            end("Click 界面", "Click 界面-无m_bTouchBegin");
            break;
        case touch::kFree:
            logTouch("TouchMove 界面");
            break;
        case touch::kLeave:
            if (stick->isHeld() && !isInside(stick->slidingArea)) {
                logTouch("TouchLeave 界面-右侧");  // he walks on
                break;
            }
            end("TouchLeave 界面-左侧", "TouchLeave 界面-无m_bTouchBegin");
            break;
    }
    return answer;
}

}  // namespace Tarnhold
