// Puts everybody who fights on a battle's map, and shows what life the enemies have left.
#pragma once

#include "Classes/netpkt/packets_battle.h"
#include "engine/values.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class BattleNpcAttribute;
class CBattleScene;
class QXBattleNpc;
class QXBattleUnit;

class BattleCast {
public:
    explicit BattleCast(CBattleScene& scene) : scene_(scene) {}

    void InitHero(unsigned battleId, bool newBattle);
    bool InitMonsters(const std::vector<MonsterFlash>& monsters);
    void InitNpcs();
    bool InitWorldBoss(unsigned npcId, engine::Point place);
    static constexpr unsigned kNewBattleId = ~0u;  // in place of the one that the server gave the rival
    bool InitJJCRival(const BattleNpcAttribute* record, const XString& figure, unsigned battleId);
    bool InitJJCRival(const XString& name, unsigned profession, unsigned fashion, unsigned battleId);
    bool CreateOtherPlayer(const NetPacket_LoadBattlePlayer& message);
    void DelPlayer(unsigned battleId);
    // The tutorial's monsters show themselves; false when none is left.
    bool FlushNewbieMonster(int step);
    void forgetAll() { unitEvents_.clear(); }

private:
    void join(const stl::shared_ptr<QXBattleUnit>& unit, int side, unsigned battleId, engine::Point place,
              bool playerControlled);
    void addMonster(const stl::shared_ptr<QXBattleNpc>& monster, const MonsterFlash& flash);
    bool addRival(const stl::shared_ptr<QXBattleNpc>& rival, const XString& figure, unsigned battleId,
                  engine::Point place, bool playerControlled);
    void followMonster(QXBattleUnit& monster);
    void followBoss(QXBattleUnit& boss);
    void showBossLife(const QXBattleUnit& boss) const;

    CBattleScene& scene_;
    Tovic::Subscriptions unitEvents_;
};

}  // namespace Tarnhold
