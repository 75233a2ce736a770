// Where each table of GlobalData comes from.
#pragma once

#include "Classes/att/activity_tables.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/global_data.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/home_tables.h"
#include "Classes/att/pet_tables.h"
#include "Classes/att/vip_tables.h"

namespace Tarnhold {

// Calls file(name, table, first line) for the files "db/csv/<name>.csv". A table from line 0 keeps the header
// as its row 0, so that a level or a profession is its row's index.
void forEachCsvTable(auto& data, auto&& file) {
    file("forge_data", data.forgeRows, 0);
    file("randscenecoordinate ", data.npcPlaces, 1);  // the blank is part of the name
    file("forgegoldcoin", data.forgeGoldPrices, 1);
    file("level_exp", data.itemLevelExp, 1);
    file("forgepapermoney", data.visitPrices, 1);
    file("baoshicompose", data.gemCompositions, 0);
    file("advanced_data", data.advanceRows, 1);
    file("advanced", data.advanceValues, 1);
    file("level", data.heroLevels, 1);
    file("level", data.heroGrowth, 1);
    file("vip", data.vipLevels, 0);
    file("vip_desc", data.vipDescriptions, 1);
    file("activity_list", data.activityPages, 1);
    file("battle_buff", data.buffStates, 1);
    file("main_btn_open_rule", data.mainButtonRules, 1);
    file("tipinfo", data.tipButtons, 1);
    file("total_login_gift", data.totalLoginGifts, 1);
    file("level_gift", data.levelGifts, 1);
    file("charge_return", data.chargeReturns, 1);
    file("guild_level", data.guildLevels, 1);
    file("pet_level", data.petLevels, 1);
    file("shootsun_award", data.shootSunAwards, 1);
    file("time_prision", data.prisonFloors, 1);
    file("farm_plant", data.farmPlants, 1);
    file("farm_level", data.farmLevels, 1);
    file("culture", data.cultureLevels, 0);
    file("leadinfo", data.guideSteps, 1);
    file("guildtip", data.guildFunctions, 1);
    file("athletics_top_list_award", data.arenaRankAwards, 1);
    file("online_award", data.onlineAwards, 1);
    file("sortaward", data.rankingAwards, 1);
    file("global_boss_award", data.bossAwards, 2);
    file("global_boss_award", data.bossAwardGoods, 1);
    file("profession_evaluate", data.professionRatings, 0);
    file("comic_des", data.comicTexts, 0);
    file("loginsevenday", data.sevenDayGifts, 1);
    file("loadingtext", data.loadingTexts, 1);
    file("active", data.activeTasks, 1);
    file("activeitem", data.activeChests, 0);
    file("firstpay", data.firstPayGifts, 1);
    file("culturegod", data.culturePrices, 1);
    file("exchangecoin", data.coinExchanges, 1);
    file("guildskill", data.guildSkillRows, 1);
    file("magic_equip_forge", data.magicEquipSteps, 1);
}

// What becomes of the zeros in a list of numbers.
enum class Zeros { Kept, Skipped, OnlyInFront };

// Calls list(element, rows) or list(element, numbers, zeros) for the lists of "db/global.xml".
void forEachGlobalList(auto& data, auto&& list) {
    list("FarmfieldOpen", data.FarmfieldOpen);
    list("HomeFarm_ChickenCD", data.HomeFarm_ChickenCD, Zeros::Kept);
    list("HomeFarm_ChickenGold", data.HomeFarm_ChickenGold, Zeros::Kept);
    list("PrayExpPerMin", data.PrayExpPerMin, Zeros::Kept);
    list("PrayUpLevelAtt", data.throneLevels);
    list("GuildContributionAtt", data.guildDonations);
    list("LandReward", data.LandReward);
    list("consume", data.consume);
    list("TimeActivity", data.TimeActivity, Zeros::Skipped);
    list("GameActivity", data.GameActivity);
    list("ChargeRtList", data.ChargeRtList);
    list("JJCHitList", data.JJCHitList);
    list("TimePrisionAttack", data.TimePrisionAttack, Zeros::OnlyInFront);
    list("DynastyJoin", data.dynastyJoinAwards);
    list("DynastyWin", data.dynastyWinAwards);
    list("DynastySort", data.dynastyRankAwards);
    list("DynastyTime", data.DynastyTime, Zeros::Skipped);
    list("DynastyPointItem", data.DynastyPointItem, Zeros::Skipped);
    list("DynastyLose", data.dynastyLoseAwards);
    list("DynastyWinPoint", data.DynastyWinPoint);
    list("NewbieReturnCharge", data.NewbieReturnCharge);
    list("RandNpcID", data.RandNpcID, Zeros::Skipped);
    list("ActivityShootDayAtt", data.shootDayPoints);
    list("MonthlyCardAttribute", data.monthlyCards);
    list("TimePrisionList", data.TimePrisionList, Zeros::Skipped);
    list("HpRegainList", data.HpRegainList, Zeros::Kept);
    list("HpRegainItem", data.HpRegainItem, Zeros::Skipped);
    list("HpMpRegain", data.HpMpRegain, Zeros::Skipped);
    list("GuildQiFuList", data.GuildQiFuList, Zeros::Skipped);
    list("FamousInfoAllGet", data.FamousInfoAllGet);
    list("ChestCost", data.ChestCost, Zeros::Skipped);
    list("PetChangePercent", data.PetChangePercent, Zeros::Skipped);
    list("PetStarFormationPercent", data.PetStarFormationPercent, Zeros::Skipped);
    list("VIPTitle", data.VIPTitle, Zeros::Skipped);
    list("Globalboss", data.Globalboss, Zeros::Skipped);
    list("PetOptionConsume", data.petMaterials);
    list("PetOpenAcupointRequest", data.petAcupoints);
    list("PetUpStarTable", data.petStars);
    list("UnlockBagSlot", data.UnlockBagSlot, Zeros::Kept);
    list("ReviveCost", data.ReviveCost, Zeros::Kept);
    list("LuxuryLotteryDrawCost", data.LuxuryLotteryDrawCost, Zeros::Kept);
    list("NormalLotteryDrawCost", data.NormalLotteryDrawCost, Zeros::Kept);
    list("FirstDrawLotteryAward", data.firstDrawAwards);
    list("ActivityOpenBoxCost", data.openBoxCosts);
}

// The same for "db/vip.xml".
void forEachVipList(auto& data, auto&& list) {
    list("HometownCostGold", data.HometownCostGold, Zeros::Skipped);
    list("HometownExchangeCopper", data.HometownExchangeCopper, Zeros::Skipped);
    list("BuyStamina", data.BuyStamina, Zeros::Skipped);
}

}  // namespace Tarnhold
