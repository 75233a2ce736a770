// The three calls before a fight, and the dialog that awaits the hero in the town after a lost one.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class FightFail;

// After `start` seconds it is there, and swells as it fades away. Nothing without a call.
void callOut(engine::Node* call, float start, float seconds, float fadeSeconds);

class BattleBeginLayer : public CommonLayer {
public:
    static constexpr char kLayout[] = "ui/config/battle/ui_config_battle_begin.xml";

    void doAction();  // takes two seconds; it stays, with nothing to see
};

class BattleFailLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(BattleFailLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setHint(bool hadFlask);  // above the cards

private:
    void btnCallback(engine::Object* sender);  // to the help on getting stronger

    FightFail* advice_ = nullptr;
};

}  // namespace Tarnhold
