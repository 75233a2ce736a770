// What a mail brings: "i=GUID*3&c=500&g=20&d=5" is an item three times, copper, gold and training pills.
#pragma once

#include <utility>
#include <vector>

#include "foundation/text.h"

namespace Tarnhold {

// Each as an item and its count; a value is the item that stands for it. False when there are none.
bool serializeTipParam(const XString& params, std::vector<std::pair<_GUID, int>>& attachments);

}  // namespace Tarnhold
