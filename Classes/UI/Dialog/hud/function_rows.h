// The rows of function buttons that fold away behind a toggle, and the one that pops out of the social
// button.
#pragma once

#include <functional>

#include "Classes/UI/Dialog/hud/button_row.h"
#include "engine/node.h"

namespace Tarnhold {

class CommonLayer;

class FunctionRows : public engine::Node {
public:
    int findRows(const CommonLayer& hud);  // 0, or the tag of what its layout lacks
    bool areOpen() const;                  // the main row or the column is visible
    bool isTurning() const;                // the toggle
    void move(bool unfoldMainRow, bool unfoldColumn);
    void hide();
    void turnSecondaryRow(engine::Node& source);  // out of that button, or back into it
    void closeScdBtns(bool animated);

    engine::Node* toggle = nullptr;
    ButtonRow main, column, secondary;
    ButtonRow closedColumn;  // stands in the column's place while that is folded away
    std::function<void()> onTurned;

private:
    void measure();
    void foldAtOnce();
    void turnToggle(bool open);
    void setHorEasebackOut(engine::Node& source);
    void setHorEasebackIn(engine::Node& source);

    MainFuncBtn* socialButton_ = nullptr;
};

}  // namespace Tarnhold
