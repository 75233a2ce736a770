// A scene of the story, played by figures and their words.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class MissionAnimateAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MissionAnimateAttribute.xml", 0x09E6D8E6523834FA};

    void fields(XmlFields& x) override { x("Id", ID)("Guid", Guid); }
};

}  // namespace Tarnhold
