// The town's HUD, its stack of dialogs, and the way to each of them.
#pragma once

#include <vector>

#include "Classes/UI/Controller/CommonLayer.h"
#include "Classes/unit/viewed_player.h"
#include "foundation/delegate.h"

struct _GUID;

namespace Tarnhold {

class ChargeMainLayer;
class InteractiveLayer;
class ItemDropSumListAttribute;
class PopulaceFunction_Shop_Effector;
class PurchaseInterface;
class StoreLayer;

class CMainGameLayer : public CommonLayer {
public:
    static CMainGameLayer* create() { return engine::make<CMainGameLayer>(); }
    bool init() override;
    void backKeyPressed() override;
    void showSceneName(const XString& name);

    // The stack. A mask has a bit for each area of the HUD that may stay beside the dialog; a full-screen
    // dialog hides those below it. A replace empties the stack first.
    static constexpr unsigned kCenterMask = 0xFFFFFFAF;
    virtual void pushUI(engine::Node* node, unsigned mask, bool fullscreen);
    virtual void replaceUI(engine::Node* node, unsigned mask, bool fullscreen);
    virtual void popTopmostUI(engine::Node* node, bool = false);  // with all above it
    virtual void closeTopmostUI();
    void pushCenterUI(engine::Node* node, unsigned mask = kCenterMask) { pushUI(node, mask, false); }
    void pushFullscreenUI(engine::Node* node, unsigned mask) { pushUI(node, mask, true); }
    void replaceCenterUI(engine::Node* node, unsigned mask = kCenterMask) { replaceUI(node, mask, false); }
    void replaceFullscreenUI(engine::Node* node, unsigned mask) { replaceUI(node, mask, true); }

    // Null when the dialog cannot be built.
    virtual InteractiveLayer* getInteractiveLayer();
    virtual CommonLayer* getBattleStageChooseLayer();
    virtual CommonLayer* getChargeInputLayer();
    virtual CommonLayer* getFamousLayer();
    virtual ChargeMainLayer* getChargeMainLayer();
    virtual StoreLayer* getStoreLayer();

    virtual void openChargeInputDialog();
    virtual void openLeadLayerForMainMissionTrack(int, int);
    virtual void openBattleFailLayer();
    virtual void openEquipAdvancedDialg(int id);
    virtual void openEquipForgeDialg(int equipIndex);
    virtual void openHomeDialog();
    virtual void openPrivateChatDialog(const XString& partner);
    virtual void openPetDialog(int index);
    virtual void openFamousDialog();
    virtual void openCombatSortDialg();
    virtual void openMoJinDialog();
    virtual void openChangeNameLayer();
    virtual void openShopKitbagDialog(PurchaseInterface* goods);
    virtual void openTargetDialog();  // of the viewed player
    virtual void openStoreDialog();
    virtual void openLandReward();
    virtual void openItemSetListDialog(const ItemDropSumListAttribute* items);
    virtual void btnOpenStoreCallback(engine::Object* sender);
    virtual void btnExchangeCoinCallback(engine::Object* sender);
    virtual void btnBagCallback(engine::Object* sender);

    // What town NPCs open.
    virtual void openShopKitbagDialog(const PopulaceFunction_Shop_Effector* shop, unsigned npcId);
    virtual void openTreasureShopKitbagDialog(unsigned npcId);
    virtual void openBattleStageChooseDialog();
    virtual void openRedeemCodeDialog();
    virtual void openGolbalMapLayer();
    virtual void openEquipGemDialg(int page);
    virtual void openGuiBaiDialog();
    virtual void openMoJinAwardDialog();
    // After CBattleActivityLayer::SetBattleActivityID with these two.
    virtual void openBattleActivityDialog(const _GUID& battle, unsigned activityId);
    // Gives that dialog the activity; openBattleActivityFixTimeDialog follows when its IsEnterInterface()
    // agrees.
    virtual void openBattleActivityFixTimeDialogIfDue(unsigned activityId);

    ViewedPlayer viewedPlayer;

private:
    struct StackEntry {
        engine::Held<engine::Node> node;
        bool fullscreen = false;
    };

    void showHero();
    size_t findEntry(const engine::Node* node) const;  // the size of the stack when it is not there
    void keepEntries(size_t count);

    std::vector<StackEntry> stack_;
    std::vector<Tovic::Subscription> subscriptions_;
};

}  // namespace Tarnhold
