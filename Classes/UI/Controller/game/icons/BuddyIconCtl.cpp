// The icon of a buddy or of the hero.
#include "Classes/UI/Controller/game/icons/BuddyIconCtl.h"

#include "Classes/app/GameApp.h"
#include "Classes/att/role_attribute.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/sprite.h"
#include "engine/texture_cache.h"
#include "foundation/log.h"

namespace Tarnhold {

// Shows the unit bound to it by head picture, name, level and profession, and reports touches as
// clicks. setBindUnit does the main work: it lets go of the former level watch, fills or hides the
// lines and renews the picture. Later changes of level arrive through OnLevChanged, which touches
// the level alone.
bool BuddyIconCtl::initWithIconClassify(BuddyIconClassify kind) {
    if (kind >= BuddyIcon_First && kind <= BuddyIcon_Last) return true;
    logLine("BuddyIconCtl::initWithBgFile faild: error iconClassify=[%d] with tag=[%d]", kind, getUITag());
    return false;
}

bool BuddyIconCtl::setBindUnit(const stl::shared_ptr<QXEquipableUnit>& unit) {
    // Binding the same unit again renews nothing. Null always passes, so that an icon can be
    // cleared.
    if (unit && unit == unit_) return true;
    unit_ = unit;
    // Let go before the new unit is shown, because a new watch is set only for a unit with a role,
    // and only if the level is shown.
    levelWatch_ = nullptr;
    if (unit_) {
        if (show_name) setTitle(unit_->get_ShowName());
        if (show_lev && unit_->role) showLevelAndProfession();
    } else {
        hideNameAndLevel();
        if (show_lev) showPart(this, kProfessionTag, false);
    }
    updateIconShow();
    return true;
}

void BuddyIconCtl::showLevelAndProfession() {
    // The event is the hero's and reports his units by index, so each icon has to pick out its
    // own. Without a hero the level is shown but not followed.
    if (auto hero = leadHero())
        levelWatch_ = hero->singleValueEvent.subscribe({this, &BuddyIconCtl::OnLevChanged});
    showLevel(unit_->role->level);

    auto* mark = find<engine::Sprite>(kProfessionTag);
    if (!mark) return;
    const XString key = formatWithNumber("fightscene/ProfessionIcon%d", unit_->role->profession);
    engine::Texture* texture = engine::textures().load(gameApp().configDoc.FindAttribValueEx(key));
    if (texture) mark->setTexture(texture);
    // Hidden when there is no texture, or the mark of the former unit would stay.
    mark->setVisible(texture != nullptr);
}

void BuddyIconCtl::OnLevChanged(SingleValueClassify kind, int level, int unitIndex) {
    if (kind != SingleValue_Level) return;
    const auto hero = leadHero();
    // The index is looked up in the hero's list at the time of the event, and changes to other
    // units are passed over.
    if (hero && hero->buddies->get_EquipableUnit(unsigned(unitIndex)) == unit_) showLevel(level);
}

void BuddyIconCtl::updateIconShow() {
    if (!unit_) return removePicture();
    // A unit without a role is treated like one whose head icon is empty: no picture, and a line
    // in the log.
    const XString head = unit_->role ? unit_->role->headIcon : XString();
    if (head.IsEmpty()) {
        removePicture();
        logLine("cannot find buddy or hero's head icon from unit id=[%d]", int(unit_->unitId));
    } else if (!showPictureNow(head)) {
        logLine("BuddyIconCtl::updateIconShow failed: cannot find icon path [%s]", head.c_str());
    }
}

void BuddyIconCtl::setLocked(bool locked, const XString& look) {
    setEnable(!locked);
    // The present lock goes first, so that locking again can show another look.
    if (locked) removeChildByTag(kLockTag);
    showLock(locked, look.IsEmpty() ? XString("icon_locked") : look);
}

void BuddyIconCtl::onTouch(uint32_t event) {
    // A click would come late: it waits to see whether a second one follows.
    if (event == engine::touch::kPress) clickEvent(getTag(), engine::touch::kClick);
    // kClick itself is not passed on, or a single tap would be reported twice.
    if (event == engine::touch::kDoubleClick) clickEvent(getTag(), event);
}

}  // namespace Tarnhold
