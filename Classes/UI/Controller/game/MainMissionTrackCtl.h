// The HUD's button of the main mission: a picture of whom or where it leads to.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

class MissionAttribute;
class QXMissionSubject;
struct NavigateRefPopulace;

// To its giver, to its goal, or to whoever takes it back. Only the town knows the way to a goal.
NavigateRefPopulace wayOfMission(const MissionAttribute& mission, const QXMissionSubject& log);

// "main_mission_track_ctl".
class MainMissionTrackCtl : public Clickable<CommonNode> {
public:
    void setMissionUnit(int id);
    int getMissionId() const { return missionId_; }
    void updateShow();
    void showAnimation(bool show);

private:
    int missionId_ = -1;
};

}  // namespace Tarnhold
