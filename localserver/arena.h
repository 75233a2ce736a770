// Who holds the places of the arena, and the fight for one.
#pragma once

#include "localserver/battle.h"
#include "localserver/player.h"

namespace localserver {

struct Rival {
    Hero hero;
    const BattleNpcAttribute* monster = nullptr;  // in his place
};

constexpr unsigned kLastRank = 501;  // where a newcomer begins
XString nameOfRival(unsigned rank);
Rival rivalAt(const Hero& hero, unsigned rank);
std::vector<uint32_t> skillsForBattle(const Hero& hero);  // in threes: the key, the skill and none attached
std::shared_ptr<Battle> enterArena(Session& session, unsigned rank);
void endChallenge(Session& session, unsigned rankAtStake, bool won);

}  // namespace localserver
