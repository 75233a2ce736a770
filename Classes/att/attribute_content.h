// All static data of the game. Any thread may ask for it at any time, and what it gets never changes:
//
//     if (const ItemAttribute* item = theAtt.table<ItemAttribute>().find(guid)) …
#pragma once

#include <memory>

#include "Classes/att/attribute_list.h"

namespace Tarnhold {

struct GlobalData;
struct ItemAdvanced;
struct ItemForgeAttribute;
struct MagicEquipForgeAttribute;

class AttributeContent : public AuxIUnknown<AttributeContent> {
public:
    static constexpr uint64_t InterfaceId = 0x3F76CE594BF1E885;

    // The first to ask for a table reads its file, and others wait for that. A table whose file is missing or
    // damaged stays empty. Pointers to records hold for the whole run.
    template <class T>
    const _AttributeList<T>& table() {
        static AttributeListBase& list = keep(std::make_unique<_AttributeList<T>>());
        if (!list.loaded) list.loadOnce();
        return static_cast<const _AttributeList<T>&>(list);
    }

    // Asks for every table, so that screens find theirs ready.
    void LoadAllAttribute();

    // The CSV tables and global lists: all empty until initGlobalDatabase has read them, then all complete.
    const GlobalData& global() const;

    // Reads them once. Only a call that finds no db/global.xml leaves the work to the next.
    void initGlobalDatabase();

    // The first row that fits, or null.
    const ItemForgeAttribute* GetItemForgeData(int slot, int forgeLevel, int itemLevel) const;
    const ItemAdvanced* GetItemAdvancedData(int slot, int nextItemLevel) const;
    const MagicEquipForgeAttribute* GetMagicEquipForgeData(int slot, int step) const;

    // For tests and measurements: forgets everything, so that it is read anew from the files as they are
    // then. No other thread may be reading, and nobody may still point to a record.
    void unload();

private:
    AttributeListBase& keep(std::unique_ptr<AttributeListBase> list);

    std::mutex tablesMutex;
    std::vector<std::unique_ptr<AttributeListBase>> tables;  // those that were ever asked for

    std::mutex globalLoading;
    std::atomic<bool> globalLoaded = false;
};

extern AttributeContent& theAtt;

// The job of the loader thread: everything that is not loaded yet. Several threads may run it at once.
void AttributeLoadThreadMain();

}  // namespace Tarnhold
