// All small tables of the game: those of db/csv/ and the lists of db/global.xml and db/vip.xml. Whoever asks
// for rows includes only the header of their subject:
//
//     if (auto vip = rowOrLast(vipTables().vipLevels, vipLevel)) ...
//
// The comments there say what a table's index is. global_files.h says where each table comes from.
#pragma once

#include "Classes/att/activity_tables.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/home_tables.h"
#include "Classes/att/pet_tables.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/vip_tables.h"

namespace Tarnhold {

struct GlobalData : ActivityTables,
                    BattleTables,
                    ContestTables,
                    ForgeTables,
                    GuildTables,
                    HeroTables,
                    HomeTables,
                    PetTables,
                    ScreenTables,
                    VipTables {
    // False, and nothing is read, without db/global.xml. Any other file that is missing leaves its tables
    // empty.
    bool load();
};

}  // namespace Tarnhold
