// Reads JSON texts, more forgivingly than the standard asks.
#include <strings.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdlib>
#include <deque>
#include <numeric>
#include <string_view>

#include "foundation/json.h"
#include "foundation/resource.h"
#include "foundation/text.h"

namespace {

// Texts come from outside: deeper ones are refused before they use up the stack.
constexpr int maxDepth = 256;

constexpr size_t usualMembers = 8;

constexpr auto nameCharacters = [] {
    std::array<bool, 256> table;
    table.fill(true);
    table[0] = false;
    for (char c : std::string_view(" \t\n\r~`!#$%^&*()-+={}[]|\\:;\"'<>,.?/"))
        table[uint8_t(c)] = false;
    return table;
}();

bool isDigit(char c, int radix = 10) {
    if (c >= 'a') c = char(c - 'a' + 'A');
    return (c >= '0' && c <= '9' && c < '0' + radix) || (radix == 16 && c >= 'A' && c <= 'F');
}

// Tells the radix by the first characters, and how many of them are not digits yet.
std::pair<int, int> radixOf(const char* at, const char* end) {
    const auto digitAt = [&](int i, int radix) { return end - at > i && isDigit(at[i], radix); };
    if (end - at < 2 || *at != '0') return {10, 0};
    if ((at[1] == 'x' || at[1] == 'X') && digitAt(2, 16)) return {16, 2};
    if ((at[1] == 'b' || at[1] == 'B') && digitAt(2, 2)) return {2, 2};
    return {digitAt(1, 8) ? 8 : 10, 0};
}

XString unescape(const char* text, const char* end) {
    XString result;
    char* out = result.GetBuffer(int(end - text));
    const char* first = out;
    while (text < end) {
        char c = *text++;
        if (c == '\\' && text < end) {
            constexpr std::string_view letters = "bfnrt", meanings = "\b\f\n\r\t";
            c = *text++;
            if (size_t i = letters.find(c); i != letters.npos) c = meanings[i];
        }
        *out++ = c;
    }
    result.ReleaseBuffer(int(out - first));
    return result;
}

REF<JsonBase> make(auto value) {
    return REF(new JsonBase(std::move(value)));
}

// Makes one object after the other. Like objects repeat their keys: then these share their texts, and are
// sorted only once.
class ObjectBuilder {
public:
    void add(std::string_view key, REF<JsonBase> value) {
        const size_t place = values.size();
        if (place == keys.size() || keys[place].view() != key) {
            keys.resize(place);
            keys.emplace_back(key.data(), int(key.size()));
            order.clear();
        }
        values.push_back(std::move(value));
    }

    JsonObject finish() {
        if (order.size() != values.size()) {
            order.resize(values.size());
            std::iota(order.begin(), order.end(), 0u);
            std::stable_sort(order.begin(), order.end(),
                             [&](size_t a, size_t b) { return keys[a] < keys[b]; });
        }
        JsonObject object;
        object.members.reserve(order.size());
        for (size_t place : order)
            object.members.emplace_back(keys[place], std::move(values[place]));
        values.clear();
        return object;
    }

private:
    std::vector<XString> keys;  // as the text has them
    std::vector<REF<JsonBase>> values;
    std::vector<size_t> order;  // their places, by key
};

// Each step gives null, or false, for a malformed text.
class Parser {
public:
    Parser(const char* text, const char* end) : at(text), end(end) {}

    const char* place() const { return at; }

    REF<JsonBase> value() {
        skipSpace();
        switch (const char c = peek()) {
            case '"':
            case '\'':
                return string();
            case '[':
                return array();
            case '{':
                return object();
            default:
                return c == '+' || c == '-' || isDigit(c) ? number() : word();
        }
    }

private:
    char peek() const { return at < end ? *at : '\0'; }
    bool take(char c) {
        if (peek() != c || at == end) return false;
        ++at;
        return true;
    }
    void skipSpace() {
        while (at < end && (*at == ' ' || *at == '\t' || *at == '\n' || *at == '\r'))
            ++at;
    }

    REF<JsonBase> string() {
        const char quote = *at++;
        const std::string_view rest(at, size_t(end - at));
        size_t length = rest.find(quote);
        const size_t escape = rest.substr(0, length).find('\\');
        if (escape != rest.npos) {
            for (length = escape; length < rest.size() && rest[length] != quote;)
                length += rest[length] == '\\' ? 2 : 1;
        }
        if (length >= rest.size()) return nullptr;
        const char* first = std::exchange(at, at + length + 1);
        return make(escape != rest.npos ? unescape(first, first + length) : XString(first, int(length)));
    }

    REF<JsonBase> word() {
        const auto matches = [this](std::string_view name) {
            if (size_t(end - at) < name.size() || strncasecmp(at, name.data(), name.size()) != 0)
                return false;
            at += name.size();
            return true;
        };
        if (matches("true")) return make(true);
        if (matches("false")) return make(false);
        if (matches("null")) return REF<JsonBase>::share(JsonBase::nothing());
        return nullptr;
    }

    REF<JsonBase> number() {
        const char* digits = at + (*at == '+' || *at == '-');
        const char* dot = std::find_if_not(digits, end, [](char c) { return isDigit(c); });
        if (dot == digits) return nullptr;
        if (dot == end || *dot != '.' || radixOf(at, end).first != 10) return make(JsonLong::read(at, end));

        constexpr std::string_view characters = "+-.eE0123456789";
        const char* last =
            std::find_if(at, end, [&](char c) { return characters.find(c) == characters.npos; });
        const std::string text(at, last);
        char* next;
        const double result = strtod(text.c_str(), &next);
        at += next - text.c_str();
        return make(result);
    }

    REF<JsonBase> array() {
        JsonArray result;
        result.members.reserve(usualMembers);
        const bool complete = members(']', [&] {
            result.members.push_back(value());
            return bool(result.members.back());
        });
        return complete ? make(std::move(result)) : nullptr;
    }

    REF<JsonBase> object() {
        if (builders.size() <= size_t(depth)) builders.resize(size_t(depth) + 1);
        ObjectBuilder& builder = builders[size_t(depth)];
        const bool complete = members('}', [&] {
            const std::string_view name = key();
            skipSpace();
            if (name.empty() || !take(':')) return false;
            REF<JsonBase> member = value();
            if (!member) return false;
            builder.add(name, std::move(member));
            return true;
        });
        return complete ? make(builder.finish()) : nullptr;
    }

    // At least one member; a separator may follow the last.
    bool members(char close, auto member) {
        ++at;
        if (++depth > maxDepth) return false;
        for (bool more = true; more;) {
            if (!member()) return false;
            skipSpace();
            more = take(',') || take(';');
            skipSpace();
            if (take(close)) {
                --depth;
                return true;
            }
        }
        return false;
    }

    std::string_view key() {
        skipSpace();
        const char quote = peek() == '"' || peek() == '\'' ? *at++ : '\0';
        const char* first = at;
        while (at < end && nameCharacters[uint8_t(*at)])
            ++at;
        const std::string_view name(first, size_t(at - first));
        return !quote || take(quote) ? name : std::string_view();
    }

    const char* at;
    const char* end;
    int depth = 0;
    std::deque<ObjectBuilder> builders;  // one for each depth
};

}  // namespace

JsonLong JsonLong::read(const char*& at, const char* end) {
    const bool minus = at < end && *at == '-';
    const bool sign = minus || (at < end && *at == '+');
    const auto [radix, prefix] = radixOf(at, end);
    uint64_t digits = 0;
    auto [next, error] = std::from_chars(at + sign + prefix, end, digits, radix);
    at = next;
    if (error == std::errc::result_out_of_range) return {-1, radix};
    return {(long long)(minus ? -digits : digits), radix};
}

const char* JsonAccessor::Parse(const char* text, int length) {
    held = REF<JsonBase>::share(JsonBase::nothing());
    if (!text) return nullptr;
    Parser parser(text, text + (length < 0 ? strlen(text) : size_t(length)));
    REF<JsonBase> parsed = parser.value();
    if (!parsed) return nullptr;
    held = parsed;
    return parser.place();
}

bool JsonAccessor::ParseFile(const char* path) {
    TvFile2Memory file;
    const char* bytes = file.Create(path, 0) ? file.Ptr() : nullptr;
    XString text;
    if (bytes) _tovicParseString(text, bytes, file.Length());
    if (bytes) file.Free();
    return Parse(text, text.GetLength());
}
