// What the hero is on his way to, as long as the town lives. A tap on the map ends it.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

struct TownErrand {
    XString m_strPendingUICommand;      // names a dialog to open again after the next battle
    XString m_strPendingCommand;        // goes through a gate with the hero, and is run in the next town
    unsigned m_nPendingActivityId = 0;  // the treasure hunt to whose resident he walks
};

}  // namespace Tarnhold
