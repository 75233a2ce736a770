// Taking the login rewards.
#include "Classes/subject/activities/qx_subject_login_reward.h"

#include "Classes/att/activity_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/hud_screens.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

using LandReward = NetPacket_LandRewardServer;

bool isSeries(unsigned type) {
    return type == QXLoginReward::FirstSeries || type == QXLoginReward::SecondSeries;
}

const LandRewardAtt* seriesRow(unsigned type) {
    return isSeries(type) ? rowOrLast(activityTables().LandReward, type - QXLoginReward::FirstSeries)
                          : nullptr;
}

}  // namespace

void QXLoginReward::Card::fields(XmlFields& x) {
    x("bIndex", kind)("bNum", amount);
}

int QXLoginReward::SerializeXml(XmlNode& node, int load, int) {
    if (load) cards.clear();
    XmlFields x(node, load);
    x("RewardNum", picksLeft)("flg", seriesTaken_)("AccumulateDay", seriesDays)("DaynIndex", chosenCard);
    x("m_bShowAward", showsAward_).children("DayReward", cards)("bNumWeek", week);
    return 1;
}

void QXLoginReward::ClearDayData() {
    picksLeft = 1;
    ++seriesDays;
    cards.clear();
    chosenCard = kNone;
    SetShowAwardFlg(true);
}

// ---- The three rewards

// On a day that has just begun the cards may not have come yet.
void QXLoginReward::GetDayReward(unsigned card) {
    if ((card >= cards.size() && !cards.empty()) || picksLeft == 0) return;
    chosenCard = card;
    if (leadHero()) sendRequest(LandReward(card, LandReward::daily));
}

void QXLoginReward::GetSeriesReward(unsigned days) {
    if (!owner_ || seriesDays < days || !seriesRow(FirstSeries)) return;
    if (GetRewardFlg(GetFlgByDays(days))) return toast("你已经领取此物品");
    sendRequest(LandReward(days, LandReward::series));
}

bool QXLoginReward::GetRewardFlg(unsigned type) const {
    if (type == Daily) return picksLeft == 0;
    return !isSeries(type) || (seriesTaken_ & type);
}

bool QXLoginReward::SetRewardFlg(unsigned type) {
    seriesTaken_ = isSeries(type) ? seriesTaken_ | type : seriesTaken_ & ~(FirstSeries | SecondSeries);
    return true;
}

unsigned QXLoginReward::GetFlgByDays(unsigned days) const {
    return days == GetDayByFlg(FirstSeries) ? FirstSeries : SecondSeries;
}

unsigned QXLoginReward::GetDayByFlg(unsigned type) const {
    const LandRewardAtt* row = seriesRow(type);
    return row ? unsigned(row->days) : kNone;
}

bool QXLoginReward::IsOpenSeriesReward(unsigned type) const {
    return seriesRow(type) && !GetRewardFlg(type) && seriesDays >= GetDayByFlg(type);
}

bool QXLoginReward::AddGoodToWallet(const _GUID& guid, int count) {
    const ItemAttribute* item = ItemRef(guid).record;
    if (!owner_ || !item || owner_->unit().Wallet_TestMergeItem(item, count) != 0) return false;
    GoodsList goods;
    QXGoods::make(goods, {{guid, count}});
    return owner_->unit().Wallet_MergeItem_UseEffector(goods) == 0;
}

// ---- The dialog

bool QXLoginReward::IsOpenLandLayer() const {
    return !GetRewardFlg(Daily) || IsOpenSeriesReward(FirstSeries) || IsOpenSeriesReward(SecondSeries);
}

bool QXLoginReward::OpenLandLayer() {
    if (!game().getHudNode() || !IsOpenLandLayer()) return false;
    screens<HudScreens>().openLandReward();
    return true;
}

bool QXLoginReward::SetShowAwardFlg(bool show) {
    game().netSend(LandReward(show, LandReward::showAward));
    showsAward_ = show;
    return true;
}

}  // namespace Tarnhold
