// What each piece of advice leads to, and from when on.
#include "Classes/UI/Dialog/activities/helper_unit.h"

#include <optional>

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/helper_attribute.h"
#include "Classes/subject/qx_subject_gameactivity.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

using Hud = CMainGameLayer;

template <auto opener, auto... arguments>
void opens(Hud& hud) {
    (hud.*opener)(arguments...);
}

// The guide would hide where he walks.
void setsOut(Hud& hud) {
    hud.closeAllUI();
    hud.followMainMission();
}

// It is open with a function of the HUD, or with the activities of a name or a kind.
struct Advice {
    void (*lead)(Hud&) = nullptr;
    int function = 0;
    const char* activity = nullptr;
    int activityKind = -1;
};

constexpr int kEvents = 27;
constexpr int kWorldBoss = 2, kThiefHunt = 3, kLevelGifts = 4;
constexpr int kNewbieShop = 17;

// By the kind in the table.
constexpr Advice kAdvice[] = {
    {},
    {&opens<&Hud::openVIPDialog>, kEvents},
    {&opens<&Hud::openEquipGemDialg, 0>, OpenMainBtn_InlayGem},
    {&opens<&Hud::openEquipGemComposeDialg>, OpenMainBtn_ComposeGem},
    {&opens<&Hud::openEquipForgeDialg, 0>, OpenMainBtn_Forge},
    {&opens<&Hud::openEquipAdvancedDialg, 0>, OpenMainBtn_Advance},
    {&opens<&Hud::openOriginalDialog>, OpenMainBtn_CultureGod},
    {&opens<&Hud::openSkillDialog, -1, -1>, OpenMainBtn_Skill},
    {&opens<&Hud::openGameActivity>, 0, "练功房"},
    {&opens<&Hud::openBattleStageChooseDialog>},
    {&opens<&Hud::btnScdAthleticsCallback, nullptr>, OpenMainBtn_Arena},
    {&opens<&Hud::openEveryDayGameActivity>, 0, nullptr, kWorldBoss},
    {&opens<&Hud::openVIPDialog>, kEvents},
    {&opens<&Hud::openGameActivity>, 0, "血战光阴狱"},
    {&opens<&Hud::openTotalLoginAwardDialog>},
    {&opens<&Hud::openLevelUpgradeGiftDialog>, 0, nullptr, kLevelGifts},
    {&opens<&Hud::openGameActivity>, 0, "灵兽岛"},
    {&opens<&Hud::openNewbicActivityShopDialog>, OpenMainBtn_NewbieShop},
    {&opens<&Hud::openActivityLotteryDrawLayer>, OpenMainBtn_Lottery},
    {&opens<&Hud::openEveryDayGameActivity>, 0, nullptr, kThiefHunt},
    {&opens<&Hud::openGameActivity>, 0, "截教来袭"},
    {&opens<&Hud::btnBuyStamina, nullptr>},
    {&opens<&Hud::openEveryDayGameActivity>},
    {&opens<&Hud::openGameActivity>, 0, "宝石猎人"},
    {&setsOut},
};

const Advice& adviceOf(int kind) {
    return kAdvice[size_t(kind) < std::size(kAdvice) ? kind : 0];
}

// What has to happen first; nothing when the way is open.
std::optional<XString> conditionOf(int kind) {
    const Advice& advice = adviceOf(kind);
    const auto hero = leadHero();
    const auto& activities = *hero->activitySubject;
    if (!advice.lead) return XString();
    if (kind == kNewbieShop && hero->newbieEndTime == 0) return XString(translate("该功能已关闭"));
    if (const auto function = OpenMainBtnClassify(advice.function))
        return hero->IsFuncOpened(function) ? std::nullopt
                                            : std::optional(hero->GetFuncOpenRuleDescription(function));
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
    if (!leadSubject(&QXHeroUnit::activitySubject)) return;
    const auto condition = conditionOf(kind_);
    setPartText(this, kCondition, condition.value_or(""));
    showPart(this, kCondition, condition.has_value());
    enablePart(this, kGoTo, !condition);
}

void HelperUnit::btnGotoCallback(engine::Object*) {
    CMainGameLayer* hud = gameApp().mainLayer.get();
    const Advice& advice = adviceOf(kind_);
    if (hud && advice.lead) advice.lead(*hud);
}

}  // namespace Tarnhold
