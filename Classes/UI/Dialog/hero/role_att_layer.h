// The panel with somebody's figures, and with what his combat power is made of. Who changes them refreshes
// it.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class RoleAttribute;

class RoleAttLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(RoleAttLayer, CommonLayer);

    void renew() override;  // beside the hero's equipment it is about him
    // The values stand for: role, equipment, pet, fashion, famous persons, passive skills, guild skills. A
    // record without figures changes nothing.
    void refresh(const RoleAttribute* record, const std::array<uint32_t, 7>& values);

private:
    void btnCloseCallback(engine::Object*);
};

}  // namespace Tarnhold
