// How a model says no.
#include "Classes/common/toast.h"

#include "Classes/app/GameApp.h"
#include "foundation/translate.h"

namespace Tarnhold {

void toast(const char* literal, unsigned seconds) {
    toastWith(translate(literal), seconds);
}

bool refuseWith(const char* text, unsigned seconds) {
    toastWith(text, seconds);
    return false;
}

bool refuse(const char* literal, unsigned seconds) {
    return refuseWith(translate(literal), seconds);
}

bool refuseForGold() {
    gameApp().notifyChargeGold("元宝不足");
    return false;
}

bool refuseForCopper() {
    gameApp().notifyChargeCoin("铜币不足");
    return false;
}

}  // namespace Tarnhold
