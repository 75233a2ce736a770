// What follows a fight: a story, the result and the chests. Each is built when it is first needed.
#pragma once

#include "Classes/netpkt/packets_battle.h"
#include "engine/node.h"

namespace Tarnhold {

class CBattleResultLayer;
class CJJCResultLayer;
class CTreasureBoxLayer;
class MissionAnimateLayer;

class BattleEnding : public engine::Node {
public:
    enum StoryMode { kBeforeFight = 0, kAfterFight = 1 };

    void setResultLayer(const NetPacket_BattleCompleteResult& message, int bestCombo);
    void setJJCResultLayer(const NetPacket_JJCBattleCompleteResult& message, int bestCombo);
    void setTreasureBoxLayer();
    void showTreasureBoxLayer();
    void setCustomCoin(int gold, int copper);
    void showResultAward(const NetPacket_ResultAward& message);
    void showResultLayer(const _GUID& animation);  // a null one: at once
    bool PlayMissionAnimate(const _GUID& animation, int mode);
    void leave();
    bool areChestsToCome() const { return chestsToCome_; }
    // Who has closed them before he opened a free one sees them once more on his way out.
    bool bringChestsBack();

private:
    void onResultRead();

    CBattleResultLayer* result_ = nullptr;
    CJJCResultLayer* arenaResult_ = nullptr;
    CTreasureBoxLayer* chests_ = nullptr;
    MissionAnimateLayer* story_ = nullptr;
    bool chestsToCome_ = false, chestsMayReturn_ = false;
};

}  // namespace Tarnhold
