// Launch and exit call these in a fixed order. There are no layouts to register yet.
#include "Classes/UI/Controller/UIMgr.h"
#include "Classes/UI/Dialog/Message/TipInfoLayer.h"

namespace Tarnhold {

void UIMgr::endGame() {
    TipInfoLayer::closeTip();
}

UIXMLMgr* UIXMLMgr::sharedUIXMLMgr() {
    static UIXMLMgr registry;
    return &registry;
}

bool UIXMLMgr::loadCommonXmlData() {
    return true;
}

}  // namespace Tarnhold
