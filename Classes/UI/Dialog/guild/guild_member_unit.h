// A row of the guild's members, the common control "guild_mem_unit".
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "foundation/xstring.h"

namespace Tarnhold {

struct QXGuildMemberInfo;

class GuildMemberUnit : public CommonClickedNode {
public:
    void initData(const QXGuildMemberInfo& member);
    const XString& getMemberName() const { return name_; }

private:
    XString name_;
};

}  // namespace Tarnhold
