// What figures on a map take from the layouts.
#pragma once

#include "foundation/xstring.h"

namespace engine {
class Node;
}

namespace Tarnhold {

engine::Node* createCommonControl(const char* name);  // of ui_config_common.xml; null for an unknown one
const XString& vipRingFile(unsigned vipLevel);        // empty without a ring

}  // namespace Tarnhold
