// The events of the day: those that have their hours, and the gifts and offers that wait for the hero.
#pragma once

#include "Classes/UI/Dialog/activities/game_activity_layer.h"

namespace Tarnhold {

class CGameEveryDayActivityLayer : public CGameActivityLayer {
public:
    bool initAfterCreate() override;

private:
    // What a row says about its event right now.
    struct State {
        bool canEnter = true, isMarked = false;
        int running = 0;  // as the server counts the hours of an event: 1, 4 or 7; 0 when it rests
    };

    OpenMainBtnClassify getMainBtn() const override { return OpenMainBtn_Activity; }
    bool isListed(const CounterpartData& record) const override;
    bool hasFixedOrder() const override { return true; }
    void UpdateUI(const Entry& entry) override;
    void OnActivity(const Entry& entry) override;

    static State stateOf(const CounterpartData& record, bool isOpen);
    static State stateOfOffer(const CounterpartData& record, bool isOpen);
    static void showHours(const engine::Node* row, const CounterpartData& record, int running);
    static void showMonthlyCard(const engine::Node* row);
    static void useMonthlyCard();
};

}  // namespace Tarnhold
