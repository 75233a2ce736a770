// Values as attributes of an XML element. A record names its attributes once, for reading and for writing:
//
//     void fields(XmlFields& x) { x("Icon", icon)("Secs", seconds).child("BD", stats); }
//
// A missing attribute reads as its type's default, and a default is not written.
#pragma once

#include <cstdint>
#include <vector>

#include "foundation/text.h"
#include "foundation/xml.h"

namespace PropertyGridEditor {

// The text form of a type: `static T FromString(const XString&)` and `static XString ToString(const T&)`.
// Whole numbers may be hexadecimal ("0x1F") or octal ("017").
template <class T>
struct PropertyConvert {
    static T FromString(const XString& text);
    static XString ToString(const T& value);
};

}  // namespace PropertyGridEditor

namespace Tarnhold {

// 1, but 0 when it reads and the attribute is missing.
template <class T, class Converter = PropertyGridEditor::PropertyConvert<T>>
int SerializeXmlAttCvtEx(int read, XmlNode& node, const char* name, T& value) {
    if (!read) {
        if (value != T()) node.AddAttrib(name) = Converter::ToString(value);
        return 1;
    }
    const XString* text = node.FindAttrib(name);
    value = text ? Converter::FromString(*text) : T();
    return text != nullptr;
}

// "LL@key" is the translation of the key; any other text stays as it is.
XString ConvertLanguageString(const XString& text);

class XmlFields {
public:
    XmlFields(XmlNode& node, bool reads) : node(node), reads(reads) {}

    XmlNode& node;
    const bool reads;

    template <class T>
    XmlFields& operator()(const char* name, T& value) {
        SerializeXmlAttCvtEx(reads, node, name, value);
        return *this;
    }
};

}  // namespace Tarnhold
