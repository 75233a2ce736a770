// The store, in which gold buys goods.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class StoreLayer : public CommonLayer {
public:
    virtual void SwitchPage(unsigned page) = 0;
};

}  // namespace Tarnhold
