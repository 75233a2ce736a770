// Builds dialogs and controls from the layout files, and keeps what the screens share while the game runs.
#pragma once

#include <memory>
#include <vector>

#include "Classes/UI/Controller/layout/ControlXml.h"
#include "Classes/UI/Controller/layout/ui_tag_protocol.h"

namespace Tarnhold {

class CXmlLoader;

class UIMgr {
public:
    static void endGame();  // lets go of it all
};

// A list of ui_data.xml. What lies outside it reads as an empty text.
struct UIDataList : std::vector<XString> {
    const XString& operator[](int64_t index) const {
        return index >= 0 && index < int64_t(size()) ? data()[index]
                                                     : tovic_singlebyte::__tovicGetEmptyString();
    }
};

class UIXMLMgr {
public:
    static UIXMLMgr* sharedUIXMLMgr();
    static void purgeData();
    ~UIXMLMgr();

    // ---- Building. What is built belongs to the parent, without one to the frame; null comes with a log
    // line.

    // A dialog of class T, a CommonLayer, from a layout file.
    template <class T>
    static T* createLayerWithXmlByPath(const char* path, engine::Node* parent = nullptr) {
        return static_cast<T*>(sharedUIXMLMgr()->buildDialog(new T, path, parent));
    }
    // A common control as a T: the class of its `ctype`, or one derived from that.
    template <class T>
    static T* createNodeFromCommonCtlName(const XString& name, engine::Node* parent = nullptr) {
        return static_cast<T*>(
            sharedUIXMLMgr()->buildCommonControl(name, parent, []() -> engine::Node* { return new T; }));
    }
    // A common control, of the class of its `ctype`.
    static engine::Node* createCommonCtrlByName(const XString& name, engine::Node* parent = nullptr);
    // The element's `child` elements. An unknown `ctype` ends the list with false.
    static bool createChildFromXml(engine::Node* parent, const XmlNode* element);

    // ---- The attributes that every control takes

    static bool initCommonDataFromXml(UITagProtocol* node, const ControlXml& xml);  // `t`, `zorder`
    // `ap_x`, `ap_y`, `csize`, `scale`, `position`, `touch`, `debugborder`, `visible`, `action`
    static bool setCommonDataFromXml(engine::Node* node, const ControlXml& xml);
    static bool setSizeFromXml(engine::Node* node, const ControlXml& xml);
    static bool setScaleFromXml(engine::Node* node, const ControlXml& xml);
    static bool setPosFromXml(engine::Node* node, const ControlXml& xml);
    static void setTouchFlagsFromString(engine::Node* node, const XString& value);
    static bool setRGBAProtocolFromXml(engine::Tintable* node, const ControlXml& xml);  // `color3`, `opa`
    static bool createBgImage(engine::Node* node, const ControlXml& xml, int z, int tag);
    // What the value of a `..._ref_node` names: empty the parent, from 1 up a sibling, from 0 down a UI root.
    static engine::Node* findRefNode(const engine::Node& node, const XString& value);

    static bool parseColorData(const char* text, engine::Rgb& colour);
    static bool parseColor4Data(const char* text, engine::Rgba& colour);
    static bool parseRectData(const char* text, engine::Rect& rect);

    // ---- The language of `action`

    static engine::Action* createActionFromString(const XString& text, engine::Node* node);
    static bool setActionFromString(engine::Node* node, const XString& text);

    // ---- Control types, common controls and files

    bool registXmlLoader(const XString& ctype, CXmlLoader* loader);
    void registAllXmlLoader();
    CXmlLoader* getXmlLoader(const char* ctype) const;
    CXmlLoader* getXmlLoaderByCommonCtlName(const XString& name) const;
    const XmlNode* getCommonData(const char* name) const;

    // A layout's root. A file is read once and kept until an update or a download may have changed it.
    const XmlNode* getXMLData(const char* path);
    static void forgetLayouts();  // not while something is being built
    const XmlNode* getSceneXMLByTag(int tag);

    // At the first use, and again after an update.
    bool loadSceneXmlPath();
    bool loadCommonXmlData();
    bool loadUIDataXml();

    UIDataList IconPath, ImgPath, PathFormat, bigIconPath, MissionPurposeImgPath, BattleDlevChooseImgPath,
        RoleCreationImgPath, ShootSunArrowImgPath, ProfessionImgPath, ShootSunArmoryPath, VipRingImgPath,
        VipLabelImgPath, TopListImgPath, TopListArrowImgPath, IconStr;

private:
    UIXMLMgr();

    engine::Node* buildDialog(engine::Node* fresh, const char* path, engine::Node* parent);
    engine::Node* buildCommonControl(const XString& name, engine::Node* parent, engine::Node* (*make)());

    struct Tables;
    const std::unique_ptr<Tables> tables_;
};

// For short: uiXml().ImgPath[0].
inline UIXMLMgr& uiXml() {
    return *UIXMLMgr::sharedUIXMLMgr();
}

}  // namespace Tarnhold
