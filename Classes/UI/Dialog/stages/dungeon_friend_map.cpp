/*
 * Marks the units of a dungeon map that can no longer be fought. While the map is visible it
 * listens to QXFriendBattle, and each passed fight runs FreshDungeon() over the scene again.
 */
#include "Classes/UI/Dialog/stages/dungeon_friend_map.h"

#include "Classes/UI/Controller/controls/copy_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/subject/stages/qx_subject_friend_battle.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_unit.h"
#include "foundation/path.h"

namespace Tarnhold {

const CallbackTable<DungeonFriendMap> DungeonFriendMap::callbacks = {
    {"leaveCallback", &DungeonFriendMap::leaveCallback},
};

void DungeonFriendMap::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    // Dropping the old subscription first means that a second show doesn't listen twice and a
    // hidden map doesn't listen at all.
    changes_ = {};
    const auto battles = leadSubject<QXFriendBattle>();
    if (!visible || !battles) return;
    changes_ = battles->event.subscribe([this](QXFriendBattle* changed, int event) {
        if (event == QXFriendBattle::kPassed) FreshDungeon(*changed);
    });
    // The event reports only later fights, so those already won are marked here.
    FreshDungeon(*battles);
}

void DungeonFriendMap::FreshDungeon(const QXFriendBattle& battles) {
    SceneWithRole* scene = map ? map->get_Scene() : nullptr;
    if (!scene) return;
    // IsFigthable() is asked with the path relative to "scene/", the same form in which
    // DungeonFriend sends the scene.
    const XString name = _tovicFileGetRelativePathA("scene/", scene->fileName);
    for (const auto& [id, unit] : scene->get_Units()) {
        ActionShape* figure = unit->GetActionShape();
        if (figure && !battles.IsFigthable(name, id)) scene->SetActionShapeUnavailable(figure);
    }
}

void DungeonFriendMap::leaveCallback(engine::Object*) {
    gameApp().popTopmostUI(this);
}

}  // namespace Tarnhold
