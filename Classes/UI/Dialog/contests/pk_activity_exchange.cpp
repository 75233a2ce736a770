#include "Classes/UI/Dialog/contests/pk_activity_exchange.h"

#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/send_request.h"
#include "foundation/translate.h"

namespace Tarnhold {

XString PKActivityExchange::getTitle() const {
    return translate("斗神争霸");
}

bool PKActivityExchange::order(unsigned row) const {
    constexpr uint16_t kExchange = 403;
    return sendRequest(NetPacket_Int(kExchange, int32_t(row)));
}

}  // namespace Tarnhold
