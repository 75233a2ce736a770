// The offers that stand in a row on the town's HUD: the award for being in the game, the first day's gift,
// and the newcomer's shop and treasure bowl.
#pragma once

#include <vector>

#include "engine/node.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CMenuTTFLabel;
class CommonLayer;
class QXOnlineAwardSubject;
class TimeCountCtl;

class HudOffers : public engine::Node {
public:
    void findControls(const CommonLayer& hud);  // a layout may leave out any of them
    void initOnlineAward();
    void offerFirstDaysGift();
    void withdrawFirstDaysGift();

private:
    struct FirstDayButton {
        CMenuTTFLabel* button;
        engine::Node *restingLook, *sparklingLook, *star;

        void offer(bool offered) const;
        void show(bool sparkling) const;
    };

    void onOnlineAwardChanged(const QXOnlineAwardSubject* awards);
    void OnCDTimerOut();
    void updateOnlineAwardChanged(float dt);  // the first day's button, twice a second
    void lineUp();

    struct {
        engine::Node *button, *icon, *mark;
        TimeCountCtl* countdown;
    } onlineAward_{};
    FirstDayButton firstDay_{};
    std::vector<std::pair<engine::Node*, engine::Point>> offers_;  // with their places
    Tovic::Subscriptions subscriptions_;
};

}  // namespace Tarnhold
