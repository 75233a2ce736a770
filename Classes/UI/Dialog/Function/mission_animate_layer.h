// Plays the story of a mission.
#pragma once

#include "Classes/UI/Controller/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

// to come: all else
class MissionAnimateLayer : public CommonLayer {
public:
    Tovic::Delegate<void()> onFinished;  // set by whoever starts the story
};

}  // namespace Tarnhold
