// The way to the thief.
#include "Classes/subject/activities/qx_subject_thief_hunt.h"

#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/send_request.h"

namespace Tarnhold {

void QXRandSceneNpcActivitySubject::Transmit() {
    if (owner_) sendRequest(kCarryMeToThief(0, 0));
}

void QXRandSceneNpcActivitySubject::ClearAllData() {
    npcIds.clear();
    currentNpcId = 0;
}

}  // namespace Tarnhold
