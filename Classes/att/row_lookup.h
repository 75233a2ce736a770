// Rows of a table by a level, a count or a key that came from outside. A table may be empty (its file is
// missing, or still being read), so each answer may be null.
#pragma once

#include <algorithm>
#include <cstdint>
#include <unordered_map>
#include <vector>

namespace Tarnhold {

// The rows that share a key, in the order of their file.
template <class Row>
using RowGroups = std::unordered_map<unsigned, std::vector<Row>>;

template <class Row>
const Row* rowOrNothing(const std::vector<Row>& table, int64_t index) {
    return index >= 0 && index < std::ssize(table) ? &table[size_t(index)] : nullptr;
}

template <class Key, class Row>
const Row* rowOrNothing(const std::unordered_map<Key, Row>& table, const std::type_identity_t<Key>& key) {
    auto found = table.find(key);
    return found == table.end() ? nullptr : &found->second;
}

// The last row serves every index beyond it, the first every index below 0.
template <class Row>
const Row* rowOrLast(const std::vector<Row>& table, int64_t index) {
    return rowOrNothing(table, std::min<int64_t>(std::max<int64_t>(index, 0), std::ssize(table) - 1));
}

template <class Row>
const Row* firstRow(const std::vector<Row>& table, auto&& fits) {
    auto found = std::ranges::find_if(table, fits);
    return found == table.end() ? nullptr : &*found;
}

}  // namespace Tarnhold
