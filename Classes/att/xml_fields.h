// Values as attributes of an XML element. A record names its attributes once, for reading and for writing:
//
//     void fields(XmlFields& x) { x("Icon", icon)("Secs", seconds).child("BD", stats); }
//
// A missing attribute reads as its type's default, and a default is not written.
#pragma once

#include "Classes/att/text_forms.h"
#include "foundation/xml.h"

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

// A text that is translated as it is read, and written as a translation key.
struct TranslatingConvert {
    static XString FromString(const XString& text) { return ConvertLanguageString(text); }
    static XString ToString(const XString& key) {
        return PropertyGridEditor::PropertyConvert<LString>::ToString({key});
    }
};

class XmlFields {
public:
    enum class IfEmpty { Drop, Keep };

    XmlFields(XmlNode& node, bool reads) : node(node), reads(reads) {}

    XmlNode& node;
    const bool reads;

    // An attribute in the text form of its type; enumerations are decimal.
    template <class T>
    XmlFields& operator()(const char* name, T& value) {
        if constexpr (std::is_enum_v<T>) {
            return decimal(name, value);
        } else {
            return as<PropertyGridEditor::PropertyConvert<T>>(name, value);
        }
    }

    template <class T>
    XmlFields& decimal(const char* name, T& value) {
        return as<PropertyGridEditor::DecimalConvert<T>>(name, value);
    }

    XmlFields& translated(const char* name, XString& text) { return as<TranslatingConvert>(name, text); }

    template <class Converter, class T>
    XmlFields& as(const char* name, T& value) {
        SerializeXmlAttCvtEx<T, Converter>(reads, node, name, value);
        return *this;
    }

    // The first child element of that name; without one, the part stays as it is. A part is an object that
    // has `fields`, or a function that takes the child's XmlFields.
    template <class Part>
    XmlFields& child(const char* name, Part&& part, IfEmpty ifEmpty = IfEmpty::Drop) {
        XmlNode* element = node.FindFirstNode(name);
        if (!element && !reads) element = node.AddNode(name);
        if (element) visit(*element, part);
        if (!reads && ifEmpty == IfEmpty::Drop) node.DelNodeIfEmpty(element);
        return *this;
    }

    // One child element for each entry; reading appends. Where entries have `IsValid`, only the valid ones
    // are kept and written.
    template <class T>
    XmlFields& children(const char* name, std::vector<T>& entries) {
        if (reads) {
            return readEach(name, [&](XmlFields& x) {
                entries.emplace_back().fields(x);
                if (!isValid(entries.back())) entries.pop_back();
            });
        }
        for (T& entry : entries) {
            if (isValid(entry)) visit(*node.AddNode(name), entry);
        }
        return *this;
    }

    // A fixed number of them: further elements are ignored, and all entries are written.
    template <class T, size_t N>
    XmlFields& children(const char* name, std::array<T, N>& entries) {
        int position = 0;
        for (T& entry : entries) {
            XmlNode* element = reads ? node.FindNextNode(position, name) : node.AddNode(name);
            if (element) visit(*element, entry);
        }
        return *this;
    }

    // For children that are never written: calls `read` with the XmlFields of each one of that name.
    template <class Read>
    XmlFields& readEach(const char* name, Read&& read) {
        for (int position = 0; XmlNode* element = reads ? node.FindNextNode(position, name) : nullptr;)
            visit(*element, read);
        return *this;
    }

private:
    template <class Part>
    void visit(XmlNode& element, Part& part) {
        XmlFields x(element, reads);
        if constexpr (std::is_invocable_v<Part&, XmlFields&>) {
            part(x);
        } else {
            part.fields(x);
        }
    }

    template <class T>
    static bool isValid(const T& entry) {
        if constexpr (requires { entry.IsValid(); }) return entry.IsValid();
        return true;
    }
};

// Fills anything that has `fields` from the element, or with read = 0 an empty element from it.
template <class T>
int SerializeXml(T& value, XmlNode& node, int read) {
    XmlFields x(node, read);
    value.fields(x);
    return 1;
}

}  // namespace Tarnhold
