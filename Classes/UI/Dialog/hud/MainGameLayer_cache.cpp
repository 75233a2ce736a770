// The dialogs that the HUD has built: one of each kind, from the first time it is asked for until it closes.
#include <algorithm>

#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/dialog_table.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/shops/StoreLayer.h"
#include "foundation/log.h"

namespace Tarnhold {

CommonLayer* CMainGameLayer::getDialog(std::string_view className) {
    return getDialog(findDialogKind(className));
}

CommonLayer* CMainGameLayer::getDialog(const std::type_info& type) {
    return getDialog(findDialogKind(type));
}

CommonLayer* CMainGameLayer::getDialog(const DialogKind* kind) {
    if (!kind) return nullptr;
    if (CommonLayer* built = findDialog(kind->className)) return built;

    const XString path = XString("ui/config/") + kind->layout;
    CommonLayer* dialog = kind->factory.build(path, this);
    if (!dialog) {
        logLine("CMainGameLayer::createLayer() failed: cannot create Layer by path[%s]", path.c_str());
        return nullptr;
    }
    builtDialogs_.push_back({kind, dialog});
    dialog->releaseOnClose = kind->lifetime == DialogKind::kUntilClosed;
    dialog->setVisible(false);
    return dialog;
}

CommonLayer* CMainGameLayer::findDialog(std::string_view className) const {
    const auto found = std::ranges::find_if(
        builtDialogs_, [&](const BuiltDialog& built) { return built.kind->className == className; });
    return found == builtDialogs_.end() ? nullptr : found->layer.get();
}

void CMainGameLayer::removeExistLayer(engine::Node* node) {
    const auto found = std::ranges::find_if(
        builtDialogs_, [&](const BuiltDialog& built) { return built.layer.get() == node; });
    if (found == builtDialogs_.end()) return;

    // A dialog mostly closes itself, and goes on with that function: it lives until the frame ends.
    node->retain();
    node->autorelease();
    const engine::Held<CommonLayer> dialog = found->layer;
    builtDialogs_.erase(found);
    dialog->removeSoftly();
}

// ---- Those that the application and the message handlers ask for

CommonLayer* CMainGameLayer::getBattleStageChooseLayer() {
    return findDialog("CBattleStageChooseLayer");
}

CommonLayer* CMainGameLayer::getChargeInputLayer() {
    return getDialog("ChargeInputLayer");
}

CommonLayer* CMainGameLayer::getFamousLayer() {
    return getDialog("CFamousLayer");
}

StoreLayer* CMainGameLayer::getStoreLayer() {
    return getDialog<StoreLayer>();
}

MissionAnimateLayer* CMainGameLayer::getMissionAnimateLayer() {
    return getDialog<MissionAnimateLayer>();
}

}  // namespace Tarnhold
