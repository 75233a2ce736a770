// The guild's notice, which says what each of its levels opens. It is all in its layout.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CGuildGongGaoLayer : public CommonFullScreenFuncLayer {};

}  // namespace Tarnhold
