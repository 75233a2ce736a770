// The forge's page for advancing: what the chosen piece becomes, and what that takes.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/unit/goods/qx_goods.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CEquipmentForgeLayer;
class CommonGrid;
struct ItemAdvanced;

class CEquipmentAdvancedLayer : public CommonLayer {
public:
    static constexpr const char* kLayout = "ui/config/equip/ui_config_equipment_advanced.xml";
    LAYOUT_CALLBACKS(CEquipmentAdvancedLayer, CommonLayer);

    bool initAfterCreate() override;

    void SetParent(CEquipmentForgeLayer& forge) { forge_ = &forge; }
    void setChoosedEquipId(int slot);
    void showGuide();  // to the button, once there is something to advance

private:
    void btnAdvancedCallback(engine::Object*);
    void askForMaterial() const;

    void updateEquipmentData();
    void updateCells();
    void showPiece(const QXGoods* piece);
    void showNext(const QXGoods* next);
    void showNeededLevel(const QXGoods* piece, const ItemAdvanced* step);
    void showIcon(int tag, const GoodsPtr& goods);
    void showMaterial(const ItemAdvanced* step);
    void showPrices(const ItemAdvanced* step);

    CEquipmentForgeLayer* forge_ = nullptr;  // which this is a part of
    CommonGrid* grid_ = nullptr;             // for layouts in which the forge's own cells are hidden
    int slot_ = 1;
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
