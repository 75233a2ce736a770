// How far the hero has come: with missions, stages, today's tasks and achievements.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <vector>

namespace Tarnhold {
class XmlFields;
}

namespace localserver {

struct Progress {
    using ById = std::map<uint32_t, int32_t>;

    ById missions;  // those that he holds, with their counts
    std::vector<uint32_t> completed;
    ById grades;               // of stage levels
    ById achievements, gifts;  // by type: its value, and a bit for each gift that he has taken

    struct Today {
        int32_t day = 0;  // since 1970
        ById passes;      // of stage levels
        std::array<int32_t, 25> counters{};
        std::vector<int32_t> claimed;
    };
    Today& today();  // begins anew when the day has changed

    void fields(Tarnhold::XmlFields& x);

private:
    Today today_;
};

}  // namespace localserver
