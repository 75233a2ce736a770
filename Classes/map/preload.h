// Files that will be needed soon are read in the background.
#pragma once

#include "foundation/xstring.h"

namespace engine {
class Pretreatment;
}

namespace Tarnhold {

// Pictures become textures, those of animations, too; all other files are kept as they are.
void preloadFile(const XString& file, engine::Pretreatment* treatment = nullptr);

}  // namespace Tarnhold
