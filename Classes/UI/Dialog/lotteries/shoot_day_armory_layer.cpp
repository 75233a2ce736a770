#include "Classes/UI/Dialog/lotteries/shoot_day_armory_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/lotteries/shoot_day_units.h"
#include "Classes/att/row_lookup.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

bool ShootDayArmoryLayer::initAfterCreate() {
    constexpr int kPlacesTag = 1006, kPlaces = 3;
    findOrMake(places_, kPlacesTag);
    for (int i = 0; i < kPlaces; ++i) {
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<ArmoryUnitCtl>("common_shootsun_armory");
        if (!row) return false;
        row->SetUnit(i + 1, this);
        places_->addUnit(row, i, i, false);
    }
    places_->placeUnits(false);
    best_ = screens<LotteryScreens>().bestArchers.subscribe(
        [this](const NetPacket_ShootSunRecords& best) { RefreshData(best); });
    return true;
}

void ShootDayArmoryLayer::QueryArmoryDatas() {
    constexpr int kPointsTag = 1005;
    const auto shooting = leadSubject<QXShootSunSubject>();
    if (!shooting) return;
    shooting->SynchTop3List();
    WaitingNote::awaitAnswers(*this, places_);
    setPartText(this, kPointsTag, translateFormat("我的积分: %d", int(shooting->points)));
}

void ShootDayArmoryLayer::RefreshData(const NetPacket_ShootSunRecords& best) {
    for (size_t i = 0; i < places_->getUnits().size(); ++i) {
        auto* row = static_cast<ArmoryUnitCtl*>(places_->getUnit(int(i)));
        const auto* archer = rowOrNothing(best.records, int64_t(i));
        row->Refreshdata(archer ? archer->name : XString(translate("无")),
                         archer ? archer->itemOrProfession & 0xFF : 0);
    }
}

}  // namespace Tarnhold
