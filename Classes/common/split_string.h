// Lists of numbers and colours that are written as text.
#pragma once

#include <vector>

#include "engine/values.h"

namespace Tarnhold {

// They replace the values and return their number. A part that is no number counts as 0, and so does an empty
// one unless those are skipped; nothing follows a separator at the very end.
int SplitStringToIntVector(const char* text, char separator, std::vector<int>& values,
                           bool skipEmpty = false);
int SplitStringToFloatVector(const char* text, char separator, std::vector<float>& values,
                             bool skipEmpty = false);

// "r,g,b" and "r,g,b,a". With any other count they are false and leave the colour.
bool SplitStringToColor3B(const char* text, engine::Rgb& colour);
bool SplitStringToColor4B(const char* text, engine::Rgba& colour);

}  // namespace Tarnhold
