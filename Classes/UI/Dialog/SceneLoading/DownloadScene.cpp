// The scene around the update screen.
#include "Classes/UI/Dialog/SceneLoading/DownloadScene.h"

#include "Classes/GameApp.h"
#include "Classes/UI/Controller/UIMgr.h"
#include "Classes/UI/Dialog/SceneLoading/DownloadLayer.h"

namespace Tarnhold {

bool CDownloadScene::init() {
    gameApp().languageThread.Join();  // its texts are the first that the player reads
    auto* layer =
        UIXMLMgr::createLayerWithXmlByPath<CDownloadLayer>("ui/config/ui_config_download.xml", this);
    if (layer) layer->reportKeys(true);
    return layer != nullptr;
}

}  // namespace Tarnhold
