// What the showcase is made of: texts, panels and buttons in the house's colours.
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

constexpr float kEdge = 16;       // to the edge of the screen
constexpr float kPopTime = 0.2f;  // s
// What lies below a layer with this word gets no clicks and no back key.
constexpr uint32_t kModal = touch::kItemWord | touch::kBackKey;

inline Rect seenArea() {
    return {view().getVisibleOrigin(), view().getVisibleSize()};
}

// ---- texts

struct TextLook {
    float size = 17;
    Rgb colour = colour::paper;
    bool bold = false, outline = false;
};

// Begins, ends or has its middle at a point, and lies around its height.
TextLabel* addText(Node* parent, const XString& text, Point place, Horizontal alignment = Horizontal::centre,
                   const TextLook& look = {});
XString withCommas(int number);  // 12,860

// ---- pictures; null when the file is missing

Sprite* addPicture(Node* parent, const XString& file, Point middle);
// Stretched to a box; the name is that of a picture in ui/parts.
NinePatch* addPart(Node* parent, const char* name, const Rect& box);
// Fills from the left.
ProgressTimer* addBar(Node* parent, const char* name, const Rect& box);

// ---- buttons

// Of any width, with a caption. Two pictures in ui/parts show it: NAME and NAME_pressed.
class Button : public MenuItem {
public:
    static Button* create(const char* name, Size size, const XString& caption, const Click& click) {
        return make<Button>(name, size, caption, click);
    }
    using MenuItem::init;
    bool init(const char* name, Size size, const XString& caption, const Click& click);

    void setLook(const char* name, Rgb captionColour);

    void setEnabled(bool enabled) override;
    void selected() override;
    void unselected() override;

private:
    Held<NinePatch> normal_, pressed_;
    TextLabel* caption_ = nullptr;
};

void addRoundButton(Node* parent, const char* icon, Point middle, const XString& caption,
                    const MenuItem::Click& click);

// ---- whole things

TextLabel* addPurse(Node* parent, const char* icon, Point corner);  // gives its amount
Node* addPlate(Node* parent, const XString& portrait);  // the hero's, top left
Layer* addMask(Node* parent);                           // dims the screen
// Pops in, in the middle of the screen, with a ribbon and a cross; (0, 0) is its bottom left corner.
Layer* addPanel(Node* parent, const XString& title, Size size, const MenuItem::Click& close);

}  // namespace showcase
