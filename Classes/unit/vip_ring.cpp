#include "Classes/unit/vip_ring.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/unit/qx_unit.h"

namespace Tarnhold {

namespace {

constexpr int kOverFigure = 1000;

}  // namespace

void showVipRing(QXUnit& unit, unsigned vipLevel) {
    const XString& file = uiXml().VipRingImgPath[int64_t(vipLevel) - 1];
    unit.AddEffect("vip_effect", file, EffectPlace::Foot, kOverFigure);
}

}  // namespace Tarnhold
