// Names that are safe in the profile.
#include "Classes/profile_name.h"

#include <cstdio>

namespace Tarnhold {

XString profileStep(const XString& name) {
    // "!" and "?" would begin a comment or an instruction.
    constexpr std::string_view kNever = "/<>=&\"'", kNotFirst = "!?";
    XString step;
    for (const char byte : name.view()) {
        const bool unfit = uint8_t(byte) <= ' ' || kNever.find(byte) != kNever.npos ||
                           (step.IsEmpty() && kNotFirst.find(byte) != kNotFirst.npos);
        char code[8];
        if (unfit) snprintf(code, sizeof code, "_x%02X_", uint8_t(byte));
        step += unfit ? XString(code) : XString(&byte, 1);
    }
    return step.IsEmpty() ? "_x00_" : step;
}

}  // namespace Tarnhold
