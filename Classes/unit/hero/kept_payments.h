// The profile keeps each payment until the server has answered the news of it: the line may have gone while
// the platform's own screen was shown, even if nobody has noticed yet. Over a new line it is told only once
// the server has shown that it knows the hero: any other would let it pass, and the gold would be lost.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

// The number of the latest lead hero since the start.
XString& payer();

// The lead hero's: the platform may tell of its end after another has come. 0: the store knows the price.
void paymentBegins(int yuan);
void keepPayment(const XString& order, int amountHundredths);
void reportKeptPayments();  // the lead hero's
void holdPayments();        // the line is new
void releasePayments();     // the server knows him

}  // namespace Tarnhold
