// The one place where rule classes are registered.
#include "Classes/att/rule_families.h"

namespace Tarnhold {

void registerRuleFamilies() {
    registerPopulaceFunctions();

    registerItemEffectors();

    registerSkillEffectors();

    // skill steps

    // AI actions

    // pass conditions

    // area effectors

    // entrance shows
}

}  // namespace Tarnhold
