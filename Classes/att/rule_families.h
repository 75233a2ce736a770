// Makes the classes of all rule families known to their factories.
#pragma once

namespace Tarnhold {

// Call it at the launch, before anything reads a table: the factories have no lock.
void registerRuleFamilies();

// One for each family, defined beside its classes in Classes/rules/. A class is added with
// `Factory::GetInstance().Register<Class>(id, "display name")`.
void registerPopulaceFunctions();
void registerItemEffectors();
void registerSkillEffectors();
void registerSkillActions();
void registerBattleAIActions();
void registerPassConditions();
void registerAreaEffectors();
void registerMonsterShowActions();

}  // namespace Tarnhold
