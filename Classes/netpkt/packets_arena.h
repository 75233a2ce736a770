// The messages of the arena, of soul robbing and of the top lists.
#pragma once

#include "Classes/netpkt/packet.h"

namespace Tarnhold {

// Where the hero stands in the arena.
struct NetPacket_AthleticsRecord : Packet<NetPacket_AthleticsRecord, 139> {
    uint32_t rank = 0;
    uint32_t challengesUsed = 0, challengesBought = 0;  // today
    uint32_t cooldownSeconds = 0, refreshSeconds = 0;

    void fields(auto& w) {
        w.uvar(rank).uvar(challengesUsed).uvar(challengesBought).uvar(cooldownSeconds).uvar(refreshSeconds);
    }
};

// The rivals whom the hero may challenge.
struct NetPacket_AthleticsForward : Packet<NetPacket_AthleticsForward, 140> {
    static constexpr size_t kMostRivals = 6;

    struct AthleticsUnit {
        uint32_t rivalId = 0;
        uint16_t rank = 0;
        uint32_t levelOrNpc = 0;
        uint32_t combat = 0;
        XString name;
        uint8_t profession = 0;  // 0: an NPC
        uint32_t vipLevel = 0;

        // Players are known by their names, whatever their level.
        bool isSameAs(const AthleticsUnit& other) const {
            return profession == other.profession &&
                   (profession != 0 ? name == other.name : levelOrNpc == other.levelOrNpc);
        }

        void fields(auto& w) {
            w.uvar(rivalId).uvar(rank).uvar(levelOrNpc).uvar(combat).text(name).u8(profession).uvar(vipLevel);
        }
    };

    std::vector<AthleticsUnit> rivals;

    void fields(auto& w) { w.boundedList(Count::uvar, kMostRivals, rivals); }
};

// The hero's last fights in the arena.
struct NetPacket_AthleticsHistory : Packet<NetPacket_AthleticsHistory, 144> {
    static constexpr size_t kMostLines = 6;

    std::vector<XString> lines;

    void fields(auto& w) { w.boundedList(Count::uvar, kMostLines, lines); }
};

// An award of the arena. Nothing shows it.
struct NetPacket_AthleticsAward : Packet<NetPacket_AthleticsAward, 145> {
    uint8_t kind = 0;
    std::array<uint32_t, 3> values{};

    void fields(auto& w) { w.u8(kind).array(values); }
};

// The best of the arena.
struct NetPacket_AthleticsTopList : Packet<NetPacket_AthleticsTopList, 146> {
    struct Entry {
        uint32_t fashionOrNpc = 0;
        uint32_t combat = 0;
        uint32_t unused = 0;
        XString name;
        uint8_t profession = 0;  // 0: an NPC

        void fields(auto& w) { w.uvar(fashionOrNpc).uvar(combat).uvar(unused).text(name).u8(profession); }
    };

    std::array<Entry, 10> entries;

    // Some servers send fewer places.
    void fields(auto& w) {
        for (Entry& entry : entries) {
            if constexpr (requires { w.left(); }) {
                if (w.left() == 0) return;
            }
            entry.fields(w);
        }
    }
};

// One of the general top lists. Nothing shows it.
struct NetPacket_TopList : Packet<NetPacket_TopList, 157> {
    struct Entry {
        int32_t value = 0, value2 = 0;
        XString name;
        uint32_t value3 = 0;

        void fields(auto& w) { w.svar(value).svar(value2).text(name).u32(value3); }
    };

    int32_t kind = 0;
    std::vector<Entry> entries;

    void fields(auto& w) { w.svar(kind).list(Count::uvar, entries); }
};

// A player whose soul can be robbed.
struct RobSoulTarget {
    XString name;
    int32_t level = 0;
    int32_t heroId = 0;  // of a HeroAttribute
    int32_t soul = 0, percent = 0;

    void fields(auto& w) { w.text(name).svar(level).svar(heroId).svar(soul).svar(percent); }
};

// The targets of a round of soul robbing.
struct NetPacket_RobSoulFlushList : Packet<NetPacket_RobSoulFlushList, 204> {
    int32_t seconds = 0, round = 0;
    std::vector<RobSoulTarget> targets;

    void fields(auto& w) { w.svar(seconds).svar(round).list(Count::uvar, targets); }
};

// How a robbery went.
struct NetPacket_RobSoulAward : Packet<NetPacket_RobSoulAward, 205> {
    int32_t soulWon = 0;  // below 0: the fight was lost
    int32_t soul = 0, percent = 0;
    XString target;

    void fields(auto& w) { w.svar(soulWon).svar(soul).svar(percent).text(target); }
};

// Where the hero stands in the soul robbing.
struct NetPacket_RobSoulFlushInfo : Packet<NetPacket_RobSoulFlushInfo, 206> {
    int32_t soul = 0;
    int32_t inspireLevel = 0;
    int32_t fought = 0;
    int32_t phaseAndSeconds = 0;  // phase * 1000 + seconds
    int32_t fightsBought = 0;
    int32_t bought = 0;
    int32_t percent = 0;

    void fields(auto& w) {
        w.svar(soul).svar(inspireLevel).svar(fought).svar(phaseAndSeconds);
        w.svar(fightsBought).svar(bought).svar(percent);
    }
};

// What a round of soul robbing has earned.
struct NetPacket_RobSoulCircleAward : Packet<NetPacket_RobSoulCircleAward, 210> {
    int32_t copper = 0, heavenSoul = 0, lifeSoul = 0;

    void fields(auto& w) { w.svar(copper).svar(heavenSoul).svar(lifeSoul); }
};

// One target is exchanged for another.
struct NetPacket_RobSoulFlushChallenge : Packet<NetPacket_RobSoulFlushChallenge, 211> {
    int32_t slot = 0;
    RobSoulTarget target;

    void fields(auto& w) { w.svar(slot).record(target); }
};

struct TopListEntry {
    XString name;
    uint32_t value = 0;

    void fields(auto& w) { w.text(name).uvar(value); }
};

// The best of the time prison.
struct NetPacket_TimePrisionTopList : Packet<NetPacket_TimePrisionTopList, 363> {
    uint32_t seconds = 0;
    uint32_t ownRank = 0;
    std::array<TopListEntry, 50> entries;  // a free place has no name

    void fields(auto& w) { w.uvar(seconds).uvar(ownRank).array(entries); }
};

// The best by combat value, level, recharge or points.
struct NetPacket_SoltTopList : Packet<NetPacket_SoltTopList, 390> {
    uint32_t kind = 0;
    uint32_t firstProfession = 0, firstFashion = 0;  // the figure of the first place
    uint32_t ownRank = 0;                            // 0: not ranked
    uint32_t unused = 0;
    std::vector<TopListEntry> entries;

    void fields(auto& w) {
        w.uvar(kind).uvar(firstProfession).uvar(firstFashion).uvar(ownRank).uvar(unused);
        w.list(Count::uvar, entries);
    }
};

// The best pets.
struct NetPacket_PetSoltTopList : Packet<NetPacket_PetSoltTopList, 389> {
    struct Entry {
        XString owner, pet;
        uint32_t quality = 0, combat = 0;

        void fields(auto& w) { w.text(owner).text(pet).uvar(quality).uvar(combat); }
    };

    uint32_t unused = 0;
    XString unusedText;
    uint32_t ownRank = 0;  // 0: not ranked
    uint32_t unused2 = 0;
    uint32_t firstProfession = 0, firstFashion = 0;  // the figure of the first place
    std::vector<Entry> entries;

    void fields(auto& w) {
        w.uvar(unused).text(unusedText).uvar(ownRank).uvar(unused2).uvar(firstProfession).uvar(firstFashion);
        w.list(Count::uvar, entries);
    }
};

}  // namespace Tarnhold
