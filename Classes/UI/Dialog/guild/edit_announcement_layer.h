// What the guild's members are to read.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class EditAnnouncementLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr const char* kLayout = "ui/config/society/ui_config_guild_edit_announcement.xml";
    LAYOUT_CALLBACKS(EditAnnouncementLayer, CommonFullScreenFuncLayer);

private:
    void EditConfirm(engine::Object* sender);
};

}  // namespace Tarnhold
