// The tables of what money buys: what each VIP level allows, how the VIP dialog words it, and prices.
#pragma once

#include "Classes/att/cells.h"
#include "Classes/att/row_lookup.h"

namespace Tarnhold {

// A privilege that the VIP dialog can list.
enum class VipDescClassify {
    Headline = 0,
    Title = 1,
    QuickSweep = 2,
    GemHunt = 3,
    PetIsland = 4,
    FugitiveHunt = 5,
    GuildPrayers = 6,
    StaminaPurchases = 7,
    ArenaPurchases = 8,
    VisitPurchases = 9,
    CoinExchanges = 10,
    Notes = 11,
    StageResets = 12,
    BoxesType2 = 13,
    BoxesType3 = 14,
    BoxesType3Hard = 15,
    BoxesType5 = 16,
    BoxesType4 = 17,
    BoxesType4Hard = 18,
    BoxesType6 = 19,
};

struct VipCapability {
    int rechargeNeeded = 0;  // gold ingots bought in all
    _GUID giftBag;
    int giftBagGold = 0;

    XString title;
    XString headline;
    XString notes;  // lines joined by "&"

    // How often a day.
    int staminaPurchases = 0;
    int hometownExchanges = 0;
    int coinExchanges = 0;
    int arenaPurchases = 0;
    int luckyWheelDraws = 0;
    int extraVisits = 0;  // to famous persons, beyond everybody's
    int visitPurchases = 0;
    int guildPrayers = 0;
    int stageResets = 0;

    // More boxes that may be opened after a battle, by the "Type" of its difficulty level. Hard is every
    // "DLevel" but 1.
    int boxesType2 = 0;
    int boxesType3 = 0;
    int boxesType3Hard = 0;
    int boxesType4 = 0;
    int boxesType4Hard = 0;
    int boxesType5 = 0;
    int boxesType6 = 0;

    bool clearsArenaCooldown = false;
    bool magicStarsForGold = false;
    bool magicStagesForGold = false;
    bool renewsTreasureShop = false;
    int goldCulture = 0;  // not 0: the spirit may be trained for gold
    bool quickSweep = false;
    bool gemHunt = false;  // this and the next two open the activities of those names
    bool petIsland = false;
    bool fugitiveHunt = false;

    // A level is a column of its file: `lines` holds the column's cell of each line.
    bool FromCSV(Cells lines);

    int GetValueForDesc(VipDescClassify kind) const;         // 0 for a text
    XString GetStrValueForDesc(VipDescClassify kind) const;  // empty for a number
};

// One line of the VIP dialog.
struct VipCapabilityDesc {
    VipDescClassify kind = VipDescClassify::Headline;
    XString format;  // with one %d for a number or one %s for a text
    XString icon;
    int colorKind = 0;  // 2: green

    bool FromCSV(Cells line);
};

// Gold ingots for copper.
struct ExchangeCoin {
    int exchange = 0;
    int gold = 0;
    int copper = 0;

    bool FromCSV(Cells line) { return readCells(line, exchange, gold, copper); }
};

struct FirstPayAttribute {
    int place = 0;
    _GUID item;

    bool FromCSV(Cells line) { return readCells(line, place, item); }
};

struct ChargeReturnAtt {
    int threshold = 0;
    int returnedGold = 0;

    bool FromCSV(Cells line) { return readCells(line, threshold, returnedGold); }
};

// What a recharge gives.
struct ChargeRtAtt {
    int amount = 0;
    int gold = 0;
    int bonusGold = 0;
    int firstBonusGold = 0;
    XString name;

    bool Serialize(const XString& item) {
        return readPieces(item, amount, gold, bonusGold, firstBonusGold, name);
    }
};

// A tier of the newcomer's treasure bowl.
struct NewbieReturnChargeAtt {
    int gold = 0;
    int leastReturn = 0;
    int mostReturn = 0;

    bool Serialize(const XString& item) { return readPieces(item, gold, leastReturn, mostReturn); }
};

struct MonthlyCardAttribute {
    int amount = 0;
    int goldEachDay = 0;
    int days = 0;
    int renewalDays = 0;  // the next card can be bought when no more days than these are left

    bool Serialize(const XString& item) { return readPieces(item, amount, goldEachDay, days, renewalDays); }
};

struct VipTables {
    std::vector<VipCapability> vipLevels;  // level
    std::vector<VipCapabilityDesc> vipDescriptions;
    std::vector<int> VIPTitle;                // the level at which each badge starts
    std::vector<int> BuyStamina;              // gold; purchases today
    std::vector<int> HometownCostGold;        // exchanges today
    std::vector<int> HometownExchangeCopper;  // hero level
    std::vector<ExchangeCoin> coinExchanges;  // exchanges today
    std::vector<FirstPayAttribute> firstPayGifts;
    std::vector<ChargeReturnAtt> chargeReturns;
    std::vector<ChargeRtAtt> ChargeRtList;
    std::vector<NewbieReturnChargeAtt> NewbieReturnCharge;  // tier
    std::vector<MonthlyCardAttribute> monthlyCards;
};

const VipTables& vipTables();  // all empty until everything is loaded

}  // namespace Tarnhold
