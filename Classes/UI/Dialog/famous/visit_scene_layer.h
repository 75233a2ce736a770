// Where a visit leads to: one of three places, with a few lines about who goes there. It stands for a moment,
// or until a touch.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CFamousVisitLayer;
class FamousAttribute;

class CVistSceneLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr char kLayout[] = "ui/config/ui_config_visitscene.xml";

    void SetParent(CFamousVisitLayer* page) { page_ = page; }
    void showVisitOf(const FamousAttribute& person, unsigned event);  // a kind of VisitEventInfo
    void setVisible(bool visible) override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    static int GetSceneManifestation(unsigned event);
    void UpdateUI();

    CFamousVisitLayer* page_ = nullptr;
    const FamousAttribute* person_ = nullptr;
    unsigned event_ = 0;
};

}  // namespace Tarnhold
