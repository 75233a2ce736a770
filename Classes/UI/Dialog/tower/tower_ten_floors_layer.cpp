#include "Classes/UI/Dialog/tower/tower_ten_floors_layer.h"

#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/app/GameApp.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kFloorTag = 9008, kGoldTag = 9010, kBoxesTag = 9011 };

}  // namespace

const CallbackTable<TimePrisonTenGuanLayer> TimePrisonTenGuanLayer::callbacks = {
    {"btnok", &TimePrisonTenGuanLayer::btnok},
    {"btnClose", &TimePrisonTenGuanLayer::btnClose},
    {"btnbox", &TimePrisonTenGuanLayer::btnbox},
};

bool TimePrisonTenGuanLayer::initAfterCreate() {
    findOrMake(boxes_, kBoxesTag);
    return true;
}

void TimePrisonTenGuanLayer::renew() {
    const auto prison = leadSubject(&HeroParts::timePrisionSubject);
    if (!prison) return;
    setPartText(this, kFloorTag,
                translateFormat("当前可挑战到%d层", int(prison->todayFloor + prison->kFloorsAtOnce)));
    if (auto* gold = find<IconValueCtl>(kGoldTag))
        gold->setString(MoneyConvert(prison->GetRandomFloorGoldBox()));
}

void TimePrisonTenGuanLayer::btnok(engine::Object* sender) {
    const auto prison = leadSubject(&HeroParts::timePrisionSubject);
    if (!prison || !prison->TestAttackRandomFloor()) return;
    if (prison->AttackRandomFloor(boxes_->getChecked())) btnClose(sender);
}

void TimePrisonTenGuanLayer::btnClose(engine::Object*) {
    gameApp().popTopmostUI(this);
}

}  // namespace Tarnhold
