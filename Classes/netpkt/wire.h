// The words in which message bodies are written. A message names its fields once, in these words; the stream
// that it is given decides whether they are read or written.
#pragma once

#include <cstdint>
#include <type_traits>
#include <vector>

#include "foundation/text.h"
#include "foundation/xstring.h"

namespace Tarnhold {

using Bytes = std::vector<uint8_t>;

// How the number of a list's elements travels.
enum class Count { uvar, u8, u16, u32, i32 };

// A stream brings `reads`, and the plain words: raw(T&) for little-endian numbers and GUIDs,
// varint(uint64_t&), zigzag(int32_t&), zigzag(int64_t&), text(XString&) and binary(Bytes&). One that reads
// also brings failed() and admits(count).
template <class Stream>
class WireWords {
public:
    // A member may be of another width or sign than its word, or an enumeration.
    Stream& u8(auto& value) { return fixed<uint8_t>(value); }
    Stream& u16(auto& value) { return fixed<uint16_t>(value); }
    Stream& u32(auto& value) { return fixed<uint32_t>(value); }
    Stream& i32(auto& value) { return fixed<int32_t>(value); }
    Stream& u64(auto& value) { return fixed<uint64_t>(value); }
    Stream& f32(float& value) { return fixed<float>(value); }
    Stream& guid(_GUID& value) { return fixed<_GUID>(value); }

    template <class T>
    Stream& uvar(T& value) {
        uint64_t word = sizeof(T) == 8 ? uint64_t(value) : uint32_t(value);
        stream().varint(word);
        return take(value, word);
    }
    template <class T>
    Stream& svar(T& value) {
        auto word = std::conditional_t<sizeof(T) == 8, int64_t, int32_t>(value);
        stream().zigzag(word);
        return take(value, word);
    }

    // A structure with a list of fields of its own.
    Stream& record(auto& value) {
        value.fields(stream());
        return stream();
    }

    // The number of elements, then each of them. A peer's number is never trusted: one that the rest of the
    // body can't hold fails the message.
    template <class T>
    Stream& list(Count form, std::vector<T>& elements, auto&& each) {
        uint32_t size = uint32_t(elements.size());
        return count(form, size).repeat(size, elements, each);
    }
    template <class T>
    Stream& list(Count form, std::vector<T>& elements) {
        return list(form, elements, [this](T& element) { record(element); });
    }

    // The two halves of a list, for messages in which something stands between them.
    Stream& count(Count form, uint32_t& size) {
        switch (form) {
            case Count::uvar:
                return uvar(size);
            case Count::u8:
                return u8(size);
            case Count::u16:
                return u16(size);
            case Count::u32:
                return u32(size);
            default:
                return i32(size);
        }
    }
    template <class T>
    Stream& repeat(uint32_t size, std::vector<T>& elements, auto&& each) {
        if constexpr (Stream::reads) {
            elements.clear();
            if (!stream().admits(size)) return stream();
            while (elements.size() < size && !stream().failed()) {
                each(elements.emplace_back());
            }
        } else {
            for (T& element : elements) {
                each(element);
            }
        }
        return stream();
    }

private:
    Stream& stream() { return static_cast<Stream&>(*this); }

    template <class Word>
    Stream& fixed(auto& value) {
        auto word = static_cast<Word>(value);
        stream().raw(word);
        return take(value, word);
    }
    template <class T>
    Stream& take(T& value, const auto& word) {
        if constexpr (Stream::reads) value = static_cast<T>(word);
        return stream();
    }
};

}  // namespace Tarnhold
