#include "Classes/UI/Dialog/battle/battle_cast.h"

#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/monster_show_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/map/monster_shape.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_battlenpc.h"
#include "Classes/unit/qx_populace_unit.h"
#include "Classes/unit/shells.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr unsigned kGreen = 0xFF00FF00, kRed = 0xFFFF0000, kWhite = 0xFFFFFFFF;
constexpr int kBoss = 11, kPlayer = 13;  // of a monster's record
constexpr int kTransferDoor = 9;         // of a resident's

XString outfitOf(int profession, unsigned fashion) {
    const auto* outfit = FashionAttribute::findOrFirst(profession, int(fashion));
    return outfit ? outfit->actFile : XString();
}

void showName(QXUnit& unit, unsigned colour) {
    unit.SetNameColor(colour);
    unit.ShowNameLabel();
}

}  // namespace

// ---- the hero

void BattleCast::InitHero(unsigned battleId, bool newBattle) {
    const auto hero = leadUnit();
    if (!hero || !scene_.map) return;
    const XString figure = outfitOf(hero->role->profession, hero->fashionClassify);
    scene_.map->PlaceUnit(hero, figure, scene_.unitsManager->get_SceneRecord()->bornLocation)->Flags |=
        Shape::kNoHitTest;
    showName(*hero, kGreen);
    if (scene_.hud && hero->pets->carriedPet.lock() && scene_.unitsManager->kind != BattleKind::worldBoss)
        scene_.hud->buffs->initPetShow();
    if (newBattle) {
        hero->set_BattleID(battleId);
        scene_.unitsManager->AddHero(hero);
        hero->resetAtt();
        if (const auto skills = hero->QuerySubject<QXSkillSubject>()) skills->InitBattleSkillVector();
    }
    hero->set_Location(scene_.unitsManager->get_SceneRecord()->bornLocation, true, false);
    hero->battleManager->Initialize(hero.get(), scene_.unitsManager, scene_.map->get_Layer(Layer_Plants),
                                    newBattle);
    hero->battleMove.UpdateCameraPos();
}

// Only the hero is a unit of the map. The battle holds all others, and updates them.
void BattleCast::join(const stl::shared_ptr<QXBattleUnit>& unit, int side, unsigned battleId,
                      engine::Point place, bool playerControlled) {
    scene_.unitsManager->RemoveBattleRole(battleId, side);  // should the server call a new one by an old name
    unit->set_BattleID(battleId);
    scene_.unitsManager->AddBattleRole(unit, side);
    unit->resetAtt();
    unit->set_Location(place, true, false);
    unit->battleManager->Initialize(unit.get(), scene_.unitsManager, scene_.map->get_Layer(Layer_Plants),
                                    playerControlled);
}

// ---- monsters

bool BattleCast::InitMonsters(const std::vector<MonsterFlash>& monsters) {
    if (!scene_.unitsManager) return false;
    for (const MonsterFlash& flash : monsters) {
        const auto monster = QXBattleNpc::make();
        if (!monster->Initialize(theAtt.table<BattleNpcAttribute>().find(flash.npcId))) return false;
        addMonster(monster, flash);
    }
    return true;
}

void BattleCast::addMonster(const stl::shared_ptr<QXBattleNpc>& monster, const MonsterFlash& flash) {
    const BattleNpcAttribute& record = *monster->get_Attribute();
    const BattleKind kind = scene_.unitsManager->kind;
    const bool isBoss = record.classify == kBoss;
    if (isBoss && isStage(kind)) scene_.warnOfBoss();

    const REF<MonsterShape> figure(new MonsterShape);
    scene_.map->get_Layer(Layer_Roles)->AddShape(figure.get());
    figure->set_idMonster(record.Guid);
    figure->set_Scale(record.scale > 0 ? record.scale : 1);  // else he would fight unseen
    figure->Flags |= Shape::kNoHitTest;
    scene_.map->ShowFighter(monster, *figure);
    join(monster, BattleUnitsManager::kMonsters, flash.unit, {float(flash.x), float(flash.y)}, false);

    isBoss ? followBoss(*monster) : followMonster(*monster);
    logLine("*** flash monster,monster=%s,pos=%d,%d", record.Name.c_str(), flash.x, flash.y);
    // In the tutorial he waits unseen until it is his turn, and then is simply there. Where all are to be
    // beaten, the server may count none of them.
    if (kind == BattleKind::newbie) {
        unitEvents_.listen(monster->event, [this](QXBattleUnit* unit, auto...) {
            if (unit->IsDead() && scene_.hud) scene_.hud->guide->firstHasFallen();
        });
        return monster->setVisible(false);
    }
    if (const auto* show = theAtt.table<MonsterShowAttribute>().find(record.show)) {
        monster->SetLife(0);
        monster->BattleShow_AddUnit(show);
    }
}

void BattleCast::followMonster(QXBattleUnit& monster) {
    monster.ShowBlood();
    unitEvents_.listen(monster.event, [](QXBattleUnit* unit, BattleUnitEvent event, auto) {
        if (event != BattleUnitEvent::Life) return;
        unit->RefreshBlood(unit->life, unit->GetBattleDataWithBuff(BattleDataExClassify::MaxLife));
    });
}

// A rival counts as one, too.
void BattleCast::followBoss(QXBattleUnit& boss) {
    showName(boss, kRed);
    unitEvents_.listen(boss.event, [this](QXBattleUnit* unit, BattleUnitEvent event, auto) {
        if (event == BattleUnitEvent::Life) showBossLife(*unit);
    });
}

void BattleCast::showBossLife(const QXBattleUnit& boss) const {
    constexpr uint32_t kMostBars = 5;
    const auto* record = dynamic_cast<const BattleAttribute*>(boss.role.get());
    const int most = boss.GetBattleDataWithBuff(BattleDataExClassify::MaxLife);
    if (!scene_.hud || !record || most == 0) return;
    const int bars = int(std::clamp(record->lifeBars, 1u, kMostBars));
    scene_.hud->initBossShow(boss.battleId, record->headIcon, boss.life, std::max(most / bars, 1));
    scene_.hud->onHpBarChanged(boss.life);
}

bool BattleCast::FlushNewbieMonster(int step) {
    constexpr int kFirstMonsterStep = 2, kFirstMonster = 1;
    if (!scene_.unitsManager) return false;
    bool any = false;
    for (const auto& unit : scene_.unitsManager->getBattleRoleMap(BattleUnitsManager::kMonsters)) {
        if (unit->IsDead() || (step == kFirstMonsterStep && unit->battleId != kFirstMonster)) continue;
        unit->setVisible(true);
        any = true;
    }
    return any;
}

// ---- rivals

bool BattleCast::addRival(const stl::shared_ptr<QXBattleNpc>& rival, const XString& file, unsigned battleId,
                          engine::Point place, bool playerControlled) {
    const REF<ActionShape> figure(new ActionShape);
    scene_.map->get_Layer(Layer_Roles)->AddShape(figure.get());
    figure->colourShift = ColourShift::of(*rival->role);
    figure->set_SpriteFile(file, true);
    figure->SetFaceLeftOrRight(true);
    figure->Flags |= Shape::kNoHitTest;
    scene_.map->ShowFighter(rival, *figure);
    join(rival, BattleUnitsManager::kMonsters, battleId, place, playerControlled);
    followBoss(*rival);
    return true;
}

bool BattleCast::InitWorldBoss(unsigned npcId, engine::Point place) {
    const auto* record = theAtt.table<BattleNpcAttribute>().find(npcId);
    const auto boss = QXBattleNpc::make();
    if (!boss->Initialize(record)) return false;
    const int battleId = scene_.unitsManager->getNewBattleId(BattleUnitsManager::kMonsters);
    addRival(boss, record->action, unsigned(battleId), place, true);
    boss->setVisible(false);
    return true;
}

bool BattleCast::InitJJCRival(const BattleNpcAttribute* record, const XString& figure, unsigned battleId) {
    const auto rival = QXBattleNpc::make();
    if (scene_.map->ps.empty() || !rival->Initialize(record)) return false;
    if (battleId == kNewBattleId)
        battleId = unsigned(scene_.unitsManager->getNewBattleId(BattleUnitsManager::kMonsters));
    const auto [x, y] = scene_.map->ps.front();
    return addRival(rival, figure, battleId, {float(x), float(y)}, false);
}

// The container gives him all but his name and his looks.
bool BattleCast::InitJJCRival(const XString& name, unsigned profession, unsigned fashion, unsigned battleId) {
    BattleNpcAttribute record;
    record.Name = name;
    return InitJJCRival(&record, outfitOf(int(profession), fashion), battleId);
}

// ---- the door to the next map is a resident

void BattleCast::InitNpcs() {
    for (const auto& [id, npc] : scene_.map->get_Populaces()) {
        if (npc->get_Attribute()->classify != kTransferDoor) continue;
        scene_.unitsManager->set_TransDoor(npc);
        npc->GetActionShape()->set_Visible(false);
        return;
    }
}

// ---- other players

bool BattleCast::CreateOtherPlayer(const NetPacket_LoadBattlePlayer& message) {
    const HeroAttribute* profession = HeroParts::FindProfession(message.profession);
    const auto hero = leadUnit();
    if (!hero || hero->battleId == message.unit) return false;
    if (!profession) {
        const XString line =
            translateFormat("load battle player err 职业不对 profession %d", message.profession);
        logLine("%s", line.c_str());
        return false;
    }
    BattleNpcAttribute record;
    record.Name = message.name;
    record.classify = kPlayer;
    record.ai = profession->ai;
    record.stats[BattleDataExClassify::MoveSpeed] = profession->stats[BattleDataExClassify::MoveSpeed];
    const auto player = QXBattleNpc::make();
    if (!player->Initialize(&record)) return false;
    for (unsigned slot = 0; slot < message.skills.size(); ++slot)
        player->AddSkill(slot, message.skills[slot], 0);

    const REF<ActionShape> figure(new ActionShape);
    scene_.map->get_Layer(Layer_Roles)->AddShape(figure.get());
    figure->set_SpriteFile(outfitOf(message.profession, message.fashion), true);
    figure->PrepareFile(ActionShape::kPrepareBattle);
    scene_.map->ShowFighter(player, *figure);
    showName(*player, kWhite);
    join(player, BattleUnitsManager::kPlayers, message.unit, hero->get_Location(), false);
    player->SetLife(message.flags & NetPacket_LoadBattlePlayer::dead ? 0 : 1);
    figure->SetGray(player->IsDead());
    if (message.flags & NetPacket_LoadBattlePlayer::hasShells) showShells(*player, true);
    return true;
}

void BattleCast::DelPlayer(unsigned battleId) {
    const auto hero = leadUnit();
    if (!hero || hero->battleId != battleId) scene_.unitsManager->RemovePlayer(battleId);
}

}  // namespace Tarnhold
