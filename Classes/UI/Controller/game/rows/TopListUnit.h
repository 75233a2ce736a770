// One of the arena's best: his place, name, combat power and figure.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "foundation/refobject.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class ActionShape;
struct NetPacket_AthleticsTopList;

// "jjc_list_unit".
class TopListUnit : public Clickable<Tagged<engine::Node>> {
public:
    enum Tag { kBadgeTag = 1, kStandTag = 3, kNameTag = 5, kPowerTag = 6, kPlaceTag = 7 };

    TopListUnit();
    ~TopListUnit() override;

    // Both count from 0.
    void SetUnit(unsigned place);
    void SetUnit(unsigned index, const NetPacket_AthleticsTopList& list);

    unsigned getProfession() const { return profession_; }  // 0: no player holds the place
    ActionShape* getFigure() const { return figure_.get(); }

private:
    void showFigure(const XString& file, float scale);

    REF<ActionShape> figure_;
    unsigned profession_ = 0;
};

}  // namespace Tarnhold
