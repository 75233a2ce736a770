// Which dialogs are seen, in which order, and which areas of the screen below stay beside them.
#include "Classes/UI/Dialog/hud/dialog_stack.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/Afterimage.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/hud_screens.h"
#include "Classes/map/call_invoke_action.h"

using engine::Node;

namespace Tarnhold {

namespace {

constexpr int kFirstDialogZ = 40001;     // above the corners
constexpr float kSecondsUntilPurge = 1;  // by then the closed dialogs have let go of their pictures

// A pop-up is still visible while it shrinks away.
bool isShown(const Node& node) {
    const auto* layer = dynamic_cast<const CommonLayer*>(&node);
    return node.isVisible() && !(layer && layer->isHiding());
}

void setShown(Node& node, bool shown) {
    if (isShown(node) != shown) node.setVisible(shown);
}

}  // namespace

// Showing or hiding a dialog may change the stack in its turn: no loop here holds an iterator across that.

void DialogStack::pushUI(Node* node, unsigned mask, bool fullscreen) {
    if (!node || isStacked(node)) return;
    screens<HudScreens>().dialogOpens();
    onDialogOpens();
    for (size_t i = 0; fullscreen && i < stack_.size(); ++i)
        setShown(*stack_[i].node, false);

    stack_.push_back({node, mask, fullscreen});
    const int z = kFirstDialogZ + int(stack_.size());
    if (node->getParent() == this) {
        reorder(node, z);
    } else {
        node->removeFromParent(false);
        addChild(node, z);
    }
    setShown(*node, true);
    customShowCorner();
    onDialogOpened(fullscreen);
}

void DialogStack::bringUp(CommonLayer* dialog, unsigned mask, bool fullscreen) {
    const size_t place = findEntry(dialog);
    if (place + 1 < stack_.size()) {
        stack_.erase(stack_.begin() + ptrdiff_t(place));
        closeRanks();
    }
    pushUI(dialog, mask, fullscreen);
}

void DialogStack::replaceUI(Node* node, unsigned mask, bool fullscreen) {
    if (!node || isStacked(node)) return;
    while (!stack_.empty())
        retireEntry(0);
    pushUI(node, mask, fullscreen);
}

void DialogStack::popTopmostUI(Node* node) {
    if (!node) return;
    setShown(*node, false);
    if (!isStacked(node)) return;
    while (isStacked(node))
        retireEntry(stack_.size() - 1);
    customshowTopmostUI();
    customShowCorner();
    runAction(callAfter(kSecondsUntilPurge, [] { gameApp().PurgeCachedData(); }));
}

void DialogStack::closeUI(Node* node) {
    if (!node) return;
    setShown(*node, false);
    if (!isStacked(node)) return;
    retireEntry(findEntry(node));
    closeRanks();
    customshowTopmostUI();
    customShowCorner();
}

void DialogStack::closeTopmostUI() {
    if (!stack_.empty()) retireEntry(stack_.size() - 1);
    customshowTopmostUI();
    customShowCorner();
}

void DialogStack::closeAllUI() {
    while (!stack_.empty())
        retireEntry(stack_.size() - 1);
    customShowCorner();
}

void DialogStack::retireEntry(size_t index) {
    const engine::Held<Node> node = stack_[index].node;
    stack_.erase(stack_.begin() + ptrdiff_t(index));
    setShown(*node, false);
    const auto* layer = dynamic_cast<const CommonLayer*>(node.get());
    if (layer && layer->releaseOnClose) removeExistLayer(node);
}

void DialogStack::closeRanks() {
    for (size_t i = 0; i < stack_.size(); ++i)
        reorder(stack_[i].node, kFirstDialogZ + int(i));
}

bool DialogStack::isStacked(const Node* node) const {
    return findEntry(node) < stack_.size();
}

size_t DialogStack::findEntry(const Node* node) const {
    const auto found =
        std::ranges::find_if(stack_, [&](const StackEntry& entry) { return entry.node == node; });
    return size_t(found - stack_.begin());
}

bool DialogStack::isFullscreenUIShowed() const {
    return std::ranges::any_of(
        stack_, [](const StackEntry& entry) { return entry.fullscreen && entry.node->isVisible(); });
}

bool DialogStack::isDialogLeaving() const {
    return std::ranges::any_of(*getChildren(),
                               [](const Node* child) { return dynamic_cast<const Afterimage*>(child); });
}

std::vector<DialogStack::StackEntry> DialogStack::visibleGroup() const {
    std::vector<StackEntry> group;
    for (auto entry = stack_.rbegin(); entry != stack_.rend(); ++entry) {
        group.push_back(*entry);
        if (entry->fullscreen) break;
    }
    return group;
}

void DialogStack::customshowTopmostUI() {
    for (const StackEntry& entry : visibleGroup()) {
        if (isStacked(entry.node)) setShown(*entry.node, true);
    }
}

void DialogStack::customShowCorner() {
    unsigned areas = ~0u;
    for (const StackEntry& entry : visibleGroup())
        areas &= entry.mask;
    onDialogsChanged(areas);
}

}  // namespace Tarnhold
