// The figures of the member who may help, as the server tells them, and the way to call him. A child of the
// list of members.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/netpkt/packets_guild.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class GuildHelpInfoLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(GuildHelpInfoLayer, CommonFullScreenFuncLayer);
    static constexpr char kLayout[] = "ui/config/ui_config_guildhlep_info.xml";  // so spelt

    void ask(const XString& name);  // nobody can be called until his figures have come
    void refresh(const NetPacket_GuildHelpInfo& helper);

    Tovic::MultDelegate<void(const NetPacket_GuildHelpInfo& helper)> called;

private:
    bool isWaiting() const { return !asked_.IsEmpty(); }
    void show(const NetPacket_GuildHelpInfo& helper);
    void btnSureHelp(engine::Object*) { called(shown_); }

    XString asked_;  // whose figures are on their way
    NetPacket_GuildHelpInfo shown_;
};

}  // namespace Tarnhold
