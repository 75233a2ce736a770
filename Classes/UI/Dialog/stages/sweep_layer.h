// Sweeps a mastered level, once or ten times at a go, without a fight. A child of the levels' dialog.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class BattleStageDLevelAttribute;
class CommonPageScroll;
struct NetPacket_Sweep;
struct NetPacket_SweepTen;

class CSweepLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr const char* kLayout = "ui/config/ui_config_sweep.xml";
    LAYOUT_CALLBACKS(CSweepLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void renew() override;
    void init(unsigned stageId, unsigned difficulty, unsigned levelId);  // the difficulty counts from 0
    void btnCloseCallback(engine::Object*) override { setVisible(false); }
    void callbackVisibleFalse() override;

    // What the server says that sweeping has earned.
    void Refresh(const NetPacket_Sweep& result);
    void Refresh(const NetPacket_SweepTen& result);

private:
    void btnSweep(engine::Object*) { sweep(1); }
    void btnSweepTen(engine::Object*) { sweep(10); }
    void sweep(int times);
    int attemptsLeft() const;
    void showGains(int copper, int experience, const auto& items);
    void showWhatIsLeft(const char* attempts);
    void showTickets();
    const BattleStageDLevelAttribute* level() const;

    unsigned levelId_ = 0;
    CommonPageScroll *drops_ = nullptr, *gains_ = nullptr;
    Tovic::Subscription bagChanges_;
};

}  // namespace Tarnhold
