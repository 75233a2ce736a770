// A text with three hash codes at hand: one to find its place in a table, two to recognise it there.
#pragma once

#include "foundation/xstring.h"

namespace tovic_singlebyte {

class XHashString : public XString {
public:
    XHashString() = default;
    XHashString(const char* s) : XHashString(XString(s)) {}
    XHashString(const XString& s) : XString(s) { FlushHashcode(); }

    uint32_t GetHashcode(int type) const { return codes[type]; }
    uint32_t FlushHashcode();  // after a change of the text; returns code 2

private:
    uint32_t codes[3] = {0x7FED7FED, 0x7FED7FED, 0x7FED7FED};
};

}  // namespace tovic_singlebyte
