// Every Chinese text that a player may see, in a table, a layout or the game's code, has its English line.
#include <algorithm>
#include <fstream>

#include "foundation/content.h"
#include "foundation/translate.h"
#include "foundation/xml.h"
#include "tests/game/game_test.h"

namespace fs = std::filesystem;

namespace {

class English : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        ASSERT_TRUE(__language_initialize("en"));
    }

    static bool isChinese(const std::string& text) {
        // Bytes that begin the Chinese characters, in UTF-8.
        return std::ranges::any_of(text, [](unsigned char byte) { return byte >= 0xE3 && byte <= 0xE9; });
    }

    void expectLine(const std::string& text, const fs::path& file) {
        if (!isChinese(text)) return;
        ++textsSeen;
        if (translate(text.c_str()) == text.c_str()) ADD_FAILURE() << file << ": no English for " << text;
    }

    void expectLines(const XmlNode& element, const fs::path& file) {
        for (int index = 0; index < element.attribCount(); ++index) {
            const XString& value = element.attribValue(index);
            if (value[0] == '@' || value[0] == '#') expectLine(value.c_str() + 1, file);
        }
        for (const auto& child : element.children())
            expectLines(*child, file);
    }

    void expectKey(const XString& text, const fs::path& file) {
        if (text.view().starts_with("LL@")) return expectLine(text.c_str() + 3, file);
        if (isChinese(text.c_str())) ADD_FAILURE() << file << ": no LL@ in front of " << text.c_str();
    }

    // The acts of figures have the same names everywhere, and a forbidden word is forbidden as it is.
    static bool isText(const XString& name) {
        constexpr std::string_view others[] = {"ActName", "Action", "Acts", "Param", "word"};
        return std::ranges::find(others, name.view()) == std::end(others);
    }

    void expectKeys(const XmlNode& element, const fs::path& file) {
        if (element.isComment()) return;
        for (int index = 0; index < element.attribCount(); ++index)
            if (isText(element.attribName(index))) expectKey(element.attribValue(index), file);
        std::vector<XString> items;
        if (isText(element.name)) _tovicSplitStringA(element.text, "&,\r\n\t", items, 1);
        for (const XString& item : items)
            expectKey(item, file);
        for (const auto& child : element.children())
            expectKeys(*child, file);
    }

    int textsSeen = 0;
};

struct Literal {
    std::string text;
    std::string before;  // the code of its statement up to here
};

// Neighbours are joined, as the compiler does it.
std::vector<Literal> literalsIn(const fs::path& file) {
    std::ifstream in(file);
    std::vector<Literal> literals;
    std::string statement, comment;
    bool followsLiteral = false;
    for (char c; in.get(c);) {
        if (c == '/' && in.peek() == '/') {
            std::getline(in, comment);
        } else if (c == '\'' && (in.peek() == '"' || in.peek() == '\\')) {
            in.ignore(2);  // a quote as a character begins no literal
        } else if (c == '"') {
            if (!std::exchange(followsLiteral, true)) literals.push_back({"", statement});
            while (in.get(c) && c != '"') {
                if (c == '\\' && in.get(c) && c == 'n') c = '\n';
                literals.back().text += c;
            }
        } else if (c != ' ' && c != '\n') {
            followsLiteral = false;
            statement += c;
            if (c == ';') statement.clear();
        }
    }
    return literals;
}

bool isForThePlayer(const Literal& literal, const fs::path& file) {
    auto follows = [&](const char* call) { return literal.before.find(call) != std::string::npos; };
    if (follows("translate") || follows("toast")) return true;
    // The rules and the map know effects, layers and acts by the Chinese names that the data give them.
    if (file.parent_path() == "Classes/rules" || file.parent_path() == "Classes/map") return false;
    return !follows("logLine(") && !follows("sscanf(") && literal.text != "%u秒";  // in every language
}

TEST_F(English, EveryTextOfALayoutOrCommonControlHasItsLine) {
    for (const char* folder : {"ui/config", "gallery"}) {
        for (const fs::path& file : fs::recursive_directory_iterator(contentFolder / folder)) {
            if (file.extension() != ".xml") continue;
            const fs::path name = file.lexically_relative(contentFolder);
            XmlParse layout;
            ASSERT_TRUE(LoadXmlFromFile(layout, name.c_str(), true, false)) << name;
            expectLines(layout, name);
        }
    }
    EXPECT_GT(textsSeen, 100);
}

TEST_F(English, EveryTextOfATableOrMapHasItsLine) {
    for (const fs::path& file : fs::recursive_directory_iterator(contentFolder)) {
        const fs::path name = file.lexically_relative(contentFolder), folder = file.parent_path().filename();
        if (file.extension() == ".tpxml" ||
            (file.extension() == ".xml" && (folder == "db" || folder == "scene"))) {
            XmlParse table;
            ASSERT_TRUE(LoadXmlFromFile(table, name.c_str(), true, false)) << name;
            expectKeys(table, name);
        }
        if (file.extension() == ".csv") {
            CSVRows rows;
            ASSERT_TRUE(LoadCSVFromFile(rows, name.c_str())) << name;
            for (const auto& row : std::span(rows).subspan(1)) {
                for (size_t column = 0; column < row.size(); ++column) {
                    const bool isNote = rows[0][column].view().starts_with("（");
                    if (!isNote) expectKey(row[column], name);
                }
            }
        }
    }
    EXPECT_GT(textsSeen, 700);
}

TEST_F(English, EveryLiteralOfTheGameHasItsLine) {
    for (const char* folder : {"Classes", "localserver"}) {
        for (const fs::path& file : fs::recursive_directory_iterator(folder)) {
            if (file.extension() != ".cpp" && file.extension() != ".h") continue;
            for (const Literal& literal : literalsIn(file)) {
                if (isForThePlayer(literal, file)) expectLine(literal.text, file);
            }
        }
    }
    EXPECT_GT(textsSeen, 300);
}

}  // namespace
