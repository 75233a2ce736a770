// A player in the hero's list of friends or on his blacklist.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class SocietyLayer;
struct SocietyAttribute;

class SocietyUnitLayer : public CommonLayer {
public:
    static constexpr const char* kLayout = "ui/config/society/ui_config_society_grid_unit.xml";
    static constexpr int kHeadTag = 1;  // the button on which the dialog's other buttons come to lie
    LAYOUT_CALLBACKS(SocietyUnitLayer, CommonLayer);

    void setDialog(SocietyLayer* dialog) { dialog_ = dialog; }  // before it is filled
    void updateSocietyAttribute(const XString& name, const SocietyAttribute& record);
    const XString& getPlayerName() const { return name_; }

private:
    void callback(engine::Object* sender);
    void btnInteract(engine::Object* sender);
    void showHead(const SocietyAttribute& record);

    SocietyLayer* dialog_ = nullptr;
    XString name_;
};

}  // namespace Tarnhold
