// The game's own headers that most of its files read, directly or through others.
#pragma once

#include "tools/precompiled.h"

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/list_helpers.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/actions.h"
#include "engine/composites.h"
