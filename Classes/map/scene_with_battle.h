// The map of a battle.
#pragma once

#include "Classes/map/scene_with_role.h"

namespace Tarnhold {

class SceneWithBattle : public SceneWithRole {
public:
    virtual bool InitBattle(const XString& path) { return LoadScene(path); }

protected:
    // The battle updates its fighters itself, since it may pause.
    bool updatesUnit(const QXUnit& unit) const override;
};

}  // namespace Tarnhold
