// The words over an animation's frames: a label in the player's language, which a picture couldn't be.
#pragma once

#include "Classes/att/xml_fields.h"
#include "engine/values.h"

namespace engine {
class Sprite;
}

namespace Tarnhold {

struct FilmWords {
    XString text;
    uint32_t colour = 0;
    float size = 0, width = 0;  // text that is wider shrinks
    float height = 0;           // of its middle above the figure's feet
    bool once = false;          // it springs up and fades with a film that plays once

    // Keeps the label that a former pass has left. `feet` is the figure's place in the sprite.
    void showOn(engine::Sprite& sprite, engine::Point feet, float seconds) const;
    void follow(const engine::Sprite& sprite, engine::Point feet) const;  // with each frame

    void fields(XmlFields& x) {
        x.translated("Text", text)("Colour", colour)("Size", size)("Width", width)("Height", height);
        x("Once", once);
    }
};

}  // namespace Tarnhold
