// The control types of containers, pictures, texts and buttons.
#include "Classes/UI/Controller/CXmlLoader.h"
#include "Classes/UI/Controller/CommonLayer.h"
#include "Classes/UI/Controller/CommonNode.h"

namespace Tarnhold {
namespace {

bool initLayer(CommonLayer& layer, const ControlXml& xml) {
    constexpr int kAboveOrdinarySiblings = 0x8000000;
    if (xml.has("is_main_layer")) layer.setUIZOrder(layer.getUIZOrder() + kAboveOrdinarySiblings);
    return static_cast<engine::Node&>(layer).init();
}

void setLayer(CommonLayer& layer, const ControlXml& xml) {
    if (xml.has("popup")) layer.isPopup = true;
}

}  // namespace

void registerWidgetControls(UIXMLMgr& layouts) {
    registerControl<CommonNode>(layouts, "node");
    registerControl<CommonLayer>(
        layouts, "layer", {.init = initLayer, .set = setLayer, .ready = &CommonLayer::initAfterCreate});
}

}  // namespace Tarnhold
