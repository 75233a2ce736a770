// The hero's timed states, their share of his figures and their effects on his figure.
#include "Classes/subject/hero/qx_subject_herostate.h"

#include <algorithm>

#include "Classes/att/battle_tables.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

constexpr auto kAnyState = PassiveSkillState(204);  // in an event that only asks for a redraw
constexpr int kEffectZ = 1000;

bool countsInBattle(PassiveSkillState kind) {
    return kind >= 1 && kind <= 18;
}

XString effectName(unsigned id) {
    XString name;
    name.Format("BBuff%u", id);
    return name;
}

}  // namespace

// The element's text holds seven numbers for each state.
int QXHeroStateSubject::SerializeXml(XmlNode& node, int load, int) {
    if (!load) return 1;
    const std::vector<XString> pieces = piecesOf(node.text, ",;");
    states_.clear();
    for (size_t first = 0; first + 7 <= pieces.size(); first += 7) {
        auto number = [&](size_t index) { return strtoll(pieces[first + index], nullptr, 10); };
        states_.push_back({.id = uint32_t(number(6)),
                           .kind = PassiveSkillState(number(0)),
                           .count = int32_t(number(2)),
                           .endTime = secondsFromNow(number(1)),
                           .amount = {int32_t(number(4)), int32_t(number(5))},
                           .extra = int32_t(number(3))});
    }
    UpdateBD();
    return 1;
}

void QXHeroStateSubject::OnAddState(const NetPacket_AddHeroState& packet) {
    const auto kind = PassiveSkillState(packet.kind);
    states_.push_back({.id = packet.stateId,
                       .kind = kind,
                       .count = int32_t(packet.count),
                       .endTime = packet.seconds != 0 ? secondsFromNow(packet.seconds) : 0,
                       .amount = {packet.value, packet.perMille},
                       .extra = packet.extra});
    event(kind, int(packet.count), packet.seconds, Added);
    if (countsInBattle(kind)) UpdateBD();
    showEffect(states_.back());
}

void QXHeroStateSubject::showEffect(const HeroStateUnit& state) const {
    if (auto* shown = rowOrNothing(battleTables().buffStates, unsigned(state.kind)))
        owner_->unit().AddEffect(effectName(state.id), shown->effect, EffectPlace::Foot, kEffectZ);
}

void QXHeroStateSubject::ShowEffects() const {
    for (const HeroStateUnit& state : states_)
        showEffect(state);
}

void QXHeroStateSubject::OnChangeStateCount(unsigned id, unsigned count) {
    auto state = std::ranges::find(states_, id, &HeroStateUnit::id);
    if (state == states_.end()) return event(kAnyState, 0, 0, RemovedOrRefresh);
    const PassiveSkillState kind = state->kind;
    if (count != 0) {
        state->count = int32_t(count);
        event(kind, int(count), 0, CountChanged);
        return event(kAnyState, 0, 0, RemovedOrRefresh);
    }
    states_.erase(state);
    owner_->unit().DelEffect(effectName(id));
    if (countsInBattle(kind)) UpdateBD();
    event(kind, 0, 0, RemovedOrRefresh);
}

void QXHeroStateSubject::OnTimeOver(unsigned index) {
    if (index >= states_.size()) return;
    owner_->unit().DelEffect(effectName(states_[index].id));
    states_.erase(states_.begin() + index);
    event(PassiveSkillState_PhysicDamage, 0, 0, RemovedOrRefresh);
    UpdateBD();
}

bool QXHeroStateSubject::HasState(PassiveSkillState kind) const {
    return std::ranges::find(states_, kind, &HeroStateUnit::kind) != states_.end();
}

bool QXHeroStateSubject::GetStateValue(PassiveSkillState kind, TPoint<long>& sum) const {
    sum = {};
    for (const HeroStateUnit& state : states_) {
        if (state.kind == kind) sum = {sum.x + state.amount.x, sum.y + state.amount.y};
    }
    return HasState(kind);
}

void QXHeroStateSubject::UpdateBD() {
    battleShare = {};
    for (const HeroStateUnit& state : states_) {
        addPassiveState(battleShare, state.kind, state.amount);
    }
    StrikeDirty(this);
}

}  // namespace Tarnhold
