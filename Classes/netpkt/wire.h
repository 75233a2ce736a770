// The words in which message bodies are written. A message names its fields once, in these words; the stream
// that it is given decides whether they are read or written.
#pragma once

#include <array>
#include <cstdint>
#include <type_traits>
#include <vector>

#include "foundation/text.h"
#include "foundation/xstring.h"

namespace Tarnhold {

using Bytes = std::vector<uint8_t>;

// How the number of a list's elements travels. In the last three forms a negative number means none.
enum class Count { u8, u32, uvar, i32, svar, signedUvar };

// An element before it is put into its list: a map's key can still be written.
template <class List>
struct LooseElement {
    using type = typename List::value_type;
};
template <class Map>
requires requires {
    typename Map::mapped_type;
}
struct LooseElement<Map> {
    using type = std::pair<typename Map::key_type, typename Map::mapped_type>;
};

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

    // Elements whose number both sides know.
    template <class T, size_t size>
    Stream& array(std::array<T, size>& elements) {
        for (T& value : elements) {
            element(value);
        }
        return stream();
    }

    // The number of elements, then each of them. A peer's number is never trusted: one that the rest of the
    // body can't hold fails the message. Sets and maps are lists too; of equal keys they keep the first.
    Stream& list(Count form, auto& elements, auto&& each) {
        uint32_t size = uint32_t(elements.size());
        return count(form, size).repeat(size, elements, each);
    }
    Stream& list(Count form, auto& elements) {
        return list(form, elements, [this](auto& value) { this->element(value); });
    }

    // A list with room for so many elements: further ones are read and dropped.
    template <class T>
    Stream& boundedList(Count form, size_t room, std::vector<T>& elements) {
        list(form, elements);
        if (Stream::reads && elements.size() > room) elements.resize(room);
        return stream();
    }

    // The two halves of a list, for messages in which something stands between them.
    Stream& count(Count form, uint32_t& size) {
        switch (form) {
            case Count::u8:
                return u8(size);
            case Count::u32:
                return u32(size);
            case Count::uvar:
                return uvar(size);
            case Count::i32:
                i32(size);
                break;
            case Count::svar:
                svar(size);
                break;
            case Count::signedUvar:
                uvar(size);
                break;
        }
        if (int32_t(size) < 0) size = 0;
        return stream();
    }
    template <class List>
    Stream& repeat(uint32_t size, List& elements, auto&& each) {
        using Element = typename LooseElement<List>::type;
        if constexpr (Stream::reads) {
            elements.clear();
            if (!stream().admits(size)) return stream();
            for (; size > 0 && !stream().failed(); --size) {
                Element value{};
                each(value);
                elements.insert(elements.end(), std::move(value));
            }
        } else {
            for (Element value : elements) {
                each(value);
            }
        }
        return stream();
    }

private:
    Stream& stream() { return static_cast<Stream&>(*this); }

    // Unless a list says how its elements travel, texts are texts and numbers are varints.
    void element(XString& value) { stream().text(value); }
    void element(uint32_t& value) { uvar(value); }
    void element(int32_t& value) { svar(value); }
    void element(auto& value) { record(value); }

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
