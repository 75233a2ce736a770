// The map of a battle.
#pragma once

#include "Classes/map/scene_with_role.h"

namespace Tarnhold {

class SceneWithBattle : public SceneWithRole {
public:
    ~SceneWithBattle() override;
    bool InitBattle(const XString& path) { return LoadScene(path); }

    // The battle holds its fighters: they are no units of the map. The figure stands there by now.
    void ShowFighter(const stl::shared_ptr<QXUnit>& unit, ActionShape& figure);

protected:
    // The battle updates its fighters itself, since it may pause.
    bool updatesUnit(const QXUnit& unit) const override;

private:
    std::vector<stl::weak_ptr<QXUnit>> fighters_;
};

}  // namespace Tarnhold
