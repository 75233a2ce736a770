// The profile keeps each payment until the server has answered the news of it: the line may have gone while
// the platform's own screen was shown, even if nobody has noticed yet. Then it is told again when its hero is
// in a town.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

// The number of the latest lead hero since the start: the platform may tell of his payment after he has left.
XString& payer();

void keepPayment(const XString& order, int amountHundredths);
void reportKeptPayments();  // the lead hero's

}  // namespace Tarnhold
