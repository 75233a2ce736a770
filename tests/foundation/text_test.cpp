// Text tools, Base64 and the file checksum.
#include "foundation/text.h"

#include <gtest/gtest.h>

#include <numeric>

#include "foundation/base64.h"
#include "foundation/crc32.h"

namespace {

TEST(Guid, IsWrittenAndRead) {
    const _GUID id = {0x1A2B3C4D, {0x00EF, 0xABCD}, {1, 2, 3, 4, 5, 6, 7, 8}};
    EXPECT_EQ(_Guid2StringA(id), "1A2B3C4D-00EF-abcd-0102-030405060708");
    for (const char* text : {"1A2B3C4D-00EF-abcd-0102-030405060708", "1a2b3c4d-00ef-abcd-0102-030405060708",
                             " 1A2B3C4D-00EF-ABCD-0102-030405060708; next"}) {
        EXPECT_TRUE(_String2Guid(text) == id) << text;
    }
    for (const char* text :
         {"", "1A2B3C4D", "1A2B3C4D-00EF-0102-030405060708", "1A2B3C4D-00EF-abcd-0102-0304050607",
          "1A2B3C4D 00EF-abcd-0102-030405060708", "1A2B3C4D-00EF-abcd-0102-0304050607x8"}) {
        EXPECT_FALSE(_String2Guid(text)) << text;
    }
    EXPECT_FALSE(_String2Guid(nullptr));
}

TEST(Text, KnowsUtf8) {
    for (const char* valid : {"", "plain", "\xE4\xBD\xA0", "\xC3\xA9", "a\xE4\xBD\xA0z"}) {
        EXPECT_TRUE(_tovicCheckUtf8(valid)) << valid;
    }
    for (const char* invalid : {"\xE4\xBD", "\xC3\x41", "\xC3", "\xF0\x9F\x98\x80", "\xE4\xBDx"}) {
        EXPECT_FALSE(_tovicCheckUtf8(invalid)) << invalid;
    }
    EXPECT_FALSE(_tovicCheckUtf8("\xE4\xBD\xA0", 2));
    EXPECT_TRUE(_tovicCheckUtf8("ab\xFF", 2));
}

TEST(Text, SplitsAtAnySeparator) {
    std::vector<XString> out;
    EXPECT_EQ(_tovicSplitStringA("a,b;;d", ",;", out, 0), 4);
    EXPECT_EQ(out, (std::vector<XString>{"a", "b", "", "d"}));
    EXPECT_EQ(_tovicSplitStringA("", ",", out, 0), 0);
    EXPECT_EQ(_tovicSplitStringA(nullptr, ',', out, 0), 0);
    EXPECT_EQ(_tovicSplitStringA(",e,,f,", ',', out, 1), 6);
    EXPECT_EQ(out, (std::vector<XString>{"a", "b", "", "d", "e", "f"}));
}

TEST(Text, ReadsFilesWithoutTheirMark) {
    XString out;
    EXPECT_EQ(_tovicParseString(out,
                                "\xEF\xBB\xBF"
                                "A",
                                4),
              "A");
    EXPECT_EQ(out, "A");
    EXPECT_EQ(_tovicParseString(out, "\xEF\xBB", 2), "\xEF\xBB");
    EXPECT_EQ(_tovicParseString(out, "\xEF\xBB\xBF", 3), "");
}

TEST(Text, SwapsBytes) {
    char a[] = "abcdefg", b[] = "1234567";
    memswp(a, b + 1, 6);
    EXPECT_STREQ(a, "234567g");
    EXPECT_STREQ(b, "1abcdef");
}

TEST(Base64, EncodesAndDecodes) {
    const std::pair<std::string_view, const char*> cases[] = {
        {"", ""},        {"a", "YQ=="},        {"ab", "YWI="},
        {"abc", "YWJj"}, {"abcd", "YWJjZA=="}, {"\xFF\xEF\xBE", "/+++"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(RiDazi64Dezor::Encode(bytes.data(), bytes.size()), text);
        auto decoded = RiDazi64Dezor::Decode(text);
        EXPECT_EQ(std::string(decoded.begin(), decoded.end()), bytes);
    }
    auto decode = [](const char* text) {
        auto bytes = RiDazi64Dezor::Decode(text);
        return std::string(bytes.begin(), bytes.end());
    };
    EXPECT_EQ(decode("YW\n Jj"), "abc");
    EXPECT_EQ(decode("YQ"), "a");
    EXPECT_EQ(decode("YWJjYWI"), "abcab");
    EXPECT_EQ(decode("Y"), "");
    EXPECT_EQ(decode("YQ==YWI="), "aab");

    std::vector<uint8_t> all(256);
    std::iota(all.begin(), all.end(), 0);
    EXPECT_EQ(RiDazi64Dezor::Decode(RiDazi64Dezor::Encode(all.data(), all.size())), all);
}

TEST(Crc32, IsTheOneOfTheServer) {
    auto crc = [](const char* text, unsigned start = 0) {
        return CRC32_Generate(start, reinterpret_cast<const unsigned char*>(text), unsigned(strlen(text)));
    };
    EXPECT_EQ(crc(""), 0u);
    EXPECT_EQ(crc("a"), 0x61u);
    EXPECT_EQ(crc("123456789"), 0x4D3A139Eu);
    EXPECT_EQ(crc("56789", crc("1234")), 0x4D3A139Eu);
}

}  // namespace
