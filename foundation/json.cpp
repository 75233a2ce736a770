// The values of JSON texts, and how they are written.
#include "foundation/json.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdlib>

namespace {

// Null stands for "nothing" wherever a value is handed in.
REF<JsonBase> share(JsonBase* value) {
    return REF<JsonBase>::share(value ? value : JsonBase::nothing());
}

auto findKey(auto& members, const char* name) {
    return std::lower_bound(members.begin(), members.end(), name,
                            [](const auto& member, const char* key) { return member.first < key; });
}

bool removeAt(auto& members, unsigned i) {
    if (i >= members.size()) return false;
    members.erase(members.begin() + i);
    return true;
}

XString numberText(const JsonLong& number) {
    XString text;
    switch (number.radix) {
        case 16:
            text.Format("0x%llX", number.value);
            break;
        case 8:
            text.Format("0%llo", number.value);
            break;
        case 2:
            text = "0B";
            for (auto bits = uint64_t(number.value); bits; bits >>= 1)
                text.Insert(2, char('0' + (bits & 1)));
            break;
        default:
            char digits[24];
            return {digits, int(std::to_chars(digits, std::end(digits), number.value).ptr - digits)};
    }
    return text;
}

// As "%lf" has it, at a fraction of its cost.
XString numberText(double number) {
    char digits[330];
    auto end = std::to_chars(digits, std::end(digits), number, std::chars_format::fixed, 6).ptr;
    return {digits, int(end - digits)};
}

// What follows the backslash; 0 for characters that need none.
constexpr auto escapes = [] {
    std::array<char, 256> table{};
    for (char c : std::string_view("\"/\\"))
        table[uint8_t(c)] = c;
    table['\b'] = 'b';
    table['\f'] = 'f';
    table['\n'] = 'n';
    table['\r'] = 'r';
    table['\t'] = 't';
    return table;
}();

void writeString(std::string& out, const XString& text) {
    out += '"';
    const std::string_view all = text.view();
    for (auto plain = all.begin(); plain != all.end();) {
        auto special = std::find_if(plain, all.end(), [](char c) { return escapes[uint8_t(c)] != 0; });
        out.append(plain, special);
        if (special == all.end()) break;
        out += '\\';
        out += escapes[uint8_t(*special)];
        plain = special + 1;
    }
    out += '"';
}

void writeMember(std::string& out, const REF<JsonBase>& member, int indent) {
    member->ToJsonString(out, indent);
}
void writeMember(std::string& out, const std::pair<XString, REF<JsonBase>>& member, int indent) {
    out.append("\"").append(member.first.view()).append("\":");
    writeMember(out, member.second, indent);
}

void writeMembers(std::string& out, const char* brackets, const auto& members, int indent) {
    const bool lines = indent >= 0;
    const size_t tabs = lines ? size_t(indent) : 0;
    if (indent >= 1) out.append("\n").append(tabs, '\t');
    out += brackets[0];
    if (lines) out += '\n';
    for (size_t i = 0; i < members.size(); ++i) {
        if (lines) out.append(tabs + 1, '\t');
        writeMember(out, members[i], indent + 1);
        if (i + 1 < members.size()) out += ',';
        if (lines) out += '\n';
    }
    out.append(tabs, '\t');
    out += brackets[1];
}

}  // namespace

// Never destroyed: global objects may hold it to the end.
JsonBase* JsonBase::nothing() {
    static JsonBase* const instance = new JsonBase(std::monostate());
    return instance;
}

REF<JsonBase> JsonBase::_CreateJsonBase_(JSON_Type type, const char* text) {
    if (!text) text = "";
    switch (type) {
        case JSON_Object:
            return REF(new JsonBase(JsonObject()));
        case JSON_Array:
            return REF(new JsonBase(JsonArray()));
        case JSON_String:
            return REF(new JsonBase(XString(text)));
        case JSON_Double:
            return REF(new JsonBase(strtod(text, nullptr)));
        case JSON_Long:
            return REF(new JsonBase(JsonLong::read(text, text + strlen(text))));
        case JSON_Boolean:
            return REF(new JsonBase(atoi(text) != 0));
        default:
            return share(nullptr);
    }
}

unsigned JsonBase::NumMembers() const {
    if (auto object = std::get_if<JsonObject>(&value)) return unsigned(object->members.size());
    if (auto array = std::get_if<JsonArray>(&value)) return unsigned(array->members.size());
    return 0;
}

JsonBase* JsonBase::GetMembers(unsigned i) const {
    if (i >= NumMembers()) return nullptr;
    if (auto object = std::get_if<JsonObject>(&value)) return object->members[i].second.get();
    return std::get<JsonArray>(value).members[i].get();
}

bool JsonBase::GetName(unsigned i, XString& out) const {
    auto object = std::get_if<JsonObject>(&value);
    const bool found = object && i < object->members.size();
    out = found ? object->members[i].first : XString();
    return found;
}

JsonBase* JsonBase::FindObject(const char* name) const {
    auto object = std::get_if<JsonObject>(&value);
    if (!object) return nullptr;
    auto place = findKey(object->members, name);
    return place != object->members.end() && place->first == name ? place->second.get() : nullptr;
}

void JsonBase::Clear() {
    if (auto object = std::get_if<JsonObject>(&value)) object->members.clear();
    if (auto array = std::get_if<JsonArray>(&value)) array->members.clear();
}

bool JsonBase::Remove(unsigned i) {
    if (auto object = std::get_if<JsonObject>(&value)) return removeAt(object->members, i);
    if (auto array = std::get_if<JsonArray>(&value)) return removeAt(array->members, i);
    return false;
}

bool JsonBase::Remove(const char* name) {
    if (!FindObject(name)) return false;
    auto& members = std::get<JsonObject>(value).members;
    members.erase(findKey(members, name));
    return true;
}

bool JsonBase::Insert(unsigned i, JsonBase* member) {
    auto array = std::get_if<JsonArray>(&value);
    if (!array) return false;
    array->members.insert(array->members.begin() + std::min(i, NumMembers()), share(member));
    return true;
}

bool JsonBase::Insert(const char* name, JsonBase* member, bool replace) {
    auto object = std::get_if<JsonObject>(&value);
    if (!object) return false;
    REF<JsonBase> shared = share(member);
    auto place = findKey(object->members, name);
    if (place == object->members.end() || place->first != name) {
        object->members.emplace(place, name, shared);
        return true;
    }
    if (replace) place->second = shared;
    return place->second == shared;
}

bool JsonBase::GetValue(double& out) const {
    out = 0;
    if (auto text = std::get_if<XString>(&value)) out = strtod(*text, nullptr);
    if (auto number = std::get_if<double>(&value)) out = *number;
    if (auto number = std::get_if<JsonLong>(&value)) out = double(number->value);
    if (auto flag = std::get_if<bool>(&value)) out = *flag;
    return GetType() >= JSON_String;
}

bool JsonBase::GetValue(long long& out) const {
    out = 0;
    if (auto text = std::get_if<XString>(&value)) out = atoll(*text);
    if (auto number = std::get_if<double>(&value))
        out = std::abs(*number) < 0x1p63 ? (long long)(*number) : 0;
    if (auto number = std::get_if<JsonLong>(&value)) out = number->value;
    if (auto flag = std::get_if<bool>(&value)) out = *flag;
    return GetType() >= JSON_String;
}

bool JsonBase::GetValue(int& out) const {
    long long wide = 0;
    const bool converted = GetValue(wide);
    out = int(wide);
    return converted;
}

bool JsonBase::GetValue(XString& out) const {
    out.Empty();
    if (auto text = std::get_if<XString>(&value)) out = *text;
    if (auto number = std::get_if<double>(&value)) out = numberText(*number);
    if (auto number = std::get_if<JsonLong>(&value)) out = numberText(*number);
    if (auto flag = std::get_if<bool>(&value)) out = *flag ? "true" : "false";
    return GetType() != JSON_Object && GetType() != JSON_Array;
}

void JsonBase::ToJsonString(std::string& out, int indent) const {
    if (GetType() == JSON_Null) {
        out += "null";
    } else if (auto object = std::get_if<JsonObject>(&value)) {
        writeMembers(out, "{}", object->members, indent);
    } else if (auto array = std::get_if<JsonArray>(&value)) {
        writeMembers(out, "[]", array->members, indent);
    } else if (auto text = std::get_if<XString>(&value)) {
        writeString(out, *text);
    } else {
        XString number;
        GetValue(number);
        out += number.view();
    }
}

JsonAccessor::JsonAccessor(JsonBase* shared) : held(share(shared)) {}

XString JsonAccessor::ToJsonString(int indent) const {
    std::string text;
    held->ToJsonString(text, indent);
    return {text.data(), int(text.size())};
}
