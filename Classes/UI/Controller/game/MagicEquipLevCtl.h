// The level of a magic equipment as a stage and up to five stars.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"

namespace engine {
class Sprite;
}

namespace Tarnhold {

// "magicequip_lev_ctl".
class MagicEquipLevCtl : public CommonNode {
public:
    enum Tag { kStageTag = 1, kDimStarTag = 2, kLitStarTag = 3, kFirstStarTag = 5 };
    static constexpr unsigned kStars = 5, kLevelsPerStage = kStars + 1;

    bool onAfterChildPrepared();  // makes the stars; false without the two that they are made from
    bool setData(unsigned level);

private:
    engine::Sprite *dim_ = nullptr, *lit_ = nullptr;
};

}  // namespace Tarnhold
