#include "Classes/UI/Dialog/stages/battle_dlevel_choose_layer.h"

#include <algorithm>
#include <utility>

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/rows/stage_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/guild/guild_help_layer.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "Classes/UI/Dialog/stages/stage_dialogs.h"
#include "Classes/UI/Dialog/stages/sweep_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/hero_stages.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kAwardCaptionTag = 204,
    kDescriptionTag = 42001,
    kNameTag = 42005,
    kCopperTag = 43001,
    kStaminaTag = 43002,
    kFirstItemTag = 43003,
    kFirstValueTag = 43004,
    kLevelsTag = 44001,
    kCoinsTag = 44009,
    kExperienceTag = 44011,
    kAttemptsTag = 45000,
    kDropsTag = 45001,
    kExtraButtonTag = 45002,
    kStarsTag = 45003,
};

// Steps of the guide
constexpr unsigned kEnterStep = 9, kHarderStep = 210, kHarderChosenStep = 211, kEasierStep = 212;

const BattleStageAttribute* findStage(unsigned id) {
    return theAtt.table<BattleStageAttribute>().find(id);
}

const BattleStageDLevelAttribute* findLevel(unsigned id) {
    return theAtt.table<BattleStageDLevelAttribute>().find(id);
}

// An amount of 0 is hidden.
void showValue(const engine::Node* dialog, int tag, unsigned amount) {
    auto* value = findControl<IconValueCtl>(dialog, tag);
    if (!value) return;
    value->setVisible(amount != 0);
    value->setString(numberText(amount));
}

}  // namespace

const CallbackTable<CBattleDLevelChooseLayer> CBattleDLevelChooseLayer::callbacks = {
    {"btnEnter", &CBattleDLevelChooseLayer::btnEnterCallback},
    {"btnCleanOut", &CBattleDLevelChooseLayer::btnCleanOutCallback},
    {"btnClose", &CBattleDLevelChooseLayer::btnCloseCallback},
    {"btnSweep", &CBattleDLevelChooseLayer::btnSweepCallback},
};

bool CBattleDLevelChooseLayer::initAfterCreate() {
    auto refreshAfter = [this](const auto& result, bool& isShown) {
        if (sweep_) sweep_->Refresh(result);
        isShown = sweep_ && NodeUtil::isShown(sweep_) && !sweep_->isHiding();
        renew();
    };
    sweepNews_.listen(screens<SweepScreens>().sweptOnce, refreshAfter);
    sweepNews_.listen(screens<SweepScreens>().sweptTenTimes, refreshAfter);
    return need(levels_, kLevelsTag) && need(drops_, kDropsTag);
}

void CBattleDLevelChooseLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (!visible) {
        CLeadInfoLayer::Close(nullptr);
        if (auto* map = dynamic_cast<CBattleStageChooseLayer*>(getParent())) map->hearFingers(true);
        return;
    }
    if (sweep_) sweep_->setVisible(false);
    if (help_) help_->setVisible(false);
}

void CBattleDLevelChooseLayer::callbackVisibleTrue() {
    CommonLayer::callbackVisibleTrue();
    const auto hero = leadHero();
    const BattleStageDLevelAttribute* chosen = levelAt(chosen_);
    if (!hero || !chosen) return;
    if (isNew(1) && CLeadInfoLayer::ShowLead(kHarderStep, this, nullptr)) {
        CLeadInfoLayer::SaveLeadInfo(kHarderStep);
    } else if (isOpen(chosen_)) {
        CLeadInfoLayer::ShowLead(kEnterStep, this, nullptr);
    } else if (!hero->stages->hasStarsFor(*chosen)) {
        CLeadInfoLayer::ShowLead(kEasierStep, 0, 0, chosen_ - 1, this, nullptr);
    }
}

const BattleStageDLevelAttribute* CBattleDLevelChooseLayer::levelAt(unsigned index) const {
    const BattleStageAttribute* stage = findStage(stageId_);
    return stage && index < stage->levels.size() ? findLevel(stage->levels[index]) : nullptr;
}

bool CBattleDLevelChooseLayer::isOpen(unsigned index) const {
    const auto hero = leadHero();
    const BattleStageDLevelAttribute* level = levelAt(index);
    return hero && level && hero->stages->TestBattleStageDLvelVisible(level->ID) &&
           hero->stages->hasStarsFor(*level);
}

// Who has been there needs no guide, and may have used up today's attempts.
bool CBattleDLevelChooseLayer::isNew(unsigned index) const {
    const auto schedule = leadSubject<QXBattleSchedule>();
    return isOpen(index) && schedule && !schedule->IsBattleCompleted(levelAt(index)->ID);
}

// ---- The row of levels

void CBattleDLevelChooseLayer::initBattleStage(unsigned stageId, unsigned missionLevel,
                                               unsigned materialLevel, unsigned potentialLevel) {
    levels_->clear();
    stageId_ = stageId;
    chosen_ = 0;
    dropsOf_ = nullptr;
    const BattleStageAttribute* stage = findStage(stageId);
    if (!stage) return;
    setPartText(this, kNameTag, stage->Name);
    setPartText(this, kDescriptionTag, stage->description);
    levels_->setAnchorPoint({0.5f, 0.5f});
    for (unsigned i = 0; i < stage->levels.size(); ++i)
        addLevel(i);

    auto lead = [&](unsigned levelId, void (BattleDlevChooseCtl::*mark)(bool)) {
        const auto found = std::ranges::find(stage->levels, levelId);
        if (!levelId || found == stage->levels.end()) return;
        chosen_ = unsigned(found - stage->levels.begin());
        auto* cell = dynamic_cast<BattleDlevChooseCtl*>(levels_->getUnitByTag(int(chosen_)));
        if (cell && mark) (cell->*mark)(true);
    };
    lead(missionLevel, nullptr);
    lead(materialLevel, &BattleDlevChooseCtl::setMaterialHighlight);
    lead(potentialLevel, &BattleDlevChooseCtl::setQiannengHighlight);
    levels_->placeUnits(false);
}

// One that is still closed can be looked at, too.
void CBattleDLevelChooseLayer::addLevel(unsigned index) {
    auto* cell = UIXMLMgr::createNodeFromCommonCtlName<BattleDlevChooseCtl>("common_battle_dlev_choose_unit");
    if (!cell) return;
    cell->initData(int(index));
    cell->setListener(this, &CBattleDLevelChooseLayer::btnDlevChooseCallBack);
    levels_->addUnit(cell, int(index), int(index), false);

    const BattleStageDLevelAttribute* level = levelAt(index);
    const auto hero = leadHero();
    cell->setVisible(level && level->difficulty >= 1 && level->difficulty <= 3);
    if (!cell->isVisible() || !hero) return;
    cell->setGray(!hero->stages->TestBattleStageDLvelVisible(level->ID));
    if (hero->get_Level() < level->normal.minLevel)
        setPartText(cell, BattleDlevChooseCtl::kClosedTag,
                    translateFormat("%d级开启", level->normal.minLevel));
    cell->setEnable(true);
    if (hero->battleSchedule) cell->setStarsLight(hero->battleSchedule->GetSchedule(level->ID));
}

// A sweep may end one while the levels are shown.
void CBattleDLevelChooseLayer::markMissions() {
    const auto hero = leadHero();
    for (engine::Node* unit : levels_->getUnits()) {
        auto* cell = dynamic_cast<BattleDlevChooseCtl*>(unit);
        const auto* level = cell ? levelAt(unsigned(cell->getTag())) : nullptr;
        if (!hero || !level) continue;
        cell->setMissionHighlight(hero->stages->TestBattleStageDLvelHaveMission(level->ID),
                                  hero->stages->TestBattleStageDLvelIsMain(level->ID));
    }
}

void CBattleDLevelChooseLayer::showDLevelStage() {
    const auto hero = leadHero();
    const BattleStageAttribute* stage = findStage(stageId_);
    if (!hero || !stage) return;
    const auto open = std::ranges::count_if(
        stage->levels, [&](unsigned id) { return hero->stages->TestBattleStageDLvelVisible(id); });
    if (engine::Node* newest = levels_->getUnitByTag(int(open) - 1))
        appearOnce(*newest, *hero, stage->levels[size_t(open - 1)]);
    updateChooseFrame();
}

void CBattleDLevelChooseLayer::updateChooseFrame() {
    for (engine::Node* unit : levels_->getUnits()) {
        auto* cell = dynamic_cast<BattleDlevChooseCtl*>(unit);
        if (cell) cell->setChoose(unsigned(cell->getTag()) == chosen_);
    }
}

void CBattleDLevelChooseLayer::btnDlevChooseCallBack(engine::Node* cell) {
    chosen_ = unsigned(cell->getTag());
    updateChooseFrame();
    renew();
    CLeadInfoLayer::Close(nullptr);
    if (chosen_ == 1 && isNew(1) && CLeadInfoLayer::ShowLead(kHarderChosenStep, this, nullptr))
        CLeadInfoLayer::SaveLeadInfo(kHarderChosenStep);
}

// ---- The chosen level

void CBattleDLevelChooseLayer::renew() {
    markMissions();
    const BattleStageDLevelAttribute* level = levelAt(chosen_);
    if (!level) return;
    showValue(this, kCopperTag, level->costMoney);
    if (auto* stamina = find<IconValueCtl>(kStaminaTag)) stamina->setString(numberText(level->costStamina));

    const auto& [fastest, fast] = level->timeThresholds;
    const auto& [unhurt, hardlyHurt] = level->lifeThresholds;
    setPartText(this, kStarsTag,
                translateFormat("每项一星：取胜，%u秒内，%u秒内，生命剩%u%%，剩%u%%", fast, fastest,
                                hardlyHurt, unhurt));

    const auto schedule = leadSubject<QXBattleSchedule>();
    if (!schedule) return;
    schedule->IsBattleCompleted(level->ID) ? showDrops(*level) : showFirstAward(*level);
    setPartText(this, kAttemptsTag,
                translateFormat("挑战次数:%u/%u", schedule->GetCompleteTimes(level->ID), level->timesPerDay));
    showPart(this, kAttemptsTag, level->timesPerDay);  // some have no limit
    if (!showExtraButton(*level)) return;
    setPartText(this, kExperienceTag, numberText(level->awardExp));
    if (auto* coins = find<IconValueCtl>(kCoinsTag)) coins->setValue(int(level->awardCoins));
}

void CBattleDLevelChooseLayer::showFirstAward(const BattleStageDLevelAttribute& level) {
    setPartText(this, kAwardCaptionTag, translate("首杀奖励"));
    drops_->setVisible(false);
    showValue(this, kFirstValueTag, level.firstPassValue);
    auto* award = find<IconValueCtl>(kFirstItemTag);
    const ItemAttribute* item = theAtt.table<ItemAttribute>().find(level.firstPassItem);
    if (!award) return;
    award->setVisible(item);
    if (!item) return;
    award->initData(item, 0, this);
    award->setString(item->Name);
}

void CBattleDLevelChooseLayer::showDrops(const BattleStageDLevelAttribute& level) {
    setPartText(this, kAwardCaptionTag, translate("副本掉落"));
    showPart(this, kFirstItemTag, false);
    showPart(this, kFirstValueTag, false);
    const auto* drops = theAtt.table<ItemSetAttribute>().find(level.normalSet);
    if (!drops) return;
    drops_->setVisible(true);
    if (std::exchange(dropsOf_, &level) == &level) return;  // he may have turned their page
    drops_->clear();
    for (const ItemCountDroprate& drop : drops->items) {
        if (ItemIconCtl* icon = addItemIcon(*drops_, *this)) icon->setItemAttGuid(drop.item);
    }
    drops_->placePages(true, false, 0);
}

// Who has mastered a level may sweep it; others can ask their guild for help. The server counts by stage:
// false when it is not known to which one the level belongs.
bool CBattleDLevelChooseLayer::showExtraButton(const BattleStageDLevelAttribute& level) {
    const auto schedule = leadSubject<QXBattleSchedule>();
    unsigned deciding = level.ID;
    if (chosen_ > 0) {
        const BattleStageAttribute* owner = findStage(level.stage);
        if (!owner || owner->levels.empty()) return false;
        for (const unsigned id : owner->levels) {
            const auto* sibling = findLevel(id);
            if (sibling && sibling->difficulty == level.difficulty) deciding = id;
        }
    }
    auto* button = find<CMenuTTFLabel>(kExtraButtonTag);
    if (!button) return true;
    const bool mastered = schedule->GetSchedule(deciding) > Evaluation_FourStars;
    button->setString(translate(mastered ? "扫荡" : "宗门援助"));
    onClick(*button, {this, mastered ? &CBattleDLevelChooseLayer::btnSweepCallback
                                     : &CBattleDLevelChooseLayer::btnGuildHelpCallback});
    return true;
}

}  // namespace Tarnhold
