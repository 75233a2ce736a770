// Finding the buttons of a row.
#include "Classes/UI/Dialog/hud/button_row.h"

#include <algorithm>

#include "Classes/UI/Controller/game/MainFuncBtn.h"

namespace Tarnhold {

MainFuncBtn* firstButtonOf(const FunctionButtons& buttons, OpenMainBtnClassify function) {
    const auto found = std::ranges::find(buttons, function, &MainFuncBtn::getFuncClassify);
    return found == buttons.end() ? nullptr : *found;
}

MainFuncBtn* lastButtonOf(const FunctionButtons& buttons, OpenMainBtnClassify function) {
    const auto found =
        std::ranges::find(buttons.rbegin(), buttons.rend(), function, &MainFuncBtn::getFuncClassify);
    return found == buttons.rend() ? nullptr : *found;
}

engine::Point rightmostOf(const FunctionButtons& buttons) {
    engine::Point place;
    for (const MainFuncBtn* button : buttons) {
        if (button->getPosition().x > place.x) place = button->getPosition();
    }
    return place;
}

ButtonRow::ButtonRow(engine::Node* holder) : node(holder) {
    if (!holder) return;
    const auto children = holder->getChildren();
    for (engine::Node* child : *children) {
        if (auto* button = dynamic_cast<MainFuncBtn*>(child)) buttons.push_back(button);
    }
}

bool ButtonRow::isVisible() const {
    return node && node->isVisible();
}

void ButtonRow::setVisible(bool visible) const {
    if (node) node->setVisible(visible);
}

FunctionButtons ButtonRow::validButtons() const {
    FunctionButtons valid = buttons;
    std::erase_if(valid, [](const MainFuncBtn* button) { return !button->getValid(); });
    return valid;
}

}  // namespace Tarnhold
