/*
 * Drives the farm's controls by showing, hiding and filling their child parts. The caller sets a
 * field's lock, opening terms, crop pictures and remaining time in separate calls, and some of
 * these switch the same parts, so the later call wins. The hunt row fills its texts first and
 * gives its button the new tag last.
 */
#include "Classes/UI/Controller/game/rows/farm_rows.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/quality_colours.h"
#include "Classes/att/home_tables.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "foundation/translate.h"

namespace Tarnhold {

// ---- opening a field

void CFarmlandUnitCtl::setOpend(bool open) {
    showPart(this, kOpenTag, open);
    showPart(this, kLockedTag, !open);
}

void CFarmlandUnitCtl::setExpandAvailable(bool available) {
    for (int tag : {kExpandTag, kCostTag, kLevelTag})
        showPart(this, tag, available);
}

// From the rows by which the home tests and pays for the opening.
void CFarmlandUnitCtl::setFieldIndex(unsigned index) {
    const FarmfieldOpenAttribute* needs = rowOrNothing(homeTables().FarmfieldOpen, index);
    const auto hero = leadHero();
    if (!needs || !hero) return;
    // Level and cost exclude each other: for a field that needs level 10, a hero of level 9 sees
    // the level and one of level 10 sees the cost. Call this after setExpandAvailable(true), which
    // shows both.
    const bool early = hero->get_Level() < needs->heroLevel;
    setPartText(this, kLevelTag, translateFormat("%u级开放", unsigned(needs->heroLevel)));
    showPart(this, kLevelTag, early);
    if (auto* cost = find<IconValueCtl>(kCostTag)) {
        cost->setValue(needs->copper);
        cost->setVisible(!early);
    }
}

// ---- what grows on it

void CFarmlandUnitCtl::setSeedling(const XString& picture, const XString& stateIcon) {
    showCrop(kSeedlingTag, picture, kSeedlingStateTag, stateIcon);
}

void CFarmlandUnitCtl::setPlant(const XString& picture, const XString& stateIcon) {
    showCrop(kPlantTag, picture, kPlantStateTag, stateIcon);
}

void CFarmlandUnitCtl::showCrop(int holderTag, const XString& picture, int stateTag,
                                const XString& stateIcon) {
    using namespace engine;
    showPartPicture(this, holderTag, picture);
    showPartPicture(this, stateTag, stateIcon);
    Node* state = NodeUtil::getBgImg(find(stateTag));
    if (!state) return;
    // Without the stop, each new picture would add another endless blink to the same node, and all
    // of them would drive its opacity at once. One blink takes 1.4 seconds.
    state->stopAllActions();
    state->runAction(RepeatForever::create(Sequence::create(FadeOut::create(0.7f), FadeIn::create(0.7f))));
}

void CFarmlandUnitCtl::setLastSecs(unsigned secs) {
    // Both ends of the range are special values and everything between is seconds. 90 shows the
    // timer, the hurry button and the seedling; kGrown shows the plant and the steal button;
    // kEmpty hides all five. The timer gets 0 in both special cases, so it doesn't count down from
    // kGrown's huge number.
    const bool grown = secs == kGrown, growing = !grown && secs != kEmpty;
    if (auto* time = find<TimeCountCtl>(kTimeTag)) time->countDown(growing ? secs : 0);
    for (int tag : {kTimeTag, kHurryTag, kSeedlingTag})
        showPart(this, tag, growing);
    for (int tag : {kPlantTag, kStealTag})
        showPart(this, tag, grown);
}

// setLastSecs shows this part for a grown field, so a refusal has to be set after it.
void CFarmlandUnitCtl::setStealAvailable(bool available) {
    showPart(this, kStealTag, available);
}

uint32_t CFarmlandUnitCtl::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    const engine::Node* area = find(kHitAreaTag);
    // The point is carried through world space into the area's own coordinates, where the area
    // starts at the origin. A point outside it, or a layout without the area, takes no event.
    if (!area || !engine::Rect({}, area->getContentSize()).contains(area->toNode(toWorld(point)))) return 0;
    return Clickable::qmOnNativeTouchEvent(point, event, touch);
}

// ---- CFarmHuntCtl

bool CFarmHuntCtl::onAfterChildPrepared() {
    button_ = find(kButtonTag);
    return true;
}

void CFarmHuntCtl::setData(unsigned kind, const XString& name, unsigned count, unsigned secs, bool gold,
                           unsigned cost) {
    // The layout's tag is put back before any part is looked up. After a hunt of kind 2 the button
    // carries the same tag as the count, and a search for the count could find the button.
    if (button_) button_->setTag(kButtonTag);
    if (!name.IsEmpty()) setPartText(this, kNameTag, name);
    count_.show(this, kCountTag, int(count));
    // Whole hours, rounded down: 7199 seconds show as 1.
    hours_.show(this, kHoursTag, int(secs / 3600));
    for (int tag : {kNameTag, kCountTag, kHoursTag})
        tintPart(this, tag, qualityColour(int(kind)));
    showPart(this, gold ? kCopperTag : kGoldTag, false);
    showPartText(this, gold ? kGoldTag : kCopperTag, MoneyConvert(int(cost)));
    if (button_) button_->setTag(int(kind));
}

}  // namespace Tarnhold
