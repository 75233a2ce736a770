// What can be done with the player whose chat line was tapped.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class ChatBtnsLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(ChatBtnsLayer, CommonLayer);

    void setVisible(bool visible) override;  // the buttons pop in one after the other

    XString targetName;

private:
    void btnDetailCallback(engine::Object* sender);
    void btnChatCallback(engine::Object* sender);
    void btnFriendCallback(engine::Object* sender);
    void btnPKCallback(engine::Object* sender);
};

}  // namespace Tarnhold
