#include "Classes/UI/Controller/game/rows/stage_rows.h"

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/unit/hero/hero_stages.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "engine/sprite.h"

namespace Tarnhold {

// ---- StageUnitCtl

void StageUnitCtl::SetStageId(unsigned stageId) {
    stage_ = stageId ? theAtt.table<BattleStageAttribute>().find(stageId) : nullptr;
    const auto hero = leadHero();
    setVisible(hero && stage_);
    if (!isVisible()) return;

    setEnable(hero->stages->TestBattleStageVisible(stageId));
    setGray(!getEnable());
    auto* picture = find<engine::Sprite>(kPictureTag);
    if (picture && !picture->init(stage_->icon)) return;
    setPartText(this, kNameTag, stage_->Name);
    SetCompleteSign();
    SetTreasureBoxEffect();
}

void StageUnitCtl::SetCompleteSign() {
    constexpr size_t kLights = 3;
    const auto hero = leadHero();
    if (!hero || !stage_) return;
    centreLights(std::min(stage_->levels.size(), kLights));
    for (size_t i = 0; i < kLights; ++i) {
        const int light = kFirstLightTag + int(i);
        const bool exists = i < stage_->levels.size();
        showPart(this, light, exists);
        if (exists)
            dimPart(this, light, !hero->stages->TestBattleStageDLvelHaveComplete(stage_->levels[i]), 120);
    }
}

// As far apart as in the layout, and in the middle together.
void StageUnitCtl::centreLights(size_t count) {
    const Node *first = find(kFirstLightTag), *second = find(kFirstLightTag + 1);
    if (count == 0 || !first || !second) return;
    const float gap = second->getPosition().x - first->getPosition().x;
    const float move = (getContentSize().width - gap * float(count - 1)) / 2 - first->getPosition().x;
    for (int tag = kFirstLightTag; Node* light = find(tag); ++tag)
        light->setPosition(light->getPosition() + engine::Point{move, 0});
}

void StageUnitCtl::SetTreasureBoxEffect() {
    const auto hero = leadHero();
    if (!hero || !stage_) return;
    const auto* level = stage_->levels.empty()
                            ? nullptr
                            : theAtt.table<BattleStageDLevelAttribute>().find(stage_->levels.front());
    showPart(this, kTreasureTag,
             level && level->isTreasureBox() && !hero->stages->TestBattleStageDLvelHaveComplete(level->ID) &&
                 hero->stages->TestBattleStageDLvelVisible(level->ID));
}

void StageUnitCtl::setGray(bool gray) {
    dimPart(this, kPictureTag, gray, 50);
}

void StageUnitCtl::ShowOrHideHightlight(bool shown) {
    showPart(this, kHighlightTag, shown);
}

void StageUnitCtl::ShowMissionSign(bool hasMission, bool isMain) {
    showPart(this, kMainMissionTag, hasMission && isMain);
    showPart(this, kMissionTag, hasMission && !isMain);
}

void StageUnitCtl::ShowMaterialSign(bool shown) {
    showPart(this, kMaterialTag, shown);
}

void StageUnitCtl::ShowQiannengSign(bool shown) {
    showPart(this, kPotentialTag, shown);
}

// ---- BattleDlevChooseCtl

void BattleDlevChooseCtl::initData(int index) {
    const UIDataList& pictures = uiXml().BattleDlevChooseImgPath;
    showPartPicture(this, kPictureTag, pictures[pictures[index].IsEmpty() ? 0 : index]);
}

void BattleDlevChooseCtl::setGray(bool gray) {
    dimPart(this, kPictureTag, gray, 120);
    setEnable(!gray);
    showPart(this, kClosedTag, gray);
}

void BattleDlevChooseCtl::setStarsLight(int count) {
    for (int tag = kFirstStarTag; tag < kClosedTag && tag - kFirstStarTag < count; ++tag)
        showPart(this, tag, true);
}

void BattleDlevChooseCtl::setChoose(bool chosen) {
    chosen_ = chosen;
    frameAsChosen(*this, kFrameTag, chosen);
}

void BattleDlevChooseCtl::setMissionHighlight(bool hasMission, bool isMain) {
    showPart(this, kMainMissionTag, hasMission && isMain);
    showPart(this, kMissionTag, hasMission && !isMain);
}

void BattleDlevChooseCtl::setMaterialHighlight(bool shown) {
    showPart(this, kMaterialTag, shown);
}

void BattleDlevChooseCtl::setQiannengHighlight(bool shown) {
    showPart(this, kPotentialTag, shown);
}

// ---- BattleChestCtl

void BattleChestCtl::setCost(int gold, int copper) {
    goldCost_ = std::max(gold, 0);
    showCost(kGoldCostTag, gold);
    showCost(kCopperCostTag, copper);
}

void BattleChestCtl::showCost(int tag, int cost) {
    auto* price = find<IconValueCtl>(tag);
    if (!price) return;
    price->setVisible(cost > 0);
    if (cost > 0) price->setString("x" + numberText(cost));
}

void BattleChestCtl::setChestAward(const ItemAttribute*, unsigned) {
    showPart(this, kClosedTag, false);
    showPart(this, kOpenedTag, true);
    showPart(this, kAwardTag, true);
}

void BattleChestCtl::setFadeOut() {
    if (auto* chest = find(kClosedTag)) chest->runAction(engine::FadeOut::create(0.3f));
}

void BattleChestCtl::setFadeIn() {
    using namespace engine;
    const auto swell = [](float scale) { return Ease::backInOut(ScaleTo::create(0.3f, scale)); };
    if (auto* chest = find(kClosedTag))
        chest->runAction(Sequence::create(swell(1.2f), swell(1), FadeIn::create(0.3f)));
}

void BattleChestCtl::asynchUpdateIconShow(engine::Texture* texture) {
    auto* chest = find<engine::Sprite>(kClosedTag);
    if (!texture || !chest) return;
    chest->setTexture(texture);
    chest->setVisible(true);
}

}  // namespace Tarnhold
