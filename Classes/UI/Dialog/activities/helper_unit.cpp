// What each piece of advice leads to, and from when on.
#include "Classes/UI/Dialog/activities/helper_unit.h"

#include <optional>

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/activities/game_activity_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/helper_attribute.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// The guide would hide where he walks.
void setsOut() {
    closeAllUI();
    followMainMission();
}

void buysStamina() {
    gameApp().notifyBuyStamina(false);
}

// It is open with a function of the HUD, or with the activities of a name or a kind. Without a way of its own
// it leads to the function.
struct Advice {
    void (*lead)() = nullptr;
    int function = 0;
    const char* activity = nullptr;
    int activityKind = -1;
};

using Activity = CGameActivityLayer;

constexpr int kNewbieShop = 17;

// By the kind in the table.
constexpr Advice kAdvice[] = {
    {},
    {openVIPDialog, OpenMainBtn_ActivityList},
    {nullptr, OpenMainBtn_InlayGem},
    {nullptr, OpenMainBtn_ComposeGem},
    {nullptr, OpenMainBtn_Forge},
    {nullptr, OpenMainBtn_Advance},
    {nullptr, OpenMainBtn_CultureGod},
    {nullptr, OpenMainBtn_Skill},
    {openGameActivity, 0, "练功房"},
    {openBattleStageChooseDialog},
    {nullptr, OpenMainBtn_Arena},
    {openEveryDayGameActivity, 0, nullptr, Activity::kWorldBoss},
    {openVIPDialog, OpenMainBtn_ActivityList},
    {openGameActivity, 0, "血战光阴狱"},
    {openTotalLoginAwardDialog},
    {openLevelUpgradeGiftDialog, 0, nullptr, Activity::kLevelGifts},
    {openGameActivity, 0, "灵兽岛"},
    {nullptr, OpenMainBtn_NewbieShop},
    {nullptr, OpenMainBtn_Lottery},
    {openEveryDayGameActivity, 0, nullptr, Activity::kThiefHunt},
    {openGameActivity, 0, "截教来袭"},
    {buysStamina},
    {openEveryDayGameActivity},
    {openGameActivity, 0, "宝石猎人"},
    {setsOut},
};

const Advice& adviceOf(int kind) {
    return kAdvice[size_t(kind) < std::size(kAdvice) ? kind : 0];
}

// What has to happen first; nothing when the way is open.
std::optional<XString> conditionOf(int kind) {
    const Advice& advice = adviceOf(kind);
    const auto hero = leadHero();
    const auto& activities = *hero->activitySubject;
    if (!advice.lead && !advice.function) return XString();
    if (kind == kNewbieShop && hero->newbieSecondsLeft == 0) return XString(translate("该功能已关闭"));
    if (const auto function = OpenMainBtnClassify(advice.function))
        return hero->functions->IsFuncOpened(function)
                   ? std::nullopt
                   : std::optional(hero->functions->GetFuncOpenRuleDescription(function));
    const auto ask = [&](const auto& which) {
        return activities.IsStartActivity(which) ? std::nullopt
                                                 : std::optional(activities.GetActivityDesc(which));
    };
    if (advice.activity) return ask(XString(translate(advice.activity)));
    return advice.activityKind >= 0 ? ask(unsigned(advice.activityKind)) : std::nullopt;
}

}  // namespace

const CallbackTable<HelperUnit> HelperUnit::callbacks = {
    {"btnGoto", &HelperUnit::btnGotoCallback},
};

void HelperUnit::SetUnit(const HelperOptionAttribute& goal) {
    enum Part { kIcon = 1, kName, kDescription, kGoTo, kCondition };
    kind_ = goal.classify;
    showPartPicture(this, kIcon, goal.icon);
    setPartText(this, kName, goal.Name);
    setPartText(this, kDescription, goal.description);
    if (!leadSubject(&HeroParts::activitySubject)) return;
    const auto condition = conditionOf(kind_);
    setPartText(this, kCondition, condition.value_or(""));
    showPart(this, kCondition, condition.has_value());
    enablePart(this, kGoTo, !condition);
}

void HelperUnit::btnGotoCallback(engine::Object*) {
    const Advice& advice = adviceOf(kind_);
    advice.lead ? advice.lead() : openFunction(OpenMainBtnClassify(advice.function));
}

}  // namespace Tarnhold
