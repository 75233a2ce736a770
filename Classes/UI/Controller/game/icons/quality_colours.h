// The colour of each quality, for the names of pets, plants and awards.
#pragma once

#include <iterator>

#include "engine/values.h"

namespace Tarnhold {

// White for a quality that has none.
constexpr engine::Rgb qualityColour(int quality) {
    constexpr engine::Rgb colours[] = {{255, 255, 255}, {20, 255, 20},  {100, 127, 208},
                                       {208, 74, 213},  {255, 255, 20}, {255, 120, 0}};
    return colours[quality >= 0 && quality < std::ssize(colours) ? quality : 0];
}

}  // namespace Tarnhold
