// The requests of shops, and offers for money.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

struct NetPacket_StoreAll;
struct NetPacket_StoreBuy;
struct NetPacket_StoreGoods;
struct NetPacket_StorePage;
struct NetPacket_Store_Version;
struct NetPacket_VIPStore_Buy;

inline constexpr Request<NetPacket_IntString> kPaymentDone{11};
inline constexpr Request<NetPacket_Int> kExchangeCoin{419};
inline constexpr Request<NetPacket_Store_Version> kAskForStoreVersion{376};
inline constexpr Request<NetPacket_StoreAll> kAskForStore{379};
inline constexpr Request<NetPacket_StorePage> kAskForStorePages{377};
inline constexpr Request<NetPacket_StoreGoods> kAskForStoreGoods{378};
inline constexpr Request<NetPacket_StoreBuy> kBuyFromStore{380};
inline constexpr Request<NetPacket_VIPStore_Buy> kBuyVIPBag{381};
inline constexpr Request<NetPacket_Null> kAskForMonthlyCard{337};
inline constexpr Request<NetPacket_Null> kTakeMonthlyGold{336};
inline constexpr Request<NetPacket_Null> kAskForNewbieTime{333};
inline constexpr Request<NetPacket_Int> kBuyNewbieGoods{332};
inline constexpr Request<NetPacket_Int> kReturnCharge{331};
inline constexpr Request<NetPacket_Null> kAskForChargeRecords{334};

}  // namespace Tarnhold
