// The mission tracker at the right edge of the town: the hero's missions and those that he can take. A tap on
// one leads him there.
#pragma once

#include <optional>
#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/game/rows/mission_rows.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class BattleStageDLevelAttribute;
class CommonScrollLayer;
class CTabControlButton;
class QXMissionSubject;
enum class MissionEvent;
struct NavigateRefPopulace;

class CMissionTrackLayer : public CommonLayer, public MissionTrackListUnitDelegate {
    // ---- the panel, its handle and its list: mission_track_layer.cpp
public:
    LAYOUT_CALLBACKS(CMissionTrackLayer, CommonLayer);
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    // Mini: only the handle is seen. Hidden: not even that, until either of the two brings the tracker back.
    void setMini(bool mini, float delay, bool animate);
    bool isMini() const { return mini_; }
    void setHide(bool hide, float delay, bool animate);
    void onMissionTrackShow();

    // autoSwitchTab: it leaves a tab on which there is nothing to do.
    void updateMissionList(bool autoSwitchTab);

private:
    enum class State { Hidden, Mini, Full };

    void createHandle();
    void subscribe();
    void setState(State state, float delay, bool animate);
    bool endsSwipe(uint32_t event, const engine::Touch& finger);
    void switchToUsefulTab(const QXMissionSubject& log);
    void stackRows();
    void cutPaper(float height);
    void onMissionChanged(QXMissionSubject& log, MissionEvent event, unsigned missionId);
    void onMissionProgressed(const QXMissionSubject& log, unsigned missionId);
    void btnOpenMissionCallback(engine::Object* sender);
    void btnTabCallback(engine::Object*) { updateMissionList(false); }
    void btnHideCallback(engine::Object* sender);
    void foldAway();

    bool mini_ = true;
    engine::Node *panel_ = nullptr, *paper_ = nullptr, *handle_ = nullptr, *badge_ = nullptr;
    CommonScrollLayer* list_ = nullptr;
    CTabControlButton* tabs_ = nullptr;
    std::vector<MissionTrackListUnit*> rows_;  // from the top
    std::optional<engine::Point> slideStart_;
    Tovic::Subscription missionChanged_, levelChanged_;

    // ---- where a mission leads: mission_track_layer_way.cpp
public:
    void onMissionTrackUnitClicked(unsigned missionId) override;

    // The hero has reached the way to that level: the stage dialog opens and points it out.
    static void ShowDungeon(const BattleStageDLevelAttribute* level);
    static void ShowMaterial(const BattleStageDLevelAttribute* level);
    static void ShowQianneng(const BattleStageDLevelAttribute* level);

private:
    bool leadToFeature(unsigned missionId);
    void leadToActivity(unsigned activityId, unsigned missionId);
    void navigate(NavigateRefPopulace way);
};

}  // namespace Tarnhold
