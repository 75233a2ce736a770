// A member who could help, the common control "guild_help_info".
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "foundation/delegate.h"

namespace Tarnhold {

struct QXGuildMemberInfo;

class GuildHelpUnit : public CommonNode, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(GuildHelpUnit, CallbackNodeProtocol);

    void refresh(const QXGuildMemberInfo& member);

    Tovic::MultDelegate<void(const XString& name)> clickEvent;

private:
    void btnClick(engine::Object*);

    XString name_;
};

}  // namespace Tarnhold
