// The ten notices of gains, and how they come and go.
#include "Classes/UI/Dialog/hud/item_notices.h"

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/packets_common.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

void ItemNotices::build(Node& screen, const char* screenClass) {
    notices_.build(screen, screenClass, "value_icon_nobg2", 10);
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

// Each has a line of its own, below those before it, and they leave one after another.
void ItemNotices::show(IconValueCtl& notice, const XString& text) {
    constexpr float kHighest = 0.7f, kLineHeight = 40, kLag = 0.05f;
    notice.setString(text);
    notice.fitToText();
    notice.stopAllActions();
    notice.setOpacity(0);
    notice.setScale(0);
    notice.setVisible(true);
    const auto line = float(Notices<IconValueCtl>::placeOf(notice));
    const Size screen = notice.getParent()->getContentSize();
    notice.runAction(
        Sequence::create(Delay::create(line * kLag),
                         Place::create({screen.width / 2, screen.height * kHighest - line * kLineHeight}),
                         Group::create(FadeIn::create(0.1f), ScaleTo::create(0.1f, 1.2f)),
                         ScaleTo::create(0, 1), Delay::create(1 + line * kLag),
                         MoveBy::create(0.6f, {0, 100}), FadeOut::create(0.2f), Hide::create()));
}

}  // namespace Tarnhold
