#include "Classes/UI/Controller/controls/CLabelSpriteCtl.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "engine/label.h"
#include "foundation/log.h"

namespace Tarnhold {

void CLabelSpriteCtl::setString(const XString& text) {
    if (auto* label = find<engine::TextLabel>(kLabelTag)) return label->setString(text);
    logLine("CLabelSpriteCtl::setString cannot find label, tag=[%d]", getUITag());
}

void CLabelSpriteCtl::setImg(const XString& path) {
    picture_.load(path, [this](engine::Texture* texture) { showTexture(texture); });
}

void CLabelSpriteCtl::setTexture(engine::Texture* texture) {
    picture_.cancel();
    showTexture(texture);
}

void CLabelSpriteCtl::showTexture(engine::Texture* texture) {
    if (!texture) return logLine("CLabelSpriteCtl::setFuncImg cannot create pFuncImg");
    if (auto* sprite = find<engine::Sprite>(kPictureTag)) return sprite->setTexture(texture);
    logLine("CLabelSpriteCtl::setImg cannot find sprite, tag=[%d]", getUITag());
}

void CLabelSpriteCtl::setEnable(bool enabled) {
    Clickable::setEnable(enabled);
    dimPart(this, kPictureTag, !enabled, 150);
}

}  // namespace Tarnhold
