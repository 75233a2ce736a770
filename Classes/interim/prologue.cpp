// In place of comic and first fight, which both lead to the making of a hero.
#include "Classes/GameApp.h"
#include "Classes/UI/Dialog/Newbie/NewbieScenes.h"
#include "Classes/interim/widgets.h"
#include "foundation/translate.h"

namespace Tarnhold {

using namespace interim;

namespace {

bool addPrologue(engine::Node* scene) {
    addScenery(scene);
    engine::Layer* panel = addPanel(scene, translate("序章"), {600, 240});
    addParagraph(panel, translate("序章尚未开放"), {300, 140}, 544);
    addButton(panel, "button_main", {300, 56}, {192, 56}, translate("继续"),
              onClick([] { gameApp().SwitchTo_RoleCreationScene(); }));
    return true;
}

}  // namespace

bool NewbieComicScene::init() {
    return addPrologue(this);
}

bool NewbieFightScene::init() {
    return addPrologue(this);
}

}  // namespace Tarnhold
