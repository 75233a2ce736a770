// How a model says no.
#include "Classes/common/toast.h"

#include "Classes/world/game.h"
#include "foundation/translate.h"

namespace Tarnhold {

void toastWith(const char* text, unsigned seconds) {
    game().showToast(text, seconds);
}

void closeToast() {
    game().closeToast();
}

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
    game().offerRecharge(translate("元宝不足"));
    return false;
}

bool refuseForCopper() {
    game().offerExchange("铜币不足");
    return false;
}

}  // namespace Tarnhold
