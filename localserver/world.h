// Everything that the server knows. Tests set it up as they need it.
#pragma once

#include <deque>

#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/packets_world.h"
#include "localserver/dynasty_war.h"
#include "localserver/hours.h"
#include "localserver/player.h"

namespace localserver {

using namespace Tarnhold;

class Battle;

constexpr uint32_t kHeroUnit = 1;

// What the award service is told when it shows these tokens.
struct Award {
    XString firstToken, secondToken;
    int number = 0;  // 0: none waits
    XString title, content;
};

// A friendly duel that is asked for. Both put up the stake.
struct Challenge {
    XString opponent;
    int stake = 0;  // in duel points
};

struct World {
    Player player;
    bool lostProgress = false;  // his file was damaged, and he hasn't been told yet

    std::vector<NetPacket_ListGameServer::ServerInfo> servers;  // at first, this one
    int version = kClientVersion;
    bool showsComic = false;  // to a player without a hero, before he makes one
    bool petFollows = false;  // a new hero's pet is out; three more can go for another's stars
    int firstLevel = 1;       // of a new hero
    bool richHero = false;    // a new one has plenty of all currencies, and each kind of goods
    bool chatter = false;     // a hero who comes into a town hears some talk
    unsigned crowd = 0;       // more players in the city
    // Who waits at the first town's west end: "bandits", a "rival" of the arena, a "duellist", the world
    // "boss" or the "tower"; empty: nobody. "anybody" finds him everywhere, now and then.
    XString ambush;
    unsigned ambushes = 0;  // by anybody
    Clock::time_point nextAmbush;
    std::optional<Challenge> challenge;  // that he has not answered yet
    bool weakEnemies = false;            // one blow kills each of them
    std::shared_ptr<Battle> battle;      // in which the hero fights: it outlives a lost connection
    std::optional<BattleData> helper;    // with whose figures the hero fights his next stage
    Hours hours;                         // at the last look; what is open may have been opened by hand
    int bossStatus = 2;  // as the world boss's activity stands: 1 while he is there, 2 when it is over
    int teaPeriod = 0;   // in which the tea house serves: 1, 4 or 7 for the client, 0 when it rests
    int thiefHunt = 0;   // the day's first or second one: 1 or 4 for the client, 0 when no thief is about
    std::shared_ptr<Battle> bossBattle;  // goes on when the hero comes back
    DynastyWar war;
    XString filesFolder;
    XString townPack;  // the resource pack without which nobody enters a town
    Award award;
    std::vector<NetPacket_VoiceChat_RequestData> voiceClips;  // all that were spoken
    std::deque<Bytes> removals;                               // the latest news of what has gone from a list
    bool hasSignedIn = false;                                 // since he logged in, or has been asked to
};

}  // namespace localserver
