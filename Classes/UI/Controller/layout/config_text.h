// A text of the client's configuration, in the player's language.
#pragma once

#include "Classes/app/GameApp.h"
#include "Classes/att/text_forms.h"

namespace Tarnhold {

inline XString configText(const XString& key) {
    return ConvertLanguageString(gameApp().configDoc.FindAttribValueEx(key));
}

}  // namespace Tarnhold
