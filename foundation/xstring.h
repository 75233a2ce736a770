// The one string type of the game: a single pointer wide, copies share their characters until one is written.
#pragma once

#include <atomic>
#include <compare>
#include <concepts>
#include <cstdarg>
#include <cstdint>
#include <cstring>
#include <functional>
#include <string_view>
#include <vector>

namespace tovic_singlebyte {

// Stands directly before the characters of a buffer. A count below zero marks a locked buffer: it is never
// shared, copies take its characters.
struct XStringData {
    std::atomic<int32_t> refs;
    int32_t length;
    int32_t capacity;

    char* text() { return reinterpret_cast<char*>(this + 1); }
};

// The buffer of every empty string, and the zero bytes behind it. Ready before any global object is built.
extern constinit XStringData _TovicCoreDataNil[2];

// Holds bytes, by custom UTF-8, always with a NUL behind the last one. Positions count bytes, and -1 is "not
// found". A buffer fits its text exactly, but a text that is appended to again and again gets room to grow.
class XString {
public:
    constexpr XString() noexcept : data(_TovicCoreDataNil) {}
    XString(const char* s) : XString(s, s ? int(strlen(s)) : 0) {}
    XString(const char* s, int n);
    XString(const XString& other) : data(other.share()) {}
    XString(XString&& other) noexcept : data(other.data) { other.data = _TovicCoreDataNil; }
    ~XString() { release(); }

    XString& operator=(const XString& other);
    XString& operator=(XString&& other);
    XString& operator=(const char* s);

    operator const char*() const { return data->text(); }
    explicit operator bool() const = delete;  // would always be true: ask IsEmpty()
    const char* c_str() const { return data->text(); }
    std::string_view view() const { return {data->text(), size_t(data->length)}; }
    int GetLength() const { return data->length; }
    bool IsEmpty() const { return data->length == 0; }
    char operator[](std::integral auto i) const { return data->text()[i]; }
    void Empty();

    // For code that writes characters itself: the buffer is the string's own until the next copy.
    char* GetBuffer();
    char* GetBuffer(int minLength);
    char* GetBufferSetLength(int n);
    void ReleaseBuffer(int n = -1);  // -1: up to the first NUL
    void FreeExtra();
    void LockBuffer();
    void UnlockBuffer();

    int Find(char ch, int start = 0) const;
    int Find(const char* sub, int start = 0) const;
    int ReverseFind(char ch) const { return int(view().rfind(ch)); }
    int FindOneOf(const char* set) const { return int(view().find_first_of(part(set))); }
    XString Left(int n) const { return Mid(0, n); }
    XString Right(int n) const;
    XString Mid(int first, int n) const;
    XString Mid(int first) const { return Mid(first, GetLength()); }
    XString SpanIncluding(const char* set) const;
    XString SpanExcluding(const char* set) const;

    void TrimLeft() { TrimLeft(whiteSpace); }
    void TrimRight() { TrimRight(whiteSpace); }
    void TrimLeft(char ch);
    void TrimRight(char ch);
    void TrimLeft(const char* set);
    void TrimRight(const char* set);
    void Delete(int pos, int n = 1);
    int Insert(int pos, char ch) { return insert(pos, &ch, 1); }
    int Insert(int pos, const char* s);
    int Replace(char from, char to);
    int Replace(const char* from, const char* to);
    int Remove(char ch);
    void MakeLower();  // A to Z only

    void Format(const char* format, ...) __attribute__((format(printf, 2, 3)));
    void FormatV(const char* format, va_list args) __attribute__((format(printf, 2, 0)));

    void ConcatInPlace(int n, const char* s);
    void ConcatCopy(int n1, const char* s1, int n2, const char* s2);

    XString& operator+=(const XString& s) { return append(s.view()); }
    XString& operator+=(const char* s) { return append(part(s)); }
    XString& operator+=(char ch) { return append(part(ch)); }

    friend XString operator+(const XString& a, const XString& b) { return sum(a.view(), b.view()); }
    friend XString operator+(const XString& a, const char* b) { return sum(a.view(), part(b)); }
    friend XString operator+(const char* a, const XString& b) { return sum(part(a), b.view()); }
    friend XString operator+(const XString& a, char b) { return sum(a.view(), part(b)); }
    friend XString operator+(char a, const XString& b) { return sum(part(a), b.view()); }

    // Byte order, as strcmp has it.
    friend bool operator==(const XString& a, const XString& b) {
        return a.data == b.data || strcmp(a, b) == 0;
    }
    friend bool operator==(const XString& a, const char* b) { return strcmp(a, b ? b : "") == 0; }
    friend std::strong_ordering operator<=>(const XString& a, const XString& b) { return strcmp(a, b) <=> 0; }
    friend std::strong_ordering operator<=>(const XString& a, const char* b) {
        return strcmp(a, b ? b : "") <=> 0;
    }

private:
    static constexpr const char* whiteSpace = " \t\n\v\f\r";

    static std::string_view part(const char* s) { return s ? std::string_view(s) : std::string_view(); }
    static std::string_view part(const char& ch) { return {&ch, 1}; }
    static XString sum(std::string_view a, std::string_view b) {
        XString both;
        both.ConcatCopy(int(a.size()), a.data(), int(b.size()), b.data());
        return both;
    }

    bool isNil() const { return data == _TovicCoreDataNil; }
    bool isLocked() const { return data->refs.load(std::memory_order_relaxed) < 0 && !isNil(); }
    bool isShared() const { return data->refs.load(std::memory_order_acquire) > 1; }
    bool owns(const char* s) const { return s >= c_str() && s <= c_str() + data->capacity; }

    XStringData* share() const;
    void release() {
        if (!isNil()) drop();
    }
    void drop();
    void reallocate(int capacity);
    void setLength(int n);
    void assign(const char* s, int n);
    int insert(int pos, const char* s, int n);
    XString& append(std::string_view s) {
        ConcatInPlace(int(s.size()), s.data());
        return *this;
    }

    XStringData* data;
};

const XString& __tovicGetEmptyString();

// Appends the pieces of text between separators and returns their number. Nothing follows a separator at the
// very end. With an end the text stops there, or at its NUL when that comes first.
int _SplitString(std::vector<XString>& out, const char* text, char sep, int skipEmpty = 0,
                 const char* end = nullptr);

}  // namespace tovic_singlebyte

using tovic_singlebyte::XString;

namespace Tovic {

// For hash maps whose keys are texts: std::unordered_map<XString, T, hash_string, equal_string>. A look-up by
// const char* makes no string.
struct hash_string {
    using is_transparent = void;
    size_t operator()(const char* s) const {
        uint32_t h = 0x811C9DC5;
        for (; *s; ++s)
            h = (h * 0x01000193) ^ uint8_t(*s);
        return h;
    }
};

struct equal_string {
    using is_transparent = void;
    bool operator()(const char* a, const char* b) const { return a == b || strcmp(a, b) == 0; }
};

}  // namespace Tovic

template <>
struct std::hash<XString> : Tovic::hash_string {};

// In place, and returned.
char* strupr(char* s);
char* strrev(char* s);
