#include "Classes/UI/Controller/controls/claim_stamp.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/map/shape_function.h"
#include "engine/actions.h"

namespace Tarnhold {

void stampDown(engine::Node& mark) {
    mark.setScale(2);
    mark.runAction(engine::Ease::in(engine::ScaleTo::create(0.5f, 1), 5));
}

void stampDown(engine::Node& mark, engine::Node& audience) {
    constexpr unsigned kClaimEffect = 4;
    stampDown(mark);
    const engine::Point place = audience.toNode(mark.getParent()->toWorld(mark.getPosition()));
    ShapeFunction::AddDelayRemoveShape(&audience, uiXml().ImgPath[kClaimEffect], place, 1000, 1, false);
}

}  // namespace Tarnhold
