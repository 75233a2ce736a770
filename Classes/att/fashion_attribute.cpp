// Finding the outfit that somebody wears.
#include "Classes/att/fashion_attribute.h"

#include "Classes/att/attribute_content.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

const FashionAttribute* FashionAttribute::find(int profession, int classify) {
    const auto& table = theAtt.table<FashionAttribute>();
    for (auto id = uint32_t(table.size()); id > 0; --id) {
        const FashionAttribute* record = table.find(id);
        if (record && record->profession == profession && record->classify == classify) return record;
    }
    return nullptr;
}

const FashionAttribute* FashionAttribute::findOrFirst(int profession, int classify) {
    if (const FashionAttribute* record = find(profession, classify)) return record;
    logMissing(profession, classify);
    return theAtt.table<FashionAttribute>().find(1u);
}

void FashionAttribute::logMissing(int profession, int classify) {
    const XString line =
        translateFormat("load battle player err 时装不对 profession %d, fashion %d", profession, classify);
    logLine("%s", line.c_str());
}

}  // namespace Tarnhold
