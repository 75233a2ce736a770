// What the screens share for as long as the game runs.
#pragma once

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
};

}  // namespace Tarnhold
