// The small tables of the game: those of db/csv/ and the lists of db/global.xml and db/vip.xml.
//
//     if (auto vip = rowOrLast(theAtt.global().vipLevels, vipLevel)) ...
//
// The comments say what a table's index is. global_files.h says where each table comes from.
#pragma once

#include "Classes/att/activity_rows.h"
#include "Classes/att/forge_rows.h"
#include "Classes/att/growth_rows.h"
#include "Classes/att/list_rows.h"
#include "Classes/att/row_lookup.h"
#include "Classes/att/screen_rows.h"
#include "Classes/att/vip_rows.h"

namespace Tarnhold {

// The rows that share a key, in the order of their file.
template <class Row>
using RowGroups = std::unordered_map<unsigned, std::vector<Row>>;

struct GlobalData {
    // False, and nothing is read, without db/global.xml. Any other file that is missing leaves its tables
    // empty.
    bool load();

    // Hero
    std::vector<HeroLevelTable> heroLevels;             // level
    RowGroups<AttFromLevel> heroGrowth;                 // profession, then level
    std::vector<ProfessionEvaluate> professionRatings;  // profession
    std::vector<CultureAttribute> cultureLevels;        // level
    std::vector<CultureGod> culturePrices;              // trainings today
    std::vector<GodConsumeAtt> consume;                 // way of training
    std::vector<int> UnlockBagSlot;                     // a price; times the bag has grown
    std::vector<ItemForgeMoneyAttribute> visitPrices;   // visits bought today / 5
    std::vector<FamousInfoAllGetAtt> FamousInfoAllGet;

    // VIP levels and purchases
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

    // Equipment. The registry has look-ups for the forge, advancing and magic tables.
    std::vector<ItemForgeAttribute> forgeRows;
    RowGroups<ItemForgeAttribute> forgeRowsOfSlot;
    std::vector<ItemForgeGoldAttribute> forgeGoldPrices;  // forge level
    std::vector<ItemLevelExpAttribute> itemLevelExp;
    std::vector<ItemAdvanced> advanceRows;
    std::vector<AdvancedValue> advanceValues;
    RowGroups<MagicEquipForgeAttribute> magicEquipSteps;  // slot, then step
    std::vector<BaoShiComposeUse> gemCompositions;        // gem level

    // Pets
    std::vector<PetLevelTable> petLevels;              // level
    std::vector<PetUpStarTable> petStars;              // quality
    std::vector<int> PetChangePercent;                 // the hero's share of a pet's stats; quality
    std::vector<int> PetStarFormationPercent;          // place in the star formation
    std::vector<PetOptionConsume> petMaterials;        // 0: new aptitudes, 1: gathering an elixir
    std::vector<PetOpenAcupointRequest> petAcupoints;  // slot

    // Home
    std::vector<PlantAttribute> farmPlants;
    std::vector<FarmfieldOpenAttribute> FarmfieldOpen;  // field
    std::vector<FarmfieldUpLevelAttribute> farmLevels;  // the field's level
    std::vector<int> HomeFarm_ChickenCD;
    std::vector<int> HomeFarm_ChickenGold;
    std::vector<PrayUpLevelAtt> throneLevels;  // level
    std::vector<int> PrayExpPerMin;            // throne level - 1

    // Guild
    std::vector<GuildLevelAtt> guildLevels;   // level
    std::vector<GuildTipAtt> guildFunctions;  // 2: the hall, 4: the academy
    std::vector<GuildSkillAtt> guildSkillRows;
    RowGroups<GuildSkillAtt> guildSkillRowsOfSkill;
    std::vector<GuildSkillAtt> guildSkills;            // the first row of each skill
    std::vector<GuildContributionAtt> guildDonations;  // 0 to 2: prayers, 3 to 5: materials
    std::vector<int> GuildQiFuList;

    // Battles
    std::vector<JJCHeatRate> JJCHitList;  // only the first counts
    std::vector<int> ReviveCost;          // a price; revivals in this battle
    std::vector<int> HpRegainList;        // a price; potions used in this battle
    std::vector<int> HpMpRegain;
    std::vector<int> ChestCost;
    std::vector<ActivityOpenBoxCost> openBoxCosts;  // kind of battle
    std::unordered_map<unsigned, BuffStateShowAttribute> buffStates;

    // Contests
    std::vector<TopListAwardAtt> arenaRankAwards;
    std::vector<SortListAwardAtt> rankingAwards;  // place - 1
    std::vector<GlobalBossAwardAtt> bossAwards;
    std::vector<GlobalBossAwardGoodsAtt> bossAwardGoods;  // as the counts of bossAwards
    std::vector<int> Globalboss;
    std::vector<TimePrisionAtt> prisonFloors;  // floor; row 0 is the buff that holds from the start
    std::vector<int> TimePrisionList;          // awards; rank - 1
    std::vector<int> TimePrisionAttack;        // a 0, then the gold for ten floors at once
    std::vector<DynastyJoin> dynastyJoinAwards, dynastyWinAwards, dynastyLoseAwards;
    std::vector<DynastySort> dynastyRankAwards;
    std::vector<DynastyPoint> DynastyWinPoint;
    std::vector<int> DynastyTime;
    std::vector<int> DynastyPointItem;

    // Activities and gifts
    std::vector<ActivityList> activityPages;  // as shipped; the server may have a newer file
    std::vector<ActiveTable> activeTasks;     // kind
    std::vector<ActiveItem> activeChests;
    std::vector<LevelGiftAtt> levelGifts;
    std::vector<TotalLoginGiftAtt> totalLoginGifts;
    std::vector<SevenDay> sevenDayGifts;  // day - 1
    std::vector<LandRewardAtt> LandReward;
    std::vector<OnlineAwardAttribute> onlineAwards;  // awards taken
    std::vector<ShootSunAwardAtt> shootSunAwards;    // 0 to 2: the best three, 3 to 5: gifts for points
    std::vector<ActivityShootDayAtt> shootDayPoints;
    std::vector<int> NormalLotteryDrawCost, LuxuryLotteryDrawCost;  // prices of one draw and of ten
    std::vector<FirstDrawLotteryAward> firstDrawAwards;
    std::vector<GameActivityAtt> GameActivity;
    std::vector<int> TimeActivity;
    std::vector<int> RandNpcID;
    std::vector<SceneRandCoordinate> npcPlaces;
    RowGroups<SceneRandCoordinate> npcPlacesOfScene;

    // Screens
    std::vector<MainBtnOpenRuleAtt> mainButtonRules;  // an OpenMainBtnClassify
    std::vector<LeadInfoAttribute> guideSteps;
    std::unordered_map<XString, TipInfoAtt> tipButtons;
    std::vector<ComicDes> comicTexts;  // panel + 1
    std::vector<LoadingText> loadingTexts;
};

}  // namespace Tarnhold
