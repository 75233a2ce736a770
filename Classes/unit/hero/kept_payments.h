// The profile keeps each payment until the server has answered the news of it: the line may have gone while
// the platform's own screen was shown, even if nobody has noticed yet. Then it is told again when its hero is
// in a town.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

// The number of the latest lead hero since the start.
XString& payer();

void paymentBegins();  // the lead hero's: the platform may tell of its end after another has come
void keepPayment(const XString& order, int amountHundredths);
void reportKeptPayments();  // the lead hero's

}  // namespace Tarnhold
