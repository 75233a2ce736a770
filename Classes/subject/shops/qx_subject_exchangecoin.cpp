// What the next exchanges of gold for copper cost.
#include "Classes/subject/shops/qx_subject_exchangecoin.h"

#include "Classes/att/vip_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/shops.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

int QXExchangeCoinSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields(node, load)("ExchangeCoinTime", exchangesToday);
    return 1;
}

bool QXExchangeCoinSubject::ExchangeCoin(bool all) {
    if (!owner_) return false;
    const VipCapability* vip = owner_->vip();
    if (!vip || vip->coinExchanges < 1) return refuse("没有次数");
    if (exchangesToday >= vip->coinExchanges) return refuse("今日次数用尽，提升VIP等级会有更多兑换次数");

    const auto& prices = vipTables().coinExchanges;
    if (prices.empty()) return false;
    const int first = std::max(exchangesToday, 0), price = rowOrLast(prices, first)->gold;
    int end = first + 1;
    while (all && end < vip->coinExchanges && rowOrLast(prices, end)->gold == price)
        ++end;
    if (!owner_->canPay(Money_Gold, int64_t(price) * (end - first))) return refuse("元宝不足，请充值");
    return sendRequest(kExchangeCoin(all));
}

}  // namespace Tarnhold
