#include "Classes/UI/Controller/game/icons/BuffUnitCtl.h"

#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/device_clock.h"
#include "Classes/common/toast.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"
#include "foundation/translate.h"

namespace Tarnhold {

void BuffUnitCtl::SetData(const XString& iconPath, unsigned stackCount, int64_t endTime,
                          const XString& description) {
    description_ = description;
    showPartPicture(this, kIconTag, iconPath);
    if (auto* time = find<TimeCountCtl>(kTimeTag)) {
        const int64_t left = endTime > 0 ? secondsUntil(endTime) : 0;
        time->setVisible(left > 0);
        if (left > 0) time->countDown(left, TimeCountCtl::kTwoUnits);
    }
    setPartText(this, kCountTag, translateFormat("%d次", int(stackCount)));
    showPart(this, kCountTag, stackCount >= 2);
}

void BuffUnitCtl::SetData(const BuffAttribute* buff, unsigned stackCount, int64_t endTime) {
    if (!buff) return;
    const XString description = buff->GetDescription();
    SetData(buff->icon, stackCount, endTime, description.IsEmpty() ? buff->Name : description);
}

engine::Node* BuffUnitCtl::GetImageNode() {
    return find(kIconTag);
}

uint32_t BuffUnitCtl::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) {
    if (event == engine::touch::kClick) toastWith(description_);
    return event & getTouchFlags();
}

void BuffInfoUnitCtl::SetData(const BuffAttribute* buff) {
    const auto hero = leadHero();
    const auto pet = hero ? hero->pets->carriedPet.lock() : nullptr;
    if (!buff || !pet) return;
    XString text;
    for (unsigned slot = 0; slot < QXPetUnit::kDanSlots; ++slot) {
        const Item_InternalDan_Effector* elixir = pet->GetInternalDan(slot);
        if (!elixir || elixir->buff != buff->Guid) continue;
        const ItemAttribute* item = theAtt.table<ItemAttribute>().find(uint32_t(pet->internalDans[slot]));
        text = translateFormat("成功触发内丹：%s 获得属性：%s", item->Name.c_str(),
                               buff->GetDescriptionEx().c_str());
    }
    setPartText(this, kTextTag, text);
}

}  // namespace Tarnhold
