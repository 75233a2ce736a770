// The lead hero: his coming and going, his settings and his game pad, and those he meets in town.
#include <strings.h>

#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/servers_clock.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/hero/kept_payments.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_populace_unit.h"

namespace Tarnhold {

// ---- Coming and going

bool GameApp::CreateLeadRole(const NetPacket_LoadHero& message) {
    if (leadHero) {  // another login: the town that still loads would have a HUD without his subjects
        LoadingLayer::s_SetLoading(nullptr);
        awaitedTown_ = nullptr;
    }
    heroKeptText = message.keptText;
    heroKeptValue = message.keptValue;
    auto hero = QXHeroUnit::make();
    setLeadHero(hero);
    if (mainScene) mainScene->isOfFormerHero = true;
    if (!hero->PrepareLoad(message.profession())) return false;

    XmlParse profile;
    if (profile.Parse(message.xml, message.xml.GetLength())) hero->SerializeXml(profile, 1, 0);
    hero->moneyEvent += [](MoneyClassify kind, int, int change) {
        auto* touches = QuarrymoorTouchDispatcher::installed();
        if (kind == Money_Gold && change < 0 && touches) touches->notePayment();
    };
    hero->stored(Money_Copper) = message.copper;
    hero->stored(Money_Gold) = message.gold;
    hero->guid = message.guid;
    payer() = _Guid2StringA(message.guid);
    hearOfLogin(hero->lastOnline);
    hero->knownDay = serverDay(serversTime());  // midnight may come before the last of his subjects
    hero->role->Name = message.name;
    hero->role->level = message.level;
    hero->role->showName = message.showName;
    return true;
}

// A unit ends with the update after its Destroy(), and nobody would update one that has been dropped.
void GameApp::setLeadHero(const stl::shared_ptr<QXHeroUnit>& hero) {
    stl::shared_ptr<QXHeroUnit> old = leadHero;  // and so dies outside the lock
    if (old) {
        old->Destroy();
        old->update(0);
    }
    heroConfigNode = nullptr;  // the next one has settings of his own
    unansweredRequests().forget();
    std::lock_guard lock(leadHeroMutex);
    leadHero = hero;
}

// Under the lock and without a reference of its own: the last one must not go on the input thread.
void GameApp::OnStickKeyChange(int state, int keyCode) {
    std::lock_guard lock(leadHeroMutex);
    if (leadHero) leadHero->OnStickKeyChange(state, keyCode);
}

// ---- Settings that last as long as the process: they stand in the configuration, which is never saved

namespace {

REF<XmlNode> findHeroConfig(const XmlNode& config, const XString& heroName) {
    int position = 0;
    while (XmlNode* element = config.FindNextNode(position, "Hero")) {
        if (strcasecmp(element->FindAttribValue("N"), heroName) == 0) return REF<XmlNode>::share(element);
    }
    return REF<XmlNode>::share(config.FindFirstNodeEx("Hero/" + heroName));  // his first write has made it
}

}  // namespace

void GameApp::setDataToHeroConfig(const XString& key, const XString& value) {
    if (!leadHero) return;
    if (!heroConfigNode) heroConfigNode = findHeroConfig(configDoc, leadHero->get_Name());
    if (!heroConfigNode)
        heroConfigNode = REF<XmlNode>::share(configDoc.AddNodeEx("Hero/" + leadHero->get_Name()));
    if (heroConfigNode) heroConfigNode->AddAttribEx(key) = value;
}

XString GameApp::getDataFromHeroConfig(const XString& key) {
    if (!leadHero) return {};
    if (!heroConfigNode) heroConfigNode = findHeroConfig(configDoc, leadHero->get_Name());
    return heroConfigNode ? heroConfigNode->FindAttribValueEx(key) : XString();
}

// ---- In town

void GameApp::CreatePopulace(const NetPacket_LoadPopulace& message) {
    if (mainScene) mainScene->CreatePopulace(message);
}

void GameApp::CreatePlayer(const NetPacket_LoadPlayer& message) {
    if (mainScene) mainScene->CreatePlayer(message);
}

void GameApp::DeletePlayer(unsigned unitId) {
    if (mainScene) mainScene->DeletePlayer(unitId);
}

SceneWithRole* GameApp::getTownMap() const {
    return mainScene ? mainScene->mapScene.get() : nullptr;
}

TownErrand* GameApp::getErrand() const {
    return mainScene.get();
}

bool GameApp::NavigateToNpc(NavigateRefPopulace& reference) {
    return mainScene && mainScene->NavigateToNpc(reference);
}

void GameApp::showNpcInteraction(stl::shared_ptr<QXPopulaceUnit> npc, bool missionsOnly, bool evenHidden) {
    InteractiveLayer* dialog = mainLayer ? mainLayer->getInteractiveLayer() : nullptr;
    if (!dialog) return;
    if (!npc) return popTopmostUI(dialog);

    InteractiveLayer::Functions missions;
    if (!missionsOnly || dialog->getMissionEffector(npc, missions) > 0) {
        dialog->setNpcUnit(npc);
        if (!missionsOnly || dialog->isVisible()) replaceCenterUI(dialog);
    } else if (dialog->isVisible() || evenHidden) {
        // His last mission is done: the guide points to the next one.
        popTopmostUI(dialog);
        CLeadInfoLayer::Close(nullptr);
        openLeadLayerForMainMissionTrack(0);
    }
}

void GameApp::showMissionInteraction(stl::shared_ptr<QXPopulaceUnit> npc,
                                     const PopulaceFunction_Mission_Effector* mission) {
    InteractiveLayer* dialog = mainLayer ? mainLayer->getInteractiveLayer() : nullptr;
    if (!dialog) return;
    dialog->setNpcMission(npc, mission);
    replaceCenterUI(dialog);
}

bool GameApp::NavigateTo(const XString& scene, int x, int y, engine::Action* then) {
    if (!mainScene || mainScene->getMapName() != scene) return false;
    if (leadHero) walkUpTo(*leadHero, {float(x), float(y)}, then);
    return true;
}

}  // namespace Tarnhold
