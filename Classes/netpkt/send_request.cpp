#include "Classes/netpkt/send_request.h"

#include "Classes/common/login_progress.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/world/game.h"

namespace Tarnhold {

using enum UnansweredRequests::Kind;

namespace {

// Paid twice by who presses twice.
bool isOnItsWay(const NetPacket& request) {
    return unansweredRequests().awaits(
        [latest = request.frame()](const Bytes& earlier) { return earlier == latest; });
}

bool followsItsLike(const NetPacket& request) {
    return request.waits.forItsLike && unansweredRequests().awaits(request.id, request.waits.piece);
}

// In a fight, the answer that led into it may still be on its way.
bool needsWhatChanges(const NetPacket& request) {
    const unsigned sure = game().battleRuns ? kNextFight : 0;
    return unansweredRequests().mayChange(request.waits.needs & ~sure);
}

// After a lost line he may own and owe other things than he sees, until the server has told him. A fight goes
// on meanwhile. The platform may log in somebody else while he plays, too.
bool missesNews() {
    return loginProgress().isUnderWay() ||
           (!game().battleRuns && unansweredRequests().awaits(kResumeSession.id));
}

bool mustWait(const NetPacket& request) {
    if (needsWhatChanges(request)) return true;
    return !request.waits.mayRepeat && (missesNews() || isOnItsWay(request) || followsItsLike(request));
}

}  // namespace

bool sendRequest(const NetPacket& packet) {
    if (mustWait(packet)) return refuse("请稍候");
    if (!packet.waits.mayRepeat) return unansweredRequests().send(packet, action);
    game().netSend(packet);
    return game().gameClient.isConnected();
}

bool sendAndLog(const NetPacket& packet, unsigned logKind, unsigned logAction, unsigned logDetail) {
    if (!sendRequest(packet)) return false;
    game().WriteOperateLog(logKind, logAction, logDetail);
    return true;
}

bool sendUntilAnswered(const NetPacket& packet) {
    return unansweredRequests().send(packet, question);
}

bool testPricesAreKnown() {
    return !unansweredRequests().hasAction() || refuse("请稍候");
}

}  // namespace Tarnhold
