// What one handler leaves for a later one.
#pragma once

namespace Tarnhold {

struct SaveData {
    static inline int s_nCreateRole = 0;             // 1 from the making of a hero until he is loaded
    static inline bool s_heardOfActivities = false;  // only the first news of a run lights their buttons
};

}  // namespace Tarnhold
