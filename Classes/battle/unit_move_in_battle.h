// Moves one unit over the battle map: by the stick's angle, or along a path to a point.
#pragma once

#include <optional>
#include <vector>

#include "engine/values.h"

namespace Tarnhold {

class QXBattleUnit;

class UnitMoveInBattle {
public:
    explicit UnitMoveInBattle(QXBattleUnit& unit) : unit_(unit) {}

    bool Init(bool cameraFollows);  // false without a map or a figure
    void update(float dt);
    void SetMoveAngle(float angle);  // radians, counter-clockwise from the right
    void SetMoveTargetPos(engine::Point target);
    void Stop();
    bool followsPath() const { return automatic_; }
    bool CanStep() const;                   // it isn't slowed by more than its speed
    engine::Point get_Destination() const;  // where it will stand

    void UpdateCellPos(engine::Point point);
    void UpdateCameraPos();

    // Without a navigation graph only IsImmobile has an answer: false.
    bool IsImmobile() const;                         // the unit stands where nobody can walk
    bool IsValidPos(engine::Point point) const;      // somebody could stand there
    bool TestPosMovable(engine::Point point) const;  // the unit could walk there
    // Ground that the unit can reach, at most so many cells to the left of the start (below 0: to the right).
    bool FindValidPosInDirection(engine::Point start, int cells, engine::Point& out) const;
    // Where a move to the side ends (below 0: to the left): there or, cell by cell back, on the first such
    // ground.
    std::optional<engine::Point> FindEndOfPush(engine::Point start, float distance) const;

private:
    void updateManualMove(float dt);
    std::optional<engine::Point> findStep(float length) const;
    void updateAutoMove(float dt);
    bool findWay(engine::Point target);
    void endWalk(bool stopped);
    void rest();
    void SynPos(bool forced);  // to the server, in a duel

    QXBattleUnit& unit_;
    bool cameraFollows_ = false;
    bool automatic_ = false;
    float angle_ = 0;
    std::vector<engine::Point> waypoints_;
    size_t nextWaypoint_ = 0;
    bool wasMoving_ = false;
    float runsOn_ = -1;  // seconds for which it still runs on the spot

    int64_t lastReport_ = 0;  // ms; 0: none yet
    engine::Point reported_;
};

}  // namespace Tarnhold
