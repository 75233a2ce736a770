// What the lists of the shops share.
#pragma once

#include <vector>

#include "Classes/UI/Controller/layout/callback_protocols.h"

namespace Tarnhold {

class CommonLayer;
class CommonPageScroll;
class ItemIconCtlForSell;
class QXWallet;

// An empty row at the end. The list gives it its tag, by which the button's handler tells the rows apart.
ItemIconCtlForSell* addShopRow(CommonPageScroll& list);
// After the row was filled; `caption` is a literal.
void setShopButton(ItemIconCtlForSell& row, CommonLayer& dialog, MenuSelector pressed, const char* caption);

// The slots that hold something, the newest first.
std::vector<unsigned> listedSlots(const QXWallet& wallet);

}  // namespace Tarnhold
