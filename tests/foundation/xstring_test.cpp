// The string type: shared buffers, clamped positions, arguments that lie in the string itself.
#include "foundation/xstring.h"

#include <gtest/gtest.h>

#include <map>
#include <thread>
#include <unordered_map>

#include "foundation/xhashstring.h"

using namespace tovic_singlebyte;

namespace {

// Built before any function runs, and already usable then.
const XString globalText = XString("a") + XString() + 'b';

bool shared(const XString& a, const XString& b) {
    return a.c_str() == b.c_str();
}

TEST(XString, EmptyStringsNeedNoMemory) {
    const XString none, fromNull(nullptr), fromEmpty(""), fromNothing("abc", 0), copy(none);
    for (const XString* s : {&fromNull, &fromEmpty, &fromNothing, &copy})
        EXPECT_TRUE(shared(none, *s));
    XString grown = none;
    grown += "x";
    EXPECT_EQ(grown, "x");
    EXPECT_TRUE(none.IsEmpty());
    EXPECT_EQ(globalText, "ab");
    EXPECT_TRUE(shared(none, __tovicGetEmptyString()));
}

TEST(XString, ACopySharesUntilItIsWritten) {
    const XString a = "  text  ";
    const std::vector<void (*)(XString&)> writes = {
        [](XString& s) { s += '!'; },
        [](XString& s) { s.TrimLeft(); },
        [](XString& s) { s.TrimRight(); },
        [](XString& s) { s.GetBuffer()[0] = 'x'; },
        [](XString& s) { s.GetBufferSetLength(3); },
        [](XString& s) { s.ReleaseBuffer(1); },
        [](XString& s) { s.Delete(0, 1); },
        [](XString& s) { s.Insert(0, 'i'); },
        [](XString& s) { s.Replace('t', 'T'); },
        [](XString& s) { s.Replace("t", "TT"); },
        [](XString& s) { s.Remove('t'); },
        [](XString& s) { s.Format("%d", 5); },
        [](XString& s) { s.Empty(); },
        [](XString& s) { s = "other"; },
        [](XString& s) { s.LockBuffer(); },
    };
    for (size_t i = 0; i < writes.size(); ++i) {
        XString b = a;
        ASSERT_TRUE(shared(a, b));
        writes[i](b);
        EXPECT_FALSE(shared(a, b)) << i;
        EXPECT_EQ(a, "  text  ") << i;
    }
}

TEST(XString, AssignmentKeepsOrSharesTheRightBuffer) {
    XString a = "long enough";
    const char* buffer = a;
    a = XString();
    EXPECT_EQ(a, "");
    EXPECT_EQ(a.c_str(), buffer);  // kept for the next text
    a = "short";
    EXPECT_EQ(a.c_str(), buffer);
    a.FreeExtra();
    EXPECT_NE(a.c_str(), buffer);
    EXPECT_EQ(a, "short");

    XString b;
    b = a;
    EXPECT_TRUE(shared(a, b));
    XString c = std::move(b);
    EXPECT_TRUE(shared(a, c));
    EXPECT_EQ(b, "");
    b = std::move(c);
    EXPECT_TRUE(shared(a, b));
    EXPECT_EQ(c, "");
    b = *&b;
    EXPECT_EQ(b, "short");
}

TEST(XString, ALockedBufferIsNeverShared) {
    XString a = "locked";
    a.LockBuffer();
    const char* buffer = a;
    XString b = a;
    EXPECT_FALSE(shared(a, b));
    EXPECT_EQ(b, "locked");
    b = "new";
    a = b;
    EXPECT_EQ(a.c_str(), buffer);
    a = XString("newer");
    EXPECT_EQ(a.c_str(), buffer);
    EXPECT_EQ(a, "newer");
    a.Empty();
    EXPECT_EQ(a.c_str(), buffer);
    a = "x";
    a.UnlockBuffer();
    b = a;
    EXPECT_TRUE(shared(a, b));
}

TEST(XString, BufferWrittenByHand) {
    XString s = "ab";
    char* buffer = s.GetBuffer(10);
    EXPECT_EQ(s, "ab");
    strcpy(buffer + 2, "cdef");
    s.ReleaseBuffer();
    EXPECT_EQ(s.GetLength(), 6);
    EXPECT_EQ(s.GetBuffer(10), buffer);
    s.ReleaseBuffer(4);
    EXPECT_EQ(s, "abcd");
    memcpy(s.GetBufferSetLength(3), "a\0b", 3);
    EXPECT_EQ(s.view(), std::string_view("a\0b", 3));
    XString none;
    none.GetBufferSetLength(0);
    none.ReleaseBuffer();
    EXPECT_EQ(XString(), "");
}

TEST(XString, ExtractsAndFinds) {
    const XString s = "abcdef", abc = "abc";
    EXPECT_EQ(s.Mid(-3, 2), "ab");
    EXPECT_EQ(s.Mid(4, 10), "ef");
    EXPECT_EQ(s.Mid(7, 1), "");
    EXPECT_EQ(s.Mid(2, -1), "");
    EXPECT_EQ(s.Mid(2), "cdef");
    EXPECT_EQ(s.Left(-1), "");
    EXPECT_EQ(s.Left(2), "ab");
    EXPECT_EQ(s.Right(2), "ef");
    EXPECT_EQ(s.Right(-2), "");
    for (const XString& whole : {abc.Right(10), abc.Left(3), abc.Mid(0, 99)})
        EXPECT_TRUE(shared(abc, whole));
    EXPECT_EQ(XString("12ab3").SpanIncluding("0123456789"), "12");
    EXPECT_EQ(XString("ab3").SpanExcluding("0123456789"), "ab");
    EXPECT_EQ(XString("ab").SpanExcluding("0123456789"), "ab");

    const XString path = "a/b/c";
    EXPECT_EQ(path.Find('/'), 1);
    EXPECT_EQ(path.Find('/', 2), 3);
    EXPECT_EQ(path.Find('c', 5), -1);
    EXPECT_EQ(path.Find('c', -1), -1);
    EXPECT_EQ(path.Find("/c"), 3);
    EXPECT_EQ(path.Find("", 5), 5);
    EXPECT_EQ(path.Find("", 6), -1);
    EXPECT_EQ(path.ReverseFind('/'), 3);
    EXPECT_EQ(path.ReverseFind('x'), -1);
    EXPECT_EQ(path.FindOneOf("cb"), 2);
}

TEST(XString, ModifiesInPlace) {
    XString s = "abcdef";
    s.Delete(6, 1);
    s.Delete(4, 10);
    EXPECT_EQ(s, "abcd");
    s.Delete(-2, 2);
    EXPECT_EQ(s, "cd");
    EXPECT_EQ(s.Insert(99, "xy"), 4);
    EXPECT_EQ(s.Insert(-5, 'x'), 5);
    EXPECT_EQ(s.Insert(1, nullptr), 5);
    EXPECT_EQ(s, "xcdxy");
    EXPECT_EQ(s.Replace('x', '-'), 2);
    EXPECT_EQ(s.Remove('-'), 2);
    EXPECT_EQ(s, "cdy");

    XString many = "aaaa";
    EXPECT_EQ(many.Replace("aa", "b"), 2);
    EXPECT_EQ(many, "bb");
    EXPECT_EQ(many.Replace("b", "long"), 2);
    EXPECT_EQ(many.Replace("", "x"), 0);
    EXPECT_EQ(many.Replace("x", "y"), 0);
    EXPECT_EQ(many, "longlong");
    EXPECT_EQ(many.Replace("long", nullptr), 2);
    EXPECT_EQ(many, "");
    XString withNul("a\0a", 3);
    EXPECT_EQ(withNul.Replace("a", "bb"), 2);
    EXPECT_EQ(withNul.view(), std::string_view("bb\0bb", 5));

    XString padded = " \t\v\f\r\nxx text xx\n ";
    padded.TrimLeft();
    padded.TrimRight();
    EXPECT_EQ(padded, "xx text xx");
    padded.TrimLeft('x');
    padded.TrimRight("x ");
    EXPECT_EQ(padded, " text");
    padded.TrimRight(" etx");
    EXPECT_EQ(padded, "");
}

TEST(XString, TakesArgumentsFromItsOwnBuffer) {
    const struct {
        void (*change)(XString&);
        const char* result;
    } cases[] = {
        {[](XString& s) { s += s; }, "abcdefabcdef"},
        {[](XString& s) { s += s.c_str() + 3; }, "abcdefdef"},
        {[](XString& s) { s.Insert(1, s.c_str() + 4); }, "aefbcdef"},
        {[](XString& s) { s = s.c_str() + 2; }, "cdef"},
        {[](XString& s) { s.Replace(s.c_str() + 4, s.c_str() + 1); }, "abcdbcdef"},
        {[](XString& s) { s.Format("<%s>", s.c_str()); }, "<abcdef>"},
        {[](XString& s) { s.TrimRight(s.c_str() + 3); }, "abc"},
    };
    for (const auto& c : cases) {
        for (int room : {6, 100}) {
            XString s = "abcdef";
            s.GetBuffer(room);
            c.change(s);
            EXPECT_EQ(s, c.result) << room;
        }
    }
}

TEST(XString, FormatsAnyLength) {
    XString s;
    for (int width : {0, 127, 128, 511, 512, 5000}) {
        s.Format("%*d", width, 7);
        EXPECT_EQ(s.GetLength(), std::max(width, 1));
        EXPECT_EQ(s[s.GetLength() - 1], '7');
    }
    const XString before = s;
    s.Format("%lc", wint_t(0xD800));  // no such character: the formatter gives up
    EXPECT_EQ(s, before);
}

TEST(XString, ComparesAndHashesAsText) {
    const XString a = "a", b = "b";
    EXPECT_TRUE(a == "a" && "a" == a && a != b && a < b && a < "b" && "b" >= a && a > "");
    EXPECT_TRUE(XString("\xE4") > a);  // bytes, not signed characters
    EXPECT_TRUE(XString() == nullptr);

    std::map<XString, int> ordered = {{"b", 2}, {"a", 1}};
    EXPECT_EQ(ordered.begin()->first, "a");
    std::unordered_map<XString, int> plain = {{"a", 1}};
    EXPECT_EQ(plain.count("a"), 1u);
    std::unordered_map<XString, int, Tovic::hash_string, Tovic::equal_string> byText = {{"key", 1}};
    EXPECT_EQ(byText.find("key")->second, 1);
    EXPECT_EQ(Tovic::hash_string()(""), 0x811C9DC5u);
    EXPECT_EQ(Tovic::hash_string()("a"), 0x050C5D7Eu);
    EXPECT_EQ(testing::PrintToString(a), "a");
}

TEST(XHashString, KeepsItsCodes) {
    const struct {
        const char* text;
        uint32_t codes[3];
    } cases[] = {
        {"", {0x7FED7FED, 0x7FED7FED, 0x7FED7FED}},
        {"a", {0x7DC63D68, 0xB0BBF6F4, 0x203BB2DC}},
        {"A", {0x224408EB, 0x8BB369CA, 0x1D93CC30}},
        {"scene/town.xml", {0xAA387746, 0x51F938C4, 0xB3EC5C6D}},
        {"\xE4\xBD\xA0", {0xBC725F1E, 0xBA48D107, 0x384C841F}},
    };
    XHashString assigned;
    for (const auto& c : cases) {
        assigned = c.text;
        const XHashString copy = assigned;
        EXPECT_EQ(copy, c.text);
        for (int type = 0; type < 3; ++type)
            EXPECT_EQ(copy.GetHashcode(type), c.codes[type]) << c.text << type;
    }
    assigned.Empty();
    EXPECT_EQ(assigned.FlushHashcode(), 0x7FED7FEDu);
}

TEST(XString, SplitsTexts) {
    const char* whole = "a,,b,";
    const struct {
        const char* text;
        int skipEmpty;
        const char* end;
        std::vector<XString> pieces;
    } cases[] = {
        {whole, 0, nullptr, {"a", "", "b"}},
        {whole, 1, nullptr, {"a", "b"}},
        {",a", 0, nullptr, {"", "a"}},
        {whole, 0, whole + 4, {"a", "", "b"}},
        {whole, 0, whole + 2, {"a"}},
        {"ab", 0, nullptr, {"ab"}},
        {"", 0, nullptr, {}},
        {nullptr, 0, nullptr, {}},
    };
    for (const auto& c : cases) {
        std::vector<XString> out = {"kept"};
        EXPECT_EQ(_SplitString(out, c.text, ',', c.skipEmpty, c.end), int(c.pieces.size()));
        EXPECT_EQ(out.front(), "kept");
        out.erase(out.begin());
        EXPECT_EQ(out, c.pieces);
    }
}

TEST(XString, ManyThreadsShareOneText) {
    const XString text = "shared";
    auto work = [text] {
        for (int i = 0; i < 20000; ++i) {
            XString copy = text, other = copy;
            copy += 'x';
            ASSERT_EQ(other, "shared");
        }
    };
    std::thread a(work), b(work);
    work();
    a.join();
    b.join();
    EXPECT_EQ(text, "shared");
}

TEST(XString, CharacterArrays) {
    char text[] = "aBc1";
    EXPECT_STREQ(strupr(text), "ABC1");
    EXPECT_STREQ(strrev(text), "1CBA");
}

}  // namespace
