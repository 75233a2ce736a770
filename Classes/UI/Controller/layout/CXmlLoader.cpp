#include "Classes/UI/Controller/layout/CXmlLoader.h"

#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "engine/menu.h"
#include "foundation/log.h"

namespace Tarnhold {

engine::Node* CXmlLoader::loadNodeFromXml(engine::Node*, const ControlXml&) {
    logLine("Load Xml failed: no use loader for loadNodeFromXml");
    return nullptr;
}

engine::Node* CXmlLoader::createNodeFromXml(const ControlXml&) {
    logLine("Load Xml failed: no use loader for createNodeFromXml");
    return nullptr;
}

bool CXmlLoader::onAfterChildPrepared(engine::Node* node, const ControlXml& xml) {
    if (!node) return refuseType();
    UIXMLMgr::setRGBAProtocolFromXml(dynamic_cast<engine::Tintable*>(node), xml);
    if (xml.has("rotate")) node->setRotation(xml.number("rotate"));
    return true;
}

engine::Node* CXmlLoader::createTypeNodeByXmlLoader(engine::Node* fresh, engine::Node* parent,
                                                    const ControlXml& xml) {
    if (!initFromXml(fresh, xml)) {
        logLine("read xml failed: createTypeNodeByXmlLoader");
        fresh->release();
        return nullptr;
    }
    fresh->autorelease();
    if (const auto* tagged = dynamic_cast<UITagProtocol*>(fresh); tagged && parent)
        parent->addChild(fresh, tagged->getUIZOrder(), tagged->getUITag());
    setDataFromXml(fresh, xml);
    return fresh;
}

bool CXmlLoader::getCallBackFunc(const char* attribute, const ControlXml& xml, engine::Node* node,
                                 SelectorObject& out) {
    if (!attribute || !node || !xml.has(attribute)) return false;
    if (auto* item = dynamic_cast<engine::MenuItem*>(node)) item->setClickSound(xml.text("ClickSound"));

    const XString& name = xml.text(attribute);
    for (engine::Node* above = node->getParent(); above; above = above->getParent()) {
        auto* answerer = dynamic_cast<CallbackNodeProtocol*>(above);
        if (const MenuSelector method = answerer ? answerer->getMenuSelectorFunc(name) : nullptr) {
            out = {above, method};
            return true;
        }
    }
    logLine("read xml faild: no class answers the callback [%s]", name.c_str());
    return false;
}

void CXmlLoader::bindCallback(engine::MenuItem& item, const ControlXml& xml) {
    SelectorObject click;
    if (!getCallBackFunc("callback", xml, &item, click)) return;
    item.setClick(click);
    item.setEnabled(true);
}

bool CXmlLoader::refuseType() {
    logLine("read xml failed: cannot trans to requaired type");
    return false;
}

}  // namespace Tarnhold
