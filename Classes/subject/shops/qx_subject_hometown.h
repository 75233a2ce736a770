// A daily exchange of gold for copper. The registry doesn't list this subject, so no hero has it.
#pragma once

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class QXYearnHometown : public NamedSubject<QXYearnHometown> {
public:
    static constexpr char kName[] = "YearnHometown";

    int SerializeXml(XmlNode& node, int load, int flags) override;

    // Each is 0 without its table.
    int get_ExchangeMoney() const;
    int get_CostGold() const;
    int get_MaxExchange() const;

    bool IsEnableExchange() const;
    bool MakeExchanged();
    void SynchExchanges(unsigned count);

    Tovic::MultDelegate<void(QXYearnHometown*)> event;
    uint32_t exchanges = 0;  // today
};

}  // namespace Tarnhold
