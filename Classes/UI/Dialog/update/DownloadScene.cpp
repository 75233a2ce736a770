// The scene around the update screen.
#include "Classes/UI/Dialog/update/DownloadScene.h"

#include "Classes/UI/Dialog/entry/way_in.h"
#include "Classes/UI/Dialog/update/DownloadLayer.h"
#include "Classes/app/GameApp.h"

namespace Tarnhold {

bool CDownloadScene::init() {
    gameApp().languageThread.Join();  // its texts are the first that the player reads
    auto* layer = createOnWayIn<CDownloadLayer>("ui/config/ui_config_download.xml", this);
    if (layer) layer->reportKeys(true);
    return layer != nullptr;
}

}  // namespace Tarnhold
