// The attribute names of an XML element. All rows of a table that name the same attributes share one list.
#pragma once

#include <algorithm>
#include <numeric>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/xstring.h"

namespace tovic_singlebyte::_xml_detail {

class AttribNames {
public:
    AttribNames() = default;
    explicit AttribNames(std::vector<XString> names) : names_(std::move(names)), byName_(names_.size()) {
        std::iota(byName_.begin(), byName_.end(), 0);
        std::stable_sort(byName_.begin(), byName_.end(),
                         [&](int a, int b) { return names_[size_t(a)].view() < names_[size_t(b)].view(); });
    }

    const std::vector<XString>& list() const { return names_; }  // in the order of addition

    // The place in the list, of equal names the first one; -1 when there is none.
    int find(std::string_view name) const {
        auto it = std::lower_bound(byName_.begin(), byName_.end(), name, Less{names_});
        return it != byName_.end() && names_[size_t(*it)].view() == name ? *it : -1;
    }

    void add(const XString& name) {
        auto behindEqual = std::upper_bound(byName_.begin(), byName_.end(), name.view(), Less{names_});
        byName_.insert(behindEqual, int(names_.size()));
        names_.push_back(name);
    }

private:
    struct Less {
        const std::vector<XString>& names;
        bool operator()(int a, std::string_view b) const { return names[size_t(a)].view() < b; }
        bool operator()(std::string_view a, int b) const { return a < names[size_t(b)].view(); }
    };

    std::vector<XString> names_;
    std::vector<int> byName_;  // places in names_
};

}  // namespace tovic_singlebyte::_xml_detail
