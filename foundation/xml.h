// XML documents: configuration, the player's profile, data tables, layouts, scenes and translation lists.
// The dialect is small and lenient: attribute values need no quotes, commas may stand between attributes, and
// the entities are apos quot lt gt amp eq sp tab cr lf. There is no CDATA and there are no numeric
// references.
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "foundation/refobject.h"
#include "foundation/xstring.h"

class TvFile_Base;

namespace tovic_singlebyte {

namespace _xml_detail {
class AttribNames;
class Parser;
}  // namespace _xml_detail

// An element, or a comment, whose name is "!--": comments stand among the children too. Paths are names
// separated by slashes; each step goes into the first child of that name and never falls back to a later one.
class XmlNode : public AuxIUnknown<XmlNode> {
public:
    static constexpr uint64_t InterfaceId = 0x728363EC4684C0FA;

    XmlNode() = default;
    XmlNode(const XmlNode& other);  // copies the whole subtree
    XmlNode& operator=(const XmlNode& other);

    XString name;
    XString text;

    bool isComment() const { return name.view() == "!--"; }
    const std::vector<REF<XmlNode>>& children() const { return children_; }

    // In the order in which they were added.
    int attribCount() const { return int(values_.size()); }
    const XString& attribName(int index) const;
    const XString& attribValue(int index) const { return values_[size_t(index)]; }

    const XString* FindAttrib(const char* name) const;
    XString* FindAttrib(const char* name);
    XString FindAttribValue(const char* name) const;
    XString FindAttribValueEx(const char* path) const;  // the last step names the attribute
    XString FindAttribValueEx(const char* path, const char* name) const;

    // The next child of that name from `pos` on; start with pos = 0. Null at the end.
    XmlNode* FindNextNode(int& pos, const char* name) const;
    XmlNode* FindFirstNode(const char* name) const;
    XmlNode* FindFirstNodeEx(const char* path) const;

    // The attribute's value, for the caller to assign; made when it is missing. The reference holds until the
    // next attribute is added.
    XString& AddAttrib(const XString& name);
    XString& AddAttribEx(const char* path);
    XmlNode* AddNode(const XString& name);
    XmlNode* AddNodeEx(const char* path);  // makes missing steps, and always a new last element

    // How many children were removed.
    int DelNode(int index);
    int DelNode(const XmlNode* child);
    int DelNode(const char* name, bool all);
    int DelNodeIfEmpty(const XmlNode* child);

    void Clear();  // attributes and children; name and text stay

    // Lays another element over this one: its children (shared, not copied) come first and so hide children
    // of the same name. Of equal attributes this element's own stay in force.
    void Merge(const XmlNode& other);

    // False when the file did not take everything.
    bool Write(TvFile_Base& file, int depth) const;
    bool WriteHeader(TvFile_Base& file, int depth) const;
    XString& ToString(XString& out) const;

private:
    friend class _xml_detail::Parser;

    const XString* findAttrib(std::string_view name) const;
    XmlNode* findChild(std::string_view name) const;
    const XmlNode* findPath(std::string_view path) const;
    XmlNode* findOrAddPath(std::string_view path);
    XString& appendAttrib(const XString& name, const XString& value);

    std::shared_ptr<_xml_detail::AttribNames> names_;  // null without attributes
    bool sharesNames_ = false;                         // with the rows of a table; copy before a change
    std::vector<XString> values_;                      // one for each name
    std::vector<REF<XmlNode>> children_;
};

struct XmlDTDInfo {
    XString words[3];
    std::vector<XString> strings;
};

// A document. It is its own root element, so paths start below the root.
class XmlParse : public XmlNode {
public:
    XmlNode header;  // the first <?name attributes?>
    XmlDTDInfo dtd;

    // For large tables: takes each child of the root as soon as it is read, and the document keeps none.
    using RowReader = std::function<void(XmlNode&)>;

    // False when the text is not a whole document; what was read until then stays. Elements nest at most 256
    // deep. Comments before the root element are left out.
    bool Parse(const char* text, unsigned length = unsigned(-1), const RowReader& readRow = {});
    bool ParseFromFile(const char* path);
    void Clear();
    bool Write(TvFile_Base& file, int depth) const;
};

}  // namespace tovic_singlebyte

using tovic_singlebyte::XmlNode;
using tovic_singlebyte::XmlParse;
