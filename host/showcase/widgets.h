// The showcase is made of the engine's nodes and the game's plain widgets.
#pragma once

#include "Classes/interim/widgets.h"

namespace showcase {

using namespace engine;
using namespace Tarnhold::interim;

}  // namespace showcase
