// The world map.
#include "Classes/UI/Dialog/town/global_map_layer.h"

#include "Classes/UI/Controller/game/rows/GlobalMapUnitCtl.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/world_attribute.h"
#include "Classes/common/sounds.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

constexpr int kFirstPlaceTag = 1001, kPlaces = 8;
constexpr float kSecondsToLook = 1;  // before it picks a place by itself

bool isOpenTo(const HeroParts& hero, const GlobalMapAttribute& place) {
    if (hero.get_Level() < place.minLevel) return false;
    return !place.mission || (hero.missionSubject && hero.missionSubject->IsCompleted(place.mission));
}

}  // namespace

bool GlobalMapLayer::initAfterCreate() {
    for (int tag = kFirstPlaceTag; tag < kFirstPlaceTag + kPlaces; ++tag) {
        auto* unit = find<GlobalMapUnitCtl>(tag);
        if (!unit) {
            logLine("GlobalMapLayer::initAfterCreate faild : cannot find node by tag[%d]", tag);
            break;
        }
        unit->setListener(this, &GlobalMapLayer::btnUnitCtlCallBack);
        m_vecUnitCtls.push_back(unit);
    }
    return true;
}

void GlobalMapLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    m_strCarryCommand.Empty();
    if (!m_strTargetScene.IsEmpty() && !startChoosing()) m_strTargetScene.Empty();
}

void GlobalMapLayer::renew() {
    const auto hero = leadHero();
    for (unsigned id = 1; hero && id <= m_vecUnitCtls.size(); ++id) {
        const GlobalMapAttribute* place = theAtt.table<GlobalMapAttribute>().find(id);
        if (!place) continue;
        m_vecUnitCtls[id - 1]->SetUnit(place);
        m_vecUnitCtls[id - 1]->SetLocked(!isOpenTo(*hero, *place));
    }
}

// The command is taken over even if no place is that map: it then goes with the one that the player picks.
bool GlobalMapLayer::startChoosing() {
    MainGameScene* town = gameApp().mainScene.get();
    if (!town || town->m_strPendingCommand.IsEmpty()) return false;
    m_strCarryCommand = std::exchange(town->m_strPendingCommand, {});
    for (const GlobalMapAttribute& place : theAtt.table<GlobalMapAttribute>()) {
        if (_tovicFileGetRelativePathA("scene/", place.scene) != m_strTargetScene) continue;
        runAction(callAfter(kSecondsToLook, [this, &place] { callbackChoose(&place); }));
        return true;
    }
    return false;
}

void GlobalMapLayer::callbackChoose(const GlobalMapAttribute* place) {
    using namespace engine;
    const auto unit = std::ranges::find(m_vecUnitCtls, place, &GlobalMapUnitCtl::getPlace);
    if (unit == m_vecUnitCtls.end()) return;
    (*unit)->runAction(Sequence::create(ScaleTo::create(0.2f, 1.2f), ScaleTo::create(0, 1),
                                        callAfter(0, [this, place] { TransToScene(place); })));
}

void GlobalMapLayer::btnUnitCtlCallBack(GlobalMapUnitCtl* unit) {
    TransToScene(unit->getPlace());
}

void GlobalMapLayer::TransToScene(const GlobalMapAttribute* place) {
    if (!place || !sendRequest(kTravel(int32_t(place->ID), m_strCarryCommand))) return;
    // The end of this dialog, and of the ferryman's talk below it: it would turn in just as he leaves.
    closeAllUI();
    playConfiguredSound("Sound/ChuanSong");
}

}  // namespace Tarnhold
