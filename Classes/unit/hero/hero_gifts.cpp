// The hero claims his gifts, and takes up the offers to newcomers.
#include "Classes/unit/hero/hero_gifts.h"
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

bool HeroGifts::TestAwardLevelGift(unsigned row) const {
    const LevelGiftAtt* gift = rowOrNothing(activityTables().levelGifts, row);
    if (!gift) return false;
    if (hasBit(hero_.GetSingleValue(SingleValue_LevelAward), row))
        return refuse("你已经领过这个等级的奖励了");
    const GoodsPtr goods = QXGoods::make(gift->item);
    return goods ? hero_.Wallet_TestUseGoods(goods) : refuse("未找到礼包数据");
}

bool HeroGifts::AwardLevelGift(unsigned row) {
    return TestAwardLevelGift(row) && sendRequest(kTakeLevelGift(int(row)));
}

bool HeroGifts::IsAwardLevel() const {
    const auto& gifts = activityTables().levelGifts;
    for (unsigned row = 0; row < gifts.size(); ++row) {
        if (gifts[row].heroLevel <= hero_.get_Level() &&
            !hasBit(hero_.GetSingleValue(SingleValue_LevelAward), row))
            return true;
    }
    return false;
}

// ---- For the days on which he has played

bool HeroGifts::TestAwardTotalLoginGift(unsigned row) const {
    const TotalLoginGiftAtt* gift = rowOrNothing(activityTables().totalLoginGifts, row);
    if (!gift || row >= kMostLoginGifts || hero_.GetSingleValue(SingleValue_LoginDays) < unsigned(gift->days))
        return false;
    if (gift->prize.count == 0 || !gift->prize.item) return refuse("错误的奖品数据");
    if (hasBit(hero_.GetSingleValueUint64(SingleValueUint64_TotalLoginAward), row))
        return refuse("你已经领过这个奖励了");
    return testRoomForPrize(hero_, gift->prize);
}

bool HeroGifts::AwardTotalLoginGift(unsigned row) {
    return TestAwardTotalLoginGift(row) && sendAndLog(kTakeTotalLoginGift(int(row)), Log_LoginGift, row);
}

bool HeroGifts::TestGetAwardGoods() const {
    const auto& gifts = activityTables().totalLoginGifts;
    const uint64_t taken = hero_.GetSingleValueUint64(SingleValueUint64_TotalLoginAward);
    for (unsigned row = 0; row < gifts.size() && row < kMostLoginGifts; ++row) {
        if (unsigned(gifts[row].days) <= hero_.GetSingleValue(SingleValue_LoginDays) && !hasBit(taken, row))
            return true;
    }
    return false;
}

// The first time on a device he is spared the dialog.
bool HeroGifts::TestAwardGet() {
    if (!hero_.loginRewardSubject || !hero_.loginRewardSubject->GetShowAwardFlg()) return false;
    XmlNode& profile = game().profileDoc;
    const XString key = "AwardGet" + hero_.ProfileStep();
    if (atoi(profile.FindAttribValueEx(key)) == 0) {
        profile.AddAttribEx(key) = "1";
        return false;
    }
    if (TestGetAwardGoods()) return true;
    hero_.loginRewardSubject->SetShowAwardFlg(true);
    return false;
}

void HeroGifts::ShowLandReward() {
    if (hero_.loginRewardSubject) hero_.loginRewardSubject->OpenLandLayer();
}

// ---- For ranks, achievements and codes

bool HeroGifts::TestAwardTopListGift(const _GUID& item) const {
    return item ? testRoomForPrize(hero_, {item, 1}) : refuse("错误的奖品数据");
}

bool HeroGifts::AwardTopListGift(const _GUID& item) {
    return ItemRef(item).record;
}

bool HeroGifts::AwardAchievementGift(unsigned type, int step) {
    NetPacket_AchievementAwardGift request;
    request.type = type;
    request.step = unsigned(step);
    request.result = request.invalid;
    return sendRequest(request);
}

bool HeroGifts::SubmitRedeemCode(const XString& code) {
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

bool HeroGifts::IsHaveChargeFlag(unsigned flags) const {
    return hero_.payFlags & flags;
}

bool HeroGifts::IsGetChargeRtDay() const {
    return secondsNow() <= 0 || hero_.monthGetPayTime == 0 ||
           serverDay(serversTime()) != serverDay(hero_.monthGetPayTime);
}

// ---- For newcomers

void HeroGifts::NewbieActivity_QueryLastSecs() const {
    sendUntilAnswered(kAskForNewbieTime());
}

void HeroGifts::NewbieActivity_QueryReward() {
    sendUntilAnswered(kAskForChargeRecords());
}

bool HeroGifts::NewbieActivity_ReturnCharge(unsigned tier) {
    const NewbieReturnChargeAtt* row = rowOrNothing(vipTables().NewbieReturnCharge, tier);
    if (!row) return false;
    if (tier != hero_.newbieCharge) return refuse("需要先完成前一档的反馈");
    return hero_.testPay(Money_Gold, row->gold) && sendRequest(kReturnCharge(int(tier)));
}

bool HeroGifts::NewbieActivity_TestBuyGoods(unsigned id, bool checkGold) const {
    if (hasBitOrLast(uint32_t(hero_.newbieGoods), id)) return refuse("已经购买过该商品了", 2);
    const NewbieSaleAttribute* offer = theAtt.table<NewbieSaleAttribute>().find(id);
    if (!offer || offer->count == 0 || offer->price == 0 || !offer->GetItemAtt()) return false;
    if (checkGold && !hero_.testPay(Money_Gold, offer->price)) return false;
    return hero_.Wallet_TestMergeItem(offer->GetItemAtt(), int(offer->count)) == 0 ||
           refuse("您的背包已满", 2);
}

bool HeroGifts::NewbieActivity_BuyGoods(unsigned id) {
    return NewbieActivity_TestBuyGoods(id, true) && sendRequest(kBuyNewbieGoods(int(id)));
}

const TreasureItemSetAttribute* HeroGifts::getTreasureItemSet(unsigned level) {
    const TreasureItemSetAttribute* before = nullptr;
    for (const TreasureItemSetAttribute& set : theAtt.table<TreasureItemSetAttribute>()) {
        if (set.level > level) return before;
        before = &set;
    }
    return nullptr;
}

}  // namespace Tarnhold
