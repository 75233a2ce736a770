// While the player waits, few frames leave the processor to those who do the work.
#pragma once

#include "Classes/app/GameApp.h"
#include "engine/director.h"

namespace Tarnhold {

inline void holdSlowFrames() {
    gameApp().frameIntervalHeld = true;
    engine::director().setFrameInterval(0.1);
}

inline void releaseSlowFrames() {
    gameApp().frameIntervalHeld = false;
    gameApp().customAnimationInterval();
}

}  // namespace Tarnhold
