#include "Classes/UI/Dialog/contests/duel_activity_exchange.h"

#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "foundation/translate.h"

namespace Tarnhold {

XString PKActivityExchange::getTitle() const {
    return translate("斗神争霸");
}

bool PKActivityExchange::order(unsigned row) const {
    return sendRequest(kExchangeDuelPoints(int32_t(row)));
}

}  // namespace Tarnhold
