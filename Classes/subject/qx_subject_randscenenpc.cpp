// The way to the thief.
#include "Classes/subject/qx_subject_randscenenpc.h"

#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/send_request.h"

namespace Tarnhold {

namespace {

constexpr uint16_t kCarryMeThere = 368;

}  // namespace

void QXRandSceneNpcActivitySubject::Transmit() {
    if (owner_) sendRequest(NetPacket_IntInt(kCarryMeThere, 0, 0));
}

void QXRandSceneNpcActivitySubject::ClearAllData() {
    npcIds.clear();
    currentNpcId = 0;
}

}  // namespace Tarnhold
