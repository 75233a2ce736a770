// The one place where rule classes are registered.
#include "Classes/att/rule_families.h"

namespace Tarnhold {

void registerRuleFamilies() {
    registerPopulaceFunctions();
    registerItemEffectors();
    registerSkillEffectors();
    registerSkillActions();
    registerBattleAIActions();
    registerPassConditions();
    registerAreaEffectors();
    registerMonsterShowActions();
}

}  // namespace Tarnhold
