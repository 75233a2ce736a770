// What the hero gains, in notices that float over the town and over a battle: "获得 药瓶*3".
#pragma once

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Dialog/hud/notices.h"

namespace Tarnhold {

class ItemAttribute;
struct ItemCount;

class ItemNotices {
public:
    void build(engine::Node& screen, const char* screenClass);

    void award(const std::vector<ItemCount>& items);  // but those that are used up as they arrive
    void show(const ItemAttribute* item, int count);
    void show(ValueIconShow kind, int amount, const XString& text);
    bool areShowing() const { return notices_.areShowing(); }
    void hideSeen() const { notices_.hideSeen(); }
    void hold(bool held) const { notices_.hold(held); }

private:
    static void show(IconValueCtl& notice, const XString& text);

    Notices<IconValueCtl> notices_;
};

}  // namespace Tarnhold
