// The registry of static data, and loading all of it ahead of its use.
#include "Classes/att/attribute_content.h"

#include "Classes/att/all_tables.h"

namespace Tarnhold {

// Never destroyed: a loader thread may still be reading when the process ends.
AttributeContent& theAtt = *new AttributeContent;

AttributeListBase& AttributeContent::keep(std::unique_ptr<AttributeListBase> list) {
    std::lock_guard lock(tablesMutex);
    return *tables.emplace_back(std::move(list));
}

void AttributeContent::LoadAllAttribute() {
    AllTables::forEach([this]<class T>() { table<T>(); });
}

void AttributeContent::unload() {
    for (const auto& list : tables) {
        list->clear();
        list->loaded = false;
    }
}

void AttributeLoadThreadMain() {
    theAtt.LoadAllAttribute();
}

}  // namespace Tarnhold
