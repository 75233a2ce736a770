// What is special about the arena: whoever leaves gives up, and chests cost more the higher the rank.
#include "Classes/battle/battle_arena.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/contest_attribute.h"
#include "Classes/battle/battle_rival.h"
#include "Classes/common/question.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

bool BattleUnitsManager_JJC::InitHeroRival(const NetPacket_EnterJJC_HeroRival& message) {
    const auto rival = findRival(*this);
    return rival && becomeHero(*rival, message.rivalProfession, message.rivalName, message.rivalStats,
                               message.rivalSkills, 0);
}

bool BattleUnitsManager_JJC::InitNpcRival(const NetPacket_EnterJJC_NpcRival& message) {
    const auto rival = findRival(*this);
    return rival && rival->ReInitByAtt(theAtt.table<BattleNpcAttribute>().find(message.rivalNpcId), 0);
}

void BattleUnitsManager_JJC::LeaveBattle() {
    if (isOver) return leave();
    ask("战斗尚未结束，现在离开将视为认输，确定要离开吗？", unlessOver([] { sendRequest(kSurrender()); }));
}

// The container says it to the hero's side when he has lost.
void HeroBattleManager_JJC::BattleComplete(bool) {
    if (!hero_->IsDead()) OnDead();
    endAutoFight();
}

// ---- chests

unsigned HeroBattleManager_JJC::GetAwardCustomCoin(unsigned rank) {
    const auto* award = AthleticsAwardAttribute::ofRank(rank);
    return award ? unsigned(award->customCoin) : 0;
}

bool HeroBattleManager_JJC::BattleResultAward(int chest, int price) {
    if (price >= 1) {
        const auto arena = hero_->QuerySubject<QXAthleticsSubject>();
        if (!arena || !testPay(int(GetAwardCustomCoin(arena->rank)), 0)) return false;
    }
    return openOneOfEach(chest, price);
}

}  // namespace Tarnhold
