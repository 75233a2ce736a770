/*
 * Offers a dungeon as a single fight or as a sweep. OnShow() must come first, because it stores
 * the scene that both buttons use. A single fight is requested from here, while a sweep is handed
 * over to DungeonSweepLayer with the same scene and title.
 */
#include "Classes/UI/Dialog/stages/dungeon_attack_layer.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/stages/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/stages/stage_dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/send_request.h"
#include "foundation/path.h"

namespace Tarnhold {

const CallbackTable<DungeonAttackLayer> DungeonAttackLayer::callbacks = {
    {"attackOnceCallback", &DungeonAttackLayer::attackOnceCallback},
    {"attackMultiCallback", &DungeonAttackLayer::attackMultiCallback},
    {"closeCallback", &DungeonAttackLayer::btnCloseCallback},
};

void DungeonAttackLayer::OnShow(unsigned sceneId, const XString& sceneFile, const XString& title) {
    constexpr int kTitleTag = 1000;
    sceneId_ = sceneId;
    sceneFile_ = sceneFile;
    title_ = title;
    setPartText(this, kTitleTag, title);
}

void DungeonAttackLayer::attackOnceCallback(engine::Object* sender) {
    const XString path = _tovicFileGetRelativePathA("scene/", sceneFile_);
    // The dialog closes only when the request has gone out; otherwise it stays open for another
    // try.
    if (testDungeonAttack() && sendRequest(kAttackDungeon(int32_t(sceneId_), path))) btnCloseCallback(sender);
}

void DungeonAttackLayer::attackMultiCallback(engine::Object* sender) {
    if (!testDungeonAttack()) return;
    // Closes before the sweep is pushed, so that the sweep ends up on top.
    btnCloseCallback(sender);
    auto* sweep = getDialog<DungeonSweepLayer>();
    if (!sweep) return;
    gameApp().pushCenterUI(sweep);
    sweep->OnShow(sceneId_, sceneFile_, title_);
}

}  // namespace Tarnhold
