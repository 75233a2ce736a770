// The panel of the HUD that tells of a selected player.
#pragma once

#include <array>

#include "engine/node.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CommonLayer;
class QXUnit;
struct EdgeButton;

class TargetPanel : public engine::Node {
public:
    using Neighbours = std::array<const EdgeButton*, 2>;  // make room for it

    int findPanel(const CommonLayer& hud,
                  const Neighbours& neighbours);  // 0, or the tag that its layout lacks
    void setTargetRoleDataShowOrHide(bool show);

    engine::Node* panel = nullptr;
    stl::weak_ptr<QXUnit> unit;  // whoever is selected, also a resident

private:
    void show();
    void hide();

    Neighbours neighbours_{};
    engine::Point away_;
};

}  // namespace Tarnhold
