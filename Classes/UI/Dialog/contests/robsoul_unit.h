// Somebody whose soul can be robbed.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

struct RobSoulTarget;

class RobSoulUnit : public Clickable<CommonLayer> {
public:
    static constexpr const char* kLayout = "ui/config/activity/ui_config_robsoul_unit.xml";
    enum Tag { kPortraitTag = 2, kNameTag = 3, kLevelTag = 4, kSoulTag = 5, kProgressTag = 10 };
    LAYOUT_CALLBACKS(RobSoulUnit, CommonLayer);

    void show(int id, const RobSoulTarget& target);
    int getId() const { return id_; }
    const XString& getName() const { return name_; }

private:
    void btnFlush(engine::Object*);

    int id_ = 0;
    XString name_;
};

}  // namespace Tarnhold
