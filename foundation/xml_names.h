// The attribute names of an XML element. All rows of a table that name the same attributes share one list.
#pragma once

#include <bit>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/xstring.h"

namespace tovic_singlebyte::_xml_detail {

// Takes eight bytes at a time; the last step overlaps the one before.
inline uint32_t hashOf(std::string_view text) {
    uint64_t hash = text.size(), word = 0;
    auto mix = [&] {
        hash = (hash ^ word) * 0x9E3779B97F4A7C15;
        hash ^= hash >> 32;
    };
    if (text.size() < 8) {
        for (char c : text)
            word = word << 8 | uint8_t(c);
        mix();
        return uint32_t(hash);
    }
    for (size_t i = 0; i + 8 < text.size(); i += 8) {
        memcpy(&word, text.data() + i, 8);
        mix();
    }
    memcpy(&word, text.data() + text.size() - 8, 8);
    mix();
    return uint32_t(hash);
}

class AttribNames {
public:
    explicit AttribNames(std::vector<XString> names = {}) : names_(std::move(names)) { index(); }

    const std::vector<XString>& list() const { return names_; }  // in the order of addition

    // The place in the list, of equal names the first one; -1 when there is none.
    int find(std::string_view name) const { return places_[slotOf(name)]; }

    void add(const XString& name) {
        names_.push_back(name);
        if (names_.size() * 2 > places_.size()) return index();
        enter(names_.size() - 1);
    }

private:
    // The slot that holds the name, or the free one where it belongs.
    size_t slotOf(std::string_view name) const {
        const size_t mask = places_.size() - 1;
        size_t slot = hashOf(name) & mask;
        while (places_[slot] >= 0 && names_[size_t(places_[slot])].view() != name)
            slot = (slot + 1) & mask;
        return slot;
    }

    void enter(size_t place) {
        int& slot = places_[slotOf(names_[place].view())];
        if (slot < 0) slot = int(place);
    }

    void index() {
        places_.assign(std::bit_ceil(names_.size() * 4 + 4), -1);
        for (size_t place = 0; place < names_.size(); ++place)
            enter(place);
    }

    std::vector<XString> names_;
    std::vector<int> places_;  // a hash table of places in names_, at most half full
};

}  // namespace tovic_singlebyte::_xml_detail
