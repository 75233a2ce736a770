#include "Classes/UI/Dialog/lotteries/shoot_day_units.h"

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/activity_tables.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum ArmoryPart { kProfession = 1, kArcher, kPlace, kPrize, kLaurel };

const XString& pictureAt(const UIDataList& list, int64_t index) {
    const XString& picture = list[index];
    return picture.IsEmpty() ? list[0] : picture;
}

}  // namespace

// ---- An arrow

void ArrowUnitCtl::SetUnit(int kind) {
    enum Part { kPicture = 1, kName, kPrice };
    constexpr const char* kNames[] = {"木箭射日", "铁箭射日", "连发十箭"};
    setPartText(this, kName, translate(kNames[kind]));
    showPartPicture(this, kPicture, pictureAt(uiXml().ShootSunArrowImgPath, kind));
    const int* price = rowOrLast(activityTables().LuxuryLotteryDrawCost, kind);
    if (auto* shown = find<IconValueCtl>(kPrice); shown && price) shown->setValue(std::abs(*price));
}

void ArrowUnitCtl::setChoose(bool chosen) {
    constexpr int kFrameTag = 5;
    frameAsChosen(*this, kFrameTag, chosen);
}

// ---- An archer

void ArmoryUnitCtl::SetUnit(int place, engine::Node* descParent) {
    setPartText(this, kPlace, translateFormat("第%d名", place));
    showPartPicture(this, kLaurel, pictureAt(uiXml().ShootSunArmoryPath, place - 1));
    auto* icon = find<ItemIconCtl>(kPrize);
    const ShootSunAwardAtt* award = rowOrLast(activityTables().shootSunAwards, place - 1);
    if (!icon || !award) return;
    icon->setItemAttGuid(award->prize.item);
    icon->setItemCount(award->prize.count > 1 ? award->prize.count : 0);
    icon->setDescLayerParent(descParent);
}

void ArmoryUnitCtl::Refreshdata(const XString& name, unsigned profession) {
    setPartText(this, kArcher, name);
    showPartPicture(this, kProfession, pictureAt(uiXml().ProfessionImgPath, int64_t(profession) - 1));
    showPart(this, kProfession, profession > 0);
}

}  // namespace Tarnhold
