// How values are written as text in tables, scenes and the server's documents. Reading never fails: it takes
// as much of the text as fits the form, and what is missing is 0.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "foundation/text.h"

template <class T>
struct TPoint {
    T x = 0, y = 0;

    bool operator==(const TPoint&) const = default;
};

// "%f" without the zeros at its end, but with one digit after the point. Needs 48 bytes; returns the text's
// end.
char* __ftoa(char* buffer, float value);

namespace Tarnhold {

// "LL@key" is the translation of the key; any other text stays as it is.
XString ConvertLanguageString(const XString& text);

// A text that is translated when it is shown. Files hold it as "LL@key".
struct LString {
    XString key;

    bool operator==(const LString&) const = default;
};

}  // namespace Tarnhold

namespace PropertyGridEditor {

// The text form of a type. There is one for each of these:
//   whole numbers           "31", "0x1F", "037"
//   float                   "1.5", "2e3"
//   bool                    "True", "false", "1"
//   XString, LString, _GUID
//   TPoint<int32_t>         "120; 50", also with commas, blanks or tabs between the two
//   engine::Point           "12.5;3.0", likewise
//   std::pair<_GUID, int>   "5*GUID": a count of an item
//   std::vector<uint8_t>    a block of bytes in Base64
//   other vectors, arrays   "1;2;3;"
template <class T>
struct PropertyConvert {
    static T FromString(const XString& text);
    static XString ToString(const T& value);
};

// Kinds and other enumerations: a whole number that is never hexadecimal or octal.
template <class T>
struct DecimalConvert {
    static T FromString(const XString& text) { return T(DecimalConvert<int32_t>::FromString(text)); }
    static XString ToString(const T& value) { return PropertyConvert<int32_t>::ToString(int32_t(value)); }
};
template <>
int32_t DecimalConvert<int32_t>::FromString(const XString& text);

// "1天2时3分4秒" or "1 02:03:04", in seconds.
struct TimeSecondConvert {
    static int FromString(const XString& text);
};

// "2015/3/1 20:30:00", also with "-" or "." in the date: local standard time, in seconds since 1970.
struct DateConvert {
    static int64_t FromString(const XString& text);
};

// Each element with a ";" behind it; one that has the default value leaves its place empty.
template <class List>
XString joinElements(const List& list) {
    using T = typename List::value_type;
    XString text;
    for (const T& element : list) {
        if (element != T()) text += PropertyConvert<T>::ToString(element);
        text += ';';
    }
    return text;
}

// A list skips empty places.
template <class T>
requires(!std::is_same_v<T, uint8_t>) struct PropertyConvert<std::vector<T>> {
    static std::vector<T> FromString(const XString& text) {
        const std::vector<XString> pieces = piecesOf(text, ";");
        std::vector<T> list;
        list.reserve(pieces.size());
        for (const XString& piece : pieces)
            list.push_back(PropertyConvert<T>::FromString(piece));
        return list;
    }
    static XString ToString(const std::vector<T>& list) { return joinElements(list); }
};

// An array keeps them.
template <class T, size_t N>
struct PropertyConvert<std::array<T, N>> {
    static std::array<T, N> FromString(const XString& text) {
        const std::vector<XString> pieces = piecesOf(text, ";", false);
        std::array<T, N> array{};
        for (size_t i = 0; i < N && i < pieces.size(); ++i)
            array[i] = PropertyConvert<T>::FromString(pieces[i]);
        return array;
    }
    static XString ToString(const std::array<T, N>& array) { return joinElements(array); }
};

}  // namespace PropertyGridEditor
