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
    using FamilyBase = Family;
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

    // The rule that an owner keeps in its first child element of that name, for reading and for writing.
    static void child(XmlFields& owner, const char* name, REF<Family>& rule) {
        owner.child(name, [&](XmlFields& x) {
            if (x.reads)
                rule = read(x.node);
            else if (rule)
                rule->fields(x("ID", rule->classId));
        });
    }

    int SerializeXml(XmlNode& node, int read) { return Tarnhold::SerializeXml(*this, node, read); }

    virtual void fields(XmlFields& x) = 0;
    virtual REF<Family> Clone() const = 0;  // with the same settings, sharing none of its nested rules
};

// Gives Clone to a class without nested rules: `class Heal : public Cloneable<Heal, SkillEffector>`.
template <class Self, class Base>
class Cloneable : public Base {
public:
    REF<typename Base::FamilyBase> Clone() const override {
        return REF<Self>(new Self(static_cast<const Self&>(*this)));
    }
};

// An element that holds one step of a show, as its child "A".
template <class Family>
struct StepHolder {
    REF<Family> action;  // null without that child, and for an unknown class

    void fields(XmlFields& x) { Family::child(x, "A", action); }
};

}  // namespace Tarnhold
