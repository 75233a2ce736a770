// Builds the controls of one type from their layout elements. A control is made, initialised, added to its
// parent and set; then come its children, and last the after-children step.
#pragma once

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/ControlXml.h"
#include "Classes/UI/Controller/layout/UIMgr.h"

namespace engine {
class MenuItem;
}

namespace Tarnhold {

using SelectorObject = engine::Callback<engine::Object*>;

class CXmlLoader : public engine::Object {
public:
    static CXmlLoader* create() { return engine::make<CXmlLoader>(); }
    bool init() { return true; }

    // Both run the init and the set step on a new control. The parent may be null.
    virtual engine::Node* loadNodeFromXml(engine::Node* parent, const ControlXml& xml);
    virtual engine::Node* createNodeFromXml(const ControlXml& xml);
    virtual bool setDataFromXml(engine::Node*, const ControlXml&) { return true; }
    virtual bool initFromXml(engine::Node*, const ControlXml&) { return true; }
    virtual bool isCreateChildBySelf() const { return false; }
    // `color3`, `opa` and `rotate`: only now do they reach the children.
    virtual bool onAfterChildPrepared(engine::Node* node, const ControlXml& xml);

    // The two steps on a control that was just made with new. Null, and the control gone, when init fails.
    engine::Node* createTypeNodeByXmlLoader(engine::Node* fresh, engine::Node* parent, const ControlXml& xml);

    // Asks the node's ancestors, the nearest first, for the callback that the attribute names. A menu item
    // gets its `ClickSound` in any case.
    static bool getCallBackFunc(const char* attribute, const ControlXml& xml, engine::Node* node,
                                SelectorObject& out);
    // All that a button needs: with a `callback` that is answered, it gets that and is enabled.
    static void bindCallback(engine::MenuItem& item, const ControlXml& xml);

protected:
    static bool refuseType();  // logs; false
};

// Where the picture of `bgImg` or `bg9Img` goes among a control's children.
struct BackgroundSlot {
    int z = kBackgroundZ, tag = kBackgroundTag;
    bool exists = true;
};
constexpr BackgroundSlot kNoBackground{.exists = false};
constexpr BackgroundSlot kIconBackground{-1, 2};

// What a control type does beyond the common attributes, in the order in which it happens.
template <class T>
struct ControlSteps {
    // After `t` and `zorder`, without a parent yet; false drops the control. Without it: its init().
    bool (*init)(T&, const ControlXml&) = nullptr;
    // For the few that must act before the common set attributes: it calls setCommonDataFromXml itself.
    void (*place)(T&, const ControlXml&) = nullptr;
    void (*set)(T&, const ControlXml&) = nullptr;
    BackgroundSlot background = {};
    bool buildsChildren = false;  // itself, in `set`
    bool tinted = true;           // takes `color3`, `opa` and `rotate`
    // The control's own operation for when its children are there.
    bool (T::*ready)() = nullptr;
    void (*after)(T&, const ControlXml&) = nullptr;  // unless that failed
};

template <class T>
class CTypeXmlLoader : public CXmlLoader {
public:
    explicit CTypeXmlLoader(const ControlSteps<T>& steps) : steps_(steps) {}

    engine::Node* loadNodeFromXml(engine::Node* parent, const ControlXml& xml) override {
        return xml.element ? createTypeNodeByXmlLoader(new T, parent, xml) : nullptr;
    }
    engine::Node* createNodeFromXml(const ControlXml& xml) override { return loadNodeFromXml(nullptr, xml); }
    bool isCreateChildBySelf() const override { return steps_.buildsChildren; }

    bool initFromXml(engine::Node* node, const ControlXml& xml) override {
        T* control = dynamic_cast<T*>(node);
        if (!control) return refuseType();
        UIXMLMgr::initCommonDataFromXml(control, xml);
        return steps_.init ? steps_.init(*control, xml) : node->init();
    }

    bool setDataFromXml(engine::Node* node, const ControlXml& xml) override {
        T* control = dynamic_cast<T*>(node);
        if (!control) return refuseType();
        if (steps_.place) {
            steps_.place(*control, xml);
        } else {
            UIXMLMgr::setCommonDataFromXml(node, xml);
        }
        if (steps_.set) steps_.set(*control, xml);
        const BackgroundSlot& slot = steps_.background;
        if (slot.exists) UIXMLMgr::createBgImage(node, xml, slot.z, slot.tag);
        return true;
    }

    bool onAfterChildPrepared(engine::Node* node, const ControlXml& xml) override {
        T* control = dynamic_cast<T*>(node);
        if (!control) return refuseType();
        if (steps_.tinted) CXmlLoader::onAfterChildPrepared(node, xml);
        if (steps_.ready && !(control->*steps_.ready)()) return false;
        if (steps_.after) steps_.after(*control, xml);
        return true;
    }

private:
    ControlSteps<T> steps_;
};

// One line of a table of control types: registerControl<StageUnitCtl>(layouts, "stage_choose_ctl").
template <class T>
void registerControl(UIXMLMgr& layouts, const char* ctype, const ControlSteps<T>& steps = {}) {
    auto* loader = new CTypeXmlLoader<T>(steps);
    layouts.registXmlLoader(ctype, loader);
    loader->release();
}

// The tables, each in its own source file.
void registerWidgetControls(UIXMLMgr& layouts);  // the next four
void registerContainerControls(UIXMLMgr& layouts);
void registerPictureControls(UIXMLMgr& layouts);
void registerLabelControls(UIXMLMgr& layouts);
void registerButtonControls(UIXMLMgr& layouts);
void registerListControls(UIXMLMgr& layouts);  // also the next
void registerAnimatedLabelControls(UIXMLMgr& layouts);
void registerIconControls(UIXMLMgr& layouts);
void registerValueControls(UIXMLMgr& layouts);
void registerMissionControls(UIXMLMgr& layouts);
void registerRowControls(UIXMLMgr& layouts);
void registerEntryControls(UIXMLMgr& layouts);

}  // namespace Tarnhold
