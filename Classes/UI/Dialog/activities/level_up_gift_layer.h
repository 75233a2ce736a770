// The gifts for the levels that the hero reaches: he may claim each once.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/game/rows/AwardItemsUnit.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;

// "level_gift_ctl"
class LevelUpgradeGiftUnit : public AwardItemsUnit, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(LevelUpgradeGiftUnit, CallbackNodeProtocol);
    enum class State { None, NotOpen, Claimable, Claimed };

    void initData(const LevelGiftAtt& gift, engine::Node* dialog) override;
    // A gift that has just been claimed gets its stamp before the player's eyes, if there is an `audience`.
    void setBtnState(State state, engine::Node* audience);
    bool isClaimed() const { return state_ == State::Claimed; }

private:
    void btnAwardCallback(engine::Object* button);

    State state_ = State::None;
};

// All the gifts in a scroll layer, as the hero stands. They follow him as long as their page lives.
class LevelGiftRows {
public:
    void fill(CommonScrollLayer& scroll, CommonGrid& grid, engine::Node& page);

private:
    void updateShow(bool animate);
    void scrollToNext(CommonScrollLayer& scroll) const;
    LevelUpgradeGiftUnit* rowAt(int index) const;

    CommonGrid* grid_ = nullptr;
    engine::Node* page_ = nullptr;
    Tovic::Subscription heroChanged_;
};

class CLevelUpGiftLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    LevelGiftRows rows_;
};

// The same as a page of the list of activities.
class CActivityLevelGiftLayer : public CommonLayer {
public:
    bool initAfterCreate() override;

private:
    LevelGiftRows rows_;
};

}  // namespace Tarnhold
