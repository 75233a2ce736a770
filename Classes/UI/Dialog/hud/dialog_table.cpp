// The table of the HUD's dialogs: a new one gets its class, its layout and its factory here.
#include "Classes/UI/Dialog/hud/dialog_table.h"

#include <algorithm>

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/activities/active_layer.h"
#include "Classes/UI/Dialog/activities/activity_list_layer.h"
#include "Classes/UI/Dialog/activities/battle_activity_fixtime_layer.h"
#include "Classes/UI/Dialog/activities/battle_activity_layer.h"
#include "Classes/UI/Dialog/activities/can_do_layer.h"
#include "Classes/UI/Dialog/activities/daily_mission_layer.h"
#include "Classes/UI/Dialog/activities/fix_time_activity_layer.h"
#include "Classes/UI/Dialog/activities/game_activity_layer.h"
#include "Classes/UI/Dialog/activities/game_everyday_activity_layer.h"
#include "Classes/UI/Dialog/activities/helper_layer.h"
#include "Classes/UI/Dialog/activities/item_set_list_layer.h"
#include "Classes/UI/Dialog/activities/level_up_gift_layer.h"
#include "Classes/UI/Dialog/activities/login_reward_layer.h"
#include "Classes/UI/Dialog/activities/login_seven_day_activity_layer.h"
#include "Classes/UI/Dialog/activities/newbie_activity_shop_layer.h"
#include "Classes/UI/Dialog/activities/newbie_activity_treasurebowl_layer.h"
#include "Classes/UI/Dialog/activities/total_login_award_layer.h"
#include "Classes/UI/Dialog/activities/worship_layer.h"
#include "Classes/UI/Dialog/arena/arena_history_unit.h"
#include "Classes/UI/Dialog/arena/arena_layer.h"
#include "Classes/UI/Dialog/arena/top_list_layer.h"
#include "Classes/UI/Dialog/arena/versus_layer.h"
#include "Classes/UI/Dialog/battle/battle_begin_layer.h"
#include "Classes/UI/Dialog/chat/ChatPrivateLayer.h"
#include "Classes/UI/Dialog/contests/combat_sort_layer.h"
#include "Classes/UI/Dialog/contests/duel_activity_layer.h"
#include "Classes/UI/Dialog/contests/duel_answer_layer.h"
#include "Classes/UI/Dialog/contests/duel_apply_layer.h"
#include "Classes/UI/Dialog/contests/dynasty_fight_layer.h"
#include "Classes/UI/Dialog/contests/match1v1_layer.h"
#include "Classes/UI/Dialog/contests/world_boss_result.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/famous/famous_person_popups.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/forge/magic_equip_layer.h"
#include "Classes/UI/Dialog/guild/guild_layer.h"
#include "Classes/UI/Dialog/guild/guild_notice_layer.h"
#include "Classes/UI/Dialog/hero/chests_open_layer.h"
#include "Classes/UI/Dialog/hero/equip_layer.h"
#include "Classes/UI/Dialog/hero/fashion_layer.h"
#include "Classes/UI/Dialog/hero/kitbag_layer.h"
#include "Classes/UI/Dialog/hero/level_up_info_layer.h"
#include "Classes/UI/Dialog/hero/original_spirit_layer.h"
#include "Classes/UI/Dialog/hero/role_att_layer.h"
#include "Classes/UI/Dialog/home/friend_home_layer.h"
#include "Classes/UI/Dialog/home/home_farm_layer.h"
#include "Classes/UI/Dialog/lotteries/lottery_draw_layer.h"
#include "Classes/UI/Dialog/lotteries/shoot_day_layer.h"
#include "Classes/UI/Dialog/lotteries/tombs_layer.h"
#include "Classes/UI/Dialog/mail/mail_box_layer.h"
#include "Classes/UI/Dialog/missions/achievements_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/missions/mission_layer.h"
#include "Classes/UI/Dialog/pets/pet_info_layer.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"
#include "Classes/UI/Dialog/settings/ChangeNameLayer.h"
#include "Classes/UI/Dialog/settings/SetUpLayer.h"
#include "Classes/UI/Dialog/shops/ChargeMainLayer.h"
#include "Classes/UI/Dialog/shops/StoreLayer.h"
#include "Classes/UI/Dialog/shops/charge_input_layer.h"
#include "Classes/UI/Dialog/shops/exchange_coin_layer.h"
#include "Classes/UI/Dialog/shops/first_pay_layer.h"
#include "Classes/UI/Dialog/shops/redeem_code_layer.h"
#include "Classes/UI/Dialog/shops/shop_layer.h"
#include "Classes/UI/Dialog/shops/store_comfirm_layer.h"
#include "Classes/UI/Dialog/shops/treasure_shop_layer.h"
#include "Classes/UI/Dialog/shops/vip_layer.h"
#include "Classes/UI/Dialog/shops/vip_unit_layer.h"
#include "Classes/UI/Dialog/skills/skill_layer.h"
#include "Classes/UI/Dialog/society/society_layer.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "Classes/UI/Dialog/stages/dungeon_attack_layer.h"
#include "Classes/UI/Dialog/stages/dungeon_friend.h"
#include "Classes/UI/Dialog/stages/dungeon_friend_map.h"
#include "Classes/UI/Dialog/stages/dungeon_layer.h"
#include "Classes/UI/Dialog/stages/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/stages/fight_result_layer.h"
#include "Classes/UI/Dialog/tower/tower_layer.h"
#include "Classes/UI/Dialog/tower/tower_ten_floors_layer.h"
#include "Classes/UI/Dialog/town/big_map.h"
#include "Classes/UI/Dialog/town/global_map_layer.h"

namespace Tarnhold {

namespace {

template <class Dialog>
CommonLayer* buildDialog(const char* path, engine::Node* parent) {
    return UIXMLMgr::createLayerWithXmlByPath<Dialog>(path, parent);
}

template <class Dialog>
constexpr DialogFactory factory = {&typeid(Dialog), &buildDialog<Dialog>};

constinit DialogKind dialogs[] = {
    // The hero, his goods and his followers.
    {"CEquipLayer", "equip/ui_config_equip.xml", factory<CEquipLayer>},
    {"CTargetEquipLayer", "equip/ui_config_equip.xml", factory<CTargetEquipLayer>},
    {"RoleAttLayer", "ui_config_role_att.xml", factory<RoleAttLayer>},
    {"CKitbagLayer", "ui_config_kitbag.xml", factory<CKitbagLayer>},
    {"CEquipmentForgeLayer", "equip/ui_config_equipment_forge.xml", factory<CEquipmentForgeLayer>},
    {"CMagicEquipLayer", "equip/ui_config_equipment_magicequip.xml", factory<CMagicEquipLayer>},
    {"CSkillLayer", "skill/ui_config_skill.xml", factory<CSkillLayer>},
    {"FashionLayer", "ui_config_fashion_layer.xml", factory<FashionLayer>},
    {"ChangeNameLayer", "ui_config_changename_layer.xml", factory<ChangeNameLayer>},
    {"CLevelUpInfoLayer", "activity/ui_config_levelup_info.xml", factory<CLevelUpInfoLayer>},
    {"ChestsOpenLayer", "ui_config_boxopen.xml", factory<CChestsOpenLayer>},
    {"CPetLayer", "pet/ui_config_pet.xml", factory<CPetLayer>},
    {"CPetInfoLayer", "pet/ui_config_pet_info.xml", factory<CPetInfoLayer>},
    {"OriginalspiritLayer", "pet/ui_config_originalspirit.xml", factory<OriginalspiritLayer>},
    {"CFamousLayer", "ui_famous_layer.xml", factory<CFamousLayer>},
    {"CFamousMeetLayer", "ui_config_famousmeet.xml", factory<CFamousMeetLayer>},
    {"CFamousVisitInfoLayer", "ui_config_famousvisitinfo.xml", factory<CFamousVisitInfoLayer>},

    // Shops and payment.
    {"CShopLayer", "ui_config_npcshop.xml", factory<CShopLayer>},
    {"CTreasureShopLayer", "ui_config_treasureshop.xml", factory<CTreasureShopLayer>},
    {"StoreLayer", "ui_config_store.xml", factory<StoreLayer>},
    {"StoreComfirmLayer", "ui_config_store_comfirm.xml", factory<StoreComfirmLayer>},
    {"ChargeMainLayer", "ui_config_chargemain.xml", factory<ChargeMainLayer>},
    {"CVIPLayer", "ui_config_vip.xml", factory<CVIPLayer>},
    {"CFirstPayLayer", "ui_config_firstpay.xml", factory<CFirstPayLayer>},
    {"ExchangeCoinLayer", "ui_config_exchangecoin.xml", factory<ExchangeCoinLayer>},
    {"RedeemCodeLayer", "ui_config_redeemcode.xml", factory<RedeemCodeLayer>},

    // Other players.
    {"SocietyLayer", "society/ui_config_society.xml", factory<SocietyLayer>},
    {"CGuildLayer", "society/ui_config_guild.xml", factory<CGuildLayer>},
    {"ChatPrivateLayer", "ui_config_chat_private.xml", factory<ChatPrivateLayer>},
    {"CGuildGongGaoLayer", "society/ui_config_guild_gonggao.xml", factory<CGuildGongGaoLayer>},
    {"CMailBoxLayer", "society/ui_config_mailbox.xml", factory<CMailBoxLayer>},
    {"CHomeFarmLayer", "home/ui_config_home_farm.xml", factory<CHomeFarmLayer>},
    {"CFriendHomeLayer", "home/ui_config_home_farm.xml", factory<CFriendHomeLayer>},

    // Battles and rankings.
    {"CBattleStageChooseLayer", "battle/ui_config_battlestage_choose.xml", factory<CBattleStageChooseLayer>,
     DialogKind::kWithTheHud},
    {"DungeonSweepLayer", "ui_config_dungeon_attack_sweep.xml", factory<DungeonSweepLayer>},
    {"FightResultLayer", "ui_config_fight_result.xml", factory<FightResultLayer>},
    {"BattleFailLayer", "battle/ui_config_battle_fail.xml", factory<BattleFailLayer>},
    {"AthleticsLayer", "activity/ui_config_athletics_layer.xml", factory<AthleticsLayer>},
    {"AthleticsHistoryUnit", "activity/ui_config_jjc_history.xml", factory<AthleticsHistoryUnit>},
    {"TopListLayer", "activity/ui_config_toplist.xml", factory<TopListLayer>},
    {"CombatSortLayer", "newbie/ui_config_combatsort_layer.xml", factory<CombatSortLayer>},
    {"DynastyFightLayer", "activity/ui_config_dynasty_fight.xml", factory<DynastyFightLayer>},
    {"CPKApplyLayer", "ui_config_pk_apply.xml", factory<CPKApplyLayer>},
    {"CPKAnswerLayer", "ui_config_pk_answer.xml", factory<CPKAnswerLayer>},
    {"CPKActivityLayer", "ui_config_pk_activity.xml", factory<CPKActivityLayer>},
    {"CTimePrisionLayer", "activity/ui_config_time_prision.xml", factory<CTimePrisionLayer>},
    {"TimePrisonTenGuanLayer", "activity/ui_config_timeprison_ten.xml", factory<TimePrisonTenGuanLayer>},
    {"CBattleActivityLayer", "activity/ui_config_battleactivity.xml", factory<CBattleActivityLayer>},
    {"CBattleactivityfixtimelayer", "activity/ui_config_battleactivityfixtime.xml",
     factory<CBattleactivityfixtimelayer>},

    // Nothing in the game leads to these.
    {"ChargeInputLayer", "ui_config_charge_input.xml", factory<ChargeInputLayer>},
    {"CVIPUnitLayer", "ui_config_vip_unit.xml", factory<CVIPUnitLayer>},
    {"GlobalBossResult", "ui_config_global_boss_result.xml", factory<GlobalBossResult>},
    {"JJCEffectLayer", "battle/ui_config_jjc_effect.xml", factory<JJCEffectLayer>},
    {"Match1v1Layer", "activity/ui_config_match1v1.xml", factory<Match1v1Layer>},
    {"DungeonAttackLayer", "dungeon/ui_config_dungeon_attack.xml", factory<DungeonAttackLayer>},
    {"DungeonLayer", "dungeon/ui_config_dungeon.xml", factory<DungeonLayer>},
    {"DungeonSelectUnitLayer", "dungeon/ui_config_dungeon_select_unit.xml", factory<DungeonSelectUnitLayer>},
    {"DungeonFriend", "dungeon/ui_config_dungeon_friend.xml", factory<DungeonFriend>},
    {"DungeonFriendMap", "dungeon/ui_config_dungeon_friend_map.xml", factory<DungeonFriendMap>},
    {"BigMap", "ui_config_big_map.xml", factory<BigMap>},

    // Missions, activities and gifts.
    {"CMissionLayer", "ui_config_mission.xml", factory<CMissionLayer>},
    {"DailyMissionLayer", "ui_config_daily_mission_layer.xml", factory<DailyMissionLayer>},
    {"CAchievementsLayer", "ui_config_achievements_layer.xml", factory<CAchievementsLayer>},
    {"CActiveLayer", "ui_config_active_layer.xml", factory<CActiveLayer>},
    {"CActivityListLayer", "activity/ui_config_activity_list.xml", factory<CActivityListLayer>},
    // The file names of these two are crossed.
    {"CGameActivityLayer", "activity/ui_config_everydaygame_activity.xml", factory<CGameActivityLayer>},
    {"CGameEveryDayActivityLayer", "activity/ui_config_game_activity.xml",
     factory<CGameEveryDayActivityLayer>},
    {"CFixTimeActivityLayer", "activity/ui_config_fixtimeactivity.xml", factory<CFixTimeActivityLayer>},
    {"CLotteryDrawLayer", "activity/ui_config_activity_lotterydraw_layer.xml", factory<CLotteryDrawLayer>},
    {"ActivityShootDayLayer", "activity/ui_config_activity_shootday_layer.xml",
     factory<ActivityShootDayLayer>},
    {"CActivityMoJinLayer", "activity/ui_config_activity_mojin_layer.xml", factory<CActivityMoJinLayer>},
    {"CActivityMoJinAwardLayer", "activity/ui_config_activity_mojin_award_layer.xml",
     factory<CActivityMoJinAwardLayer>},
    {"GuiBaiLayer", "activity/ui_config_guibai.xml", factory<GuiBaiLayer>},
    {"CLandRewardLayer", "ui_config_landreward.xml", factory<CLandRewardLayer>},
    {"CLoginSevenDayActivityLayer", "activity/ui_config_activityloginsevenday.xml",
     factory<CLoginSevenDayActivityLayer>},
    {"CTotalLoginAwardLayer", "activity/ui_config_total_login_award.xml", factory<CTotalLoginAwardLayer>},
    {"CLevelUpGiftLayer", "activity/ui_config_level_up_gift.xml", factory<CLevelUpGiftLayer>},
    {"NewbieActivityShopLayer", "newbie/ui_config_newbie_activity_shop_layer.xml",
     factory<NewbieActivityShopLayer>},
    {"NewbieActivityTreasureBowlLayer", "newbie/ui_config_newbie_activity_treasurebowl_layer.xml",
     factory<NewbieActivityTreasureBowlLayer>},
    {"CItemSetlistLayer", "activity/ui_config_activity_shootday_award_items_layer.xml",
     factory<CItemSetlistLayer>},

    // The game itself.
    {"CSetUpLayer", "ui_config_set_up.xml", factory<CSetUpLayer>},
    {"HelperLayer", "activity/ui_config_helper.xml", factory<HelperLayer>},
    {"CanDoLayer", "ui_config_cando.xml", factory<CanDoLayer>},
    {"GlobalMapLayer", "ui_config_global_map_layer.xml", factory<GlobalMapLayer>},
    {"MissionAnimateLayer", "ui_config_mission_animate_layer.xml", factory<MissionAnimateLayer>},
};

const DialogKind* findInGame(auto&& matches) {
    const auto found = std::ranges::find_if(
        dialogs, [&](const DialogKind& kind) { return kind.factory.build && matches(kind); });
    return found == std::end(dialogs) ? nullptr : found;
}

}  // namespace

std::span<DialogKind> dialogTable() {
    return dialogs;
}

const DialogKind* findDialogKind(std::string_view className) {
    return findInGame([&](const DialogKind& kind) { return kind.className == className; });
}

const DialogKind* findDialogKind(const std::type_info& type) {
    return findInGame([&](const DialogKind& kind) { return *kind.factory.type == type; });
}

}  // namespace Tarnhold
