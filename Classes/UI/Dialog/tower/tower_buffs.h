// How the time prison words what makes the hero stronger in it.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

class QXTimePrisionSubject;

// "攻击"; null for a stat that the prison doesn't raise.
const char* prisonStatName(int stat);

// "攻击：+2%", or "无" for such a stat.
XString prisonBuffText(int stat, int permille);

// All that he has today, in two lines at most.
XString prisonBuffsText(const QXTimePrisionSubject& prison);

}  // namespace Tarnhold
