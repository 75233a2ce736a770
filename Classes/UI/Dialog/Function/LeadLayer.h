// The guide that points a new player to the next thing to tap.
#pragma once

#include "Classes/UI/Controller/CommonLayer.h"

namespace Tarnhold {

class CLeadInfoLayer : public CommonLayer {
public:
    static void Close(engine::Node* parent);  // null: the running scene's
};

}  // namespace Tarnhold
