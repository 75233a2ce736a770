// What the server tells of the dynasty war. No model keeps it: the dialog does, while it is there.
#pragma once

#include "Classes/common/screen_events.h"
#include "foundation/xstring.h"

namespace Tarnhold {

struct NetPacket_Dynasty_RankList;
struct NetPacket_SelfInfo;

enum DynastyWarStage { kWarIsPrepared, kWarRuns, kWarIsOver };  // as the server counts them

// For DynastyFightLayer, whose operations the comments name.
struct DynastyScreens {
    ScreenEvent<const NetPacket_Dynasty_RankList&> best;        // RefreshTop10Scroll
    ScreenEvent<int /*of side 0*/, int /*of side 1*/> totals;   // RefreshTotalPoint
    ScreenEvent<const NetPacket_SelfInfo&> ownRecord;           // RefreshSelFightInfo
    ScreenEvent<int /*kind*/, const XString& /*text*/> report;  // RefreshStrMessage
    ScreenEvent<int /*seconds*/> untilFight;                    // RefreshReadyTime
    ScreenEvent<int /*seconds*/> untilStart;                    // RefreshTotalReadyTime
    ScreenEvent<int /*seconds*/> untilEnd;                      // RefreshEndTime
    ScreenEvent<> left;                                         // LeaveSecne
};

}  // namespace Tarnhold
