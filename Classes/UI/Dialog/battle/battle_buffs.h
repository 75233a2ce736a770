// The hero's buffs in a fight, those that his pet leaves him, and the pet itself before the fight.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

class CommonGrid;
class CommonLayer;
class TouchOrder;
struct QXBattleBuffUnit;

class BattleBuffs : public engine::Node {
public:
    using Node::init;
    bool init(TouchOrder* touchOrder);
    void findControls(const CommonLayer& hud);
    void flushBattleBuffGrid();
    void initPetShow();
    void setPetDisapper();
    void callbackPetDisappeared();
    void onBuffGridTouched(engine::Node* cell);
    void showAttachBuffAnime();  // the pet's buffs come anew, one after the other

private:
    void showPetBuff(const QXBattleBuffUnit& buff);

    TouchOrder* touchOrder_ = nullptr;
    CommonGrid *heroBuffs_ = nullptr, *petBuffs_ = nullptr, *buffLines_ = nullptr;
    bool petGone_ = false;
};

}  // namespace Tarnhold
