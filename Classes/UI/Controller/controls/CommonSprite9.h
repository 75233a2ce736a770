// A nine-patch that layouts build: a frame or a line of any size.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/nine_patch.h"

namespace Tarnhold {

class CommonSprite9 : public Tagged<engine::NinePatch> {};

}  // namespace Tarnhold
