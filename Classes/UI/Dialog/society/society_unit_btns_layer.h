// What can be done with a listed player: the buttons that come over his row.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class SocietyLayer;
class SocietyUnitLayer;

class SocietyUnitBtnsLayer : public CommonLayer {
public:
    static constexpr const char* kLayout = "ui/config/society/ui_config_society_grid_unit_btns.xml";
    LAYOUT_CALLBACKS(SocietyUnitBtnsLayer, CommonLayer);

    void setRelativeUnit(const SocietyUnitLayer* row);  // none hides them
    XString getPlayer() const { return isVisible() ? player_ : XString(); }

    // It covers the screen, so a finger beside the buttons closes it and does nothing else.
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
    void backKeyPressed() override { setVisible(false); }

private:
    SocietyLayer* dialog() const;
    void resetBtns();

    void btnTalk(engine::Object* sender);
    void btnDetail(engine::Object* sender);
    void btnRemove(engine::Object* sender);
    void btnFarm(engine::Object* sender);
    void btnSort(engine::Object* /*sender*/) { setVisible(false); }

    XString player_;  // not his row, which may go at any time
};

}  // namespace Tarnhold
