/*
 * Shows the portrait of one profession, counted from 1. A number outside the range leaves the row
 * as it was, and a profession without a picture of its own borrows the first one.
 */
#include "Classes/UI/Controller/game/rows/RoleCreationUnitCtl.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"

namespace Tarnhold {

void RoleCreationUnitCtl::SetUnit(int profession) {
    constexpr int kPortraitTag = 1;
    if (profession < 1 || profession > kProfessions) return;
    profession_ = profession;
    const UIDataList& portraits = uiXml().RoleCreationImgPath;
    const XString& own = portraits[profession - 1];
    showPartPicture(this, kPortraitTag, own.IsEmpty() ? portraits[0] : own);
}

}  // namespace Tarnhold
