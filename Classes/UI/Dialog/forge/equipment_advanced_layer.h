// The forge's page for advancing: what the chosen piece becomes, and what that takes.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/unit/goods/qx_goods.h"

namespace Tarnhold {

class CEquipmentForgeLayer;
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
    void showPiece(const QXGoods* piece);
    void showNext(const QXGoods* next);
    void showIcon(int tag, const GoodsPtr& goods);
    void showMaterial(const ItemAdvanced* step);

    CEquipmentForgeLayer* forge_ = nullptr;  // which this is a part of
    int slot_ = 1;
};

}  // namespace Tarnhold
