/*
 * Fills one server row from a name and a state byte, and hands the stored name to the app when the
 * row is tapped. The byte is split into two badge numbers, and a badge is shown only if a picture
 * path can be formed for its number.
 */
#include "Classes/UI/Controller/game/rows/ServerListUnitCtl.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/app/GameApp.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kNameTag = 2, kStateTag = 3, kMarkTag = 4, kMarkTrimTag = 102 };

bool showBadge(const engine::Node* row, Tag tag, PathFormat family, int number) {
    const XString path = formatPath(family, number);
    if (path.IsEmpty()) {
        logLine("ServerListUnitCtl::setData : not find strFormatPath of ServerSelect_%s",
                tag == kStateTag ? "State" : "Special");
        return false;
    }
    showPartPicture(row, tag, path);
    return true;
}

}  // namespace

const CallbackTable<ServerListUnitCtl> ServerListUnitCtl::callbacks = {
    {"btnServer", &ServerListUnitCtl::btnServerUnitCallback},
};

void ServerListUnitCtl::setData(const XString& name, uint8_t state) {
    name_ = name;
    // The placeholder is only drawn: name_ keeps the empty name, and that is what a tap would pass
    // on.
    setPartText(this, kNameTag, name.IsEmpty() ? XString(translate("无")) : name);
    setServerState(state);
}

void ServerListUnitCtl::setServerState(uint8_t state) {
    // All badges go first, so that one from an earlier state can't outlast a state that lacks it.
    for (int tag : {kStateTag, kMarkTag, kMarkTrimTag})
        showPart(this, tag, false);
    if (showBadge(this, kStateTag, PathFormat::ServerState, state & 0xF)) logLine("nState = %d", state);
    // A state of 0x23 gives load 3 and mark 2. Mark 0 means none and is not looked up; the trim
    // appears only along with its mark.
    if (const int mark = state >> 4; mark && showBadge(this, kMarkTag, PathFormat::ServerMark, mark))
        showPart(this, kMarkTrimTag, true);
}

void ServerListUnitCtl::btnServerUnitCallback(engine::Object*) {
    gameApp().chooseServer(name_);
}

}  // namespace Tarnhold
