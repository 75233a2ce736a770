#include "tests/ui/layout_check.h"

#include <gtest/gtest.h>

#include <sstream>

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/WheelScroll.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "engine/files.h"
#include "engine/label.h"
#include "engine/menu.h"
#include "engine/scroll_view.h"
#include "foundation/path.h"
#include "foundation/text.h"

using namespace Tarnhold;
using namespace engine::touch;
using engine::Node, engine::Point;

// ---- The reach of a finger

namespace {

constexpr uint32_t kGestures = kClick | kDoubleClick | kSlide | kLongPressReached | kDrag;

template <class T>
bool is(const Node* node) {
    return dynamic_cast<const T*>(node);
}

// The tags on the way down to it: #70997/0/12.
std::string nameOf(const Node& node, const Node& root) {
    if (&node == &root) return "the root";
    const Node* parent = node.getParent();
    return (parent == &root ? "#" : nameOf(*parent, root) + "/") + std::to_string(node.getTag());
}

// Masks and plain panels take touches only to keep them from what lies behind.
bool wantsTouches(const Node& node) {
    const std::type_info& type = typeid(node);
    return node.getTouchFlags() & kGestures && type != typeid(CommonLayer) && type != typeid(CommonNode);
}

// The content of a list comes into view by scrolling, wherever it lies now, and the stages by turning the
// land.
bool scrollsItsChildren(const Node* node) {
    const auto* view = dynamic_cast<const engine::ScrollView*>(node->getParent());
    return (view && view->getContainer() == node) || is<WheelScroll>(node) ||
           is<CBattleStageChooseLayer>(node->getParent());
}

// The HUD's rows of buttons lie on a heap until they unfold.
bool areFolded(const Node& button, const Node& other) {
    return is<MainFuncBtn>(&button) && button.getParent() == other.getParent() &&
           button.getPosition() == other.getPosition();
}

// The HUD's panels wait hidden beside their parents, and slide in.
bool waitsOutside(const Node& node) {
    const engine::Rect box = node.getBoundingBox();
    return !node.isVisible() && (box.right() <= 0 || box.x >= node.getParent()->getContentSize().width);
}

// What keeps a finger at that point of the world from the control; empty when nothing does.
std::string obstacle(Node& control, Node& root, Point point) {
    Node* shown = nullptr;  // the nearest node that may be shown in place of others
    Node* node = &control;
    for (; node != &root && !is<WheelScroll>(node->getParent()); node = node->getParent()) {
        Node* parent = node->getParent();
        if (!shown && !node->isVisible()) shown = node;
        if (!node->getBoundingBox().contains(parent->toNode(point)))
            return node == &control ? "has no size" : "lies outside the box of " + nameOf(*node, root);
        if (node != &control && waitsOutside(*node)) return {};
        if (!(node->getTouchFlags() & kHitTestable) || !(parent->getTouchFlags() & kSearchChildren))
            return "is cut off by the touch flags of " + nameOf(*parent, root);
        if (scrollsItsChildren(node)) break;
    }
    // A common control may get its size only where it is used.
    const engine::Rect box({}, root.getContentSize());
    if (node == &root && !box.isEmpty() && !box.contains(root.toNode(point)))
        return "lies outside the box of the root";

    Node* top = shown ? shown : node;
    // A button shows the finger, and an amount explains itself, as soon as it is touched.
    const bool answersPress = is<engine::MenuItem>(&control) || is<IconValueCtl>(&control);
    const uint32_t gestures = control.getTouchFlags() & (answersPress ? kGestures | kPress : kGestures);
    Node* hit = top->qmGetChildNodeFromPoint(top->toNode(point), gestures | kSearchChildren);
    for (const Node* above = hit; above; above = above->getParent()) {
        if (above == &control) return {};
    }
    if (hit && areFolded(control, *hit)) return {};
    return hit ? "is covered by " + nameOf(*hit, root) : "is not found";
}

bool isShown(const Node& control, const Node& root) {
    const Node* node = &control;
    while (node != &root && node->isVisible())
        node = node->getParent();
    return node == &root;
}

// Empty when all of it can be touched.
std::string whyUnreachable(Node& control, Node& root) {
    // A slide goes to a parent before its children.
    for (const Node* above = &control; is<engine::ScrollView>(&control) && above != &root;) {
        above = above->getParent();
        if (above->getTouchFlags() & kSlide && !is<engine::ScrollView>(above))
            return "loses its slides to " + nameOf(*above, root);
    }
    const auto* view = dynamic_cast<engine::ScrollView*>(&control);
    const engine::Size size = view ? view->getViewSize() : control.getContentSize();
    // The corners of a round button may lie under its neighbour.
    constexpr Point kPlaces[] = {{0.5f, 0.5f}, {0.2f, 0.5f}, {0.8f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}};
    std::vector<std::string> obstacles;
    for (const Point place : kPlaces) {
        const Point point{size.width * place.x, size.height * place.y};
        const std::string found = obstacle(control, root, control.toWorld(point));
        if (!found.empty()) obstacles.push_back(found);
    }
    if (obstacles.empty()) return {};
    if (obstacles.size() == std::size(kPlaces)) return obstacles.front();
    // What fills its parent is the ground for others, and what is hidden finds its place when it is shown.
    const bool isWhole = view || size == control.getParent()->getContentSize() || !isShown(control, root);
    return isWhole ? "" : "in part " + obstacles.front();
}

// A bar takes the touches of its tabs, but none outside of its own box.
bool sticksOut(const Node& tab) {
    const engine::Rect box = tab.getBoundingBox(), bar({}, tab.getParent()->getContentSize());
    return !bar.contains(box.origin()) || !bar.contains({box.right(), box.top()});
}

// A row that takes its clicks itself does without those of the icons in it, but not without its buttons.
void searchUnreachable(Node& parent, Node& root, bool onlyButtons, std::vector<std::string>& found) {
    const uint32_t word = parent.getTouchFlags();
    if (word == 0) return;  // taken out of touch on purpose
    onlyButtons |= word & kClick && !(word & kSearchChildren) && &parent != &root;
    for (const auto children = parent.getChildren(); Node * child : *children) {
        if (is<CTabBtnUnit>(child) && sticksOut(*child))
            found.push_back("no finger reaches all of " + nameOf(*child, root) + ": its bar is too small");
        if (wantsTouches(*child) && (!onlyButtons || is<engine::MenuItem>(child))) {
            const std::string why = whyUnreachable(*child, root);
            if (!why.empty()) found.push_back("no finger reaches " + nameOf(*child, root) + ", which " + why);
        }
        searchUnreachable(*child, root, onlyButtons, found);
    }
}

// More lines than the box has room for lie over what is above and below it.
void searchOverlongTexts(const Node& parent, const Node& root, std::vector<std::string>& found) {
    for (const auto children = parent.getChildren(); const Node* child : *children) {
        searchOverlongTexts(*child, root, found);
        const auto* label = dynamic_cast<const engine::TextLabel*>(child);
        if (!label) continue;
        const engine::TextStyle& style = label->getStyle();
        int width = 0, height = 0;
        const bool isBoxed = style.box.width > 0 && style.box.height > 0;
        if (isBoxed &&
            engine::measureText(label->getString(), style.font, style.size, int(style.box.width), width,
                                height) &&
            float(height) > style.box.height + style.size / 2)
            found.push_back("no room for \"" + std::string(label->getString().view()) + "\" in " +
                            nameOf(*child, root));
    }
}

// The screen around what is built alone. It has the callbacks of all these nodes.
struct Stage : CommonLayer {
    MenuSelector getMenuSelectorFunc(const char* name) override {
        for (Node* node : answerers) {
            auto* answerer = dynamic_cast<CallbackNodeProtocol*>(node);
            if (answerer && answerer->getMenuSelectorFunc(name))
                return static_cast<MenuSelector>(&Stage::ignore);
        }
        return nullptr;
    }
    void ignore(engine::Object*) {}

    std::vector<engine::Held<Node>> answerers;
};

}  // namespace

std::vector<std::string> findUnreachableControls(Node& root) {
    std::vector<std::string> found;
    searchUnreachable(root, root, false, found);
    return found;
}

std::vector<std::string> findWhatLacksRoom(const Node& root) {
    std::vector<std::string> found;
    const engine::Rect screen({}, root.getContentSize());
    const Node* panel = root.getChildByTag(CommonLayer::kPanelTag);
    if (panel && panel->getBoundingBox().intersection(screen) != panel->getBoundingBox())
        found.push_back("the panel is larger than the screen");
    searchOverlongTexts(root, root, found);
    return found;
}

// ---- Files

void LayoutCheck::checkFile(const std::string& where, const XString& value) {
    static const std::set<XString> kKinds = {"png", "jpg", "tpxml", "prt", "fnt", "ttf", "wav", "ogg", "txt"};
    const bool namesOneFile = kKinds.contains(_tovicFileGetExtA(value)) && value.Find('%') < 0;
    if (namesOneFile && !engine::files().exists(value))
        note(where, std::string("missing file ") + value.c_str());
}

// Also those that are loaded later or only now and then.
void LayoutCheck::checkFiles(const std::string& where, const XmlNode& element) {
    used_.insert(element.FindAttribValue("common_type"));
    for (int i = 0; i < element.attribCount(); ++i)
        checkFile(where, element.attribValue(i));
    for (const auto& child : element.children())
        checkFiles(where, *child);
}

void LayoutCheck::checkDataLists() {
    const XmlNode* lists = uiXml().getXMLData("ui/config/ui_data.xml");
    if (!lists) return note("ui_data.xml", "can't be read");
    for (const auto& list : lists->children()) {
        std::vector<XString> entries;
        if (!list->isComment()) _tovicSplitStringA(list->text, ",;\r\n\t ", entries, true);
        for (const XString& entry : entries)
            checkFile(list->name.c_str(), entry);
    }
}

// ---- Building

// A sound layout is built without a line in the log.
template <class Make>
Node* LayoutCheck::checkBuild(const std::string& where, Make make) {
    testing::internal::CaptureStderr();
    Node* built = make();
    std::istringstream log(testing::internal::GetCapturedStderr());
    for (std::string line; std::getline(log, line);) {
        // The loader thread tells of those whenever it comes to them.
        if (!line.ends_with("no such picture")) note(where, line);
    }
    if (!built) {
        note(where, "can't be built");
        return nullptr;
    }
    for (const std::string& control : findUnreachableControls(*built))
        note(where, control);
    for (const std::string& part : findWhatLacksRoom(*built))
        note(where, part);
    return built;
}

void LayoutCheck::checkLayout(const std::string& path, Build build) {
    if (const XmlNode* root = uiXml().getXMLData(path.c_str())) checkFiles(path, *root);
    Node* dialog = checkBuild(path, [&] { return build(path.c_str(), CommonLayer::create()); });
    if (dialog && path.starts_with("ui/")) answerers_.push_back(dialog);  // of the game itself
}

void LayoutCheck::checkCommonControls() {
    const XmlNode* common = uiXml().getXMLData("ui/config/ui_config_common.xml");
    if (!common) return note("ui_config_common.xml", "can't be read");

    std::set<XString> names;
    for (int next = 0; const XmlNode* definition = common->FindNextNode(next, "child");) {
        const XString name = definition->FindAttribValue("name");
        if (!names.insert(name).second) note(name.c_str(), "is defined twice");
        checkFiles(name.c_str(), *definition);
    }
    addAnswerer<CommonFullScreenFuncLayer>();
    for (const XString& name : names) {
        if (used_.contains(name) && !name.IsEmpty()) continue;
        auto* stage = engine::make<Stage>();
        stage->answerers = answerers_;
        checkBuild(name.c_str(), [&] { return UIXMLMgr::createCommonCtrlByName(name, stage); });
    }
}
