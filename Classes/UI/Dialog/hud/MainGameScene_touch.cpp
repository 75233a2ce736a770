// A tap on the town's map selects somebody or sends the hero walking; who stands near him can be talked to.
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/figure_actions.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "engine/sprite.h"
#include "engine/view.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr float kSquaredReach = 23000;  // a tap on a player who is farther away is meant for the ground

const ActionShape* heroFigure() {
    const auto hero = leadUnit();
    return hero ? hero->GetActionShape() : nullptr;
}

bool takesTap(const ActionShape& figure) {
    const auto owner = figure.unit.lock();
    if (!owner || owner->unitType == UnitType::Populace) return true;
    if (owner->unitType != UnitType::Player) return false;
    const ActionShape* hero = heroFigure();
    const Point way = hero ? hero->get_Location() - figure.get_Location() : Point{};
    return way.x * way.x + way.y * way.y < kSquaredReach;
}

}  // namespace

// Thumbs rest beside the picture, on the border of a long screen, also while a dialog covers the town. Where
// there is no border, rounding may put the screen's very edge beside it: hence a point more on each side.
uint32_t MainGameScene::qmOnNativeTouchEvent(Point point, uint32_t event, engine::Touch*) {
    const engine::Size size = engine::view().getVisibleSize();
    const engine::Rect picture(engine::view().getVisibleOrigin() - Point{1, 1},
                               {size.width + 2, size.height + 2});
    const bool isTap = event == engine::touch::kClick && picture.contains(point);
    if (isTap && mapScene && m_pMainGameLayer) onTap(point);
    return event & getTouchFlags();
}

void MainGameScene::onTap(Point point) {
    m_pMainGameLayer->status->showStaminaTips(false);
    m_strPendingUICommand.Empty();
    m_nPendingActivityId = 0;

    int index = 0;
    const REF<Shape> figure = mapScene->HitTestRoleLayer(point, index, takesTap).shape;
    const bool selected = mapScene->set_SelectedUnit(figure.get());
    if (const auto hero = leadUnit(); hero && !selected) {
        m_strPendingCommand.Empty();
        hero->MoveAndSend(mapScene->get_Layer(Layer_Roles)->WorldToLayer(point), nullptr);
    }
    m_pMainGameLayer->setFuncBtnOpenOrClose(false);
}

void MainGameScene::onTargetUnitChanged(const stl::shared_ptr<QXUnit>& unit) {
    if (!m_pMainGameLayer) return;
    prepareTalkWith(unit.get());
    m_pMainGameLayer->target->unit = unit;
    m_pMainGameLayer->target->setTargetRoleDataShowOrHide(unit && unit->unitType == UnitType::Player);
}

// While the hero is still on his way.
void MainGameScene::prepareTalkWith(const QXUnit* unit) {
    const auto* npc = dynamic_cast<const QXPopulaceUnit*>(unit);
    if (npc && npc->LookupFirstEffector(typeid(PopulaceFunction_BattleStage_Effector)))
        readDialogAhead("CBattleStageChooseLayer");
}

void MainGameScene::lookForNearbyNpc() {
    const ActionShape* hero = heroFigure();
    if (!hero || !mapScene || hero->get_ActName() != Act::Idle) return;
    const auto npc = mapScene->FindNearbyPopulaceUnit(hero->get_Location());
    if (!npc || npc != m_wpNearbyPopulace.lock()) setNearbyNpc(npc);
}

void MainGameScene::setNearbyNpc(const stl::shared_ptr<QXPopulaceUnit>& npc) {
    m_wpNearbyPopulace = npc;
    prepareTalkWith(npc.get());
    m_pMainGameLayer->ShowTalkToNpcBtn(npc.get());
}

void MainGameScene::TalkToNearbyNpc() {
    const auto npc = m_wpNearbyPopulace.lock();
    const ActionShape* figure = npc ? npc->GetActionShape() : nullptr;
    if (figure && figure->get_Sprite())
        figure->get_Sprite()->runAction(PopulaceInteractionAction::create(npc));
}

}  // namespace Tarnhold
