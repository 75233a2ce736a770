// A battle activity that has its hours; the layout is ui_config_battleactivityfixtime.xml.
#include "Classes/UI/Dialog/activities/battle_activity_fixtime_layer.h"

#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/activities/battle_choice.h"
#include "Classes/UI/Dialog/activities/row_buttons.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

enum Tag {
    kFirstPanelTag = 1001,
    kStaminaTag = 1005,
    kGoldTag = 1006,
    kEnterTag = 1008,
    kFirstStepTag = 1015,
    kDescriptionTag = 1108,
};
enum Part { kName = 1, kIcon, kPicture, kItem, kButton, kMark, kText = 8 };

constexpr int kChoices = 2;

void showBattle(const engine::Node* panel, const BattleActivityUnit& battle) {
    setPartText(panel, kName, battle.Name);
    showPartPicture(panel, kIcon, battle.icon);
    showPartPicture(panel, kPicture, battle.picture0);
    if (const auto* item = theAtt.table<ItemAttribute>().find(battle.item))
        showPartPicture(panel, kItem, item->icon);
    setPartText(panel, kText, battle.description);
}

}  // namespace

const CallbackTable<CBattleactivityfixtimelayer> CBattleactivityfixtimelayer::callbacks = {
    {"btnEnterBattle", &CBattleactivityfixtimelayer::btnEnterBattle},
};

bool CBattleactivityfixtimelayer::initAfterCreate() {
    for (int i = 0; i < kChoices; ++i)
        onClick(find(kFirstPanelTag + i), kButton, {this, &CBattleactivityfixtimelayer::btnSelect});
    battleEnds_ = screens<BattleSceneScreens>().OnBattleSceneExit.subscribe([this] { resumeEnterButton(); });
    return bool(leadHero());
}

void CBattleactivityfixtimelayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    UpdateConsume();
    resumeEnterButton();
}

void CBattleactivityfixtimelayer::resumeEnterButton() {
    if (auto* button = find<engine::MenuItem>(kEnterTag)) resumeButton(*button);
}

const BattleActivityAttribute* CBattleactivityfixtimelayer::activity() const {
    const auto* record = theAtt.table<CounterpartData>().find(id_);
    return record ? theAtt.table<BattleActivityAttribute>().find(record->battle) : nullptr;
}

int CBattleactivityfixtimelayer::GetBattleStageDLevelID() const {
    return levelOf(battleAt(activity(), choice_));
}

bool CBattleactivityfixtimelayer::IsEnterInterface() const {
    const BattleActivityUnit* battle = battleAt(activity(), choice_);
    return battle && (leadHero()->get_Level() >= battle->level || refuse("等级不够不能进入"));
}

void CBattleactivityfixtimelayer::UpdateConsume() {
    const BattleActivityAttribute* offer = activity();
    if (!offer) return;
    setPartText(this, kDescriptionTag, offer->descriptions[0]);
    for (int i = 0; const BattleActivityUnit* battle = battleAt(offer, i); ++i) {
        showBattle(find(kFirstPanelTag + i), *battle);
        showPart(find(kFirstPanelTag + i), kMark, i == choice_);
    }
    const BattleActivityUnit* chosen = battleAt(offer, choice_);
    if (!chosen) return;
    setAmount(this, kGoldTag, int(chosen->gold));
    setAmount(this, kStaminaTag, int(chosen->stamina));
    for (size_t i = 0; i < offer->paths.size(); ++i) {
        showPartPicture(this, kFirstStepTag + int(i), offer->paths[i]);
        setPartText(find(kFirstStepTag + int(i)), 1, offer->descriptions[i + 1]);
    }
}

void CBattleactivityfixtimelayer::btnSelect(engine::Object* button) {
    choice_ = tagOfRow(button) - kFirstPanelTag;
    UpdateConsume();
}

void CBattleactivityfixtimelayer::btnEnterBattle(engine::Object* button) {
    const BattleActivityUnit* battle = battleAt(activity(), choice_);
    if (!battle || !testFight(*battle)) return;
    askForBattle(kHuntThief(int(battle->ID)), button);
    gameApp().WriteOperateLog(Log_ThiefHunt, 0, 0);
}

}  // namespace Tarnhold
