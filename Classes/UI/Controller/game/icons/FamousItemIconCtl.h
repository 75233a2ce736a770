// The cards of a famous person and of a formation.
#pragma once

#include "Classes/UI/Controller/controls/AsyncPicture.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "foundation/delegate.h"

namespace Tarnhold {

// The common control "common_famous_icon".
class FamousItemIconCtl : public CommonNode, public CallbackNodeProtocol {
public:
    enum Tag { kHeadTag = 0, kFrameTag = 1, kRelationTag = 9, kQualityTag = 151 };
    // What was tapped. The card itself counts as its head.
    enum Part : unsigned {
        kHeadPhoto = 1,
        kExchange = 2,
        kIcon0 = 3,
        kIcon1 = 4,
        kIcon2 = 5,
        kAddSpeed = 10,
        kGetReward = 11,
        kMeet = 12,
    };

    LAYOUT_CALLBACKS(FamousItemIconCtl, CallbackNodeProtocol);

    bool setItemIcon(const XString& path);          // false for an empty one
    void SetPorgress(float percent, bool delayed);  // the relation bar glides there
    void SetQualityStr(const XString& path);
    void SetProgressColor(const XString& path);

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    Tovic::MultDelegate<void(int famousId, unsigned part)> clickEvent;
    int famousId = 0;

private:
    template <Part part>
    void report(engine::Object*) {
        clickEvent(famousId, part);
    }
    void asynchUpdateIconShow(engine::Texture* texture);

    AsyncPicture head_;
};

// The common control "formation".
class FamousFormationIconCtl : public CommonNode, public CallbackNodeProtocol {
public:
    unsigned formationId = 0;  // of the level that it shows
};

}  // namespace Tarnhold
