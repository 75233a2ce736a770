// The ten notices of gains, and how they come and go.
#include "Classes/UI/Dialog/hud/item_notices.h"

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/packets_common.h"
#include "foundation/translate.h"

namespace Tarnhold {

void ItemNotices::build(engine::Node& screen, const char* screenClass, float height) {
    notices_.build(screen, screenClass, "value_icon_nobg2", 10);
    row_.build(screen, height);
}

void ItemNotices::award(const std::vector<ItemCount>& items) {
    CLeadInfoLayer::Close(nullptr);
    for (const ItemCount& award : items) {
        const ItemAttribute* item = theAtt.table<ItemAttribute>().find(award.itemId);
        if (item && !(item->effector && item->effector->IsAutoUse())) show(item, int(award.count));
    }
}

void ItemNotices::show(const ItemAttribute* item, int count) {
    IconValueCtl* notice = item ? notices_.take() : nullptr;
    if (!notice) return;
    notice->initData(item, count, nullptr);
    show(*notice, translateFormat("获得 %s*%d", item->Name.c_str(), count));
}

void ItemNotices::show(ValueIconShow kind, int amount, const XString& text) {
    IconValueCtl* notice = notices_.take();
    if (!notice) return;
    notice->initData(kind, amount);
    show(*notice, text);
}

void ItemNotices::show(IconValueCtl& notice, const XString& text) {
    notice.setString(text);
    notice.fitToText();
    show(notice);
}

}  // namespace Tarnhold
