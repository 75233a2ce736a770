// Gold for copper: a few times a day, as the VIP level allows, and at rising prices.
#pragma once

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXExchangeCoinSubject : public NamedSubject<QXExchangeCoinSubject> {
public:
    static constexpr char kName[] = "ExchangeCoin";

    int get_Version() const override { return 0; }
    int SerializeXml(XmlNode& node, int load, int flags) override;

    bool ExchangeCoin(bool all);  // once, or as often as the present price holds

    int32_t exchangesToday = 0;
};

}  // namespace Tarnhold
