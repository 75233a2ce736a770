// The hero's original spirit.
#pragma once

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXCultureGodSubject : public NamedSubject<QXCultureGodSubject> {
public:
    static constexpr char kName[] = "CultureGod";

    int SerializeXml(XmlNode&, int, int) override { return 1; }
};

}  // namespace Tarnhold
