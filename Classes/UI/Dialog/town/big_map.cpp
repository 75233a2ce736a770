#include "Classes/UI/Dialog/town/big_map.h"

#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_purpose.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/map/call_invoke_action.h"
#include "foundation/path.h"

namespace Tarnhold {

const CallbackTable<BigMap> BigMap::callbacks = {
    {"leaveCallback", &BigMap::leaveCallback},
};

bool BigMap::initAfterCreate() {
    using namespace engine::touch;
    setTouchFlags(kItemWord | kSlide | kSlideEnd);
    return true;
}

void BigMap::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (visible) scene_ = target_ = {};
}

// He sees what he has chosen before the map goes.
void BigMap::DelayNavigateTo(const XString& scene, const XString& target) {
    scene_ = _tovicFileGetRelativePathA("scene/", scene);
    target_ = target;
    runAction(callAfter(0.2f, {this, &BigMap::startMoveToTarget}));
}

void BigMap::startMoveToTarget() {
    for (const PopulaceAttribute& resident : theAtt.table<PopulaceAttribute>()) {
        if (resident.Name != target_ ||
            !std::ranges::count(resident.places, scene_, &PopulaceNavigate::scene))
            continue;
        NavigateRefPopulace reference{.target = resident.Guid};
        if (gameApp().NavigateToNpc(reference)) leaveCallback(nullptr);
        return;
    }
}

void BigMap::leaveCallback(engine::Object*) {
    gameApp().popTopmostUI(this);
}

}  // namespace Tarnhold
