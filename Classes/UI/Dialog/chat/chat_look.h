// How a chat line looks, in the chat dialog and on the HUD alike.
#pragma once

#include "Classes/unit/hero/qx_chat.h"
#include "engine/label.h"

namespace Tarnhold {

// Of other players' lines, by ChatType.
constexpr engine::Rgb ChatChannelColors[] = {
    {94, 242, 251}, {197, 46, 203}, {254, 162, 223}, {249, 251, 101}};

struct ChatLook {
    static constexpr int kBadgeZ = 1, kBadgeTag = 100;  // in its row

    XString text;  // with the channel's label, and behind that room for the badge
    engine::Rgb colour;
    engine::Texture* badge = nullptr;  // of the sender's VIP level
    float badgeX = 0;
};

ChatLook lookOfChatLine(ChatType channel, const QXBaseChat::PrivateMsgUnit& line,
                        const engine::TextStyle& style);

// With blanks in place of line feeds and other control characters.
XString asOneLine(const XString& text);

}  // namespace Tarnhold
