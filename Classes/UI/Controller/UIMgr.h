// What the screens share for as long as the game runs.
#pragma once

#include <vector>

#include "foundation/xstring.h"

namespace Tarnhold {

class UIMgr {
public:
    static void endGame();  // lets go of it all
};

// The registry of layouts.
class UIXMLMgr {
public:
    static UIXMLMgr* sharedUIXMLMgr();
    bool loadCommonXmlData();  // reads the common controls anew, after an update

    std::vector<XString> VipRingImgPath;  // of ui_data.xml: the effect at a figure's feet, by VIP level - 1
};

}  // namespace Tarnhold
