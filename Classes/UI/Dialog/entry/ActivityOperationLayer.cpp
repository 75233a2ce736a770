#include "Classes/UI/Dialog/entry/ActivityOperationLayer.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/app/GameApp.h"
#include "engine/director.h"
#include "engine/files.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

bool isLoading() {
    const auto layers = engine::director().getTopScene()->getChildren();
    return std::ranges::any_of(*layers,
                               [](engine::Node* layer) { return dynamic_cast<LoadingLayer*>(layer); });
}

}  // namespace

const CallbackTable<CActivityOperationLayer> CActivityOperationLayer::callbacks = {
    {"btnClose", &CActivityOperationLayer::btnCloseCallBack},
};

CActivityOperationLayer* CActivityOperationLayer::create(engine::Node* parent) {
    const XString& downloaded = gameApp().activityPanelFile;
    const XString path = downloaded.IsEmpty() ? XString("ui/config/activity/ui_config_activity_operation.xml")
                                              : engine::files().getDownloadPath() + downloaded;
    auto* page = UIXMLMgr::createLayerWithXmlByPath<CActivityOperationLayer>(path, parent);
    if (!page) {
        logLine("CActivityOperationLayer::initAfterCreate() faild");
        return nullptr;
    }
    page->reportKeys(true);
    page->setVisible(false);
    return page;
}

// A hidden overlay has the loading screen's pictures ready for when they are needed. It must not take the
// place of one that waits for the town, which would then never come.
void CActivityOperationLayer::btnCloseCallBack(engine::Object*) {
    backKeyPressed();
    if (isLoading()) return;
    if (LoadingLayer* overlay = LoadingLayer::create()) overlay->setVisible(false);
    LoadingLayer::m_bFirst = false;  // nobody has read its greeting
}

}  // namespace Tarnhold
