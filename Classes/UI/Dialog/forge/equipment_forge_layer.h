// The forge: what the hero wears is made stronger for copper, or for gold without a risk, advanced,
// and set with gems.
#pragma once

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/forge/equipment_forge_lev_ctl.h"

namespace Tarnhold {

class CEquipmentAdvancedLayer;
class CEquipmentGemLayer;
class QXEquipableUnit;
enum MoneyClassify : int;
enum OpenMainBtnClassify : int;
enum class WalletEvent : int32_t;
struct ItemForgeAttribute;

class CEquipmentForgeLayer : public CommonFullScreenFuncLayer, public CTabControlButtonDelegate {
public:
    enum Tab { kForgeTab, kAdvanceTab, kGemTab, kComposeTab };
    LAYOUT_CALLBACKS(CEquipmentForgeLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void callbackVisibleTrue() override;

    bool BeforeUnitBtnActive(unsigned index) override;
    int getChooseIndex() const { return tabs_->getChoosedIndex(); }
    bool setChooseIndex(int tab) { return tabs_->activateBtn(tab, true); }  // false when it isn't open
    void setChooseEquip(int slot);                                          // from 1
    void setMainBtnEffect(OpenMainBtnClassify function, bool on);           // the glow of a tab
    void SetGemNotifyVisible() { updateEquipmentGrid(); }                   // the hero's gems have changed
    void showShortage(int64_t copper, int64_t gold);  // a purse that holds less than the price is red

private:
    void btnGoToForge(engine::Object*);
    void btnGoToAdvanced(engine::Object*);
    void btnGoToGemCallback(engine::Object*) { showGems(kGemTab); }
    void btnCompose(engine::Object*) { showGems(kComposeTab); }
    void showGems(Tab tab);
    template <class Page>
    bool buildPage(Page*& page);  // on the first visit
    void showPage(const engine::Node* page);
    bool isDue(unsigned slot) const;  // for what the tab is about

    void btnForgeCallback(engine::Object*);
    void btnForgeFiveCallback(engine::Object*);
    void btnOpen(engine::Object*);
    void showPurses();
    void OnMoneyChanged(MoneyClassify kind, int value, int change);
    void OnWalletChanged(WalletEvent event, int slot);

    void buildCells();
    void glowAsBefore();
    void SetTabNotifyVisible();
    void updateEquipmentGrid();

    // ---- The chosen piece: equipment_forge_layer_piece.cpp

    void updateEquipmentData();
    void showPresent(const QXGoods* piece);
    void showNext(const QXGoods* piece);
    void showPrices(const ItemForgeAttribute* step);
    void forge(bool (QXEquipableUnit::*request)(unsigned slot, unsigned moneyKind));
    void PlayAnimate(int result);

    CTabControlButton* tabs_ = nullptr;
    CommonGrid* grid_ = nullptr;
    CEquipmentAdvancedLayer* advance_ = nullptr;  // like the next, from the first visit on
    CEquipmentGemLayer* gems_ = nullptr;
    int slot_ = 1;
    int forged_ = 1;            // the slot of the piece that was forged last
    int sockets_ = 0;           // of the chosen piece, when it was last shown
    bool standsStill_ = false;  // so that the guide can point at something
    Tovic::Subscriptions events_, eventsWhileShown_;
};

}  // namespace Tarnhold
