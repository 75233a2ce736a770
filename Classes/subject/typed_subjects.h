// The subjects that the hero's own operations and the message handlers use, ready to hand.
#pragma once

namespace Tarnhold {

// All are null until the hero, who holds them, has finished loading. The registry's table says which subject
// goes where.
struct TypedSubjects {
    class QXHeroStateSubject* heroStateSubject = nullptr;
    class QXBattleSchedule* battleSchedule = nullptr;
    class QXMissionSubject* missionSubject = nullptr;
    class QXTimePoolSubject* timePoolSubject = nullptr;
    class QXHomeSubject* homeSubject = nullptr;
    class QXSocietySubject* societySubject = nullptr;
    class QXSkillSubject* skillSubject = nullptr;
    class QXGuildSubject* guildSubject = nullptr;
    class QXFashionSubject* fashionSubject = nullptr;
    class CFamousPersonSubject* famousSubject = nullptr;
    class QXLoginReward* loginRewardSubject = nullptr;
    class QXFixTimeActivitySubject* fixTimeSubject = nullptr;
    class QXCultureGodSubject* cultureGodSubject = nullptr;
    class QXGameActivity* activitySubject = nullptr;
    class QXRandSceneNpcActivitySubject* randSceneNpcSubject = nullptr;
    class QXShootSunSubject* shootSunSubject = nullptr;
    class QXTimePrisionSubject* timePrisionSubject = nullptr;
    class QXBattleActivitySubject* battleActivitySubject = nullptr;
    class QXStoreSubject* storeSubject = nullptr;
    class QXSubjectVIPBag* vipStoreSubject = nullptr;
    class QXLoginSevenDay* loginSevenSubject = nullptr;
    class QXLotteryDrawSubject* lotteryDrawSubject = nullptr;
    class QXActiteSubject* activeSubject = nullptr;
    class QXAchievementSubject* achievementSubject = nullptr;
    class QXExchangeCoinSubject* exchangeCoinSubject = nullptr;
    class QXMoJinSubject* moJinSubject = nullptr;
    class QXExpActivitySubject* expActivitySubject = nullptr;
};

}  // namespace Tarnhold
