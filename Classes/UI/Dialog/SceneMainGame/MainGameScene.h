// The town: a map with the hero, residents and other players, under the HUD. It is made once after a login
// and changes its map; a battle is pushed over it.
#pragma once

#include "Classes/UI/Controller/CommonScene.h"
#include "foundation/delegate.h"
#include "foundation/path.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CMainGameFuncLayer;
class CMainGameLayer;
class QXUnit;
struct NavigateRefPopulace;
struct NetPacket_EnterScene;
struct NetPacket_LoadPlayer;
struct NetPacket_LoadPopulace;

class MainGameScene : public CommonScene {
public:
    // Null when the map cannot be loaded.
    static MainGameScene* create(const NetPacket_EnterScene& message);
    using CommonScene::init;
    bool init(const NetPacket_EnterScene& message);

    bool SwithScene(const NetPacket_EnterScene& message);
    void ClearScene();  // takes the map off the screen before a battle
    void PlayMusic();
    XString getMapName() const { return _tovicFileGetRelativePathA("scene/", m_strScenePath); }
    bool CreatePopulace(const NetPacket_LoadPopulace& message);
    bool CreatePlayer(const NetPacket_LoadPlayer& message);
    void DeletePlayer(unsigned unitId);
    void onTargetUnitChanged(const stl::shared_ptr<QXUnit>& unit);
    void TalkToNearbyNpc();
    void setHideOrShowOtherPlayers(int most);

    void onEnter() override;
    void update(float dt) override;
    void onNetEvent(int link, int event) override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    // Leads the hero to the NPC, through gates and the world map if need be. False comes with a toast.
    bool NavigateToNpc(NavigateRefPopulace& reference);
    void ExecuteCommand(const XString& command);

    CMainGameLayer* m_pMainGameLayer = nullptr;
    CMainGameFuncLayer* m_pMainFuncLayer = nullptr;
    XString m_strScenePath;              // "scene/" and the map's name
    XString m_strPendingUICommand;       // names a dialog to open again after the next battle
    XString m_strPendingCommand;         // goes through a gate with the hero, and is run in the next town
    unsigned m_nPendingActivityId = 0;   // the tomb to which the hero is on his way
    bool m_bPurgeOnEnter = false;        // back from a battle: its pictures are no longer needed
    int m_nHideOrShowOtherPlayers = 20;  // so many of them are shown at most; -1: all
    static inline bool bshow = false;    // the seven-day gift has been offered in this run

private:
    void InitHero(const NetPacket_EnterScene& message);
    void FlushBattleVisible();  // which residents are seen, and the marks above them

    Tovic::Subscription missionsChanged_, valuesChanged_;
};

}  // namespace Tarnhold
