// The messages of the world boss and of the dynasty war.
#pragma once

#include "Classes/netpkt/packets_common.h"

namespace Tarnhold {

// How the fight against the world boss stands.
struct NetPacket_GlobalBoss_Info : Packet<NetPacket_GlobalBoss_Info, 216> {
    int32_t circle = 0;
    uint32_t infoValue = 0;  // handed on with the subject's event
    uint32_t life = 0, maxLife = 0;
    uint64_t unused = 0;
    uint8_t freeRevive = 0;

    void fields(auto& w) {
        w.svar(circle).uvar(infoValue).uvar(life).uvar(maxLife).uvar(unused).u8(freeRevive);
    }
};

// What the hero's damage has earned.
struct NetPacket_GlobalBoss_Award : Packet<NetPacket_GlobalBoss_Award, 219> {
    int32_t damage = 0;
    int32_t award = 0, award2 = 0;
    int32_t unused = 0;
    int32_t killed = 0;  // below 0: the boss has survived; 0: no item is shown
    std::vector<ItemCount> items;

    void fields(auto& w) {
        w.svar(damage).svar(award).svar(award2).svar(unused).svar(killed).list(Count::u32, items);
    }
};

// A line of the ranking by damage.
struct DefineGlobeBossRank {
    uint32_t rank = 0;
    uint64_t damage = 0;
    XString name;

    void fields(auto& w) { w.uvar(rank).uvar(damage).text(name); }
};

// The holder of a rank has dealt more damage.
struct NetPacket_GlobalBoss_RankDamage : Packet<NetPacket_GlobalBoss_RankDamage, 221> {
    uint32_t rank = 0;
    uint64_t damage = 0;

    void fields(auto& w) { w.uvar(rank).uvar(damage); }
};

// A rank has another holder.
struct NetPacket_GlobalBoss_RankName : Packet<NetPacket_GlobalBoss_RankName, 222> {
    uint32_t rank = 0;
    XString name;

    void fields(auto& w) { w.uvar(rank).text(name); }
};

// The hero's own line.
struct NetPacket_GlobalBoss_RankUnit : Packet<NetPacket_GlobalBoss_RankUnit, 223>, DefineGlobeBossRank {};

// The holder of a rank climbs some places.
struct NetPacket_GlobalBoss_TopRankUp : Packet<NetPacket_GlobalBoss_TopRankUp, 224> {
    uint32_t rank = 0, places = 0;

    void fields(auto& w) { w.uvar(rank).uvar(places); }
};

// The other players' hits, to be shown above the boss.
struct NetPacket_GlobalBoss_Damages : Packet<NetPacket_GlobalBoss_Damages, 225> {
    std::vector<uint32_t> damages;

    void fields(auto& w) { w.list(Count::uvar, damages); }
};

// The ranks around the hero's.
struct NetPacket_GlobalBoss_MyRankList : Packet<NetPacket_GlobalBoss_MyRankList, 226> {
    std::vector<DefineGlobeBossRank> ranks;

    void fields(auto& w) { w.list(Count::uvar, ranks); }
};

// The first ranks.
struct NetPacket_GlobalBoss_TopList : Packet<NetPacket_GlobalBoss_TopList, 227> {
    std::vector<DefineGlobeBossRank> ranks;

    void fields(auto& w) { w.list(Count::uvar, ranks); }
};

struct DynastyTop10Info {
    uint32_t unused = 0;
    uint32_t score = 0;
    uint32_t unused2 = 0;
    XString name;

    void fields(auto& w) { w.uvar(unused).uvar(score).uvar(unused2).text(name); }
};

// The ten best of one side of the dynasty war.
struct NetPacket_Dynasty_RankList : Packet<NetPacket_Dynasty_RankList, 407> {
    uint32_t unused = 0;
    uint32_t side = 0;  // 0 or 1
    std::vector<DynastyTop10Info> ranks;

    void fields(auto& w) { w.uvar(unused).uvar(side).list(Count::uvar, ranks); }
};

// How the hero has done in the dynasty war.
struct NetPacket_SelfInfo : Packet<NetPacket_SelfInfo, 411> {
    uint32_t wins = 0, fights = 0;
    std::array<uint32_t, 3> shownValues{};
    uint32_t points = 0;
    int32_t side = 0;  // -1: none yet
    uint32_t mayJoin = 0;

    void fields(auto& w) {
        w.uvar(wins).uvar(fights).array(shownValues).uvar(points).uvar(side).uvar(mayJoin);
    }
};

// The hero's figures with the buffs of the dynasty war.
struct NetPacket_Enter_Dynasty_UpdataBuff : Packet<NetPacket_Enter_Dynasty_UpdataBuff, 416> {
    uint32_t life = 0;
    BattleData stats;

    void fields(auto& w) { wireStats(w.uvar(life), stats); }
};

}  // namespace Tarnhold
