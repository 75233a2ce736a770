// The famous persons who have joined the hero.
#pragma once

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class CFamousPersonSubject : public NamedSubject<CFamousPersonSubject> {
public:
    static constexpr char kName[] = "Famous";

    int SerializeXml(XmlNode&, int, int) override { return 1; }
};

}  // namespace Tarnhold
