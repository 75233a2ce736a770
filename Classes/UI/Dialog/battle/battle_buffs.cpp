#include "Classes/UI/Dialog/battle/battle_buffs.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/game/icons/BuffUnitCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/battle/touch_order.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/map/shape_function.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kPetLeavesPicture = 26, kFriendsHelp = 2;

const CBattleScene* readyBattle() {
    const CBattleScene* battle = gameApp().battleScene.get();
    return battle && battle->isReady() ? battle : nullptr;
}

// Null when it cannot be built.
template <class Unit>
Unit* addHidden(CommonGrid& grid, const char* control, int place) {
    auto* unit = UIXMLMgr::createNodeFromCommonCtlName<Unit>(control);
    if (!unit) return nullptr;
    grid.addUnit(unit, place, kNoTag, false);
    unit->setVisible(false);
    return unit;
}

// A line unfolds, can be read for so long, and folds again.
void unfold(Node& line, int place, float seconds) {
    line.stopAllActions();
    line.setScale(1, 0.3f);
    line.runAction(Sequence::create(Delay::create(0.1f + 0.1f * float(place)), Show::create(),
                                    ScaleTo::create(0.05f, 1), Delay::create(seconds),
                                    ScaleTo::create(0.05f, {1, 0}), Hide::create()));
}

}  // namespace

bool BattleBuffs::init(TouchOrder* touchOrder) {
    touchOrder_ = touchOrder;
    return true;
}

void BattleBuffs::findControls(const CommonLayer& hud) {
    petBuffs_ = hud.find<CommonGrid>(1044);
    heroBuffs_ = hud.find<CommonGrid>(1045);
    buffLines_ = hud.find<CommonGrid>(2001);
}

// The first four. One that the pet has left has its own row; here its place stays as it was.
void BattleBuffs::flushBattleBuffGrid() {
    constexpr int kPlaces = 4;
    const auto controller = heroController();
    if (!controller || !heroBuffs_) return;
    const int count = std::min(int(controller->buffs.size()), kPlaces);
    while (heroBuffs_->getUnitCount() > count)
        heroBuffs_->removeUnit(heroBuffs_->getUnitCount() - 1);
    for (int place = 0; place < count; ++place) {
        auto* cell = dynamic_cast<BuffUnitCtl*>(heroBuffs_->getUnit(place));
        if (!cell) cell = addHidden<BuffUnitCtl>(*heroBuffs_, "common_buff_unit", place);
        const QXBattleBuffUnit& buff = controller->buffs[size_t(place)];
        if (!cell || !buff.record || buff.record->ofPet) continue;
        cell->SetData(buff.record, buff.count, buff.endTime);
        cell->setVisible(true);
    }
    heroBuffs_->placeUnits(false);
}

// ---- The pet stands behind the hero until the fight begins, and leaves him buffs

void BattleBuffs::initPetShow() {
    if (const auto hero = leadUnit()) hero->SetPetActionShape(hero->pets->carriedPet.lock());
}

void BattleBuffs::setPetDisapper() {
    const auto hero = leadUnit();
    if (!hero) return;
    petGone_ = true;
    if (hero->pets->carriedPet.expired() || !readyBattle()) return;
    if (const ActionShape* pet = hero->GetPetActionShape(); pet && pet->get_OwnerNode()) {
        ShapeFunction::AddDelayRemoveShape(pet->get_OwnerNode(), uiXml().ImgPath[kPetLeavesPicture],
                                           pet->get_Location(), 1000, 1, false);
        hero->ClearPetActionShape();
    }
    runAction(callAfter(0.5f, {this, &BattleBuffs::callbackPetDisappeared}));
}

void BattleBuffs::callbackPetDisappeared() {
    const auto controller = heroController();
    if (!petGone_ || !controller || !petBuffs_ || !buffLines_) return;
    petBuffs_->clear();
    buffLines_->clear();
    for (const QXBattleBuffUnit& buff : controller->buffs) {
        if (buff.record && buff.record->ofPet) showPetBuff(buff);
    }
    petBuffs_->placeUnits(false);
    buffLines_->placeUnits(false);
    if (petBuffs_->getUnitCount()) leadUnit()->ShowEffect(kFriendsHelp);
}

void BattleBuffs::showPetBuff(const QXBattleBuffUnit& buff) {
    const int place = petBuffs_->getUnitCount();
    auto* cell = addHidden<BuffUnitCtl>(*petBuffs_, "common_buff_unit", place);
    auto* line = addHidden<BuffInfoUnitCtl>(*buffLines_, "common_buff_info_unit", place);
    if (!cell || !line) return;
    cell->SetData(buff.record, buff.count, buff.endTime);
    cell->runAction(Sequence::create(Delay::create(0.5f), Show::create()));
    touchOrder_->addPriorityControl(cell);
    line->SetData(buff.record);
    unfold(*line, place, 1.5f + 0.05f * float(place));
}

void BattleBuffs::onBuffGridTouched(Node* cell) {
    const auto& cells = petBuffs_->getUnits();
    const auto found = std::ranges::find(cells, cell, &Held<Node>::get);
    if (found == cells.end()) return;
    const int place = int(found - cells.begin());
    if (Node* line = buffLines_->getUnit(place)) unfold(*line, place, 2);
}

void BattleBuffs::showAttachBuffAnime() {
    for (int place = 0; petBuffs_ && place < petBuffs_->getUnitCount(); ++place) {
        auto* cell = dynamic_cast<BuffUnitCtl*>(petBuffs_->getUnit(place));
        if (!cell) continue;
        const float start = 0.5f * float(place);
        cell->setVisible(false);
        cell->runAction(Sequence::create(Delay::create(start), Show::create()));
        if (Node* icon = cell->GetImageNode())
            icon->runAction(
                Sequence::create(Delay::create(start), ScaleTo::create(0.4f, 2), ScaleTo::create(0.1f, 1)));
    }
}

}  // namespace Tarnhold
