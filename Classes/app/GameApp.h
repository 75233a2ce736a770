// The one application object. It owns what lives as long as the game runs, and the screens reach it through
// gameApp(). Its operations stand in one source file a feature: GameApp_login.cpp, GameApp_sound.cpp, ...
#pragma once

#include <array>
#include <functional>
#include <future>
#include <mutex>
#include <semaphore>
#include <string>
#include <unordered_map>

#include "Classes/common/inventory_screen.h"
#include "Classes/common/thread.h"
#include "Classes/world/game.h"
#include "engine/view.h"
#include "foundation/shared_ptr.h"
#include "foundation/xml.h"

namespace engine {
class Action;
}

namespace Tarnhold {

class AssembleManager;
class CBattleScene;
class CMainGameLayer;
class CMenuFrame;
class DownloadAssembleLayer;
class InAppPurchaseInterface;
class MainGameScene;
class NewbieComicScene;
class PopulaceFunction_Mission_Effector;
class RoleCreationScene;
class SceneWithRole;
struct NavigateRefPopulace;

// Main thread only, unless an operation says otherwise.
class GameApp : public Game {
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
    bool saveProfile() override;
    bool clearAccountInfo() override;
    XString platformWord() const override;  // what the servers know this build by
    // What a platform's own build answers.
    static bool IsDirectSdkPlatform() { return false; }
    static bool IsAggregatorPlatform() { return false; }
    static bool IsPBGamePlatform() { return false; }

    XmlParse channelDoc;
    XString channel;
    Thread languageThread;

    // ---- Connections

    bool connectToSvrlist();
    bool connectToServer(const Tovic::Delegate<void()>& onceConnected);
    void netSend(const NetPacket& packet) override;  // dropped without a connection
    void OnServerMsgReturn() override;
    bool CheckAutoReconnect();
    void DoReconnect();
    void onNewClientConnect(TcpClient*, void*, int connected);
    void onCloseClientConnect(TcpClient*, void*, int wasConnected);
    void onNewSvrlistConnect(TcpClient*, void*, int connected);
    void onCloseSvrlistConnect(TcpClient*, void*, int wasConnected);

    Tovic::Delegate<void()> LoginFlowPendingAction;
    bool autoReconnect = false;

    // ---- Reports

    void PostRunMeNotify();
    void WriteOperateLog(unsigned kind, unsigned action, unsigned detail) override;

    bool runMeNotified = false;

    // ---- Choice of a server

    void getServerList();
    void updateServerList(unsigned defaultIndex) override;
    void updateLoginLayerState();
    void chooseServer(const XString& name);

    // ---- Login and accounts

    void SetAuth(const char* word);
    void LoginThirdAuth(int code, const char* text, const char* tokenId, const char* label);
    bool loginGameServer(const XString& account, const XString& password);
    bool loginGameServer();
    bool quickLoginGameServer();
    // For a platform that logs in by itself. What follows comes from the server.
    void loginSucceeded(bool) {}
    void createNewAccount(const XString& account, const XString& password);
    void createNewAccount();
    void changePasswordOutGame();
    void changePasswordOutGame(const XString& newPassword);
    void BindAccount(const XString& account, const XString& password);
    void ChangePassword(const XString& first, const XString& second);
    void ReportSdkUpdate(int code, const char* text);
    // Waits for the server, so never on the main thread.
    bool QueryAuthResult(std::string& out, const char* key, const char* value, bool wait);
    void PostAuthResult(const XString& text, const XString& key) override;

    XString password;
    XString sdkPlatform = "unknown";
    XString activityPanelFile;  // the login's announcement in the download folder, if an update names one
    std::mutex authAnswerMutex;
    std::counting_semaphore<> authAnswerReady{0};
    XString authAnswerKey, authAnswerText;

    // ---- Files: the cache, single downloads and resource packs

    using FileDone = Tovic::Delegate<void(bool ok, const XString& path)>;

    void PurgeCachedData();
    void uncacheFile(const XString& path) override;
    void DownFile(const XString& path, const FileDone& done);
    void DownListFile(const XString& path, const FileDone& done);
    bool initializePak2FileSystem();
    bool CheckAndDownloadAssemble(const XString& name, const AssembleDone& done) override;
    bool CheckAndDownloadAssemble(int level, const AssembleDone& done);
    DownloadAssembleLayer* createDownloadAssembleLayer();
    bool isAskingToDownload() const override { return bool(assembleDialog); }
    engine::Weak<DownloadAssembleLayer> assembleDialog;  // the last one, until it closes

    stl::shared_ptr<AssembleManager> assembleManager;

    // ---- Music and sound

    XString GetAudioRealPath(const XString& file);
    void PlayMusic(const XString& file, bool remember);
    void StopPlayMusic();
    int PlaySound(const XString& file, bool loop) override;
    void StopSound(int id) override;
    void StopAllSounds();
    void set_CanPlaySound(bool on);
    void set_CanPlayMusic(bool on);
    void set_LowEnergyModel(bool on);

    bool canPlayMusic = true, canPlaySound = true;
    XString currentMusic;
    std::unordered_map<XString, int64_t> effectHistory;  // when each one last began

    // ---- The hero and the town

    void setLeadHero(const stl::shared_ptr<QXHeroUnit>& hero);  // the one before him is destroyed
    void dropLeadHero() { setLeadHero(nullptr); }
    bool CreateLeadRole(const NetPacket_LoadHero& message) override;
    void CreatePopulace(const NetPacket_LoadPopulace& message) override;
    void CreatePlayer(const NetPacket_LoadPlayer& message) override;
    void DeletePlayer(unsigned unitId) override;
    SceneWithRole* getTownMap() const;  // this and the next are null without a town
    TownErrand* getErrand() const override;
    bool NavigateToNpc(NavigateRefPopulace& reference);
    void showNpcInteraction(stl::shared_ptr<QXPopulaceUnit> npc, bool missionsOnly, bool evenHidden) override;
    void showMissionInteraction(stl::shared_ptr<QXPopulaceUnit> npc,
                                const PopulaceFunction_Mission_Effector* mission);
    bool NavigateTo(const XString& scene, int x, int y, engine::Action* then);
    void setDataToHeroConfig(const XString& key, const XString& value);
    XString getDataFromHeroConfig(const XString& key);
    void OnStickKeyChange(int state, int keyCode) override;  // any thread

    std::mutex leadHeroMutex;  // between that and the input thread
    REF<XmlNode> heroConfigNode;

    // ---- Scenes, and the HUD's stack of dialogs

    void SwitchTo_LoginScene(bool connectServerList) override;
    void DelaySwitchToLoginScene(int seconds);
    void SwitchTo_ServerSelectScene(bool first);
    void SwitchTo_RoleCreationScene() override;
    void SwitchTo_NewbieComicScene() override;
    void SwitchTo_NewbieFightScene();
    void SwitchTo_CreateAccountScene();
    void SwitchTo_InputUserScene() {}  // accounts are typed into the platform's dialogs
    void SwitchTo_GameMainScene(const NetPacket_EnterScene& message, bool withLoading) override;
    void enterAwaitedTown();  // without waiting for its files any longer; nothing when none is on its way
    // Covers the screen until the files that are on their way have loaded. The last word counts: it takes the
    // place of any switch that still waits.
    using LoadingDone = Tovic::Delegate<bool(int& done, int& total)>;
    void afterLoading(const LoadingDone& done);

    void closeTopmostUI() override;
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
    engine::Node* getTownNode() const override;
    engine::Node* getHudNode() const override;
    engine::Node* getBattleNode() const override;

    // ---- Battles

    void SwitchTo_GameBattleScene(const NetPacket_EnterBattleScene& message) override;
    void SwitchTo_NextGameBattleScene(const NetPacket_EnterNextBattleScene& message) override;
    void SwitchTo_WorldBossScene(const NetPacket_EnterWroldBoss& message) override;
    void SwitchTo_JJCScene_NpcRival(const NetPacket_EnterJJC_NpcRival& message) override;
    void SwitchTo_JJCScene_HeroRival(const NetPacket_EnterJJC_HeroRival& message) override;
    void SwitchTo_PKScene_HeroRival(const NetPacket_EnterPK_HeroRival& message) override;
    void SwitchTo_TimePrisionScene(const NetPacket_EnterTimePrision& message) override;
    void SwitchTo_LeaveBattleScene(const NetPacket_LeaveBattleScene& message) override;
    void EndBattle();  // without a word to the server
    stl::shared_ptr<BattleUnitsManager> get_Battle() override;
    Scene* getBattleMap() const override;                 // null without a battle
    void OnBattleKey(int key, bool down) const override;  // of the game pad
    engine::Node* getValidDamageLabel(int kind) override;
    engine::Node* getValidBeAttackEffect(int kind) override;
    unsigned getBattleSceneCellWith() override;
    int getBattleSceneValidWith();

    engine::Weak<CBattleScene> battleScene;

    // ---- Purchases

    void PaymentSucceeded(const XString& order, int amountHundredths) override;
    void IAB_BuyInventory(bool succeeded, const XString& message, const XString& detail);
    void IAB_ListInventory(const char* json);
    void SendRoleData(int kind) override;

    engine::Held<InAppPurchaseInterface> purchaseInterface;

    // ---- What models say and ask: GameApp_words.cpp

    void showToast(const char* text, unsigned seconds) override;
    void closeToast() override;
    void offerRecharge(const char* literal) override { notifyChargeGold("%s", literal); }
    void offerExchange(const char* literal) override { notifyChargeCoin(literal); }
    void tell(const char* text, const char* caption, const char* button) override;
    void tellNextFrame(const XString& text) override;
    // Should the scene make way for another before he has read it, the next one tells him again.
    void tellUntilRead(const XString& text, const XString& caption);
    void ask(const char* text, const Tovic::Delegate<void()>& agreed) override;
    void askForGold(const char* text, unsigned price, const char* setting,
                    const Tovic::Delegate<void()>& agreed, const char* yes, const char* name) override;
    void tellAndReturnToLogin(const char* text, float seconds) override;
    engine::Node* createCommonControl(const char* name) override;
    void resizeControl(engine::Node* control, engine::Size size) override;
    const XString& vipRingFile(unsigned vipLevel) const override;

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
    void buyStamina();

private:
    void loadProfile();
    void recallLastServer();
    void listenToConnections();
    void startTimers();
    void fitToScreen();
    void stopReadingFiles();
    void enterTown(const NetPacket_EnterScene& message);
    bool openTown(const NetPacket_EnterScene& message);  // with a scene and a HUD of its own

    std::future<void> dataLoader_;
    std::function<void()> awaitedTown_;  // enters the one whose files are on their way
};

inline GameApp& gameApp() {
    return static_cast<GameApp&>(*engine::Application::get());
}

}  // namespace Tarnhold
