// Magic equipment: what the hero and his buddies wear of it, the bag where the rest lies, and the next star
// or stage of the chosen piece.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/unit/goods/qx_goods.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CTabControlButton;
class CommonGrid;
class CommonPageScroll;
class QXEquipableUnit;
class QXWallet;
enum class BuddyEvent : int;

class CMagicEquipLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CMagicEquipLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void btnMineField2Callback(engine::Object*);
    void btnDungeonCallback(engine::Object*);

    // ---- Whose equipment, and which piece

    void updateBuddyGrid();
    void setChoosedBuddyId(int index);
    void OnBuddyClicked(int index);
    void OnBuddyChanged(BuddyEvent event);

    void buildSlots();
    void updateEquipmentGrid();
    void chooseSlot(unsigned slot);
    void updateAttShow();

    stl::shared_ptr<QXEquipableUnit> chosenUnit() const;
    GoodsPtr chosenPiece() const;

    // ---- The bag, and the buttons in the description of a piece

    void initBag();
    void updateGoods(int slot);  // all, when it is negative

    void itemCallback_Equip(engine::Object* icon);
    void itemCallback_Unequip(engine::Object* icon);
    void itemCallback_StarUp(engine::Object* icon);
    void itemCallback_LevUp(engine::Object* icon);
    void showPageOf(engine::Object* icon, int tab);

    // ---- The pages: magic_equip_layer_pages.cpp

    struct PageTags;
    struct GoldStep;

    void btnTabStarUpCallback(engine::Object*);
    void btnTabLevUpCallback(engine::Object*);
    void showPage(int tab);
    void updatePage();
    void updateStarUpData();
    void updateLevUpData();
    void showStep(const engine::Node* page, const PageTags& tags, const GoodsPtr& piece,
                  const GoodsPtr& next);
    bool mayPayWithGold(bool stage) const;

    void btnUpStarBySrcCallback(engine::Object*);
    void btnUpStarByGoldCallback(engine::Object*);
    void btnUpLevByGhostPoinCallback(engine::Object*);
    void btnUpLevByGoldCallback(engine::Object*);
    void raise(bool stage, bool useGold);
    void raiseForGold(const GoldStep& step);

    CommonPageScroll *companions_ = nullptr, *bagCells_ = nullptr;
    CommonGrid* slots_ = nullptr;
    CTabControlButton* tabs_ = nullptr;
    engine::Node *starPage_ = nullptr, *stagePage_ = nullptr;

    stl::shared_ptr<QXWallet> bag_;
    int unit_ = -1;                          // 0 the hero, n his n-th buddy, -1 nobody
    stl::weak_ptr<QXEquipableUnit> chosen_;  // the same, also when others come or go
    unsigned slot_ = 0;
    bool buddiesHaveChanged_ = false;  // while nobody looked
    Tovic::Subscriptions events_, wornEvents_, companionEvents_;
};

}  // namespace Tarnhold
