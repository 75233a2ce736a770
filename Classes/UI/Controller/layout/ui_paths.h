// The pictures that the lists "ImgPath" and "PathFormat" of the UI data name.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

// What stands in for a record that names no picture.
enum class DefaultPicture { Item = 0, Skill = 13, Pet = 14, Head = 20 };

// Families of pictures that differ by a number.
enum class PathFormat {
    Seedling = 0,  // by the kind of crop, like the next
    GrownPlant = 1,
    ServerState = 6,
    ServerMark = 7,
    Donation = 9,
    QualityFrame = 12,
    CropQuality = 13,
    LoginGift = 14,     // by the state of a gift for coming
    QualityBadge = 15,  // by an item's quality, and by a pet's stars - 1
    ElixirQuality = 16,
};

XString pathOrDefault(const XString& path, DefaultPicture standIn);
// Empty when the entry is missing or does not take one number.
XString formatPath(PathFormat family, int number);

}  // namespace Tarnhold
