// The dialogs that have been built: one of each kind, from the first time it is asked for until it closes.
#include <algorithm>

#include "Classes/UI/Dialog/hud/dialog_stack.h"
#include "Classes/UI/Dialog/hud/dialog_table.h"
#include "foundation/log.h"

namespace Tarnhold {

CommonLayer* DialogStack::getDialog(std::string_view className) {
    return getDialog(findDialogKind(className));
}

CommonLayer* DialogStack::getDialog(const std::type_info& type) {
    return getDialog(findDialogKind(type));
}

CommonLayer* DialogStack::getDialog(const DialogKind* kind) {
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

CommonLayer* DialogStack::findDialog(std::string_view className) const {
    const auto found = std::ranges::find_if(
        builtDialogs_, [&](const BuiltDialog& built) { return built.kind->className == className; });
    return found == builtDialogs_.end() ? nullptr : found->layer.get();
}

bool DialogStack::showsDialog(std::string_view className) const {
    const CommonLayer* dialog = findDialog(className);
    return dialog && dialog->isVisible();
}

void DialogStack::removeExistLayer(engine::Node* node) {
    const auto found = std::ranges::find_if(
        builtDialogs_, [&](const BuiltDialog& built) { return built.layer.get() == node; });
    if (found == builtDialogs_.end()) return;

    // A dialog mostly closes itself, and goes on with that function: it lives until the frame ends.
    node->retain();
    node->autorelease();
    const engine::Held<CommonLayer> dialog = found->layer;
    builtDialogs_.erase(found);
    dialog->removeSoftly();
    dialog->afterClose();
}

}  // namespace Tarnhold
