// Changing the hero's outfit, and what outfits add to his figures.
#include "Classes/subject/hero/qx_subject_fashion.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {
namespace {

constexpr int kBestFashion = 3;

}  // namespace

int QXFashionSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields(node, load).decimal("FashionTypeByItem", fashionTypeByItem);
    if (load) UpdateBDByFashion();
    return 1;
}

QXFashionSubject::ChangeResult QXFashionSubject::_TestChangeFashionRtType(unsigned fashion) const {
    const FashionAttribute* record = FashionAttribute::find(owner_->get_Profession(), int(fashion));
    if (!record) return NoSuchFashion;
    if (fashion == owner_->fashionClassify) return AlreadyWorn;
    const bool isGift = int(fashion) == fashionTypeByItem;
    return isGift || unsigned(owner_->get_VipLevel()) >= record->vipLevel ? Allowed : VipTooLow;
}

bool QXFashionSubject::TestChangeFashion(unsigned fashion) const {
    const ChangeResult result = _TestChangeFashionRtType(fashion);
    if (result == NoSuchFashion) toast("没找到该时装");
    if (result == AlreadyWorn) logLine("%s", translate("同一件时装！"));
    if (result == VipTooLow) logLine("%s", translate("VIP 等级不够!"));
    return result == Allowed;
}

bool QXFashionSubject::ChangeFashion(unsigned fashion) {
    return TestChangeFashion(fashion) && sendRequest(kChangeFashion(int32_t(fashion)));
}

bool QXFashionSubject::ChangeFashionByItem(int fashion) {
    if (fashion < 1 || fashion > kBestFashion) return false;
    ChangeFashion(unsigned(fashion));
    fashionTypeByItem = fashion;
    return true;
}

const FashionAttribute* QXFashionSubject::bestRecordAt(int vipLevel) {
    const auto& records = theAtt.table<FashionAttribute>();
    for (int fashion = kBestFashion; fashion > 0; --fashion) {
        const FashionAttribute* record = records.find(uint32_t(fashion + 1));
        if (record && vipLevel >= int(record->vipLevel)) return record;
    }
    return records.find(1u);
}

void QXFashionSubject::UpdateBDByFashion() {
    if (!owner_) return;
    const size_t vipLevel = std::min<size_t>(unsigned(owner_->get_VipLevel()), vipTables().vipLevels.size());
    const FashionAttribute* best = bestRecordAt(int(vipLevel));
    FlushFashionBD(best ? int(best->ID) - 1 : 0);
}

void QXFashionSubject::FlushFashionBD(int fashion) {
    if (!owner_) return;
    const FashionAttribute* record = FashionAttribute::find(owner_->get_Profession(), fashion);
    if (!record) FashionAttribute::logMissing(owner_->get_Profession(), fashion);
    battleShare = record ? record->stats : BattleData();
    StrikeDirty(this);
}

}  // namespace Tarnhold
