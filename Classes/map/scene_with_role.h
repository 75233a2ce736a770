// A map with the units that stand on it.
#pragma once

#include <unordered_map>

#include "Classes/map/scene.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class QXUnit;

class SceneWithRole : public Scene {
public:
    // Shows the unit as that figure. It takes the place of a unit with the same id.
    void AddUnit(const stl::shared_ptr<QXUnit>& unit, engine::Node* figure);
    void DeleteUnit(unsigned unitId);
    stl::shared_ptr<QXUnit> FindUnit(unsigned unitId) const;

private:
    std::unordered_map<unsigned, stl::shared_ptr<QXUnit>> units_;
};

}  // namespace Tarnhold
