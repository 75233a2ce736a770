// An empty frame that controls are placed in.
#pragma once

#include "engine/menu.h"

namespace Tarnhold {

class CMenuFrame : public engine::Menu {
public:
    static CMenuFrame* create() { return engine::make<CMenuFrame>(); }
};

}  // namespace Tarnhold
