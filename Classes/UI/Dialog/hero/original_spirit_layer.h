// The hero's original spirit. Pills and money buy a roll, which raises some of his stats and lowers others;
// he takes it or leaves it. Of another player's spirit it only shows what he has reached.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/contests/stand_figure.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class COriginalspiritGetResourceLayer;
class CRadioBtn;
class QXCultureGodSubject;
class HeroParts;
enum MoneyClassify : int;
enum SingleValueClassify : int;

class OriginalspiritLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(OriginalspiritLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void callbackVisibleTrue() override;
    void SetMaster(const stl::shared_ptr<HeroParts>& hero);  // before it is shown

private:
    enum class Buttons { train, decide };

    void btnHatch(engine::Object*);
    void btnHatchOK(engine::Object*);
    void btnHatchCancel(engine::Object*);
    void btnSelect(engine::Object* radio);
    void btnDesc(engine::Object*);
    void btnAddqianneng(engine::Object*);
    void btnAddpeiyangdan(engine::Object*);

    void chooseKind(int kind);
    void offerRoll();
    void forgetRoll();
    void offer(Buttons buttons);
    bool testTrainingForGold() const;

    void updatePrices();
    void updateStats();
    void updateLevel();
    void showRoll(bool shown);
    void showMoney(MoneyClassify kind, bool blink);
    void OnSingleValueChange(SingleValueClassify kind, int change);
    void showGain(int pills);
    void openWays(unsigned page);

    QXCultureGodSubject* spirit() const;

    stl::shared_ptr<HeroParts> master_;
    int kind_ = 0;             // a QXCultureGodSubject::Training
    int64_t dearestGold_ = 0;  // of the prices shown so far
    bool wasShown_ = false;
    std::array<CRadioBtn*, 4> radios_{};
    StandFigure figure_;
    CRuleLayer* rules_ = nullptr;                      // this one and the next from their first use on
    COriginalspiritGetResourceLayer* ways_ = nullptr;  // to pills and potential
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
