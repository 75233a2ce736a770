// A hired companion. He has his own equipment and level, and shares his hero's bags.
#pragma once

#include "Classes/unit/goods/qx_equipableunit.h"

namespace Tarnhold {

class BuddyAttribute;
struct NetPacket_SynchBuddy;

// With each comes the buddy's place among the hired, from 0.
enum class BuddyEvent : int {
    Hired = 0,
    Fired = 1,
    Changed = 2,
    Renumbered = 3,  // no buddy, and the number of the hired
};

class QXBuddyUnit : public QXEquipableUnit {
public:
    static constexpr unsigned kNoPosition = unsigned(-1);  // the team index of one who came as dismissed

    static stl::shared_ptr<QXBuddyUnit> make() { return stl::shared_ptr<QXBuddyUnit>::make(); }
    // The table's record, or one that stands for all whom the table lacks.
    static const BuddyAttribute& RecordOrUnknown(unsigned id);

    QXBuddyUnit();

    // False without a record. The first is for another player's buddy.
    bool Initialize(const BuddyAttribute* kind, int level);
    bool Initialize(const stl::shared_ptr<QXHeroUnit>& hero, const BuddyAttribute* kind);
    bool Initialize(const stl::shared_ptr<QXHeroUnit>& hero, const NetPacket_SynchBuddy& message);

    const _GUID& GetBuddyIdentify() const override;
    void AddExp(unsigned total, bool) override;
    unsigned get_Exp() const override { return experience_; }
    void OnWalletChanged(unsigned unitIndex, WalletClassify kind, unsigned slot, int reserved) override;

    int WriteBattleUnitDefine(NetWriteStream& stream) override;
    int ReadBattleUnitDefine(NetReadStream& stream) override;

    const BuddyAttribute* record = nullptr;  // the table's; his level and figures are in his copy, `role`

private:
    uint32_t experience_ = 0;
};

}  // namespace Tarnhold
