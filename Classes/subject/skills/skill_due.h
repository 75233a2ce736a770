// Which skills a hero could learn or raise now: for the marks on their icons and the red dots. These look
// only into the backpack.
#pragma once

#include <cstdint>
#include <span>

struct _GUID;

namespace Tarnhold {

class HeroParts;
class SkillAttribute;
enum SkillClassify : int32_t;

// The first levels of all lines of this kind that his profession can learn.
std::span<const _GUID> learnableLines(const HeroParts* hero, SkillClassify kind);
bool hasLevelAndItemsFor(const HeroParts& hero, const SkillAttribute* record);  // whatever it costs
bool canRaise(const HeroParts& hero, const SkillAttribute& present);            // he can pay it, too

}  // namespace Tarnhold
