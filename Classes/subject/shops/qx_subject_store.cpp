// Purchase limits and VIP bags, and their attributes.
#include "Classes/subject/shops/qx_subject_store.h"

#include "Classes/att/row_lookup.h"
#include "Classes/att/xml_fields.h"

namespace Tarnhold {

namespace {

constexpr uint32_t kMostEntries = 4096;  // the count comes from the server

// Each entry is a group of attributes with its place in their names.
template <class Entry>
void numberedFields(XmlFields& x, const char* countName, const char* prefix, std::vector<Entry>& entries,
                    auto&& fields) {
    uint32_t count = uint32_t(entries.size());
    x(countName, count);
    if (x.reads) {
        count = std::min(count, kMostEntries);
        entries.clear();
    }
    for (uint32_t place = 0; place < count; ++place) {
        fields(x.reads ? entries.emplace_back() : entries[place], [&](const char* field) {
            XString name;
            name.Format("%s_%u_%s", prefix, place, field);
            return name;
        });
    }
}

template <class Entry>
void replaceOrAppend(std::vector<Entry>& entries, uint32_t Entry::* key, const Entry& entry) {
    const auto found = std::ranges::find(entries, entry.*key, key);
    (found == entries.end() ? entries.emplace_back() : *found) = entry;
}

}  // namespace

int QXStoreSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    numberedFields(x, "StoreGoodsLCount", "SGL", limits_, [&](Limit& limit, auto named) {
        x(named("ID"), limit.goodsId)(named("ValidCountToday"), limit.validToday);
        x(named("LeftTime"), limit.secondsLeft)(named("CurrentCount"), limit.count);
    });
    return 1;
}

void QXStoreSubject::InsertLimitGoods(unsigned goodsId, unsigned validToday, unsigned count,
                                      int64_t secondsLeft) {
    replaceOrAppend(limits_, &Limit::goodsId, {goodsId, validToday, count, secondsLeft});
}

const QXStoreSubject::Limit* QXStoreSubject::GetLimitGoodsInfo(unsigned goodsId) const {
    return firstRow(limits_, [&](const Limit& limit) { return limit.goodsId == goodsId; });
}

int QXSubjectVIPBag::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    numberedFields(x, "BuyVIPBagsCount", "VIP", bags_, [&](Bag& bag, auto named) {
        x(named("Lv"), bag.vipLevel)(named("BuyTime"), bag.buyTime);
    });
    return 1;
}

void QXSubjectVIPBag::InsertVIPbagBuyTime(unsigned vipLevel) {
    replaceOrAppend(bags_, &Bag::vipLevel, {vipLevel, kBought});
}

unsigned QXSubjectVIPBag::GetBuyTime(unsigned vipLevel) const {
    const Bag* bag = firstRow(bags_, [&](const Bag& one) { return one.vipLevel == vipLevel; });
    return bag ? bag->buyTime : kNeverHeardOf;
}

}  // namespace Tarnhold
