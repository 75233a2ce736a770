#include "Classes/UI/Controller/layout/control_parts.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/world/game.h"
#include "engine/label.h"
#include "engine/menu.h"
#include "engine/sprite.h"
#include "engine/texture_cache.h"
#include "foundation/checked_format.h"

namespace Tarnhold {

float percentOf(int64_t part, int64_t whole) {
    return whole > 0 ? std::clamp(float(part) * 100 / float(whole), 0.f, 100.f) : 0;
}

void showPart(const engine::Node* control, int tag, bool shown) {
    if (auto* part = findControl(control, tag)) part->setVisible(shown);
}

void enablePart(const engine::Node* control, int tag, bool enabled) {
    if (auto* part = findControl<engine::MenuItem>(control, tag)) part->setEnabled(enabled);
}

void onClick(engine::MenuItem& button, const engine::Callback<engine::Object*>& click) {
    button.setClick(click);
    button.setClickSound(game().configDoc.FindAttribValueEx("Sound/Btn"));
}

void tintPart(const engine::Node* control, int tag, engine::Rgb colour) {
    if (auto* part = findControl<engine::Tintable>(control, tag)) part->setColor(colour);
}

void dimPart(const engine::Node* control, int tag, bool dim, uint8_t grey) {
    const uint8_t light = dim ? grey : 255;
    tintPart(control, tag, {light, light, light});
}

void setPartText(const engine::Node* control, int tag, const XString& text) {
    if (auto* part = findControl<engine::Texted>(control, tag)) part->setString(text);
}

void showPartText(const engine::Node* control, int tag, const XString& text) {
    setPartText(control, tag, text);
    showPart(control, tag, true);
}

void setPartPrice(const engine::Node* control, int tag, const XString& price) {
    if (auto* label = findControl<engine::TextLabel>(control, tag)) {
        engine::TextStyle style = label->getStyle();
        const auto isTooWide = [&price, &style] {
            int width = 0, height = 0;
            engine::measureText(price, style.font, style.size, 0, width, height);
            return style.box.width > 0 && float(width) > style.box.width;
        };
        while (style.size > 1 && isTooWide())
            --style.size;
        label->setStyle(style);
    }
    setPartText(control, tag, price);
}

void showPartPicture(const engine::Node* control, int tag, const XString& path) {
    auto* holder = findControl(control, tag);
    if (!holder) return;
    if (path.IsEmpty()) {
        NodeUtil::createBgImage(holder, path);  // removes it without a complaint
    } else {
        NodeUtil::createBgImageNoDelay(holder, path);
    }
    holder->setVisible(true);
}

void changePartPicture(const engine::Node* control, int tag, const XString& path) {
    auto* sprite = findControl<engine::Sprite>(control, tag);
    if (!sprite) return showPartPicture(control, tag, path);
    sprite->setTexture(path.IsEmpty() ? nullptr : engine::textures().load(path));
    sprite->setVisible(true);
}

void frameAsChosen(engine::Node& control, int tag, bool chosen) {
    constexpr int kAboveTheParts = 100;
    if (auto* frame = control.getChildByTag(tag)) return frame->setVisible(chosen);
    auto* frame = chosen ? UIXMLMgr::createCommonCtrlByName("choose_frame") : nullptr;
    if (!frame) return;
    frame->setContentSize(control.getContentSize());
    frame->setAnchorPoint({});
    control.addChild(frame, kAboveTheParts, tag);
}

bool FormatLabel::show(const engine::Node* control, int tag, int number) {
    auto* label = findControl<engine::Texted>(control, tag);
    if (!label) return false;
    if (format_.IsEmpty()) format_ = label->getString();
    const XString text = formatWithNumber(format_, number);
    label->setString(text.IsEmpty() ? numberText(number) : text);
    return true;
}

}  // namespace Tarnhold
