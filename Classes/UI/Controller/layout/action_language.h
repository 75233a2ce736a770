// The `action` of a layout, such as "sequence(delay(0.5),fadeout(0.3),hide())". UIXMLMgr builds and runs it.
#pragma once

#include <vector>

#include "foundation/xstring.h"

namespace Tarnhold {

// Cuts "show(),easeout(moveby(1,0,20)),3" at its outer commas, and gives the number of items. Nothing is
// trimmed; a plain item of one or two characters counts only in the last place.
int SplitMethodAndParamToVector(const XString& text, std::vector<XString>& items);

}  // namespace Tarnhold
