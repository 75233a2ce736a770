// What a hero may be called, and names for those who can't think of one.
#pragma once

#include "foundation/xml.h"

namespace Tarnhold {

class CTextField;

// False comes with a box that says why. The field may be null.
bool checkRoleName(const CTextField* field);

// The refusal with the signs and blanks that no name may have; empty for a good one.
XString objectionToSigns(const XString& name, const char* refusal);

// One of the words, parted by spaces, in that element of the names document.
XString getNewNameFromFile(const XmlNode& names, const char* element);

}  // namespace Tarnhold
