// The buffs that the server puts on a unit, and the states that the fight does.
#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_boss.h"
#include "Classes/unit/hero/combat_figures.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

using enum BattleDataExClassify;

namespace {

constexpr int kEffectZ = 1000;

XString effectName(unsigned buffKey) {
    return ("BBuff" + std::to_string(int(buffKey))).c_str();
}

}  // namespace

// ---- buffs

void BattleManager::AddBuff(const NetPacket_BattleBuffAdd& message) {
    if (const auto* record = theAtt.table<BuffAttribute>().find(message.buffId)) {
        buffs.push_back({.key = message.key,
                         .record = record,
                         .count = std::max(message.count, 1u),
                         .endTime = message.seconds ? secondsFromNow(message.seconds) : 0});
        showBuff(buffs.back());
    }
    UpdateBuffBD();
    event(BattleEvent::buffs, 1);
}

void BattleManager::showBuff(const QXBattleBuffUnit& buff) const {
    if (!buff.record->effect.IsEmpty())
        owner_->AddEffect(effectName(buff.key), buff.record->effect, EffectPlace::Foot, kEffectZ);
}

void BattleManager::BuffCount(unsigned key, unsigned count) {
    const auto buff = std::ranges::find(buffs, key, &QXBattleBuffUnit::key);
    if (buff != buffs.end()) {
        buff->count = count;
        if (count == 0) buffs.erase(buff);
        event(BattleEvent::buffs, int(count));
    }
    if (count == 0) owner_->DelEffect(effectName(key));
    UpdateBuffBD();
}

bool BattleManager::HasBuff(unsigned key) const {
    return std::ranges::count(buffs, key, &QXBattleBuffUnit::key) > 0;
}

void BattleManager::UpdataBuff(const NetPacket_Enter_Dynasty_UpdataBuff& message) {
    buffData.stats = message.stats;
    _RefreshBuff();
    owner_->SetLife(message.life);
    event(BattleEvent::buffs, 1);
}

// A new maximum fills the unit up, but wakes no dead.
void BattleManager::UpdateBuffBD() {
    const BattleData before = std::exchange(buffData, {}).stats;
    for (const QXBattleBuffUnit& buff : buffs) {
        buff.ChangeBattleData(buffData);
        UpdateSpecialBuffBD(buff);
    }
    if (!owner_->battleData) return;
    _RefreshBuff();
    if (owner_->IsDead()) return;
    const auto changed = [&](auto stat) { return buffData.stats[stat].x != before[stat].x; };
    if (changed(MaxLife)) owner_->SetLife(unsigned(std::max(owner_->GetBattleDataWithBuff(MaxLife), 1)));
    if (changed(MaxMana)) owner_->SetMana(unsigned(std::max(owner_->GetBattleDataWithBuff(MaxMana), 0)));
}

void BattleManager::_RefreshBuff() {
    if (owner_->battleData) completeBonuses(buffData.stats, *owner_->battleData);
}

// ---- states

bool BattleManager::AddBattleState(BattleBuffState state, int ms, const SkillAttribute* source,
                                   unsigned stacks) {
    if (ms == 0 && stacks == 0) return false;
    const auto present = std::ranges::find(states_, state, &QXBattleStateUnit::state);
    if (present == states_.end()) {
        states_.emplace_back(state, ms, source);
    } else if (stacks) {
        present->addStack(stacks);
    } else {
        present->reset(ms, source);
    }
    onStateAdded(state);
    return true;
}

void BattleManager::RemoveBattleState(BattleBuffState state) {
    const bool present = std::erase_if(states_, [&](const auto& own) { return own.state == state; });
    if (present && state == BattleBuffState_Shell) owner_->DelEffect("shell");
}

bool BattleManager::DelBattleStateStack(BattleBuffState state) {
    const auto present = std::ranges::find(states_, state, &QXBattleStateUnit::state);
    if (present == states_.end() || !present->delStack()) return false;
    if (present->get_Stacks() == 0) RemoveBattleState(state);
    return true;
}

bool BattleManager::HasBattleState(BattleBuffState state) const {
    const auto present = std::ranges::find(states_, state, &QXBattleStateUnit::state);
    return present != states_.end() && !present->isTimeOut();
}

// An end may add others, whose time begins with the next frame.
void BattleManager::updateStates(float dt) {
    const size_t known = states_.size();
    for (size_t i = 0; i < std::min(known, states_.size()); ++i) {
        if (states_[i].update(dt)) onStateEnded(QXBattleStateUnit(states_[i]));
    }
}

void BattleManager::onStateAdded(BattleBuffState state) {
    switch (state) {
        case BattleBuffState_Locked:
            return lock();
        case BattleBuffState_Silenced:
            owner_->cannotAct = owner_->canMove = true;
            return;
        case BattleBuffState_SuperArmour:
            owner_->superArmour = true;
            return;
        case BattleBuffState_Pushable:
            owner_->hitStunned = true;
            return;
        default:
            return;
    }
}

void BattleManager::onStateEnded(const QXBattleStateUnit& ended) {
    switch (ended.state) {
        case BattleBuffState_Silenced:
            if (HasBattleState(BattleBuffState_Locked)) return lock();
            [[fallthrough]];
        case BattleBuffState_Locked:
            owner_->cannotAct = false;
            owner_->canMove = true;
            onFree();
            if (!autoFight) event(BattleEvent::canActAgain, 0);
            return;
        case BattleBuffState_SuperArmour:
            owner_->superArmour = false;
            if (phaseCheckTimer_ < 0) return;
            for (const char* effect : {"BT", "BT02"})
                owner_->DelEffect(effect);
            return;
        case BattleBuffState_Knocked:
        case BattleBuffState_Floored:
            AddBattleState(BattleBuffState_KnockGuard, 1000, ended.source);
            AddBattleState(BattleBuffState_SuperArmour, owner_->unitType == UnitType::Monster ? 1000 : 2000,
                           ended.source);
            return;
        case BattleBuffState_Pushable:
            owner_->hitStunned = false;
            return;
        default:
            return;
    }
}

void BattleManager::lock() {
    owner_->cannotAct = true;
    owner_->canMove = false;
    owner_->battleMove.Stop();
    ChangeActionState(ActionState::idle, {}, true, true, 0);
}

}  // namespace Tarnhold
