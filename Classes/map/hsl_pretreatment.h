// Shifts the hue, saturation and lightness of a picture as it is loaded, so that one set of pictures serves
// many figures.
#pragma once

#include "engine/image.h"

namespace Tarnhold {

class HslPretreatment : public engine::Pretreatment {
public:
    // Hue 0 to 1 for a whole turn; the others -1 to 1.
    static HslPretreatment* create(float hue, float saturation, float lightness);
    static HslPretreatment* create(float /*value*/) { return create(0, 0, 0); }
    bool init(float hue, float saturation, float lightness);

    void DoPretreatment(engine::Image& image) override;
    void GetHashString(XString& out) const override;
    bool isEqual(const engine::Pretreatment* other) const override;

private:
    void shift(uint8_t* pixel) const;

    float hue_ = 0, saturation_ = 0, lightness_ = 0;
};

}  // namespace Tarnhold
