// The units of a battle, frame by frame, and what the server says about them.
#include "Classes/battle/qx_battle_units_manager.h"

#include <algorithm>

#include "Classes/battle/battle_manager.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_playerunit.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

constexpr int kIdsOfASide = 1000;

auto findById(auto& party, unsigned battleId) {
    return std::ranges::find(party, battleId, [](const auto& unit) { return unit->battleId; });
}

}  // namespace

BattleUnitsManager::BattleUnitsManager() = default;
BattleUnitsManager::~BattleUnitsManager() = default;

// A unit's update may add and remove others.
void BattleUnitsManager::update(float dt) {
    std::vector<unsigned> done;
    for (const auto& unit : Party(parties_[kMonsters])) {
        if (!unit->updateBattle(dt)) done.push_back(unit->battleId);
    }
    for (const auto& unit : Party(parties_[kPlayers]))
        unit->updateBattle(dt);
    for (unsigned battleId : done)
        RemoveBattleRole(battleId, kMonsters);

    if (pendingArea_ && (areaTimer_ -= dt) < 0) updateSceneArea();
}

// ---- who is there

bool BattleUnitsManager::AddBattleRole(const stl::shared_ptr<QXBattleUnit>& unit, int side) {
    if (!unit) return false;
    if (side != kMonsters && side != kPlayers) return true;
    Party& party = parties_[side];
    if (const auto former = findById(party, unit->battleId); former != party.end()) {
        *former = unit;
    } else {
        party.push_back(unit);
    }
    unit->set_Party(side);
    if (side == kPlayers) logLine("cccccccccccc add player=%d", unit->battleId);
    return true;
}

bool BattleUnitsManager::AddHero(const stl::shared_ptr<QXHeroUnit>& hero) {
    if (!AddBattleRole(hero, kPlayers)) return false;
    set_HeroOwner(hero);
    return true;
}

bool BattleUnitsManager::AddPlayer(const stl::shared_ptr<QXPlayerUnit>& player) {
    return AddBattleRole(player, kPlayers);
}

bool BattleUnitsManager::RemoveBattleRole(unsigned battleId, int side) {
    const auto unit = FindBattleUnit(battleId, side);
    if (!unit) return false;
    unit->ClearShow();
    for (Party& party : parties_)
        std::erase(party, unit);
    return true;
}

void BattleUnitsManager::ClearMonsters() {
    for (const auto& unit : std::exchange(parties_[kMonsters], {}))
        unit->ClearShow();
}

void BattleUnitsManager::Destory() {
    parties_ = {};
}

stl::shared_ptr<QXBattleUnit> BattleUnitsManager::FindBattleUnit(unsigned battleId, int side) const {
    for (int each : {kMonsters, kPlayers}) {
        if (side != each && side != kEitherSide) continue;
        const auto found = findById(parties_[each], battleId);
        if (found != parties_[each].end()) return *found;
    }
    return nullptr;
}

int BattleUnitsManager::getNewBattleId(int side) const {
    return side * kIdsOfASide + int(getBattleRoleMap(side).size()) + 1;
}

void BattleUnitsManager::SetShowAllRolesRange(bool show) {
    for (const Party& party : parties_) {
        for (const auto& unit : party)
            unit->battlePresenter.SetShowRoleRange(show);
    }
}

bool BattleUnitsManager::GetRandSucseed(int perMille) {
    return lrand48() % 1000 < perMille;
}

void BattleUnitsManager::keepLives() {
    lives_.clear();
    for (const auto& unit : parties_[kMonsters])
        if (!unit->IsDead()) lives_.emplace_back(unit, unit->life);
}

void BattleUnitsManager::restoreLives() {
    for (const auto& [held, life] : lives_) {
        const auto unit = held.lock();
        if (unit && !unit->IsDead()) unit->SetLife(unsigned(life));
    }
}

// ---- what the server says about them. A controller may be let go of while it acts.

stl::shared_ptr<BattleManager> BattleUnitsManager::controllerOf(unsigned battleId) const {
    const auto unit = FindBattleUnit(battleId, kEitherSide);
    return unit ? unit->battleManager : nullptr;
}

stl::shared_ptr<BattleManager> BattleUnitsManager::heroController() const {
    const auto hero = get_HeroOwner();
    return hero ? hero->battleManager : nullptr;
}

void BattleUnitsManager::OnServerCastSkill(unsigned battleId, unsigned skillId) {
    if (const auto controller = controllerOf(battleId)) controller->OnServerCastSkill(skillId);
}

void BattleUnitsManager::OnPlayerCastSkill(const NetPacket_CastSkill_Player& message) {
    const auto unit = FindBattleUnit(message.unit, kEitherSide);
    if (!unit) return;
    unit->rand.SetSeed(message.seed);
    const engine::Point at{float(message.x), float(message.y)};
    if (const auto controller = unit->battleManager)
        controller->OnPlayerCastSkill(message.skillId, at, message.facing == 1);
}

void BattleUnitsManager::OnHeroCastXPSkill(bool on) {
    if (const auto controller = heroController()) controller->CastXPSkill(on, true);
}

void BattleUnitsManager::OnRoleDead(unsigned battleId) {
    if (const auto controller = controllerOf(battleId)) controller->OnDead();
}

void BattleUnitsManager::AddBuff(const NetPacket_BattleBuffAdd& message) {
    if (const auto controller = controllerOf(message.unit)) controller->AddBuff(message);
}

void BattleUnitsManager::BuffCount(unsigned battleId, unsigned buffKey, unsigned count) {
    if (const auto controller = controllerOf(battleId)) controller->BuffCount(buffKey, count);
}

void BattleUnitsManager::UpdataBuff(const NetPacket_Enter_Dynasty_UpdataBuff& message) {
    if (const auto controller = heroController()) controller->UpdataBuff(message);
}

}  // namespace Tarnhold
