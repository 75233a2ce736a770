// Holes in equipment, the gems that go into them, and making better gems of lesser ones.
#include <algorithm>

#include "Classes/att/item_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/unit/goods/equipment_log.h"
#include "Classes/unit/goods/forge_due.h"
#include "Classes/unit/goods/gem_prices.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_profile.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

int gemsInBag(const QXEquipableUnit& unit, const ItemAttribute* gem) {
    const QXWallet* bag = unit.get_Wallet(WalletClassify::Gems);
    return bag ? bag->NumOfItem(gem) : 0;
}

bool bagTakes(const QXEquipableUnit& unit, const ItemAttribute* gem, unsigned count) {
    const QXWallet* bag = unit.get_Wallet(WalletClassify::Gems);
    return bag && bag->TestMergeItem(gem, int(count)) == 0;
}

const ItemAttribute* inlaidGem(const QXEquipableUnit& unit, unsigned slot, unsigned hole) {
    const GoodsPtr piece = unit.get_Equipment(slot);
    return piece ? piece->get_Gem(hole) : nullptr;
}

const ItemAttribute* nextLevelOf(const ItemAttribute& gem) {
    return gem.forge ? ItemRef(gem.forge).record : nullptr;
}

bool testPayCompositions(const QXEquipableUnit& unit, const ItemAttribute& gem, int64_t count) {
    const BaoShiComposeUse* price = compositionPrice(gem);
    return price && unit.testPay(Money_Copper, count * price->copper) &&
           unit.testPay(Money_Gold, count * price->gold);
}

bool requestGemMove(const QXEquipableUnit& unit, EquipmentLog move, unsigned slot, unsigned gemSlotOrHole) {
    NetPacket_InalyGem request;
    request.unitIndex = uint8_t(unit.teamIndex);
    request.inlay = move == EquipmentLog::InlayGem;
    request.slot = slot;
    request.gemSlotOrHole = gemSlotOrHole;
    return sendAndLog(request, move);
}

}  // namespace

// ---- Holes

bool QXEquipableUnit::Wallet_TestDigHole(unsigned slot, bool checkGold) const {
    const GoodsPtr piece = get_Equipment(slot);
    if (!get_Master() || !piece) return false;
    if (piece->get_GemHoleCount() >= piece->record->gemSockets) return refuse("没有可以打孔的位置了");
    return !checkGold || testPay(Money_Gold, priceOfNextHole(piece->get_GemHoleCount()));
}

bool QXEquipableUnit::Wallet_DigHole(unsigned slot) {
    return Wallet_TestDigHole(slot, true) &&
           sendAndLog(kDigHole(int32_t(teamIndex), int32_t(slot)), EquipmentLog::DigHole);
}

bool QXEquipableUnit::Wallet_TestInlayGem(unsigned slot, unsigned gemBagSlot) const {
    const GoodsPtr piece = get_Equipment(slot), gem = get_Goods(WalletClassify::Gems, gemBagSlot);
    if (!gem || !piece || slot > EquipSlot_LastOrdinary) return false;
    for (const ItemAttribute* inlaid : piece->get_Holes()) {
        if (inlaid && inlaid->gemClassify == gem->record->gemClassify)
            return refuse("装备上已镶嵌了同类别的宝石");
    }
    return piece->hasEmptyHole() || refuse("装备上已没有可镶嵌的位置");
}

bool QXEquipableUnit::Wallet_InlayGem(unsigned slot, unsigned gemBagSlot) {
    return Wallet_TestInlayGem(slot, gemBagSlot) &&
           requestGemMove(*this, EquipmentLog::InlayGem, slot, gemBagSlot);
}

bool QXEquipableUnit::Wallet_TestDismountGem(unsigned slot, unsigned hole) const {
    const ItemAttribute* gem = inlaidGem(*this, slot, hole);
    return gem && (bagTakes(*this, gem, 1) || refuse("宝石背包空间不足"));
}

bool QXEquipableUnit::Wallet_DismountGem(unsigned slot, unsigned hole) {
    return Wallet_TestDismountGem(slot, hole) && requestGemMove(*this, EquipmentLog::DismountGem, slot, hole);
}

bool shouldSetGem(const QXEquipableUnit& unit, unsigned slot) {
    const QXWallet* bag = unit.get_Wallet(WalletClassify::Gems);
    const GoodsPtr piece = unit.get_Equipment(slot);
    return piece && piece->hasEmptyHole() && bag && bag->get_NumItemSlot() > 0;
}

bool QXEquipableUnit::IsShowInlayGemNotify() const {
    for (unsigned slot = 0; slot <= EquipSlot_LastOrdinary; ++slot) {
        if (shouldSetGem(*this, slot)) return true;
    }
    return false;
}

// ---- Composing

bool QXEquipableUnit::Wallet_TestComposeGems(unsigned gemItemId, unsigned count) const {
    const QXWallet* bag = get_Wallet(WalletClassify::Gems);
    const ItemAttribute* gem = ItemRef(gemItemId).record;
    if (!bag || bag->FindFirstSlot(gem) < 0) return false;
    if (bag->NumOfItem(gem) < 2 * int64_t(count)) return refuse("宝石数量不足");
    const ItemAttribute* next = nextLevelOf(*gem);
    if (!next) return refuse("宝石已达到最大等级");
    if (!bagTakes(*this, next, count)) return refuse("宝石背包空间不足");
    return testPayCompositions(*this, *gem, count);
}

bool QXEquipableUnit::Wallet_ComposeGems(unsigned gemItemId, unsigned count) {
    if (!get_Master() || !Wallet_TestComposeGems(gemItemId, count)) return false;
    return sendRequest(kComposeGems(int32_t(gemItemId), int32_t(count)));
}

unsigned QXEquipableUnit::getComposeMaxNum(unsigned gemItemId) const {
    const auto master = get_Master();
    const ItemAttribute* gem = ItemRef(gemItemId).record;
    const int gems = gemsInBag(*this, gem);
    if (!master || gems < 2) return 0;
    const ItemAttribute* next = nextLevelOf(*gem);
    const BaoShiComposeUse* price = compositionPrice(*gem);
    if (!next || !price) return 0;

    int most = gems / 2;
    while (most > 0 && !bagTakes(*this, next, unsigned(most)))
        --most;
    if (most == 0) most = gems;  // so that there is something to order, and the test says why it fails

    for (auto [kind, each] : {std::pair(Money_Copper, price->copper), std::pair(Money_Gold, price->gold)}) {
        if (each > 0) most = std::clamp(master->GetCurrency(kind) / each, 0, most);
    }
    return unsigned(most);
}

bool QXEquipableUnit::Wallet_TestInlayComposeGem(unsigned slot, unsigned hole) const {
    const ItemAttribute* gem = inlaidGem(*this, slot, hole);
    if (!gem) return false;
    if (gemsInBag(*this, gem) < 1) return refuse("宝石数量不足");
    if (!nextLevelOf(*gem)) return refuse("宝石已达到最大等级");
    return testPayCompositions(*this, *gem, 1);
}

bool QXEquipableUnit::Wallet_InlayComposeGem(unsigned slot, unsigned hole) {
    if (!get_Master() || !Wallet_TestInlayComposeGem(slot, hole)) return false;
    return sendRequest(kComposeInHole(int32_t(hole), int32_t(slot)));
}

bool QXEquipableUnit::IsShowComposeGemNotify() const {
    const QXWallet* bag = get_Wallet(WalletClassify::Gems);
    return bag && std::ranges::any_of(bag->get_Slots(), [&](const GoodsPtr& gem) {
               if (!gem || bag->NumOfItem(gem->record) < 2) return false;
               const BaoShiComposeUse* price = compositionPrice(*gem->record);
               return bagTakes(*this, nextLevelOf(*gem->record), 1) && price &&
                      canPay(Money_Copper, price->copper) && canPay(Money_Gold, price->gold);
           });
}

}  // namespace Tarnhold
