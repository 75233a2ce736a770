// Donations of material for a skill of the guild. A child of the academy.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class GuildContributionLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(GuildContributionLayer, CommonFullScreenFuncLayer);
    static constexpr char kLayout[] = "ui/config/society/ui_config_guild_contribution.xml";

    bool initAfterCreate() override;
    void showFor(unsigned skillIndex);

private:
    void donate(unsigned row);
    void btnContribution0(engine::Object*) { donate(0); }
    void btnContribution1(engine::Object*) { donate(1); }
    void btnContribution2(engine::Object*) { donate(2); }

    unsigned skillIndex_ = 0;  // among the guild's
};

}  // namespace Tarnhold
