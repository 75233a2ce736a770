// The pop-up that describes the skill with which a famous person assists.
#pragma once

#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"

namespace Tarnhold {

class SkillAttribute;

// It borrows five lines of the item's layout, in which everything is hidden to begin with.
class SkillDescCtl : public DescPanel {
public:
    static constexpr const char* kLayout = ItemDescCtl::kLayout;

    bool initAfterCreate() override;
    bool setSkill(const SkillAttribute* skill,
                  const engine::Node* anchor);  // shows it; false without a skill
};

}  // namespace Tarnhold
