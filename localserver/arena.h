// Who holds the places of the arena, and the fight for one.
#pragma once

#include "localserver/battle.h"
#include "localserver/people.h"

namespace localserver {

struct Rival : Person {
    const BattleNpcAttribute* monster = nullptr;  // in his place
};

constexpr unsigned kLastRank = kPeople + 1;      // where a newcomer begins
Rival rivalAt(const Hero& hero, unsigned rank);  // anybody but the hero, who has pushed some of them back
std::vector<uint32_t> skillsForBattle(const Hero& hero);  // in threes: the key, the skill and none attached
std::shared_ptr<Battle> enterArena(Session& session, unsigned rank);
void endChallenge(Session& session, bool won);  // unless it has ended

}  // namespace localserver
