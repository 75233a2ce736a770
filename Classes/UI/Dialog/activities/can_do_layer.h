// All that the hero could do right now: a row for each, and a tap leads there.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

struct CanDoCheck;

class CanDoLayer : public CommonFullScreenFuncLayer {
public:
    void renew() override;
    void update(float) override;

private:
    std::vector<int> listed_;
};

// A row; its layout is ui_config_cando_unit.xml.
class CanDoUnit : public CommonLayer {
public:
    void setCheck(const CanDoCheck& check, int secondsLeft);
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    const CanDoCheck* check_ = nullptr;
};

}  // namespace Tarnhold
