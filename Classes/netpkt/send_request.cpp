#include "Classes/netpkt/send_request.h"

#include "Classes/common/toast.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/world/game.h"

namespace Tarnhold {

using enum UnansweredRequests::Kind;

namespace {

// Actions name goods by their slots. Once these are answered, other goods may lie there than the player sees.
bool areSlotsKnown() {
    return !unansweredRequests().awaits(kSortWallet.id) && !unansweredRequests().awaits(kRenewTreasures.id);
}

bool act(const NetPacket& packet) {
    return areSlotsKnown() ? unansweredRequests().send(packet, action) : refuse("请稍候");
}

}  // namespace

bool sendRequest(const NetPacket& packet) {
    act(packet);
    return true;
}

bool sendAndLog(const NetPacket& packet, unsigned logKind, unsigned logAction, unsigned logDetail) {
    if (act(packet)) game().WriteOperateLog(logKind, logAction, logDetail);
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
