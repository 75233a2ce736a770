/*
 * Fills the stage map with the present town's stages, stands the hero on it and answers taps on a
 * stage. renew() hands the town's stage ids to the units in order, while setVisible() plays the
 * entrance and, a second later, may open a guide to a main mission. A tap passes through
 * btnChooseStageCallback() either to a treasure box or to the level dialog, which is created on
 * first use. highlighted_ holds one level per errand: it lights up units, turns the wheel, is
 * passed to the dialog and is cleared when the map hides. Units and layers come from findWheel(),
 * and a missing one is skipped.
 */
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/rows/stage_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/stages/battle_dlevel_choose_layer.h"
#include "Classes/UI/Dialog/stages/stage_dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/common/sounds.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/hero_parts.h"
#include "Classes/unit/hero/hero_stages.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kStandTag = 43000, kHeroZ = 100, kHeroShadowZ = 99, kDialogZ = 200;

// Of the present town, in the order of the story.
std::span<const uint32_t> stagesHere() {
    const SceneWithRole* town = gameApp().getTownMap();
    return town ? std::span(town->BattleStages) : std::span<const uint32_t>();
}

// The first level decides for the whole stage. A stage without levels, or whose first level has no
// record, doesn't count as a box, so openTreasureBox() may take levels.front() without a test of
// its own.
bool IsTreasureBoxStage(const BattleStageAttribute& stage) {
    const auto* level = stage.levels.empty()
                            ? nullptr
                            : theAtt.table<BattleStageDLevelAttribute>().find(stage.levels.front());
    return level && level->isTreasureBox();
}

}  // namespace

CBattleStageChooseLayer::CBattleStageChooseLayer() = default;

CBattleStageChooseLayer::~CBattleStageChooseLayer() {
    if (hero_) hero_->Detach();
}

bool CBattleStageChooseLayer::initAfterCreate() {
    // Comes first because renew(), which the subscription below calls, works through the units
    // found here.
    findWheel();
    if (const auto schedule = leadSubject<QXBattleSchedule>())
        schedule_ = schedule->event.subscribe([this](auto...) { renew(); });
    return true;
}

// Only the finger flags are switched; other touch flags survive. kSearchChildren is set in both
// cases, so child controls are still searched for touches while the map itself ignores them.
void CBattleStageChooseLayer::hearFingers(bool on) {
    constexpr uint32_t kFingers =
        touch::kClick | touch::kSlide | touch::kSlideEnd | touch::kPress | touch::kFree | touch::kLeave;
    const uint32_t others = (getTouchFlags() | touch::kSearchChildren) & ~kFingers;
    setTouchFlags(on ? others | kFingers : others);
}

void CBattleStageChooseLayer::backKeyPressed() {
    if (gameApp().mainScene) gameApp().mainScene->m_strPendingUICommand.Empty();
    gameApp().popTopmostUI(this);
}

// ---- Showing and hiding

void CBattleStageChooseLayer::setVisible(bool visible) {
    if (levels_) {
        levels_->setVisible(false);
        levels_->callbackVisibleFalse();  // at once: the map itself comes or goes
    }
    // openDLevChoose() has switched the fingers off, and this turns them on again when the map is
    // next shown.
    if (visible) hearFingers(true);
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) {
        OnShow();
        return playShowAnim();
    }
    closeGuide();
    // Forgets the levels of all errands, so the next OnShow() doesn't light up old targets. The
    // loop below takes the matching signs off the units.
    highlighted_ = {};
    for (int i = 0; i < kUnits; ++i) {
        StageUnitCtl* unit = unitAt(i);
        if (!unit) continue;
        unit->ShowOrHideHightlight(false);
        unit->ShowMaterialSign(false);
        unit->ShowQiannengSign(false);
    }
}

void CBattleStageChooseLayer::OnShow() {
    // The beginning of the way is the fallback. Each errand with a matching stage then turns the
    // wheel to it, so with several errands the last match in the order of Errand decides what
    // stands on top.
    initRotateAngle(-1);
    for (int errand = 0; errand < kErrandCount; ++errand)
        showHighlight(Errand(errand));
}

void CBattleStageChooseLayer::showHero() {
    const auto hero = leadHero();
    const Node* stand = find(kStandTag);
    if (!hero || !stand) return;
    // renew() comes here on each change of the schedule, so the former figure is detached before a
    // new one takes its place.
    if (hero_) hero_->Detach();
    hero_ = REF(new ActionShape);
    // The spot is the middle of the stand, 20 points above its lower edge, converted from the
    // stand's space to the map's and then raised by another 20.
    hero_->Location = toNode(stand->toWorld({stand->getContentSize().width / 2, 20})) + Point{0, 20};
    const auto* outfit = FashionAttribute::findOrFirst(hero->get_Profession(), int(hero->fashionClassify));
    hero_->set_SpriteFile(outfit ? outfit->actFile : XString(), false);
    hero_->set_ActName(Act::Idle, true, true, 0);
    if (!hero_->get_Sprite()) return;
    addChild(hero_->get_Sprite(), kHeroZ);
    hero_->SetShadow(kHeroShadowZ);
}

// The landscape rises, the far ranges first. What flies above it is there already.
void CBattleStageChooseLayer::playShowAnim() {
    constexpr float kDepth = 500, kSeconds = 0.2f, kLag = 0.025f;
    constexpr float kBounce = 0.05f;  // of the way to the hub: 120 points at the road
    constexpr int kRising = 100;
    // The last layer is left out and stays where it is. For the others the pause between overshoot
    // and settling grows with the index: layer 0 has none and layer 6 has 0.15 seconds, so the
    // whole movement takes from 0.4 to 0.55 seconds.
    for (int i = 0; i < kLayers - 1; ++i) {
        Node* layer = layers_[size_t(i)];
        if (!layer) continue;
        const float lag = kLag * float(i);
        // A rise that is still running would fight with the new one over position and scale. The
        // tag 100 lies outside 0 to 7, which the wheel uses for its rolling, so catchWheel()
        // doesn't break off the rise.
        layer->stopActionByTag(kRising);
        layer->setPosition(layerHome_ - Point{0, kDepth});
        layer->setScale(1);
        layer
            ->runAction(Sequence::create(Group::create(MoveTo::create(kSeconds, layerHome_),
                                                       ScaleTo::create(kSeconds, {1, 1 + kBounce})),
                                         ScaleTo::create(lag, {1, 1 - kBounce}), ScaleTo::create(kSeconds, 1),
                                         Call::create(this, &CBattleStageChooseLayer::showAnimCallback)))
            ->setTag(kRising);
    }
    runAction(callAfter(1, [this] { guideToMission(); }));  // when the newest stage stands still, too
}

// The first time that the hero sees his newest stage, it comes with a bounce.
void CBattleStageChooseLayer::showAnimCallback() {
    const auto hero = leadHero();
    if (!hero) return;
    const auto stages = stagesHere();
    // Takes the visible stages to be the first ones in the list: with 5 visible, the newest is
    // unit 4. If none is visible, or there are more than the map has units, unit is null and
    // nothing bounces.
    const auto open =
        std::ranges::count_if(stages, [&](unsigned id) { return hero->stages->TestBattleStageVisible(id); });
    StageUnitCtl* unit = open > 0 ? unitAt(int(open - 1)) : nullptr;
    const BattleStageAttribute* stage = unit ? unit->getStage() : nullptr;
    if (stage && !stage->levels.empty()) appearOnce(*unit, *hero, stage->levels.front());
}

// A beginner is led to the stage where the main line goes on.
void CBattleStageChooseLayer::guideToMission() {
    constexpr unsigned kStep = 8;
    const auto hero = leadHero();
    // A second has passed since the map was shown. By now it may be hidden again or covered by the
    // level dialog, and a guide would then point at something the player can't see.
    if (!hero || !isVisible() || (levels_ && levels_->isVisible())) return;
    for (StageUnitCtl* unit : units_) {
        const BattleStageAttribute* stage = unit ? unit->getStage() : nullptr;
        if (!stage || !hero->stages->TestBattleStageHaveMission(stage->ID) ||
            !hero->stages->TestBattleStageMissionIsMain(stage->ID))
            continue;
        guides_ = CLeadInfoLayer::ShowLead(kStep, unit, nullptr);
        return;
    }
}

void CBattleStageChooseLayer::closeGuide() {
    // The flag is cleared in the same step, so repeated calls close the guide once, and a lead
    // that this map didn't open is left alone.
    if (std::exchange(guides_, false)) CLeadInfoLayer::Close(nullptr);
}

// ---- The stages

StageUnitCtl* CBattleStageChooseLayer::unitAt(int index) const {
    // A negative index becomes a huge size_t and fails the same comparison, so -1 gives null just
    // as 15 does.
    return size_t(index) < units_.size() ? units_[size_t(index)] : nullptr;
}

void CBattleStageChooseLayer::renew() {
    showHero();
    const auto hero = leadHero();
    if (!hero || !gameApp().getTownMap()) return;
    const auto stages = stagesHere();
    for (int i = 0; i < kUnits; ++i) {
        StageUnitCtl* unit = unitAt(i);
        if (!unit) continue;
        // Units beyond the end of the list get id 0: with 6 stages, units 0 to 5 are filled and 6
        // to 14 are set to 0. Stages after the fifteenth have no unit to show them.
        const unsigned id = size_t(i) < stages.size() ? stages[size_t(i)] : 0;
        unit->SetStageId(id);
        unit->setListener(this, &CBattleStageChooseLayer::btnChooseStageCallback);
        if (id)
            unit->ShowMissionSign(hero->stages->TestBattleStageHaveMission(id),
                                  hero->stages->TestBattleStageMissionIsMain(id));
    }
}

// May be called before the map is shown, because OnShow() applies the stored levels again.
void CBattleStageChooseLayer::HighlightDLevelStage(unsigned levelId, Errand errand) {
    highlighted_[size_t(errand)] = levelId;
    showHighlight(errand);
}

void CBattleStageChooseLayer::showHighlight(Errand errand) {
    const unsigned levelId = highlighted_[size_t(errand)];
    // Level 0 means that the errand has no target, and the loop then doesn't start. It doesn't
    // stop at a match either: if several stages hold the level, each lights up and the last one
    // takes the wheel.
    for (int i = 0; levelId && i < kUnits; ++i) {
        StageUnitCtl* unit = unitAt(i);
        const BattleStageAttribute* stage = unit ? unit->getStage() : nullptr;
        if (!stage || !std::ranges::count(stage->levels, levelId)) continue;
        unit->ShowOrHideHightlight(true);
        if (errand == kForMaterial) unit->ShowMaterialSign(true);
        if (errand == kForPotential) unit->ShowQiannengSign(true);
        initRotateAngle(i);
    }
}

void CBattleStageChooseLayer::btnChooseStageCallback(Node* node) {
    auto* unit = dynamic_cast<StageUnitCtl*>(node);
    const BattleStageAttribute* stage = unit ? unit->getStage() : nullptr;
    if (!stage || !leadHero()) return;
    IsTreasureBoxStage(*stage) ? openTreasureBox(*unit) : openDLevChoose(stage->ID);
    // The choice is logged for boxes and ordinary stages alike, whether or not a box opened.
    logStageChoice(Log_StageChoice, stage->ID);
}

// A box that the server may not open stays dead until the stages are shown anew.
void CBattleStageChooseLayer::openTreasureBox(StageUnitCtl& unit) {
    const auto schedule = leadSubject<QXBattleSchedule>();
    const unsigned level = unit.getStage()->levels.front();
    // Without a schedule the unit is disabled, so the getEnable() test on the next line also keeps
    // the missing schedule from being used.
    unit.setEnable(schedule && schedule->TestOpenTreasureBox(level));
    if (unit.getEnable() && schedule->OpenTreasureBox(level)) playConfiguredSound("Sound/OpenBox");
}

void CBattleStageChooseLayer::openDLevChoose(unsigned stageId) {
    closeGuide();
    if (!levels_) {
        levels_ = UIXMLMgr::createLayerWithXmlByPath<CBattleDLevelChooseLayer>(
            "ui/config/battle/ui_config_battle_dlev_choose.xml", this);
        if (!levels_) return;
        // The dialog starts hidden, so that it is filled with its stage before setVisible(true)
        // below shows it.
        levels_->setVisible(false);
        reorder(levels_, kDialogZ);
    }
    levels_->initBattleStage(stageId, highlighted_[kForMission], highlighted_[kForMaterial],
                             highlighted_[kForPotential]);
    // From here on a slide over the dialog must not turn the wheel below it. If the dialog
    // couldn't be created, the early return has left the map listening.
    hearFingers(false);
    levels_->setVisible(true);
    levels_->showDLevelStage();
    levels_->allowEntering();
}

}  // namespace Tarnhold
