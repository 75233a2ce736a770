// Which row of the arena's awards is whose.
#include "Classes/att/contest_attribute.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"

namespace Tarnhold {

const AthleticsAwardAttribute* AthleticsAwardAttribute::ofRank(unsigned rank) {
    constexpr unsigned kOwnRows = 50;  // further ranks share theirs
    size_t row = rank ? rank - 1 : 0;
    if (rank > kOwnRows) {
        static constexpr unsigned kLastRanks[] = {100, 200, 300, 600};
        row = kOwnRows + size_t(std::ranges::lower_bound(kLastRanks, rank) - std::begin(kLastRanks));
    }
    return theAtt.table<AthleticsAwardAttribute>().at(row);
}

}  // namespace Tarnhold
