// The hero's timed states: bonuses on his figures, his experience or his money. Only the server ends one.
#pragma once

#include "Classes/att/passive_skill_state.h"
#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

struct NetPacket_AddHeroState;

struct HeroStateUnit {
    uint32_t id = 0;  // the server's
    PassiveSkillState kind = PassiveSkillState_None;
    int32_t count = 0;
    int64_t endTime = 0;  // in seconds since 1970; 0 for none
    BattleData::Stat amount;
    int32_t extra = 0;
};

class QXHeroStateSubject : public NamedSubject<QXHeroStateSubject> {
public:
    static constexpr char kName[] = "HeroState";

    enum Change { Added = 1, RemovedOrRefresh = 2, CountChanged = 3 };

    int SerializeXml(XmlNode& node, int load, int flags) override;

    void OnAddState(const NetPacket_AddHeroState& packet);
    void OnChangeStateCount(unsigned id, unsigned count);  // 0 ends it
    void OnTimeOver(unsigned index);                       // in the list

    const std::vector<HeroStateUnit>& get_States() const { return states_; }
    bool HasState(PassiveSkillState kind) const;
    // The sums of the values and of the per-mille bonuses of that kind; false when he has none.
    bool GetStateValue(PassiveSkillState kind, TPoint<long>& sum) const;
    void UpdateBD();
    void ShowEffects() const;  // on his new figure, as he comes onto a map

    Tovic::MultDelegate<void(PassiveSkillState, int count, int seconds, int change)> event;

private:
    void showEffect(const HeroStateUnit& state) const;

    std::vector<HeroStateUnit> states_;
};

}  // namespace Tarnhold
