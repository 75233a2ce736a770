#include "Classes/common/split_string.h"

#include <cstdlib>

#include "foundation/xstring.h"

namespace Tarnhold {
namespace {

template <class Number, class Convert>
int split(const char* text, char separator, std::vector<Number>& values, bool skipEmpty, Convert convert) {
    std::vector<XString> parts;
    if (text) tovic_singlebyte::_SplitString(parts, text, separator, skipEmpty);
    values.clear();
    values.reserve(parts.size());
    for (const XString& part : parts)
        values.push_back(convert(part));
    return int(values.size());
}

}  // namespace

int SplitStringToIntVector(const char* text, char separator, std::vector<int>& values, bool skipEmpty) {
    return split(text, separator, values, skipEmpty, atoi);
}

int SplitStringToFloatVector(const char* text, char separator, std::vector<float>& values, bool skipEmpty) {
    return split(text, separator, values, skipEmpty, [](const char* part) { return strtof(part, nullptr); });
}

bool SplitStringToColor3B(const char* text, engine::Rgb& colour) {
    std::vector<int> n;
    if (SplitStringToIntVector(text, ',', n, true) != 3) return false;
    colour = {uint8_t(n[0]), uint8_t(n[1]), uint8_t(n[2])};
    return true;
}

bool SplitStringToColor4B(const char* text, engine::Rgba& colour) {
    std::vector<int> n;
    if (SplitStringToIntVector(text, ',', n, true) != 4) return false;
    colour = {uint8_t(n[0]), uint8_t(n[1]), uint8_t(n[2]), uint8_t(n[3])};
    return true;
}

}  // namespace Tarnhold
