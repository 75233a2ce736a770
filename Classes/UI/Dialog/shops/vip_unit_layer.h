// All that one VIP level allows, on a panel of its own.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CVIPUnitLayer : public CommonFullScreenFuncLayer {
public:
    void setInfo(unsigned level);
};

}  // namespace Tarnhold
