// Names that are safe in the profile.
#include "Classes/common/profile_name.h"

#include <cstdio>

namespace Tarnhold {

XString profileStep(const XString& name) {
    constexpr std::string_view kSyntax = "/<>=&,\"'";
    const bool beginsComment = name.view().starts_with("!--");
    XString step;
    for (const char byte : name.view()) {
        const bool unfit =
            uint8_t(byte) <= ' ' || kSyntax.find(byte) != kSyntax.npos || (beginsComment && step.IsEmpty());
        char code[8];
        if (unfit) snprintf(code, sizeof code, "_x%02X_", uint8_t(byte));
        step += unfit ? XString(code) : XString(&byte, 1);
    }
    return step.IsEmpty() ? "_x00_" : step;
}

}  // namespace Tarnhold
