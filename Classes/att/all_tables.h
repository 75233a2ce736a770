// Every class of records that has a file, for code that walks all tables.
#pragma once

#include "Classes/att/achievement_attribute.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/battle_ai_attribute.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/contest_attribute.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/goods_drop.h"
#include "Classes/att/helper_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/mission_animate_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/mission_daily_attribute.h"
#include "Classes/att/monster_show_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/att/staged_activity_attribute.h"
#include "Classes/att/store_goods_attribute.h"
#include "Classes/att/world_attribute.h"

namespace Tarnhold {

template <class... Records>
struct TableList {
    // `forEach([]<class T>() { … })`
    template <class Visit>
    static void forEach(Visit&& visit) {
        (visit.template operator()<Records>(), ...);
    }
};

// In the order in which they are loaded: what the first screens need comes first.
using AllTables =
    TableList<HeroAttribute, ItemAttribute, PopulaceAttribute, BuffAttribute, SkillAttribute,
              MissionAttribute, BuddyAttribute, ZoneAttribute, BattleNpcAttribute, ItemDropSumListAttribute,
              ItemSetAttribute, TreasureItemSetAttribute, NewbieSaleAttribute, PetEggAttribute, PetAttribute,
              HellroadAttribute, AthleticsAwardAttribute, GlobalBossAttribute, MissionAnimateAttribute,
              MissionDailyAttribute, MissionDailyAwardAttribute, FamousAttribute, BattleStageAttribute,
              BattleStageDLevelAttribute, BattleSceneAttribute, TimePrisionSceneAttribute, BattleAIAttribute,
              CounterpartData, BattleActivityUnit, BattleActivityAttribute, GlobalMapAttribute,
              ShootDayItemAttribute, RedeemItemAttribute, LotteryDrawItemAttribute, FashionAttribute,
              MonsterShowAttribute, StoreGoodsAttribute, FormationAttribute, HelperAttribute,
              HelperOptionAttribute, ObtainWayAttribute, AchievementAttribute, MoJinAttribute,
              PKActivityAttribute>;

}  // namespace Tarnhold
