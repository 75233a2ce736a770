// Gives a chat line its label, its colour and its badge.
#include "Classes/UI/Dialog/chat/chat_look.h"

#include <algorithm>

#include "engine/texture_cache.h"

namespace Tarnhold {

namespace {

constexpr engine::Rgb kOwnColour{0, 255, 0};
constexpr int kBadgeWidth = 40;

int widthOf(const XString& text, const engine::TextStyle& style) {
    int width = 0, height = 0;
    engine::measureText(text, style.font, style.size, 0, width, height);
    return width;
}

}  // namespace

ChatLook lookOfChatLine(ChatType channel, const QXBaseChat::PrivateMsgUnit& line,
                        const engine::TextStyle& style) {
    ChatLook look{line.text, line.isSelf ? kOwnColour : ChatChannelColors[channel]};
    if (channel == Chat_System) return look;  // those come with their label

    XString label = QXBaseChat::labelOf(channel);
    if (line.vipLevel != 0 && !(channel == Chat_Private && line.isSelf)) {
        XString file;
        file.Format("icon/vip/v%u.png", line.vipLevel);
        look.badge = engine::textures().load(file);
        look.badgeX = float(widthOf(label, style));
        label += std::string(size_t(kBadgeWidth / std::max(1, widthOf(" ", style)) + 1), ' ').c_str();
    }
    // A row that a player could begin himself might pass for somebody else's line.
    look.text = label + asOneLine(line.text);
    return look;
}

XString asOneLine(const XString& text) {
    std::string line(text.view());
    std::ranges::replace_if(
        line, [](unsigned char byte) { return byte < ' '; }, ' ');
    return line.c_str();
}

}  // namespace Tarnhold
