// Small text tools: record identifiers as text, the test for UTF-8, pieces of lists.
#pragma once

#include <compare>
#include <cstdint>
#include <cstring>
#include <functional>
#include <vector>

#include "foundation/xstring.h"

// Identifies a record of a data table, in files and on the wire. All zero: none.
struct _GUID {
    uint32_t number = 0;
    uint16_t words[2] = {};
    uint8_t bytes[8] = {};

    auto operator<=>(const _GUID&) const = default;
    explicit operator bool() const { return *this != _GUID(); }
};

template <>
struct std::hash<_GUID> {
    size_t operator()(const _GUID& id) const {
        uint64_t half[2];
        memcpy(half, &id, sizeof half);
        return (half[0] ^ half[1] * 0x9E3779B97F4A7C15) * 0x9E3779B97F4A7C15 >> 7;
    }
};

// "1A2B3C4D-00EF-abcd-0102-030405060708", with only the third group in lower case. Any case is read; a text
// that is no identifier gives none.
XString _Guid2StringA(const _GUID& id);
_GUID _String2Guid(const char* text);

// Whether the bytes (all up to the NUL when length is negative) are text of up to three bytes a character.
bool _tovicCheckUtf8(const char* text, int length = -1);

// Appends the pieces between any of the separators and returns how many strings are in out now (0 for an
// empty text). Nothing follows a separator at the very end.
int _tovicSplitStringA(const char* text, const char* separators, std::vector<XString>& out,
                       int skipEmpty = 0);
int _tovicSplitStringA(const char* text, int separator, std::vector<XString>& out, int skipEmpty = 0);

// The same as a list of their own.
inline std::vector<XString> piecesOf(const char* text, const char* separators, bool skipEmpty = true) {
    std::vector<XString> pieces;
    _tovicSplitStringA(text, separators, pieces, skipEmpty);
    return pieces;
}

// The bytes of a text file, without a byte-order mark; also returned.
XString _tovicParseString(XString& out, const void* data, unsigned length);

// Exchanges two ranges of n bytes.
void memswp(void* a, void* b, unsigned n);
