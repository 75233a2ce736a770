// Every subject that a hero can hold.
#include "Classes/subject/activities/qx_subject_active.h"
#include "Classes/subject/activities/qx_subject_battle_activity.h"
#include "Classes/subject/activities/qx_subject_fixtimeactivity.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/activities/qx_subject_login_reward.h"
#include "Classes/subject/activities/qx_subject_online_award.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/activities/qx_subject_thief_hunt.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/subject/contests/qx_subject_duels.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "Classes/subject/lotteries/qx_subject_tombs.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/missions/qx_subject_mission_daily.h"
#include "Classes/subject/qx_subject_factory.h"
#include "Classes/subject/shops/qx_subject_exchangecoin.h"
#include "Classes/subject/shops/qx_subject_monthly_card.h"
#include "Classes/subject/shops/qx_subject_store.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/subject/society/qx_subject_society.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"

namespace Tarnhold {

namespace {

template <class Subject>
void add(int minLevel, int order, Subject* TypedSubjects::*pointer = nullptr) {
    QXSubjectFactory::RegisterSubjectFactory(std::make_shared<QXSubjectFactoryT<Subject>>(pointer), minLevel,
                                             order);
}

}  // namespace

// The level from which he holds it, its order, and his pointer to it if he has one.
void QXSubjectFactory::RegisterAllFactory() {
    add<QXHeroStateSubject>(0, 1, &TypedSubjects::heroStateSubject);
    add<QXStoreSubject>(0, 1, &TypedSubjects::storeSubject);
    add<QXSubjectVIPBag>(0, 1, &TypedSubjects::vipStoreSubject);
    add<QXMonthlyCardSubject>(0, 1);
    add<QXAchievementSubject>(0, 1, &TypedSubjects::achievementSubject);
    add<QXExchangeCoinSubject>(0, 1, &TypedSubjects::exchangeCoinSubject);
    add<QXMoJinSubject>(0, 1, &TypedSubjects::moJinSubject);
    add<QXExpActivitySubject>(0, 1, &TypedSubjects::expActivitySubject);
    add<QXBattleSchedule>(0, 3, &TypedSubjects::battleSchedule);
    add<QXMissionSubject>(0, 4, &TypedSubjects::missionSubject);
    add<QXTimePoolSubject>(0, 6, &TypedSubjects::timePoolSubject);
    add<QXHomeSubject>(0, 7, &TypedSubjects::homeSubject);
    add<QXSocietySubject>(0, 8, &TypedSubjects::societySubject);
    add<QXSkillSubject>(0, 9, &TypedSubjects::skillSubject);
    add<QXGuildSubject>(0, 19, &TypedSubjects::guildSubject);
    add<QXFashionSubject>(0, 22, &TypedSubjects::fashionSubject);
    add<QXGlobalBossSubject>(0, 30);
    add<QXMissionDailySubject>(0, 31);
    add<CFamousPersonSubject>(0, 32, &TypedSubjects::famousSubject);
    add<QXLoginReward>(0, 33, &TypedSubjects::loginRewardSubject);
    add<QXShootSunSubject>(0, 33, &TypedSubjects::shootSunSubject);
    add<QXLoginSevenDay>(0, 33, &TypedSubjects::loginSevenSubject);
    add<QXLotteryDrawSubject>(0, 33, &TypedSubjects::lotteryDrawSubject);
    add<QXFixTimeActivitySubject>(0, 34, &TypedSubjects::fixTimeSubject);
    add<QXTimePrisionSubject>(0, 34, &TypedSubjects::timePrisionSubject);
    add<QXCultureGodSubject>(0, 35, &TypedSubjects::cultureGodSubject);
    add<QXOnlineAwardSubject>(0, 35);
    add<QXGameActivity>(0, 36, &TypedSubjects::activitySubject);
    add<QXBattleActivitySubject>(0, 36, &TypedSubjects::battleActivitySubject);
    add<QXRandSceneNpcActivitySubject>(0, 37, &TypedSubjects::randSceneNpcSubject);
    add<QXActiteSubject>(0, 39, &TypedSubjects::activeSubject);
    add<QXPKActivitySubject>(0, 40);
    add<QXAthleticsSubject>(15, 18);
}

}  // namespace Tarnhold
