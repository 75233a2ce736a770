// A skill at one of its levels.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

enum SkillClassify : int32_t {
    SkillClassify_Active = 0,
    SkillClassify_Passive = 1,
    SkillClassify_Attach = 2,  // joined to an active skill
    SkillClassify_Item = 3,
    SkillClassify_XP = 5,
    SkillClassify_Famous = 6,  // a famous person's help
};

class SkillAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/SkillAttribute.xml", 0xC5FD66BB50FDFCB6};
};

}  // namespace Tarnhold
