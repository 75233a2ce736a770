// From layout elements to trees of nodes: top down, so that each control sees its parent's final size.
#include "Classes/UI/Controller/layout/CXmlLoader.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "foundation/log.h"

namespace Tarnhold {
namespace {

// Lives while a common control is built. A definition that holds itself ends at a depth of 32, and so do all
// its other branches: with two of them it would never be done.
class Nesting {
public:
    explicit Nesting(const XString& name) {
        // Depths 1 to 32 pass. At 33 the exchange sets tooDeep_ and yields false, so the line is
        // logged; a later one that is too deep gets true and returns without logging.
        if (++depth_ <= kDeepest || std::exchange(tooDeep_, true)) return;
        logLine("read xml faild: common controls nest deeper than %d at [%s]", kDeepest, name.c_str());
    }
    ~Nesting() {
        // Only the outermost control resets the flag. Until then isTooDeep() holds at every depth,
        // which stops the remaining branches as well.
        if (--depth_ == 0) tooDeep_ = false;
    }
    bool isTooDeep() const { return tooDeep_; }

private:
    static constexpr int kDeepest = 32;
    static inline int depth_ = 0;
    static inline bool tooDeep_ = false;
};

// Its children, those of its definition first, and then the last step.
void finishControl(CXmlLoader& loader, engine::Node* node, const ControlXml& xml) {
    if (!node) return;
    if (!loader.isCreateChildBySelf()) {
        // The results are ignored: an unknown `ctype` cuts short that list of children, but this
        // control still gets the other list and its last step.
        UIXMLMgr::createChildFromXml(node, xml.definition);
        UIXMLMgr::createChildFromXml(node, xml.element);
    }
    loader.onAfterChildPrepared(node, xml);
}

bool buildChild(const UIXMLMgr& layouts, engine::Node* parent, const XmlNode& element) {
    ControlXml xml{&element};
    // `definition` is still null, so `ctype` and `common_type` are read from the element alone;
    // `ctype` wins if both are there.
    if (const XString& ctype = xml.text("ctype"); !ctype.IsEmpty()) {
        CXmlLoader* loader = layouts.getXmlLoader(ctype);
        if (!loader) {
            logLine("read xml faild: cannot find xmlloader for this type [%s]", ctype.c_str());
            return false;
        }
        finishControl(*loader, loader->loadNodeFromXml(parent, xml), xml);
    } else if (const XString& name = xml.text("common_type"); name.IsEmpty()) {
        // As with an unknown common control, this child is skipped and its siblings are still
        // built. Only an unknown `ctype` returns false.
        logLine("read xml faild: no data of ctype or custom_type");
    } else if (CXmlLoader* loader = layouts.getXmlLoaderByCommonCtlName(name)) {
        // Must stay in scope during finishControl, whose children come back through this function
        // and are counted one level deeper.
        const Nesting nesting(name);
        // Can't be null, as the loader was found by way of this same definition.
        xml.definition = layouts.getCommonData(name);
        if (!nesting.isTooDeep()) finishControl(*loader, loader->loadNodeFromXml(parent, xml), xml);
    } else {
        logLine("read xml faild: getXmlLoaderByCommonCtlName faild by name[%s]", name.c_str());
    }
    return true;
}

bool fillDialog(CXmlLoader& loader, engine::Node* dialog, const ControlXml& xml, const char* path) {
    // Without a definition this succeeds at once, since createChildFromXml takes a null element as
    // having no children.
    if (!UIXMLMgr::createChildFromXml(dialog, xml.definition)) {
        logLine("CommonLayer createWithXmlByPath faild: cannot create child from commonctl[%s]",
                xml.text("common_type").c_str());
        return false;
    }
    if (!UIXMLMgr::createChildFromXml(dialog, xml.element)) {
        logLine("CommonLayer createWithXmlByPath faild: cannot create child from xml[%s]", path);
        return false;
    }
    // A root's own colour, opacity and rotation don't count.
    return loader.onAfterChildPrepared(dialog, {xml.definition});
}

}  // namespace

bool UIXMLMgr::createChildFromXml(engine::Node* parent, const XmlNode* element) {
    if (!element) return true;
    for (int next = 0; const XmlNode* child = element->FindNextNode(next, "child");) {
        // Children built before the failure stay with the parent; clearing up is left to the
        // caller.
        if (!buildChild(uiXml(), parent, *child)) return false;
    }
    return true;
}

engine::Node* UIXMLMgr::buildDialog(engine::Node* fresh, const char* path, engine::Node* parent) {
    ControlXml xml{getXMLData(path)};
    if (!xml.element) {
        // The caller has already made the node, so it has to be let go here when there is no
        // layout to fill it from.
        fresh->release();
        return nullptr;
    }
    const XString& name = xml.text("common_type");
    CXmlLoader* loader = getXmlLoaderByCommonCtlName(name);
    if (loader) {
        xml.definition = getCommonData(name);
    } else {
        // Used for a layout without a `common_type`, and also for one whose common control can't
        // be found. `definition` then stays null.
        loader = getXmlLoader("layer");
    }

    engine::Node* dialog = loader->createTypeNodeByXmlLoader(fresh, parent, xml);
    if (!dialog) {
        logLine("CommonLayer createWithXmlByPath faild: loadNodeFromXml");
        return nullptr;
    }
    if (fillDialog(*loader, dialog, xml, path)) return dialog;
    // A dialog that is only partly filled is taken off its parent again, so a null result leaves
    // none on screen.
    dialog->removeFromParent();
    return nullptr;
}

engine::Node* UIXMLMgr::createCommonCtrlByName(const XString& name, engine::Node* parent) {
    return uiXml().buildCommonControl(name, parent, nullptr);
}

engine::Node* UIXMLMgr::buildCommonControl(const XString& name, engine::Node* parent,
                                           engine::Node* (*make)()) {
    CXmlLoader* loader = getXmlLoaderByCommonCtlName(name);
    if (!loader) {
        logLine("createNodeFromCommonCtlName faild: getXmlLoaderByCommonCtlName faild by name[%s]",
                name.c_str());
        return nullptr;
    }
    const Nesting nesting(name);
    // Checked before make() is called, so no node is created that nobody would take over.
    if (nesting.isTooDeep()) return nullptr;
    // The definition takes the element's place and there is no second source, so finishControl
    // builds its children once.
    const ControlXml xml{getCommonData(name)};
    // With `make` the loader sets up a node of the caller's class; without it the loader creates
    // its own.
    engine::Node* node =
        make ? loader->createTypeNodeByXmlLoader(make(), parent, xml) : loader->loadNodeFromXml(parent, xml);
    finishControl(*loader, node, xml);
    return node;
}

}  // namespace Tarnhold
