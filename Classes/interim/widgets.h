// What the stand-in battle and the showcase are made of: texts, panels and buttons in the house's colours.
//
// The folder holds stand-ins: plain bodies for classes whose real screens and models are still to come. Each
// file goes when the class that it serves gets its own source file.
#pragma once

#include <functional>

#include "engine/label.h"
#include "engine/menu.h"
#include "engine/nine_patch.h"
#include "engine/progress_timer.h"
#include "engine/scene.h"
#include "engine/view.h"

namespace Tarnhold::interim {

namespace colour {
constexpr engine::Rgb paper{244, 233, 210}, dust{185, 167, 146}, gold{243, 212, 138}, jade{143, 224, 182},
    ink{29, 31, 43};
}

constexpr float kEdge = 16;       // to the edge of the screen
constexpr float kPopTime = 0.2f;  // s
constexpr int kHudZ = 0x20000000;
// What lies below a layer with this word gets no clicks and no back key.
constexpr uint32_t kModal = engine::touch::kItemWord | engine::touch::kBackKey;

inline engine::Rect seenArea() {
    return {engine::view().getVisibleOrigin(), engine::view().getVisibleSize()};
}

// ---- texts

struct TextLook {
    float size = 17;
    engine::Rgb colour = colour::paper;
    bool bold = false, outline = false;
};

// Begins, ends or has its middle at a point, and lies around its height.
engine::TextLabel* addText(engine::Node* parent, const XString& text, engine::Point place,
                           engine::Horizontal alignment = engine::Horizontal::centre,
                           const TextLook& look = {});
engine::TextLabel* addParagraph(engine::Node* parent, const XString& text, engine::Point middle, float width,
                                const TextLook& look = {20});
XString withCommas(int number);  // 12,860

// ---- pictures; null when the file is missing

engine::Sprite* addPicture(engine::Node* parent, const XString& file, engine::Point middle);
// Stretched to a box; the name is that of a picture in ui/parts.
engine::NinePatch* addPart(engine::Node* parent, const char* name, const engine::Rect& box);
// Fills from the left.
engine::ProgressTimer* addBar(engine::Node* parent, const char* name, const engine::Rect& box);

// ---- buttons

engine::MenuItem::Click onClick(std::function<void()> call);

// Of any width, with a caption. Two pictures in ui/parts show it: NAME and NAME_pressed.
class Button : public engine::MenuItem {
public:
    static Button* create(const char* name, engine::Size size, const XString& caption, const Click& click) {
        return engine::make<Button>(name, size, caption, click);
    }
    using MenuItem::init;
    bool init(const char* name, engine::Size size, const XString& caption, const Click& click);

    void setLook(const char* name, engine::Rgb captionColour);

    void setEnabled(bool enabled) override;
    void selected() override;
    void unselected() override;

private:
    engine::Held<engine::NinePatch> normal_, pressed_;
    engine::TextLabel* caption_ = nullptr;
};

Button* addButton(engine::Node* parent, const char* name, engine::Point middle, engine::Size size,
                  const XString& caption, const engine::MenuItem::Click& click);
void addRoundButton(engine::Node* parent, const char* icon, engine::Point middle, const XString& caption,
                    const engine::MenuItem::Click& click);

// ---- whole things

engine::TextLabel* addPurse(engine::Node* parent, const char* icon,
                            engine::Point corner);                      // gives its amount
engine::Node* addPlate(engine::Node* parent, const XString& portrait);  // the hero's, top left
engine::Layer* addMask(engine::Node* parent);                           // dims the screen
// Pops in, in the middle of the screen; (0, 0) is its bottom left corner. Ribbon and cross are there when
// they have a title and something to call.
engine::Layer* addPanel(engine::Node* parent, const XString& title, engine::Size size,
                        const engine::MenuItem::Click& close = {});

}  // namespace Tarnhold::interim
