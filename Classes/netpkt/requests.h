// All requests. Code that needs only a few includes the file of their feature.
#pragma once

#include "Classes/netpkt/packets.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/requests/famous.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/netpkt/requests/guild.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/requests/home.h"
#include "Classes/netpkt/requests/missions.h"
#include "Classes/netpkt/requests/pets.h"
#include "Classes/netpkt/requests/shops.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/requests/town.h"
