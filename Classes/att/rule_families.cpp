// The one place where rule classes are registered.
#include "Classes/att/rule_families.h"

namespace Tarnhold {

// No family has a class yet, so every rule in the data is skipped. A class is added with
// `ItemEffector::Factory::GetInstance().Register<Class>(id, "display name")`.
void registerRuleFamilies() {}

}  // namespace Tarnhold
