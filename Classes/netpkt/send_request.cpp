#include "Classes/netpkt/send_request.h"

#include "Classes/common/toast.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/world/game.h"

namespace Tarnhold {

using enum UnansweredRequests::Kind;

bool sendRequest(const NetPacket& packet) {
    unansweredRequests().send(packet, action);
    return true;
}

bool sendAndLog(const NetPacket& packet, unsigned logKind, unsigned logAction, unsigned logDetail) {
    if (unansweredRequests().send(packet, action)) game().WriteOperateLog(logKind, logAction, logDetail);
    return true;
}

bool sendUntilAnswered(const NetPacket& packet) {
    unansweredRequests().send(packet, question);
    return true;
}

bool testPricesAreKnown() {
    return !unansweredRequests().hasAction() || refuse("请稍候");
}

}  // namespace Tarnhold
