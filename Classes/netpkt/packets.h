// Every packet class. Code that needs only a few includes their header: it compiles faster.
#pragma once

#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_arena.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_boss.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_guild.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/packets_world.h"
