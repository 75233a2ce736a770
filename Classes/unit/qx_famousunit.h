// How the hero stands with one famous person.
#pragma once

#include "foundation/shared_ptr.h"
#include "foundation/text.h"

namespace Tarnhold {

class FamousAttribute;

class QXFamousUnit {
public:
    static stl::shared_ptr<QXFamousUnit> make(const QXFamousUnit* other) {
        return other ? stl::shared_ptr<QXFamousUnit>::make(*other) : nullptr;
    }
    void Init(const QXFamousUnit* other) { *this = *other; }

    const FamousAttribute* record = nullptr;
    uint32_t relation = 0;       // the points within its level
    uint32_t relationLevel = 0;  // 0 to 5; 1 when they have just met
    uint32_t giftBits = 0;       // a bit for each of the record's rewards that he has given

    // How they met, or can meet: the record's, unless the server has said otherwise.
    uint32_t sourceId = 0, sourceType = 0;

    bool visiting = false;
    int64_t visitStartTime = 0;
    uint32_t visitEvent = 0;
    uint32_t visitResult = 0;  // of event 0 whether it succeeds, of the others an amount
    _GUID visitTarget;
};

}  // namespace Tarnhold
