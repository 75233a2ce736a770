// Lines that tell the same news over and over: they move up, and the next text comes in at the bottom.
#pragma once

#include <vector>

#include "engine/node.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CTTFLabel;

class NewsTicker {
public:
    void findLines(const engine::Node& page, int firstTag, int count);

    void add(const XString& text);
    void addLatest(const XString& text, bool isNext);  // in place of the oldest one, when there are many
    void tick();

private:
    std::vector<CTTFLabel*> lines_;  // from the top
    std::vector<XString> texts_;
    size_t next_ = 0;
};

}  // namespace Tarnhold
