// Two small dialogs about one famous person: a meeting with him, and what a visit to him may bring.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/text.h"

namespace Tarnhold {

class CommonPageScroll;
class FamousAttribute;
class QXFamousUnit;

class CFamousMeetLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CFamousMeetLayer, CommonFullScreenFuncLayer);

    void SetFamousUnit(const QXFamousUnit& person);  // before it is shown
    void setVisible(bool visible) override;

private:
    const FamousAttribute* record_ = nullptr;
};

class CFamousVisitInfoLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void SetFamousID(const _GUID& person);  // before it is shown
    void setVisible(bool visible) override;

private:
    void showSource();
    void showFriend(int place);
    void showGoods();

    const FamousAttribute* record_ = nullptr;
    CommonPageScroll* goods_ = nullptr;
};

}  // namespace Tarnhold
