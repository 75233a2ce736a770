// The pop-ups that describe an item or a pet: all icons under one parent share one of each kind.
#pragma once

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "foundation/log.h"

namespace Tarnhold {

constexpr int kDescPopupTag = 9250;

// The given parent, else the layer of the running scene where descriptions open; null without either.
engine::Node* descParentOrScene(engine::Node* given);

// The parent's pop-up of that class, built and hidden at the first call. `asker` names the caller's class in
// the log.
template <class Popup>
Popup* sharedDescPopup(engine::Node* parent, const char* layout, const char* asker) {
    if (!parent) return nullptr;
    // By class, too: items and pets may be shown side by side.
    for (engine::Node* child : *parent->getChildren()) {
        if (child->getTag() != kDescPopupTag) continue;
        if (auto* popup = dynamic_cast<Popup*>(child)) return popup;
    }
    Popup* popup = UIXMLMgr::createLayerWithXmlByPath<Popup>(layout, parent);
    if (!popup) {
        logLine("%s::getDescLayer() failed: cannot create m_sItemDescLayer from path[%s]", asker, layout);
        return nullptr;
    }
    popup->setTag(kDescPopupTag);
    popup->setVisible(false);
    return popup;
}

// A pop-up's button was pressed: the nearest ancestor of the icon that answers the name is called with the
// icon.
void callBackAncestor(engine::Node& icon, const char* name);

}  // namespace Tarnhold
