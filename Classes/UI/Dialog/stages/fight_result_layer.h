// What a fight, a dungeon or a treasure chest has earned. After a defeat it offers a way to grow stronger.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class ItemIconCtl;
struct FightFailedPrompt;
struct NetPacket_BattleAward;

class FightResultLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(FightResultLayer, CommonLayer);

    bool initAfterCreate() override;
    void setResult(const NetPacket_BattleAward& award, bool chest);
    void SetWinAnimate();  // once, where a victory has its decoration

private:
    void showHero(int experience, bool levelUp);
    void win(const NetPacket_BattleAward& award, bool chest);
    void lose();
    void setRewards(const NetPacket_BattleAward& award);
    void btnCallback(engine::Object* sender);

    std::array<ItemIconCtl*, 3> items_{};        // one that can't be built is left out
    const FightFailedPrompt* prompt_ = nullptr;  // after a defeat
};

}  // namespace Tarnhold
