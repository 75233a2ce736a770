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

void ItemNotices::build(Node& screen, const char* screenClass, float fromMiddle) {
    notices_.build(screen, screenClass, "value_icon_nobg2", 10);
    const Size size = screen.getContentSize();
    top_ = {size.width / 2 + fromMiddle, 0.7f * size.height};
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
    notice->setString(translateFormat("获得 %s*%d", item->Name.c_str(), count));
    play(*notice);
}

void ItemNotices::show(ValueIconShow kind, int amount, const XString& text) {
    IconValueCtl* notice = notices_.take();
    if (!notice) return;
    notice->initData(kind, amount);
    notice->setString(text);
    play(*notice);
}

void ItemNotices::play(IconValueCtl& notice) {
    const float row = float(notices_.placeOf(notice)), lag = 0.05f * row;
    playNotice(
        notice, top_ - Point{0, 40 * row}, 0,
        Sequence::create(Delay::create(lag), Group::create(FadeIn::create(0.1f), ScaleTo::create(0.1f, 1.2f)),
                         ScaleTo::create(0, 1), Delay::create(1 + lag), MoveBy::create(0.6f, {0, 100}),
                         FadeOut::create(0.2f)));
}

}  // namespace Tarnhold
