// The colour shift, pixel by pixel. The artists chose their records' values by exactly this arithmetic, short
// constants and truncation included.
#include "Classes/map/hsl_pretreatment.h"

#include <cstring>

namespace Tarnhold {

namespace {

constexpr float kTiny = 0.000005f, kSixth = 0.166667f, kThird = 0.333333f, kTwoThirds = 0.666666f;

// Towards 1 or towards 0, by a fraction of the way.
float shifted(float value, float by) {
    return value + by * (by >= 0 ? 1 - value : value);
}

float unit(float value) {
    return value > 0 ? std::min(value, 1.0f) : 0;
}

float hueOf(float r, float g, float b, float most, float range) {
    if (range < kTiny) return 0;
    const float k = 1 / range;
    if (most - r < kTiny) return k * (g - b) * kSixth + (g < b ? 1.0f : 0.0f);
    if (most - g < kTiny) return k * (b - r) * kSixth + kThird;
    return k * (r - g) * kSixth + kTwoThirds;
}

float saturationOf(float sum, float range) {
    if (sum * 0.5f < kTiny || range < kTiny) return 0;
    return sum <= 1 ? range * (1 / sum) : range / (2 - sum);
}

float channelAt(float hue, float low, float high) {
    if (hue < 0) hue += 1;
    if (hue > 1) hue -= 1;
    if (6 * hue < 1) return low + (high - low) * 6 * hue;
    if (2 * hue < 1) return high;
    if (3 * hue < 2) return low + (high - low) * (kTwoThirds - hue) * 6;
    return low;
}

uint8_t toByte(float value) {
    return uint8_t(unit(value) * 255);
}

}  // namespace

HslPretreatment* HslPretreatment::create(float hue, float saturation, float lightness) {
    return engine::make<HslPretreatment>(hue, saturation, lightness);
}

bool HslPretreatment::init(float hue, float saturation, float lightness) {
    hue_ = hue;
    saturation_ = saturation;
    lightness_ = lightness;
    return true;
}

// Most pixels of a figure's sheet are like their left neighbour.
void HslPretreatment::DoPretreatment(engine::Image& image) {
    if (!image.hasAlpha()) return;
    uint8_t* const first = image.getPixels();
    const uint8_t* const end = first + size_t(image.getWidth()) * size_t(image.getHeight()) * 4;
    uint8_t before[3] = {};
    for (uint8_t* pixel = first; pixel != end; pixel += 4) {
        if (pixel != first && std::memcmp(pixel, before, 3) == 0) {
            std::memcpy(pixel, pixel - 4, 3);
        } else {
            std::memcpy(before, pixel, 3);
            shift(pixel);
        }
    }
}

void HslPretreatment::shift(uint8_t* pixel) const {
    const auto lit = [&](int channel) { return shifted(pixel[channel] / 255.0f, lightness_); };
    const float r = lit(0), g = lit(1), b = lit(2);
    const auto [least, most] = std::minmax({r, g, b});

    float hue = unit(hueOf(r, g, b, most, most - least)) + hue_;
    if (hue > 1) hue -= 1;
    const float saturation = unit(shifted(unit(saturationOf(most + least, most - least)), saturation_));
    const float light = unit((most + least) * 0.5f);
    if (saturation < kTiny) return void(std::memset(pixel, toByte(light), 3));

    const float high = light < 0.5f ? light * (1 + saturation) : light + saturation - light * saturation;
    const float low = 2 * light - high;
    pixel[0] = toByte(channelAt(hue + kThird, low, high));
    pixel[1] = toByte(channelAt(hue, low, high));
    pixel[2] = toByte(channelAt(hue - kThird, low, high));
}

void HslPretreatment::GetHashString(XString& out) const {
    out.Format("HSL:%1.4f,%1.4f,%1.4f", hue_, saturation_, lightness_);
}

bool HslPretreatment::isEqual(const engine::Pretreatment* other) const {
    const auto near = [](float a, float b) { return std::abs(a - b) <= 0.0001f; };
    const auto* that = dynamic_cast<const HslPretreatment*>(other);
    return that && near(hue_, that->hue_) && near(saturation_, that->saturation_) &&
           near(lightness_, that->lightness_);
}

}  // namespace Tarnhold
