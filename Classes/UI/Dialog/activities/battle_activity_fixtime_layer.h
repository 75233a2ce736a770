// A battle activity that has its hours, entered at a resident's: two battles to choose from.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class BattleActivityAttribute;

class CBattleactivityfixtimelayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CBattleactivityfixtimelayer, CommonFullScreenFuncLayer);
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

    void SetActivityID(unsigned id) { id_ = id; }  // of its CounterpartData
    bool IsEnterInterface() const;                 // a hero who is too young is told so
    int GetBattleStageDLevelID() const;            // of the chosen battle; -1: none
    void btnEnterBattle(engine::Object* button);

private:
    const BattleActivityAttribute* activity() const;
    void UpdateConsume();
    void resumeEnterButton();
    void btnSelect(engine::Object* button);

    unsigned id_ = 0;
    int choice_ = 0;
    Tovic::Subscription battleEnds_;
};

}  // namespace Tarnhold
