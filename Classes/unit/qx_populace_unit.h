// A resident of a town.
#pragma once

#include "Classes/unit/qx_unit.h"

namespace Tarnhold {

class QXPopulaceUnit : public QXUnit {
public:
    static stl::shared_ptr<QXPopulaceUnit> make() { return stl::shared_ptr<QXPopulaceUnit>::make(); }
};

}  // namespace Tarnhold
