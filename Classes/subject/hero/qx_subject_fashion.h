// The hero's outfits: changing them, and the combat figures of the best one that his VIP level opens.
#pragma once

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class FashionAttribute;

class QXFashionSubject : public NamedSubject<QXFashionSubject> {
public:
    static constexpr char kName[] = "Fashion";

    enum ChangeResult { Allowed, NoSuchFashion, AlreadyWorn, VipTooLow };

    int32_t fashionTypeByItem = 0;  // the outfit that an item has given him: 1 to 3, or 0

    int SerializeXml(XmlNode& node, int load, int flags) override;

    ChangeResult _TestChangeFashionRtType(unsigned fashion) const;  // tells nobody
    bool TestChangeFashion(unsigned fashion) const;
    bool ChangeFashion(unsigned fashion);
    bool ChangeFashionByItem(int fashion);  // true for 1 to 3, also when the change is refused

    // From which VIP level on an outfit counts is said by the first profession's records, for all of them.
    static const FashionAttribute* bestRecordAt(int vipLevel);

    // The share follows the VIP level, not what he wears.
    void UpdateBDByFashion();
    void FlushFashionBD(int fashion);
};

}  // namespace Tarnhold
