// The server's news of what gold buys: the store, VIP bags, copper, and the monthly card's returns.
#include "Classes/common/hud_screens.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/shops/qx_subject_exchangecoin.h"
#include "Classes/subject/shops/qx_subject_monthly_card.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/world/game.h"

namespace Tarnhold {

// ---- The store

void ProcessPacket_Store_SyncVersion(TcpClient*, NetPacket_Store_Version& packet) {
    screens<HudScreens>().openStoreDialog();
    game().store->OnSyncStoreVersion(packet.pageVersion, packet.goodsVersion, packet.stamp1, packet.stamp2);
}

void ProcessPacket_Store_SyncStoreAll(TcpClient*, NetPacket_StoreAll& packet) {
    game().store->OnSyncStoreAll(packet.store, packet.stamp1, packet.stamp2);
}

void ProcessPacket_Store_BuyGoods(TcpClient*, NetPacket_StoreBuy& packet) {
    game().store->OnBuyGoodsComplete(packet.goodsId, packet.dayCount, packet.totalCount,
                                     packet.countOrResult);
}

void ProcessPacket_Store_BuyVIPBag(TcpClient*, NetPacket_VIPStore_Buy& packet) {
    game().vipStore->BuyVIPBagComplete(packet.vipLevel, packet.result);
}

// ---- Copper

void ProcessPacket_ExchangeCoin(TcpClient*, NetPacket_Int& packet) {
    screens<ExchangeCoinScreens>().exchanged(packet.value);
    if (auto exchange = leadSubject(&HeroParts::exchangeCoinSubject)) exchange->exchangesToday = packet.value;
}

// ---- The monthly card

void ProcessPacket_MonthlyCard_GetDayGold(TcpClient*, NetPacket_IntInt& packet) {
    if (auto card = leadSubject<QXMonthlyCardSubject>()) card->RefreshGetDayGold(packet);
}

void ProcessPacket_MonthlyCard_RefreshAll(TcpClient*, NetPacket_IntInt& packet) {
    if (auto card = leadSubject<QXMonthlyCardSubject>()) card->RefreshAll(packet);
}

void ProcessPacket_MonthlyCard_AddCard(TcpClient*, NetPacket_Int& packet) {
    if (auto card = leadSubject<QXMonthlyCardSubject>()) card->RefreshAddCard(packet);
}

}  // namespace Tarnhold
