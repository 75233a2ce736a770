// Two rivals of the arena: their heads fly in from both sides before the fight, and later one of them has
// won.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class JJCEffectLayer : public CommonLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override;      // shown for the first time, they meet; then, the result
    void initRivalImage(unsigned id, bool npc);  // a monster's id, or a hero's profession

    bool won = false;

private:
    void meet();
    void showResult();

    bool isFirstShow_ = true;
    engine::Point heroHome_, rivalHome_;
};

}  // namespace Tarnhold
