// The name of a new map, which the town's HUD shows for a moment.
#pragma once

#include "engine/node.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CommonLayer;
class CTTFLabel;

class SceneBanner : public engine::Node {
public:
    void findLabel(const CommonLayer& hud);
    void showSceneName(const XString& name);  // an empty one: that of the town's map

private:
    CTTFLabel* label_ = nullptr;
    engine::Point home_;
    XString shownName_;
};

}  // namespace Tarnhold
