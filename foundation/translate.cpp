// The translation table: filled by a loader thread while the game already shows texts.
#include "foundation/translate.h"

#include <cstdarg>
#include <cstdio>
#include <mutex>
#include <string>
#include <unordered_map>

#include "foundation/checked_format.h"
#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/text.h"
#include "foundation/xml.h"

namespace {

// Keeps the translations in a table that one mutex guards, and looks texts up in it. Loading sets
// the old table aside, reads the list of files and adds their pairs of key and translation one by
// one. Look-ups may come in between; they give back the caller's own pointer until the pair is
// there. Pairs whose arguments don't match are turned away on loading, and formatting compares
// once more before it uses a translation.
struct Language {
    using Table = std::unordered_map<XString, XString, Tovic::hash_string, Tovic::equal_string>;

    std::mutex lock;
    Table translations;
    std::vector<Table> replaced;  // other threads may be using their texts while the new ones load
};

// Never destroyed: threads may ask for texts until the process ends.
Language& language() {
    static auto& loaded = *new Language;
    return loaded;
}

XString unescape(std::string_view line) {
    // The two strings correspond by position: 'p' is the fifth letter and stands for the fifth
    // character, the space.
    constexpr std::string_view letters = "bnrtp", characters = "\b\n\r\t ";
    XString text;
    // The line's own size is enough, because an escape turns two characters into one.
    char* out = text.GetBuffer(int(line.size()));
    int length = 0;
    for (size_t i = 0; i < line.size(); ++i) {
        // A backslash at the very end has nothing to escape and stays. Before an unknown letter it
        // is dropped, so a doubled one gives a single one.
        bool escape = line[i] == '\\' && i + 1 < line.size();
        char c = escape ? line[++i] : line[i];
        size_t known = escape ? letters.find(c) : letters.npos;
        out[length++] = known == letters.npos ? c : characters[known];
    }
    text.ReleaseBuffer(length);
    return text;
}

// A text with arguments may be used as a format anywhere, so its translation must take the same ones. Other
// texts are free to say "100% done".
bool fits(const XString& key, const XString& translation) {
    std::string conversions = conversionsOf(key);
    return conversions.find_first_of("diouxXcsfFeEgGp") == conversions.npos ||
           conversions == conversionsOf(translation);
}

}  // namespace

const char* __language_translate_utf8(const char* text) {
    if (!text) return text;
    std::lock_guard guard(language().lock);
    auto found = language().translations.find(text);
    return found == language().translations.end() ? text : found->second.c_str();
}

const char* __check_utf8__(const char* text, const char* function, const char* file, unsigned line) {
    if (text && !_tovicCheckUtf8(text)) {
        char message[1024];
        snprintf(message, sizeof message, "%s : %u in %s", file, line, function);
        showMessageBox(message, "UTF8 ERROR!!!");
    }
    return text;
}

XString translateFormatV(const char* literal, va_list args) {
    const char* format = __language_translate_utf8(literal);
    // Stricter than fits(), which lets a key without arguments have any translation. Here the text
    // really becomes a format: "%s" in the translation of a plain literal would fetch an argument
    // that nobody passed.
    if (conversionsOf(format) != conversionsOf(literal)) format = literal;
    XString text;
    text.FormatV(format, args);
    return text;
}

XString translateFormat(const char* literal, ...) {
    va_list args;
    va_start(args, literal);
    XString text = translateFormatV(literal, args);
    va_end(args);
    return text;
}

bool __language_initialize(const char* code) {
    {
        // The lock ends with this block, since __language_readfile takes it again and a std::mutex
        // can't be locked twice by one thread.
        std::lock_guard guard(language().lock);
        language().replaced.emplace_back().swap(language().translations);
    }
    const XString folder = XString("language/") + code + "/";
    XmlParse list;
    // The old table is already set aside here, so after a failure the literals themselves are
    // shown.
    if (!LoadXmlFromFile(list, folder + "list.xml", false, true)) return false;
    for (const auto& file : list.children())
        __language_readfile(folder + file->text);
    return true;
}

bool __language_readfile(const char* path) {
    REF<ByteArray> data = getFileData(path, "rb", false);
    // A file that can't be had counts as success and adds nothing.
    if (!data) return true;
    XString text;
    std::vector<XString> lines;
    _tovicSplitStringA(_tovicParseString(text, data->data(), unsigned(data->length())), "\r\n", lines, 1);

    XString key;
    for (XString& line : lines) {
        // Trimming comes before unescaping, so a space written as \p at the end of a line
        // survives.
        line.TrimLeft();
        line.TrimRight();
        if (line[0] == ':') key = unescape(line.view().substr(1));
        if (line[0] != '>' || key.IsEmpty()) continue;
        XString translation = unescape(line.view().substr(1));
        // An empty translation shows the key itself.
        if (translation.IsEmpty()) translation = key;
        if (fits(key, translation)) {
            std::lock_guard guard(language().lock);
            // The first translation of a key wins, also across files, so the order in list.xml
            // matters.
            language().translations.try_emplace(key, translation);
        } else {
            logLine("%s: \"%s\" doesn't take the arguments of \"%s\"", path, translation.c_str(),
                    key.c_str());
        }
        // A key serves one translation, accepted or not. A second ">" line after it is passed
        // over.
        key.Empty();
    }
    return true;
}

// Ends the life of the texts that look-ups have handed out, those of replaced tables included.
bool __language_destroy() {
    std::lock_guard guard(language().lock);
    language().translations.clear();
    language().replaced.clear();
    return true;
}
