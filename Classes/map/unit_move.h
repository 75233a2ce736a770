// Moves a unit's figure over its map: along a path around obstacles, or straight on as in a battle.
#pragma once

#include <array>
#include <vector>

#include "engine/object.h"
#include "engine/values.h"

namespace engine {
class Action;
}

namespace Tarnhold {

class ActionShape;
class QXUnit;
class Scene;

class UnitMove {
public:
    // Points a second, by profession. The configuration sets all but the first.
    static inline std::array<int, 4> sn_Speed{450, 450, 450, 450};

    UnitMove();
    ~UnitMove();

    // Either replaces the present move. The unit is the one that owns this object.
    // Walks as near to the target as it can, and there runs the action (may be null) on the figure's sprite.
    // With `follow` the camera goes along.
    void Init(engine::Point target, engine::Action* arrival, QXUnit* unit, bool follow);
    // Passes (x, y) after that many seconds, and goes on until it is stopped.
    void Init(float x, float y, float duration, QXUnit* unit, bool follow);
    void update(float dt);
    void Stop();  // the figure keeps its act
    void StayOnTarget() { stayOnTarget_ = true; }

    bool IsMoving() const { return next_ >= 0; }
    const std::vector<engine::Point>& get_Waypoints() const { return waypoints_; }  // the start comes first

private:
    ActionShape* restart(QXUnit* unit, bool follow);
    void walk(Scene& scene, ActionShape& figure, float dt);
    void runStraight(Scene& scene, ActionShape& figure, float dt);
    void raiseDust(Scene& scene, engine::Point location, float scale, float dt);

    QXUnit* unit_ = nullptr;
    std::vector<engine::Point> waypoints_;
    int next_ = -1;  // the waypoint ahead
    engine::Held<engine::Action> arrival_;
    bool follow_ = false;

    bool straight_ = false, stayOnTarget_ = false;
    engine::Point velocity_;
    struct Dust {
        engine::Point location;
        float scale = 1, age = -1;
    } dust_;  // the next puff
};

}  // namespace Tarnhold
