// The layout loader's tables: control types, common controls, layout files and the lists of ui_data.xml.
#include "Classes/UI/Controller/layout/UIMgr.h"

#include <map>
#include <unordered_map>

#include "Classes/UI/Controller/layout/CXmlLoader.h"
#include "Classes/UI/Controller/layout/pictures_ahead.h"
#include "Classes/common/toast.h"
#include "engine/files.h"
#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/path.h"
#include "foundation/text.h"

namespace Tarnhold {
namespace {

// Made at the first call of sharedUIXMLMgr() and null again after purgeData().
UIXMLMgr* shared = nullptr;

// Pairs an element name in ui_data.xml with the member that receives its text; loadUIDataXml walks
// this table, so a list without an entry here is never filled.
constexpr std::pair<const char*, UIDataList UIXMLMgr::*> kLists[] = {
    {"IconPath", &UIXMLMgr::IconPath},
    {"ImgPath", &UIXMLMgr::ImgPath},
    {"PathFormat", &UIXMLMgr::PathFormat},
    {"bigIconPath", &UIXMLMgr::bigIconPath},
    {"MissionPurposeImgPath", &UIXMLMgr::MissionPurposeImgPath},
    {"BattleDlevChooseImgPath", &UIXMLMgr::BattleDlevChooseImgPath},
    {"RoleCreationImgPath", &UIXMLMgr::RoleCreationImgPath},
    {"ShootSunArrowImgPath", &UIXMLMgr::ShootSunArrowImgPath},
    {"ProfessionImgPath", &UIXMLMgr::ProfessionImgPath},
    {"ShootSunArmoryPath", &UIXMLMgr::ShootSunArmoryPath},
    {"VipRingImgPath", &UIXMLMgr::VipRingImgPath},
    {"VipLabelImgPath", &UIXMLMgr::VipLabelImgPath},
    {"TopListImgPath", &UIXMLMgr::TopListImgPath},
    {"TopListArrowImgPath", &UIXMLMgr::TopListArrowImgPath},
    {"IconStr", &UIXMLMgr::IconStr},
};

XString shipped(const char* path) {
    return _tovicFileGetFullPathA(engine::files().getAssetsFolder(), path);
}

// Past the file cache: what is needed again is kept here, parsed. Where an update has spoilt a file, the one
// that came with the game still serves.
bool readFile(XmlParse& doc, const char* path) {
    if (LoadXmlFromFile(doc, path, true, false)) return true;
    // Drops whatever the failed attempt left in the document before the shipped copy is read into
    // it.
    doc.Clear();
    return LoadXmlFromFile(doc, shipped(path), false, false);
}

}  // namespace

// Deleting the tables also frees every parsed layout, so XML nodes obtained earlier are invalid
// from here on. A later use of uiXml() would build the whole set afresh.
void UIMgr::endGame() {
    forgetPicturesAhead();
    UIXMLMgr::purgeData();
    closeToast();
}

UIXMLMgr* UIXMLMgr::sharedUIXMLMgr() {
    if (!shared) shared = new UIXMLMgr;
    return shared;
}

void UIXMLMgr::purgeData() {
    // The pointer is null before the destructor runs, and a second call merely deletes null.
    delete std::exchange(shared, nullptr);
}

struct UIXMLMgr::Tables {
    template <class T>
    using ByName = std::unordered_map<XString, T, Tovic::hash_string, Tovic::equal_string>;

    ByName<engine::Held<CXmlLoader>> loaders;
    std::map<int, XString> scenePaths;
    XmlParse commonDoc;
    // These are bare pointers into the tree of commonDoc, so they must be cleared whenever that
    // document is cleared or read again.
    ByName<const XmlNode*> definitions;  // in commonDoc
    // Each document sits behind its own pointer, so a root handed out by getXMLData stays put
    // while further layouts are added.
    ByName<std::unique_ptr<XmlParse>> layouts;
};

// `shared` is assigned only after this constructor returns. Nothing called from here may go
// through sharedUIXMLMgr() or uiXml(), which would find null and start constructing another
// instance; the register functions are therefore handed *this.
UIXMLMgr::UIXMLMgr() : tables_(std::make_unique<Tables>()) {
    registAllXmlLoader();
    loadSceneXmlPath();
    loadCommonXmlData();
    loadUIDataXml();
}

// Defined here, where Tables is a complete type, as the unique_ptr needs that to delete it.
UIXMLMgr::~UIXMLMgr() = default;

bool UIXMLMgr::registXmlLoader(const XString& ctype, CXmlLoader* loader) {
    if (ctype.IsEmpty() || !loader) return false;
    // A second registration under the same ctype replaces the first.
    tables_->loaders[ctype] = loader;
    return true;
}

void UIXMLMgr::registAllXmlLoader() {
    registXmlLoader("scene", CXmlLoader::create());  // a scene has no attributes
    registerWidgetControls(*this);
    registerListControls(*this);
    registerIconControls(*this);
    registerValueControls(*this);
    registerMissionControls(*this);
    registerRowControls(*this);
    registerEntryControls(*this);
}

CXmlLoader* UIXMLMgr::getXmlLoader(const char* ctype) const {
    const auto entry = tables_->loaders.find(ctype);
    // An unknown type gives null without a log line; the callers report it in their own words.
    return entry == tables_->loaders.end() ? nullptr : entry->second.get();
}

const XmlNode* UIXMLMgr::getCommonData(const char* name) const {
    const auto entry = tables_->definitions.find(name);
    return entry == tables_->definitions.end() ? nullptr : entry->second;
}

CXmlLoader* UIXMLMgr::getXmlLoaderByCommonCtlName(const XString& name) const {
    // An empty name is an ordinary case, such as a dialog without a `common_type`, and so isn't
    // logged.
    if (name.IsEmpty()) return nullptr;
    const XmlNode* definition = getCommonData(name);
    if (!definition) {
        logLine("getXmlLoaderByCommonCtlName faild: cannot find xml of common type [%s]", name.c_str());
        return nullptr;
    }
    const XString& ctype = ControlXml{definition}.text("ctype");
    // An empty ctype finds nothing here, since registXmlLoader refuses empty names. The checks
    // below therefore only choose the log line, and the result is null in both cases.
    CXmlLoader* loader = getXmlLoader(ctype);
    if (ctype.IsEmpty()) {
        logLine("getXmlLoaderByCommonCtlName faild: no data of ctype in common data named[%s]", name.c_str());
    } else if (!loader) {
        logLine("getXmlLoaderByCommonCtlName faild: cannot find xmlloader for this type [%s]", ctype.c_str());
    }
    return loader;
}

const XmlNode* UIXMLMgr::getXMLData(const char* path) {
    if (!path) return nullptr;
    // Keyed by the path as given. The root remains valid until forgetLayouts, loadCommonXmlData or
    // purgeData drops the documents.
    if (const auto kept = tables_->layouts.find(path); kept != tables_->layouts.end())
        return kept->second.get();
    auto doc = std::make_unique<XmlParse>();
    if (!readFile(*doc, path)) {
        logLine("UIXMLMgr::getXMLData(%s) failed to serialize xml file", path);
        // A failure isn't remembered, so the next request for this path tries the files again.
        return nullptr;
    }
    return (tables_->layouts[path] = std::move(doc)).get();
}

void UIXMLMgr::forgetLayouts() {
    // Looks at `shared` directly, so that forgetting doesn't create the manager just to empty it.
    if (shared) shared->tables_->layouts.clear();
}

const XmlNode* UIXMLMgr::getSceneXMLByTag(int tag) {
    if (const auto path = tables_->scenePaths.find(tag); path != tables_->scenePaths.end())
        return getXMLData(path->second);
    logLine("Scene::getSceneXMLByTag(%d) failed to find file path of scene xml", tag);
    return nullptr;
}

bool UIXMLMgr::loadSceneXmlPath() {
    constexpr const char* kPath = "ui/config/scene_path_config.xml";
    XmlParse doc;
    if (!readFile(doc, kPath)) {
        logLine("UIXMLMgr::loadSceneXmlPath(%s) failed to load xml file of scene path", kPath);
        return false;
    }
    // `next` is the search position, which FindNextNode moves on from one scene to the next.
    for (int next = 0; const XmlNode* element = doc.FindNextNode(next, "scene");) {
        const ControlXml scene{element};
        for (const char* needed : {"t", "path"}) {
            // has() tests for text and not for a number, so a tag of "0" is accepted.
            if (scene.has(needed)) continue;
            logLine("UIXMLMgr::loadSceneXmlPath failed : no '%s' in a scene", needed);
            return false;
        }
        // Paths are added to those already known: a repeated tag takes the later path, and scenes
        // read before a faulty one stay in the table.
        tables_->scenePaths[scene.integer("t")] = scene.text("path");
    }
    return true;
}

bool UIXMLMgr::loadCommonXmlData() {
    constexpr const char* kPath = "ui/config/ui_config_common.xml";
    tables_->layouts.clear();  // an update may have changed any of them
    const auto load = [this](const XString& path) {
        // The definitions go before the document whose nodes they point to.
        tables_->definitions.clear();
        tables_->commonDoc.Clear();
        if (!LoadXmlFromFile(tables_->commonDoc, path, true, false)) {
            logLine("UIXMLMgr::loadCommonXmlData(%s) failed to load xml file of path", path.c_str());
            return false;
        }
        for (int next = 0; const XmlNode* definition = tables_->commonDoc.FindNextNode(next, "child");) {
            const XString name = definition->FindAttribValue("name");
            if (name.IsEmpty()) {
                logLine("UIXMLMgr::loadCommonXmlData failed : no 'name' in a child");
                // One nameless child rejects the whole file. The caller below then starts over
                // with the shipped copy, which clears the names gathered so far.
                return false;
            }
            tables_->definitions[name] = definition;
        }
        // A file that parses but holds no `child` counts as failed too, so the shipped copy gets
        // its turn.
        return !tables_->definitions.empty();
    };
    return load(kPath) || load(shipped(kPath));
}

bool UIXMLMgr::loadUIDataXml() {
    constexpr const char* kPath = "ui/config/ui_data.xml";
    XmlParse doc;
    if (!readFile(doc, kPath)) {
        logLine("UIXMLMgr::loadUIDataXml(%s) failed to load xml file of path", kPath);
        return false;
    }
    // This is reached only after a successful read, so a failed one leaves the former lists in
    // place. A list whose element is absent from the new file ends up empty.
    for (const auto& [name, list] : kLists) {
        (this->*list).clear();
        if (const XmlNode* element = doc.FindFirstNode(name))
            _tovicSplitStringA(element->text, ",;\r\n\t\b ", this->*list, true);
    }
    return true;
}

}  // namespace Tarnhold
