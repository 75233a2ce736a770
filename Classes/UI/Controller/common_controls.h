// Controls that the layouts describe once, by name, for whoever needs one.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

// A new one, with its children. Null and a line in the log when there is no such control.
engine::Node* createNodeFromCommonCtlName(const char* name);

}  // namespace Tarnhold
