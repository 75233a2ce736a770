// A hired companion.
#include "Classes/unit/qx_buddyunit.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

const BuddyAttribute& QXBuddyUnit::RecordOrUnknown(unsigned id) {
    if (auto known = theAtt.table<BuddyAttribute>().find(id)) return *known;
    static BuddyAttribute unknown;
    unknown.Name = translate("未知伙伴");
    return unknown;
}

QXBuddyUnit::QXBuddyUnit() {
    unitType = UnitType::Buddy;
    makeWallet(WalletClassify::Equipment, 0);
}

bool QXBuddyUnit::Initialize(const BuddyAttribute* kind, int level) {
    if (!kind) return false;
    record = kind;
    experience_ = 0;
    auto copy = new BuddyAttribute(*kind);
    copy->level = level;
    role = REF<RoleAttribute>(copy);
    battleData = &copy->stats;
    setVisible(false);
    get_Wallet(WalletClassify::Equipment)->ResizeSlot(EquipSlot_Count);
    return true;
}

bool QXBuddyUnit::Initialize(const stl::shared_ptr<QXHeroUnit>& hero, const BuddyAttribute* kind) {
    if (!Initialize(kind, 1)) return false;
    __set_Master(hero);
    if (hero) std::copy(hero->wallets.begin() + 1, hero->wallets.end(), wallets.begin() + 1);
    return true;
}

bool QXBuddyUnit::Initialize(const stl::shared_ptr<QXHeroUnit>& hero, const NetPacket_SynchBuddy& message) {
    Initialize(hero, &RecordOrUnknown(message.buddyId));
    experience_ = message.experience;
    role->level = int(message.level);
    teamIndex = message.slot;
    return true;
}

const _GUID& QXBuddyUnit::GetBuddyIdentify() const {
    return record ? record->Guid : QXEquipableUnit::GetBuddyIdentify();
}

void QXBuddyUnit::AddExp(unsigned total, bool) {
    experience_ = total;
    if (auto hero = get_Master()) hero->singleValueEvent(SingleValue_Exp, int(total), int(teamIndex));
}

void QXBuddyUnit::OnWalletChanged(unsigned unitIndex, WalletClassify kind, unsigned slot, int reserved) {
    QXEquipableUnit::OnWalletChanged(unitIndex, kind, slot, reserved);
    if (kind != WalletClassify::Equipment || !record) return;
    *battleData = record->stats;
    *battleData += equipStats;
}

int QXBuddyUnit::WriteBattleUnitDefine(NetWriteStream& stream) {
    if (!role) return 0;
    const auto kind = BattleUnitDefineKind::Buddy;
    stream.u8(kind).uvar(role->ID).uvar(role->level);
    return 1;
}

int QXBuddyUnit::ReadBattleUnitDefine(NetReadStream& stream) {
    uint32_t id = 0;
    if (stream.uvar(id).failed() || !Initialize(nullptr, theAtt.table<BuddyAttribute>().find(id))) return 0;
    return !stream.uvar(role->level).failed();
}

}  // namespace Tarnhold
