// The action moves only the camera's point; the map's next update turns that into the layers' places.
#include "Classes/UI/Controller/controls/move_camera_action.h"

#include "Classes/UI/Controller/controls/CommonScene.h"

namespace Tarnhold {

namespace {

Camera* cameraOf(engine::Node* node) {
    const auto* screen = dynamic_cast<CommonScene*>(node);
    return screen && screen->mapScene ? screen->mapScene->get_Camera() : nullptr;
}

}  // namespace

MoveCameraAction* MoveCameraAction::create(float seconds, engine::Point delta) {
    auto* action = engine::make<MoveCameraAction>();
    action->initWithDuration(seconds, delta);
    return action;
}

bool MoveCameraAction::initWithDuration(float seconds, engine::Point delta) {
    delta_ = delta;
    return initWithDuration(seconds);
}

void MoveCameraAction::startWithTarget(engine::Node* target) {
    TimedAction::startWithTarget(target);
    if (const Camera* camera = cameraOf(target)) start_ = camera->point;
}

void MoveCameraAction::update(float t) {
    if (Camera* camera = cameraOf(getTarget())) camera->point = start_ + delta_ * t;
}

}  // namespace Tarnhold
