// The subjects that the hero's own operations and the message handlers use, ready to hand.
#pragma once

#include "foundation/shared_ptr.h"

namespace Tarnhold {

// All are empty until the hero has finished loading. The registry's table says which subject goes where.
struct TypedSubjects {
    stl::shared_ptr<class QXHeroStateSubject> heroStateSubject;
    stl::shared_ptr<class QXBattleSchedule> battleSchedule;
    stl::shared_ptr<class QXMissionSubject> missionSubject;
    stl::shared_ptr<class QXTimePoolSubject> timePoolSubject;
    stl::shared_ptr<class QXHomeSubject> homeSubject;
    stl::shared_ptr<class QXSocietySubject> societySubject;
    stl::shared_ptr<class QXSkillSubject> skillSubject;
    stl::shared_ptr<class QXGuildSubject> guildSubject;
    stl::shared_ptr<class QXFashionSubject> fashionSubject;
    stl::shared_ptr<class CFamousPersonSubject> famousSubject;
    stl::shared_ptr<class QXLoginReward> loginRewardSubject;
    stl::shared_ptr<class QXFixTimeActivitySubject> fixTimeSubject;
    stl::shared_ptr<class QXCultureGodSubject> cultureGodSubject;
    stl::shared_ptr<class QXGameActivity> activitySubject;
    stl::shared_ptr<class QXRandSceneNpcActivitySubject> randSceneNpcSubject;
    stl::shared_ptr<class QXShootSunSubject> shootSunSubject;
    stl::shared_ptr<class QXTimePrisionSubject> timePrisionSubject;
    stl::shared_ptr<class QXBattleActivitySubject> battleActivitySubject;
    stl::shared_ptr<class QXStoreSubject> storeSubject;
    stl::shared_ptr<class QXSubjectVIPBag> vipStoreSubject;
    stl::shared_ptr<class QXLoginSevenDay> loginSevenSubject;
    stl::shared_ptr<class QXLotteryDrawSubject> lotteryDrawSubject;
    stl::shared_ptr<class QXActiteSubject> activeSubject;
    stl::shared_ptr<class QXAchievementSubject> achievementSubject;
    stl::shared_ptr<class QXExchangeCoinSubject> exchangeCoinSubject;
    stl::shared_ptr<class QXMoJinSubject> moJinSubject;
    stl::shared_ptr<class QXExpActivitySubject> expActivitySubject;
};

}  // namespace Tarnhold
