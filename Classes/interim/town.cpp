// The town: hero, residents and players stand on the map by their names, and a tap sends the hero walking.
#include "Classes/GameApp.h"
#include "Classes/UI/Dialog/Message/MessageLayer.h"
#include "Classes/UI/Dialog/Message/TipInfoLayer.h"
#include "Classes/UI/Dialog/SceneMainGame/MainGameLayer.h"
#include "Classes/UI/Dialog/SceneMainGame/MainGameScene.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/interim/widgets.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/unit/qx_herounit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "foundation/path.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

using namespace interim;

namespace {

void putOnMap(SceneWithRole& map, const stl::shared_ptr<QXUnit>& unit, uint32_t id, int x, int y, Rgb) {
    unit->unitId = id;
    map.PlaceUnit(unit, unit->role->action, {float(x), float(y)});
}

void offerToReconnect() {
    MessageLayer* box = MessageLayer::create(
        translate("与游戏服务器的连接已断开\n是否尝试连接服务器，并继续游戏?"), MessageLayer::kBothButtons);
    if (!box) return;
    box->setBtnText(1, translate("重连"))->setBtnText(2, translate("返回登录"));
    box->setMessageCallback([](unsigned answer) {
        if (answer != MessageLayer::kButton1) return gameApp().SwitchTo_LoginScene(false);
        if (gameApp().connectToServer({})) TipInfoLayer::create(translate("正在连接服务器"), 0, true);
    });
}

}  // namespace

MainGameScene* MainGameScene::create(const NetPacket_EnterScene& message) {
    return make<MainGameScene>(message);
}

bool MainGameScene::init(const NetPacket_EnterScene& message) {
    setTouchFlags(touch::kItemWord);
    m_pMainGameLayer = CMainGameLayer::create();
    addChild(m_pMainGameLayer);
    scheduleUpdate();
    return SwithScene(message);
}

bool MainGameScene::SwithScene(const NetPacket_EnterScene& message) {
    const XString path = "scene/" + message.scene;
    if (auto hero = gameApp().get_LeadPlayer()) hero->ClearShow();
    if (!initBackScene(path)) return false;
    m_strScenePath = path;
    gameApp().netSend(NetPacket_String(112, message.scene));
    InitHero(message);
    m_pMainGameLayer->showSceneName(mapScene->SceneName);
    return true;
}

void MainGameScene::InitHero(const NetPacket_EnterScene& message) {
    auto hero = gameApp().get_LeadPlayer();
    if (hero && hero->role) putOnMap(*mapScene, hero, message.heroUnit, message.x, message.y, colour::jade);
}

void MainGameScene::ClearScene() {
    if (mapScene) mapScene->DetachScene();
}

void MainGameScene::PlayMusic() {
    if (mapScene) gameApp().PlayMusic(mapScene->Music, true);
}

bool MainGameScene::CreatePopulace(const NetPacket_LoadPopulace& message) {
    const PopulaceAttribute* record = theAtt.table<PopulaceAttribute>().find(message.populaceId);
    if (!mapScene || !record) return false;
    auto resident = QXPopulaceUnit::make();
    resident->role = REF(new PopulaceAttribute(*record));
    putOnMap(*mapScene, resident, message.unit, message.x, message.y, colour::gold);
    return true;
}

bool MainGameScene::CreatePlayer(const NetPacket_LoadPlayer& message) {
    const HeroAttribute* record = QXHeroUnit::FindProfession(message.profession);
    if (!mapScene || !record) return false;
    auto player = stl::shared_ptr<QXBattleUnit>::make();
    player->role = REF(new BattleAttribute(*record));
    player->role->Name = message.name;
    player->role->showName = message.showName;
    putOnMap(*mapScene, player, message.unit, message.x, message.y, colour::paper);
    return true;
}

void MainGameScene::DeletePlayer(unsigned unitId) {
    if (mapScene) mapScene->DeleteUnit(unitId);
}

void MainGameScene::onEnter() {
    CommonScene::onEnter();
    if (std::exchange(m_bPurgeOnEnter, false)) gameApp().PurgeCachedData();
    // A connection that was lost while the town loaded has told only the scene before it.
    if (gameApp().gameClient.state() == TcpClient::State::closed) offerToReconnect();
}

// The camera follows the hero.
void MainGameScene::update(float) {
    const auto& hero = gameApp().leadHero;
    const ActionShape* shape = hero ? hero->GetActionShape() : nullptr;
    if (!shape || !mapScene || !mapScene->get_Camera()) return;
    mapScene->get_Camera()->point = shape->get_Location() + Point{0, shape->GetHitY()};
    mapScene->UpdateCamera();
}

uint32_t MainGameScene::qmOnNativeTouchEvent(Point point, uint32_t event, Touch*) {
    auto hero = gameApp().get_LeadPlayer();
    if (event == touch::kClick && hero && mapScene) {
        m_strPendingUICommand = "";
        hero->MoveAndSend(mapScene->get_Layer(Layer_Ground)->WorldToLayer(point), nullptr);
    }
    return event & getTouchFlags();
}

void MainGameScene::onNetEvent(int link, int event) {
    if (link != kGameLink) return;
    auto hero = gameApp().get_LeadPlayer();
    if (!hero) return gameApp().SwitchTo_LoginScene(false);
    if (event != kConnected) return offerToReconnect();
    gameApp().netSend(NetPacket_StringString(156, hero->get_Name(), _Guid2StringA(hero->guid)));
}

}  // namespace Tarnhold
