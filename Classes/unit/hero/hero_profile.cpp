// The hero's profile as the attributes of one element.
#include "Classes/unit/hero/hero_profile.h"

#include "Classes/att/vip_tables.h"
#include "Classes/att/xml_fields.h"
#include "Classes/common/device_clock.h"

namespace Tarnhold {

namespace {

using ChargeRecords = decltype(HeroProfile::chargeRecords);

constexpr std::pair<const char*, SingleValueClassify> kSingleValues[] = {
    {"Stamina", SingleValue_Stamina},
    {"Exp", SingleValue_Exp},
    {"BExp", SingleValue_BExp},
    {"BLvl", SingleValue_BLvl},
    {"SP", SingleValue_SP},
    {"SkyLamp", SingleValue_SkyLamp},
    {"BuyStaNum", SingleValue_BuyStaNum},
    {"LevelAward", SingleValue_LevelAward},
    {"Proficiency", SingleValue_Proficiency},
    {"Drug", SingleValue_Drug},
    {"Vitality", SingleValue_Vitality},
    {"Reputation", SingleValue_Reputation},
    {"XP", SingleValue_XP},
    {"Combat", SingleValue_Combat},
    {"MoJin", SingleValue_MoJin},
    {"Days", SingleValue_Days},
    {"LoginDays", SingleValue_LoginDays},
};

// Some servers tell the moment of the end; as seconds that are left it would be thirty years.
uint32_t secondsLeftOf(uint32_t told) {
    constexpr uint32_t kEarliestMoment = 1'000'000'000;
    return told < kEarliestMoment ? told : uint32_t(std::max<int64_t>(secondsUntil(told), 0));
}

XString numbered(const char* before, int index, const char* after) {
    XString key;
    key.Format("%s%d%s", before, index, after);
    return key;
}

// No true count exceeds the number of attributes; a false one would keep the game busy for minutes.
int readCount(XmlFields& x, const char* key) {
    int count = 0;
    x(key, count);
    return std::min(count, x.node.attribCount());
}

void readChargeRecords(XmlFields& x, ChargeRecords& records) {
    records.clear();
    for (int i = 0, channels = readCount(x, "CRMAPSIZE"); i < channels; ++i) {
        const XString channel = x.node.FindAttribValue(numbered("CR_", i, "_Name"));
        for (int j = 0, size = readCount(x, numbered("CR_", i, "_Size")); j < size; ++j) {
            int goods = 0;
            x(numbered(XString("CR_") + channel + "_", j, "_Value"), goods);
            records[channel].insert(goods);
        }
    }
}

void writeChargeRecords(XmlFields& x, const ChargeRecords& records) {
    int channels = 0;
    for (const auto& [channel, bought] : records) {
        int size = 0;
        for (int goods : bought) {
            x(numbered(XString("CR_") + channel + "_", size++, "_Value"), goods);
        }
        x.node.AddAttrib(numbered("CR_", channels, "_Name")) = channel;
        x(numbered("CR_", channels++, "_Size"), size);
    }
    x("CRMAPSIZE", channels);
}

}  // namespace

const VipCapability* HeroProfile::vip() const {
    return rowOrLast(vipTables().vipLevels, GetSingleValue(SingleValue_VipLevel));
}

void HeroProfile::profileFields(XmlFields& x, int flags) {
    for (int kind = Money_Gold + 1; kind < Money_Count; ++kind) {
        x(numbered("c", kind, ""), currencies[size_t(kind)]);
    }
    for (auto [key, kind] : kSingleValues) {
        x(key, stored(kind));
    }
    if (flags == 0) {
        x("Rank", stored(SingleValue_Rank))("TotalGold", stored(SingleValue_TotalGold));
        x("TWalletUpdateSecs", walletUpdateSecs)("NewbieEndTime", newbieSecondsLeft);
        newbieSecondsLeft = secondsLeftOf(newbieSecondsLeft);
    }
    x("LastOnline", lastOnline)("TotalOnline", totalOnline)("createtime", createTime);
    x("backpackAdd", backpackAdd)("NewbieCharge", newbieCharge)("NewbieGoods", newbieGoods);
    x("TotalLoginAward", stored(SingleValueUint64_TotalLoginAward))("PayFlag", payFlags);
    x("MonthPayEndTime", monthPayEndTime)("MonthGetPayTime", monthGetPayTime);

    uint32_t fashion = fashionClassify;  // unlike other kinds it may be hexadecimal
    x("FashionClassify", fashion);
    fashionClassify = FashionClassify(fashion);

    x.reads ? readChargeRecords(x, chargeRecords) : writeChargeRecords(x, chargeRecords);
}

}  // namespace Tarnhold
