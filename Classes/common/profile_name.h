// Players' names as steps of a path in the profile, where each step becomes the name of an XML element.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

// Writes each byte that an element's name cannot hold as "_x2F_". Use it for writing and for looking up:
// `"Chat/" + profileStep(name)`.
XString profileStep(const XString& name);

}  // namespace Tarnhold
