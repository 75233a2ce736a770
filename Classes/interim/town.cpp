// The town: hero, residents and players stand on the map, and a tap selects a resident or sends the hero
// walking.
#include "Classes/GameApp.h"
#include "Classes/UI/Dialog/Message/MessageLayer.h"
#include "Classes/UI/Dialog/Message/TipInfoLayer.h"
#include "Classes/UI/Dialog/SceneMainGame/MainGameLayer.h"
#include "Classes/UI/Dialog/SceneMainGame/MainGameScene.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/interim/widgets.h"
#include "Classes/map/populace_shape.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/subject/qx_subject_mission.h"
#include "Classes/unit/qx_herounit.h"
#include "Classes/unit/qx_playerunit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

using namespace interim;

namespace {

// Joins the server's messages, the map and the layer with the hero's numbers. init makes that
// layer and its subscriptions, then SwithScene loads the map, reports to the server and puts the
// hero on it. Other players and residents arrive by messages and are turned away while there is no
// map. A tap selects a resident or makes the hero walk, and a lost game link brings up an offer to
// reconnect.
constexpr unsigned kHeroNameColour = 0xFF00FF00, kPlayerNameColour = 0xFFFFFFFF;

// Takes the figure from the fashion's record, or from the role when none is found. The unit must
// already have its role, which is read without a check.
ActionShape* putOnMap(SceneWithRole& map, const stl::shared_ptr<QXUnit>& unit, unsigned fashion, int x, int y,
                      unsigned nameColour) {
    const auto* outfit = FashionAttribute::findOrFirst(unit->role->profession, int(fashion));
    ActionShape* figure =
        map.PlaceUnit(unit, outfit ? outfit->actFile : unit->role->action, {float(x), float(y)});
    unit->SetNameColor(nameColour);
    unit->ShowNameLabel();
    return figure;
}

// Writes all values anew whichever has changed; the head alone needs a role.
void showHero(CMainGameLayer& hud, const QXHeroUnit& hero) {
    if (hero.role) hud.setHead(hero.role->headIcon);
    hud.setLevel(hero.get_Level());
    hud.setVip(hero.get_VipLevel());
    hud.setCombat(hero.GetWarPotential());
    hud.setExp(hero.get_Exp(), unsigned(hero.get_MaxExp()));
    hud.setStamina(hero.GetSingleValue(SingleValue_Stamina), unsigned(hero.get_MaxStamina()));
    hud.setMoney(hero.GetCurrency(Money_Copper));
    hud.setGold(hero.GetCurrency(Money_Gold));
}

void offerToReconnect() {
    MessageLayer* box = MessageLayer::create(
        translate("与游戏服务器的连接已断开\n是否尝试连接服务器，并继续游戏?"), MessageLayer::kBothButtons);
    if (!box) return;
    box->setBtnText(1, translate("重连"))->setBtnText(2, translate("返回登录"));
    box->setMessageCallback([](unsigned answer) {
        // Every answer but the first button leads to the login screen.
        if (answer != MessageLayer::kButton1) return gameApp().SwitchTo_LoginScene(false);
        // With 0 seconds and modal, this toast has no end of its own and holds back touches until
        // something closes it.
        if (gameApp().connectToServer({})) TipInfoLayer::create(translate("正在连接服务器"), 0, true);
    });
}

}  // namespace

MainGameScene* MainGameScene::create(const NetPacket_EnterScene& message) {
    return make<MainGameScene>(message);
}

bool MainGameScene::init(const NetPacket_EnterScene& message) {
    setTouchFlags(touch::kItemWord);
    m_pMainGameLayer = CMainGameLayer::create(this);
    if (!m_pMainGameLayer) return false;
    addRoundButton(m_pMainGameLayer, "sword", {seenArea().width - 54, 240}, translate("出战"),
                   onClick([] { gameApp().netSend(NetPacket_IntInt(260, 11, 1)); }));
    if (auto hero = gameApp().get_LeadPlayer()) {
        // Shown once by hand, because the subscription below reports later changes and not the
        // present values.
        showHero(*m_pMainGameLayer, *hero);
        // Refers to the hero without owning him: a shared pointer kept in his own event would keep
        // him alive. The layer must exist by now, as the callback draws on it.
        valuesChanged_ = hero->singleValueEvent.subscribe(
            [this, &shown = *hero](auto...) { showHero(*m_pMainGameLayer, shown); });
    }
    scheduleUpdate();
    if (auto missions = leadSubject(&QXHeroUnit::missionSubject))
        missionsChanged_ = missions->event.subscribe([this](auto...) { FlushBattleVisible(); });
    // Comes last, because loading needs the layer, and its result decides whether the scene comes
    // up at all.
    return SwithScene(message);
}

bool MainGameScene::SwithScene(const NetPacket_EnterScene& message) {
    const XString path = "scene/" + message.scene;
    // The hero outlives the map, so his old figure is cleared before the next map takes over.
    if (auto hero = gameApp().get_LeadPlayer()) hero->ClearShow();
    // When the map fails to load, the server gets no message and m_strScenePath keeps its former
    // value.
    if (!initBackScene(path, true)) return false;
    m_strScenePath = path;
    gameApp().netSend(NetPacket_String(112, message.scene));
    InitHero(message);
    m_pMainGameLayer->showSceneName(mapScene->SceneName);
    return true;
}

void MainGameScene::InitHero(const NetPacket_EnterScene& message) {
    auto hero = gameApp().get_LeadPlayer();
    if (!hero || !hero->role) return;
    // Set before the hero goes on the map, since units are filed there under this number.
    hero->unitId = message.heroUnit;
    ActionShape* figure =
        putOnMap(*mapScene, hero, hero->fashionClassify, message.x, message.y, kHeroNameColour);
    // A tap on the hero thus reaches what lies behind him, a resident or the ground.
    figure->Flags |= Shape::kNoHitTest;
    figure->SetHalo("fx/ui/role_halo.tpxml");
    // carriedPet is held weakly; lock gives null when there is no pet, or none any more.
    hero->SetPetActionShape(hero->carriedPet.lock());
}

void MainGameScene::ClearScene() {
    if (mapScene) mapScene->DetachScene();
}

void MainGameScene::PlayMusic() {
    if (mapScene) gameApp().PlayMusic(mapScene->Music, true);
}

bool MainGameScene::CreatePopulace(const NetPacket_LoadPopulace& message) {
    if (!mapScene || !mapScene->CreatePopulace(message)) return false;
    // The new residents have to be matched with the hero's missions and battles too.
    FlushBattleVisible();
    return true;
}

// Called after residents load and whenever the missions change. Without a hero or a map there is
// nothing to match.
void MainGameScene::FlushBattleVisible() {
    if (auto hero = gameApp().get_LeadPlayer(); hero && mapScene)
        mapScene->FlushBattleVisible(hero->missionSubject.get(), hero->battleSchedule.get());
}

bool MainGameScene::CreatePlayer(const NetPacket_LoadPlayer& message) {
    auto player = QXPlayerUnit::make();
    // Initialize has to succeed first, as the lines below write into player->role.
    if (!mapScene || !player->Initialize(message.unit, QXHeroUnit::FindProfession(message.profession)))
        return false;
    player->set_Name(message.name);
    player->set_ShowName(message.showName);
    player->role->level = int(message.level);
    player->role->vipLevel = int(message.vipLevel);
    player->guildName = message.guild;
    putOnMap(*mapScene, player, message.fashion, message.x, message.y, kPlayerNameColour);
    // Follows putOnMap, so the player's own figure is there before the pet's.
    player->SetPetActionShape(message.petId, message.petStars, mapScene.get());
    return true;
}

void MainGameScene::DeletePlayer(unsigned unitId) {
    if (mapScene) mapScene->DeleteUnit(unitId);
}

void MainGameScene::onTargetUnitChanged(const stl::shared_ptr<QXUnit>& unit) {
    m_pMainGameLayer->setTargetUnit(unit);
}

void MainGameScene::TalkToNearbyNpc() {}

void MainGameScene::setHideOrShowOtherPlayers(int most) {
    // The exchange stores the new number and gives back the old one; an unchanged number ends
    // here, without touching the map or the profile.
    if (std::exchange(m_nHideOrShowOtherPlayers, most) == most) return;
    if (mapScene) mapScene->set_HideOrShowOtherPlayers(most);
    gameApp().profileDoc.AddAttribEx("set_up/hide_players") = std::to_string(most).c_str();
}

void MainGameScene::onEnter() {
    CommonScene::onEnter();
    // The exchange clears the flag, so one request purges once and not at each later entry.
    if (std::exchange(m_bPurgeOnEnter, false)) gameApp().PurgeCachedData();
    // A connection that was lost while the town loaded has told only the scene before it.
    if (gameApp().gameClient.state() == TcpClient::State::closed) offerToReconnect();
}

void MainGameScene::update(float dt) {
    if (mapScene) mapScene->update(dt);
}

uint32_t MainGameScene::qmOnNativeTouchEvent(Point point, uint32_t event, Touch*) {
    auto hero = gameApp().get_LeadPlayer();
    if (event == touch::kClick && hero && mapScene) {
        m_strPendingUICommand = "";
        m_pMainGameLayer->showStaminaTips(false);
        int index = 0;
        const REF<Shape> tapped = mapScene->HitTestRoleLayer(point, index).shape;
        // The cast gives null for the ground and for shapes that are not residents. When nothing
        // gets selected, the hero walks to the tapped point, converted to the roles layer because
        // that layer shifts with the camera.
        if (!mapScene->set_SelectedUnit(dynamic_cast<PopulaceShape*>(tapped.get())))
            hero->MoveAndSend(mapScene->get_Layer(Layer_Roles)->WorldToLayer(point), nullptr);
    }
    // Answers with the event bits that the scene's own flags contain, whether or not the tap did
    // anything.
    return event & getTouchFlags();
}

void MainGameScene::onNetEvent(int link, int event) {
    if (link != kGameLink) return;
    auto hero = gameApp().get_LeadPlayer();
    // Without a hero there is nobody to reconnect for, so even a successful connection leads to
    // the login screen.
    if (!hero) return gameApp().SwitchTo_LoginScene(false);
    if (event != kConnected) return offerToReconnect();
    // On a new connection the server is sent the hero's name and guid.
    gameApp().netSend(NetPacket_StringString(156, hero->get_Name(), _Guid2StringA(hero->guid)));
}

}  // namespace Tarnhold
