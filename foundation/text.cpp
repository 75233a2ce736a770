// Record identifiers, UTF-8 and lists in texts.
#include "foundation/text.h"

#include <algorithm>
#include <array>

// Converts record identifiers to text and back, tests bytes for UTF-8, and takes lists and file
// contents apart. Both directions of the identifier code use the same five groups, so what
// _Guid2StringA writes can be read back by _String2Guid. The functions share no changing state;
// the one table they use is built at compile time.
XString _Guid2StringA(const _GUID& id) {
    const uint8_t* b = id.bytes;
    XString text;
    text.Format("%08X-%04X-%04x-%02X%02X-%02X%02X%02X%02X%02X%02X", id.number, id.words[0], id.words[1], b[0],
                b[1], b[2], b[3], b[4], b[5], b[6], b[7]);
    return text;
}

// The value of each byte as a hexadecimal digit; 16 where it is none.
static constexpr std::array<uint8_t, 256> hexDigits = [] {
    // Starting from 16 lets the test "below 16" refuse every byte that is no digit, the closing
    // NUL among them.
    std::array<uint8_t, 256> table{};
    table.fill(16);
    for (uint8_t i = 0; i < 16; ++i)
        table[uint8_t("0123456789abcdef"[i])] = table[uint8_t("0123456789ABCDEF"[i])] = i;
    return table;
}();

_GUID _String2Guid(const char* text) {
    if (!text) return {};
    while (*text == ' ' || *text == '\t' || *text == '\r' || *text == '\n')
        ++text;
    // Reads up to two digits per byte of the field: eight for number, two for a single byte. Fewer
    // are accepted, none is a failure.
    auto read = [&](auto& field, bool hyphen = false) {
        // The pointer moves on even when the hyphen is missing, possibly past the NUL. Nothing may
        // be read after a failure, which `complete` ensures.
        if (hyphen && *text++ != '-') return false;
        uint32_t value = 0;
        size_t digits = 0;
        for (; digits < 2 * sizeof field && hexDigits[uint8_t(text[digits])] < 16; ++digits)
            value = value << 4 | hexDigits[uint8_t(text[digits])];
        field = std::remove_reference_t<decltype(field)>(value);
        text += digits;
        return digits > 0;
    };
    _GUID id;
    bool complete = read(id.number) && read(id.words[0], true) && read(id.words[1], true);
    for (int i = 0; complete && i < 8; ++i)
        complete = read(id.bytes[i], i == 0 || i == 2);
    return complete ? id : _GUID();
}

bool _tovicCheckUtf8(const char* text, int length) {
    const char* end = text + (length < 0 ? strlen(text) : size_t(length));
    while (text < end) {
        const uint8_t lead = uint8_t(*text++);
        // 0xC3 announces one more byte, 0xE2 two.
        const int following = lead < 0x80 ? 0 : (lead & 0xE0) == 0xC0 ? 1 : 2;
        if (end - text < following) return false;
        for (int i = 0; i < following; ++i) {
            if ((*text++ & 0xC0) != 0x80) return false;
        }
    }
    return true;
}

int _tovicSplitStringA(const char* text, const char* separators, std::vector<XString>& out, int skipEmpty) {
    if (!text || !*text) return 0;
    while (*text) {
        const size_t length = strcspn(text, separators);
        if (length > 0 || !skipEmpty) out.emplace_back(text, int(length));
        // Steps over the separator but not over the NUL. "a,,b," gives "a", "" and "b", or just
        // "a" and "b" with skipEmpty.
        text += length + (text[length] != 0);
    }
    return int(out.size());
}

int _tovicSplitStringA(const char* text, int separator, std::vector<XString>& out, int skipEmpty) {
    const char separators[] = {char(separator), 0};
    return _tovicSplitStringA(text, separators, out, skipEmpty);
}

XString _tovicParseString(XString& out, const void* data, unsigned length) {
    auto text = static_cast<const char*>(data);
    // The length is tested first, so that a shorter file isn't read past its end.
    const bool marked = length >= 3 && memcmp(text, "\xEF\xBB\xBF", 3) == 0;
    out = marked ? XString(text + 3, int(length - 3)) : XString(text, int(length));
    return out;
}

// The ranges must not overlap.
void memswp(void* a, void* b, unsigned n) {
    auto first = static_cast<char*>(a);
    std::swap_ranges(first, first + n, static_cast<char*>(b));
}
