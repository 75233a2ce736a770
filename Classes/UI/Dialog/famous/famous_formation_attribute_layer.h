// What all formations of the lead hero give him together.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CFamousFormationAttributeLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr char kLayout[] = "ui/config/ui_config_famousformationattribute.xml";

    void setVisible(bool visible) override;
    bool GetIsShow() const;  // there is something to show

private:
    // By the number of the stat; shares in per cent and plain values count alike. The hero's own stats, which
    // follow, are left out.
    using Totals = std::array<int, 12>;

    static Totals addUp();
    void ShowAttributeValue();
};

}  // namespace Tarnhold
