// The hero claims his gifts, and takes up the offers to newcomers.
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/bits.h"
#include "Classes/common/servers_clock.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/requests/shops.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/activities/qx_subject_login_reward.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

constexpr unsigned kMostLoginGifts = 64;

bool testRoomForPrize(const QXHeroUnit& hero, const Prize& prize) {
    const ItemAttribute* item = ItemRef(prize.item).record;
    if (!item) return refuse("未找到物品据");
    return hero.Wallet_TestMergeOutStackItem(item, prize.count) == 0 || refuse("你的背包空间不足");
}

}  // namespace

// ---- For levels

bool QXHeroUnit::TestAwardLevelGift(unsigned row) const {
    const LevelGiftAtt* gift = rowOrNothing(activityTables().levelGifts, row);
    if (!gift) return false;
    if (hasBit(GetSingleValue(SingleValue_LevelAward), row)) return refuse("你已经领过这个等级的奖励了");
    const GoodsPtr goods = QXGoods::make(gift->item);
    return goods ? Wallet_TestUseGoods(goods) : refuse("未找到礼包数据");
}

bool QXHeroUnit::AwardLevelGift(unsigned row) {
    return TestAwardLevelGift(row) && sendRequest(kTakeLevelGift(int(row)));
}

bool QXHeroUnit::IsAwardLevel() const {
    const auto& gifts = activityTables().levelGifts;
    for (unsigned row = 0; row < gifts.size(); ++row) {
        if (gifts[row].heroLevel <= get_Level() && !hasBit(GetSingleValue(SingleValue_LevelAward), row))
            return true;
    }
    return false;
}

// ---- For the days on which he has played

bool QXHeroUnit::TestAwardTotalLoginGift(unsigned row) const {
    const TotalLoginGiftAtt* gift = rowOrNothing(activityTables().totalLoginGifts, row);
    if (!gift || row >= kMostLoginGifts || GetSingleValue(SingleValue_LoginDays) < unsigned(gift->days))
        return false;
    if (gift->prize.count == 0 || !gift->prize.item) return refuse("错误的奖品数据");
    if (hasBit(GetSingleValueUint64(SingleValueUint64_TotalLoginAward), row))
        return refuse("你已经领过这个奖励了");
    return testRoomForPrize(*this, gift->prize);
}

bool QXHeroUnit::AwardTotalLoginGift(unsigned row) {
    return TestAwardTotalLoginGift(row) && sendAndLog(kTakeTotalLoginGift(int(row)), Log_LoginGift, row);
}

bool QXHeroUnit::TestGetAwardGoods() const {
    const auto& gifts = activityTables().totalLoginGifts;
    const uint64_t taken = GetSingleValueUint64(SingleValueUint64_TotalLoginAward);
    for (unsigned row = 0; row < gifts.size() && row < kMostLoginGifts; ++row) {
        if (unsigned(gifts[row].days) <= GetSingleValue(SingleValue_LoginDays) && !hasBit(taken, row))
            return true;
    }
    return false;
}

// The first time on a device he is spared the dialog.
bool QXHeroUnit::TestAwardGet() {
    if (!loginRewardSubject || !loginRewardSubject->GetShowAwardFlg()) return false;
    XmlNode& profile = game().profileDoc;
    const XString key = "AwardGet" + ProfileStep();
    if (atoi(profile.FindAttribValueEx(key)) == 0) {
        profile.AddAttribEx(key) = "1";
        return false;
    }
    if (TestGetAwardGoods()) return true;
    loginRewardSubject->SetShowAwardFlg(true);
    return false;
}

void QXHeroUnit::ShowLandReward() {
    if (loginRewardSubject) loginRewardSubject->OpenLandLayer();
}

// ---- For ranks, achievements and codes

bool QXHeroUnit::TestAwardTopListGift(const _GUID& item) const {
    return item ? testRoomForPrize(*this, {item, 1}) : refuse("错误的奖品数据");
}

bool QXHeroUnit::AwardTopListGift(const _GUID& item) {
    return ItemRef(item).record;
}

bool QXHeroUnit::AwardAchievementGift(unsigned type, int step) {
    NetPacket_AchievementAwardGift request;
    request.type = type;
    request.step = unsigned(step);
    request.result = request.invalid;
    return sendRequest(request);
}

bool QXHeroUnit::SubmitRedeemCode(const XString& code) {
    return !code.IsEmpty() && sendRequest(kRedeemCode(code));
}

// ---- For recharging

void _ChargeReturnGold(unsigned amount, ChargeReturnAtt& out) {
    const auto& rows = vipTables().chargeReturns;
    const auto reached = std::find_if(rows.rbegin(), rows.rend(), [&](const ChargeReturnAtt& row) {
        return row.threshold <= int64_t(amount);
    });
    if (reached != rows.rend()) {
        out = *reached;
    } else {
        out = {0, rows.empty() ? 0 : int(int64_t(amount) * rows[0].returnedGold / 100)};
    }
}

bool QXHeroUnit::IsGetChargeRtDay() const {
    return secondsNow() <= 0 || monthGetPayTime == 0 ||
           serverDay(serversTime()) != serverDay(monthGetPayTime);
}

// ---- For newcomers

void QXHeroUnit::NewbieActivity_QueryLastSecs() const {
    sendUntilAnswered(kAskForNewbieTime());
}

void QXHeroUnit::NewbieActivity_QueryReward() {
    sendUntilAnswered(kAskForChargeRecords());
}

bool QXHeroUnit::NewbieActivity_ReturnCharge(unsigned tier) {
    const NewbieReturnChargeAtt* row = rowOrNothing(vipTables().NewbieReturnCharge, tier);
    if (!row) return false;
    if (tier != newbieCharge) return refuse("需要先完成前一档的反馈");
    return testPay(Money_Gold, row->gold) && sendRequest(kReturnCharge(int(tier)));
}

bool QXHeroUnit::NewbieActivity_TestBuyGoods(unsigned id, bool checkGold) const {
    if (hasBitOrLast(uint32_t(newbieGoods), id)) return refuse("已经购买过该商品了", 2);
    const NewbieSaleAttribute* offer = theAtt.table<NewbieSaleAttribute>().find(id);
    if (!offer || offer->count == 0 || offer->price == 0 || !offer->GetItemAtt()) return false;
    if (checkGold && !testPay(Money_Gold, offer->price)) return false;
    return Wallet_TestMergeItem(offer->GetItemAtt(), int(offer->count)) == 0 || refuse("您的背包已满", 2);
}

bool QXHeroUnit::NewbieActivity_BuyGoods(unsigned id) {
    return NewbieActivity_TestBuyGoods(id, true) && sendRequest(kBuyNewbieGoods(int(id)));
}

const TreasureItemSetAttribute* QXHeroUnit::getTreasureItemSet(unsigned level) {
    const TreasureItemSetAttribute* before = nullptr;
    for (const TreasureItemSetAttribute& set : theAtt.table<TreasureItemSetAttribute>()) {
        if (set.level > level) return before;
        before = &set;
    }
    return nullptr;
}

}  // namespace Tarnhold
