// The hero's famous persons, his place in the arena, his way up the time prison and the training of his
// spirit.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <vector>

#include "Classes/subject/famous/qx_subject_famous.h"
#include "foundation/text.h"
#include "foundation/xstring.h"

namespace Tarnhold {
class XmlFields;
}

namespace localserver {

struct Hero;
struct Session;

// All are kept in the player's file, most of it under the names that the client's documents use.

struct Famous {
    struct Person {
        uint32_t id = 0, relation = 0, level = 1, giftBits = 0;
        bool visiting = false;
        int64_t backAt = 0;                   // from his visit
        uint32_t bringsItem = 0, amount = 0;  // without an item: the copper that he loses on the way

        void fields(Tarnhold::XmlFields& x);
    };

    std::vector<Person> met;
    std::vector<Person> strangers;  // of whom others have told
    uint32_t visits = 0, boughtVisits = 0;
    std::vector<Tarnhold::VisitEventInfo> log;  // the oldest first
    std::vector<uint32_t> formations;           // each at the level that he holds

    void fields(Tarnhold::XmlFields& x);
};

struct Arena {
    static constexpr int kOpeningLevel = 15;

    uint32_t bestRank = 0, challengesUsed = 0, challengesBought = 0;
    int32_t awardsTaken = 0;
    int64_t cooldownEnd = 0;       // after a defeat
    uint32_t stake = 0;            // the rank that he fights for; 0 when he doesn't
    std::vector<XString> history;  // the newest first

    void fields(Tarnhold::XmlFields& x);
};

// The time prison. Floors count from 1.
struct Tower {
    static constexpr uint32_t kFloorsAtOnce = 10;

    uint32_t best = 0, today = 0;
    bool resetUsed = false;
    std::map<int, int> extraBuffs;  // per mille, by stat

    void fields(Tarnhold::XmlFields& x);
    void beginAnew(bool newDay);
};

// Friendly duels with other players.
struct Duels {
    int32_t today = 0, rewardTaken = 0;

    void fields(Tarnhold::XmlFields& x);
};

struct Spirit {
    std::array<int32_t, 6> trained{};  // by a roll's stat numbers
    std::array<int32_t, 6> roll{};     // that he may still take
    bool owesRoll = false;             // he left before he could decide about it
    uint32_t trainings = 0;

    void fields(Tarnhold::XmlFields& x);
};

void meetFamousOfMission(Session& session, uint32_t mission);
bool meetFamous(Session& session, const _GUID& person);  // false when they have met before
void writeArena(Hero& hero, Tarnhold::XmlFields& x);
void mailArenaAward(Hero& hero);  // for the place that he held at midnight
void mailTowerAward(Hero& hero);  // likewise
void mailRankingAwards(Hero& hero);
void sendArenaRecord(Session& session);

}  // namespace localserver
