#include "Classes/netpkt/send_request.h"

#include <algorithm>

#include "Classes/common/toast.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/world/game.h"

namespace Tarnhold {

using enum UnansweredRequests::Kind;

namespace {

// These name goods by their slots, where others may lie than the player sees until the wallet is sorted or
// the shop renewed.
bool namesMovingGoods(uint16_t request) {
    constexpr uint16_t kNamingSlots[] = {kUseGoods.id, kInlayGem.id, kHatchPet.id, kBuyFromShop.id};
    return std::ranges::count(kNamingSlots, request) &&
           (unansweredRequests().awaits(kSortWallet.id) || unansweredRequests().awaits(kRenewTreasures.id));
}

bool act(const NetPacket& packet) {
    return namesMovingGoods(packet.id) ? refuse("请稍候") : unansweredRequests().send(packet, action);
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
