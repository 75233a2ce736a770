// The guide: its topics, and the options that each one lists.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

// Binds two XML tables of the guide to records. A topic doesn't contain its options: it lists
// units, each of which holds just the GUID of an option record, so text and icon have to be looked
// up there.
class HelperOptionAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/HelperOptionAttribute.xml", 0xC560395C53BB6465};

    int32_t classify = 0;
    XString icon;
    XString description;

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        x.decimal("Classify", classify)("Icon", icon)("Des", description);
    }
};

// Having a `fields` of its own lets `children` bind it as one "Options" element.
struct HelperOptionUnit {
    _GUID option;  // a HelperOptionAttribute

    void fields(XmlFields& x) { x("OptionGrid", option); }
};

class HelperAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/HelperAttribute.xml", 0x98667BB853BB5806};

    std::vector<HelperOptionUnit> options;

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        x.children("Options", options);
    }
};

}  // namespace Tarnhold
