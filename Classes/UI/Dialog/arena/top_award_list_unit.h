// An award for the best rank that the hero has ever held in the arena: "jjc_list_award_unit".
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"

namespace Tarnhold {

class TopAwardListUnit : public CommonNode, public CallbackNodeProtocol {
public:
    enum Tag {
        kRankTag = 1,
        kAmountTag = 2,
        kGiftTag = 3,
        kClaimTag = 4,
        kClaimedTag = 5,
        kGiftNameTag = 6,
    };
    LAYOUT_CALLBACKS(TopAwardListUnit, CallbackNodeProtocol);

    void SetUnit(unsigned row, engine::Node* dialog);  // which shows the gift's description

private:
    void btnReceiveCallback(engine::Object* sender);
    void btnAwardCallback(engine::Object* sender);

    unsigned row_ = 0;
    engine::Node* dialog_ = nullptr;
};

}  // namespace Tarnhold
