#include "Classes/UI/Dialog/battle/battle_time_prision_layer.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/common/UIDefine.h"
#include "Classes/subject/qx_subject_time_prision.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// "攻击：+10%", or nothing for a stat that no buff raises.
XString bonusOf(const QXTimePrisionSubject& prison, int stat) {
    constexpr int kPhysicalDefence = 5;
    const int perMille = prison.GetBuffValue(stat);
    XString text;
    if (perMille == 0) return text;
    const char* title = stat == kPhysicalDefence ? translate("防御") : BattleDataTitle(stat, true);
    text.Format("%s：+%d%%", title, perMille / 10);
    return text;
}

}  // namespace

bool CBattleTimePrisionLayer::initAfterCreate() {
    enum { kLife = 1, kAttack = 4, kDefence = 5 };
    const auto prison = leadSubject(&QXHeroUnit::timePrisionSubject);
    auto* label = find<CTTFLabel>(kBuffsTag);
    if (!prison || !label) return true;
    const XString attack = bonusOf(*prison, kAttack), defence = bonusOf(*prison, kDefence);
    const bool isLineFull = !attack.IsEmpty() && !defence.IsEmpty();
    const XString life = bonusOf(*prison, kLife);
    const XString all = attack + defence + (isLineFull && !life.IsEmpty() ? "\n" : "") + life;
    label->setString(all.IsEmpty() ? XString(translate("无")) : all);
    return true;
}

void CBattleTimePrisionLayer::SetFloor(unsigned floor) {
    if (auto* label = find<CTTFLabel>(kFloorTag)) label->setString(translateFormat("光阴狱 第 %u 层", floor));
}

}  // namespace Tarnhold
