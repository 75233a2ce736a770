#include "Classes/UI/Dialog/activities/activity_unit_btn.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "engine/sprite.h"

namespace Tarnhold {

void ActivityUnitBtn::setData(int kind, const XString& title, const XString& icon,
                              const XString& layoutPath) {
    kind_ = kind;
    layoutPath_ = layoutPath;
    selected_ = false;
    showPartText(this, kTitleTag, title);
    showPart(this, kIconTag, !icon.IsEmpty());
    icon.IsEmpty() ? icon_.cancel() : icon_.showOn(find<engine::Sprite>(kIconTag), icon);
}

void ActivityUnitBtn::setListener(const engine::MenuItem::Click& listener) {
    if (auto* face = find<engine::MenuItem>(kFaceTag)) onClick(*face, listener);
}

void ActivityUnitBtn::onSelect(bool selected) {
    constexpr engine::Rgb kChosen{255, 246, 0}, kOther{207, 207, 207};
    constexpr int kFaceZ = -3, kFacePictureTag = -2;
    selected_ = selected;
    NodeUtil::createBgImage(find(kFaceTag),
                            selected ? "ui/image/function/achievement/select_btn.png"
                                     : "ui/image/function/achievement/unselect_btn.png",
                            {}, kFaceZ, kFacePictureTag);
    tintPart(this, kTitleTag, selected ? kChosen : kOther);
}

}  // namespace Tarnhold
