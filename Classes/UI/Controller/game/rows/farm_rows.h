// The controls of the home farm: a field, and a hunt that can be bought.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"

namespace Tarnhold {

// "farmland_unit". The boxes of neighbouring fields overlap, so only its hit area takes a click.
class CFarmlandUnitCtl : public Clickable<CommonNode> {
public:
    enum Tag {
        kOpenTag = 1,
        kLockedTag,
        kSeedlingTag,
        kTimeTag,
        kHurryTag,
        kExpandTag,
        kPlantTag,
        kStealTag,
        kHitAreaTag,
        kCostTag,
        kLevelTag,
        kSeedlingStateTag,
        kPlantStateTag,
    };
    static constexpr unsigned kEmpty = 0, kGrown = ~0u;

    void setOpend(bool open);
    void setExpandAvailable(bool available);
    void setFieldIndex(unsigned index);  // says at which level that field opens, or else what it costs

    void setSeedling(const XString& picture, const XString& stateIcon);
    void setPlant(const XString& picture, const XString& stateIcon);
    void setLastSecs(unsigned secs);  // until it is grown; or kEmpty, kGrown
    void setStealAvailable(bool available);

    // Who hears that it is grown.
    template <class Target, class Method>
    void setTimerCallback(Target* target, Method method) {
        if (auto* time = find<TimeCountCtl>(kTimeTag)) time->setListener(target, method);
    }

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    void showCrop(int holderTag, const XString& picture, int stateTag, const XString& stateIcon);
};

// "hunt_unit_ctl".
class CFarmHuntCtl : public CommonNode {
public:
    enum Tag { kNameTag = 1, kCountTag, kHoursTag, kCopperTag, kGoldTag, kButtonTag };

    bool onAfterChildPrepared();
    // The kind gives it its colour and becomes the tag of its button.
    void setData(unsigned kind, const XString& name, unsigned count, unsigned secs, bool gold, unsigned cost);

private:
    // Kept, since the button's new tag may be that of another part.
    engine::Node* button_ = nullptr;
    FormatLabel count_, hours_;
};

}  // namespace Tarnhold
