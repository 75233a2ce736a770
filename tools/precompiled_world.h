// The game's own headers that most of the world's files read, directly or through others.
#pragma once

#include "tools/precompiled.h"

#include "Classes/att/attribute_content.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"
#include "engine/actions.h"
