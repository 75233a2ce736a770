// How amounts and times are worded for the player.
#include "Classes/UI/Dialog/UIDefine.h"

#include "foundation/translate.h"

namespace Tarnhold {

XString MoneyConvert(int amount) {
    if (amount >= 100'000) return translateFormat("%d万", amount / 10'000);
    XString text;
    text.Format("%d", amount);
    return text;
}

XString TimeConvert_Word(unsigned seconds) {
    const int hours = int(seconds / 3600), minutes = int(seconds % 3600 / 60), rest = int(seconds % 60);
    XString text;
    if (hours) text += translateFormat("%d小时", hours);
    if (minutes) text += translateFormat("%d分", minutes);
    if (!hours && rest) text += translateFormat("%d秒", rest);
    return text;
}

}  // namespace Tarnhold
