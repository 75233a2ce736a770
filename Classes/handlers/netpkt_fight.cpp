// What the server says of a running battle: it decides about life, death and the way on.
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/handlers/handlers.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

auto& scene() {
    return screens<BattleSceneScreens>();
}

stl::shared_ptr<BattleUnitsManager> battle() {
    return game().get_Battle();
}

}  // namespace

// ---- Units

void ProcessPacket_LoadBattlePlayer(TcpClient*, NetPacket_LoadBattlePlayer& packet) {
    if (packet.unit != 0) scene().CreateOtherPlayer(packet);
}

void ProcessPacket_RoleDead(TcpClient*, NetPacket_RoleDead& packet) {
    if (const auto fight = battle()) fight->OnRoleDead(packet.unit);
}

void ProcessPacket_Battle_WorldBossRoleNotDead(TcpClient*, NetPacket_Int& packet) {
    if (const auto fight = battle()) fight->OnRoleDead(unsigned(packet.value));
}

void ProcessPacket_Battle_Life(TcpClient*, NetPacket_Int& packet) {
    if (const auto hero = leadHero()) hero->unit().SetLife(unsigned(packet.value));
}

// After a lost line it comes again. Who has fallen is grey, also when his new life has been told before.
void ProcessPacket_Battle_Revive(TcpClient*, NetPacket_Null&) {
    const auto controller = heroController();
    if (!controller) return;
    const QXBattleUnit& hero = leadHero()->unit();
    const ActionShape* figure = hero.GetActionShape();
    if (hero.IsDead() || controller->HasBattleState(BattleBuffState_Untouchable) ||
        (figure && figure->IsGray()))
        controller->OnRevive();
}

void ProcessPacket_UseHpRegain(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto hero = heroController()) hero->OnUseRegain(packet.value, packet.value2);
}

// ---- Skills and buffs

void ProcessPacket_Battle_CastSkill_S(TcpClient*, NetPacket_CastSkill_S2C& packet) {
    const auto fight = battle();
    // Some servers don't tell of which battle it is.
    if (fight && (packet.instance == 0 || packet.instance == fight->instanceId))
        fight->OnServerCastSkill(packet.unit, packet.skillId);
}

void ProcessPacket_Battle_CastSkill_Player(TcpClient*, NetPacket_CastSkill_Player& packet) {
    if (const auto fight = battle()) fight->OnPlayerCastSkill(packet);
}

void ProcessPacket_Battle_CastXPSkill(TcpClient*, NetPacket_Int& packet) {
    if (const auto fight = battle()) fight->OnHeroCastXPSkill(packet.value != 0);
}

void ProcessPacket_Battle_AddBuff(TcpClient*, NetPacket_BattleBuffAdd& packet) {
    if (const auto fight = battle()) fight->AddBuff(packet);
}

void ProcessPacket_Battle_BuffCount(TcpClient*, NetPacket_BattleBuffCount& packet) {
    if (const auto fight = battle()) fight->BuffCount(packet.unit, packet.key, packet.count);
}

void ProcessPacket_Battle_PetBuffEnd(TcpClient*, NetPacket_Null&) {
    screens<BattleHudScreens>().petBuffEnded();
}

// ---- The way through the battle

void ProcessPacket_BattlePhaseEnd(TcpClient*, NetPacket_Int& packet) {
    scene().SetBattlePhase(packet.value == 1);
}

void ProcessPacket_Battle_SucState(TcpClient*, NetPacket_Int& packet) {
    scene().updateSucCondition(packet.value);
}

void ProcessPacket_Battle_FlashMonster(TcpClient*, NetPacket_FlashMonster& packet) {
    scene().FlashNewMonsters(packet);
}

void ProcessPacket_Battle_GoToNextArea(TcpClient*, NetPacket_Int& packet) {
    scene().GoToNextArea(unsigned(packet.value));
}

void ProcessPacket_BattleShowTransDoor(TcpClient*, NetPacket_Null&) {
    scene().ShowTransDoor();
}

// ---- Its end

void ProcessPacket_Battle_CompleteResult(TcpClient*, NetPacket_BattleCompleteResult& packet) {
    scene().ShowCompleteResult(packet);
}

void ProcessPacket_Battle_JJCCompleteResult(TcpClient*, NetPacket_JJCBattleCompleteResult& packet) {
    scene().ShowJJCCompleteResult(packet);
}

void ProcessPacket_Battle_Failed(TcpClient*, NetPacket_Null&) {
    scene().ShowFailed();
}

void ProcessPacket_Battle_ResultAward(TcpClient*, NetPacket_ResultAward& packet) {
    if (const auto fight = battle()) {
        auto& chests = packet.paid ? fight->paidChests : fight->freeChests;
        chests.count = packet.opened;
        if (size_t(packet.chest) < chests.opened.size()) chests.opened[size_t(packet.chest)] = true;
    }
    scene().ShowResultAward(packet);
}

}  // namespace Tarnhold
