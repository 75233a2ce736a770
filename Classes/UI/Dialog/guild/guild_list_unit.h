// A row of the list of guilds, the common control "guild_list_unit".
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "foundation/xstring.h"

namespace Tarnhold {

struct GuildListNetDefine;
class QXGuildSubject;

class GuildListUnit : public CommonNode, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(GuildListUnit, CallbackNodeProtocol);

    // For the hero with that membership. The place counts from 0.
    void initData(int place, const GuildListNetDefine& guild, const QXGuildSubject& hero);

private:
    void setApplyBtnEnableState(bool canApply, bool applied);
    void setHundredWalkRankShow(const QXGuildSubject& hero);
    void btnApply(engine::Object* sender);

    XString name_;
};

}  // namespace Tarnhold
