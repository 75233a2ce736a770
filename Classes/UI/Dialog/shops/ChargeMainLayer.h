// The dialog in which gold is bought.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class ChargeMainLayer : public CommonLayer {
public:
    virtual void OnOpenChargeMain() = 0;  // draws the goods and the way to the next VIP level anew
};

}  // namespace Tarnhold
