// Where description pop-ups live, and who hears of their buttons.
#include "Classes/UI/Controller/game/descriptions/desc_popup.h"

#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "engine/director.h"

namespace Tarnhold {

// Finds the node that a description pop-up is put into, and carries a button's callback name up
// from the icon until a node has a method for it.
engine::Node* descParentOrScene(engine::Node* given) {
    if (given) return given;
    auto* scene = dynamic_cast<CommonScene*>(engine::director().getRunningScene());
    return scene ? scene->getLayer(SceneLayer_Function) : nullptr;
}

void callBackAncestor(engine::Node& icon, const char* name) {
    // Held for the whole walk, because the method called may take the icon out of its parent.
    const engine::Held sender = &icon;
    for (engine::Node* node = icon.getParent(); node; node = node->getParent()) {
        auto* answering = dynamic_cast<CallbackNodeProtocol*>(node);
        if (MenuSelector method = answering ? answering->getMenuSelectorFunc(name) : nullptr) {
            return engine::Callback<engine::Object*>(node, method)(sender);
        }
    }
}

}  // namespace Tarnhold
