// The members of the hero's guild, the strongest first: he may call one to help him in the chosen level. A
// child of the dialog of a stage's levels.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/LongList.h"
#include "Classes/netpkt/packets_guild.h"
#include "Classes/unit/qx_guild.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CBattleDLevelChooseLayer;
class GuildHelpInfoLayer;
class HeroParts;

class GuildHelpLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr char kLayout[] = "ui/config/ui_config_guildhelp.xml";

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void callbackVisibleFalse() override;
    void renew() override;
    void askAgain() override;

private:
    CBattleDLevelChooseLayer* levels() const;
    void onHelpClicked(const XString& name);
    void callHelper(const NetPacket_GuildHelpInfo& helper);
    void enterStage(HeroParts& hero);
    void lendFigures(HeroParts& hero);

    struct Call {
        NetPacket_GuildHelpInfo helper;
        unsigned level = 0;
        bool isAgreed = false;  // the member comes with the hero's next stage
    };
    std::optional<Call> call_;

    GuildHelpInfoLayer* helper_ = nullptr;  // from its first use on
    std::vector<QXGuildMemberInfo> members_;
    CommonPageScroll* list_ = nullptr;
    LongList rows_;
    Tovic::Subscriptions memberNews_, helpNews_;
};

}  // namespace Tarnhold
