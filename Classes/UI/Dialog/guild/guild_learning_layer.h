// The guild's academy: its skills, what the chosen one does now and at its next level, and the way to donate
// material for it. A child of the guild's activity page.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonPageScroll;
class GuildContributionLayer;
class SkillAttribute;
class SkillIconCtl;

class CGuildLearningLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CGuildLearningLayer, CommonFullScreenFuncLayer);
    static constexpr char kLayout[] = "ui/config/society/ui_config_guild_learning.xml";

    bool initAfterCreate() override;
    void renew() override;
    void UpdateGuildInfo();  // shows the guild's level until a skill is chosen

private:
    SkillIconCtl* iconAt(unsigned index) const;
    void InitUi();
    void UpdateLock();
    void UpdateChoose(unsigned index);
    void UpdateSkillInfo(unsigned index);  // the server has changed it
    void UpdateUI(const SkillAttribute& skill);
    void btnContribution(engine::Object*);

    unsigned chosen_ = 0;  // among the guild's skills
    CommonPageScroll* icons_ = nullptr;
    GuildContributionLayer* donations_ = nullptr;  // from its first use on
    Tovic::Subscriptions clicks_, news_;
};

}  // namespace Tarnhold
