// The buddies that can be won, a page for each: by a chain of three missions, or by the VIP level.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class BuddyAttribute;
class CommonPageScroll;

// A page of the server's activities.
class CActivityCommonPageScroll : public CommonLayer {
public:
    enum Kind { kByMissions = 8, kByVip = 9 };

    bool initAfterCreate() override;
    void addUintName(unsigned kind);

private:
    void updateShow();

    CommonPageScroll* pages_ = nullptr;
    unsigned kind_ = 0;
    Tovic::Subscriptions events_;
};

// The page of one who comes to VIPs.
class CActivityVipBagPageScrollUnit : public CommonLayer {
public:
    LAYOUT_CALLBACKS(CActivityVipBagPageScrollUnit, CommonLayer);

    void setID(unsigned buddy, const XString& picture);

protected:
    enum State { kClosed = 1, kOpen, kDismissed, kHired };

    virtual void showOffer();
    State getState(State ofStranger) const;
    void showState(State state);

    const BuddyAttribute* buddy_ = nullptr;

private:
    void enterCallback(engine::Object*);
};

// The page of one who asks for missions, one after the other. They are held and handed in right here.
class CActivityTaskBagPageScrollUnit : public CActivityVipBagPageScrollUnit {
public:
    LAYOUT_CALLBACKS(CActivityTaskBagPageScrollUnit, CActivityVipBagPageScrollUnit);

private:
    void showOffer() override;
    bool showStep(unsigned step);  // true once its mission is completed
    void handIn(unsigned step);
    void btnAwardOne(engine::Object*) { handIn(0); }
    void btnAwardTwo(engine::Object*) { handIn(1); }
    void btnAwardThree(engine::Object*) { handIn(2); }
};

}  // namespace Tarnhold
