// What the hometown's exchange costs and brings.
#include "Classes/subject/shops/qx_subject_hometown.h"

#include "Classes/att/vip_tables.h"
#include "Classes/netpkt/requests/home.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

int QXYearnHometown::SerializeXml(XmlNode& node, int load, int) {
    XmlFields(node, load)("EC", exchanges);
    return 1;
}

int QXYearnHometown::get_ExchangeMoney() const {
    auto copper = rowOrLast(vipTables().HometownExchangeCopper, owner_->get_Level());
    return copper ? *copper : 0;
}

int QXYearnHometown::get_CostGold() const {
    auto gold = rowOrLast(vipTables().HometownCostGold, exchanges);
    return gold ? *gold : 0;
}

int QXYearnHometown::get_MaxExchange() const {
    auto vip = owner_->vip();
    return vip ? vip->hometownExchanges : 0;
}

bool QXYearnHometown::IsEnableExchange() const {
    if (!owner_ || vipTables().HometownCostGold.empty()) return false;
    return int64_t(exchanges) < get_MaxExchange() && owner_->TestChgCurrency(Money_Gold, -get_CostGold()) &&
           owner_->TestChgCurrency(Money_Copper, get_ExchangeMoney());
}

bool QXYearnHometown::MakeExchanged() {
    return IsEnableExchange() && sendRequest(kYearnHometown());
}

void QXYearnHometown::SynchExchanges(unsigned count) {
    exchanges = count;
    event(this);
}

}  // namespace Tarnhold
