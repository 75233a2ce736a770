// The hero, the residents and the other players come onto the town's map.
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_playerunit.h"
#include "Classes/unit/vip_ring.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr unsigned kHeroNameColour = 0xFF00FF00, kPlayerNameColour = 0xFFFFFFFF;
constexpr unsigned kEminentVipLevel = 7;
constexpr int kShownBeforeNewcomers = 20;  // from then on they come hidden, unless all are to be shown

ActionShape& putOnMap(SceneWithRole& map, const stl::shared_ptr<QXUnit>& unit, unsigned fashion, int x, int y,
                      unsigned nameColour) {
    const auto* outfit = FashionAttribute::findOrFirst(unit->role->profession, int(fashion));
    ActionShape& figure =
        *map.PlaceUnit(unit, outfit ? outfit->actFile : unit->role->action, {float(x), float(y)});
    figure.PrepareFile(ActionShape::kPrepareTown);
    unit->SetNameColor(nameColour);
    unit->ShowNameLabel();
    return figure;
}

// A server that notices late that his former link has ended takes him for one who has left, or for a
// stranger.
bool isHero(const SceneWithRole& map, unsigned unitId) {
    const auto unit = map.FindUnit(unitId);
    return unit && unit->unitType == UnitType::Hero;
}

bool isEminent(const NetPacket_LoadPlayer& player) {
    const XString& name = player.showName.IsEmpty() ? player.name : player.showName;
    return player.vipLevel >= kEminentVipLevel || gameApp().GetToplistIndexByName(name) != 0 ||
           gameApp().GetSortTitleNameIndex(name) != -1;
}

}  // namespace

// ---- the hero

void MainGameScene::InitHero(const NetPacket_EnterScene& message) {
    selectionChanged_ = mapScene->selectionEvent.subscribe([this](auto unit) { onTargetUnitChanged(unit); });
    const auto hero = leadUnit();
    if (!hero || !hero->role) return;

    hero->unitId = message.heroUnit;
    ActionShape& figure =
        putOnMap(*mapScene, hero, hero->fashionClassify, message.x, message.y, kHeroNameColour);
    figure.Flags |= Shape::kNoHitTest;
    figure.SetHalo("fx/ui/role_halo.tpxml");
    showVipRing(*hero, unsigned(hero->get_VipLevel()));
    if (hero->heroStateSubject) hero->heroStateSubject->ShowEffects();
    hero->SetPetActionShape(hero->pets->carriedPet.lock());
    subscribeToHero(*hero);
}

void MainGameScene::subscribeToHero(HeroParts& hero) {
    heroSubscriptions_.clear();
    auto flush = [this](auto...) { FlushBattleVisible(); };
    heroSubscriptions_.listen(hero.singleValueEvent,
                              [this](SingleValueClassify kind, int, int) { onSingleValueChanged(kind); });
    if (hero.missionSubject) heroSubscriptions_.listen(hero.missionSubject->event, flush);
    if (hero.battleSchedule) heroSubscriptions_.listen(hero.battleSchedule->event, flush);
    // The resident is forgotten too, so that the talk button comes back if he stops beside the same one.
    heroSubscriptions_.listen(screens<HeroScreens>().setsOut, [this] { setNearbyNpc({}); });
}

void MainGameScene::onSingleValueChanged(SingleValueClassify kind) {
    constexpr int kOnThePlate[] = {Money_Copper,        Money_Gold,           SingleValue_Level,
                                   SingleValue_Stamina, SingleValue_VipLevel, SingleValue_Exp,
                                   SingleValue_Combat};
    if (std::ranges::count(kOnThePlate, int(kind))) updateRoleAttribute();
    if (const auto hero = leadUnit(); hero && kind == SingleValue_VipLevel) {
        showVipRing(*hero, unsigned(hero->get_VipLevel()));
        hero->ShowNameLabel();
    }
}

void MainGameScene::FlushBattleVisible() {
    const auto hero = leadUnit();
    if (!hero || !mapScene) return;
    hero->SetNameColor(kHeroNameColour);
    hero->ShowNameLabel();
    mapScene->FlushBattleVisible(hero->missionSubject, hero->battleSchedule);
}

// ---- residents

bool MainGameScene::CreatePopulace(const NetPacket_LoadPopulace& message) {
    if (!mapScene || isHero(*mapScene, message.unit)) return false;
    const auto npc = mapScene->CreatePopulace(message);
    if (npc) mapScene->AddIndicator(*npc, false, leadSubject(&HeroParts::missionSubject));
    return bool(npc);
}

stl::shared_ptr<QXPopulaceUnit> MainGameScene::FindPopulaceUnit(const _GUID& guid, float x, float y) const {
    return mapScene ? mapScene->FindPopulaceUnit(guid, x, y) : nullptr;
}

// ---- other players

bool MainGameScene::CreatePlayer(const NetPacket_LoadPlayer& message) {
    if (!mapScene || isHero(*mapScene, message.unit)) return false;
    const bool isKnown = mapScene->FindUnit(message.unit) != nullptr;
    if (!isKnown && !isEminent(message) && !mapScene->HasRoomForPlayer()) return false;
    const auto player = QXPlayerUnit::make();
    if (!player->Initialize(message.unit, HeroParts::FindProfession(message.profession))) {
        logLine("%s",
                translateFormat("load player err 职业不对 profession %d", int(message.profession)).c_str());
        return false;
    }
    player->set_Name(message.name);
    player->set_ShowName(message.showName);
    player->role->level = int(message.level);
    player->role->vipLevel = int(message.vipLevel);
    player->guildName = message.guild;
    ActionShape& figure =
        putOnMap(*mapScene, player, message.fashion, message.x, message.y, kPlayerNameColour);
    showVipRing(*player, message.vipLevel);
    player->SetPetActionShape(message.petId, message.petStars, mapScene.get());

    // He takes a free place, not that of one who is seen. The number 0 takes none.
    figure.set_Visible(message.unit == 0 && m_nHideOrShowOtherPlayers != 0);
    mapScene->set_HideOrShowOtherPlayers(m_nHideOrShowOtherPlayers);
    if (m_nHideOrShowOtherPlayers != -1 && mapScene->get_ShownPlayers() >= kShownBeforeNewcomers)
        figure.set_Visible(false);
    return true;
}

void MainGameScene::DeletePlayer(unsigned unitId) {
    if (!mapScene || isHero(*mapScene, unitId) || !mapScene->DeleteUnit(unitId)) return;
    mapScene->set_HideOrShowOtherPlayers(m_nHideOrShowOtherPlayers);  // somebody may take his place
}

void MainGameScene::setHideOrShowOtherPlayers(int most) {
    if (std::exchange(m_nHideOrShowOtherPlayers, most) == most) return;
    if (mapScene) mapScene->set_HideOrShowOtherPlayers(most);
    gameApp().profileDoc.AddAttribEx("set_up/hide_players") = std::to_string(most).c_str();
}

}  // namespace Tarnhold
