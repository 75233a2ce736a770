// Buffers of the game's strings: exact sizes, shared until written.
#include "foundation/xstring.h"

#include <algorithm>
#include <cstdio>
#include <memory>
#include <new>
#include <utility>

namespace tovic_singlebyte {

// Manages the counted buffers behind XString and builds its editing and searching on them. Copies
// share a buffer; a method that changes characters first gets one of its own through GetBuffer,
// reallocate or assign, then sets the length and the NUL together in setLength. Empty strings can
// point to the static pair here, whose count of -1 keeps it out of the counting and whose second
// element supplies the zero byte they show as text. Where a buffer is replaced, the new one is
// filled before the old one is released, as the source may lie in the old one.
constinit XStringData _TovicCoreDataNil[2] = {{-1, 0, 0}, {0, 0, 0}};

namespace {

XStringData* allocate(int capacity) {
    void* block = ::operator new(sizeof(XStringData) + size_t(capacity) + 1);
    auto* data = new (block) XStringData{1, 0, capacity};
    data->text()[0] = 0;
    return data;
}

// A length of zero or less gives the common empty buffer without touching s, which may then be
// null.
XStringData* allocate(const char* s, int n) {
    if (n <= 0) return _TovicCoreDataNil;
    XStringData* data = allocate(n);
    memcpy(data->text(), s, size_t(n));
    data->text()[n] = 0;
    data->length = n;
    return data;
}

}  // namespace

XString::XString(const char* s, int n) : data(allocate(s, n)) {}

XStringData* XString::share() const {
    // Covers the common empty buffer as well as locked ones: for length 0, allocate simply returns
    // the common one again.
    if (data->refs.load(std::memory_order_relaxed) < 0) return allocate(c_str(), GetLength());
    data->refs.fetch_add(1, std::memory_order_relaxed);
    return data;
}

void XString::drop() {
    // If another holder lets go between the check and the subtraction, fetch_sub returns 1 and
    // this string deletes the buffer. A sole owner, locked or not, skips the subtraction.
    if (isShared() && data->refs.fetch_sub(1, std::memory_order_acq_rel) > 1) return;
    ::operator delete(data);
}

// Moves the characters into a buffer of this string alone.
void XString::reallocate(int capacity) {
    // Taking the larger value means that a small request cannot cut the text.
    XStringData* own = allocate(std::max(capacity, GetLength()));
    memcpy(own->text(), c_str(), size_t(GetLength()) + 1);
    own->length = GetLength();
    release();
    data = own;
}

// For strings with a buffer of their own; the empty one has no room but for nothing.
void XString::setLength(int n) {
    // The common empty buffer must not be written to. For others, n may not exceed the capacity.
    if (isNil()) return;
    data->length = n;
    data->text()[n] = 0;
}

void XString::assign(const char* s, int n) {
    if (isShared() || data->capacity < n) {
        XStringData* own = allocate(s, n);
        release();
        data = own;
        return;
    }
    // The source may overlap the target: assigning c_str() + 2 of "abcd" moves "cd" to the front,
    // hence memmove.
    if (n > 0) memmove(data->text(), s, size_t(n));
    setLength(n);
}

XString& XString::operator=(const XString& other) {
    if (data == other.data) return *this;
    // A locked buffer on either side forces a copy of the characters, since such a buffer is not
    // shared.
    if (isLocked() || other.isLocked() || other.IsEmpty()) {
        assign(other, other.GetLength());
        return *this;
    }
    XStringData* shared = other.share();
    release();
    data = shared;
    return *this;
}

XString& XString::operator=(XString&& other) {
    if (isLocked() || other.IsEmpty()) return *this = other;
    if (this == &other) return *this;
    release();
    data = std::exchange(other.data, _TovicCoreDataNil);
    return *this;
}

XString& XString::operator=(const char* s) {
    // Null empties the string, and its own text assigned to itself changes nothing.
    if (s != c_str()) assign(s, s ? int(strlen(s)) : 0);
    return *this;
}

void XString::Empty() {
    if (IsEmpty()) return;
    // Code that locked the buffer may hold a pointer to it, so it stays and just the length
    // changes.
    if (isLocked()) return setLength(0);
    release();
    data = _TovicCoreDataNil;
}

char* XString::GetBuffer() {
    // Does not make room: on an empty string the result may be the common zero byte, which must
    // not be overwritten.
    if (isShared()) reallocate(GetLength());
    return data->text();
}

char* XString::GetBuffer(int minLength) {
    if (isShared() || data->capacity < minLength) reallocate(minLength);
    return data->text();
}

char* XString::GetBufferSetLength(int n) {
    char* text = GetBuffer(n);
    setLength(std::max(n, 0));
    return text;
}

void XString::ReleaseBuffer(int n) {
    // Asks for the buffer again, because a copy made in the meantime would share it and be changed
    // as well.
    const char* text = GetBuffer();
    setLength(n < 0 ? int(strnlen(text, size_t(data->capacity))) : std::min(n, data->capacity));
}

void XString::FreeExtra() {
    if (data->capacity == GetLength()) return;
    XStringData* exact = allocate(c_str(), GetLength());
    release();
    data = exact;
}

void XString::LockBuffer() {
    // Ends sharing first, so the -1 replaces a count of 1 and no other holder is lost.
    GetBuffer();
    if (!isNil()) data->refs = -1;
}

void XString::UnlockBuffer() {
    if (isLocked()) data->refs = 1;
}

int XString::Find(char ch, int start) const {
    // The conversion to int turns npos into -1; a start beyond the end gives the same.
    return start < 0 ? -1 : int(view().find(ch, size_t(start)));
}

int XString::Find(const char* sub, int start) const {
    return start < 0 || !sub ? -1 : int(view().find(sub, size_t(start)));
}

XString XString::Right(int n) const {
    return n >= GetLength() ? *this : Mid(GetLength() - std::max(n, 0));
}

XString XString::Mid(int first, int n) const {
    // Both values are clamped in this order: Mid(3, 10) of "hello" keeps first = 3, limits n to 2
    // and gives "lo".
    first = std::clamp(first, 0, GetLength());
    n = std::clamp(n, 0, GetLength() - first);
    return n == GetLength() ? *this : XString(c_str() + first, n);
}

XString XString::SpanIncluding(const char* set) const {
    // npos means that the whole text qualifies, and min turns it into the full length.
    return Left(int(std::min(view().find_first_not_of(part(set)), view().size())));
}

XString XString::SpanExcluding(const char* set) const {
    return Left(int(std::min(view().find_first_of(part(set)), view().size())));
}

void XString::TrimLeft(char ch) {
    const char set[] = {ch, 0};
    TrimLeft(set);
}

void XString::TrimRight(char ch) {
    const char set[] = {ch, 0};
    TrimRight(set);
}

void XString::TrimLeft(const char* set) {
    if (set && *set) Delete(0, int(std::min(view().find_first_not_of(part(set)), view().size())));
}

void XString::TrimRight(const char* set) {
    if (!set) return;
    // When every character belongs to the set, npos becomes -1 and kept becomes 0.
    int kept = int(view().find_last_not_of(set)) + 1;
    GetBuffer();
    setLength(kept);
}

void XString::Delete(int pos, int n) {
    // A negative position becomes 0 and n is not reduced for it.
    pos = std::max(pos, 0);
    char* text = GetBuffer();
    int length = GetLength();
    if (n <= 0 || pos >= length) return;
    n = std::min(n, length - pos);
    memmove(text + pos, text + pos + n, size_t(length - pos - n));
    setLength(length - n);
}

int XString::Insert(int pos, const char* s) {
    if (!s || !*s) return GetLength();
    // Making room may free or shift the very characters s points to, so they are copied first.
    if (owns(s)) return Insert(pos, XString(s));
    return insert(pos, s, int(strlen(s)));
}

int XString::insert(int pos, const char* s, int n) {
    int length = GetLength();
    pos = std::clamp(pos, 0, length);
    char* at = GetBuffer(length + n) + pos;
    // The tail moves before the new characters overwrite its place: a "l" at 3 in "helo" pushes
    // "o" to 4.
    memmove(at + n, at, size_t(length - pos));
    memcpy(at, s, size_t(n));
    setLength(length + n);
    return length + n;
}

int XString::Replace(char from, char to) {
    char* text = GetBuffer();
    if (from == to) return 0;
    int count = int(std::count(text, text + GetLength(), from));
    std::replace(text, text + GetLength(), from, to);
    return count;
}

int XString::Replace(const char* from, const char* to) {
    const std::string_view old = part(from), fresh = part(to);
    if (old.empty()) return 0;
    int count = 0;
    // Stepping over each match leaves out overlapping ones: "aaa" holds "aa" once.
    for (size_t at = 0; (at = view().find(old, at)) != view().npos; at += old.size())
        ++count;
    if (count == 0) return 0;

    XString result;
    // The sizes are made int because the difference may be negative: "a--b" with "--" replaced by
    // "+" needs 4 + 1 * (1 - 2) = 3 bytes.
    char* out = result.GetBufferSetLength(GetLength() + count * (int(fresh.size()) - int(old.size())));
    size_t done = 0;
    for (int i = 0; i < count; ++i) {
        size_t at = view().find(old, done);
        out = std::copy_n(c_str() + done, at - done, out);
        out = std::copy(fresh.begin(), fresh.end(), out);
        done = at + old.size();
    }
    std::copy_n(c_str() + done, view().size() - done, out);
    *this = std::move(result);
    return count;
}

int XString::Remove(char ch) {
    char* text = GetBuffer();
    int length = GetLength();
    setLength(int(std::remove(text, text + length, ch) - text));
    return length - GetLength();
}

void XString::MakeLower() {
    // Bytes above 0x7F stay untouched, which keeps UTF-8 characters whole.
    for (char *c = GetBuffer(), *end = c + GetLength(); c != end; ++c) {
        if (*c >= 'A' && *c <= 'Z') *c = char(*c - 'A' + 'a');
    }
}

void XString::Format(const char* format, ...) {
    va_list args;
    va_start(args, format);
    FormatV(format, args);
    va_end(args);
}

// The arguments may lie in this string, so it changes only once the text is complete.
void XString::FormatV(const char* format, va_list args) {
    va_list again;
    // The first vsnprintf uses up args, and a long text needs a second pass.
    va_copy(again, args);
    char small[512];
    int length = vsnprintf(small, sizeof small, format, args);
    if (length < 0) {
        // Left as it was.
    } else if (length < int(sizeof small)) {
        assign(small, length);
    } else if (std::unique_ptr<char[]> large{new (std::nothrow) char[size_t(length) + 1]}) {
        vsnprintf(large.get(), size_t(length) + 1, format, again);
        assign(large.get(), length);
    }
    va_end(again);
}

void XString::ConcatInPlace(int n, const char* s) {
    if (n <= 0) return;
    int length = GetLength();
    if (!isShared() && data->capacity >= length + n) {
        memmove(data->text() + length, s, size_t(n));
        setLength(length + n);
        return;
    }
    XString both;
    // Appending 2 bytes to 10 reserves 10 + 2 + 5 = 17. A shared string skips this and gets an
    // exact fit.
    if (!isShared()) both.GetBuffer(length + n + length / 2);  // a text that grows will grow again
    both.ConcatCopy(length, c_str(), n, s);
    // The old buffer lives on in both until the return, so s could point into it during the copy.
    std::swap(data, both.data);
}

// Neither source may lie in this string, since getting the buffer can release the old one.
void XString::ConcatCopy(int n1, const char* s1, int n2, const char* s2) {
    char* text = GetBufferSetLength(n1 + n2);
    if (n1 > 0) memcpy(text, s1, size_t(n1));
    if (n2 > 0) memcpy(text + n1, s2, size_t(n2));
}

const XString& __tovicGetEmptyString() {
    static const XString empty;
    return empty;
}

int _SplitString(std::vector<XString>& out, const char* text, char sep, int skipEmpty, const char* end) {
    if (!text) return 0;
    std::string_view rest(text, end ? strnlen(text, size_t(end - text)) : strlen(text));
    const size_t before = out.size();
    while (!rest.empty()) {
        size_t length = std::min(rest.find(sep), rest.size());
        if (length > 0 || !skipEmpty) out.emplace_back(rest.data(), int(length));
        // "a,,b," gives "a", "" and "b", or 2 pieces with skipEmpty. The min keeps the last step
        // from going beyond the end.
        rest.remove_prefix(std::min(length + 1, rest.size()));
    }
    return int(out.size() - before);
}

}  // namespace tovic_singlebyte

char* strupr(char* s) {
    for (char* c = s; *c; ++c) {
        if (*c >= 'a' && *c <= 'z') *c = char(*c - 'a' + 'A');
    }
    return s;
}

char* strrev(char* s) {
    std::reverse(s, s + strlen(s));
    return s;
}
