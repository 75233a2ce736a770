// Rolls a text through its parent.
#include "Classes/UI/Controller/controls/CRollLabel.h"

namespace Tarnhold {

bool CRollLabel::init(const XString& text, const XString& font, float fontSize, engine::Rgb colour,
                      float speed) {
    if (!TextLabel::init(text, {font, fontSize})) return false;
    setColor(colour);
    speed_ = speed;
    return true;
}

void CRollLabel::setString(const XString& text) {
    TextLabel::setString(text);
    float width = getContentSize().width, startX = origin_.x, way = width;
    if (Node* parent = getParent()) {
        startX = parent->getContentSize().width + parent->getPosition().x + width / 2;
        way += parent->getContentSize().width;
    }
    endX_ = startX - way;
    setPosition({startX, origin_.y});
    showWithParent(true);
    scheduleUpdate();
}

void CRollLabel::update(float seconds) {
    auto [x, y] = getPosition();
    if (x > endX_) return setPosition({std::max(endX_, x - speed_ * seconds), y});
    unscheduleUpdate();
    showWithParent(false);
}

void CRollLabel::showWithParent(bool shown) {
    setVisible(shown);
    if (Node* parent = getParent()) parent->setVisible(shown);
}

}  // namespace Tarnhold
