// What the server has told of its shops.
#pragma once

#include "foundation/delegate.h"

namespace Tarnhold {

class QXStore {};

class QXVIPStore {
public:
    Tovic::MultDelegate<void(unsigned, unsigned)> event;
};

}  // namespace Tarnhold
