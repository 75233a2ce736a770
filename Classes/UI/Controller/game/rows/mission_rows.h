// The rows that show one mission each. They listen to no model: their owner binds them again.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CTTFLabel;
class MissionAttribute;

// Of a row's texts.
struct MissionColours {
    engine::Rgb normal{255, 255, 20};
    engine::Rgb complete{20, 255, 20};  // it can be handed in
    engine::Rgb invalid{255, 20, 20};   // it cannot be taken yet
};

XString titleOf(const MissionAttribute& mission);           // with its kind
void giveUpMission(int id, engine::Object* pressedButton);  // asks the server

// Both delegates are the screen around the rows, which outlives them.
class MissionListUnitDelegate {
public:
    virtual ~MissionListUnitDelegate() = default;
    virtual void onMissionListUnitClicked(unsigned missionId) = 0;
};

class MissionTrackListUnitDelegate {
public:
    virtual ~MissionTrackListUnitDelegate() = default;
    virtual void onMissionTrackUnitClicked(unsigned missionId) = 0;
};

// "mission_list_ctl": a mission that the hero holds, with a button to give it up.
class MissionListUnit : public CommonNode, public CallbackNodeProtocol {
public:
    MissionListUnit();
    LAYOUT_CALLBACKS(MissionListUnit, CallbackNodeProtocol);

    void initWithMissionAttId(unsigned id);
    void updateShow();
    void setChoose(bool chosen);
    unsigned getMissionId() const { return missionId_; }
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    MissionColours colours;
    MissionListUnitDelegate* delegate = nullptr;

private:
    void btnGiveupCallback(engine::Object* sender);

    unsigned missionId_ = 0;
};

// "mission_track_ctl": a mission, and what the hero has to do next. It is as high as that text needs.
class MissionTrackListUnit : public CommonNode {
public:
    MissionTrackListUnit();
    bool onAfterChildPrepared();

    void initWithMissionAttId(int id);  // an unknown mission hides the row
    int getMissionId() const { return missionId_; }
    void updateShow();
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    MissionColours colours;
    MissionTrackListUnitDelegate* delegate = nullptr;

private:
    void growBy(float height);

    int missionId_ = -1;
    CTTFLabel *title_ = nullptr, *detail_ = nullptr;
};

}  // namespace Tarnhold
