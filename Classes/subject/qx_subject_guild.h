// The hero's membership of a guild.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

class QXGuildSubject {
public:
    bool HasGuild() const { return guildName != ""; }
    XString GetGuildName() const { return guildName; }

    XString guildName;
};

}  // namespace Tarnhold
