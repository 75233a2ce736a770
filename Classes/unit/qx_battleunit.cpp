// A fighter's life, mana and figures, and its place on the battlefield.
#include "Classes/unit/qx_battleunit.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "Classes/att/role_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/preload.h"
#include "Classes/map/shape_function.h"
#include "Classes/rules/figure_flight.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

constexpr int kFirstGroupStat = 50;  // these stand for several plain stats and have no figure of their own
constexpr float kGridSpeed = 900, kDashSeconds = 0.1f;

// A gain ends at the most that there can be, a loss at 0.
int changed(int value, long long change, int most) {
    const long long sum = value + std::clamp<long long>(change, INT_MIN, INT_MAX);
    return int(change > 0 ? std::max<long long>(std::min<long long>(sum, most), value) : std::max(sum, 0LL));
}

float scaleOfRow(int gridY) {
    return std::pow(QXBattleUnit::s_fScale, float(gridY) / QXBattleUnit::s_fServerGrid);
}

engine::Point pointOfCell(int gridX, int gridY) {
    using Unit = QXBattleUnit;
    const float scale = scaleOfRow(gridY);
    return {Unit::s_nBaseX + Unit::s_nGridWidth * (float(gridX) / Unit::s_fServerGrid - 4) * scale,
            Unit::s_nBaseY + Unit::s_nGridHeight * (1 - scale) / (1 - Unit::s_fScale)};
}

}  // namespace

QXBattleUnit::QXBattleUnit() {
    unitType = UnitType::Battle;
}

QXBattleUnit::~QXBattleUnit() = default;

void QXBattleUnit::OnFinalDestroy() {
    QXUnit::OnFinalDestroy();
    battleData = nullptr;
    battleManager = nullptr;
}

void QXBattleUnit::update(float dt) {
    QXUnit::update(dt);
    if (get_LifeState() != LifeState::dead) battleMove.update(dt);
}

bool QXBattleUnit::updateBattle(float dt) {
    const auto controller = battleManager;  // its update may end the unit, which then lets go of it
    if (!controller || controller->finished) return false;
    controller->update_Client(dt);
    controller->update_Sprite(dt);
    return true;
}

// ---- life and mana

void QXBattleUnit::resetAtt() {
    life = mana = regainCount = 0;
    superArmour = cannotAct = hitStunned = moving = false;
    canMove = true;
}

void QXBattleUnit::SetLife(unsigned value) {
    const long long old = std::exchange(life, int(value));
    event(this, BattleUnitEvent::Life, life - old);
}

void QXBattleUnit::SetMana(unsigned value) {
    const long long old = std::exchange(mana, int(value));
    event(this, BattleUnitEvent::Mana, mana - old);
}

bool QXBattleUnit::AddLife(long long change) {
    if (IsDead()) return false;
    life = changed(life, change, GetBattleDataWithBuff(BattleDataExClassify::MaxLife));
    if (change < 0 && role && !role->hitSound.IsEmpty()) game().PlaySound(role->hitSound, false);
    event(this, BattleUnitEvent::Life, change);
    return true;
}

bool QXBattleUnit::AddMana(int change) {
    if (IsDead()) return false;
    SetMana(unsigned(changed(mana, change, GetBattleDataWithBuff(BattleDataExClassify::MaxMana))));
    return true;
}

// The numbers of the blows that killed it are still shown.
void QXBattleUnit::SetDead() {
    SetLife(0);
    DropActionShow();
    entranceSteps_.clear();
    showTime_ = -1;
}

// ---- figures

int QXBattleUnit::GetBattleDataWithBuff(BattleDataExClassify stat) const {
    if (!battleData) return 0;
    const int64_t bonus = battleManager ? battleManager->buffData.stats.getValueByIndex(unsigned(stat)).x : 0;
    return int(battleData->getValueByIndex(unsigned(stat)).x + bonus);
}

int QXBattleUnit::GetSecialBattleDataWithBuff(BattleDataExClassify stat, int base) const {
    const int number = int(stat);
    if (number < kFirstGroupStat || number > BattleData_Buff::kLastSpecial) return 0;
    if (!battleManager || number < BattleData_Buff::kFirstSpecial) return base;
    const BattleData::Stat bonus = battleManager->buffData.special[number - BattleData_Buff::kFirstSpecial];
    return int((int64_t(base) + bonus.x) * (1000 + int64_t(bonus.y)) / 1000);
}

// ---- skills

void QXBattleUnit::GetSkillHitPos(const SkillSegmentAttribute* segment, engine::Point& point) const {
    if (!segment) return;
    float reach = float(segment->origin) * kCellSize;
    if (segment->trail == SkillTrail_Line) reach += float(segment->spriteDistance / 2);
    point.x += IsFaceLeft() ? -reach : reach;
    point.y += float(segment->originHeight) * kCellSize;
}

void QXBattleUnit::PreloadAllBattleSource() {
    if (ActionShape* figure = GetActionShape()) {
        figure->PrepareFile(ActionShape::kPrepareBattle);
        for (const char* act : {Act::BattleIdle, Act::Die})  // who is flung shows the latter, too
            figure->PrepareFileByActName(act);
    }
    PreloadSkillEffect();
}

void QXBattleUnit::PreloadSkillEffect(const SkillAttribute* skill) {
    if (!skill) return;
    for (const XString& file : skill->refs)
        preloadFile(file);
    if (!GetActionShape()) return;
    for (const XString& act : skill->acts) {
        GetActionShape()->PrepareFileByActName(act);
    }
}

// ---- its place

void QXBattleUnit::set_Location(engine::Point point, bool moveFigure, bool moveCamera) {
    location_ = point = ShapeFunction::onAnyMap(point);
    if (moveFigure && GetActionShape()) {
        const FigureFlight ended(this);  // which would have the figure back in the next frame
        GetActionShape()->set_Location(point);
    }
    battleMove.UpdateCellPos(point);
    if (moveCamera) battleMove.UpdateCameraPos();
}

void QXBattleUnit::SetPosAndScale_Fight(int gridX, int gridY) {
    ActionShape* figure = GetActionShape();
    if (!figure) return;
    grid_ = {gridX, gridY};
    figure->set_Scale(scaleOfRow(gridY) * s_fBaseRoleScale);
    figure->set_Location(pointOfCell(gridX, gridY));
}

float QXBattleUnit::MoveTo_Fight(int gridX, int gridY, bool walk) {
    const float distance = std::hypot(float(gridX) - float(grid_.x), float(gridY) - float(grid_.y));
    const float seconds = walk ? distance / kGridSpeed : kDashSeconds;
    const engine::Point target = pointOfCell(gridX, gridY);
    unitMove.Init(target.x, target.y, seconds, this, walk);
    grid_ = {gridX, gridY};
    return seconds;
}

bool QXBattleUnit::IsFaceLeft() const {
    return GetActionShape() && GetActionShape()->IsFaceLeft();
}

void QXBattleUnit::setVisible(bool visible) {
    visible_ = visible;
    if (GetActionShape()) GetActionShape()->set_Visible(visible);
    event(this, BattleUnitEvent::Visible, visible);
}

}  // namespace Tarnhold
