// Steering the hero: taps in town, and the game pad in a battle.
#include "Classes/GameApp.h"
#include "Classes/UI/Dialog/Fight/battle_main_scene.h"
#include "Classes/unit/qx_herounit.h"

namespace Tarnhold {

namespace {

// The device's codes of the four directions and of the buttons B, A, X, Y and start. The game numbers them in
// this order.
constexpr int kPadKeys[] = {19, 20, 21, 22, 97, 96, 99, 100, 108};
constexpr int kFirstGameKey = 100, kDirections = 4;
constexpr int kKeyDown = 10000;

}  // namespace

void QXHeroUnit::OnStickKeyChange(int state, int keyCode) {
    const int index = int(std::ranges::find(kPadKeys, keyCode) - kPadKeys);
    if (!gameApp().battleRuns || index == std::ssize(kPadKeys)) return;
    (index < kDirections ? stickSlot_ : buttonSlot_) = (state != 0 ? kKeyDown : 0) + kFirstGameKey + index;
}

void QXHeroUnit::passOnGamePad() {
    for (int change : {stickSlot_.exchange(0), buttonSlot_.exchange(0)}) {
        CBattleScene* battle = change != 0 ? gameApp().battleScene.get() : nullptr;
        if (!battle) continue;
        change >= kKeyDown ? battle->OnMoveByKeyboard(change - kKeyDown) : battle->OnMoveStopByKeyboard(change);
    }
}

}  // namespace Tarnhold
