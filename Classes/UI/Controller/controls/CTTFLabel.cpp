// A label that can grow with its text.
#include "Classes/UI/Controller/controls/CTTFLabel.h"

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"

namespace Tarnhold {

CTTFLabel* CTTFLabel::create(const XString& text, const engine::TextStyle& style) {
    return engine::make<CTTFLabel>(text, style);
}

CTTFLabel* CTTFLabel::create(const CTTFLabel* source) {
    CTTFLabel* label = create(source->getString(), source->getStyle());
    if (label) label->setColor(source->getColor());
    return label;
}

void CTTFLabel::setString(const XString& text) {
    if (autoHeight_) fitHeightTo(text, extraHeight_);
    const engine::Size before = getContentSize();
    TextLabel::setString(text);
    if (getContentSize() != before) NodeUtil::updateBgImageSize(this, before);
}

void CTTFLabel::setOpacity(uint8_t opacity) {
    TextLabel::setOpacity(opacity);
    setOpacityOfChildren(*this, opacity);
}

void CTTFLabel::setDimensions(engine::Size box) {
    engine::TextStyle style = getStyle();
    style.box = box;
    setStyle(style);
}

float CTTFLabel::measureHeight(const XString& text) const {
    const engine::TextStyle& style = getStyle();
    int width = 0, height = 0;
    bool measured =
        engine::measureText(text, style.font, style.size, int(getContentSize().width), width, height);
    return measured ? float(height) : -1;
}

void CTTFLabel::fitHeightTo(const XString& text, float extra) {
    float height = measureHeight(text);
    if (height < 0) return;
    engine::Size before = getContentSize(), wanted{before.width, height + extra};
    setDimensions(wanted);
    setContentSize(wanted);
    if (wanted != before) NodeUtil::updateBgImageSize(this, before);
}

}  // namespace Tarnhold
