// XML documents: the lenient dialect, hostile texts, look-ups, overlays and the written form.
#include "foundation/xml.h"

#include <gtest/gtest.h>

#include <string>

#include "foundation/resource.h"

namespace {

std::string written(const XmlParse& doc) {
    TvMemFile file;
    file.Open(nullptr, 0);
    EXPECT_TRUE(doc.Write(file, 0));
    return {file.data(), size_t(file.GetLength())};
}

XmlParse parsed(const char* text) {
    XmlParse doc;
    EXPECT_TRUE(doc.Parse(text)) << text;
    return doc;
}

// The text ends where its memory ends, so that reading too far is noticed.
bool parses(std::string_view text) {
    std::vector<char> exact(text.begin(), text.end());
    return XmlParse().Parse(exact.data(), unsigned(exact.size()));
}

std::string nested(int depth) {
    std::string text;
    for (int i = 0; i < depth; ++i)
        text += "<a>";
    for (int i = 0; i < depth; ++i)
        text += "</a>";
    return text;
}

}  // namespace

TEST(Xml, ReadsAndWritesItsDialect) {
    struct Case {
        const char *text, *result;
    };
    const Case cases[] = {
        {"<a x=\"1\" , y=2/>", "<a x=\"1\" y=\"2\" />\r\n"},
        {"<a z=1 b='' m = \"3\"></a>", "<a z=\"1\" b=\"\" m=\"3\" />\r\n"},
        {"<a v='&apos;&sp;&eq;&unknown;&#65;'/>", "<a v=\"&apos; =&amp;unknown;&amp;#65;\" />\r\n"},
        {"<a v='\t\n\r<>&tab;&lf;&cr;'/>", "<a v=\"&tab;&lf;&cr;&lt;&gt;&tab;&lf;&cr;\" />\r\n"},
        {"<a>  hello world \r\n</a>", "<a>hello world</a>\r\n"},
        {"<a>one<b/>t&quot;wo\t3</a> ignored", "<a>\r\nt&quot;wo\t3\r\n\t<b />\r\n</a>\r\n"},
        {"<a>\n<!--  what & why  --><b>\xE4\xBD\xA0</b></a>",
         "<a>\r\n\t<!-- what & why -->\r\n\t<b>\xE4\xBD\xA0</b>\r\n</a>\r\n"},
        {"\xEF\xBB\xBF<?xml version=\"1.0\" encoding='utf-8' ?><?more?>\n<a/>",
         "<?xml version=\"1.0\" encoding=\"utf-8\"?>\r\n<a />\r\n"},
        {"<?xml?><a/>", "<a />\r\n"},
        {"<?xml v=1?><! DOCTYPE note SYSTEM \"a.dtd\" 'b' ><a/>",
         "<?xml v=\"1\"?>\r\n<!DOCTYPE note SYSTEM \"a.dtd\" \"b\" >\r\n<a />\r\n"},
        {"<?xml v=1?>\n<!-- a table -->\n<!-- of items -->\n<a/>", "<?xml v=\"1\"?>\r\n<a />\r\n"},
    };
    for (const Case& c : cases) {
        XmlParse doc = parsed(c.text);
        EXPECT_EQ(written(doc), c.result);
        EXPECT_EQ(written(parsed(c.result)), c.result) << "not stable";
    }
}

TEST(Xml, RefusesWhatIsNoWholeDocument) {
    const std::string_view cases[] = {
        "",
        " \r\n",
        "text",
        "<?xml version='1.0'?>",
        "<?xml version='1.0'?> \n",
        "<?xml version='1.0'",
        "<?xml version?><a/>",
        "<?xml v=1?><!DOCTYPE note><a/>",
        "<a",
        "<a>",
        "<a></b>",
        "<a></ab>",
        "<a><b></a></b>",
        "<a x></a>",
        "<a x=/>",
        "<a x='1/>",
        "<a x=\"1\" ,, y=2/>",
        "<a / >",
        "<a>5 > 4</a>",
        std::string_view("<a>b\0c</a>", 10),
        "<a><!-- never ends</a>",
        "<!-- never ends",
        "<><b/></>",
    };
    for (std::string_view text : cases)
        EXPECT_FALSE(parses(text)) << text;
}

TEST(Xml, EveryCutDocumentFails) {
    const std::string text =
        "\xEF\xBB\xBF<?xml version=\"1.0\"?><!DOCTYPE a b \"c\"><table n=1, s='&lt;'>text<!-- c --><row "
        "id=\"7\"/></table>";
    ASSERT_TRUE(parses(text));
    for (size_t length = 0; length < text.size(); ++length)
        EXPECT_FALSE(parses(text.substr(0, length))) << length;
}

TEST(Xml, NestsToALimit) {
    EXPECT_TRUE(parses(nested(256)));
    EXPECT_FALSE(parses(nested(257)));
    EXPECT_FALSE(parses(nested(1000000)));
}

TEST(Xml, AnElementMayHaveVeryManyAttributes) {
    std::string text = "<a";
    for (int i = 0; i < 300000; ++i)
        text += " n" + std::to_string(i) + "=" + std::to_string(i);
    EXPECT_EQ(parsed((text + "/>").c_str()).FindAttribValue("n299999"), "299999");
}

TEST(Xml, AFailedOrRepeatedParseKeepsNothingOld) {
    XmlParse doc = parsed("<?xml v=1?><a x=1>old<b/></a>");
    ASSERT_TRUE(doc.Parse("<c/>"));
    EXPECT_EQ(written(doc), "<c />\r\n");
    EXPECT_FALSE(doc.Parse("nothing"));
    EXPECT_EQ(doc.FindAttrib("x"), nullptr);
}

// Rows take over the attribute names of the row before; they may still differ in any way.
TEST(Xml, RowsOfATableMayDifferInTheirAttributes) {
    const char* rows =
        "<t>\r\n\t<r b=\"1\" a=\"2\" />\r\n\t<r b=\"3\" a=\"4\" />\r\n\t<r a=\"5\" b=\"6\" />\r\n\t<r "
        "b=\"7\" />\r\n"
        "\t<r b=\"8\" a=\"9\" c=\"0\" />\r\n\t<r />\r\n\t<r c=\"1\" b=\"2\" a=\"3\" />\r\n</t>\r\n";
    XmlParse doc = parsed(rows);
    EXPECT_EQ(written(doc), rows);
    std::string a, b, c;
    for (const auto& row : doc.children()) {
        a += row->FindAttribValue("a") + ",";
        b += row->FindAttribValue("b") + ",";
        c += row->FindAttribValue("c") + ",";
    }
    EXPECT_EQ(a, "2,4,5,,9,,3,");
    EXPECT_EQ(b, "1,3,6,7,8,,2,");
    EXPECT_EQ(c, ",,,,0,,1,");
}

TEST(Xml, EqualTextsOfADocumentShareTheirCharacters) {
    std::string text = "<t>";
    for (int i = 0; i < 5000; ++i)
        text += "<r k='same &amp; same' v='" + std::to_string(i) + "'/>";
    XmlParse doc = parsed((text + "</t>").c_str());
    const auto& rows = doc.children();
    ASSERT_EQ(rows.size(), 5000u);
    EXPECT_EQ(rows[0]->FindAttrib("k")->c_str(), rows[4999]->FindAttrib("k")->c_str());
    EXPECT_EQ(rows[0]->name.c_str(), rows[4999]->name.c_str());
    for (int i = 0; i < 5000; ++i)
        ASSERT_EQ(*rows[size_t(i)]->FindAttrib("v"), std::to_string(i).c_str());
}

TEST(Xml, RowsCanBeTakenWhileTheDocumentIsRead) {
    XmlParse doc;
    XString seen;
    auto readRow = [&](XmlNode& row) { seen += row.name + row.FindAttribValueEx("inner/v"); };
    EXPECT_TRUE(doc.Parse("<t k='1'><a><inner v='2'/></a><b/></t>", unsigned(-1), readRow));
    EXPECT_EQ(seen, "a2b");
    EXPECT_EQ(doc.FindAttribValue("k"), "1");
    EXPECT_TRUE(doc.children().empty());
    EXPECT_FALSE(doc.Parse("<t><c/><d>", unsigned(-1), readRow));
    EXPECT_EQ(seen, "a2bc");
}

TEST(Xml, LooksUpByPath) {
    XmlParse doc = parsed("<r top=0><a n=1/><b/><a n=2><c n=3/></a></r>");
    const std::pair<const char*, const char*> values[] = {
        {"top", "0"}, {"a/n", "1"}, {"a/c/n", ""}, {"b/n", ""},
        {"x/n", ""},  {"/top", ""}, {"a//n", ""},  {"", ""},
    };
    for (auto [path, value] : values)
        EXPECT_EQ(doc.FindAttribValueEx(path), value) << path;
    EXPECT_EQ(doc.FindAttribValueEx("a", "n"), "1");
    EXPECT_EQ(doc.FindFirstNodeEx("a/c"), nullptr);
    EXPECT_EQ(doc.FindFirstNodeEx("b"), doc.children()[1]);

    int pos = 0;
    EXPECT_EQ(doc.FindNextNode(pos, "a"), doc.children()[0]);
    EXPECT_EQ(doc.FindNextNode(pos, "a"), doc.children()[2]);
    EXPECT_EQ(doc.FindNextNode(pos, "a"), nullptr);
    EXPECT_EQ(doc.FindNextNode(pos, "a"), nullptr);
}

TEST(Xml, BuildsAndRemoves) {
    XmlParse doc;
    doc.name = "profile";
    doc.AddAttribEx("set_up/music") = "1";
    doc.AddAttribEx("set_up/hide") = "0";
    doc.AddAttribEx("set_up/music") = "2";
    doc.AddNodeEx("list/item")->AddAttrib("id") = "a";
    doc.AddNodeEx("list/item");
    EXPECT_EQ(written(doc),
              "<profile>\r\n\t<set_up music=\"2\" hide=\"0\" />\r\n\t<list>\r\n\t\t<item id=\"a\" />\r\n"
              "\t\t<item />\r\n\t</list>\r\n</profile>\r\n");

    XmlNode* list = doc.FindFirstNode("list");
    EXPECT_EQ(list->DelNodeIfEmpty(list->children()[0].get()), 0);
    EXPECT_EQ(list->DelNodeIfEmpty(list->children()[1].get()), 1);
    EXPECT_EQ(list->DelNode(1) + list->DelNode(-1) + list->DelNode(doc.children()[0].get()), 0);
    list->AddNode("other");
    list->AddNode("item");
    EXPECT_EQ(list->DelNode("item", true), 2);
    EXPECT_EQ(list->DelNode("item", false), 0);
    EXPECT_EQ(list->DelNode(0), 1);
    EXPECT_TRUE(list->children().empty());
}

// The profile names elements after heroes. One odd name must not cost the player all settings.
TEST(Xml, NamesThatCannotBeReadBackAreNotWritten) {
    XmlParse doc;
    doc.name = "profile";
    doc.AddAttribEx("set_up/music") = "1";
    for (const char* hero : {"Li Wei", "a&b", "<a>", "x=1", "!--a", "", "李,薇"})
        doc.AddAttribEx(XString("show/") + hero + "/5") = "1";
    doc.AddAttribEx("show/李薇/5") = "1";
    doc.AddAttribEx("show/odd name") = "1";
    EXPECT_EQ(written(parsed(written(doc).c_str())),
              "<profile>\r\n\t<set_up music=\"1\" />\r\n\t<show>\r\n\t\t<李薇 5=\"1\" />\r\n\t</show>\r\n"
              "</profile>\r\n");
}

TEST(Xml, CopiesWholeTrees) {
    XmlParse doc = parsed("<a x=1><b y=2/></a>");
    XmlNode copy(doc);
    copy.FindFirstNode("b")->AddAttrib("y") = "3";
    EXPECT_EQ(doc.FindAttribValueEx("b/y"), "2");
    copy = *copy.FindFirstNode("b");  // its own child
    XString text;
    EXPECT_EQ(copy.ToString(text), "<b y=\"3\" />\r\n");
}

TEST(Xml, AnOverlayHidesElementsButNotAttributes) {
    XmlParse base = parsed("<c language=chs only=1><net host=a port=1/><ui/></c>");
    {
        XmlParse overlay = parsed("<c language=en more=2><net host=b/></c>");
        base.Merge(overlay);
    }
    EXPECT_EQ(base.FindAttribValue("language"), "chs");
    EXPECT_EQ(base.FindAttribValue("more"), "2");
    EXPECT_EQ(base.FindAttribValueEx("net/host"), "b");
    EXPECT_EQ(base.FindAttribValueEx("net/port"), "");
    EXPECT_EQ(base.children().size(), 3u);
}

TEST(Xml, AnswersToItsInterface) {
    REF<XmlNode> node(new XmlParse);
    void* found = nullptr;
    EXPECT_EQ(node->QueryInterface(0x728363EC4684C0FA, &found), 1);
    EXPECT_EQ(found, node.get());
    node->Release();
    EXPECT_EQ(node->QueryInterface(1, &found), 0);
    EXPECT_EQ(found, nullptr);
}
