// The messages of achievements, daily missions, lotteries and login gifts.
#pragma once

#include <map>
#include <set>

#include "Classes/att/achievement_attribute.h"
#include "Classes/netpkt/packet.h"
#include "Classes/netpkt/request.h"

namespace Tarnhold {

// All achievements with their steps. Asked for with an empty list.
struct NetPacket_Achievement : Packet<NetPacket_Achievement, 340> {
    std::vector<AchievementAttribute> achievements;

    void fields(auto& w) {
        w.list(Count::signedUvar, achievements, [&](AchievementAttribute& achievement) {
            w.uvar(achievement.ID).uvar(achievement.type).text(achievement.Name);
            w.list(Count::signedUvar, achievement.steps, [&](Achievement_SubAttribute& step) {
                w.uvar(step.goal).uvar(step.ID).uvar(step.specialValue).uvar(step.gold).u32(step.battleStage);
            });
        });
    }
};

// How far the hero has come with the achievements of one type.
struct AchievementProgress {
    int32_t type = 0;        // an Achievement_Type
    int32_t nParameter = 0;  // compared with the steps' numbers
    int32_t bParameter = 0;
    XString strParameter;
    uint64_t giftFlags = 0;  // a bit for each step whose gift he has taken
    int32_t nSpecialValue = 0;

    void fields(auto& w) { w.u32(type).u32(bParameter).u32(nParameter).text(strParameter); }
};

// The hero has come further with an achievement.
struct NetPacket_AchievementUpdate : Packet<NetPacket_AchievementUpdate, 341> {
    AchievementProgress unused, progress;

    void fields(auto& w) { w.record(unused).record(progress); }
};

// How far the hero has come with all achievements.
struct NetPacket_AchievementProgress : Packet<NetPacket_AchievementProgress, 342> {
    std::map<int32_t, AchievementProgress> progress;  // by type

    void fields(auto& w) {
        w.list(Count::i32, progress,
               [&](auto& entry) { w.u32(entry.first).record(entry.second).u64(entry.second.giftFlags); });
    }
};

// Takes the gift of an achievement's step; the server answers with the same message.
struct NetPacket_AchievementAwardGift : Packet<NetPacket_AchievementAwardGift, 343> {
    enum Result : int32_t { invalid = -1, given = 0, invalidId = 1, takenBefore = 2, notCompleted = 3 };

    uint32_t type = 0, step = 0;
    int32_t result = 0;  // `invalid` in the request
    uint64_t giftFlags = 0;

    void fields(auto& w) { w.u32(type).u32(step).u32(result).u64(giftFlags); }
};
inline constexpr Request<NetPacket_AchievementAwardGift> kTakeAchievementGift;

// A red dot for the main screen. Nothing shows it.
struct NetPacket_NotifyPointMainScenne : Packet<NetPacket_NotifyPointMainScenne, 344> {
    uint32_t point = 0;

    void fields(auto& w) { w.u32(point); }
};

// How far the hero has come with each daily mission.
struct NetPacket_MissionDaily_FlushAll : Packet<NetPacket_MissionDaily_FlushAll, 241> {
    std::vector<int32_t> counters;

    void fields(auto& w) { w.list(Count::uvar, counters); }
};

// The daily missions whose award is taken.
struct NetPacket_MissionDaily_Award : Packet<NetPacket_MissionDaily_Award, 243> {
    std::set<int32_t> taken;

    void fields(auto& w) { w.list(Count::uvar, taken); }
};

// Where the hero stands in the luxury lottery.
struct NetPacket_ShootSunInfo : Packet<NetPacket_ShootSunInfo, 347> {
    uint32_t freeShots = 0;
    uint32_t secondsLeft = 0;
    uint32_t points = 0;
    int32_t giftsTaken = 0;  // a bit each
    int32_t secondsToNextStart = 0;

    void fields(auto& w) {
        w.uvar(freeShots).uvar(secondsLeft).uvar(points).svar(giftsTaken).svar(secondsToNextStart);
    }
};

// Who has won what in a lottery (348, 354), or its best players (350).
struct NetPacket_ShootSunRecords : Packet<NetPacket_ShootSunRecords> {
    using Packet::Packet;

    struct Record {
        XString name;
        uint32_t itemOrProfession = 0;

        void fields(auto& w) { w.text(name).uvar(itemOrProfession); }
    };

    std::vector<Record> records;

    void fields(auto& w) { w.list(Count::uvar, records); }
};

// Where the hero stands in the wheel lottery.
struct NetPacket_LotteryDrawInfo : Packet<NetPacket_LotteryDrawInfo, 353> {
    uint32_t freeDraws = 0;
    uint32_t cooldownSeconds = 0;
    uint32_t drawsToday = 0;

    void fields(auto& w) { w.uvar(freeDraws).uvar(cooldownSeconds).uvar(drawsToday); }
};

// Takes a login reward, or tells whether their dialog opens by itself.
struct NetPacket_LandRewardServer : Packet<NetPacket_LandRewardServer, 239> {
    enum Kind : uint32_t { daily = 0, series = 1, showAward = 2 };

    explicit NetPacket_LandRewardServer(uint32_t value = 0, Kind kind = daily) : value(value), kind(kind) {}

    uint32_t value;  // the card, the series' days, or 1 for yes
    uint32_t kind;

    void fields(auto& w) { w.uvar(value).u32(kind); }
};
inline constexpr Request<NetPacket_LandRewardServer> kTakeLandReward;

// The gifts of the first seven days, in both directions.
struct NetPacket_LoginSevenDay : Packet<NetPacket_LoginSevenDay, 386> {
    enum Operation : uint32_t { currentDay = 0, takeGift = 1, giftsTaken = 2 };

    uint32_t operation = 0;
    uint32_t value = 0;  // the day, or a bit for each

    void fields(auto& w) { w.u32(operation).u32(value); }
};
inline constexpr Request<NetPacket_LoginSevenDay> kTakeSevenDayGift;

// The hero's activeness and its chests, in both directions.
struct NetPacket_Active : Packet<NetPacket_Active, 388> {
    enum Operation : uint32_t { count = 0, goods = 1, clear = 2 };

    uint32_t type = 0;   // what is counted
    uint32_t value = 0;  // the count, the chest to take, or those that are taken
    uint32_t operation = 0;

    void fields(auto& w) { w.u32(type).u32(value).u32(operation); }
};
inline constexpr Request<NetPacket_Active> kOpenActiveChest;

// The hero goes into the battle that he has chosen at an activity.
struct NetPacket_BattleActivityServer : Packet<NetPacket_BattleActivityServer, 366, kStartsFight> {
    uint32_t battle = 0, activity = 0;  // a BattleActivityUnit and a CounterpartData
    uint8_t doubled = 0;                // at a double price, which the game doesn't offer

    void fields(auto& w) { w.uvar(battle).uvar(activity).u8(doubled); }
};
inline constexpr Request<NetPacket_BattleActivityServer> kEnterBattleActivity;

}  // namespace Tarnhold
