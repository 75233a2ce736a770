#include "Classes/UI/Dialog/tower/tower_floor_unit.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/tower/tower_buffs.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/composites.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

const CallbackTable<TimePrisionFloorUnit> TimePrisionFloorUnit::callbacks = {
    {"btnGift", &TimePrisionFloorUnit::onUnitClicked},
};

TimePrisionFloorUnit* TimePrisionFloorUnit::create(engine::Node* parent) {
    auto* unit = UIXMLMgr::createNodeFromCommonCtlName<TimePrisionFloorUnit>("time_prision_unit", parent);
    if (!unit) return nullptr;
    for (size_t i = 0; i < unit->colours_.size(); ++i) {
        if (const auto* part = unit->find<engine::Tintable>(kNameTag + int(i)))
            unit->colours_[i] = part->getColor();
    }
    if (auto* gift = unit->find<engine::MenuItem>(kGiftTag); gift && !gift->hasClick())
        onClick(*gift, {unit, &TimePrisionFloorUnit::onUnitClicked});
    return unit;
}

void TimePrisionFloorUnit::show(unsigned floor, bool isCurrent) {
    const TimePrisionAtt* row = rowOrNothing(contestTables().prisonFloors, floor);
    const auto prison = leadSubject(&HeroParts::timePrisionSubject);
    if (!row || !prison) return;
    const int next = prison->GetNextFloor();
    const bool passed = next < 0 || int(floor) < next, completed = prison->HasFloorComplete(floor);

    showPartPicture(this, kPictureTag, pathOrDefault(row->image, DefaultPicture::Head));
    setPartText(this, kNumberTag, numberText(floor));
    setPartText(this, kNameTag, row->name);
    setPartText(this, kBuffTag, prisonBuffText(row->buffStat, row->buffPermille));
    const char* extra = prisonStatName(row->extraStat);
    setPartText(this, kExtraTag,
                extra ? translateFormat("%s：+%d%%~%d%%", extra, row->extraMinPermille / 10,
                                        row->extraMaxPermille / 10)
                      : XString(translate("无")));
    tint(kNameTag, passed);
    tint(kBuffTag, passed);
    tint(kExtraTag, completed);
    tint(kExtraSignTag, completed);
    showPart(this, kCurrentTag, isCurrent);
    gift_ = row->giftSet;
    drawGift(passed);
}

void TimePrisionFloorUnit::tint(int tag, bool isHis) {
    constexpr engine::Rgb kGrey{100, 100, 100};
    tintPart(this, tag, isHis ? colours_[size_t(tag - kNameTag)] : kGrey);
}

// It rocks until it is fetched.
void TimePrisionFloorUnit::drawGift(bool passed) {
    using namespace engine;
    constexpr float kAngle = 15, kSeconds = 0.3f;
    const auto* set = theAtt.table<ItemSetAttribute>().find(gift_);
    showPart(this, kGiftTag, set && !passed);
    Node* icon = find(kGiftIconTag);
    if (!set || !icon) return;
    showPartPicture(this, kGiftIconTag, pathOrDefault(set->image, DefaultPicture::Item));
    icon->stopAllActions();
    icon->setRotation(0);
    icon->runAction(RepeatForever::create(
        Sequence::create(RotateBy::create(kSeconds, kAngle), RotateBy::create(kSeconds, -kAngle))));
}

void TimePrisionFloorUnit::onUnitClicked(engine::Object*) {
    openItemSetListDialog(gift_);
}

}  // namespace Tarnhold
