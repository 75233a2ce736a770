// A new guild gets its name, for gold.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CreateGuildLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr const char* kLayout = "ui/config/society/ui_config_guild_createnew.xml";
    LAYOUT_CALLBACKS(CreateGuildLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;

private:
    void Confirm(engine::Object* sender);
};

}  // namespace Tarnhold
