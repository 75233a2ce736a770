// The tree of an XML document: look-ups, changes and overlays.
#include "foundation/xml.h"

#include <algorithm>

#include "foundation/resource.h"
#include "foundation/xml_names.h"

namespace tovic_singlebyte {

using _xml_detail::AttribNames;

namespace {

// Finds, adds, removes and overlays the elements and attributes of an XML tree. Path functions
// split off the last step, walk the others from first match to first match, and then look up or
// add the last one. An element's names and values are two lists that agree by position, so they
// have to grow and be cleared together. The list of names may belong to many elements at once and
// is copied before it changes. Children are counted references, which lets Merge share them
// between trees.
std::string_view textOrEmpty(const char* text) {
    return text ? text : "";
}

// Takes the first step off a slash path.
std::string_view takeStep(std::string_view& path) {
    std::string_view step = path.substr(0, path.find('/'));
    // The last step has no slash behind it, hence the limit. "a/b" gives "a" and leaves "b", then
    // gives "b" and leaves nothing.
    path.remove_prefix(std::min(step.size() + 1, path.size()));
    return step;
}

// Splits a slash path before its last step.
std::pair<std::string_view, std::string_view> splitLast(const char* path) {
    std::string_view all = textOrEmpty(path);
    size_t slash = all.rfind('/');
    if (slash == all.npos) return {{}, all};
    // The slash stays with the front part: "a/b/c" becomes "a/b/" and "c". That keeps "/c", which
    // begins with a step of empty name, apart from plain "c".
    return {all.substr(0, slash + 1), all.substr(slash + 1)};
}

XString toString(std::string_view text) {
    return XString(text.data(), int(text.size()));
}

}  // namespace

XmlNode::XmlNode(const XmlNode& other)
    : AuxIUnknown(other),
      name(other.name),
      text(other.text),
      names_(other.names_),
      sharesNames_(other.sharesNames_),
      values_(other.values_) {
    // A list of its own must be copied: if two elements added to the same one, the other would
    // have more names than values. A shared list can stay shared, as appendAttrib copies it before
    // a change.
    if (names_ && !sharesNames_) names_ = std::make_shared<AttribNames>(*names_);
    children_.reserve(other.children_.size());
    for (const auto& child : other.children_)
        children_.emplace_back(new XmlNode(*child));
}

// The other node may be a child of this one, so it is copied before anything is dropped.
XmlNode& XmlNode::operator=(const XmlNode& other) {
    if (this == &other) return *this;
    XmlNode copy(other);
    name = std::move(copy.name);
    text = std::move(copy.text);
    names_ = std::move(copy.names_);
    sharesNames_ = copy.sharesNames_;
    values_ = std::move(copy.values_);
    // The old children move into the copy and are released when it goes, after the last use of
    // `other`.
    children_.swap(copy.children_);
    return *this;
}

// The index must be below attribCount(); an element without attributes has no list to ask.
const XString& XmlNode::attribName(int index) const {
    return names_->list()[size_t(index)];
}

const XString* XmlNode::findAttrib(std::string_view name) const {
    int place = names_ ? names_->find(name) : -1;
    return place < 0 ? nullptr : &values_[size_t(place)];
}

const XString* XmlNode::FindAttrib(const char* name) const {
    return findAttrib(textOrEmpty(name));
}

XString* XmlNode::FindAttrib(const char* name) {
    return const_cast<XString*>(findAttrib(textOrEmpty(name)));
}

// A missing attribute and an empty one look the same here; FindAttrib tells them apart.
XString XmlNode::FindAttribValue(const char* name) const {
    const XString* value = FindAttrib(name);
    return value ? *value : XString();
}

// "a/b/c" reads attribute c of the first b in the first a; "c" alone reads one of this element.
XString XmlNode::FindAttribValueEx(const char* path) const {
    auto [steps, name] = splitLast(path);
    const XmlNode* node = findPath(steps);
    const XString* value = node ? node->findAttrib(name) : nullptr;
    return value ? *value : XString();
}

XString XmlNode::FindAttribValueEx(const char* path, const char* name) const {
    const XmlNode* node = FindFirstNodeEx(path);
    return node ? node->FindAttribValue(name) : XString();
}

XmlNode* XmlNode::findChild(std::string_view name) const {
    for (const auto& child : children_) {
        if (child->name.view() == name) return child.get();
    }
    return nullptr;
}

// An empty path leads to this element itself.
const XmlNode* XmlNode::findPath(std::string_view path) const {
    const XmlNode* node = this;
    while (node && !path.empty())
        node = node->findChild(takeStep(path));
    return node;
}

XmlNode* XmlNode::findOrAddPath(std::string_view path) {
    XmlNode* node = this;
    while (!path.empty()) {
        std::string_view step = takeStep(path);
        XmlNode* child = node->findChild(step);
        node = child ? child : node->AddNode(toString(step));
    }
    return node;
}

// With children a, b, a, looking for "a" sets pos to 1, then to 3, and then to 4 with null. A
// negative pos counts as 0.
XmlNode* XmlNode::FindNextNode(int& pos, const char* name) const {
    std::string_view wanted = textOrEmpty(name);
    for (size_t i = size_t(std::max(pos, 0)); i < children_.size(); ++i) {
        if (children_[i]->name.view() != wanted) continue;
        pos = int(i) + 1;
        return children_[i].get();
    }
    pos = int(children_.size()) + 1;
    return nullptr;
}

XmlNode* XmlNode::FindFirstNode(const char* name) const {
    return findChild(textOrEmpty(name));
}

XmlNode* XmlNode::FindFirstNodeEx(const char* path) const {
    auto [steps, name] = splitLast(path);
    const XmlNode* node = findPath(steps);
    return node ? node->findChild(name) : nullptr;
}

XString& XmlNode::AddAttrib(const XString& name) {
    int place = names_ ? names_->find(name.view()) : -1;
    return place < 0 ? appendAttrib(name, XString()) : values_[size_t(place)];
}

// Doesn't look for an equal name, which Merge relies on; AddAttrib looks first.
XString& XmlNode::appendAttrib(const XString& name, const XString& value) {
    if (!names_) {
        names_ = std::make_shared<AttribNames>();
    } else if (sharesNames_) {
        // Without this copy the new name would appear in every row that shares the list, with no
        // value there.
        names_ = std::make_shared<AttribNames>(*names_);
    }
    sharesNames_ = false;
    names_->add(name);
    return values_.emplace_back(value);
}

XString& XmlNode::AddAttribEx(const char* path) {
    auto [steps, name] = splitLast(path);
    return findOrAddPath(steps)->AddAttrib(toString(name));
}

XmlNode* XmlNode::AddNode(const XString& name) {
    auto* child = new XmlNode;
    child->name = name;
    children_.emplace_back(child);
    return child;
}

XmlNode* XmlNode::AddNodeEx(const char* path) {
    auto [steps, name] = splitLast(path);
    return findOrAddPath(steps)->AddNode(toString(name));
}

int XmlNode::DelNode(int index) {
    if (index < 0 || size_t(index) >= children_.size()) return 0;
    children_.erase(children_.begin() + index);
    return 1;
}

int XmlNode::DelNode(const XmlNode* child) {
    auto it = std::find_if(children_.begin(), children_.end(), [=](auto& c) { return c.get() == child; });
    // When the child isn't found, or is null, the index equals the number of children, and the
    // other DelNode refuses it and returns 0.
    return DelNode(int(it - children_.begin()));
}

int XmlNode::DelNode(const char* name, bool all) {
    std::string_view wanted = textOrEmpty(name);
    if (all) return int(std::erase_if(children_, [=](auto& child) { return child->name.view() == wanted; }));
    // Removes just the first of that name.
    return DelNode(findChild(wanted));
}

// Empty means no attributes, children or text; the name doesn't count. Null gives 0.
int XmlNode::DelNodeIfEmpty(const XmlNode* child) {
    bool empty = child && child->values_.empty() && child->children_.empty() && child->text.IsEmpty();
    return empty ? DelNode(child) : 0;
}

void XmlNode::Clear() {
    // sharesNames_ may stay set, because appendAttrib starts a new list when there is none and
    // then resets it.
    names_.reset();
    values_.clear();
    children_.clear();
}

void XmlNode::Merge(const XmlNode& other) {
    // Inserting a vector's own elements into itself is not allowed, so merging with itself does
    // nothing.
    if (this == &other) return;
    // Equal names end up in the list twice, and a look-up finds the earlier one: a=1 here and a=2
    // there still gives 1, though attribCount() counts both.
    for (int i = 0; i < other.attribCount(); ++i)
        appendAttrib(other.attribName(i), other.attribValue(i));
    children_.insert(children_.begin(), other.children_.begin(), other.children_.end());
}

XString& XmlNode::ToString(XString& out) const {
    TvMemFile file;
    file.Open(nullptr, 0);
    Write(file, 0);
    return out = XString(file.data(), int(file.GetLength()));
}

// Unlike XmlNode::Clear this also drops name, text, header and dtd.
void XmlParse::Clear() {
    *this = XmlParse();
}

bool XmlParse::ParseFromFile(const char* path) {
    TvFile2Memory file;
    if (!file.Create(path, 0)) return false;
    const char* text = file.Ptr();
    // The text lies in the file's memory, so Free has to wait until Parse is through.
    bool parsed = text && Parse(text, file.Length());
    file.Free();
    return parsed;
}

}  // namespace tovic_singlebyte
