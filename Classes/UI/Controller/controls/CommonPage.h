// The row of dots that tells which page of a list is shown.
#pragma once

#include <limits>

#include "engine/node.h"
#include "engine/texture.h"

namespace Tarnhold {

class CommonPage : public engine::Node {
public:
    // Null when a picture is missing.
    static CommonPage* createWithData(const XString& chosenImage, const XString& normalImage,
                                      engine::Size dotSize, int dotSpacing);
    using Node::init;
    bool init(const XString& chosenImage, const XString& normalImage, engine::Size dotSize, int dotSpacing);

    // Dots count from 1, and that is their tag; 0 chooses none.
    void setPage(int count, int chosen);
    // When the dots would be wider than that, only those around the chosen one show, with smaller ones at an
    // end behind which there are more.
    void setRoom(float width) { room_ = width; }
    int getChosen() const { return chosen_; }
    void reset();

private:
    void updateShow();

    engine::Held<engine::Texture> chosenTexture_, normalTexture_;
    engine::Size dotSize_;
    int dotSpacing_ = 0, count_ = 0, chosen_ = 0;
    float room_ = std::numeric_limits<float>::max();
};

}  // namespace Tarnhold
