// What the showcase's screens are made of: texts, panels and buttons in the colours of the house.
#pragma once

#include "engine/label.h"
#include "engine/menu.h"
#include "engine/nine_patch.h"
#include "engine/progress_timer.h"
#include "engine/scene.h"
#include "engine/view.h"

namespace showcase {

using namespace engine;

namespace colour {
constexpr Rgb paper{244, 233, 210}, dust{185, 167, 146}, gold{243, 212, 138}, jade{143, 224, 182},
    ink{29, 31, 43};
}

struct TextLook {
    float size = 17;
    Rgb colour = colour::paper;
    bool bold = false, outline = false;
};

// Begins, ends or has its middle at a point, and lies around its height.
TextLabel* addText(Node* parent, const XString& text, Point place, Horizontal alignment,
                   const TextLook& look = {});
Sprite* addPicture(Node* parent, const XString& file, Point middle);
// Stretched to a box; the name is that of a picture in ui/parts.
NinePatch* addPart(Node* parent, const char* name, const Rect& box);
// Fills from the left.
ProgressTimer* addBar(Node* parent, const char* name, const Rect& box);

// Of any width, with a caption. Two pictures in ui/parts show it: NAME and NAME_pressed.
class Button : public MenuItem {
public:
    static Button* create(const char* name, Size size, const XString& caption, const Click& click) {
        return make<Button>(name, size, caption, click);
    }
    using MenuItem::init;
    bool init(const char* name, Size size, const XString& caption, const Click& click);

    // Other pictures.
    void setLook(const char* name, Rgb captionColour);

    void setEnabled(bool enabled) override;
    void selected() override;
    void unselected() override;

private:
    Held<NinePatch> normal_, pressed_;
    TextLabel* caption_ = nullptr;
};

}  // namespace showcase
