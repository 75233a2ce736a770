// A server in the list of servers: its name and its badges. A tap chooses it.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class ServerListUnitCtl : public CommonNode, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(ServerListUnitCtl, CallbackNodeProtocol);

    void setData(const XString& name, uint8_t state);
    void setServerState(uint8_t state);  // the low four bits tell its load, the high four a special mark

private:
    void btnServerUnitCallback(engine::Object* sender);

    XString name_;
};

}  // namespace Tarnhold
