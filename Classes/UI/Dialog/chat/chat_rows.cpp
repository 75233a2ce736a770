#include "Classes/UI/Dialog/chat/chat_rows.h"

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/game/rows/MsgUnitCtl.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/sprite.h"

namespace Tarnhold {

using namespace engine;

namespace {

constexpr float kPadding = 4;
constexpr char kInset[] = "        ";
constexpr size_t kMostRowsOfALine = 12;  // far more than can be typed: only a flood is cut

void addBadge(Node& row, const ChatLook& look) {
    if (!look.badge) return;
    Sprite* badge = Sprite::create(look.badge);
    badge->setAnchorPoint({});
    badge->setPosition({look.badgeX, 0});
    row.addChild(badge, ChatLook::kBadgeZ, ChatLook::kBadgeTag);
}

}  // namespace

TextStyle styleTypedIn(const CTextField* field) {
    const TextStyle typed = field ? field->getInnerField()->getStyle() : TextStyle();
    return {.font = typed.font, .size = typed.size, .vertical = Vertical::centre};
}

void sayTypedLine(CTextField& field, ChatType channel, const XString& partner) {
    const auto hero = leadHero();
    if (!hero || !field.hasContentExceptHold()) return;
    XString text = field.getString();
    text.TrimLeft();
    text.TrimRight();
    if (text.IsEmpty()) return;
    hero->chat->Chat_sayMsg(channel, text, partner);
    field.setString("");
}

// What goes on in the next row is set in: blanks lead there, and it could pass for somebody else's line.
std::vector<MsgUnitCtl*> makeChatRows(const ChatLook& look, const TextStyle& style, float width) {
    std::vector<MsgUnitCtl*> rows;
    const float inset = fitText(kInset, style.font, style.size, width).size.width;
    for (XString rest = look.text; !rest.IsEmpty() && rows.size() < kMostRowsOfALine;) {
        TextHead cut = fitText(rest, style.font, style.size, rows.empty() ? width : width - inset);
        rest = cut.rest;
        if (!rows.empty()) cut.head = kInset + cut.head;
        MsgUnitCtl* row = makeChatRow(cut, style, width);
        row->setColor(look.colour);
        row->continuesLine = !rows.empty();
        if (!row->continuesLine) addBadge(*row, look);
        rows.push_back(row);
    }
    return rows;
}

MsgUnitCtl* makeChatRow(const TextHead& cut, TextStyle style, float width) {
    style.box = {width, cut.size.height + kPadding};
    auto* row = make<MsgUnitCtl>(cut.head, style);
    row->textEnd = cut.size.width + kPadding;
    return row;
}

}  // namespace Tarnhold
