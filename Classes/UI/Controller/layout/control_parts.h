// Fills the parts of a composite control by their tags. A part that its layout leaves out is skipped.
#pragma once

#include "Classes/common/UIDefine.h"
#include "engine/node.h"

namespace engine {
class MenuItem;
}

namespace Tarnhold {

float percentOf(int64_t part, int64_t whole);  // for a bar: 0 to 100

void showPart(const engine::Node* control, int tag, bool shown);
void enablePart(const engine::Node* control, int tag, bool enabled);  // a button
// For a button whose layout names no callback: it clicks like the others.
void onClick(engine::MenuItem& button, const engine::Callback<engine::Object*>& click);
void tintPart(const engine::Node* control, int tag, engine::Rgb colour);
// To that grey, or back to its own colours.
void dimPart(const engine::Node* control, int tag, bool dim, uint8_t grey);

// Of a label or a text button. The second also shows the part.
void setPartText(const engine::Node* control, int tag, const XString& text);
void showPartText(const engine::Node* control, int tag, const XString& text);
// A price as others write it, in any currency. A long one gets smaller letters: cut off, it would read as a
// lower one.
void setPartPrice(const engine::Node* control, int tag, const XString& price);

// Shows the part with this picture as its background, loaded at once. An empty path leaves it blank.
void showPartPicture(const engine::Node* control, int tag, const XString& path);
// The same for what is a picture itself: where the layout has a sprite, this takes the place of its own.
void changePartPicture(const engine::Node* control, int tag, const XString& path);

// Shows or hides a frame around the whole control. It becomes the child with that tag when first shown.
void frameAsChosen(engine::Node& control, int tag, bool chosen);

// A label whose text in the layout is a format for one number.
class FormatLabel {
public:
    bool show(const engine::Node* control, int tag, int number);  // false without the label

private:
    XString format_;  // the first number overwrites it in the label
};

}  // namespace Tarnhold
