// The attributes that every control of a layout takes.
#include "Classes/UI/Controller/controls/CMenuFrame.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/split_string.h"
#include "foundation/log.h"

namespace Tarnhold {
namespace {

using namespace engine::touch;
using engine::Node;

constexpr uint32_t kFinger = kPress | kFree | kLeave;  // part of every gesture
// The words of a `touch` value and the flags they stand for. The gestures include kFinger; the two
// keys and "child" add only their own flag.
constexpr std::pair<std::string_view, uint32_t> kTouchWords[] = {
    {"click", kFinger | kClick},
    {"dclick", kFinger | kDoubleClick},
    {"sliding", kFinger | kSlide | kSlideEnd},
    {"push", kFinger | kLongPressHeld | kLongPressReached},
    {"drag", kFinger | kLongPressMoved | kDrag | kDragEnd},
    {"keyback", kBackKey},
    {"keymenu", kMenuKey},
    {"child", kSearchChildren},
};

// Indexes without a check: findRefNode, the only caller, passes 0 to 9.
Node* uiRoot(int number) {
    return gameApp().uiRoots[size_t(number)];
}

Node* sibling(const Node& node, int tag) {
    return node.getParent() ? node.getParent()->getChildByTag(tag) : nullptr;
}

// A code or a mode among the numbers of a list; 0 is none.
int codeOf(float number) {
    // The fraction is cut off, so 3.7 gives 3, while 0.5, -1 and 10 give 0. Testing the range
    // first also keeps numbers too large for an int away from the cast.
    return number >= 1 && number < 10 ? int(number) : 0;
}

bool refuseFormat(const char* attribute, const ControlXml& xml) {
    logLine("Read Xml Faild: error format for %s [%s]", attribute, xml.text(attribute).c_str());
    return false;
}

bool refuseReference(const char* purpose, const XString& tag) {
    logLine("Read Xml Faild: cannot find %s ref node [tag=%s]", purpose, tag.c_str());
    return false;
}

// Here the definition wins, and an empty value counts: a common control knows best what it must hear.
const XString* touchOf(const ControlXml& xml) {
    // FindAttrib is used instead of ControlXml::text, which would pass over an empty value. Here
    // `touch=""` in the definition is found, and setTouchFlagsFromString then clears the flags.
    const XString* value = xml.definition ? xml.definition->FindAttrib("touch") : nullptr;
    return value ? value : xml.element->FindAttrib("touch");
}

}  // namespace

bool UIXMLMgr::initCommonDataFromXml(UITagProtocol* node, const ControlXml& xml) {
    if (!node || !xml.element) return false;
    // Without the attribute the node keeps the tag or order it already has, instead of getting
    // integer()'s 0.
    if (xml.has("t")) node->setUITag(xml.integer("t"));
    if (xml.has("zorder")) node->setUIZOrder(xml.integer("zorder"));
    return true;
}

bool UIXMLMgr::setCommonDataFromXml(Node* node, const ControlXml& xml) {
    if (!node || !xml.element) return false;
    const engine::Point own = node->getAnchorPoint();
    // Each axis falls back on the node's own anchor, so a layout may give just one of them.
    const engine::Point anchor{xml.number("ap_x", own.x), xml.number("ap_y", own.y)};
    if (anchor != own) node->setAnchorPoint(anchor);
    // The results of these three are not looked at: a malformed size is logged, and scale,
    // position and the rest are still applied.
    setSizeFromXml(node, xml);
    setScaleFromXml(node, xml);
    setPosFromXml(node, xml);
    if (const XString* touch = touchOf(xml)) setTouchFlagsFromString(node, *touch);
    node->setDebugBorder(xml.flag("debugborder"));
    // The attribute can only hide. `visible="1"` doesn't show a node that its loader has hidden.
    if (!xml.flag("visible", true)) node->setVisible(false);

    if (xml.has("action") && !setActionFromString(node, xml.text("action"))) {
        const auto* tagged = dynamic_cast<UITagProtocol*>(node);
        logLine("UIXMLMgr::setCommonDataFromXml: cannot create action for node=[%d]",
                tagged ? tagged->getUITag() : node->getTag());
    }
    return true;
}

Node* UIXMLMgr::findRefNode(const Node& node, const XString& value) {
    if (value.IsEmpty()) return node.getParent() ? node.getParent() : uiRoot(0);
    const int number = atoi(value);
    // "5" is the sibling with tag 5, "0" is root 0 and "-3" is root 3. Below -9 it falls back to
    // root 0, as does text that isn't a number, which atoi reads as 0.
    return number >= 1 ? sibling(node, number) : uiRoot(number >= -9 ? -number : 0);
}

bool UIXMLMgr::setSizeFromXml(Node* node, const ControlXml& xml) {
    if (!node || !xml.element) return false;
    if (!xml.has("csize")) return true;
    const std::vector<float> n = xml.numbers("csize");
    // Four numbers are required and a fifth is optional, counting as 0 when left out.
    if (n.size() < 4) return refuseFormat("csize", xml);
    // The reference must come from the node that gives `csize`. If an element sets its own size
    // without a reference, the definition's reference is ignored and the empty tag means the
    // parent.
    const XString& tag = xml.supplierOf("csize").text("csize_ref_node");
    const Node* reference = findRefNode(*node, tag);
    if (!reference) return refuseReference("csize", tag);
    return NodeUtil::setSizeWithRefNode(node, reference, {}, n[0], n[1], n[2], n[3], n.size() > 4 ? n[4] : 0);
}

bool UIXMLMgr::setScaleFromXml(Node* node, const ControlXml& xml) {
    if (!node || !xml.element) return false;
    if (!xml.has("scale")) return true;
    const std::vector<float> n = xml.numbers("scale");
    if (n.size() != 5) return refuseFormat("scale", xml);
    const XString& tag = xml.supplierOf("scale").text("scale_ref_node");
    // Unlike size and position, a scale can't refer to a UI root: any tag that is given, even "0"
    // or "-1", is looked up among the siblings.
    const Node* reference = tag.IsEmpty() ? findRefNode(*node, tag) : sibling(*node, atoi(tag));
    if (!reference) return refuseReference("scale", tag);
    return NodeUtil::setScaleWithRefNode(node, reference, codeOf(n[0]), n[1], n[2], n[3], n[4]);
}

bool UIXMLMgr::setPosFromXml(Node* node, const ControlXml& xml) {
    if (!node || !xml.element) return false;
    if (!xml.has("position")) return true;
    const std::vector<float> n = xml.numbers("position");
    if (n.size() != 6) return refuseFormat("position", xml);
    // Both references are taken from the node that supplies `position`, so an element's numbers
    // are never combined with a definition's references.
    const ControlXml supplier = xml.supplierOf("position");
    const XString &tag = supplier.text("pos_ref_node"), &sizeTag = supplier.text("pos_size_ref_node");
    const Node* reference = findRefNode(*node, tag);
    if (!reference) return refuseReference("pos", tag);
    // Without a tag of its own the size reference is the position reference, and not necessarily
    // the parent.
    const Node* sizeReference = sizeTag.IsEmpty() ? reference : findRefNode(*node, sizeTag);
    if (!sizeReference) return refuseReference("pos", sizeTag);
    return NodeUtil::setPosWithRefNode(node, reference, sizeReference, codeOf(n[0]), codeOf(n[1]), n[2], n[3],
                                       n[4], n[5]);
}

void UIXMLMgr::setTouchFlagsFromString(Node* node, const XString& value) {
    if (value.IsEmpty()) return node->setTouchFlags(0);
    const char mode = value[0];
    std::vector<XString> words;
    // The comparison adds 1 when there is a leading sign, so "+drag" is split from "drag" and
    // "click;drag" from its first letter.
    tovic_singlebyte::_SplitString(words, value.c_str() + (mode == '+' || mode == '-' || mode == '='), ';');
    uint32_t bits = 0;
    for (const XString& word : words) {
        for (const auto& [name, meaning] : kTouchWords) {
            // A word that isn't in the table adds no flag and isn't logged.
            if (word.view() == name) bits |= meaning;
        }
    }
    const uint32_t own = node->getTouchFlags();
    // '+' and '-' alter the flags the node already has. Without a sign, or with '=', they are
    // replaced: "click" gives kHitTestable, kFinger and kClick, whatever was set before. '+'
    // doesn't add kHitTestable.
    node->setTouchFlags(mode == '+' ? own | bits : mode == '-' ? own & ~bits : kHitTestable | kFinger | bits);
}

bool UIXMLMgr::setRGBAProtocolFromXml(engine::Tintable* node, const ControlXml& xml) {
    if (!node || !xml.element) return false;
    // A malformed colour has been logged by parseColorData and leaves the node's colour as it is.
    if (const auto colour = xml.colour("color3")) node->setColor(*colour);
    if (xml.has("opa")) node->setOpacity(uint8_t(xml.integer("opa")));
    return true;
}

bool UIXMLMgr::createBgImage(Node* node, const ControlXml& xml, int z, int tag) {
    if (!node || !xml.element) return false;
    // `bg9Img` takes precedence over `bgImg`, even if it stands in the definition and `bgImg` in
    // the element.
    const bool patched = xml.has("bg9Img");
    const char* attribute = patched ? "bg9Img" : "bgImg";
    const XString& path = xml.text(attribute);
    // With "0" an element does without the background of its definition.
    if (path.IsEmpty() || (xml.definition && path == "0")) return true;

    // The rectangles that cut up a picture must come from the node that names it, or an element's
    // picture would be cut by its definition's measures. `bgExpandRect` is read from either node.
    const ControlXml supplier = xml.supplierOf(attribute);
    const engine::Rect none, margins = xml.rect("bgExpandRect").value_or(none);
    if (patched) {
        return NodeUtil::createBgImage(node, path, supplier.rect("bg9Rect").value_or(none),
                                       supplier.rect("bg9Inset").value_or(none), margins, z, tag);
    }
    if (const auto part = supplier.rect("bgRect"))
        return NodeUtil::createBgImage(node, path, *part, margins, z, tag);
    // `bgsyn` is read only here, so it has no effect on a patched picture or one with a `bgRect`.
    return NodeUtil::createBgImage(node, path, margins, z, tag, false, supplier.integer("bgsyn") == 1);
}

bool UIXMLMgr::parseColorData(const char* text, engine::Rgb& colour) {
    if (SplitStringToColor3B(text, colour)) return true;
    logLine("从xml读取color格式错误[%s]", text ? text : "");
    return false;
}

bool UIXMLMgr::parseColor4Data(const char* text, engine::Rgba& colour) {
    if (SplitStringToColor4B(text, colour)) return true;
    // A null text is replaced for the log, since %s needs a valid string.
    logLine("从xml读取color格式错误[%s]", text ? text : "");
    return false;
}

bool UIXMLMgr::parseRectData(const char* text, engine::Rect& rect) {
    std::vector<float> n;
    // `rect` is written only after this check, so the caller's value is untouched when "1,2,3" is
    // refused.
    if (SplitStringToFloatVector(text, ',', n, true) != 4) {
        logLine("从xml读取rect格式错误[%s]", text ? text : "");
        return false;
    }
    rect = {n[0], n[1], n[2], n[3]};
    return true;
}

}  // namespace Tarnhold
