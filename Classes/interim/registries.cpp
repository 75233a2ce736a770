// Launch and exit call these in a fixed order. There are no layouts, subjects and notices to register yet.
#include "Classes/UI/Controller/UIMgr.h"
#include "Classes/UI/Dialog/Message/TipInfoLayer.h"
#include "Classes/subject/qx_subject_factory.h"
#include "Classes/unit/qx_tipinfo.h"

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

void QXSubjectFactory::RegisterAllFactory() {}
void QXSubjectFactory::ClearAllFactory() {}
void QXTipinfo::_RegisterAllExecutor() {}

}  // namespace Tarnhold
