// JSON texts as trees of values: the platform's shop describes its goods in them.
#pragma once

#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "foundation/refobject.h"
#include "foundation/xstring.h"

class JsonBase;

enum JSON_Type { JSON_Null, JSON_Object, JSON_Array, JSON_String, JSON_Double, JSON_Long, JSON_Boolean };

// Sorted by key. A text may bring a key several times: all are kept, the first is found.
struct JsonObject {
    std::vector<std::pair<XString, REF<JsonBase>>> members;
};

struct JsonArray {
    std::vector<REF<JsonBase>> members;
};

// 64 bits, in the radix of its text: 10, 16 (0x1F), 8 (017) or 2 (0b101).
struct JsonLong {
    JsonLong(long long value, int radix = 10) : value(value), radix(radix) {}
    static JsonLong read(const char*& at, const char* end);  // leaves at behind the number

    long long value;
    int radix;
};

class JsonBase final : public AuxIUnknown<JsonBase> {
public:
    template <class T>
    explicit JsonBase(T value) : value(std::move(value)) {}
    static REF<JsonBase> _CreateJsonBase_(JSON_Type type, const char* text);

    // What a null in a text, a missing member and a failed parse give. It answers every question, so that a
    // chain of look-ups needs no tests on its way.
    static JsonBase* nothing();

    JSON_Type GetType() const { return JSON_Type(value.index()); }

    // Members belong to their container. Null or false when there is none.
    unsigned NumMembers() const;
    JsonBase* GetMembers(unsigned i) const;
    bool GetName(unsigned i, XString& out) const;
    JsonBase* FindObject(const char* name) const;

    // False when nothing was changed.
    void Clear();
    bool Remove(unsigned i);
    bool Remove(const char* name);
    bool Insert(unsigned i, JsonBase* member);
    bool Insert(const char* name, JsonBase* member, bool replace);

    // False, with 0 or an empty text, for values that can't be converted.
    bool GetValue(double& out) const;
    bool GetValue(long long& out) const;
    bool GetValue(int& out) const;
    bool GetValue(XString& out) const;

    // Appends the value's text, each member on a line of its own behind indent + 1 tabs.
    void ToJsonString(std::string& out, int indent) const;

private:
    // In the order of JSON_Type.
    std::variant<std::monostate, JsonObject, JsonArray, XString, double, JsonLong, bool> value;
};

// Holds a value: "nothing" at first.
class JsonAccessor {
public:
    JsonAccessor(JsonBase* shared = nullptr);

    // Reads one value and returns the place behind it; null for a malformed text, and nothing is held then.
    // Forgiving: keys may be bare or in single quotes, a comma may follow the last member. A length of -1
    // means up to the NUL.
    const char* Parse(const char* text, int length = -1);
    bool ParseFile(const char* path);

    XString ToJsonString(int indent = 0) const;

    JsonBase* get() const { return held.get(); }
    JsonBase* operator->() const { return held.get(); }

private:
    REF<JsonBase> held;
};
