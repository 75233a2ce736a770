// The overlay's pop-ups.
#include "Classes/UI/Dialog/SceneMainGame/main_func_layer.h"

namespace Tarnhold {

// to come: with ActivityAwardResultLayer and MaterialRequestLayer, all of this file
bool CMainGameFuncLayer::isAwardItemLayerShow() const {
    return false;
}

}  // namespace Tarnhold
