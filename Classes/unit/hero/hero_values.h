// The hero's currencies, values and experience. A store names the new amount, as the server does.
#pragma once

#include "Classes/unit/hero/hero_profile.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class HeroValues : public HeroProfile {
public:
    // 0 for a hero who could not be prepared.
    int get_Level() const;
    int get_Profession() const;

    bool TestChgCurrency(MoneyClassify kind, int change) const;  // says nothing
    bool ChgCurrency(MoneyClassify kind, int amount);
    bool ModifySingleValue(SingleValueClassify kind, unsigned value, bool fire = true);
    bool ModifySingleValueUint64(SingleValueUint64Classify kind, uint64_t value);

    // For copper and gold the second offers him more.
    bool canPay(MoneyClassify kind, int64_t price) const;
    bool testPay(MoneyClassify kind, int64_t price) const;

    unsigned get_Exp() const { return GetSingleValue(SingleValue_Exp); }
    int get_MaxExp() const;
    int GetTotalExp() const;
    int get_MaxStamina() const { return 150; }
    int get_VipLevel() const { return int(GetSingleValue(SingleValue_VipLevel)); }
    // What his states add to so much copper or experience.
    int GetExtraMoney(int amount) const;
    int GetExtraExp(int amount) const;

    Tovic::MultDelegate<void(MoneyClassify, int amount, int change)> moneyEvent;
    // With a level, and with a buddy's experience, the last is the unit's index in the team.
    Tovic::MultDelegate<void(SingleValueClassify, int value, int change)> singleValueEvent;
    Tovic::MultDelegate<void(SingleValueUint64Classify, long long value, long long change)> uint64ValueEvent;

protected:
    HeroValues() = default;
    ~HeroValues() = default;

private:
    const class QXHeroUnit& hero() const;
    QXHeroUnit& hero();
};

}  // namespace Tarnhold
