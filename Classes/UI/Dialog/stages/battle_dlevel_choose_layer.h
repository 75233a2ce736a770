// The difficulty levels of a stage: what the chosen one costs and gives, and the way into its battle. A child
// of the stage map.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class BattleStageDLevelAttribute;
class CommonGrid;
class CommonPageScroll;
class CSweepLayer;
class GuildHelpLayer;
class HeroParts;

class CBattleDLevelChooseLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(CBattleDLevelChooseLayer, CommonLayer);

    // ---- Showing a stage: battle_dlevel_choose_layer.cpp

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void callbackVisibleTrue() override;
    void backKeyPressed() override { setVisible(false); }

    // The levels that the player is led to (0: none) are marked, and the last of them is chosen.
    void initBattleStage(unsigned stageId, unsigned missionLevel, unsigned materialLevel,
                         unsigned potentialLevel);
    void showDLevelStage();
    void renew() override;  // what the chosen level costs and gives

    // ---- Entering and sweeping: battle_dlevel_enter.cpp

    void btnEnterCallback(engine::Object* sender);
    bool enterLevel(const HeroParts& hero, unsigned levelId);  // without a test; false when he has to wait
    unsigned getChosenLevel() const;                           // 0: none
    void allowEntering();                                      // again, though the server has not answered

private:
    const BattleStageDLevelAttribute* levelAt(unsigned index) const;  // of the stage
    bool isOpen(unsigned index) const;
    bool isNew(unsigned index) const;
    void addLevel(unsigned index);
    void markMissions();
    void updateChooseFrame();
    void btnDlevChooseCallBack(engine::Node* cell);
    void showFirstAward(const BattleStageDLevelAttribute& level);
    void showDrops(const BattleStageDLevelAttribute& level);
    bool showExtraButton(const BattleStageDLevelAttribute& level);

    const BattleStageDLevelAttribute* testEnter(const HeroParts& hero) const;  // null comes with a word
    void btnGuildHelpCallback(engine::Object* sender);
    void btnSweepCallback(engine::Object* sender);
    void btnCleanOutCallback(engine::Object*) {}
    void btnCloseCallback(engine::Object*) { backKeyPressed(); }

    unsigned stageId_ = 0, chosen_ = 0;
    CommonGrid* levels_ = nullptr;
    CommonPageScroll* drops_ = nullptr;
    const BattleStageDLevelAttribute* dropsOf_ = nullptr;
    CSweepLayer* sweep_ = nullptr;  // these two from their first use on
    GuildHelpLayer* help_ = nullptr;
    Tovic::Subscriptions sweepNews_;
};

}  // namespace Tarnhold
