// A page of the guild dialog, which has a line in the table of guild_layer.cpp. It is built when it is first
// shown.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

enum class GuildEvent : int;

class GuildPage : public CommonLayer {
public:
    // Also while it is hidden.
    virtual void OnGuildChanged(GuildEvent event, int value, const XString& text) = 0;
};

}  // namespace Tarnhold
