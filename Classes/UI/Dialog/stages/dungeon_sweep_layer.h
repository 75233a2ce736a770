// Attacks a dungeon again and again without a fight, and adds up what that earns.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CommonPageScroll;
class WheelScroll;
struct NetPacket_BattleAward;

class DungeonSweepLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(DungeonSweepLayer, CommonLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void backKeyPressed() override { hideCallback(nullptr); }

    void OnShow(unsigned sceneId, const XString& sceneFile, const XString& title);
    void AddAward(const NetPacket_BattleAward& award);  // also while nobody sees it

private:
    void AttackCallback(engine::Object*);
    void hideCallback(engine::Object*);
    bool CancelAttack();  // false when none was under way
    void SetAttackShow(bool idle);
    void ClearAward();
    void showTotals(const XString& money, const XString& experience);
    void showRound();
    void attack(float);

    unsigned sceneId_ = 0;
    XString sceneFile_;
    int64_t money_ = 0, experience_ = 0;
    unsigned round_ = 0, rounds_ = 0;  // 0 while idle
    CommonPageScroll* awards_ = nullptr;
    WheelScroll* wheel_ = nullptr;  // chooses the number of rounds
};

}  // namespace Tarnhold
