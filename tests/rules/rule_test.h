// Rules from the text of their elements.
#pragma once

#include "tests/att/record_test.h"

namespace Tarnhold {

inline std::string element(const std::string& name, const std::string& classId, const std::string& settings,
                           const std::string& children = "") {
    return "<" + name + " ID='" + classId + "' " + settings + ">" + children + "</" + name + ">";
}

// A clone of what was read, so that every test also shows that a clone has all the settings.
template <class Family>
REF<Family> ruleOf(const std::string& classId, const std::string& settings,
                   const std::string& children = "") {
    XmlParse document = parse(element("A", classId, settings, children));
    const REF<Family> rule = Family::read(document);
    if (!rule) throw std::runtime_error("no class " + classId);
    return rule->Clone();
}

}  // namespace Tarnhold
