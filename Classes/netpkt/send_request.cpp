#include "Classes/netpkt/send_request.h"

#include "Classes/att/wallet_classify.h"
#include "Classes/common/login_progress.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/world/game.h"

namespace Tarnhold {

using enum UnansweredRequests::Kind;

namespace {

// What is put on changes places with what was worn.
bool putsOn(const Bytes& frame) {
    const auto use = readAs(kUseGoods, frame);
    return use && WalletOperation(use->operation) == WalletOperation::Equip;
}

// No sorting moves it.
bool namesWornPiece(const NetPacket& request) {
    const auto use = readAs(kUseGoods, request.frame());
    return !has(request.waits, Waits::forGoods) ||
           (use && WalletClassify(use->wallet) == WalletClassify::Equipment);
}

bool namesMovingGoods(const NetPacket& request) {
    const UnansweredRequests& earlier = unansweredRequests();
    const bool areSorted = earlier.awaits(kSortWallet.id) || earlier.awaits(kRenewTreasures.id);
    return has(request.waits, Waits::forWornGoods) &&
           ((areSorted && !namesWornPiece(request)) || (earlier.awaits(putsOn) && !putsOn(request.frame())));
}

// Paid twice by who presses twice.
bool isOnItsWay(const NetPacket& request) {
    return unansweredRequests().awaits(
        [latest = request.frame()](const Bytes& earlier) { return earlier == latest; });
}

bool followsItsLike(const NetPacket& request) {
    return has(request.waits, Waits::forItsLike) && unansweredRequests().awaits(request.id);
}

// It would take the place of the first, with the stamina that it cost.
bool followsFight(const NetPacket& request) {
    return has(request.waits, Waits::forFights) && !game().battleRuns &&
           unansweredRequests().awaits(Waits::asFight);
}

// A second level of the forge costs more than it says.
bool forgesSamePiece(const NetPacket& request) {
    auto forges = [](const auto& use) {
        const auto operation = WalletOperation(use->operation);
        return operation == WalletOperation::Forge || operation == WalletOperation::ForgeFiveTimes;
    };
    const auto second = readAs(kUseGoods, request.frame());
    return second && forges(second) && unansweredRequests().awaits([&](const Bytes& earlier) {
        const auto first = readAs(kUseGoods, earlier);
        return first && forges(first) && first->unitIndex == second->unitIndex && first->slot == second->slot;
    });
}

// After a lost line he may own and owe other things than he sees, until the server has told him. A fight goes
// on meanwhile. The platform may log in somebody else while he plays, too.
bool missesNews() {
    return loginProgress().isUnderWay() ||
           (!game().battleRuns && unansweredRequests().awaits(kResumeSession.id));
}

bool testTurn(const NetPacket& request) {
    const bool waits = missesNews() || isOnItsWay(request) || followsItsLike(request) ||
                       followsFight(request) || namesMovingGoods(request) || forgesSamePiece(request);
    return !waits || refuse("请稍候");
}

}  // namespace

bool sendRequest(const NetPacket& packet) {
    if (!has(packet.waits, Waits::never))
        return testTurn(packet) && unansweredRequests().send(packet, action);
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
