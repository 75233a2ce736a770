// Which rows of the awards count for whom.
#include "Classes/att/contest_attribute.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"

namespace Tarnhold {

namespace {

constexpr unsigned kOwnRows = 50;  // further ranks share theirs

}  // namespace

const AthleticsAwardAttribute* AthleticsAwardAttribute::ofRank(unsigned rank) {
    size_t row = rank ? rank - 1 : 0;
    if (rank > kOwnRows) {
        static constexpr unsigned kLastRanks[] = {100, 200, 300, 600};
        row = kOwnRows + size_t(std::ranges::lower_bound(kLastRanks, rank) - std::begin(kLastRanks));
    }
    return theAtt.table<AthleticsAwardAttribute>().at(row);
}

// Where many share a row, each place earns a little less than the one before it.
int AthleticsAwardAttribute::moneyOf(unsigned rank) const {
    struct Stretch {
        unsigned lastRank;
        float base, step;
    };
    static constexpr Stretch kStretches[] = {
        {100, 4750, 1}, {200, 4600, 0.4f}, {300, 4500, 0.2f}, {600, 4420, 0.1f}, {~0u, 4350, 0.02f}};
    if (rank <= kOwnRows) return money;
    const auto* stretch = kStretches;
    while (rank > stretch->lastRank)
        ++stretch;
    return int(std::max(0.f, stretch->base - stretch->step * float(rank - kOwnRows)) * 50);
}

const PKActivityAttribute* PKActivityAttribute::ofEachDay() {
    constexpr uint32_t kId = 1;
    return theAtt.table<PKActivityAttribute>().find(kId);
}

}  // namespace Tarnhold
