// Steering the hero: taps in town, and the game pad in a battle.
#include "Classes/common/toast.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/map/shape_function.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

constexpr int kTargetEffectZ = 1 << 20;

// The device's codes of the four directions and of the buttons B, A, X, Y and start. The game numbers them in
// this order.
constexpr int kPadKeys[] = {19, 20, 21, 22, 97, 96, 99, 100, 108};
constexpr int kFirstGameKey = 100, kDirections = 4;
constexpr int kKeyDown = 10000;

}  // namespace

void QXHeroUnit::MoveAndSend(engine::Point target, engine::Action* then) {
    if (GetActionShape() && GetActionShape()->IsGray()) return toast("暂时无法移动", 5);
    screens<HeroScreens>().setsOut();
    unitMove.Init(target, then, this, true);
    if (unitMove.get_Waypoints().size() < 2) return;

    const engine::Point end = unitMove.get_Waypoints().back();
    const XString effect = game().configDoc.FindAttribValueEx("Scene/MoveTargetEffect");
    if (scene && !effect.IsEmpty()) {
        ShapeFunction::AddDelayRemoveShape(scene->get_Layer(Layer_Ground)->get_Node(), effect, end,
                                           kTargetEffectZ, 1, false);
    }
    game().netSend(kMoveTo(int(end.x), int(end.y)));
}

void QXHeroUnit::OnStickKeyChange(int state, int keyCode) {
    const int index = int(std::ranges::find(kPadKeys, keyCode) - kPadKeys);
    if (!game().battleRuns || index == std::ssize(kPadKeys)) return;
    (index < kDirections ? stickSlot_ : buttonSlot_) = (state != 0 ? kKeyDown : 0) + kFirstGameKey + index;
}

void QXHeroUnit::passOnGamePad() {
    for (int change : {stickSlot_.exchange(0), buttonSlot_.exchange(0)}) {
        if (change != 0) game().OnBattleKey(change % kKeyDown, change >= kKeyDown);
    }
}

}  // namespace Tarnhold
