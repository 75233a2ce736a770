// How often the hero's state was renewed as a whole, not change by change. Every layer that is seen compares,
// and follows by itself.
#pragma once

namespace Tarnhold {

inline unsigned stateRenewals = 0;  // the server has told a subject anew, or a day has begun
inline unsigned lineRenewals = 0;   // after a lost line all has come that the server tells unasked

}  // namespace Tarnhold
