// What the hero gains, in notices that float over the town and over a battle: "获得 药瓶*3".
#pragma once

#include "Classes/UI/Dialog/hud/notices.h"

namespace Tarnhold {

class ItemAttribute;
struct ItemCount;

// They hang one below the other, and each comes and goes a little after the one above it.
class ItemNotices {
public:
    void build(engine::Node& screen, const char* screenClass, float fromMiddle);

    void award(const std::vector<ItemCount>& items);  // but those that are used up as they arrive
    void show(const ItemAttribute* item, int count);
    void show(ValueIconShow kind, int amount, const XString& text);
    bool isShowing() const { return notices_.isShowing(); }

private:
    void play(IconValueCtl& notice);

    Notices<IconValueCtl> notices_;
    engine::Point top_;
};

}  // namespace Tarnhold
