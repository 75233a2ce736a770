// Tells where the two things come from that a spirit needs, and leads there: potential from stages, pills
// from the arena.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class COriginalspiritGetResourceLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(COriginalspiritGetResourceLayer, CommonFullScreenFuncLayer);

    void setVisibleLayer(unsigned page);  // 0 potential, 1 pills

private:
    void btnGo(engine::Object*);
    void btnGopenyuandan(engine::Object*);
};

}  // namespace Tarnhold
