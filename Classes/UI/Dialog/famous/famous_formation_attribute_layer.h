// What all formations of a hero give him together.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class HeroParts;

class CFamousFormationAttributeLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr char kLayout[] = "ui/config/ui_config_famousformationattribute.xml";

    void renew() override;
    void SetMaster(const stl::shared_ptr<HeroParts>& hero) { master_ = hero; }
    bool GetIsShow() const;  // there is something to show

private:
    // By the number of the stat; shares in per cent and plain values count alike. The hero's own stats, which
    // follow, are left out.
    using Totals = std::array<int, 12>;

    Totals addUp() const;

    stl::shared_ptr<HeroParts> master_;
};

}  // namespace Tarnhold
