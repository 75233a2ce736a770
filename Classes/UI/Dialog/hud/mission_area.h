// The HUD's two ways to a mission: the button of the main line, and the tracker.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

class CMissionTrackLayer;
class CommonLayer;
class MainMissionTrackCtl;

class MissionArea : public engine::Node {
public:
    int build(CommonLayer& hud);  // 0, or the tracker's tag
    void showAreas(unsigned mask);
    void updateMainMissionTrack();
    void showMainMissionTrackAnimation(bool show);  // false ends it for good
    void followMainMission();          // the hero sets out, or the player is told that there is none
    static int GetCurMainMissionID();  // the first of the main line that the hero holds, or 0

    CMissionTrackLayer* tracker = nullptr;

private:
    void onMainMissionTrackClicked(engine::Node*);
    void updateMainMissionTrackAnimChanged(float dt);

    MainMissionTrackCtl* button_ = nullptr;
};

}  // namespace Tarnhold
