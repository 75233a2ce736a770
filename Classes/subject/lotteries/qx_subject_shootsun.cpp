// Shots, gifts and prizes of the luxury lottery.
#include "Classes/subject/lotteries/qx_subject_shootsun.h"

#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

constexpr unsigned kLogOneShot = 2, kLogTenShots = 3, kLogRedeem = 4;
constexpr int64_t kFirstGiftRow = 3;  // the rows before are for the best three players

}  // namespace

int QXShootSunSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    x("Free", freeShots)("Shoots", points)("FirstDrawLottery", firstDrawLottery);
    x("Award", giftsTaken)("redeemItem", itemsRedeemed)("NextStartTime", secondsToNextStart);
    if (load) secondsLeft = 0;
    return 1;
}

bool QXShootSunSubject::TestShoot(unsigned kind, bool checkGold) const {
    if (!owner_ || (owner_->lotteryDrawSubject && !owner_->lotteryDrawSubject->isOpen)) return false;
    const int* price = rowOrNothing(activityTables().LuxuryLotteryDrawCost, kind);
    return price && testDrawPrice(*owner_, *price, checkGold);
}

bool QXShootSunSubject::Shoot(unsigned kind) {
    return TestShoot(kind, true) &&
           sendAndLog(kShootSun(int(kind)), Log_Lotteries, kind == 0 ? kLogOneShot : kLogTenShots);
}

bool QXShootSunSubject::AwardGift(unsigned gift) {
    if (hasBitOrLast(uint32_t(giftsTaken), gift)) return refuse("已经领过这个奖品了");
    const ShootSunAwardAtt* row = rowOrNothing(activityTables().shootSunAwards, kFirstGiftRow + gift);
    if (!owner_ || !row) return false;
    if (points < unsigned(row->points)) return refuse("还未达到领取奖品的要求");
    const ItemAttribute* item = ItemRef(row->prize.item).record;
    if (!item) return refuse("奖品数据错误");
    if (owner_->unit().Wallet_TestMergeItem(item, row->prize.count) != 0) return refuse("背包放不下了");
    return sendRequest(kTakePointsGift(int(gift)));
}

bool QXShootSunSubject::TestRedeemItem(unsigned id) const {
    if (hasBit(uint32_t(itemsRedeemed), id)) return refuse("已经领过这个奖品了");
    const RedeemItemAttribute* offer = theAtt.table<RedeemItemAttribute>().find(id);
    if (!offer || !ItemRef(offer->prize()).record) return refuse("物品错误！");
    return int64_t(points) >= offer->points || refuse("积分不足！");
}

bool QXShootSunSubject::RedeemItem(unsigned id) {
    return TestRedeemItem(id) && sendAndLog(kRedeemPoints(int(id)), Log_Lotteries, kLogRedeem, id);
}

void QXShootSunSubject::SynchInfo() {
    sendUntilAnswered(kAskForShootSun());
}

void QXShootSunSubject::OnSynchInfo(const NetPacket_ShootSunInfo& info) {
    freeShots = info.freeShots;
    secondsLeft = info.secondsLeft;
    points = info.points;
    giftsTaken = info.giftsTaken;
    secondsToNextStart = info.secondsToNextStart;
}

void QXShootSunSubject::SynchTop3List() {
    sendUntilAnswered(kAskForBestArchers());
}

}  // namespace Tarnhold
