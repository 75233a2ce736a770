#include "Classes/UI/Dialog/arena/arena_history_unit.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/app/GameApp.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/contests/qx_subject_arena.h"

namespace Tarnhold {

bool AthleticsHistoryUnit::initAfterCreate() {
    constexpr int kLinesTag = 80803, kEmptyHintTag = 80804;
    emptyHint_ = find(kEmptyHintTag);
    findOrMake(lines_, kLinesTag);
    return true;
}

void AthleticsHistoryUnit::Refresh(const QXAthleticsSubject& arena) {
    constexpr int kTextTag = 1;
    lines_->clear();
    for (const XString& text : arena.history) {
        engine::Node* line = UIXMLMgr::createCommonCtrlByName("common_label_AthleticsHistory");
        if (!line) continue;
        setPartText(line, kTextTag, text);
        lines_->addUnit(line, CommonPageScroll::kAppend, false, false);
    }
    lines_->placePages(true, false, 0);
    if (emptyHint_) emptyHint_->setVisible(arena.history.empty());
    if (unansweredRequests().opens(opensOnAnswer, kAskForArenaHistory.id)) gameApp().pushCenterUI(this);
}

}  // namespace Tarnhold
