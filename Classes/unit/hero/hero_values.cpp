// The hero's currencies, values and experience.
#include "Classes/att/hero_tables.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/subject/lotteries/qx_subject_tombs.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

constexpr int64_t kMostMoney = 1'000'000'000;
constexpr unsigned kMostMoJin = 9999;

int bonusOn(int amount, const QXHeroStateSubject* states, PassiveSkillState kind) {
    TPoint<long> sum;
    if (amount <= 0 || !states || !states->GetStateValue(kind, sum)) return 0;
    return int(std::clamp<double>(float(sum.y) * 0.001f * float(amount), INT32_MIN, INT32_MAX));
}

}  // namespace

const QXHeroUnit& HeroValues::hero() const {
    return static_cast<const QXHeroUnit&>(*this);
}

QXHeroUnit& HeroValues::hero() {
    return static_cast<QXHeroUnit&>(*this);
}

int HeroValues::get_Level() const {
    return hero().role ? std::max(hero().role->level, 0) : 0;
}

int HeroValues::get_Profession() const {
    return hero().role ? hero().role->profession : 0;
}

bool HeroValues::TestChgCurrency(MoneyClassify kind, int change) const {
    if (!isKnown(kind)) return false;
    const int64_t amount = int64_t(GetCurrency(kind)) + change;
    if (change <= 0) return change == 0 || amount >= 0;
    return amount + (kind == Money_Copper ? GetExtraMoney(change) : 0) <= kMostMoney;
}

bool HeroValues::canPay(MoneyClassify kind, int64_t price) const {
    return std::abs(price) <= INT_MAX && TestChgCurrency(kind, int(-price));
}

bool HeroValues::testPay(MoneyClassify kind, int64_t price) const {
    if (canPay(kind, price)) return true;
    return kind == Money_Gold ? refuseForGold() : refuseForCopper();
}

bool HeroValues::ChgCurrency(MoneyClassify kind, int amount) {
    if (!isKnown(kind)) return false;
    const int old = std::exchange(stored(kind), amount);
    moneyEvent(kind, amount, int(int64_t(amount) - old));
    screens<RedDotScreens>().refreshAll();
    return true;
}

bool HeroValues::ModifySingleValue(SingleValueClassify kind, unsigned value, bool fire) {
    if (!isKnown(kind)) return false;
    if (kind == SingleValue_MoJin) value = std::min(value, kMostMoJin);
    const unsigned old = std::exchange(stored(kind), value);
    if (kind == SingleValue_MoJin && hero().moJinSubject) hero().moJinSubject->OnTalismansChanged(old, value);
    if (kind == SingleValue_VipLevel && hero().fashionSubject) hero().fashionSubject->UpdateBDByFashion();
    if (kind == SingleValue_Guild) screens<HeroScreens>().guildValueChanged();
    if (kind == SingleValue_TotalGold && value != old) screens<HeroScreens>().totalGoldChanged();
    if (kind == SingleValue_VipLevel) screens<HeroScreens>().vipLevelChanged();
    if ((kind == SingleValue_VipLevel || kind == SingleValue_TotalGold) && value != old)
        hero().ShowNameLabel();
    if (kind == SingleValue_Drug) screens<RedDotScreens>().refreshAll();
    if (fire) singleValueEvent(kind, int(value), int(value - old));
    return true;
}

bool HeroValues::ModifySingleValueUint64(SingleValueUint64Classify kind, uint64_t value) {
    if (!isKnown(kind)) return false;
    const uint64_t old = std::exchange(stored(kind), value);
    uint64ValueEvent(kind, int64_t(value), int64_t(value - old));
    return true;
}

int HeroValues::get_MaxExp() const {
    const HeroLevelTable* row = rowOrLast(heroTables().heroLevels, unsigned(get_Level()));
    return row ? row->exp : 0;
}

int HeroValues::GetTotalExp() const {
    const auto& rows = heroTables().heroLevels;
    unsigned total = get_Exp();
    for (size_t level = 1; level < unsigned(get_Level()) && level + 1 < rows.size(); ++level) {
        total += unsigned(rows[level].exp);
    }
    return int(total);
}

int HeroValues::GetExtraMoney(int amount) const {
    return bonusOn(amount, hero().heroStateSubject, PassiveSkillState_ExtraMoney);
}

int HeroValues::GetExtraExp(int amount) const {
    return bonusOn(amount, hero().heroStateSubject, PassiveSkillState_ExtraExp);
}

}  // namespace Tarnhold
