// What every record of a data table has: a number, a GUID and a name.
#pragma once

#include "Classes/att/xml_fields.h"
#include "foundation/refobject.h"

namespace Tarnhold {

class Attributes : public AuxIUnknown<Attributes> {
public:
    uint32_t ID = 0;
    _GUID Guid;
    XString Name;

    // Fills the record from the element, or with read = 0 an empty element from the record.
    int SerializeXml(XmlNode& node, int read) {
        XmlFields x(node, read);
        fields(x);
        return 1;
    }

    virtual void fields(XmlFields& x) { x("ID", ID)("Guid", Guid)("Name", Name); }
};

}  // namespace Tarnhold
