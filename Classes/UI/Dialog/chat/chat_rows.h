// A chat line as it is typed, and the rows that it takes in a list.
#pragma once

#include <vector>

#include "Classes/UI/Dialog/chat/chat_look.h"

namespace Tarnhold {

class CTextField;
class MsgUnitCtl;

// Lines are written in the font in which they are typed.
engine::TextStyle styleTypedIn(const CTextField* field);
// Sends it, unless it is empty. It is shown when the server has sent it back.
void sayTypedLine(CTextField& field, ChatType channel, const XString& partner = {});

// One row for each part of the line that fits the width; the first has the badge.
std::vector<MsgUnitCtl*> makeChatRows(const ChatLook& look, const engine::TextStyle& style, float width);
// As much of the text as fits one.
MsgUnitCtl* makeChatRow(const engine::TextHead& cut, engine::TextStyle style, float width);

}  // namespace Tarnhold
