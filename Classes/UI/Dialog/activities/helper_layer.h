// The guide: for whoever wants to be stronger, richer or higher it lists what helps, and leads there.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;

class HelperLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(HelperLayer, CommonFullScreenFuncLayer);
    bool initAfterCreate() override;
    void renew() override;

    void setChoose(unsigned topic);  // from 1

private:
    void initBtns();
    void btnCallback(engine::Object* tab);
    void btnDailyMissionCallback(engine::Object*);  // to all that he could do right now

    unsigned topic_ = 1;
    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* goals_ = nullptr;
};

}  // namespace Tarnhold
