// The kinds of items, and the places where equipment is worn.
#pragma once

#include <cstdint>

namespace Tarnhold {

// Only those that the client tells apart.
enum ItemClassify : int32_t { ItemClassify_Gem = 4, ItemClassify_PetEgg = 10, ItemClassify_InternalDan = 11 };

// Ordinary equipment is forged, advanced and set with gems; magic equipment rises by stars and stages.
enum EquipSlotClassify : int32_t {
    EquipSlot_None = 0,
    EquipSlot_First = 1,
    EquipSlot_Exterior = 2,  // the piece that the figure shows
    EquipSlot_LastOrdinary = 6,
    EquipSlot_FirstMagic = 7,
    EquipSlot_Last = 10,
    EquipSlot_Count = 11,
};

}  // namespace Tarnhold
