// A subject's table of bits as the text of its element: the words' bytes, the lowest first, in Base64.
#pragma once

#include <bit>

#include "foundation/base64.h"
#include "foundation/xml.h"

namespace Tarnhold {

// An empty table writes no text, and an empty text leaves the table alone.
inline void serializeWords(XmlNode& node, bool load, std::vector<uint32_t>& words) {
    static_assert(std::endian::native == std::endian::little);
    if (!load) {
        if (!words.empty()) node.text = RiDazi64Dezor::Encode(words.data(), words.size() * 4);
    } else if (const std::vector<uint8_t> bytes = RiDazi64Dezor::Decode(node.text); !bytes.empty()) {
        words.assign((bytes.size() + 3) / 4, 0);
        memcpy(words.data(), bytes.data(), bytes.size());
    }
}

// The word at that place; the table grows to hold it, in whole blocks.
inline uint32_t& growToWord(std::vector<uint32_t>& words, size_t place, size_t block) {
    if (place >= words.size()) words.resize((place / block + 1) * block);
    return words[place];
}

}  // namespace Tarnhold
