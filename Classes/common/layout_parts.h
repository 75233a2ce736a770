// What figures on a map take from the layouts.
#pragma once

#include "foundation/xstring.h"

namespace engine {
class Node;
struct Size;
}  // namespace engine

namespace Tarnhold {

engine::Node* createCommonControl(const char* name);  // of ui_config_common.xml; null for an unknown one
void resizeControl(engine::Node* control, engine::Size size);  // with its background
const XString& vipRingFile(unsigned vipLevel);                 // empty without a ring

}  // namespace Tarnhold
