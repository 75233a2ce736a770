// What the configuration tells of visits.
#pragma once

#include <string>

#include "Classes/UI/Controller/layout/config_text.h"
#include "foundation/checked_format.h"

namespace Tarnhold {

// The text under that key with these names (%s) and numbers (%d), in this order; it may leave out the last
// ones. A text that asks for anything else stays as it is.
template <class... Values>
XString visitText(const char* key, Values... values) {
    const XString format = configText(key);
    const std::string given = (std::string() + ... + (std::is_integral_v<Values> ? "d;" : "s;"));
    if (sizeof...(values) == 0 || !given.starts_with(conversionsOf(format))) return format;
    XString text;
    if constexpr (sizeof...(values) > 0) text.Format(format.c_str(), values...);
    return text;
}

}  // namespace Tarnhold
