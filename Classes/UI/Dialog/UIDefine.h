// How amounts and times are worded for the player.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

XString MoneyConvert(int amount);            // "99999", "10万"
XString TimeConvert_Word(unsigned seconds);  // "1分30秒", "1小时1分"; empty for 0

}  // namespace Tarnhold
