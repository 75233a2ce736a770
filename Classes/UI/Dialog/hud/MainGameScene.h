// The town: a map with the hero, residents and other players, under the HUD. It is made once after a login
// and changes its map; a battle is pushed over it. Each section has a source file.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/map/town_errand.h"
#include "foundation/delegate.h"
#include "foundation/path.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CMainGameFuncLayer;
class CMainGameLayer;
class HeroParts;
enum SingleValueClassify : int;
struct NavigateRefPopulace;
struct NetPacket_EnterScene;
struct NetPacket_LoadPlayer;

class MainGameScene : public CommonScene, public TownErrand {
    // ---- the screen, its maps and the connection: MainGameScene.cpp
public:
    // Null when a layout or the map cannot be loaded.
    static MainGameScene* create(const NetPacket_EnterScene& message);
    using CommonScene::init;
    bool init(const NetPacket_EnterScene& message) { return initWithPkt(message); }

    bool SwithScene(const NetPacket_EnterScene& message);  // a failure leaves an empty map
    void ClearScene();                                     // takes the map off the screen before a battle
    void PlayMusic();
    XString getMapName() const { return _tovicFileGetRelativePathA("scene/", m_strScenePath); }
    bool updateRoleAttribute();  // the hero's figures go to the HUD; false without him

    void onEnter() override;
    void update(float dt) override;
    void onNetEvent(int link, int event) override;
    NewsPlace newsPlace() const override;

    CMainGameLayer* m_pMainGameLayer = nullptr;
    CMainGameFuncLayer* m_pMainFuncLayer = nullptr;
    XString m_strScenePath;            // "scene/" and the map's name
    engine::Point m_heroPlace;         // where he stood when he left for a battle
    bool m_bPurgeOnEnter = false;      // back from a battle: its pictures are no longer needed
    bool isOfFormerHero = false;       // another login has come while it was shown
    static inline bool bshow = false;  // the seven-day gift has been offered in this run

private:
    bool initWithPkt(const NetPacket_EnterScene& message);
    bool buildLayers();
    bool InitSceneWithRole(const XString& path);
    void announceAchievement();

    float m_fNpcCheckTime = 0;

    // ---- the page that hides the town until it is complete: MainGameScene_arrival.cpp
public:
    void CoverUntilComplete();
    void OnAllUnitsAnnounced();  // the server has named everybody who stands on the map

private:
    bool isCovered() const { return page_ && page_->getParent(); }

    engine::Weak<engine::Node> page_;
    Tovic::Subscription allUnitsAnnounced_;
    bool everybodyIsNamed_ = false;
    float secondsCovered_ = 0;

    // ---- who stands on the map: MainGameScene_units.cpp
public:
    bool CreatePopulace(const NetPacket_LoadPopulace& message);
    bool CreatePlayer(const NetPacket_LoadPlayer& message);
    void DeletePlayer(unsigned unitId);
    stl::shared_ptr<QXPopulaceUnit> FindPopulaceUnit(const _GUID& guid, float x, float y) const;
    void setHideOrShowOtherPlayers(int most);

    int m_nHideOrShowOtherPlayers = 20;  // so many of them are shown at most; -1: all

private:
    void InitHero(const NetPacket_EnterScene& message);
    void subscribeToHero(HeroParts& hero);
    void onSingleValueChanged(SingleValueClassify kind);
    void FlushBattleVisible();  // which residents are seen, and the marks above them

    Tovic::Subscription selectionChanged_;
    Tovic::Subscriptions heroSubscriptions_;

    // ---- what a tap does, and who is near: MainGameScene_touch.cpp
public:
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
    void onTargetUnitChanged(const stl::shared_ptr<QXUnit>& unit);
    void TalkToNearbyNpc();

private:
    void onTap(engine::Point point);
    void lookForNearbyNpc();
    void setNearbyNpc(const stl::shared_ptr<QXPopulaceUnit>& npc);  // the talk button follows it
    static void prepareTalkWith(const QXUnit* unit);

    stl::weak_ptr<QXPopulaceUnit> m_wpNearbyPopulace;

    // ---- the way to an NPC: MainGameScene_navigation.cpp
public:
    // Leads the hero to the NPC, through gates and the world map if need be. False comes with a toast.
    bool NavigateToNpc(NavigateRefPopulace& reference);
    // "talk GUID x,y[,stage,kind]", "world MAP GUID x,y[,stage,kind]" or "goto x,y".
    void ExecuteCommand(const XString& command);

private:
    struct Errand;

    void runTalk(const XString& guid, const XString& numbers);
    void runWorld(const XString& map, const XString& guid, const XString& numbers);
    bool leaveMapFor(const Errand& errand);
    bool walkTo(engine::Point point, engine::Action* then);
    bool approach(const QXPopulaceUnit& npc, engine::Point place, engine::Action* talk);
    bool approachGate(const stl::shared_ptr<QXPopulaceUnit>& gate, const XString& command);

    // ---- the camera's tour of the town: MainGameScene_overlook.cpp
public:
    void SetOverlookScene();

private:
    void UpdateOverlookScene(float);

    std::vector<engine::Point> m_vecOverlookPoints;
    size_t m_nOverlookIndex = 0;
};

}  // namespace Tarnhold
