// What lies over the HUD in the fight against the world boss: the ranking by damage, the awards, and the
// waits of the dead.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CBattleMainLayer;
class CommonGrid;
class CTabControlButton;
class QXGlobalBossSubject;
enum class WorldBossEvent : int;

// A child of the HUD, whose panels it uses.
class GlobalBossLayer : public CommonLayer {
public:
    static constexpr char kLayout[] = "ui/config/ui_config_global_boss_layer.xml";
    static constexpr int kRevivalWait = 15000;  // ms
    LAYOUT_CALLBACKS(GlobalBossLayer, CommonLayer);

    bool initAfterCreate() override;
    void askAgain() override;

    void OnHeroDead(int ms);
    void OnTimerOut();  // he may rise
    void OnRevie();     // he has risen
    void OnBossEnd(int ms);
    void LeaveSecne();

    void TopRank(engine::Object* sender);
    void MyRank(engine::Object* sender);

private:
    void Refresh(QXGlobalBossSubject* boss, WorldBossEvent event, int value);
    void RefreshArwardList(int64_t rank);
    void showStatus(int status) const;
    void showRows(int first, int last);
    CBattleMainLayer* hud() const;

    CommonGrid *awards_ = nullptr, *ranks_ = nullptr;
    CTabControlButton* tabs_ = nullptr;
    Tovic::Subscriptions subscriptions_;
};

}  // namespace Tarnhold
