#include "Classes/unit/vip_ring.h"

#include "Classes/common/layout_parts.h"
#include "Classes/unit/qx_unit.h"

namespace Tarnhold {

namespace {

constexpr int kOverFigure = 1000;

}  // namespace

void showVipRing(QXUnit& unit, unsigned vipLevel) {
    unit.AddEffect("vip_effect", vipRingFile(vipLevel), EffectPlace::Foot, kOverFigure);
}

}  // namespace Tarnhold
