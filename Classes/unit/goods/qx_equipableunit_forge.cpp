// Forging and advancing ordinary equipment, and the stars and stages of magic equipment.
#include "Classes/att/attribute_content.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/unit/goods/equipment_log.h"
#include "Classes/unit/goods/forge_due.h"
#include "Classes/unit/goods/magic_steps.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_unit.h"

namespace Tarnhold {

namespace {

constexpr int kForgeLagForRedDot = 10;  // levels by which a piece trails its wearer

int levelOf(const QXUnit& unit) {
    return unit.role ? unit.role->level : 0;
}

int64_t forgeLevelOf(const QXGoods& piece) {
    return piece.get_ForgeLev();
}

const ItemForgeAttribute* forgeRow(const QXGoods& piece) {
    return theAtt.GetItemForgeData(piece.record->slot, int(piece.get_ForgeLev()), int(piece.record->level));
}

const ItemAdvanced* nextAdvance(const QXGoods& piece, unsigned slot) {
    return theAtt.GetItemAdvancedData(int(slot), int(piece.record->level + 1));
}

bool hasMaterial(const QXEquipableUnit& unit, const ItemAdvanced& advance) {
    if (!advance.needsMaterial) return true;
    const QXWallet* backpack = unit.get_Wallet(WalletClassify::Backpack);
    return backpack && backpack->NumOfItem(advance.material) >= advance.materialCount;
}

bool hasHome(const QXEquipableUnit& unit) {
    const auto master = unit.get_Master();
    return master && master->homeSubject;
}

bool anyOrdinaryPiece(const QXEquipableUnit& unit, auto&& qualifies) {
    for (unsigned slot = 0; slot <= EquipSlot_LastOrdinary; ++slot) {
        if (const GoodsPtr piece = unit.get_Equipment(slot); piece && qualifies(*piece, slot)) return true;
    }
    return false;
}

bool requestForge(const QXEquipableUnit& unit, WalletOperation operation, unsigned slot, unsigned moneyKind) {
    return unit.get_Master() && unit.Wallet_TestForgeGoods(slot, moneyKind) &&
           unit.sendWalletRequest(operation, WalletClassify::Equipment, slot, moneyKind);
}

// ---- Magic equipment

struct Payment {
    bool useGold, checkGold;
};

bool testGoldAsVip(const QXHeroUnit& master, bool VipCapability::* right, int price, Payment payment) {
    const VipCapability* vip = master.vip();
    if (!vip || !(vip->*right)) return refuse("你的VIP等级不足");
    return !payment.checkGold || master.testPay(Money_Gold, price);
}

bool testNextStage(const QXEquipableUnit& unit, const QXHeroUnit& master, const QXGoods& piece,
                   Payment payment) {
    const auto* step = MagicStep::nextStage(*piece.record, piece.get_ForgeLev()).row;
    if (!step) return refuse("阶等已达到最大");
    if (!MagicStep::hasStarsForStage(piece.get_ForgeLev())) return refuse("需要至少3星才能升阶至下个等级");
    const ItemAttribute* next = ItemRef(piece.record->forge).record;
    if (!next) return refuse("无下个阶等的鬼器数据");
    if (levelOf(unit) < int64_t(next->requiredLevel)) return refuse("装备需求等级将超过角色等级");
    if (payment.useGold)
        return testGoldAsVip(master, &VipCapability::magicStagesForGold, step->stageGold, payment);
    return unit.canPay(Money_MagicForge, step->stageCrystals) || refuse("你的鬼灵晶不足");
}

// Without gold a star takes a second piece of the kind, one that is no better.
bool testNextStar(const QXEquipableUnit& unit, const QXHeroUnit& master, const QXGoods& piece,
                  Payment payment) {
    const auto* step = MagicStep::nextStar(*piece.record, piece.get_ForgeLev()).row;
    if (!step) return refuse("星等已达到最大");
    if (payment.useGold)
        return testGoldAsVip(master, &VipCapability::magicStarsForGold, step->starGold, payment);
    const QXWallet* bag = unit.get_Wallet(WalletClassify::MagicEquipment);
    return bag && (!sparesFor(piece, *bag).empty() || refuse("没有找到升星辅鬼器"));
}

}  // namespace

// ---- Forging

bool QXEquipableUnit::Wallet_TestForgeGoods(unsigned slot, unsigned moneyKind) const {
    const GoodsPtr piece = get_Equipment(slot);
    if (!piece) return refuse("没有装备不能进行强化");
    if (slot > EquipSlot_LastOrdinary || !get_Master()) return false;
    const ItemForgeAttribute* row = forgeRow(*piece);
    if (!row) return refuse("强化等级已达到最大");
    if (forgeLevelOf(*piece) >= levelOf(*this)) return refuse("强化等级不能超过角色等级");
    const ItemAdvanced* advance = nextAdvance(*piece, slot);
    if (!advance) return false;
    if (forgeLevelOf(*piece) >= advance->forgeLevelNeeded) return refuse("进阶以后才能继续强化");
    if (moneyKind == Money_Gold) {
        auto price = rowOrLast(forgeTables().forgeGoldPrices, row->forgeLevel);
        if (!price || !testPay(Money_Gold, price->gold)) return false;
    }
    if (!testPay(Money_Copper, row->copper)) return false;
    return hasHome(*this) || refuse("你的强化石不足");
}

bool QXEquipableUnit::Wallet_ForgeGoods(unsigned slot, unsigned moneyKind) {
    return requestForge(*this, WalletOperation::Forge, slot, moneyKind);
}

bool QXEquipableUnit::Wallet_ForgeGoodsFiveTimes(unsigned slot, unsigned moneyKind) {
    return requestForge(*this, WalletOperation::ForgeFiveTimes, slot, moneyKind);
}

bool shouldForge(const QXEquipableUnit& unit, unsigned slot) {
    const GoodsPtr piece = unit.get_Equipment(slot);
    if (!piece || !hasHome(unit)) return false;
    const ItemForgeAttribute* row = forgeRow(*piece);
    const ItemAdvanced* advance = nextAdvance(*piece, slot);
    return row && advance && levelOf(unit) >= forgeLevelOf(*piece) + kForgeLagForRedDot &&
           forgeLevelOf(*piece) < advance->forgeLevelNeeded && unit.canPay(Money_Copper, row->copper);
}

bool QXEquipableUnit::IsShowForgeNotify() const {
    return anyOrdinaryPiece(*this, [&](const QXGoods&, unsigned slot) { return shouldForge(*this, slot); });
}

// ---- Advancing

bool QXEquipableUnit::Wallet_TestEquipAdvancedGoods(unsigned slot) const {
    advanceRefusal_ = 0;
    const GoodsPtr piece = get_Equipment(slot);
    if (!piece || slot > EquipSlot_LastOrdinary) return false;
    const ItemAdvanced* advance = nextAdvance(*piece, slot);
    if (!advance) return refuse("该装备进阶等级已经最大");
    if (forgeLevelOf(*piece) < advance->forgeLevelNeeded) return refuse("继续强化才能进阶该装备");
    if (!hasMaterial(*this, *advance)) {
        advanceRefusal_ = kMaterialsMissing;
        return false;
    }
    return testPay(Money_Copper, advance->copper) && testPay(Money_Gold, advance->gold);
}

bool QXEquipableUnit::Wallet_EquipAdvanced(unsigned slot) {
    if (!get_Master() || !Wallet_TestEquipAdvancedGoods(slot)) return false;
    NetPacket_Advanced request;
    request.unitIndex = uint8_t(teamIndex);
    request.slot = int32_t(slot);
    return sendAndLog(request, EquipmentLog::Advance);
}

bool shouldAdvance(const QXEquipableUnit& unit, unsigned slot) {
    const GoodsPtr piece = unit.get_Equipment(slot);
    const ItemAdvanced* advance = piece ? nextAdvance(*piece, slot) : nullptr;
    return advance && forgeLevelOf(*piece) >= advance->forgeLevelNeeded && hasMaterial(unit, *advance) &&
           unit.canPay(Money_Copper, advance->copper) && unit.canPay(Money_Gold, advance->gold);
}

bool QXEquipableUnit::IsShowAdvanceNotify() const {
    return anyOrdinaryPiece(*this, [&](const QXGoods&, unsigned slot) { return shouldAdvance(*this, slot); });
}

bool QXEquipableUnit::IsShowNotify() const {
    const auto master = get_Master();
    const auto isOpen = [&](OpenMainBtnClassify tab) {
        return master && master->functions->IsFuncOpened(tab);
    };
    return (IsShowAdvanceNotify() && isOpen(OpenMainBtn_Advance)) || IsShowForgeNotify() ||
           (IsShowInlayGemNotify() && isOpen(OpenMainBtn_InlayGem));
}

// ---- Magic equipment

bool QXEquipableUnit::Wallet_TestForgeMagicEquip(unsigned slot, bool stage, bool useGold,
                                                 bool checkGold) const {
    const GoodsPtr piece = get_Equipment(slot);
    const auto master = get_Master();
    if (!piece || slot < EquipSlot_FirstMagic || !master) return false;
    return (stage ? testNextStage : testNextStar)(*this, *master, *piece, {useGold, checkGold});
}

bool QXEquipableUnit::Wallet_ForgeMagicEquip(unsigned slot, bool stage, bool useGold) {
    if (!Wallet_TestForgeMagicEquip(slot, stage, useGold, true)) return false;
    NetPacket_ForgeMagicEquip request;
    request.unitIndex = uint8_t(teamIndex);
    request.stage = stage;
    request.useGold = useGold;
    request.slot = slot;
    return sendRequest(request);
}

}  // namespace Tarnhold
