// A battle activity; the layout is ui_config_battleactivity.xml.
#include "Classes/UI/Dialog/activities/battle_activity_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/activities/battle_choice.h"
#include "Classes/UI/Dialog/activities/row_buttons.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/vip_tables.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/subject/activities/qx_subject_battle_activity.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kFirstPanelTag = 1000,
    kGoldTag = 1005,
    kCopperTag,
    kStaminaTag,
    kEnterTag,
    kEntriesTag,
    kSwitchTag = 1021,
    kDescriptionTag = 1108,
};
enum Part { kRequirement = 1, kPicture, kButton = 5, kMark, kTimes, kText, kCount };

constexpr int kPanels = 3, kVipChoice = 1;
// What battles at a double price would cost more. There are none.
constexpr int kDoublingTags[] = {1010, 1030, 1031};

// Of these two the server says each day from which grade on they are worth the hero's while.
const _GUID kTrainingRoom = _String2Guid("EDE20FF3-62E0-44aa-B290-269301C0C9DE");
const _GUID kInvasion = _String2Guid("4CD3529B-A1DA-4fed-AB79-70BE27286BDE");
constexpr unsigned kGradedBattles[] = {1, 2, 3, 21, 22, 25, 26, 27};

// The first VIP level that may choose the second battle; 0 for everybody.
int neededVipFor(const BattleActivityAttribute& activity) {
    constexpr std::pair<const char*, VipDescClassify> kPrivileges[] = {
        {"宝石猎人", VipDescClassify::GemHunt},
        {"灵兽岛", VipDescClassify::PetIsland},
        {"抓捕逃犯", VipDescClassify::FugitiveHunt},
    };
    const auto& levels = vipTables().vipLevels;
    for (const auto& [name, privilege] : kPrivileges) {
        if (activity.Name != translate(name)) continue;
        const auto first = std::ranges::find_if(
            levels, [&](const VipCapability& vip) { return vip.GetValueForDesc(privilege) != 0; });
        return first == levels.end() ? 0 : int(first - levels.begin());
    }
    return 0;
}

}  // namespace

const CallbackTable<CBattleActivityLayer> CBattleActivityLayer::callbacks = {
    {"btnEnterBattle", &CBattleActivityLayer::btnEnterBattle},
    {"btnOpen", &CBattleActivityLayer::btnOpen},
};

bool CBattleActivityLayer::initAfterCreate() {
    if (!leadHero()) return false;
    for (int i = 0; i < kPanels; ++i)
        onClick(find(kFirstPanelTag + i), kButton, {this, &CBattleActivityLayer::btnSelect});
    news_.listen(screens<BattleActivityScreens>().countsChanged, [this] { UpdateConsume(); });
    news_.listen(screens<GameActivityScreens>().finished, [this](unsigned) { UpdateUI(); });
    news_.listen(screens<GameActivityScreens>().entryBought, [this](unsigned) { UpdateUI(); });
    news_.listen(screens<BattleSceneScreens>().OnBattleSceneExit, [this] {
        if (auto* button = find<engine::MenuItem>(kEnterTag)) resumeButton(*button);
    });
    return true;
}

void CBattleActivityLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (auto* button = find<engine::MenuItem>(kEnterTag)) resumeButton(*button);
}

void CBattleActivityLayer::renew() {
    UpdateConsume();
    UpdateUI();
}

void CBattleActivityLayer::SetBattleActivityID(const _GUID& activity, unsigned id) {
    activity_ = activity;
    id_ = id;
    choice_ = choiceOfToday();
}

const BattleActivityAttribute* CBattleActivityLayer::activity() const {
    return theAtt.table<BattleActivityAttribute>().find(activity_);
}

int CBattleActivityLayer::GetBattleStageDLevelID() const {
    return levelOf(battleAt(activity(), choice_));
}

int CBattleActivityLayer::choiceOfToday() const {
    const auto battles = leadSubject(&HeroParts::battleActivitySubject);
    const unsigned grade = battles ? battles->practiceRoomCount : 0;
    const unsigned first = activity_ == kTrainingRoom ? 1 : activity_ == kInvasion ? 21 : 0;
    const unsigned grades = activity_ == kTrainingRoom ? 3 : 2;
    return first && grade >= first && grade < first + grades ? int(grade - first) : 0;
}

// ---- What is shown

void CBattleActivityLayer::UpdateConsume() {
    for (int i = 0; i < kPanels; ++i)
        showPart(find(kFirstPanelTag + i), kMark, i == choice_);
    const BattleActivityAttribute* offer = activity();
    const BattleActivityUnit* chosen = battleAt(offer, choice_);
    if (!offer) return;
    XString description = offer->descriptions[0];
    description.Replace("\\r\\n", "\n");
    setPartText(this, kDescriptionTag, description);
    if (!chosen) return;
    setAmount(this, kGoldTag, int(chosen->gold));
    setAmount(this, kCopperTag, int(chosen->money));
    setAmount(this, kStaminaTag, int(chosen->stamina));
    for (const int tag : kDoublingTags)
        showPart(this, tag, false);
    for (int i = 0; i < kPanels; ++i) {
        const engine::Node* panel = find(kFirstPanelTag + i);
        if (panel) showBattle(panel, battleAt(offer, i), i == kVipChoice ? neededVipFor(*offer) : 0);
    }
}

void CBattleActivityLayer::showBattle(const engine::Node* panel, const BattleActivityUnit* battle,
                                      int neededVip) const {
    const_cast<engine::Node*>(panel)->setVisible(battle != nullptr);
    if (!battle) return;
    const bool asksForVip = neededVip != 0 && leadHero()->get_Level() >= battle->level;
    setPartText(panel, kRequirement,
                asksForVip ? translateFormat("需要VIP%d级", neededVip)
                           : translateFormat("需要等级%d级", battle->level));
    int part = kPicture;
    for (const XString& picture : {battle->icon, battle->picture0, battle->picture1})
        showPartPicture(panel, part++, picture);
    setPartText(panel, kTimes, "1");
    setPartText(panel, kText, battle->description);
    const auto battles = leadSubject(&HeroParts::battleActivitySubject);
    if (const auto* today = battles ? battles->getBattleActivityUnit(battle->ID) : nullptr)
        setPartText(panel, kCount,
                    translateFormat("次数:%d/%d", int(today->count), int(battle->entriesPerDay)));
    showPart(panel, kCount, battle->entriesPerDay != 0);
}

void CBattleActivityLayer::UpdateUI() {
    const auto activities = leadSubject(&HeroParts::activitySubject);
    const auto* entry = activities ? activities->GetGameActivity(id_) : nullptr;
    const bool isLimited = entry && entry->record->entriesPerDay != 0;
    showPart(this, kEntriesTag, isLimited);
    if (!isLimited) return;
    const uint32_t limit = entry->record->entriesPerDay + entry->entriesBought;
    setPartText(this, kEntriesTag, translateFormat("活动次数:%d/%d", int(entry->entriesToday), int(limit)));
}

// ---- The way in

void CBattleActivityLayer::btnSelect(engine::Object* button) {
    choice_ = tagOfRow(button) - kFirstPanelTag;
    UpdateConsume();
}

bool CBattleActivityLayer::testEntriesLeft(const BattleActivityUnit& battle) const {
    const auto battles = leadSubject(&HeroParts::battleActivitySubject);
    const auto* today = battles ? battles->getBattleActivityUnit(battle.ID) : nullptr;
    if (!today) return false;
    if (std::ranges::count(kGradedBattles, battle.ID) && battle.ID < battles->practiceRoomCount)
        return refuse("等级高于活动等级，该活动档次不能参加.");
    return battle.entriesPerDay == 0 || today->count < battle.entriesPerDay || refuse("次数己满不能进入");
}

void CBattleActivityLayer::btnEnterBattle(engine::Object* button) {
    const auto hero = leadHero();
    const auto* entry = hero->activitySubject ? hero->activitySubject->GetGameActivity(id_) : nullptr;
    if (!entry) return;
    const uint32_t limit = entry->record->entriesPerDay;
    if (limit != 0 && entry->entriesToday >= limit + entry->entriesBought)
        return toast("活动次数已经用完,请明天再来");

    const BattleActivityAttribute* offer = activity();
    const BattleActivityUnit* battle = battleAt(offer, choice_);
    if (!battle) return;
    const int vip = neededVipFor(*offer);
    const bool isOldEnough = hero->get_Level() >= battle->level;  // else he would pay for a VIP level in vain
    if (choice_ == kVipChoice && isOldEnough && int(hero->GetSingleValue(SingleValue_VipLevel)) < vip)
        return gameApp().notifyChargeGold("该副本需要VIP%u开放，当前VIP等级不足，是否充值", unsigned(vip));
    if (!testFight(*battle) || !testEntriesLeft(*battle)) return;

    NetPacket_BattleActivityServer request;
    request.battle = battle->ID;
    request.activity = id_;
    askForBattle(request, button);
    gameApp().WriteOperateLog(Log_BattleActivity, id_, 0);
    rememberSwitch();
}

// For the training room it means the opposite.
void CBattleActivityLayer::rememberSwitch() const {
    const auto* box = find<CheckBoxButton>(kSwitchTag);
    if (!box) return;
    const XString key = "battleactivity/" + activity()->Name;
    gameApp().profileDoc.AddAttribEx(key) = box->getChecked() != (activity_ == kTrainingRoom) ? "1" : "0";
    gameApp().saveProfile();
}

}  // namespace Tarnhold
