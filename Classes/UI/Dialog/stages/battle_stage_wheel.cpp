// How a finger turns the landscape of the stage map.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "Classes/UI/Controller/game/rows/stage_rows.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "Classes/map/action_shape.h"
#include "engine/actions.h"
#include "engine/input.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kReferenceTag = 101;
// Both the limit of a drag and the two ends of the way: initRotateAngle() puts the beginning at
// +22 and the last stages at -22.
constexpr float kMostTurn = 22;  // degrees to each side

}  // namespace

// layerHome_ ends up as the position of the last layer found. playShowAnim() moves the layers it
// raises to this one point, so a layout has to give them the same position.
void CBattleStageChooseLayer::findWheel() {
    reference_ = find(kReferenceTag);
    for (int i = 0; i < kLayers; ++i) {
        layers_[size_t(i)] = find(kFirstLayerTag + i);
        if (layers_[size_t(i)]) layerHome_ = layers_[size_t(i)]->getPosition();
    }
    for (int i = 0; i < kUnits; ++i)
        units_[size_t(i)] = find<StageUnitCtl>(kFirstUnitTag + i);
    initRotateAngle(-1);
    schedule(&CBattleStageChooseLayer::keepUnitsLevel);
}

// The land turns below the stages, but their names can always be read.
void CBattleStageChooseLayer::keepUnitsLevel(float) {
    for (StageUnitCtl* unit : units_) {
        float turn = 0;
        // Sums the rotations from the unit's parent up to the map, without the map itself, and
        // turns the unit back by that sum: on land at 18.1 degrees it stands at -18.1. The climb
        // ends only at this layer, so a unit has to be its descendant. For a missing unit it
        // starts there and ends at once.
        for (const Node* land = unit ? unit->getParent() : this; land != this; land = land->getParent())
            turn += land->getRotation();
        if (unit) unit->setRotation(-turn);
    }
}

void CBattleStageChooseLayer::initRotateAngle(int unitIndex) {
    // Units 4 to 10 have an angle of their own, from 18.1 for unit 4 down to -17 for unit 10.
    // Units 0 to 3 and -1 keep the full +22, and units 11 to 14 get -22. Each layer is set to the
    // same angle, without the differing pace of a drag.
    constexpr float kFromTheFifth[] = {18.1f, 11.5f, 5.05f, -1.25f, -7.9f, -12.7f, -17};
    constexpr int kFifth = 4, kEnd = kFifth + int(std::size(kFromTheFifth));
    float turn = kMostTurn;
    if (unitIndex >= kFifth && unitIndex < kUnits)
        turn = unitIndex < kEnd ? kFromTheFifth[unitIndex - kFifth] : -kMostTurn;
    for (Node* layer : layers_) {
        if (layer) layer->setRotation(turn);
    }
}

// The angle at the hub between straight up and the point, positive to the right of the middle.
// With a reference 411 points high, the hub lies 2000 below the map's lower edge, so a point on
// that edge 350 to the right gives atan(0.175), about 9.9 degrees. Without a reference every point
// gives 0, and a finger turns nothing.
float CBattleStageChooseLayer::GetRotateAngle(Point point) const {
    constexpr float kHubDepth = 300 + 2111;  // below the map, without the reference
    if (!reference_) return 0;
    const Size size = getContentSize();
    const double right = std::clamp(point.x, 0.0f, size.width) - size.width / 2;
    const double up = std::max(point.y, 0.0f) + kHubDepth - reference_->getContentSize().height;
    return float(std::atan(right / up) * 180 / std::numbers::pi);
}

// The nearer a layer, the further it turns.
float CBattleStageChooseLayer::GetLayerChangeAngle(int layer, Point from, Point to) const {
    const Node* node = layers_[size_t(layer)];
    if (!node) return 0;
    const float now = node->getRotation();
    // A finger that swings 5 degrees asks for 5 on layer 0 and 9.55 on layer 7. The clamp then
    // returns only what is left to the limit: a layer at 20 that is asked for 5 more gets 2.
    const float change = (GetRotateAngle(to) - GetRotateAngle(from)) * (1 + 0.13f * float(layer));
    return std::clamp(now + change, -kMostTurn, kMostTurn) - now;
}

uint32_t CBattleStageChooseLayer::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) {
    switch (event) {
        case touch::kLeave:  // also follows the end of a slide
            // releaseWheel() has already cleared the origin when a slide ended properly, so this
            // leaves the rolling wheel alone and stops only a drag that was broken off.
            if (dragOrigin_) catchWheel();
            break;
        case touch::kPress:
            catchWheel();
            break;
        case touch::kSlide:
            if (dragOrigin_) {
                dragWheel(*touch);
            } else {  // the first one says where the finger came down, perhaps on a stage
                catchWheel();
                dragOrigin_ = point;
            }
            break;
        case touch::kSlideEnd:
            releaseWheel(point);
            break;
    }
    return CommonFullScreenFuncLayer::qmOnNativeTouchEvent(point, event, touch);
}

void CBattleStageChooseLayer::catchWheel() {
    dragOrigin_.reset();
    for (int i = 0; i < kLayers; ++i) {
        // The tag is the layer's index, as releaseWheel() sets it.
        if (layers_[size_t(i)]) layers_[size_t(i)]->stopActionByTag(i);
    }
    actionCallback();
}

// It is heavy: it follows at a third of the finger's pace...
void CBattleStageChooseLayer::dragWheel(const Touch& touch) {
    closeGuide();
    const Point from = toNode(touch.getPreviousLocation()), to = toNode(touch.getLocation());
    for (int i = 0; i < kLayers; ++i) {
        const float change = GetLayerChangeAngle(i, from, to);
        // Zero also stands for a missing layer, so this test guards the pointer below as well as
        // skipping a layer at its limit.
        if (change == 0) continue;
        heroRuns(change);
        layers_[size_t(i)]->setRotation(layers_[size_t(i)]->getRotation() + change / 3);
    }
}

// ... and then rolls on by all the way that the finger has made.
void CBattleStageChooseLayer::releaseWheel(Point point) {
    if (!dragOrigin_) return;
    // Clearing the origin here lets the kLeave that follows pass without stopping the roll.
    const Point origin = *std::exchange(dragOrigin_, std::nullopt);
    // A swing of 11 degrees rolls for 0.5 + 0.3 = 0.8 seconds. The layers share this time, so they
    // come to rest together although they turn by different amounts.
    const float seconds = std::abs((GetRotateAngle(point) - GetRotateAngle(origin)) / kMostTurn) + 0.3f;
    bool rolls = false;
    for (int i = 0; i < kLayers; ++i) {
        const float change = GetLayerChangeAngle(i, origin, point);
        if (change == 0) continue;
        rolls = true;
        heroRuns(change);
        layers_[size_t(i)]
            ->runAction(Sequence::create(RotateBy::create(seconds, change),
                                         Call::create(this, &CBattleStageChooseLayer::actionCallback)))
            ->setTag(i);
    }
    // dragWheel() may have left the hero running. With no layer to roll, no action would call back
    // to stop him.
    if (!rolls) actionCallback();
}

void CBattleStageChooseLayer::actionCallback() {
    if (hero_) hero_->set_ActName(Act::Idle, true, true, 0);
}

void CBattleStageChooseLayer::heroRuns(float turn) {
    if (!hero_) return;
    hero_->SetFlip(turn > 0);
    hero_->set_ActName(Act::Run, true, true, 0);
}

}  // namespace Tarnhold
