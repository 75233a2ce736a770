// What the descriptions of items, pets and skills share: rows that are stacked from the top, above up to four
// buttons.
#pragma once

#include <array>
#include <vector>

#include "Classes/UI/Controller/controls/AnchoredPopup.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CMenuTTFLabel;
class CTTFLabel;

// Rows and buttons are direct children. The layout gives the buttons two rows of two; its margin below them
// is also the one above the first row.
class DescPanel : public AnchoredPopup {
public:
    static constexpr int kFirstButtonTag = 20;
    LAYOUT_CALLBACKS(DescPanel, AnchoredPopup);

protected:
    // What a button says, and the callback of the dialog around the icon that it calls, if any.
    struct ButtonKind {
        const char* caption;
        const char* callback = nullptr;
    };

    // The lines have the tags from 1 on. False, with a log line, when one of them or a button is missing.
    bool findControls(int lineCount);
    CTTFLabel* line(int tag) const { return lines_[size_t(tag - 1)]; }
    void setLine(int tag, const XString& text);                    // an empty text hides it
    static XString figureText(const char* title, int64_t number);  // "等级: 12"

    // Shows as many buttons, in the lower row while they fit there.
    void setCaptions(const std::vector<const char*>& literals);
    virtual void onButton(size_t /*index*/) {}  // one of those that are shown

    // Gives the panel the height for the visible rows, `spare` points and the buttons, and stacks the rows.
    // A grid counts as far as its units are visible. Returns where the last row ends.
    float stackRows(const std::vector<engine::Node*>& rows, float spare = 0);
    void stackLines();  // when they are all its rows

private:
    void btnCallback(engine::Object* sender);

    std::vector<CTTFLabel*> lines_;
    std::array<CMenuTTFLabel*, 4> buttons_{};
    std::array<engine::Point, 4> homes_;
    float margin_ = 0;
};

}  // namespace Tarnhold
