// The attributes of one control in a layout: its element's, and where that has none, those of the common
// definition which it names. An empty value counts as none.
#pragma once

#include <optional>
#include <vector>

#include "engine/values.h"
#include "foundation/xml.h"

namespace Tarnhold {

// "@text" and "#text" stand for the translation of the text.
XString __replaceAtString(const XString& value);

struct ControlXml {
    const XmlNode* element = nullptr;
    const XmlNode* definition = nullptr;

    bool has(const char* name) const { return !text(name).IsEmpty(); }
    const XString& text(const char* name) const;
    XString text(const char* name, const char* otherwise) const;
    XString translated(const char* name) const { return __replaceAtString(text(name)); }
    int integer(const char* name, int otherwise = 0) const;
    bool flag(const char* name, bool otherwise = false) const { return integer(name, otherwise) != 0; }
    float number(const char* name, float otherwise = 0) const;
    std::vector<float> numbers(const char* name) const;  // between commas

    // Nothing unless it is exactly "w,h", "r,g,b", "x,y,w,h". A faulty colour or rectangle is logged.
    std::optional<engine::Size> size(const char* name) const;
    std::optional<engine::Rgb> colour(const char* name) const;
    std::optional<engine::Rect> rect(const char* name) const;

    ControlXml elementOnly() const { return {element}; }
    // For attributes that belong together: only the one of the two that gives this attribute.
    ControlXml supplierOf(const char* name) const;
};

}  // namespace Tarnhold
