// The control types that hold others: "node", "layer", "hint", "clip_layer", "scrolllayer" and
// "linear_layout".
#include "Classes/UI/Controller/controls/AnchoredPopup.h"
#include "Classes/UI/Controller/controls/CommonClipLayer.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/LinearLayoutLayer.h"
#include "Classes/UI/Controller/layout/multi_layer_loader.h"
#include "engine/view.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

// ---- layers

template <class Layer>
bool initLayer(Layer& layer, const ControlXml& xml) {
    constexpr int kAboveOrdinarySiblings = 0x8000000;
    if (xml.has("is_main_layer")) layer.setUIZOrder(layer.getUIZOrder() + kAboveOrdinarySiblings);
    return static_cast<engine::Node&>(layer).init();
}

void setLayer(CommonLayer& layer, const ControlXml& xml) {
    if (xml.has("popup")) layer.isPopup = true;
}

void setLinearLayout(LinearLayoutLayer& layout, const ControlXml& xml) {
    layout.setDirection(xml.integer("dir", layout.getDirection()));
    if (const auto spacing = xml.size("space")) layout.setSpacing(*spacing);
}

void relayout(LinearLayoutLayer& layout, const ControlXml&) {
    layout.Relayout();
}

// ---- the scroll layer: its `csize` is the window, that of its only child the area that scrolls

bool initScrollLayer(CommonScrollLayer& scroll, const ControlXml&) {
    scroll.setAnchorPoint({});
    return scroll.init(engine::view().getDesignSize());
}

CXmlLoader* findContainerLoader(const ControlXml& container) {
    if (!container.element) {
        logLine("read xml faild: scroll layer cannot find the data of Container");
        return nullptr;
    }
    const char* ctype = container.text("ctype");
    if (!*ctype) {
        logLine("read xml faild: no data of [%s]", "ctype");
        return nullptr;
    }
    CXmlLoader* loader = uiXml().getXmlLoader(ctype);
    if (!loader) logLine("read xml faild: cannot find xmlloader for this type [%s]", ctype);
    return loader;
}

void buildContainer(CommonScrollLayer& scroll, const ControlXml& xml) {
    CXmlLoader* loader = findContainerLoader(xml);
    if (!loader) return;
    engine::Node* container = loader->createNodeFromXml(xml);
    if (!container) return logLine("read xml faild: cannot create pContainerNode for CommonScrollLayer");
    // Without a tag, what it holds could not be found by theirs.
    if (auto* control = dynamic_cast<UITagProtocol*>(container)) container->setTag(control->getUITag());
    scroll.setContainer(container);

    // Only now is there a window that its size can be a share of.
    scroll.setContentSize(scroll.getViewSize());
    loader->setDataFromXml(container, xml);
    if (!loader->isCreateChildBySelf()) UIXMLMgr::createChildFromXml(container, xml.element);
    loader->onAfterChildPrepared(container, xml);
}

void setScrollLayer(CommonScrollLayer& scroll, const ControlXml& xml) {
    using Direction = engine::ScrollView::Direction;
    scroll.setViewSize(scroll.getContentSize());
    scroll.setDirection(Direction(std::clamp(xml.integer("scrolldir", int(Direction::both)), -1, 2)));
    buildContainer(scroll, {xml.element->FindFirstNode("child")});
    scroll.setContentSize(scroll.getContentSize());  // to the top
}

}  // namespace

CMultiLayerXmlLoader::CMultiLayerXmlLoader() : CTypeXmlLoader({.init = initLayer}) {}

void registerContainerControls(UIXMLMgr& layouts) {
    registerControl<CommonNode>(layouts, "node");
    registerControl<CommonLayer>(
        layouts, "layer", {.init = initLayer, .set = setLayer, .ready = &CommonLayer::initAfterCreate});
    registerControl<Hint>(layouts, "hint");
    registerControl<CommonClipLayer>(layouts, "clip_layer");
    registerControl<CommonScrollLayer>(
        layouts, "scrolllayer", {.init = initScrollLayer, .set = setScrollLayer, .buildsChildren = true});
    registerControl<LinearLayoutLayer>(layouts, "linear_layout", {.set = setLinearLayout, .after = relayout});
}

}  // namespace Tarnhold
