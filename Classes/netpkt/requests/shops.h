// The requests of shops, and offers for money.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

inline constexpr Request<NetPacket_IntString> kPaymentDone{11};
inline constexpr Request<NetPacket_Int> kExchangeCoin{419, {.forItsLike = true}};  // the next one costs more
inline constexpr Request<NetPacket_Null> kAskForMonthlyCard{337};
inline constexpr Request<NetPacket_Null> kTakeMonthlyGold{336};
inline constexpr Request<NetPacket_Null> kAskForNewbieTime{333};
inline constexpr Request<NetPacket_Int> kBuyNewbieGoods{332};
inline constexpr Request<NetPacket_Int> kReturnCharge{331};
inline constexpr Request<NetPacket_Null> kAskForChargeRecords{334};

}  // namespace Tarnhold
