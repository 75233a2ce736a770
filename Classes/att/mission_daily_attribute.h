// The daily missions and their awards.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class MissionDailyAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MissionDailyAttribute.xml", 0x13F5A857524556CF};

    void fields(XmlFields& x) override { keyFields(x); }
};

class MissionDailyAwardAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MissionDailyAwardAttribute.xml", 0x66110F315245638B};

    void fields(XmlFields& x) override { keyFields(x); }
};

}  // namespace Tarnhold
