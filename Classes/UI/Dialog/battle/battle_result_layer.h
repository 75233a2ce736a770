// The panel that drops in when a fight is won, or an arena fight over. It has no buttons: its show runs to
// the end, and then it makes way for the chests.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/netpkt/packets_battle.h"
#include "foundation/delegate.h"

namespace Tarnhold {

// A won stage, with up to five stars that hit the panel one after the other.
class CBattleResultLayer : public CommonLayer {
public:
    static constexpr char kLayout[] = "ui/config/battle/ui_config_battle_result.xml";

    bool initAfterCreate() override;
    void initResult(const NetPacket_BattleCompleteResult& message, int bestCombo);
    void setVisible(bool visible) override;  // shown, it plays

    bool firstKill = false;  // the stage had not been won before
    Tovic::Delegate<void()> onFinished;

protected:
    enum Tag {
        kBoardTag = 99,
        kTimeRowTag = 106,
        kComboRowTag,
        kFadingTag,
        kFadingToo,
        kHeadTag = 10004,
        kTimeTag = 11004,
        kComboTag,
        kSweepTag,
        kSecondSweepTag,
        kStarTag = 20001,
        kFlashTag = 20011,
        kLastTag = 30000,
    };

    virtual void showStartAnimation();
    void showNumbers(unsigned seconds, int bestCombo);

    // The pieces of the show; each begins so many seconds from now. Missing controls are left out.
    void showAt(float start, engine::Node* control, engine::Action* action) const;
    void slideInRows(float start, float fall);
    void sweepAndFinish(float start);

private:
    void remember(int tag);
    void rewind();
    void showStar(float start, int star);
    void leave();

    // Where the moving controls rest: a show may have been cut off.
    std::vector<std::pair<engine::Node*, engine::Point>> rests_;
    int stars_ = 0;
};

class CJJCResultLayer : public CBattleResultLayer {
public:
    static constexpr char kLayout[] = "ui/config/battle/ui_config_jjc_result.xml";

    using CBattleResultLayer::initResult;
    void initResult(const NetPacket_JJCBattleCompleteResult& message, int bestCombo);

protected:
    void showStartAnimation() override;

private:
    enum Tag { kWonTag = 303, kLostTag, kNameTag = 10005, kPulsingTag, kSwingingTag = 10010 };
};

}  // namespace Tarnhold
