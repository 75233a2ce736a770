// The hero's currencies, values and experience.
#include "Classes/att/hero_tables.h"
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

bool QXHeroUnit::TestChgCurrency(MoneyClassify kind, int change) const {
    if (!isKnown(kind)) return false;
    const int64_t amount = int64_t(GetCurrency(kind)) + change;
    if (change <= 0) return change == 0 || amount >= 0;
    return amount + (kind == Money_Copper ? GetExtraMoney(change) : 0) <= kMostMoney;
}

bool QXHeroUnit::ChgCurrency(MoneyClassify kind, int amount) {
    if (!isKnown(kind)) return false;
    const int old = std::exchange(stored(kind), amount);
    moneyEvent(kind, amount, int(int64_t(amount) - old));
    screens<RedDotScreens>().refreshAll();
    return true;
}

bool QXHeroUnit::ModifySingleValue(SingleValueClassify kind, unsigned value, bool fire) {
    if (!isKnown(kind)) return false;
    if (kind == SingleValue_MoJin) value = std::min(value, kMostMoJin);
    const unsigned old = std::exchange(stored(kind), value);
    if (kind == SingleValue_MoJin && moJinSubject) moJinSubject->OnTalismansChanged(old, value);
    if (kind == SingleValue_VipLevel && fashionSubject) fashionSubject->UpdateBDByFashion();
    if (kind == SingleValue_Guild) screens<HeroScreens>().guildValueChanged();
    if (kind == SingleValue_TotalGold && value != old) screens<HeroScreens>().totalGoldChanged();
    if (kind == SingleValue_VipLevel) screens<HeroScreens>().vipLevelChanged();
    if ((kind == SingleValue_VipLevel || kind == SingleValue_TotalGold) && value != old) ShowNameLabel();
    if (kind == SingleValue_Drug) screens<RedDotScreens>().refreshAll();
    if (fire) singleValueEvent(kind, int(value), int(value - old));
    return true;
}

bool QXHeroUnit::ModifySingleValueUint64(SingleValueUint64Classify kind, uint64_t value) {
    if (!isKnown(kind)) return false;
    const uint64_t old = std::exchange(stored(kind), value);
    uint64ValueEvent(kind, int64_t(value), int64_t(value - old));
    return true;
}

void QXHeroUnit::AddExp(unsigned exp, bool) {
    if (exp != 0) ModifySingleValue(SingleValue_Exp, exp);
}

int QXHeroUnit::get_MaxExp() const {
    const HeroLevelTable* row = rowOrLast(heroTables().heroLevels, unsigned(get_Level()));
    return row ? row->exp : 0;
}

int QXHeroUnit::GetTotalExp() const {
    const auto& rows = heroTables().heroLevels;
    unsigned total = get_Exp();
    for (size_t level = 1; level < unsigned(get_Level()) && level + 1 < rows.size(); ++level) {
        total += unsigned(rows[level].exp);
    }
    return int(total);
}

int QXHeroUnit::GetExtraMoney(int amount) const {
    return bonusOn(amount, heroStateSubject, PassiveSkillState_ExtraMoney);
}

int QXHeroUnit::GetExtraExp(int amount) const {
    return bonusOn(amount, heroStateSubject, PassiveSkillState_ExtraExp);
}

}  // namespace Tarnhold
