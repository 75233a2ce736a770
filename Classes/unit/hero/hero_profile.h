// The hero's numbers: what the server keeps for him beside his goods and subjects, and sends as his profile.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>

#include "foundation/xstring.h"

namespace Tarnhold {

class XmlFields;
struct VipCapability;

enum MoneyClassify : int {
    Money_Copper = 0,
    Money_Gold = 1,
    Money_MagicForge = 2,  // for forging magic equipment
    Money_Skill = 3,       // for learning skills
    Money_Count = 8,
};

// Named as in the profile.
enum SingleValueClassify : int {
    SingleValue_Level = 19,  // only in events: the level itself is in the hero's record
    SingleValue_Stamina = 20,
    SingleValue_Rank = 21,  // in the arena
    SingleValue_VipLevel = 22,
    SingleValue_Exp = 23,  // within his level
    SingleValue_Combat = 24,
    SingleValue_BExp = 25,
    SingleValue_BLvl = 26,       // the best quality of buddy that he may hire
    SingleValue_TotalGold = 27,  // that he has ever bought
    SingleValue_SP = 28,
    SingleValue_SkyLamp = 29,
    SingleValue_Days = 30,
    SingleValue_BuyStaNum = 31,   // purchases of stamina today
    SingleValue_LevelAward = 32,  // a bit for each level gift that he has taken
    SingleValue_Reputation = 33,
    SingleValue_Vitality = 34,
    SingleValue_Drug = 35,
    SingleValue_Proficiency = 36,
    SingleValue_XP = 37,
    SingleValue_LoginDays = 38,
    SingleValue_Guild = 39,
    SingleValue_MoJin = 40,
    SingleValue_First = SingleValue_Stamina,
    SingleValue_Last = SingleValue_MoJin,
};

enum SingleValueUint64Classify : int {
    SingleValueUint64_TotalLoginAward = 1,  // a bit for each login gift that he has taken
    SingleValueUint64_First = 1,
    SingleValueUint64_Last = 39,
};

enum FashionClassify : uint32_t {};  // the kind of his outfit

struct HeroProfile {
    static bool isKnown(MoneyClassify kind) { return kind >= 0 && kind < Money_Count; }
    static bool isKnown(SingleValueClassify kind) {
        return kind >= SingleValue_First && kind <= SingleValue_Last;
    }
    static bool isKnown(SingleValueUint64Classify kind) {
        return kind >= SingleValueUint64_First && kind <= SingleValueUint64_Last;
    }

    // 0 for an unknown kind.
    int GetCurrency(MoneyClassify kind) const { return isKnown(kind) ? currencies[kind] : 0; }
    unsigned GetSingleValue(SingleValueClassify kind) const {
        return isKnown(kind) ? singleValues[kind - SingleValue_First] : 0;
    }
    const VipCapability* vip() const;  // what his VIP level allows; null without the table
    uint64_t GetSingleValueUint64(SingleValueUint64Classify kind) const {
        return isKnown(kind) ? uint64Values[kind - SingleValueUint64_First] : 0;
    }

    // Where a known kind is kept. Nobody hears of a change made here.
    int& stored(MoneyClassify kind) { return currencies[kind]; }
    unsigned& stored(SingleValueClassify kind) { return singleValues[kind - SingleValue_First]; }
    uint64_t& stored(SingleValueUint64Classify kind) { return uint64Values[kind - SingleValueUint64_First]; }

    // Copper and gold travel beside the profile. With flags, the rank, the total gold and two times stay out.
    void profileFields(XmlFields& x, int flags = 0);
    bool operator==(const HeroProfile&) const = default;

    std::array<int, Money_Count> currencies{};
    std::array<unsigned, SingleValue_Last - SingleValue_First + 1> singleValues{};
    std::array<uint64_t, SingleValueUint64_Last - SingleValueUint64_First + 1> uint64Values{};

    uint32_t backpackAdd = 0;  // the slots that he had bought when he logged in
    uint32_t walletUpdateSecs = 0;
    FashionClassify fashionClassify{};
    int64_t lastOnline = 0, totalOnline = 0, createTime = 0;

    uint32_t payFlags = 0;
    int64_t monthPayEndTime = 0, monthGetPayTime = 0;  // of his monthly card, and its last daily return
    uint32_t newbieSecondsLeft = 0;                    // of the offers to newcomers, as the server last said
    uint32_t newbieCharge = 0;                         // the next tier of returns for recharging
    int32_t newbieGoods = 0;                           // a bit for each offer that he has bought
    std::map<XString, std::set<int>> chargeRecords;    // the goods bought, by payment channel
};

}  // namespace Tarnhold
