// The scene around the update screen.
#include "Classes/UI/Dialog/update/DownloadScene.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/update/DownloadLayer.h"
#include "Classes/app/GameApp.h"
#include "engine/files.h"

namespace Tarnhold {

bool CDownloadScene::init() {
    gameApp().languageThread.Join();  // its texts are the first that the player reads
    const XString layout = "ui/config/ui_config_download.xml";
    auto* layer = UIXMLMgr::createLayerWithXmlByPath<CDownloadLayer>(layout, this);
    // If an update has spoilt this screen, the next one can still mend it.
    const XString shipped = engine::files().getAssetsFolder() + layout;
    if (!layer) layer = UIXMLMgr::createLayerWithXmlByPath<CDownloadLayer>(shipped, this);
    if (layer) layer->reportKeys(true);
    return layer != nullptr;
}

}  // namespace Tarnhold
