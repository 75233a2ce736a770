// The text forms of single values.
#include "Classes/att/text_forms.h"

#include <strings.h>

#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <ctime>

#include "engine/values.h"
#include "foundation/base64.h"
#include "foundation/translate.h"

namespace {

// The longest finite float in "%f" form takes 47 characters: a sign, 39 digits, the point and 6
// decimals. The 48th is for the closing zero.
constexpr int kFloatTextSize = 48;
constexpr std::string_view kKeyPrefix = "LL@";

// The range from '\t' to '\r' also covers line feed, vertical tab and form feed, whatever the
// locale.
const char* skipBlanks(const char* text) {
    while (*text == ' ' || (*text >= '\t' && *text <= '\r'))
        ++text;
    return text;
}

// Anything that is no digit gives 16, which is not below any base used here, so the closing zero
// of a text also ends a run of digits. Setting bit 0x20 folds capitals: 'F' becomes 'f', 5 behind
// 'a', hence 15.
unsigned digitOf(char c) {
    if (c >= '0' && c <= '9') return unsigned(c - '0');
    return unsigned(c | 0x20) - 'a' < 6 ? unsigned(c | 0x20) - 'a' + 10 : 16;
}

// The take functions move `text` behind the number, and leave it where it is when there is none.
uint64_t takeDigits(const char*& text, unsigned base) {
    // Too many digits wrap around modulo 2^64 instead of stopping.
    uint64_t value = 0;
    for (unsigned digit; (digit = digitOf(*text)) < base; ++text)
        value = value * base + digit;
    return value;
}

uint64_t takeDecimal(const char*& text) {
    const char* digits = skipBlanks(text);
    const bool negative = *digits == '-';
    if (negative || *digits == '+') ++digits;
    // `text` has not moved yet, not even over the blanks. Callers see from this that there was no
    // number, as for "-" or "- 5".
    if (digitOf(*digits) >= 10) return 0;
    text = digits;
    // The negation is unsigned: "-5" gives 2^64 - 5, which turns into -5 once the caller casts it
    // to a signed type.
    return negative ? -takeDigits(text, 10) : takeDigits(text, 10);
}

// Without a number strtof sets `end` to the start, so `text` stays. A number too large, such as
// "1e99", gives 0, yet `text` still moves behind it.
float takeFloat(const char*& text) {
    char* end;
    const float value = strtof(text, &end);
    text = end;
    return std::isfinite(value) ? value : 0;
}

// Only a 0 as the very first character selects octal or hexadecimal: "037" and "0x1F" are both 31,
// but "-037" is -37. "08" gives 0, since 8 ends an octal number.
uint64_t readWhole(const char* text) {
    if (text[0] != '0') return takeDecimal(text);
    if (text[1] != 'x' && text[1] != 'X') return takeDigits(text, 8);
    return takeDigits(text += 2, 16);
}

// Behind a value that ends at `at`, a run of separators leads to the next one. Null when none follows.
const char* nextValue(const char* start, const char* at, const char* separators) {
    // In "120; 50" the first number ends at ";", the run is 2 long and the result points at "50".
    // When `at` is still `start` no number was read, and what follows is not looked at.
    const size_t run = at == start ? 0 : strspn(at, separators);
    return run ? at + run : nullptr;
}

template <class Point, class Take>
Point readPoint(const char* text, Take take) {
    using Number = decltype(Point::x);
    // y is read only behind a valid x: "120" gives {120, 0}, and "; 50" gives {0, 0}.
    const char* at = text;
    const Number x = Number(take(at));
    at = nextValue(text, at, ",; \t");
    return {x, at ? Number(take(at)) : 0};
}

// One pair of functions a type; the last argument of read only chooses among them.
template <std::integral T>
T read(const XString& text, T*) {
    // The cast keeps the low bits, so "300" read as uint8_t is 44 and "-1" as uint32_t is
    // 4294967295.
    return T(readWhole(text));
}
template <std::integral T>
XString write(T value) {
    // A 64-bit number needs 20 characters at most, sign included. to_chars writes no closing zero,
    // hence the explicit length.
    char text[24];
    return XString(text, int(std::to_chars(text, std::end(text), value).ptr - text));
}

// bool is integral too, but a plain function wins over the template, so these two are chosen for
// it.
bool read(const XString& text, bool*) {
    const char* at = text;
    return strcasecmp(text, "true") == 0 || takeDecimal(at) != 0;
}
XString write(bool value) {
    return value ? "True" : "False";
}

float read(const char* text, float*) {
    return takeFloat(text);
}
XString write(float value) {
    char text[kFloatTextSize];
    return XString(text, int(__ftoa(text, value) - text));
}

XString read(const XString& text, XString*) {
    return text;
}
XString write(const XString& text) {
    return text;
}

// The prefix is optional when reading, but write puts it back: "key" and "LL@key" read alike, and
// both are written as "LL@key".
Tarnhold::LString read(const XString& text, Tarnhold::LString*) {
    return {text.view().starts_with(kKeyPrefix) ? text.Mid(kKeyPrefix.size()) : text};
}
XString write(const Tarnhold::LString& text) {
    return kKeyPrefix.data() + text.key;
}

_GUID read(const XString& text, _GUID*) {
    return _String2Guid(text);
}
XString write(const _GUID& id) {
    return _Guid2StringA(id);
}

TPoint<int32_t> read(const XString& text, TPoint<int32_t>*) {
    return readPoint<TPoint<int32_t>>(text, takeDecimal);
}
XString write(const TPoint<int32_t>& pair) {
    return write(pair.x) + "; " + write(pair.y);
}

engine::Point read(const XString& text, engine::Point*) {
    return readPoint<engine::Point>(text, takeFloat);
}
XString write(const engine::Point& point) {
    return write(point.x) + ';' + write(point.y);
}

// The count stops at "*", and blanks around the star are skipped with it, so "5 * GUID" reads like
// "5*GUID".
std::pair<_GUID, int> read(const XString& text, std::pair<_GUID, int>*) {
    const char* at = text;
    const int count = int(takeDecimal(at));
    return {_String2Guid(nextValue(text, at, "* ")), count};
}
XString write(const std::pair<_GUID, int>& goods) {
    return write(goods.second) + '*' + write(goods.first);
}

std::vector<uint8_t> read(const XString& text, std::vector<uint8_t>*) {
    return RiDazi64Dezor::Decode(text);
}
XString write(const std::vector<uint8_t>& block) {
    return RiDazi64Dezor::Encode(block.data(), block.size());
}

}  // namespace

char* __ftoa(char* buffer, float value) {
    char* end = std::to_chars(buffer, buffer + kFloatTextSize - 1, value, std::chars_format::fixed, 6).ptr;
    // Six decimals are written first, then zeros are cut as long as another digit is left behind
    // the point: "1.500000" becomes "1.5", "2.000000" becomes "2.0".
    while (end[-1] == '0' && end[-2] != '.')
        --end;
    *end = '\0';
    return end;
}

XString Tarnhold::ConvertLanguageString(const XString& text) {
    if (!text.view().starts_with(kKeyPrefix)) return text;
    return __language_translate_utf8(text.c_str() + kKeyPrefix.size());
}

namespace PropertyGridEditor {

template <class T>
T PropertyConvert<T>::FromString(const XString& text) {
    // The null pointer is never followed; its type alone picks the overload.
    return read(text, static_cast<T*>(nullptr));
}

template <class T>
XString PropertyConvert<T>::ToString(const T& value) {
    return write(value);
}

// The member templates are defined in this source file, so other sources can link only to the
// types listed here. A new type needs its read and write above and a line here; lists and arrays
// are built from these by the header.
template struct PropertyConvert<uint8_t>;
template struct PropertyConvert<int32_t>;
template struct PropertyConvert<uint32_t>;
template struct PropertyConvert<int64_t>;
template struct PropertyConvert<uint64_t>;
template struct PropertyConvert<bool>;
template struct PropertyConvert<float>;
template struct PropertyConvert<XString>;
template struct PropertyConvert<Tarnhold::LString>;
template struct PropertyConvert<_GUID>;
template struct PropertyConvert<TPoint<int32_t>>;
template struct PropertyConvert<engine::Point>;
template struct PropertyConvert<std::pair<_GUID, int>>;
template struct PropertyConvert<std::vector<uint8_t>>;

template <>
int32_t DecimalConvert<int32_t>::FromString(const XString& text) {
    // Goes past readWhole on purpose of the form: "010" is 10 here, not 8.
    const char* at = text;
    return int32_t(takeDecimal(at));
}

int TimeSecondConvert::FromString(const XString& text) {
    int days = 0, hours = 0, minutes = 0, seconds = 0;
    // Fewer than four values leads to the second form, but what the first found stays unless
    // overwritten: "1天2时3分" still gives 93780. "1 02:03:04" stops the first form after the day,
    // and the second reads it all: 93784.
    if (sscanf(text, "%d天%d时%d分%d秒", &days, &hours, &minutes, &seconds) < 4) {
        sscanf(text, "%d%*[ \t]%d:%d:%d", &days, &hours, &minutes, &seconds);
    }
    return int(((int64_t(days) * 24 + hours) * 60 + minutes) * 60 + seconds);
}

int64_t DateConvert::FromString(const XString& text) {
    tm date = {};
    int year = 0, month = 0;
    for (const char* form :
         {"%d/%d/%d%*[ \t]%d:%d:%d", "%d-%d-%d%*[ \t]%d:%d:%d", "%d.%d.%d%*[ \t]%d:%d:%d"}) {
        // The year alone fits every form, so one value proves nothing. A second shows that the
        // separator matched too.
        if (sscanf(text, form, &year, &month, &date.tm_mday, &date.tm_hour, &date.tm_min, &date.tm_sec) >= 2)
            break;
    }
    // tm counts years from 1900 and months from 0: 2015/3 becomes 115 and 2. tm_isdst stays 0, so
    // mktime takes the time as standard time.
    date.tm_year = year > 1900 ? year - 1900 : 0;
    date.tm_mon = month > 0 ? month - 1 : 0;
    return mktime(&date);
}

}  // namespace PropertyGridEditor
