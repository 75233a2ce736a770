// The attributes of an AI record.
#include "Classes/att/battle_ai_attribute.h"

#include <algorithm>

namespace Tarnhold {

void BattleAIAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    BattleAIAction::readSlots(x, actions);
    x.children("bt", phases);
    if (x.reads) std::ranges::stable_sort(phases, std::greater(), &BTShowRule::life);
}

}  // namespace Tarnhold
