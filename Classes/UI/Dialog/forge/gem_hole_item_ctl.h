// One of the six places for gems in a worn piece: a socket with its gem, a place to dig one, or a locked one.
#pragma once

#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"

namespace Tarnhold {

// The common control "gem". The icon inside it shows the gem; this one holds it and takes the taps.
class GemHoleItemCtl : public ItemIconCtl {
public:
    enum Tag { kInnerIconTag = 400, kStatTag = 401, kValueTag = 402, kPriceTag = 403 };

    void showGem(const ItemAttribute* gem);  // null: the socket is empty
    void showDiggable(int price);
    void showLocked(const XString& opensWhen);

    void openItemDesc() override;  // or asks the page to dig

private:
    void show(const ItemAttribute* gem, const XString& stat, const XString& value, int price = 0);
    void setHoleImg(bool diggable);

    bool diggable_ = false;
};

}  // namespace Tarnhold
