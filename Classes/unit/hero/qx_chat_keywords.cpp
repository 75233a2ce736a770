// The words that neither chat nor names may hold.
#include <algorithm>
#include <optional>

#include "Classes/unit/hero/qx_chat.h"
#include "foundation/content.h"
#include "foundation/text.h"
#include "foundation/translate.h"
#include "foundation/xml.h"

namespace Tarnhold {

namespace {

const std::vector<XString>& ForbiddenKeywordList() {
    static const std::vector<XString> words = [] {
        std::vector<XString> list;
        XmlParse file;
        if (!LoadXmlFromFile(file, "db/forbiddenkeyword.xml", false, false)) return list;
        if (const XmlNode* all = file.FindFirstNode("word")) _tovicSplitStringA(all->text, ",\r\n", list, 1);
        return list;
    }();
    return words;
}

struct Span {
    int begin, end;
};

// Spaces between a word's bytes don't hide it. The one before it is no part of it.
std::optional<Span> MatchKeywordAt(const XString& text, int begin, const XString& word) {
    if (text[begin] == ' ') return {};
    int at = begin;
    for (const char wanted : word.view()) {
        while (text[at] == ' ')
            ++at;
        if (text[at++] != wanted) return {};
    }
    return Span{begin, at};
}

std::optional<Span> findKeyword(const XString& text, const XString& word) {
    for (int begin = 0; begin < text.GetLength(); ++begin) {
        if (auto span = MatchKeywordAt(text, begin, word)) return span;
    }
    return {};
}

}  // namespace

void QXBaseChat::replaceKeywords(XString& text) {
    for (const XString& word : ForbiddenKeywordList()) {
        if (auto span = findKeyword(text, word))
            text = text.Left(span->begin) + translate("※※※") + text.Mid(span->end);
    }
}

bool QXBaseChat::findKeywords(const XString& text) {
    return std::ranges::any_of(ForbiddenKeywordList(),
                               [&](const XString& word) { return findKeyword(text, word).has_value(); });
}

}  // namespace Tarnhold
