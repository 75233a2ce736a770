// What the world needs of the application that it lives in: everybody may call game(). The application fills
// it; its own header is for the screens.
#pragma once

#include <atomic>
#include <memory>
#include <vector>

#include "Classes/netpkt/tcp_client.h"
#include "Classes/unit/distinctions.h"
#include "engine/application.h"
#include "engine/node.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"
#include "foundation/xml.h"

namespace Tarnhold {

struct NetPacket;
struct NetPacket_EnterBattleScene;
struct NetPacket_EnterJJC_HeroRival;
struct NetPacket_EnterJJC_NpcRival;
struct NetPacket_EnterNextBattleScene;
struct NetPacket_EnterPK_HeroRival;
struct NetPacket_EnterScene;
struct NetPacket_EnterTimePrision;
struct NetPacket_EnterWroldBoss;
struct NetPacket_LeaveBattleScene;
struct NetPacket_LoadHero;
struct NetPacket_LoadPlayer;
struct NetPacket_LoadPopulace;
struct TownErrand;

class AuthPurchaseInterface;
class BattleUnitsManager;
class DownFileManager;
class QXCacheFileUtils;
class QXHeroUnit;
class QXPopulaceUnit;
class QXStore;
class QXVIPStore;
class QXVoiceChatCache;
class Scene;

class Game : public engine::Application, public Distinctions {
public:
    Game();
    ~Game() override;

    // ---- Configuration and profile

    virtual bool saveProfile() = 0;
    virtual bool clearAccountInfo() = 0;
    virtual XString platformWord() const = 0;  // what the servers know this build by

    XmlParse configDoc, profileDoc;

    // ---- The connection and the account

    virtual void netSend(const NetPacket& packet) = 0;  // dropped without a connection
    virtual void OnServerMsgReturn() = 0;
    virtual void PostAuthResult(const XString& text, const XString& key) = 0;
    virtual void updateServerList(unsigned defaultIndex) = 0;
    virtual void WriteOperateLog(unsigned kind, unsigned action, unsigned detail) = 0;

    struct ServerInfo {
        XString name, host;
        int port = 0;
        uint8_t flag = 0;  // its state: low four bits a picture, high four a special mark
    };

    TcpClient gameClient, svrlistClient;
    uint64_t lastPingReply = 0;
    std::vector<ServerInfo> serverList;
    ServerInfo lastServer;
    XString account, authToken;

    // ---- Files and sounds

    using AssembleDone = Tovic::Delegate<void(const XString& text, bool ok)>;
    virtual bool CheckAndDownloadAssemble(const XString& name, const AssembleDone& done) = 0;
    virtual bool isAskingToDownload() const = 0;
    virtual void uncacheFile(const XString& path) = 0;
    virtual void StopSound(int id) = 0;

    std::unique_ptr<QXCacheFileUtils> cacheFileUtils;
    stl::shared_ptr<DownFileManager> downFileManager;

    // ---- The hero and the town

    virtual bool CreateLeadRole(const NetPacket_LoadHero& message) = 0;
    virtual void CreatePopulace(const NetPacket_LoadPopulace& message) = 0;
    virtual void CreatePlayer(const NetPacket_LoadPlayer& message) = 0;
    virtual void DeletePlayer(unsigned unitId) = 0;
    virtual TownErrand* getErrand() const = 0;  // null without a town
    virtual void showNpcInteraction(stl::shared_ptr<QXPopulaceUnit> npc, bool missionsOnly,
                                    bool evenHidden) = 0;

    stl::shared_ptr<QXHeroUnit> get_LeadPlayer() const { return leadHero; }

    stl::shared_ptr<QXHeroUnit> leadHero;  // only the application changes it
    XString heroKeptText;  // these two come with the hero and go to the platform with his reports
    int heroKeptValue = 0;
    stl::shared_ptr<QXVoiceChatCache> voiceChatCache;
    int dynastyFightState = 2;

    // ---- Scenes and dialogs

    virtual void SwitchTo_LoginScene(bool connectServerList) = 0;
    virtual void SwitchTo_RoleCreationScene() = 0;
    virtual void SwitchTo_NewbieComicScene() = 0;
    virtual void SwitchTo_GameMainScene(const NetPacket_EnterScene& message, bool withLoading) = 0;
    virtual void closeTopmostUI() = 0;

    // Null while there is none
    virtual engine::Node* getTownNode() const = 0;
    virtual engine::Node* getHudNode() const = 0;
    virtual engine::Node* getBattleNode() const = 0;

    // ---- Battles

    virtual void SwitchTo_GameBattleScene(const NetPacket_EnterBattleScene& message) = 0;
    virtual void SwitchTo_NextGameBattleScene(const NetPacket_EnterNextBattleScene& message) = 0;
    virtual void SwitchTo_WorldBossScene(const NetPacket_EnterWroldBoss& message) = 0;
    virtual void SwitchTo_JJCScene_NpcRival(const NetPacket_EnterJJC_NpcRival& message) = 0;
    virtual void SwitchTo_JJCScene_HeroRival(const NetPacket_EnterJJC_HeroRival& message) = 0;
    virtual void SwitchTo_PKScene_HeroRival(const NetPacket_EnterPK_HeroRival& message) = 0;
    virtual void SwitchTo_TimePrisionScene(const NetPacket_EnterTimePrision& message) = 0;
    virtual void SwitchTo_LeaveBattleScene(const NetPacket_LeaveBattleScene& message) = 0;
    virtual stl::shared_ptr<BattleUnitsManager> get_Battle() = 0;
    virtual Scene* getBattleMap() const = 0;                 // null without a battle
    virtual void OnBattleKey(int key, bool down) const = 0;  // of the game pad
    virtual engine::Node* getValidDamageLabel(int kind) = 0;
    virtual engine::Node* getValidBeAttackEffect(int kind) = 0;
    virtual unsigned getBattleSceneCellWith() = 0;

    std::atomic<bool> battleRuns = false;  // for other threads: a battle scene is on stage

    // ---- Purchases

    virtual void PaymentSucceeded(const XString& order, int amountHundredths) = 0;
    virtual void SendRoleData(int kind) = 0;

    engine::Held<AuthPurchaseInterface> chargeGoodsInfo;
    stl::shared_ptr<QXStore> store;
    stl::shared_ptr<QXVIPStore> vipStore;

    // ---- What toast.h, question.h and layout_parts.h promise

    virtual void showToast(const char* text, unsigned seconds) = 0;
    virtual void closeToast() = 0;
    virtual void offerRecharge(const char* literal) = 0;
    virtual void offerExchange(const char* literal) = 0;
    virtual void tell(const char* text, const char* caption, const char* button) = 0;
    virtual void tellNextFrame(const XString& text) = 0;
    virtual void ask(const char* text, const Tovic::Delegate<void()>& agreed) = 0;
    virtual void askForGold(const char* text, unsigned price, const char* setting,
                            const Tovic::Delegate<void()>& agreed, const char* yes, const char* name) = 0;
    virtual void tellAndReturnToLogin(const char* text, float seconds) = 0;
    virtual engine::Node* createCommonControl(const char* name) = 0;
    virtual void resizeControl(engine::Node* control, engine::Size size) = 0;
    virtual const XString& vipRingFile(unsigned vipLevel) const = 0;
};

inline Game& game() {
    return static_cast<Game&>(*engine::Application::get());
}

}  // namespace Tarnhold
