// How a notice is shown.
#include "Classes/UI/Dialog/hud/notices.h"

#include "engine/actions.h"

namespace Tarnhold {

void playNotice(IconValueCtl& notice, engine::Point place, float scale, engine::Action* course) {
    notice.stopAllActions();
    notice.setPosition(place);
    notice.setScale(scale);
    notice.setOpacity(0);
    notice.setVisible(true);
    notice.runAction(engine::Sequence::create(course, engine::Hide::create()));
}

}  // namespace Tarnhold
