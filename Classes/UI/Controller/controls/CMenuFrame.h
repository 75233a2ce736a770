// The menu that holds a layout's buttons.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/menu.h"

namespace Tarnhold {

class CMenuFrame : public Tagged<engine::Menu> {
public:
    static CMenuFrame* create() { return engine::make<CMenuFrame>(); }
};

}  // namespace Tarnhold
