// The map of the stages that can be reached from the present town. Its landscape is a wheel with a hub far
// below the screen: a finger turns it, and the hero runs on its top.
#pragma once

#include <array>
#include <optional>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/refobject.h"

namespace Tarnhold {

class ActionShape;
class CBattleDLevelChooseLayer;
class StageUnitCtl;

class CBattleStageChooseLayer : public CommonFullScreenFuncLayer {
public:
    // Why the player is led to a level.
    enum Errand { kForMission, kForMaterial, kForPotential, kErrandCount };
    static constexpr int kUnits = 15, kLayers = 8;
    static constexpr int kFirstUnitTag = 41100, kFirstLayerTag = 10001;

    CBattleStageChooseLayer();
    ~CBattleStageChooseLayer() override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void btnCloseCallback(engine::Object*) override { backKeyPressed(); }
    void backKeyPressed() override;

    void renew() override;  // shows the stages of the present town
    // Lights up the stage of this level, which its dialog will then offer first. Forgotten when the map
    // hides.
    void HighlightDLevelStage(unsigned levelId, Errand errand);
    void openDLevChoose(unsigned stageId);
    void hearFingers(bool on);  // off while a dialog lies over it

    // ---- The wheel: battle_stage_wheel.cpp

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
    void initRotateAngle(int unitIndex);  // brings the unit to the top; -1 the beginning of the way
    // Points are in the map's space, angles in degrees.
    float GetRotateAngle(engine::Point point) const;
    float GetLayerChangeAngle(int layer, engine::Point from, engine::Point to) const;

private:
    StageUnitCtl* unitAt(int index) const;
    void showHighlight(Errand errand);
    void btnChooseStageCallback(engine::Node* unit);
    void openTreasureBox(StageUnitCtl& unit);
    void OnShow();
    void showHero();
    void playShowAnim();
    void showAnimCallback();
    void guideToMission();
    void closeGuide();

    void findWheel();
    void keepUnitsLevel(float);
    void catchWheel();
    void dragWheel(const engine::Touch& touch);
    void releaseWheel(engine::Point point);
    void actionCallback();  // the wheel has come to rest
    void heroRuns(float turn);

    CBattleDLevelChooseLayer* levels_ = nullptr;        // from the first tap on a stage on
    std::array<unsigned, kErrandCount> highlighted_{};  // levels
    REF<ActionShape> hero_;
    Tovic::Subscription schedule_;

    // A layout may leave out any of them.
    std::array<engine::Node*, kLayers> layers_{};
    std::array<StageUnitCtl*, kUnits> units_{};
    engine::Point layerHome_;
    engine::Node* reference_ = nullptr;  // whose height places the hub
    std::optional<engine::Point> dragOrigin_;
    bool guides_ = false;
};

}  // namespace Tarnhold
