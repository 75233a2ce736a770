#include "Classes/UI/Dialog/tower/tower_buffs.h"

#include "Classes/subject/contests/qx_subject_tower.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Stat { kLife = 1, kAttack = 4, kDefence = 5 };

}  // namespace

const char* prisonStatName(int stat) {
    switch (stat) {
        case kLife:
            return translate("生命");
        case kAttack:
            return translate("攻击");
        case kDefence:
            return translate("防御");
        default:
            return nullptr;
    }
}

XString prisonBuffText(int stat, int permille) {
    const char* name = prisonStatName(stat);
    return name ? translateFormat("%s：+%d%%", name, permille / 10) : XString(translate("无"));
}

XString prisonBuffsText(const QXTimePrisionSubject& prison) {
    const auto textOf = [&](int stat) {
        const int permille = prison.GetBuffValue(stat);
        return permille == 0 ? XString() : prisonBuffText(stat, permille);
    };
    const XString attack = textOf(kAttack), defence = textOf(kDefence), life = textOf(kLife);
    const bool isLineFull = !attack.IsEmpty() && !defence.IsEmpty();
    const XString line =
        isLineFull ? translateFormat("%s%s", attack.c_str(), defence.c_str()) : attack + defence;
    const XString all = line + (isLineFull && !life.IsEmpty() ? "\n" : "") + life;
    return all.IsEmpty() ? XString(translate("无")) : all;
}

}  // namespace Tarnhold
