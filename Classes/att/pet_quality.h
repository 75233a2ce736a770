// What the qualities of pets and their eggs are called.
#pragma once

#include <iterator>

#include "foundation/translate.h"

namespace Tarnhold {

inline const char* petQualityName(int quality) {
    constexpr const char* kNames[] = {"普通", "灵宠", "奇宠", "珍宠", "仙宠", "神宠"};
    return translate(quality >= 0 && quality < std::ssize(kNames) ? kNames[quality] : "未知品质");
}

}  // namespace Tarnhold
