// Actions that shake, move and zoom the view of a map.
#pragma once

#include "Classes/map/game_action.h"
#include "Classes/map/scene.h"

namespace Tarnhold {

// Pushes the view one way, back, the other way and back, `frequency` times. However it ends, the view rests.
class SceneShakeAction : public TimedGameAction<SceneShakeAction> {
public:
    enum Style : int { kRandom = 0, kUp = 1, kRight = 2, kDown = -1, kLeft = -2 };  // the first push

    static SceneShakeAction* create(float seconds, engine::Node* node, Scene* scene, unsigned amplitude,
                                    int style, unsigned frequency);
    void update(float t) override;
    void stop() override;

private:
    engine::Point push() const;

    REF<Scene> scene_;
    unsigned amplitude_ = 0, frequency_ = 0;
    int style_ = kRandom, quarter_ = 0;
};

class SetSceneShakeAction : public GameAction<SetSceneShakeAction> {
public:
    static SetSceneShakeAction* create(Scene* scene, engine::Point shake);
    void update(float) override;

private:
    REF<Scene> scene_;
    engine::Point shake_;
};

// Trembles at random.
class ShakeCameraAction : public TimedGameAction<ShakeCameraAction> {
public:
    static ShakeCameraAction* create(Scene* scene, float seconds);
    void update(float) override;
    void stop() override;

private:
    REF<Scene> scene_;
    engine::Point base_;
};

class SetCameraAction : public GameAction<SetCameraAction> {
public:
    static SetCameraAction* create(Scene* scene, engine::Point offset);
    void update(float) override;

private:
    REF<Scene> scene_;
    engine::Point offset_;
};

// Moves the middle of the view from one point to another while it zooms.
class SetCameraChangeAction : public TimedGameAction<SetCameraChangeAction> {
public:
    static SetCameraChangeAction* create(engine::Point start, engine::Point end, float scaleStart,
                                         float scaleEnd, float seconds, Scene* scene);
    void update(float t) override;

private:
    REF<Scene> scene_;
    engine::Point start_, end_;
    float scaleStart_ = 1, scaleEnd_ = 1;
};

}  // namespace Tarnhold
