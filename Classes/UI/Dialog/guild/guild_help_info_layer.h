// The figures of the member who may help, as the server tells them. A child of the list of members.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/netpkt/packets_guild.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class GuildHelpInfoLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(GuildHelpInfoLayer, CommonFullScreenFuncLayer);
    static constexpr char kLayout[] = "ui/config/ui_config_guildhlep_info.xml";  // so spelt

    // Until they have come it shows the one before.
    void refresh(const NetPacket_GuildHelpInfo& helper);
    const NetPacket_GuildHelpInfo& getHelper() const { return shown_; }

    Tovic::MultDelegate<void(const XString& name)> called;

private:
    void btnSureHelp(engine::Object*) { called(shown_.name); }

    NetPacket_GuildHelpInfo shown_;
};

}  // namespace Tarnhold
