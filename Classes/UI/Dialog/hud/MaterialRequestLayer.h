// The pop-up that tells where a missing material can be obtained. The town's overlay keeps it; closing hides
// it.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/GrowingPanel.h"

namespace Tarnhold {

class CommonGrid;
class ItemAttribute;

class MaterialRequestLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr const char* kLayout = "ui/config/equip/ui_config_material_request.xml";

    bool initAfterCreate() override;
    void updateData(const ItemAttribute* item);  // a row for each way to it

private:
    GrowingPanel panel_;
    engine::Node* well_ = nullptr;
    CommonGrid* grid_ = nullptr;
};

}  // namespace Tarnhold
