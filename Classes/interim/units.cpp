// Units know their record and their figure; the hero also knows his numbers and walks in straight lines.
#include "Classes/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/global_data.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/role/unit_move.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

// ---- the hero

void QXHeroUnit::MoveAndSend(engine::Point target, engine::Action* then) {
    unitMove.Init(target, then, this, true);
    gameApp().netSend(NetPacket_IntInt(107, int(target.x), int(target.y)));
}

}  // namespace Tarnhold
