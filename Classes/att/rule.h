// A rule is an object whose class the data chooses: the attribute "ID" of its element names one of the
// classes of its family, and the rest of the element holds its settings.
#pragma once

#include "Classes/att/xml_fields.h"
#include "foundation/factory.h"

namespace Tarnhold {

// The base of a family's base: `class ItemEffector : public Rule<ItemEffector>`.
template <class Family>
class Rule : public AuxIUnknown<Family> {
public:
    using Factory = TovicFactoryT<uint64_t, Family>;

    uint64_t classId = 0;

    // Null for an id under which no class is registered.
    static REF<Family> CreateEffector(uint64_t id) {
        REF<Family> rule = Factory::GetInstance().Create(id);
        if (rule) rule->classId = id;
        return rule;
    }

    // The rule that an element describes; null when its family has no such class.
    static REF<Family> read(XmlNode& element) {
        uint64_t id;
        XmlFields(element, true)("ID", id);
        REF<Family> rule = CreateEffector(id);
        if (rule) rule->SerializeXml(element, 1);
        return rule;
    }

    int SerializeXml(XmlNode& node, int read) { return Tarnhold::SerializeXml(*this, node, read); }

    virtual void fields(XmlFields& x) = 0;
    virtual REF<Family> Clone() const = 0;  // with the same settings, sharing none of its nested rules
};

}  // namespace Tarnhold
