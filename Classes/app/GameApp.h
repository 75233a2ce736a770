// The one application object. It owns what lives as long as the game runs, and everything reaches it through
// gameApp(). Its operations stand in one source file a feature: GameApp_login.cpp, GameApp_sound.cpp, ...
#pragma once

#include <array>
#include <atomic>
#include <future>
#include <mutex>
#include <semaphore>
#include <string>
#include <unordered_map>
#include <vector>

#include "Classes/common/inventory_screen.h"
#include "Classes/common/thread.h"
#include "Classes/netpkt/tcp_client.h"
#include "engine/application.h"
#include "engine/view.h"
#include "foundation/shared_ptr.h"
#include "foundation/xml.h"

namespace engine {
class Action;
}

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
struct NetPacket_FirstGuildList;
struct NetPacket_LeaveBattleScene;
struct NetPacket_LoadHero;
struct NetPacket_LoadPlayer;
struct NetPacket_LoadPopulace;

class AssembleManager;
class AuthPurchaseInterface;
class BattleUnitsManager;
class CBattleScene;
class CMainGameLayer;
class CMenuFrame;
class DownFileManager;
class DownloadAssembleLayer;
class InAppPurchaseInterface;
class MainGameScene;
class NewbieComicScene;
class PopulaceFunction_Mission_Effector;
class QXCacheFileUtils;
class QXHeroUnit;
class QXPopulaceUnit;
class QXStore;
class QXVIPStore;
class QXVoiceChatCache;
class RoleCreationScene;
class Scene;
class SceneWithRole;
struct NavigateRefPopulace;
struct TownErrand;

// Main thread only, unless an operation says otherwise.
class GameApp : public engine::Application {
public:
    GameApp();
    ~GameApp() override;

    // ---- Launch, frame and exit

    bool onLaunch() override;
    bool initializeGame(bool firstStart);
    void initializeGlobalAtt();  // loads the data tables in the background
    void onEnterBackground() override;
    void onEnterForeground() override;
    void onGameExit() override;
    void DelayEndGame(int seconds);
    void mainLoop();
    void customAnimationInterval();

    static constexpr double kFrameInterval = 1.0 / 30, kLowEnergyFrameInterval = 0.05;
    engine::Size designSize = engine::kDesignSize;
    engine::ResolutionPolicy resolutionPolicy = engine::ResolutionPolicy::fill;
    // What layouts are placed in: the visible screen, then its 16:10 middle at nine anchors.
    std::array<engine::Held<CMenuFrame>, 10> uiRoots;
    bool frameIntervalHeld = false;  // by a loading or update screen
    bool lowEnergyMode = false;
    InventoryScreenMode inventoryScreenMode = {};  // set by whoever opens such a pair

    // ---- Configuration and profile

    bool initializeConfig();
    bool initializeChannel();
    bool saveProfile();
    bool clearAccountInfo();
    XString platformWord() const;  // what the servers know this build by
    static bool IsDirectSdkPlatform() { return false; }
    static bool IsAggregatorPlatform() { return false; }
    static bool IsPBGamePlatform() { return false; }

    XmlParse configDoc, profileDoc, channelDoc;
    XString channel;
    Thread languageThread;

    // ---- Connections

    bool connectToSvrlist();
    bool connectToServer(const Tovic::Delegate<void()>& onceConnected);
    void netSend(const NetPacket& packet);  // dropped without a connection
    void OnServerMsgReturn();
    bool CheckAutoReconnect();
    void DoReconnect();
    void onNewClientConnect(TcpClient*, void*, int connected);
    void onCloseClientConnect(TcpClient*, void*, int wasConnected);
    void onReceiveClientData(TcpClient* client, void* frame, int length);
    void onNewSvrlistConnect(TcpClient*, void*, int connected);
    void onCloseSvrlistConnect(TcpClient*, void*, int wasConnected);
    void onReceiveSvrlistData(TcpClient* client, void* frame, int length);

    TcpClient gameClient, svrlistClient;
    Tovic::Delegate<void()> LoginFlowPendingAction;
    bool autoReconnect = false;
    uint64_t lastPingReply = 0;

    // ---- Reports

    void PostRunMeNotify();
    void WriteOperateLog(unsigned kind, unsigned action, unsigned detail);

    bool runMeNotified = false;

    // ---- Choice of a server

    struct ServerInfo {
        XString name, host;
        int port = 0;
        uint8_t flag = 0;  // its state: low four bits a picture, high four a special mark
    };

    void getServerList();
    void updateServerList(unsigned defaultIndex);
    void updateLoginLayerState();
    void chooseServer(const XString& name);

    std::vector<ServerInfo> serverList;
    ServerInfo lastServer;

    // ---- Login and accounts

    void SetAuth(const char* word);
    void LoginThirdAuth(int code, const char* text, const char* tokenId, const char* label);
    bool loginGameServer(const XString& account, const XString& password);
    bool loginGameServer();
    bool quickLoginGameServer();
    void loginSucceeded(bool) {}  // what follows a login comes from the server
    void createNewAccount(const XString& account, const XString& password);
    void createNewAccount();
    void changePasswordOutGame();
    void changePasswordOutGame(const XString& newPassword);
    void BindAccount(const XString& account, const XString& password);
    void ChangePassword(const XString& first, const XString& second);
    void ReportSdkUpdate(int code, const char* text);
    // Waits for the server, so never on the main thread.
    bool QueryAuthResult(std::string& out, const char* key, const char* value, bool wait);
    void PostAuthResult(const XString& text, const XString& key);

    XString account, password, authToken;
    XString sdkPlatform = "unknown";
    XString activityPanelFile;  // the login's announcement in the download folder, if an update names one
    std::mutex authAnswerMutex;
    std::counting_semaphore<> authAnswerReady{0};
    XString authAnswerKey, authAnswerText;

    // ---- Files: the cache, single downloads and resource packs

    using FileDone = Tovic::Delegate<void(bool ok, const XString& path)>;
    using AssembleDone = Tovic::Delegate<void(const XString& text, bool ok)>;

    void PurgeCachedData();
    void uncacheFile(const XString& path);
    void DownFile(const XString& path, const FileDone& done);
    void DownListFile(const XString& path, const FileDone& done);
    bool initializePak2FileSystem();
    bool CheckAndDownloadAssemble(const XString& name, const AssembleDone& done);
    bool CheckAndDownloadAssemble(int level, const AssembleDone& done);
    DownloadAssembleLayer* createDownloadAssembleLayer();
    engine::Weak<DownloadAssembleLayer> assembleDialog;  // the last one, until it closes

    std::unique_ptr<QXCacheFileUtils> cacheFileUtils;
    stl::shared_ptr<DownFileManager> downFileManager;
    stl::shared_ptr<AssembleManager> assembleManager;

    // ---- Music and sound

    XString GetAudioRealPath(const XString& file);
    void PlayMusic(const XString& file, bool remember);
    void StopPlayMusic();
    int PlaySound(const XString& file, bool loop) override;
    void StopSound(int id);
    void StopAllSounds();
    void set_CanPlaySound(bool on);
    void set_CanPlayMusic(bool on);
    void set_LowEnergyModel(bool on);

    bool canPlayMusic = true, canPlaySound = true;
    XString currentMusic;
    std::unordered_map<XString, int64_t> effectHistory;  // when each one last began

    // ---- The hero and the town

    stl::shared_ptr<QXHeroUnit> get_LeadPlayer() const { return leadHero; }
    void setLeadHero(const stl::shared_ptr<QXHeroUnit>& hero);  // the one before him is destroyed
    void dropLeadHero() { setLeadHero(nullptr); }
    bool CreateLeadRole(const NetPacket_LoadHero& message);
    void CreatePopulace(const NetPacket_LoadPopulace& message);
    void CreatePlayer(const NetPacket_LoadPlayer& message);
    void DeletePlayer(unsigned unitId);
    SceneWithRole* getTownMap() const;  // this and the next are null without a town
    TownErrand* getErrand() const;
    bool NavigateToNpc(NavigateRefPopulace& reference);
    void showNpcInteraction(stl::shared_ptr<QXPopulaceUnit> npc, bool missionsOnly, bool evenHidden);
    void showMissionInteraction(stl::shared_ptr<QXPopulaceUnit> npc,
                                const PopulaceFunction_Mission_Effector* mission);
    bool NavigateTo(const XString& scene, int x, int y, engine::Action* then);
    void setDataToHeroConfig(const XString& key, const XString& value);
    XString getDataFromHeroConfig(const XString& key);
    void OnStickKeyChange(int state, int keyCode) override;  // any thread

    stl::shared_ptr<QXHeroUnit> leadHero;  // only setLeadHero() changes it
    std::mutex leadHeroMutex;              // between that and the input thread
    XString heroKeptText;  // these two come with the hero and go to the platform with his reports
    int heroKeptValue = 0;
    REF<XmlNode> heroConfigNode;
    stl::shared_ptr<QXVoiceChatCache> voiceChatCache;
    int dynastyFightState = 2;

    // ---- Scenes, and the HUD's stack of dialogs

    void SwitchTo_LoginScene(bool connectServerList);
    void DelaySwitchToLoginScene(int seconds);
    void SwitchTo_ServerSelectScene(bool first);
    void SwitchTo_RoleCreationScene();
    void SwitchTo_NewbieComicScene();
    void SwitchTo_NewbieFightScene();
    void SwitchTo_CreateAccountScene();
    void SwitchTo_InputUserScene() {}  // accounts are typed into the platform's dialogs
    void SwitchTo_GameMainScene(const NetPacket_EnterScene& message, bool withLoading);
    // Covers the screen until the files that are on their way have loaded. The last word counts: it takes the
    // place of any switch that still waits.
    using LoadingDone = Tovic::Delegate<bool(int& done, int& total)>;
    void afterLoading(const LoadingDone& done);

    void closeTopmostUI();
    void popTopmostUI(engine::Node* node);
    void pushCenterUI(engine::Node* node);
    void pushCenterUI(engine::Node* node, unsigned tag);
    void replaceCenterUI(engine::Node* node);
    void replaceCenterUI(engine::Node* node, unsigned tag);
    void pushFullscreenUI(engine::Node* node, unsigned tag);
    void replaceFullscreenUI(engine::Node* node, unsigned tag);

    // The director owns scenes; these are null once theirs is gone.
    engine::Weak<MainGameScene> mainScene;
    engine::Weak<CMainGameLayer> mainLayer;
    engine::Weak<RoleCreationScene> roleCreationScene;
    engine::Weak<NewbieComicScene> newbieComicScene;
    // For those who don't know their classes
    engine::Node* getTownNode() const;
    engine::Node* getHudNode() const;
    engine::Node* getBattleNode() const;

    // ---- Battles

    void SwitchTo_GameBattleScene(const NetPacket_EnterBattleScene& message);
    void SwitchTo_NextGameBattleScene(const NetPacket_EnterNextBattleScene& message);
    void SwitchTo_WorldBossScene(const NetPacket_EnterWroldBoss& message);
    void SwitchTo_JJCScene_NpcRival(const NetPacket_EnterJJC_NpcRival& message);
    void SwitchTo_JJCScene_HeroRival(const NetPacket_EnterJJC_HeroRival& message);
    void SwitchTo_PKScene_HeroRival(const NetPacket_EnterPK_HeroRival& message);
    void SwitchTo_TimePrisionScene(const NetPacket_EnterTimePrision& message);
    void SwitchTo_LeaveBattleScene(const NetPacket_LeaveBattleScene& message);
    void EndBattle();  // without a word to the server
    stl::shared_ptr<BattleUnitsManager> get_Battle();
    Scene* getBattleMap() const;                 // null without a battle
    void OnBattleKey(int key, bool down) const;  // of the game pad
    engine::Node* getValidDamageLabel(int kind);
    engine::Node* getValidBeAttackEffect(int kind);
    unsigned getBattleSceneCellWith();
    int getBattleSceneValidWith();

    engine::Weak<CBattleScene> battleScene;
    std::atomic<bool> battleRuns = false;  // for other threads: a battle scene is on stage

    // ---- Purchases

    void PaymentSucceeded(const XString& order, int amountHundredths);
    void IAB_BuyInventory(bool succeeded, const XString& message, const XString& detail);
    void IAB_ListInventory(const char* json);
    void SendRoleData(int kind);

    engine::Held<InAppPurchaseInterface> purchaseInterface;
    engine::Held<AuthPurchaseInterface> chargeGoodsInfo;
    stl::shared_ptr<QXStore> store;
    stl::shared_ptr<QXVIPStore> vipStore;

    // ---- When gold, coins or stamina run short

    // Boxes that offer the way out. They translate their text themselves; printf's rules hold for it.
    void notifyChargeGold(const char* format, ...) __attribute__((format(printf, 2, 3)));
    void notifyExchangeCoin(const char* format, ...) __attribute__((format(printf, 2, 3)));
    void notifyGoToStoreBuy(const char* format, ...) __attribute__((format(printf, 2, 3)));
    void notifyChargeCoin(const char* text);  // no format
    void notifyBuyStamina(bool lacking);
    void onChargeGoldCallback(unsigned answer);
    void onChargeCoinCallback(unsigned answer);
    void onExchangeCoinCallback(unsigned answer);
    void onBuyStaminaCallback(unsigned answer);

    // ---- Who holds the game's distinctions

    void updataToplistName(const XString& first, const XString& second, const XString& third);
    int GetToplistIndexByName(const XString& name) const;
    void DealUpdataSortTitleName(int index, const XString& name);
    int GetSortTitleNameIndex(const XString& name) const;
    bool IsDouShenFirst(const XString& name) const;
    static XString GetTitleByIndex(int index);
    bool IsFirstGuildMember(const XString& name, XString& guild, XString& rank) const;
    void DealUpdataFirstGuild(const NetPacket_FirstGuildList& packet);

    std::array<XString, 3> topListNames;
    std::array<XString, 5> titleHolders;
    XString firstGuildName, firstGuildLeader;
    std::vector<XString> firstGuildElders, firstGuildMembers;

private:
    void loadProfile();
    void recallLastServer();
    void listenToConnections();
    void startTimers();
    void fitToScreen();
    void stopReadingFiles();

    std::future<void> dataLoader_;
};

inline GameApp& gameApp() {
    return static_cast<GameApp&>(*engine::Application::get());
}

}  // namespace Tarnhold
