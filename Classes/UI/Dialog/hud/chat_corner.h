// The chat on the town's HUD: its button, the strip with the latest lines, and the dialog that both open.
#pragma once

#include "engine/node.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class ChatLayer;
class CommonLayer;

class ChatCorner : public engine::Node {
public:
    void findButton(const CommonLayer& hud);
    void buildStrips(CommonLayer& hud);  // which does without any that cannot be built
    bool buildDialog(CommonLayer& hud);  // false without it
    void listenToHero();
    void show(bool shown);
    ChatLayer* prepareDialog();  // at the private channel when the button flashes

    void runChatAnimate();
    void stopChatAnimate(const XString& name);  // if the flash is for this sender; an empty name: for any

    engine::Node *button = nullptr, *strip = nullptr;

private:
    void onPrivateMessage(const XString& sender);

    engine::Point buttonHome_, stripHome_;
    ChatLayer* dialog_ = nullptr;
    bool flashes_ = false;
    XString sender_;  // whose private message makes the button flash
    Tovic::Subscriptions subscriptions_;
};

}  // namespace Tarnhold
