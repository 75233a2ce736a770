// Keeps the icon beside the tip.
#include "Classes/UI/Controller/controls/CLoadingTips.h"

#include "engine/view.h"

namespace Tarnhold {

bool CLoadingTips::init(const XString& font, float fontSize, const XString& iconPath, float offsetRatio) {
    icon_ = engine::Sprite::create(iconPath);
    if (!icon_ || !TextLabel::init(" ", {font, fontSize})) return false;
    offsetRatio_ = offsetRatio;
    addChild(icon_);
    placeIcon();
    return true;
}

void CLoadingTips::setString(const XString& text) {
    TextLabel::setString(text);
    if (icon_) placeIcon();
}

void CLoadingTips::placeIcon() {
    icon_->setPosition({-engine::view().getDesignSize().width * offsetRatio_, getStyle().size / 2});
}

}  // namespace Tarnhold
