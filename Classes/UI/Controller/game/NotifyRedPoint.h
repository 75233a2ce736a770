// The red dot on a button or tab behind which something waits for the player.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"

namespace Tarnhold {

// A round host has no corner: its dot sits further in.
enum CtrlShape : int { CtrlShape_Round = 1, CtrlShape_Square = 2 };

// The common control "notify_red_point". It is built without a parent and stays until it is removed.
class NotifyRedPoint : public Tagged<engine::Node> {
public:
    static constexpr int kTag = 99887766;

    // Attaches it to the host's top right corner.
    bool initialization(engine::Node* host, CtrlShape shape);
};

}  // namespace Tarnhold
