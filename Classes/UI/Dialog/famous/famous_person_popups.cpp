// The layouts are ui_config_famousmeet.xml and ui_config_famousvisitinfo.xml.
#include "Classes/UI/Dialog/famous/famous_person_popups.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/row_lookup.h"
#include "Classes/unit/qx_famousunit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kHeadTag = 1003,
    kNameTag = 1004,
    kDescriptionTag = 1005,
    kSourceTag = 1019,
    kFrameTag = 2000,
    kFriendTags = 2005,
    kGoodsTag = 10210,
};
enum FriendTag { kFriendFrameTag = 1, kDynastyTag = 5, kFriendHeadTag = 6, kFriendNameTag = 7 };
constexpr int kLabelTag = 1, kFriends = 2;
enum Source : uint32_t { kByMission, kByVisit };

void showPerson(const CommonLayer& popup, const FamousAttribute& record) {
    NodeUtil::createBgImage(popup.find(kFrameTag), CFamousLayer::getHeadFrame(record.quality));
    NodeUtil::createBgImage(popup.find(kHeadTag), record.icon);
    CFamousLayer::showName(&popup, kNameTag, record);
    setPartText(&popup, kDescriptionTag, record.description);
}

}  // namespace

// ---- A meeting

const CallbackTable<CFamousMeetLayer> CFamousMeetLayer::callbacks = {
    {"btnOk", &CFamousMeetLayer::btnCloseCallback},
};

void CFamousMeetLayer::SetFamousUnit(const QXFamousUnit& person) {
    record_ = person.record;
}

void CFamousMeetLayer::setVisible(bool visible) {
    if (visible && record_) showPerson(*this, *record_);
    CommonFullScreenFuncLayer::setVisible(visible);
}

// ---- A visit

bool CFamousVisitInfoLayer::initAfterCreate() {
    findOrMake(goods_, kGoodsTag);
    return true;
}

void CFamousVisitInfoLayer::SetFamousID(const _GUID& person) {
    record_ = CFamousPersonSubject::getAttriFamous(person);
}

void CFamousVisitInfoLayer::setVisible(bool visible) {
    if (visible && record_) {
        showPerson(*this, *record_);
        showSource();
        for (int place = 0; place < kFriends; ++place)
            showFriend(place);
        showGoods();
    }
    CommonFullScreenFuncLayer::setVisible(visible);
}

void CFamousVisitInfoLayer::showSource() {
    const auto* mission = theAtt.table<MissionAttribute>().find(record_->sourceId);
    const auto* guide = theAtt.table<FamousAttribute>().find(record_->sourceId);
    XString text;
    if (record_->sourceType == kByMission && mission)
        text = translateFormat("(任务:%s)结识(%s)", mission->Name.c_str(), record_->Name.c_str());
    if (record_->sourceType == kByVisit && guide)
        text = translateFormat("(名人:%s)结识(%s)", guide->Name.c_str(), record_->Name.c_str());
    setPartText(find(kSourceTag), kLabelTag, text);
}

// A place without a friend is empty.
void CFamousVisitInfoLayer::showFriend(int place) {
    const FamousGuid* entry = rowOrNothing(record_->related, place);
    const FamousAttribute* other = entry ? CFamousPersonSubject::getAttriFamous(entry->famous) : nullptr;
    const engine::Node* panel = find(kFriendTags + place);
    const engine::Node* dynasty = findControl(panel, kDynastyTag);
    NodeUtil::createBgImage(findControl(panel, kFriendFrameTag),
                            other ? CFamousLayer::getHeadFrame(other->quality) : XString());
    NodeUtil::createBgImage(findControl(panel, kFriendHeadTag), other ? other->icon : XString());
    setPartText(dynasty, kLabelTag, other ? CFamousPersonSubject::dynastyName(other->dynasty) : XString());
    setPartText(panel, kFriendNameTag, other ? other->Name : XString());
    if (!other) return;
    tintPart(dynasty, kLabelTag, CFamousLayer::GetColorByQuality(other->quality));
    tintPart(panel, kFriendNameTag, CFamousLayer::GetColorByQuality(other->quality));
}

void CFamousVisitInfoLayer::showGoods() {
    goods_->clear();
    for (const FamousGoods& goods : record_->goods) {
        auto* icon = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon");
        if (!icon) return;
        icon->setItemAttGuid(goods.goods);
        icon->setIconClassify(ItemIcon_Display);
        goods_->addUnit(icon, CommonPageScroll::kAppend, false, false);
    }
    goods_->placePages(true, true, 0);
}

}  // namespace Tarnhold
