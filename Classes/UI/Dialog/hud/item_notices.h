// What the hero gains, in notices that float over the town and over a battle: "获得 药瓶*3".
#pragma once

#include "Classes/UI/Dialog/hud/notices.h"

namespace Tarnhold {

class ItemAttribute;
struct ItemCount;

class ItemNotices {
public:
    void build(engine::Node& screen, const char* screenClass, float height);

    void award(const std::vector<ItemCount>& items);  // but those that are used up as they arrive
    void show(const ItemAttribute* item, int count);
    void show(ValueIconShow kind, int amount, const XString& text);
    void show(IconValueCtl& notice) { row_.add(notice); }  // one of the screen's own, among them
    bool isShowing() const { return row_.isShowing(); }
    bool isWaiting(const IconValueCtl& notice) const { return row_.isWaiting(notice); }

private:
    void show(IconValueCtl& notice, const XString& text);

    Notices<IconValueCtl> notices_;
    NoticeRow row_;
};

}  // namespace Tarnhold
