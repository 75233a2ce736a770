// A battle in which nobody fights: it says so and offers the way back to the town.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/UI/Dialog/town/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_skillspriteunit.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/interim/widgets.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/scene_with_battle.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/unit/qx_battle_units_manager.h"
#include "Classes/unit/qx_battleunit.h"
#include "engine/actions.h"
#include "foundation/translate.h"

namespace Tarnhold {

using namespace interim;

// ---- the scene: one map for all battles, and a likeness of the hero on it

CBattleScene* CBattleScene::create(const NetPacket_EnterBattleScene&) {
    return engine::make<CBattleScene>();
}

CBattleScene* CBattleScene::create(const NetPacket_EnterWroldBoss&) {
    return engine::make<CBattleScene>();
}

CBattleScene* CBattleScene::create(const NetPacket_EnterJJC_NpcRival&) {
    return engine::make<CBattleScene>();
}

CBattleScene* CBattleScene::create(const NetPacket_EnterJJC_HeroRival&) {
    return engine::make<CBattleScene>();
}

CBattleScene* CBattleScene::create(const NetPacket_EnterPK_HeroRival&) {
    return engine::make<CBattleScene>();
}

CBattleScene* CBattleScene::create(const NetPacket_EnterTimePrision&) {
    return engine::make<CBattleScene>();
}

bool CBattleScene::init() {
    if (!gameApp().leadHero) return false;
    unitsManager = stl::shared_ptr<BattleUnitsManager>::make();
    const REF field(new SceneWithBattle);
    field->AttachScene(this);
    if (!field->InitBattle("scene/" + GetSceneFileName())) return false;
    field->CreateHero(*gameApp().leadHero);
    map = mapScene = field;
    hud = CBattleMainLayer::create();
    addChild(hud, kHudZ);
    return true;
}

bool CBattleScene::Init(const NetPacket_EnterNextBattleScene&) {
    return true;
}

void CBattleScene::ReInit() {}
void CBattleScene::PreloadSources() {}
void CBattleScene::PreloadBattleSource() {}
void CBattleScene::PrepareLoadEffect() {}

XString CBattleScene::GetSceneFileName() const {
    return "field.xml";
}

XString CBattleScene::GetSceneXml() const {
    return {};
}

void CBattleScene::onEnter() {
    TipInfoLayer::closeTip();
    CommonScene::onEnter();
    gameApp().battleScene = this;
    gameApp().battleRuns = true;
}

void CBattleScene::onExit() {
    CommonScene::onExit();
    if (gameApp().battleScene.get() == this) gameApp().battleScene = nullptr;
    gameApp().battleRuns = false;
}

// A lost connection is dealt with as in town.
void CBattleScene::onNetEvent(int link, int event) {
    if (gameApp().mainScene) gameApp().mainScene->onNetEvent(link, event);
}

void BattleUnitsManager::LeaveBattle() {
    gameApp().netSend(NetPacket_Null(262));
}

// ---- its units stand still and do nothing

void BattleManager::update_Client(float) {}
void BattleManager::update_Sprite(float) {}
void BattleManager::ReInitAfterOwnerChanged() {}

bool BattleManager::HasBattleState(BattleBuffState) const {
    return false;
}

bool BattleManager::IsCanMove() const {
    return owner_ && owner_->canMove && !owner_->IsDead();
}

bool BattleManager::HeroMove(engine::Point) {
    return false;
}

void BattleManager::EscapeMove() {}
void BattleManager::SetStay(unsigned) {}

bool BattleManager::MoveToSkillRange(const SkillSegmentAttribute*) {
    return true;
}

const SkillAttribute* BattleManager::GetConfigSkill(unsigned key) const {
    const auto skill = owner_ ? owner_->GetConfigSkill(key) : nullptr;
    return skill ? skill->skill : nullptr;
}

int BattleManager::CastSkill(const stl::shared_ptr<QXSkillUnit>&) {
    return Cast_Refused;
}

int BattleManager::CastSkillByConfigIndex(unsigned) {
    return Cast_Refused;
}

int BattleManager::CastSkillByAI(const SkillAttribute*) {
    return Cast_Refused;
}

stl::shared_ptr<QXBattleUnit> BattleManager::FindEnemy(bool) {
    return nullptr;
}

stl::shared_ptr<QXAIAction> BattleManager::AddAIAction(const BattleAIAction*) {
    return nullptr;
}

bool BattleManager::CheckAndRemoveAction() {
    return true;
}

void QXSkillSpriteUnit::SetAttackPhase(float seconds) {
    freezeTimer = seconds;
}

void UnitMoveInBattle::update(float) {}
void UnitMoveInBattle::UpdateCellPos(engine::Point) {}
void UnitMoveInBattle::UpdateCameraPos() {}

void UnitMoveInBattle::Stop() {
    unit_.moving = false;
}

// ---- what the steps of skills and entrances need: the ground, effects, and plain numbers

bool UnitMoveInBattle::FindValidPosInDirection(engine::Point start, int cells, engine::Point& out) const {
    const Tarnhold::Layer* ground = unit_.scene ? unit_.scene->get_Layer(Layer_Ground) : nullptr;
    const NavigateMeth* graph = ground ? ground->get_Navigate() : nullptr;
    if (!graph) return false;
    const auto pick = [&](engine::Point point) {
        QMVector2 tile;
        NavigateMeth::Location location;
        ground->LayerToTile(point, tile.x, tile.y);
        graph->Pick(tile, location);
        return location;
    };
    const NavigateMeth::Location own = pick(unit_.get_Location());
    for (out = start; !graph->TestGroup(own, pick(out)); cells += cells < 0 ? 1 : -1) {
        if (cells == 0) return false;
        out.x += cells < 0 ? QXBattleUnit::kCellSize : -QXBattleUnit::kCellSize;
    }
    return true;
}

void UnitSkillInBattle::ShowEffect(engine::Node* node, bool attached, unsigned ms, int mode) {
    const ActionShape* figure = unit_.GetActionShape();
    if (!node || !figure || !figure->get_OwnerNode()) return;
    node->runAction(
        engine::Sequence::create(engine::Delay::create(float(ms) / 1000), engine::Remove::create()));
    if (attached) return unit_.AddBattleEffect(node, mode == 1);
    const int depth = unit_.GetShapeZOrder();
    figure->get_OwnerNode()->addChild(node, mode == 0   ? depth
                                            : mode == 1 ? depth - 1
                                            : mode == 3 ? 9999999
                                                        : 0);
}

void UnitSkillInBattle::ShowDamages(int value, int criticalBits, unsigned count, unsigned totalMs,
                                    bool toLeft, int effect) {
    for (unsigned i = 0; i < count; ++i) {
        const float gap = totalMs ? float(totalMs) / 1000 / float(count) : 0.1f;
        ShowSingleDamage(-value, criticalBits >> std::min(i, 31u) & 1, float(i) * gap, toLeft, effect);
    }
}

void UnitSkillInBattle::ShowSingleDamage(int value, bool critical, float delay, bool toLeft, int effect) {
    const ActionShape* figure = unit_.GetActionShape();
    if (!figure || !figure->get_OwnerNode()) return;
    const std::string text = std::to_string(value) + (critical ? "!" : "");
    engine::Node* label = addText(figure->get_OwnerNode(), text.c_str(), figure->get_Location());
    label->setTag(effect);
    label->setVisible(false);
    label->runAction(engine::Sequence::create(engine::Delay::create(delay), engine::Show::create(),
                                              engine::MoveBy::create(0.7f, {toLeft ? -80.0f : 80.0f, 160}),
                                              engine::Remove::create()));
}

void UnitSkillInBattle::ShowDead() {}

// ---- its HUD

bool CBattleMainLayer::init() {
    setTouchFlags(kModal);
    engine::Layer* panel = addPanel(this, translate("战 斗"), {560, 210});
    panel->setPosition(panel->getPosition() + engine::Point{0, 210});  // above the heads
    addParagraph(panel, translate("战斗功能尚未完成，敬请期待。"), {280, 130}, 480);
    rivalLabel_ = addText(panel, "", {280, 94});
    addButton(panel, "button_main", {280, 50}, {180, 56}, translate("离 开"),
              onClick([this] { backKeyPressed(); }));
    return true;
}

void CBattleMainLayer::backKeyPressed() {
    if (auto battle = gameApp().get_Battle()) battle->LeaveBattle();
}

engine::Node* CBattleMainLayer::getValidDamageLabel(int) {
    return nullptr;
}

engine::Node* CBattleMainLayer::getValidBeAttackEffect(int) {
    return nullptr;
}

void CBattleMainLayer::setRivalInfo(const NetPacket_EnterJJC_NpcRival& message) {
    if (auto* rival = theAtt.table<BattleNpcAttribute>().find(message.rivalNpcId)) showRival(rival->Name);
}

void CBattleMainLayer::setRivalInfo(const NetPacket_EnterJJC_HeroRival& message) {
    showRival(message.rivalName);
}

void CBattleMainLayer::setRivalInfo(const NetPacket_EnterPK_HeroRival& message) {
    showRival(message.rivalName);
}

void CBattleMainLayer::showRival(const XString& name) {
    rivalLabel_->setString(translateFormat("对手：%s", name.c_str()));
}

}  // namespace Tarnhold
