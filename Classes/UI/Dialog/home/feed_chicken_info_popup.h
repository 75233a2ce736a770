// Who has cleaned the hero's pet house today.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CommonScrollLayer;
class CTTFLabel;

class CFeedChickenInfoPopup : public CommonLayer {
public:
    static constexpr char kLayout[] = "ui/config/home/ui_config_home_feed_chicken_info.xml";
    LAYOUT_CALLBACKS(CFeedChickenInfoPopup, CommonLayer);

    bool initAfterCreate() override;
    void renew() override;
    void backKeyPressed() override { setVisible(false); }

private:
    void btnCloseCallback(engine::Object*) { setVisible(false); }

    CommonScrollLayer* scroll_ = nullptr;
    CTTFLabel* text_ = nullptr;
};

}  // namespace Tarnhold
