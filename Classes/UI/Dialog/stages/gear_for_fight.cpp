#include "Classes/UI/Dialog/stages/gear_for_fight.h"

#include <algorithm>
#include <map>

#include "Classes/att/item_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/unit/hero/combat_figures.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

std::map<uint32_t, XString> putOn;  // the names, by their places
stl::weak_ptr<HeroParts> wearer;

// What he could wear where he wears nothing, the best last.
GoodsList piecesForEmptyPlaces(const HeroParts& hero) {
    GoodsList pieces;
    const QXWallet *bag = hero.get_Wallet(WalletClassify::Backpack),
                   *worn = hero.get_Wallet(WalletClassify::Equipment);
    if (!bag || !worn) return pieces;
    for (const GoodsPtr& goods : bag->get_Slots()) {
        if (!goods || !ItemAttribute::isEquipment(goods->record) || goods->record->isMagic()) continue;
        const bool isFree = !worn->IsHavePutOnEquip(EquipSlotClassify(goods->record->slot));
        if (isFree && hero.unit().Wallet_TestGoodsRequire(goods)) pieces.push_back(goods);
    }
    const auto worth = [](const GoodsPtr& piece) { return HeroFigures::CombatValueOf(figuresOf(*piece)); };
    std::ranges::stable_sort(pieces, {}, worth);
    return pieces;
}

}  // namespace

// Each takes the place of the one before it.
void putOnBestGear(const HeroParts& hero) {
    putOn.clear();
    wearer = leadHero();
    for (const GoodsPtr& piece : piecesForEmptyPlaces(hero)) {
        if (hero.unit().sendWalletRequest(WalletOperation::Equip, WalletClassify::Backpack, piece->slot))
            putOn[piece->record->slot] = piece->record->Name;
    }
}

// Who put it on may have logged out on the way into the fight.
void tellOfNewGear() {
    XString names;
    for (const auto& [place, name] : std::exchange(putOn, {})) {
        if (!names.IsEmpty()) names += translate("、");
        names += name;
    }
    if (!names.IsEmpty() && wearer.lock() == leadHero())
        toastWith(translateFormat("已穿上%s", names.c_str()));
}

}  // namespace Tarnhold
