// The forge's page for gems: the sockets of the chosen piece, or two gems on their way to become a better
// one; and below either, the gems that the hero has.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/unit/goods/qx_goods.h"
#include "foundation/delegate.h"

namespace engine {
class ProgressTimer;
}

namespace Tarnhold {

class CEquipmentForgeLayer;
class CommonGrid;
class CommonPageScroll;
class ItemIconCtl;
class QXWallet;
enum class WalletEvent : int32_t;

class CEquipmentGemLayer : public CommonLayer {
public:
    static constexpr const char* kLayout = "ui/config/equip/ui_config_equipment_gem.xml";
    LAYOUT_CALLBACKS(CEquipmentGemLayer, CommonLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;

    void SetParent(CEquipmentForgeLayer& forge);
    void ShowCompose(bool compose, int slot);  // or the sockets
    void setChooseEquip(int slot);
    void showGuide();  // to the first gem that he can set

private:
    void buildBag();
    void updateBag(int slot);  // all, when it is negative
    void OnGemWalletChanged(WalletEvent event, int slot);
    void itemCallback_DoubleClick(engine::Object* icon);
    bool openTab(int tab);
    void btnTabInlayCallback(engine::Object*);
    void btnTabComposeCallback(engine::Object*);

    CEquipmentForgeLayer* forge_ = nullptr;  // which this is a part of
    stl::shared_ptr<QXWallet> gems_;
    CommonPageScroll* bag_ = nullptr;
    bool composes_ = false;
    Tovic::Subscriptions events_;

    // ---- The sockets: equipment_gem_layer_sockets.cpp

    GoodsPtr chosenPiece() const;
    GoodsPtr needPiece() const;  // says so when there is none
    void buildSockets();
    void updateInlayData();
    void itemCallback_DigHole(engine::Object*);
    void showDigHoleAnimation(int unit, int slot);
    void itemCallback_Inlay(engine::Object* icon);
    void itemCallback_DismountGem(engine::Object* socket);
    void itemcallback_Gem_ComposeInlay(engine::Object* socket);

    CommonGrid* sockets_ = nullptr;
    int slot_ = 1;  // of the chosen piece

    // ---- Composing: equipment_gem_layer_compose.cpp

    // What costs gold is asked first, unless the player has chosen otherwise under that setting.
    static void askToCompose(const ItemAttribute& gem, int count, const char* setting,
                             const Tovic::Delegate<void()>& compose);
    bool needGem() const;  // says so when there is none
    void updateComposeData();
    void UpdateBaoShiNum(int count);
    void itemCallback_Compose(engine::Object* icon);
    void itemcallback_Gem_AllCompose(engine::Object* icon);
    void BtnAdd(engine::Object*);
    void BtnSubTract(engine::Object*);
    void BtnMax(engine::Object*);
    void btnComposeCallback(engine::Object*);
    void playComposing();
    void ActionEnd();
    void EffectCallBack();

    const ItemAttribute* gem_ = nullptr;  // of which two become a better one
    int count_ = 1;                       // of the better ones
    ItemIconCtl *source_ = nullptr, *result_ = nullptr;
    engine::ProgressTimer* progress_ = nullptr;
    bool isComposing_ = false;  // until that has been seen, the page shows what it was made of
};

}  // namespace Tarnhold
