// A row or a column of the HUD's function buttons.
#pragma once

#include <vector>

#include "engine/values.h"

namespace engine {
class Node;
}

namespace Tarnhold {

class MainFuncBtn;
enum OpenMainBtnClassify : int;

using FunctionButtons = std::vector<MainFuncBtn*>;

// Null when the function has none among them.
MainFuncBtn* firstButtonOf(const FunctionButtons& buttons, OpenMainBtnClassify function);
MainFuncBtn* lastButtonOf(const FunctionButtons& buttons, OpenMainBtnClassify function);
engine::Point rightmostOf(const FunctionButtons& buttons);

struct ButtonRow {
    ButtonRow() = default;
    explicit ButtonRow(engine::Node* holder);  // its children; null makes an empty row

    bool isVisible() const;
    void setVisible(bool visible) const;
    FunctionButtons validButtons() const;
    // The last valid button stands at the anchor, and each one before it a step further.
    void forEachPlace(auto&& use) const {
        const FunctionButtons valid = validButtons();
        engine::Point place = anchor;
        for (auto button = valid.rbegin(); button != valid.rend(); ++button, place = place + step)
            use(*button, place);
    }

    engine::Node* node = nullptr;
    FunctionButtons buttons;
    engine::Point anchor, step;
};

}  // namespace Tarnhold
