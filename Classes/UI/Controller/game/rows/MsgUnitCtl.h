// One drawn row of a chat line. A click on it is meant for the player who wrote the line.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "engine/label.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class VoiceChatInfoCtl;

class MsgUnitCtl : public Clickable<engine::TextLabel> {
public:
    XString ownerName;  // in the first row of a line that has a sender
    bool continuesLine = false;
    float textEnd = 0;                  // where there is room behind its text
    VoiceChatInfoCtl* voice = nullptr;  // a child, in a spoken line
    Tovic::Subscription voiceClicks;
};

}  // namespace Tarnhold
