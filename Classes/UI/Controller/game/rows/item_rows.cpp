// Fills the rows about an item, and leads the player to where it is obtained.
#include "Classes/UI/Controller/game/rows/item_rows.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/mission_purpose.h"
#include "Classes/common/hud_screens.h"
#include "Classes/map/town_errand.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {
namespace {

// The values of a way's classify that follow() can act on. For any other value it does nothing.
enum WayClassify { kLevelGifts = 1, kStage, kTimedActivity, kDailyActivity, kStore };

// Only the first stage level of a way counts. The result is null both for a way that lists none
// and for an id that the table lacks.
const BattleStageDLevelAttribute* stageOf(const ObtainWayAttribute& way) {
    if (way.stageLevels.empty()) return nullptr;
    return theAtt.table<BattleStageDLevelAttribute>().find(way.stageLevels.front());
}

// After the battle the player gets back to the place where he asked for the way.
void walkToStage(const BattleStageDLevelAttribute* level, ItemIconClassify askedAt) {
    TownErrand* errand = gameApp().getErrand();
    if (!errand || !level) return;
    NavigateRefPopulace entrance{
        .target = level->npc, .kind = NavigateRefPopulace::Kind::MaterialStage, .value = int32_t(level->ID)};
    // The screens are closed only if the navigation was accepted, so a refusal leaves the player
    // where he was.
    if (gameApp().NavigateToNpc(entrance)) screens<HudScreens>().closeAllUI();
    // The place of asking is written into the command as a number: a classify of 3 gives "Info 3
    // 0".
    errand->m_strPendingUICommand.Format("Info %d %d", askedAt, 0);
}

void follow(const ObtainWayAttribute& way, ItemIconClassify askedAt) {
    const auto& hud = screens<HudScreens>();
    switch (way.classify) {
        case kLevelGifts:
            return hud.openLevelUpgradeGiftDialog();
        case kStage:
            return walkToStage(stageOf(way), askedAt);
        case kTimedActivity:
            hud.openGameActivity();
            return screens<GameActivityScreens>().lookedFor(translate("截教来袭"));
        case kDailyActivity:
            hud.openEveryDayGameActivity();
            return screens<GameActivityScreens>().lookedFor(translate("抓捕逃犯"));
        case kStore:
            return hud.openStorePage(kMaterialsPage);
    }
}

XString gemText(const ItemAttribute* gem) {
    if (!gem) return translate("未镶嵌");
    // Index 0 means a gem without any stat, which gets a different text from an empty hole, the
    // null above.
    const int index = gem->getValidValueIndex();
    if (index == 0) return translate("无属性");
    return XString(BattleDataTitle(index, true)) + " " +
           statAmountText(gem->getValueByIndex(unsigned(index)));
}

}  // namespace

XString statAmountText(BattleData::Stat stat) {
    // y counts tenths of a percent and wins over x whenever it isn't 0: a y of 50 gives "5%",
    // while an x of 120 with a y of 0 gives "120".
    return stat.y ? numberText(stat.y / 10) + "%" : numberText(stat.x);
}

XString statTitle(int stat) {
    return stat ? XString(BattleDataTitleWide(stat)) + ":" : XString(translate("无"));
}

// ---- ObtainWayInfoCtl

const CallbackTable<ObtainWayInfoCtl> ObtainWayInfoCtl::callbacks = {
    {"btnCallback", &ObtainWayInfoCtl::btnCallback},
};

bool ObtainWayInfoCtl::setData(const ObtainWayAttribute* way) {
    if (!way) return false;
    show(way->icon, way->description);
    // way_ is set after show(), which clears both pointers and the finished mark; in the other
    // order the button would have nothing to follow.
    way_ = way;
    if (way->classify != kStage) return true;
    const BattleStageDLevelAttribute* level = stageOf(*way);
    const auto schedule = leadSubject(&HeroParts::battleSchedule);
    // Only the way to a stage can be found finished here. Without a level or a schedule the row
    // keeps the unfinished look that show() gave it.
    if (level && schedule) setFinished(schedule->IsBattleCompleted(level->ID));
    // The row is already filled and way_ set when this is false, so a caller who doesn't want to
    // offer a way without a stage has to act on the result.
    return level != nullptr;
}

bool ObtainWayInfoCtl::setData(const FamousAttribute* person) {
    if (!person) return false;
    show(person->icon, translateFormat("与 %s 交流", person->Name.c_str()));
    person_ = person;
    return true;
}

// The same row serves one item after the other: nothing of the last way may stay.
void ObtainWayInfoCtl::show(const XString& icon, const XString& text) {
    way_ = nullptr;
    person_ = nullptr;
    setFinished(false);
    if (Node* holder = find(kIconTag)) NodeUtil::createBgImage(holder, icon);
    setPartText(this, kTextTag, text);
}

void ObtainWayInfoCtl::setFinished(bool finished) {
    showPart(this, kFinishedTag, finished);
    if (auto* button = find<CMenuTTFLabel>(kGoTag)) button->setEnabled(!finished);
}

void ObtainWayInfoCtl::btnCallback(engine::Object*) {
    // In an item's description the panel is two levels up. Under any other grandparent the cast
    // gives null, there is no panel to close, and the place of asking falls back to
    // ItemIcon_Material.
    auto* panel = getParent() ? dynamic_cast<ItemDescCtl*>(getParent()->getParent()) : nullptr;
    if (panel) panel->close();
    screens<HudScreens>().hideMaterials();
    // The materials are hidden even if there is no main layer to lead the player through. In that
    // case the way or person is kept for a later press.
    if (!gameApp().mainLayer) return;
    // The pointer is emptied before it is followed, so a second press leads nowhere until setData
    // fills the row again. At most one of the two branches runs, because show() clears both
    // pointers before either is set.
    if (const auto* way = std::exchange(way_, nullptr))
        follow(*way, panel ? panel->getAnchorClassify() : ItemIcon_Material);
    if (const auto* person = std::exchange(person_, nullptr))
        screens<HudScreens>().openFamousInfoDialog(person->ID);
}

// ---- The others

bool InlayedGemInfoCtl::setData(const ItemAttribute* gem) {
    if (auto* icon = find<ItemIconCtl>(kIconTag)) icon->setItemAtt(gem);
    setPartText(this, kStatTag, gemText(gem));
    return true;
}

const CallbackTable<StoreGoodsInfoCtl> StoreGoodsInfoCtl::callbacks = {
    {"storeItemClicked", &StoreGoodsInfoCtl::btnStoreGoodsClicked},
};

}  // namespace Tarnhold
