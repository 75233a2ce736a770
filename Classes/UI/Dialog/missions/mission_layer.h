// The mission book: what the hero has accepted. The chosen mission tells its story and what it gives.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/game/rows/mission_rows.h"
#include "foundation/delegate.h"

namespace engine {
class MenuItem;
}

namespace Tarnhold {

class CommonGrid;
class CommonPageScroll;
class CTTFLabel;
class MissionAttribute;
class QXMissionSubject;
enum class MissionEvent;

class CMissionLayer : public CommonFullScreenFuncLayer, public MissionListUnitDelegate {
public:
    LAYOUT_CALLBACKS(CMissionLayer, CommonFullScreenFuncLayer);
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void onMissionListUnitClicked(unsigned missionId) override;

private:
    void updateMissionList();
    bool updateMissionDesc(unsigned missionId);
    void updateAwards(const MissionAttribute& mission);
    void onMissionChanged(const QXMissionSubject& log, MissionEvent event, unsigned missionId);
    void btnGiveupCallback(engine::Object* button);
    void btnGotoCallback(engine::Object* button);

    CommonPageScroll* rows_ = nullptr;
    CTTFLabel *count_ = nullptr, *title_ = nullptr, *story_ = nullptr;
    CommonGrid* awards_ = nullptr;
    int chosen_ = -1;                       // a mission's id
    engine::Weak<engine::MenuItem> asked_;  // the button that waits for the server
    Tovic::Subscriptions changes_;
};

}  // namespace Tarnhold
