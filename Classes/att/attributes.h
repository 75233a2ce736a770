// What every record of a data table has: a number, a GUID and a name.
#pragma once

#include "Classes/att/xml_fields.h"
#include "foundation/refobject.h"

namespace Tarnhold {

// A class of records that fills a table says so: `static constexpr TableFile Table = {"db/….xml", 0x…};`
struct TableFile {
    const char* path = "";  // opened in lower case; without one the table stays empty
    uint64_t typeId = 0;
};

// The initial values of a record's members hold for one that is built in code. Reading sets every attribute,
// so in a table a missing one is 0 or empty.
class Attributes : public AuxIUnknown<Attributes> {
public:
    uint32_t ID = 0;
    _GUID Guid;
    XString Name;

    // Fills the record from the element, or with read = 0 an empty element from the record.
    int SerializeXml(XmlNode& node, int read) { return Tarnhold::SerializeXml(*this, node, read); }

    virtual void fields(XmlFields& x) { keyFields(x)("Name", Name); }

protected:
    XmlFields& keyFields(XmlFields& x) { return x("ID", ID)("Guid", Guid); }  // for records without a name
};

}  // namespace Tarnhold
