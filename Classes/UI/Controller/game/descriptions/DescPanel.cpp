// Lays out the rows and buttons of a description.
#include "Classes/UI/Controller/game/descriptions/DescPanel.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

using engine::Node;

namespace {

float heightInUse(const Node& row) {
    if (!row.isVisible()) return 0;
    auto* grid = dynamic_cast<const CommonGrid*>(&row);
    if (!grid) return row.getContentSize().height;
    float height = 0;
    for (const Node* unit : grid->getUnits())
        height += heightInUse(*unit);
    return height;
}

float bottomOf(const Node& node) {
    return node.getPosition().y - (node.isAnchorIgnored() ? 0 : node.getAnchorInPoints().y);
}

float topOf(const Node& node) {
    return bottomOf(node) + node.getContentSize().height;
}

}  // namespace

const CallbackTable<DescPanel> DescPanel::callbacks = {{"btnCallback", &DescPanel::btnCallback}};

bool DescPanel::findControls(int lineCount) {
    lines_.resize(size_t(lineCount));
    for (int tag = 1; tag <= lineCount; ++tag) {
        if (!need(lines_[size_t(tag - 1)], tag)) return false;
    }
    for (size_t i = 0; i < buttons_.size(); ++i) {
        if (!need(buttons_[i], kFirstButtonTag + int(i))) return false;
        homes_[i] = buttons_[i]->getPosition();
        buttons_[i]->setVisible(false);
    }
    margin_ = bottomOf(*buttons_[2]);
    constexpr int kUnusedTag = 9999;
    showPart(this, kUnusedTag, false);
    return true;
}

// ---- Rows

void DescPanel::setLine(int tag, const XString& text) {
    line(tag)->setVisible(!text.IsEmpty());
    if (!text.IsEmpty()) line(tag)->setString(text);
}

XString DescPanel::figureText(const char* title, int64_t number) {
    return XString(translate(title)) + " " + numberText(number);
}

float DescPanel::stackRows(const std::vector<Node*>& rows, float spare) {
    const float buttons = buttons_[0]->isVisible() ? topOf(*buttons_[0]) : 0;
    float y = buttons + margin_ + spare;
    for (const Node* row : rows)
        y += heightInUse(*row);

    NodeUtil::resizeWithBackground(this, {getContentSize().width, y + margin_});
    for (Node* row : rows) {
        row->setPosition(row->getPosition() + engine::Point{0, y - topOf(*row)});
        y -= heightInUse(*row);
    }
    return y;
}

void DescPanel::stackLines() {
    stackRows({lines_.begin(), lines_.end()});
}

// ---- Buttons

void DescPanel::setCaptions(const std::vector<const char*>& literals) {
    const size_t count = literals.size();
    for (size_t i = 0; i < buttons_.size(); ++i) {
        buttons_[i]->setVisible(i < count);
        if (i < count) buttons_[i]->setString(translate(literals[i]));
    }
    const size_t row = count > 2 ? 0 : 2;
    buttons_[0]->setPosition(count == 1 ? (homes_[2] + homes_[3]) * 0.5f : homes_[row]);
    buttons_[1]->setPosition(homes_[row + 1]);
}

void DescPanel::btnCallback(engine::Object* sender) {
    const auto pressed = std::ranges::find(buttons_, sender);
    if (pressed == buttons_.end() || !(*pressed)->isVisible() || !leadHero()) return;
    onButton(size_t(pressed - buttons_.begin()));
}

}  // namespace Tarnhold
