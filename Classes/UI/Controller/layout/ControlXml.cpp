/*
 * Looks up a control's attributes in two XML nodes, the element before the definition, and turns
 * the text found into numbers, sizes, colours and rectangles. The typed readers go through
 * text(name), so one order of precedence and one treatment of empty values holds for them.
 * supplierOf narrows the pair to a single node, for attributes that must not be mixed from both.
 */
#include "Classes/UI/Controller/layout/ControlXml.h"

#include <cstdlib>

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/common/split_string.h"
#include "foundation/translate.h"

namespace Tarnhold {
namespace {

const XString* valueIn(const XmlNode* source, const char* name) {
    const XString* value = source ? source->FindAttrib(name) : nullptr;
    return value && !value->IsEmpty() ? value : nullptr;
}

}  // namespace

XString __replaceAtString(const XString& value) {
    return value[0] == '@' || value[0] == '#' ? XString(__language_translate_utf8(value.c_str() + 1)) : value;
}

const XString& ControlXml::text(const char* name) const {
    const XString* value = valueIn(element, name);
    if (!value) value = valueIn(definition, name);
    // The reference points into the XML node or at the shared empty string, so it must not outlive
    // the parsed document.
    return value ? *value : tovic_singlebyte::__tovicGetEmptyString();
}

XString ControlXml::text(const char* name, const char* otherwise) const {
    const XString& value = text(name);
    return value.IsEmpty() ? XString(otherwise) : value;
}

int ControlXml::integer(const char* name, int otherwise) const {
    const XString& value = text(name);
    return value.IsEmpty() ? otherwise : atoi(value);
}

float ControlXml::number(const char* name, float otherwise) const {
    const XString& value = text(name);
    return value.IsEmpty() ? otherwise : strtof(value, nullptr);
}

std::vector<float> ControlXml::numbers(const char* name) const {
    std::vector<float> values;
    SplitStringToFloatVector(text(name), ',', values, true);
    return values;
}

std::optional<engine::Size> ControlXml::size(const char* name) const {
    const std::vector<float> n = numbers(name);
    return n.size() == 2 ? std::optional(engine::Size{n[0], n[1]}) : std::nullopt;
}

std::optional<engine::Rgb> ControlXml::colour(const char* name) const {
    engine::Rgb value;
    // has() comes first so that a missing attribute gives nothing quietly; only a value that is
    // present but malformed reaches the parser's log line.
    return has(name) && UIXMLMgr::parseColorData(text(name), value) ? std::optional(value) : std::nullopt;
}

std::optional<engine::Rect> ControlXml::rect(const char* name) const {
    engine::Rect value;
    return has(name) && UIXMLMgr::parseRectData(text(name), value) ? std::optional(value) : std::nullopt;
}

ControlXml ControlXml::supplierOf(const char* name) const {
    // Without a definition the element is returned even if it lacks the attribute, so a caller
    // that passed its null check still holds a node.
    return {valueIn(element, name) || !definition ? element : definition};
}

}  // namespace Tarnhold
