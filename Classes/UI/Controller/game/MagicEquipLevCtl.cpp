#include "Classes/UI/Controller/game/MagicEquipLevCtl.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "engine/sprite.h"
#include "foundation/translate.h"

namespace Tarnhold {

bool MagicEquipLevCtl::onAfterChildPrepared() {
    auto *dim = find<engine::Sprite>(kDimStarTag), *lit = find<engine::Sprite>(kLitStarTag);
    if (!dim || !lit || !dim->getTexture() || !lit->getTexture()) return false;
    dim_ = dim;
    lit_ = lit;
    const float step = dim->getContentSize().width * dim->getScaleX();
    for (unsigned i = 0; i < kStars; ++i) {
        auto* star = engine::Sprite::create(dim->getTexture());
        star->setScale(dim->getScaleX(), dim->getScaleY());
        star->setPosition(dim->getPosition() + engine::Point{float(i) * step, 0});
        addChild(star, 0, kFirstStarTag + int(i));
    }
    return true;
}

bool MagicEquipLevCtl::setData(unsigned level) {
    for (unsigned i = 0; dim_ && i < kStars; ++i) {
        if (auto* star = find<engine::Sprite>(kFirstStarTag + int(i)))
            star->setTexture((i < level % kLevelsPerStage ? lit_ : dim_)->getTexture());
    }
    setPartText(this, kStageTag, translateFormat("%d阶", int(level / kLevelsPerStage + 1)));
    return true;
}

}  // namespace Tarnhold
