// The edges that wait in a path search: the cheapest comes first, and of equal ones the earliest.
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <vector>

namespace Tarnhold::Quadrilateral {

// A step adds at most two tiles to the estimate of a whole way, so all waiting costs lie that close together.
// They are sorted into a ring of narrow buckets, which takes about half the time of a heap.
class OpenList {
public:
    explicit OpenList(int budget = 0) { reset(budget); }

    // Empty, with room for one less than the budget.
    void reset(int budget) {
        clear();
        room_ = std::max(budget, 1) - 1;
    }
    void clear() {
        used_ = {};
        size_ = 0;
        cheapest_ = INT64_MAX;
    }
    bool empty() const { return size_ == 0; }
    bool full() const { return size_ >= room_; }

    // Ids are small numbers above 0, each used once.
    void push(float cost, uint32_t id) {
        const auto place = int64_t(std::min(1e9f, cost) * kBucketsPerTile);
        cheapest_ = std::min(cheapest_, place);
        const size_t bucket = size_t(place) % kBuckets;
        if (id >= entries_.size()) entries_.resize(id * 2);
        uint32_t* link = &first_[bucket];
        if (!(used_[bucket / 64] & bitOf(bucket))) *link = 0;
        used_[bucket / 64] |= bitOf(bucket);
        while (*link && entries_[*link].cost <= cost)
            link = &entries_[*link].next;
        entries_[id] = {cost, *link};
        *link = id;
        ++size_;
    }

    uint32_t pop() {
        auto ahead = [this] { return used_[size_t(cheapest_) % kBuckets / 64] >> cheapest_ % 64; };
        while (!ahead())
            cheapest_ = (cheapest_ | 63) + 1;
        cheapest_ += std::countr_zero(ahead());
        const size_t bucket = size_t(cheapest_) % kBuckets;
        const uint32_t id = first_[bucket];
        first_[bucket] = entries_[id].next;
        used_[bucket / 64] &= ~(first_[bucket] ? 0 : bitOf(bucket));
        --size_;
        return id;
    }

private:
    static constexpr size_t kBucketsPerTile = 2048, kBuckets = 4 * kBucketsPerTile;
    static uint64_t bitOf(size_t bucket) { return uint64_t(1) << bucket % 64; }

    struct Entry {
        float cost;
        uint32_t next;  // in its bucket; 0 ends it
    };

    std::vector<Entry> entries_;              // by id
    std::array<uint32_t, kBuckets> first_{};  // counts only where the bucket is used
    std::array<uint64_t, kBuckets / 64> used_{};
    int64_t cheapest_ = 0;  // no entry lies before this bucket, counted without wrapping round
    int size_ = 0, room_ = 0;
};

}  // namespace Tarnhold::Quadrilateral
