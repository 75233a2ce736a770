// An award for a rank in the fight against the world boss.
#include "Classes/UI/Controller/game/rows/GlobalBossAwardCtl.h"

#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/item_attribute.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "foundation/checked_format.h"
#include "foundation/translate.h"

namespace Tarnhold {

bool GlobalBossAwardCtl::initAfterCreate() {
    lastCount_ = 0;
    return true;
}

void GlobalBossAwardCtl::updateIconShow() {
    updateQualityFrame();
    const ItemAttribute* item = getItemAtt();
    showPartPicture(this, kHolderTag, item ? pathOrDefault(item->icon, DefaultPicture::Item) : XString());
}

void GlobalBossAwardCtl::setItemCount(unsigned count) {
    const bool risen = count > std::exchange(lastCount_, count);
    showText(kCountTag, count ? formatWithNumber("x%d", int(count)) : XString());
    engine::Node* label = find(kCountTag);
    if (!label || !risen) return;
    label->stopAllActions();
    label->runAction(
        engine::Sequence::create(engine::ScaleTo::create(0.3f, 1.5f), engine::ScaleTo::create(0.1f, 1.0f)));
}

void GlobalBossAwardCtl::setAwardState(int state, unsigned count, unsigned rank) {
    if (state != kReached) {
        stopAllActions();
        setScale(1);
    }
    showText(kRankTag, translateFormat("%u名", rank));
    setItemCount(count);
    if (state < kNotReached || state > kClaimed) return;
    constexpr uint8_t kDim = 100;
    dimPart(this, kHolderTag, state != kClaimed, kDim);
    showPart(this, kTickTag, state == kClaimed);
}

}  // namespace Tarnhold
