// Payments that the server could not be told of: the line may have gone while the platform's own screen was
// shown. The profile keeps them until their hero is in a town again.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

// The number of the latest lead hero since the start: the platform may tell of his payment after he has left.
XString& payer();

void keepPayment(const XString& order, int amountHundredths);
void reportKeptPayments();  // the lead hero's

}  // namespace Tarnhold
