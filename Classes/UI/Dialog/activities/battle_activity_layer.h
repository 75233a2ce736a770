// A battle activity: up to three battles to choose from, each with its price and its number of entries a day.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/text.h"

namespace Tarnhold {

class BattleActivityAttribute;
class BattleActivityUnit;

class CBattleActivityLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CBattleActivityLayer, CommonFullScreenFuncLayer);
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

    void SetBattleActivityID(const _GUID& activity, unsigned id);  // `id` is that of its CounterpartData
    int GetBattleStageDLevelID() const;                            // of the chosen battle; -1: none
    void btnEnterBattle(engine::Object* button);

private:
    const BattleActivityAttribute* activity() const;
    int choiceOfToday() const;
    void UpdateConsume();
    void UpdateUI();
    void showBattle(const engine::Node* panel, const BattleActivityUnit* battle, int neededVip) const;
    bool testEntriesLeft(const BattleActivityUnit& battle) const;
    void rememberSwitch() const;

    void btnSelect(engine::Object* button);
    void btnOpen(engine::Object*) { UpdateConsume(); }

    _GUID activity_;
    unsigned id_ = 0;
    int choice_ = 0;
    Tovic::Subscriptions news_;
};

}  // namespace Tarnhold
