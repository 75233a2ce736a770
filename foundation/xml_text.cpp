// The text form of XML documents: a parser that works on the text in place, and the writer.
#include <algorithm>
#include <array>
#include <bit>

#include "foundation/resource.h"
#include "foundation/xml.h"
#include "foundation/xml_names.h"

namespace tovic_singlebyte {
namespace _xml_detail {

namespace {

// Reads XML text into a tree of nodes and writes such a tree back. Parsing moves one pointer
// through the caller's text by recursive descent: headers, then the declaration, then the root
// element, whose attributes are read before its content. Names and values are views into that text
// until the string cache turns them into shared strings, so the text must stay in place until
// parsing ends. One table of byte classes tells the parser where a word or text stops and the
// writer what to escape. The writer gathers its output in a buffer, and success is known only
// after the final flush.
constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
// The root has depth 0, so 256 nested levels pass and a 257th fails the parse. This bounds the
// recursion between element and content, and with it the use of the stack.
constexpr int maxDepth = 256;

// The name leaves out the ampersand but includes the semicolon: decode compares it with what
// follows an '&', and the writer puts the '&' before it.
struct Entity {
    char character;
    std::string_view name;
};
constexpr Entity entities[] = {{'\'', "apos;"}, {'"', "quot;"}, {'<', "lt;"},   {'>', "gt;"},  {'&', "amp;"},
                               {'=', "eq;"},    {' ', "sp;"},   {'\t', "tab;"}, {'\r', "cr;"}, {'\n', "lf;"}};

// What a byte may be. Those above 0x7F are parts of UTF-8 characters and ordinary everywhere.
enum Class : uint8_t { Space = 1, Word = 2, Text = 4, EscapedInAttrib = 8, EscapedInText = 16 };

// White space loses Word but keeps Text, so a text runs on through inner blanks, while < and >
// lose both. NUL belongs to neither and ends both kinds of run. A byte marked as escaped needs an
// entry in entities, since Writer::escaped counts on finding one.
constexpr std::array<uint8_t, 256> classes = [] {
    std::array<uint8_t, 256> table{};
    table.fill(Word | Text);
    auto set = [&](std::string_view bytes, int add, int remove) {
        for (char c : bytes)
            table[uint8_t(c)] = uint8_t((table[uint8_t(c)] | add) & ~remove);
    };
    set(" \t\n\r", Space, Word);
    set("\"&,/<=>", 0, Word);
    set("<>", 0, Text);
    set(std::string_view("\0", 1), 0, Word | Text);
    set("'\"<>&\t\n\r", EscapedInAttrib, 0);
    set("'\"<>&", EscapedInText, 0);
    return table;
}();

// The cast keeps bytes above 0x7F from becoming negative indexes where char is signed.
bool is(char c, int classMask) {
    return classes[uint8_t(c)] & classMask;
}

// Unknown entities stay as they are written.
XString decode(std::string_view raw) {
    size_t ampersand = raw.find('&');
    if (ampersand == raw.npos) return XString(raw.data(), int(raw.size()));
    XString text;
    // The raw length is room enough, because an entity shrinks to one byte: the 6 bytes of
    // "a&lt;b" give the 3 bytes "a<b".
    char* const start = text.GetBuffer(int(raw.size()));
    char* out = start;
    while (ampersand != raw.npos) {
        out = std::copy_n(raw.data(), ampersand, out);
        raw.remove_prefix(ampersand + 1);
        auto entity = std::find_if(std::begin(entities), std::end(entities),
                                   [&](const Entity& e) { return raw.starts_with(e.name); });
        bool known = entity != std::end(entities);
        *out++ = known ? entity->character : '&';
        // The name of an unknown entity stays in raw and is copied along with the text that
        // follows.
        if (known) raw.remove_prefix(entity->name.size());
        ampersand = raw.find('&');
    }
    out = std::copy_n(raw.data(), raw.size(), out);
    text.ReleaseBuffer(int(out - start));
    return text;
}

// Data tables repeat themselves: equal pieces of a document share one decoded string. The hash table holds no
// more than numbers, so that it stays small enough for the processor's cache in documents of many megabytes.
class StringCache {
public:
    // The number of slots must be a power of two for mask() to work: 1000 bytes of text give 64 +
    // 31 = 95, rounded up to 128.
    explicit StringCache(size_t textLength) : slots_(std::bit_ceil(64 + textLength / 32)) {}

    // The reference points into entries_, and a later call that adds an entry can move it: copy
    // the string before calling again. The key is the undecoded view, so the document's text must
    // outlive the cache.
    const XString& get(std::string_view raw) {
        if (raw.empty()) return __tovicGetEmptyString();
        const uint32_t hash = hashOf(raw);
        size_t at = hash & mask();
        // Linear probing ends at a free slot, and there is one because the table is kept at most
        // half full.
        for (; slots_[at].entry != 0; at = (at + 1) & mask()) {
            const Entry& known = entries_[slots_[at].entry - 1];
            if (slots_[at].hash == hash && known.raw == raw) return known.text;
        }
        entries_.push_back({raw, decode(raw)});
        slots_[at] = {hash, uint32_t(entries_.size())};
        // With 128 slots the 65th entry brings growth to 512.
        if (entries_.size() * 2 > slots_.size()) grow();
        return entries_.back().text;
    }

private:
    struct Slot {
        uint32_t hash = 0;
        uint32_t entry = 0;  // its number from 1 on; 0 is free
    };
    struct Entry {
        std::string_view raw;
        XString text;
    };

    size_t mask() const { return slots_.size() - 1; }

    void grow() {
        std::vector<Slot> old(slots_.size() * 4);
        // Swapping first makes mask() fit the larger table before the slots are placed again. The
        // stored hashes suffice for that, and the entries keep their numbers.
        old.swap(slots_);
        for (Slot slot : old) {
            if (slot.entry == 0) continue;
            size_t at = slot.hash & mask();
            while (slots_[at].entry != 0)
                at = (at + 1) & mask();
            slots_[at] = slot;
        }
    }

    std::vector<Slot> slots_;
    std::vector<Entry> entries_;
};

}  // namespace

class Parser {
public:
    // Neither the text nor readRow is copied, so both must outlive the parser. The member at_ has
    // to be declared before end_, which is computed from it.
    Parser(std::string_view text, const XmlParse::RowReader& readRow)
        : at_(text.data()), end_(at_ + text.size()), readRow_(readRow), cache_(text.size()) {}

    bool document(XmlParse& doc) {
        if (rest().starts_with(byteOrderMark)) at_ += byteOrderMark.size();
        if (!headers(doc.header)) return false;
        if (doc.header.attribCount() > 0 && !declaration(doc.dtd)) return false;
        return root(doc);
    }

private:
    std::string_view rest() const { return {at_, size_t(end_ - at_)}; }
    bool atEnd() const { return at_ == end_; }

    void skipSpace() {
        while (at_ != end_ && is(*at_, Space))
            ++at_;
    }

    bool take(char c) {
        if (at_ == end_ || *at_ != c) return false;
        ++at_;
        return true;
    }

    bool take(std::string_view text) {
        if (!rest().starts_with(text)) return false;
        at_ += text.size();
        return true;
    }

    std::string_view run(Class members) {
        const char* start = at_;
        while (at_ != end_ && is(*at_, members))
            ++at_;
        return {start, size_t(at_ - start)};
    }

    bool quoted(std::string_view& out) {
        if (at_ == end_ || (*at_ != '"' && *at_ != '\'')) return false;
        // For "ab" in quotes the closing one is found at 3: out gets 3 - 1 = 2 bytes and at_ moves
        // on by 4. The other kind of quote may stand inside.
        size_t close = rest().find(*at_, 1);
        if (close == rest().npos) return false;
        out = {at_ + 1, close - 1};
        at_ += close + 1;
        return true;
    }

    bool value(std::string_view& out) {
        if (quoted(out)) return true;
        // A quote without its partner must fail here: the apostrophe counts as Word, so run would
        // take it as the start of a bare value.
        if (at_ != end_ && (*at_ == '"' || *at_ == '\'')) return false;
        out = run(Word);
        return !out.empty();
    }

    // Only the first header is kept. Text must follow the last one.
    bool headers(XmlNode& first) {
        skipSpace();
        if (take("<?") && !header(first)) return false;
        for (skipSpace(); take("<?"); skipSpace()) {
            // Further headers are thrown away, but they must be well formed all the same.
            XmlNode further;
            if (!header(further)) return false;
        }
        return !atEnd();
    }

    bool header(XmlNode& node) {
        size_t length = rest().find("?>");
        if (length == rest().npos) return false;
        // The end is drawn in to "?>" because '?' counts as Word: in <?xml version=1?> the bare
        // value would otherwise become "1?". It is put back on failure too.
        const char* const end = std::exchange(end_, at_ + length);
        skipSpace();
        node.name = cache_.get(run(Word));
        bool whole = !node.name.IsEmpty() && attributes(node) && atEnd();
        end_ = end;
        return whole && take("?>");
    }

    bool declaration(XmlDTDInfo& dtd) {
        // True also stands for "no declaration here". The comment is tested first, since
        // take("<!") would eat the start of it.
        if (rest().starts_with("<!--") || !take("<!")) return true;
        for (XString& word : dtd.words) {
            skipSpace();
            word = cache_.get(run(Word));
            if (word.IsEmpty()) return false;
        }
        skipSpace();
        for (std::string_view text; quoted(text); skipSpace())
            dtd.strings.push_back(cache_.get(text));
        return take('>');
    }

    // Comments may stand before the root element. A document of nothing else is a comment itself.
    bool root(XmlNode& node) {
        while (element(node, 0)) {
            skipSpace();
            // Whatever follows the root element is not looked at.
            if (node.name != "!--" || !rest().starts_with('<')) return true;
            // The next element is read into this same node, and one without a text of its own
            // would keep that of the comment.
            node.text.Empty();
        }
        return false;
    }

    bool element(XmlNode& node, int depth) {
        skipSpace();
        if (depth >= maxDepth || !take('<')) return false;
        // Must come before the name is read, because '!' and '-' count as Word.
        if (take("!--")) return comment(node);
        skipSpace();
        std::string_view name = run(Word);
        if (name.empty()) return false;
        node.name = cache_.get(name);
        if (!attributes(node)) return false;
        if (take("/>")) return true;
        // The closing name must follow "</" directly and match byte for byte; white space may come
        // after it. Since content also returns true at the end of the text or at a stray '>', it
        // is take("</") that turns those cases into a failure.
        return take('>') && content(node, depth) && take("</") && run(Word) == name && closeTag();
    }

    bool closeTag() {
        skipSpace();
        return take('>');
    }

    bool comment(XmlNode& node) {
        node.name = cache_.get("!--");
        skipSpace();
        size_t length = rest().find("-->");
        if (length == rest().npos) return false;
        node.text = cache_.get(trimRight(rest().substr(0, length)));
        at_ += length + 3;
        return true;
    }

    // Ends before whatever is neither a child element nor text. Of several texts the last one stays.
    bool content(XmlNode& node, int depth) {
        for (;;) {
            skipSpace();
            if (atEnd() || rest().starts_with("</")) return true;
            if (*at_ == '<') {
                REF<XmlNode> child(new XmlNode);
                if (!element(*child, depth + 1)) return false;
                // Children of the root go to the callback, comments among them, and are not added
                // to the tree. Each is handed over as soon as it is read, so Parse can still
                // return false afterwards.
                if (depth == 0 && readRow_) {
                    readRow_(*child);
                } else {
                    node.children_.push_back(std::move(child));
                }
                continue;
            }
            std::string_view text = run(Text);
            // With white space skipped and '<' dealt with above, an empty run means a '>' or a
            // NUL.
            if (text.empty()) return true;
            node.text = cache_.get(trimRight(text));
        }
    }

    static std::string_view trimRight(std::string_view text) {
        while (!text.empty() && is(text.back(), Space))
            text.remove_suffix(1);
        return text;
    }

    // Reads name=value as often as it is there.
    bool attributes(XmlNode& node) {
        // Elements of all depths use these two lists in turn. That works because element finishes
        // its attributes before content reads a child, which clears them.
        names_.clear();
        values_.clear();
        for (skipSpace(); !atEnd() && is(*at_, Word); skipSpace()) {
            names_.push_back(run(Word));
            skipSpace();
            if (!take('=')) return false;
            skipSpace();
            std::string_view text;
            if (!value(text)) return false;
            values_.push_back(cache_.get(text));
            skipSpace();
            // The comma is optional: a=1, b=2 and a=1 b=2 read alike.
            take(',');
        }
        if (values_.empty()) return true;
        node.names_ = sharedNames();
        node.sharesNames_ = true;
        node.values_.assign(std::move_iterator(values_.begin()), std::move_iterator(values_.end()));
        return true;
    }

    // The rows of a table name the same attributes again and again: then they share the list of names.
    const std::shared_ptr<AttribNames>& sharedNames() {
        size_t hash = 0;
        // Names are not empty here, so back() is valid. The single name "id" gives 2 * 31 + 100 =
        // 162 and slot 162 % 127 = 35. A clash merely costs a new list, because the full
        // comparison below decides, the order of the names included.
        for (std::string_view name : names_)
            hash = (hash * 31 + name.size()) * 31 + uint8_t(name.back());
        auto& last = lastNames_[hash % std::size(lastNames_)];
        auto same = [](const XString& a, std::string_view b) { return a.view() == b; };
        if (last && std::equal(last->list().begin(), last->list().end(), names_.begin(), names_.end(), same))
            return last;
        std::vector<XString> list;
        for (std::string_view name : names_)
            list.push_back(cache_.get(name));
        // Nodes that use the former list keep it alive through their own pointers.
        last = std::make_shared<AttribNames>(std::move(list));
        return last;
    }

    const char* at_;
    const char* end_;
    const XmlParse::RowReader& readRow_;
    StringCache cache_;
    std::shared_ptr<AttribNames> lastNames_[127];
    std::vector<std::string_view> names_;  // of the element that is being read
    std::vector<XString> values_;
};

// Collects the text, so that the file sees few large writes.
class Writer {
public:
    explicit Writer(TvFile_Base& file) : file_(file) {}

    // Has to be the last call: no destructor flushes the buffer, and a failed write is reported
    // nowhere else.
    bool finish() {
        flush();
        return ok_;
    }

    void header(const XmlNode& node, int depth) {
        indent(depth);
        put("<?").put(node.name.view());
        attributes(node);
        put("?>\r\n");
    }

    void declaration(const XmlDTDInfo& dtd, int depth) {
        indent(depth);
        put("<!").put(dtd.words[0].view());
        put(" ").put(dtd.words[1].view());
        put(" ").put(dtd.words[2].view());
        for (const XString& text : dtd.strings)
            put(" \"").put(text.view()).put("\"");
        put(" >\r\n");
    }

    void element(const XmlNode& node, int depth) {
        const bool comment = node.name == "!--";
        // The element goes with all its children, and the result still counts as success.
        if (!comment && !isName(node.name.view())) return;
        indent(depth);
        if (comment) {
            put("<!-- ").put(node.text.view()).put(" -->\r\n");
            return;
        }
        put("<").put(node.name.view());
        attributes(node);
        if (!node.children().empty()) {
            put(">\r\n");
            // The line breaks put around the text are lost again on reading, since content skips
            // and trims white space.
            if (!node.text.IsEmpty()) escaped(node.text.view(), EscapedInText).put("\r\n");
            for (const auto& child : node.children())
                element(*child, depth + 1);
            indent(depth);
        } else if (node.text.IsEmpty()) {
            put(" />\r\n");
            return;
        } else {
            put(">").escaped(node.text.view(), EscapedInText);
        }
        put("</").put(node.name.view()).put(">\r\n");
    }

private:
    // Names may come from players. One that can't be read back would cost the whole document: it is left out.
    static bool isName(std::string_view name) {
        // The Word test alone would let "!--" through, and the parser would take the element for a
        // comment.
        return !name.empty() && !name.starts_with("!--") &&
               std::all_of(name.begin(), name.end(), [](char c) { return is(c, Word); });
    }

    void attributes(const XmlNode& node) {
        for (int i = 0; i < node.attribCount(); ++i) {
            if (!isName(node.attribName(i).view())) continue;
            put(" ").put(node.attribName(i).view()).put("=\"");
            escaped(node.attribValue(i).view(), EscapedInAttrib).put("\"");
        }
    }

    void indent(int depth) {
        for (int i = 0; i < depth; ++i)
            put("\t");
    }

    Writer& escaped(std::string_view text, Class toEscape) {
        while (!text.empty()) {
            auto special = std::find_if(text.begin(), text.end(), [=](char c) { return is(c, toEscape); });
            size_t plain = size_t(special - text.begin());
            put(text.substr(0, plain));
            text.remove_prefix(plain);
            if (text.empty()) break;
            // From "a<b" come "a", then "&" and "lt;", then "b". In attributes, tabs and line ends
            // become entities as well.
            auto entity = std::find_if(std::begin(entities), std::end(entities),
                                       [&](const Entity& e) { return e.character == text.front(); });
            put("&").put(entity->name);
            text.remove_prefix(1);
        }
        return *this;
    }

    Writer& put(std::string_view text) {
        // Flushing before a direct write keeps the output in order. A text longer than the whole
        // buffer goes straight to the file.
        if (text.size() > sizeof buffer_ - used_) flush();
        if (text.size() > sizeof buffer_) {
            ok_ = ok_ && file_.Write(text.data(), text.size()) == text.size();
            return *this;
        }
        memcpy(buffer_ + used_, text.data(), text.size());
        used_ += text.size();
        return *this;
    }

    void flush() {
        // Once a write has failed, ok_ stays false and the && skips all later ones.
        ok_ = ok_ && file_.Write(buffer_, used_) == used_;
        used_ = 0;
    }

    TvFile_Base& file_;
    size_t used_ = 0;
    bool ok_ = true;
    char buffer_[4096];
};

}  // namespace _xml_detail

using _xml_detail::Writer;

bool XmlParse::Parse(const char* text, unsigned length, const RowReader& readRow) {
    // Clearing comes first, so a null text leaves an empty document. A parse that fails later
    // leaves what was read up to that point.
    Clear();
    if (!text) return false;
    return _xml_detail::Parser({text, length == unsigned(-1) ? strlen(text) : length}, readRow)
        .document(*this);
}

bool XmlParse::Write(TvFile_Base& file, int depth) const {
    Writer writer(file);
    if (header.attribCount() > 0) {
        writer.header(header, depth);
        // Depends on the header because Parser::document looks for a declaration only after a
        // header with attributes.
        if (!dtd.words[0].IsEmpty()) writer.declaration(dtd, depth);
    }
    writer.element(*this, depth);
    return writer.finish();
}

bool XmlNode::Write(TvFile_Base& file, int depth) const {
    Writer writer(file);
    writer.element(*this, depth);
    return writer.finish();
}

bool XmlNode::WriteHeader(TvFile_Base& file, int depth) const {
    Writer writer(file);
    writer.header(*this, depth);
    return writer.finish();
}

}  // namespace tovic_singlebyte
