// The registry of static data, and loading all of it ahead of its use.
#include "Classes/att/attribute_content.h"

#include "Classes/att/activity_tables.h"
#include "Classes/att/all_tables.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/global_data.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/home_tables.h"
#include "Classes/att/pet_tables.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/vip_tables.h"

namespace Tarnhold {

// Never destroyed: a loader thread may still be reading when the process ends.
AttributeContent& theAtt = *new AttributeContent;
static GlobalData& globalData = *new GlobalData;
static const GlobalData& noGlobalData = *new GlobalData;

const GlobalData& AttributeContent::global() const {
    return globalLoaded ? globalData : noGlobalData;
}

// clang-format off
const ActivityTables& activityTables() { return theAtt.global(); }
const BattleTables& battleTables() { return theAtt.global(); }
const ContestTables& contestTables() { return theAtt.global(); }
const ForgeTables& forgeTables() { return theAtt.global(); }
const GuildTables& guildTables() { return theAtt.global(); }
const HeroTables& heroTables() { return theAtt.global(); }
const HomeTables& homeTables() { return theAtt.global(); }
const PetTables& petTables() { return theAtt.global(); }
const ScreenTables& screenTables() { return theAtt.global(); }
const VipTables& vipTables() { return theAtt.global(); }
// clang-format on

AttributeListBase& AttributeContent::keep(std::unique_ptr<AttributeListBase> list) {
    std::lock_guard lock(tablesMutex);
    return *tables.emplace_back(std::move(list));
}

void AttributeContent::LoadAllAttribute() {
    AllTables::forEach([this]<class T>() { table<T>(); });
}

void AttributeContent::initGlobalDatabase() {
    std::lock_guard lock(globalLoading);
    if (!globalLoaded) globalLoaded = globalData.load();
}

const ItemForgeAttribute* AttributeContent::GetItemForgeData(int slot, int forgeLevel, int itemLevel) const {
    auto rows = rowOrNothing(global().forgeRowsOfSlot, unsigned(slot));
    auto fits = [&](auto& row) { return row.forgeLevel == forgeLevel && row.itemLevel == itemLevel; };
    return rows ? firstRow(*rows, fits) : nullptr;
}

const ItemAdvanced* AttributeContent::GetItemAdvancedData(int slot, int nextItemLevel) const {
    return firstRow(global().advanceRows,
                    [&](auto& row) { return row.slot == slot && row.itemLevel == nextItemLevel; });
}

const MagicEquipForgeAttribute* AttributeContent::GetMagicEquipForgeData(int slot, int step) const {
    auto steps = rowOrNothing(global().magicEquipSteps, unsigned(slot));
    return steps ? rowOrNothing(*steps, step) : nullptr;
}

void AttributeContent::unload() {
    globalLoaded = false;
    globalData = {};
    for (const auto& list : tables) {
        list->clear();
        list->loaded = false;
    }
}

void AttributeLoadThreadMain() {
    theAtt.initGlobalDatabase();
    theAtt.LoadAllAttribute();
}

}  // namespace Tarnhold
