// A battle's stage: its scenes, the areas of each, the door between them, and the way out.
#include <algorithm>
#include <set>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/question.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/preload.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_battlenpc.h"
#include "Classes/unit/qx_populace_unit.h"

namespace Tarnhold {

namespace {

constexpr float kAreaInterval = 0.5f;  // s
constexpr float kNearTheDoor = 400;    // points

void preloadMonster(const BattleNpcAttribute& monster) {
    std::vector<XString> files;
    monster.CollectRefFiles(files);
    for (const XString& file : files)
        preloadFile(file, ColourShift::of(monster).treatment());
    QXBattleNpc::PreloadEntrance(monster);
    for (const _GUID& guid : monster.skills) {
        const auto* skill = theAtt.table<SkillAttribute>().find(guid);
        if (!skill) continue;
        for (const XString& file : skill->refs)
            preloadFile(file);
    }
}

}  // namespace

bool BattleUnitsManager::InitBattle(SceneWithBattle* map, const BattleStageDLevelAttribute* level,
                                    const BattleSceneAttribute* scene, unsigned id) {
    Destory();
    instanceId = id;
    map_ = REF<SceneWithBattle>::share(map);
    level_ = level;
    beginScene(scene);
    return true;
}

bool BattleUnitsManager::InitNextScene(SceneWithBattle* map, const BattleSceneAttribute* scene) {
    parties_[kMonsters].clear();
    map_ = REF<SceneWithBattle>::share(map);
    beginScene(scene);
    set_DoorOpenOrClose(false, false);
    return true;
}

void BattleUnitsManager::beginScene(const BattleSceneAttribute* scene) {
    scene_ = scene;
    area_ = askedArea_ = 0;
    awaitArea(scene ? scene->areas[0].get() : nullptr);
}

// ---- its records

unsigned BattleUnitsManager::GetBattleStageDLevelId() const {
    return level_ ? level_->ID : 0;
}

int BattleUnitsManager::GetBattleStageDLevel() const {
    return level_ ? level_->difficulty : 0;
}

unsigned BattleUnitsManager::GetBattleSceneAttId() const {
    return scene_ ? scene_->ID : 0;
}

unsigned BattleUnitsManager::GetNextBattleSceneId() const {
    if (!level_ || !scene_) return 0;
    const auto& all = level_->scenes;
    const auto present = std::ranges::find(all, scene_->ID);
    return present == all.end() || present + 1 == all.end() ? 0 : present[1];
}

XString BattleUnitsManager::GetSceneFileName() const {
    return map_ ? map_->fileName : XString();
}

XString BattleUnitsManager::GetSucDescription(int progress) const {
    return scene_ && scene_->passCondition ? scene_->passCondition->GetDescription(progress) : XString();
}

unsigned BattleUnitsManager::GetTimeCondition() const {
    return scene_ && scene_->passCondition ? scene_->passCondition->GetTimeCondition() : 0;
}

// ---- areas. The hero reaches one, the server sends its monsters, and with them the battle has moved on.

void BattleUnitsManager::awaitArea(const BattleHeroInAreaEffector* area) {
    pendingArea_ = area;
    areaTimer_ = kAreaInterval;
}

void BattleUnitsManager::updateSceneArea() {
    areaTimer_ = kAreaInterval;
    const unsigned next = pendingArea_->area;
    if (area_ >= next) return;
    if (!map_ || next > map_->area.size()) return awaitArea(nullptr);
    const auto hero = get_HeroOwner();
    if (!hero || hero->get_Location().x < float(map_->area[next - 1].first)) return;
    askedArea_ = next;
    pendingArea_->OnTrigger(get_Battle(), next);
}

void BattleUnitsManager::TriggerSceneArea(unsigned area) {
    if (!scene_ || area <= area_) return;
    for (const auto& effector : scene_->areas) {
        if (effector && effector->area == area) effector->OnTrigger(get_Battle(), area);
    }
    area_ = area;
}

bool BattleUnitsManager::MoveToSceneArea(unsigned area) {
    if (area <= area_) return false;
    area_ = area;
    return true;
}

// Two effectors may share an area: then the second one calls the wave that follows at once.
void BattleUnitsManager::DealAfterSynchFlashMonsters() {
    if (!pendingArea_ || !MoveToSceneArea(pendingArea_->area)) return;
    const BattleHeroInAreaEffector* second = scene_->areas[1].get();
    if (pendingArea_ != scene_->areas[0].get()) second = nullptr;
    if (second && second->area == area_) {
        second->OnTrigger(get_Battle(), area_);
        second = nullptr;
    }
    awaitArea(second);
}

// A boss may have called others before the hero asked for an area's monsters. Those are still to come.
void BattleUnitsManager::awaitAreaAgain(unsigned area) {
    const auto stands = [](const auto& unit) { return unit->isEntering() || !unit->IsDead(); };
    if (!scene_ || area > area_ || area <= askedArea_ || std::ranges::any_of(parties_[kMonsters], stands))
        return;
    for (const auto& effector : scene_->areas) {
        if (!effector || effector->area != area) continue;
        area_ = area - 1;
        return awaitArea(effector.get());
    }
}

// ---- the door and the end

void BattleUnitsManager::set_DoorOpenOrClose(bool open, bool over) {
    doorOpen_ = open;
    isOver = over;
    if (!open && !over) return;
    const auto tell = [&](int side, bool complete, bool last) {
        for (const auto& unit : Party(parties_[side])) {
            const auto controller = unit->battleManager;
            if (controller && complete) controller->BattleComplete(last);
            if (controller && over) controller->BattleFailed(true);
        }
    };
    tell(kMonsters, open, over);
    tell(kPlayers, open != over, false);
    if (over) door_.reset();
}

bool BattleUnitsManager::get_DoorOpenOrClose() const {
    return doorOpen_ && !door_.expired();
}

bool BattleUnitsManager::BeCloseToDoor(engine::Point from, engine::Point& doorAt) const {
    const auto door = get_TransDoor();
    if (!door || !door->GetActionShape()) return false;
    doorAt = door->GetActionShape()->get_Location();
    return (doorAt - from).length() <= kNearTheDoor;
}

void BattleUnitsManager::LeaveBattle() {
    isOver ? leave() : ask("战斗尚未结束\n确定要离开吗？", unlessOver(leave));
}

// The fight goes on while he is asked, and may leave him chests.
std::function<void()> BattleUnitsManager::unlessOver(void (*go)()) const {
    return [held = weak_from_this(), go] {
        const auto battle = held.lock();
        if (battle && !battle->isOver) go();
    };
}

// The game may do so by itself, when a panel's time is over: nothing on it could be pressed again.
void BattleUnitsManager::leave() {
    if (!unansweredRequests().awaits(kLeaveBattle.id)) sendUntilAnswered(kLeaveBattle());
}

// ---- files

// The monsters of later waves are not there yet, but their pictures must be.
void BattleUnitsManager::PreloadAllUnitSource() {
    std::set<unsigned> known;
    for (const auto& unit : parties_[kMonsters]) {
        const bool isMonster = dynamic_cast<const QXBattleNpc*>(unit.get()) && unit->role;
        if (!isMonster || known.insert(unit->role->ID).second) unit->PreloadAllBattleSource();
    }
    for (const auto& unit : parties_[kPlayers])
        unit->PreloadAllBattleSource();
    if (!scene_) return;
    for (const _GUID& guid : scene_->extraMonsters) {
        const auto* monster = theAtt.table<BattleNpcAttribute>().find(guid);
        if (monster && known.insert(monster->ID).second) preloadMonster(*monster);
    }
}

}  // namespace Tarnhold
