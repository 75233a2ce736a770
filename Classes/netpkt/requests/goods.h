// The requests of goods and the forge.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

// ---- Goods

inline constexpr Request<NetPacket_Int> kSortWallet{65, {.changes = kBagOrder}};
inline constexpr Request<NetPacket_Int> kBuySlots{81};
inline constexpr Request<NetPacket_Guid> kComposeFragments{385};
inline constexpr Request<NetPacket_IntInt> kBuyFromShop{83, {.needs = kBagSlots}};
inline constexpr Request<NetPacket_Int> kAskForTreasureTime{70};
inline constexpr Request<NetPacket_Null> kRenewTreasures{71, {.changes = kBagOrder}};

// ---- Forge

inline constexpr Request<NetPacket_IntInt> kDigHole{76, {.needs = kWornGoods}};
inline constexpr Request<NetPacket_IntInt> kComposeGems{72};
inline constexpr Request<NetPacket_IntInt> kComposeInHole{74, {.needs = kWornGoods}};

}  // namespace Tarnhold
