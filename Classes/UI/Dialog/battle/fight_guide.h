// The hero's first fight, which teaches him the stick and the keys, and what the guide says in later ones.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

class BattleKeys;
class CBattleScene;

class FightGuide : public engine::Node {
public:
    using Node::init;
    bool init(BattleKeys* keys);

    void setNewbie();
    void FlushNewbieMonster();
    void firstHasFallen();
    void guideStart();  // the time begins to run
    void guideMove();
    void guideKeyPress();
    void guideKeyRelease();
    void guideToHelper();
    void endGuide();  // the fight is over
    int newbieStep = kNoGuide;

private:
    enum NewbieStep {
        kNoGuide = -1,  // not his first fight
        kFirstMove = 0,
        kWalking = 1,
        kFirstKey = 2,
        kFirstKeyPressed = 3,
        kLastGuide = 206,
        kGuideOver = 210,
    };

    CBattleScene* scene() const;
    void showGuide(unsigned step);
    void markTarget(engine::Point place);
    void guideToFirstKey();
    void bringSecondKey();
    void teachSecondKey();
    void finishGuide();

    BattleKeys* keys_ = nullptr;
    engine::Weak<engine::Node> moveMarker_;
};

}  // namespace Tarnhold
