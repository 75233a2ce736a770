// How any feature gives goods to the hero and takes them. The client is told of each change. When something
// can't be done: false, nothing has changed, and the player is told why.
#pragma once

#include <functional>

#include "Classes/att/ItemEffector.h"
#include "Classes/att/item_sale_attribute.h"
#include "localserver/session.h"

namespace localserver {

// He sees money come by itself, but goods only when he is told. Later: the answer to his request shows them.
enum class Telling { later, luxuryWheel, town, anywhere, wheel, chest };

// Items that stand for copper, experience and the like are turned into that at once.
bool giveGoods(Session& session, ItemRef item, int count = 1, Telling how = Telling::town);
bool giveGoods(Session& session, const ItemCounts& items, Telling how = Telling::town);
void tellOfGifts(Session& session, const ItemCounts& items, Telling how = Telling::town);
bool testRoomFor(Session& session, const ItemCounts& items);  // to ask before he pays for them
bool fits(Session& session, const ItemCounts& items);         // the same without a word
bool refuseForRoom(Session& session, WalletClassify bag);     // says which is full: others may not be

void sendWorn(Session& session, unsigned unit);  // all that the hero or a buddy wears, anew

// For the money or the goods that the offer asks for.
bool sellGoods(Session& session, const ItemSaleAttribute& sale);

bool takeGoods(Session& session, ItemRef item, int count = 1);
bool takeGoods(Session& session, Place place);  // one of them

// For anything else. When `how` answers false, what it has done to the wallets is undone, without a word.
bool changeWallets(Session& session, const std::function<bool(Wallets&)>& how);

// What using so many of an item does. False for an effect that the server doesn't know.
bool applyEffect(Session& session, const ItemEffector* effector, int count);

// Puts other offers into the ghost market, when their time has come or at once.
void renewTreasures(Session& session, Wallets& wallets, bool early = false);
bool buyTreasure(Session& session, Wallets& wallets, Place place);     // within changeWallets
bool forge(Session& session, Goods& piece, int moneyKind, int times);  // within changeWallets
void addStartingGoods(Hero& hero);

}  // namespace localserver
