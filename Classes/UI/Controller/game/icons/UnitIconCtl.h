// What the icons of pets and of buddies share: a name, and a level that is kept up to date while they are
// bound.
#pragma once

#include "Classes/UI/Controller/game/icons/IconCtl.h"
#include "foundation/checked_format.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class UnitIconCtl : public IconCtl {
public:
    enum Tag { kNameTag = 1, kLevelTag = 6 };

    void setTitle(const XString& text) { showText(kNameTag, text); }

    Tovic::MultDelegate<void(int tag, unsigned event)> clickEvent;
    bool show_name = false, show_lev = false;

protected:
    using IconCtl::IconCtl;

    void showLevel(int level) { showText(kLevelTag, formatWithNumber("Lv%d", level)); }
    void hideNameAndLevel() {
        if (show_name) showPart(this, kNameTag, false);
        if (show_lev) showPart(this, kLevelTag, false);
    }

    Tovic::Subscription levelWatch_;
};

}  // namespace Tarnhold
