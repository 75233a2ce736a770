// The hero's own share of the shops: how much he has bought of limited goods, and which VIP bags.
#pragma once

#include <vector>

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXStoreSubject : public NamedSubject<QXStoreSubject> {
public:
    static constexpr char kName[] = "Store";

    struct Limit {
        uint32_t goodsId = 0, validToday = 0, count = 0;
        int64_t secondsLeft = 0;
    };

    int SerializeXml(XmlNode& node, int load, int flags) override;

    void InsertLimitGoods(unsigned goodsId, unsigned validToday, unsigned count, int64_t secondsLeft);
    const Limit* GetLimitGoodsInfo(unsigned goodsId) const;  // or null

private:
    std::vector<Limit> limits_;
};

class QXSubjectVIPBag : public NamedSubject<QXSubjectVIPBag> {
public:
    static constexpr char kName[] = "VIPStore";
    static constexpr unsigned kBought = 0, kNeverHeardOf = 13;

    int SerializeXml(XmlNode& node, int load, int flags) override;

    void InsertVIPbagBuyTime(unsigned vipLevel);   // he has bought it
    unsigned GetBuyTime(unsigned vipLevel) const;  // anything but kBought says that he hasn't

private:
    struct Bag {
        uint32_t vipLevel = 0, buyTime = kBought;
    };

    std::vector<Bag> bags_;
};

}  // namespace Tarnhold
