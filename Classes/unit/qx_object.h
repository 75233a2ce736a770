// The root of every unit: it ends in two steps, so that it can be destroyed in the middle of a frame.
#pragma once

namespace Tarnhold {

class QXObject {
public:
    enum class LifeState { dead = 0, alive = 1, destroying = 2 };

    virtual ~QXObject() = default;

    LifeState get_LifeState() const { return lifeState_; }

    // The first step; the next update takes the second.
    void Destroy() {
        if (lifeState_ != LifeState::alive) return;
        lifeState_ = LifeState::destroying;
        OnDestroy();
    }
    virtual void update(float /*dt*/) {
        if (lifeState_ != LifeState::destroying) return;
        lifeState_ = LifeState::dead;
        OnFinalDestroy();
    }

protected:
    virtual void OnDestroy() {}
    virtual void OnFinalDestroy() {}

private:
    LifeState lifeState_ = LifeState::alive;
};

}  // namespace Tarnhold
