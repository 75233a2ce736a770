// What one handler leaves for a later one.
#pragma once

#include "Classes/app/GameApp.h"

namespace Tarnhold {

struct SaveData {
    static inline int s_nCreateRole = 0;  // 1 from the making of a hero until he is loaded
    // Whose hero that is. The line may break meanwhile, and somebody else log in.
    static inline XString s_creator;
    static XString player() { return gameApp().account + '@' + gameApp().lastServer.name; }
    static bool isHeroNew() { return s_nCreateRole == 1 && s_creator == player(); }

    static inline bool s_heardOfActivities = false;  // only the first news of a run lights their buttons
};

}  // namespace Tarnhold
