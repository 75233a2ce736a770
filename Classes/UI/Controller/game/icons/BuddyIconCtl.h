// The icon of a buddy or of the hero: head, name, level and profession.
#pragma once

#include "Classes/UI/Controller/game/icons/UnitIconCtl.h"

namespace Tarnhold {

class QXEquipableUnit;
enum SingleValueClassify : int;

enum BuddyIconClassify : int { BuddyIcon_First = 1, BuddyIcon_Last = 2 };

// "buddy_icon"; ready-made as the common control "common_buddy_icon". It reports a press as a click.
class BuddyIconCtl : public UnitIconCtl {
public:
    enum Tag { kProfessionTag = 7 };

    BuddyIconCtl() : UnitIconCtl(kClickWord | engine::touch::kDoubleClick) {}
    bool initWithIconClassify(BuddyIconClassify kind);  // both kinds look and act the same

    bool setBindUnit(const stl::shared_ptr<QXEquipableUnit>& unit);  // empty clears it
    void updateIconShow();

    void setChoose(bool chosen) { showChooseFrame(chosen, "choose_frame", kChooseTag, {-5, -5}, 10); }
    // A locked icon is disabled. `look` names a common control in place of the usual lock.
    void setLocked(bool locked, const XString& look = {});

private:
    void onTouch(uint32_t event) override;
    void showLevelAndProfession();
    void OnLevChanged(SingleValueClassify kind, int level, int unitIndex);

    stl::shared_ptr<QXEquipableUnit> unit_;
};

}  // namespace Tarnhold
