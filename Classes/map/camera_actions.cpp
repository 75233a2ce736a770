// Shakes and zooms.
#include "Classes/map/camera_actions.h"

#include <cstdlib>

using engine::Point;

namespace Tarnhold {

namespace {

float randomBelow(int limit) {
    return limit >= 1 ? float(lrand48() % limit) : 0;
}

}  // namespace

SceneShakeAction* SceneShakeAction::create(float seconds, engine::Node* node, Scene* scene,
                                           unsigned amplitude, int style, unsigned frequency) {
    SceneShakeAction* action = blank(seconds);
    action->scene_ = REF<Scene>::share(scene);
    action->amplitude_ = amplitude;
    action->style_ = style;
    action->frequency_ = node ? frequency : 0;
    return action;
}

void SceneShakeAction::update(float t) {
    if (!scene_ || !frequency_) return;
    const float period = 1 / float(frequency_), moment = std::fmod(t, period);
    const int quarter = moment < 0.25f * period   ? 1
                        : moment < 0.5f * period  ? 2
                        : moment < 0.75f * period ? 3
                                                  : 0;
    if (quarter == std::exchange(quarter_, quarter)) return;
    scene_->set_Shake(quarter == 1 ? push() : quarter == 3 ? push() * -1 : Point());
}

Point SceneShakeAction::push() const {
    const float far = float(amplitude_);
    switch (style_) {
        case kUp:
            return {0, far};
        case kRight:
            return {far, 0};
        case kDown:
            return {0, -far};
        case kLeft:
            return {-far, 0};
        case kRandom:
            return {-randomBelow(int(amplitude_)), -randomBelow(int(amplitude_))};
        default:
            return {};
    }
}

void SceneShakeAction::stop() {
    if (scene_) scene_->set_Shake({});
    TimedAction::stop();
}

SetSceneShakeAction* SetSceneShakeAction::create(Scene* scene, Point shake) {
    SetSceneShakeAction* action = blank();
    action->scene_ = REF<Scene>::share(scene);
    action->shake_ = shake;
    return action;
}

void SetSceneShakeAction::update(float) {
    if (scene_) scene_->set_Shake(shake_);
}

ShakeCameraAction* ShakeCameraAction::create(Scene* scene, float seconds) {
    ShakeCameraAction* action = blank(seconds);
    action->scene_ = REF<Scene>::share(scene);
    if (scene) action->base_ = scene->get_Offset();
    return action;
}

void ShakeCameraAction::update(float) {
    if (scene_) scene_->set_Shake(base_ + Point{randomBelow(10), randomBelow(10)} * 5);
}

void ShakeCameraAction::stop() {
    if (scene_) scene_->set_Shake({});
    TimedAction::stop();
}

SetCameraAction* SetCameraAction::create(Scene* scene, Point offset) {
    SetCameraAction* action = blank();
    action->scene_ = REF<Scene>::share(scene);
    action->offset_ = offset;
    return action;
}

void SetCameraAction::update(float) {
    if (scene_) scene_->set_Offset(offset_);
}

SetCameraChangeAction* SetCameraChangeAction::create(Point start, Point end, float scaleStart, float scaleEnd,
                                                     float seconds, Scene* scene) {
    SetCameraChangeAction* action = blank(seconds);
    action->scene_ = REF<Scene>::share(scene);
    action->start_ = start;
    action->end_ = end;
    action->scaleStart_ = scaleStart;
    action->scaleEnd_ = scaleEnd;
    return action;
}

void SetCameraChangeAction::update(float t) {
    const engine::Node* host = scene_ ? scene_->get_Host() : nullptr;
    if (!host) return;
    const float zoom = scaleStart_ + (scaleEnd_ - scaleStart_) * t;
    for (int index = 0; index < Layer_Count; ++index) {
        if (engine::Node* node = scene_->get_Layer(LayerClassify(index))->get_Node()) node->setScale(zoom);
    }
    const engine::Size half = host->getContentSize() * 0.5f;
    scene_->SetOffsetNotCross((start_ + (end_ - start_) * t - Point{half.width, half.height}) * zoom, zoom);
}

}  // namespace Tarnhold
