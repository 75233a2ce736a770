// JSON texts: what is read, what is refused, what is written.
#include "foundation/json.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdio>
#include <fstream>
#include <thread>

namespace {

XString textOf(JsonBase* value) {
    XString text;
    JsonAccessor(value)->GetValue(text);
    return text;
}

TEST(Json, ReadsGoodsOfTheShop) {
    JsonAccessor goods;
    const char* text =
        R"( {title: "a \"gold\" \/ \u0041\n", 'price':'R$ 5,99'; "n": [1, {"x": NULL}, True,] ,} rest)";
    EXPECT_STREQ(goods.Parse(text), " rest");
    EXPECT_EQ(goods->GetType(), JSON_Object);
    EXPECT_EQ(textOf(goods->FindObject("title")), "a \"gold\" / u0041\n");
    EXPECT_EQ(textOf(goods->FindObject("price")), "R$ 5,99");
    XString name;
    EXPECT_TRUE(goods->GetName(0, name));
    EXPECT_EQ(name, "n");  // sorted
    EXPECT_FALSE(goods->GetName(3, name));

    JsonBase* list = goods->FindObject("n");
    ASSERT_EQ(list->NumMembers(), 3u);
    EXPECT_EQ(list->GetMembers(1)->FindObject("x"), JsonBase::nothing());
    EXPECT_EQ(textOf(list->GetMembers(2)), "true");
    EXPECT_EQ(list->GetMembers(3), nullptr);
    EXPECT_EQ(list->FindObject("x"), nullptr);

    JsonAccessor missing(JsonAccessor(goods->FindObject("none"))->FindObject("deeper"));
    EXPECT_EQ(missing->GetType(), JSON_Null);
    EXPECT_EQ(textOf(missing.get()), "");
}

TEST(Json, ObjectsThatResembleTheOneBeforeKeepTheirOwnKeys) {
    const char* objects[] = {
        "{c:1,b:2}", "{c:3,b:4}", "{c:5,d:6}", "{c:7}", "{c:8,d:9,a:0}", "{d:1,c:2}", "{d:{z:3,y:4},c:'\\''}",
        "{d:5,d:6}"};
    XString text = "[";
    for (const char* object : objects)
        text += XString(object) + ",";
    JsonAccessor list;
    ASSERT_TRUE(list.Parse(text + "]"));
    for (unsigned i = 0; i < std::size(objects); ++i) {
        JsonAccessor alone;
        ASSERT_TRUE(alone.Parse(objects[i]));
        EXPECT_EQ(JsonAccessor(list->GetMembers(i)).ToJsonString(), alone.ToJsonString());
    }
    EXPECT_EQ(textOf(list->GetMembers(7)->FindObject("d")), "5");
}

TEST(Json, AValueOutlivesItsDocumentAndItsThread) {
    JsonAccessor early, late;
    std::thread([&] {
        std::string text = "[";
        for (int i = 0; i < 2000; ++i)
            text += std::to_string(i) + ",";
        JsonAccessor list;
        ASSERT_TRUE(list.Parse((text + "]").c_str()));
        early = list->GetMembers(7);
        late = list->GetMembers(1999);
    }).join();
    EXPECT_EQ(textOf(early.get()), "7");
    EXPECT_EQ(textOf(late.get()), "1999");
}

TEST(Json, RefusesMalformedTexts) {
    JsonAccessor value;
    for (const char* text :
         {"",         " ",     "[]", "{}",  "{\"a b\": 1}", "{\"a: 1}", "{\"a': 1}", "{a 1}",
          "{a:}",     "{:1}",  "[1", "[1,", "[1 2]",        "[,1]",     "{a:1",      "\"open",
          "\"open\\", "maybe", "-",  "+x",  "[12e3]"}) {
        value.Parse("1");
        EXPECT_EQ(value.Parse(text), nullptr) << text;
        EXPECT_EQ(value.get(), JsonBase::nothing()) << text;
    }
    EXPECT_EQ(value.Parse(nullptr), nullptr);
    EXPECT_EQ(value.Parse("[1]", 2), nullptr);
    auto nested = [](int depth) { return std::string(depth, '[') + "1" + std::string(depth, ']'); };
    EXPECT_TRUE(value.Parse(nested(256).c_str()));
    EXPECT_FALSE(value.Parse(nested(257).c_str()));
    EXPECT_FALSE(value.Parse(nested(1000000).c_str()));
}

TEST(Json, ReadsNumbersAsTheyAreWritten) {
    const struct {
        const char* text;
        JSON_Type type;
        double value;
        const char* written;
    } cases[] = {
        {"0", JSON_Long, 0, "0"},
        {"0x1F", JSON_Long, 31, "0x1F"},
        {"017", JSON_Long, 15, "017"},
        {"0b101", JSON_Long, 5, "0B101"},
        {"-12", JSON_Long, -12, "-12"},
        {"+12", JSON_Long, 12, "12"},
        {"-017", JSON_Long, -17, "-17"},
        {"12e3", JSON_Long, 12, "12"},
        {"1.5e3", JSON_Double, 1500, "1500.000000"},
        {"-0.25", JSON_Double, -0.25, "-0.250000"},
        {"+1.", JSON_Double, 1, "1.000000"},
        {"1.0e999", JSON_Double, HUGE_VAL, "inf"},
        {"false", JSON_Boolean, 0, "false"},
        {"'7.5x'", JSON_String, 7.5, "\"7.5x\""},
    };
    for (const auto& c : cases) {
        JsonAccessor number;
        ASSERT_TRUE(number.Parse(c.text)) << c.text;
        EXPECT_EQ(number->GetType(), c.type) << c.text;
        double value = -1;
        long long whole = -1;
        int small = -1;
        EXPECT_TRUE(number->GetValue(value) && number->GetValue(whole) && number->GetValue(small));
        EXPECT_EQ(value, c.value) << c.text;
        EXPECT_EQ(whole, std::isinf(value) ? 0 : (long long)value) << c.text;
        EXPECT_EQ(small, int(whole)) << c.text;
        EXPECT_EQ(number.ToJsonString(), c.written);
    }
}

TEST(Json, ReadsFiles) {
    const std::string path = testing::TempDir() + "json_test.json";
    std::ofstream(path) << "\xEF\xBB\xBF{a: 1}";
    JsonAccessor value;
    EXPECT_TRUE(value.ParseFile(path.c_str()));
    EXPECT_EQ(textOf(value->FindObject("a")), "1");
    std::remove(path.c_str());
    EXPECT_FALSE(value.ParseFile(path.c_str()));
    EXPECT_EQ(value.get(), JsonBase::nothing());
}

TEST(Json, ChangesAndWritesTrees) {
    auto object = JsonBase::_CreateJsonBase_(JSON_Object, nullptr);
    auto list = JsonBase::_CreateJsonBase_(JSON_Array, nullptr);
    auto number = JsonBase::_CreateJsonBase_(JSON_Long, "0x10"), text = REF(new JsonBase("a/\"\t"));
    EXPECT_TRUE(list->Insert(9, number.get()));
    EXPECT_TRUE(list->Insert(0u, text.get()));
    EXPECT_TRUE(object->Insert("b", list.get(), false));
    EXPECT_TRUE(object->Insert("a", nullptr, false));
    EXPECT_FALSE(object->Insert("a", text.get(), false));
    EXPECT_TRUE(object->Insert("a", text.get(), true));
    EXPECT_TRUE(object->Insert("a", text.get(), false));
    EXPECT_FALSE(object->Insert(0u, text.get()));
    EXPECT_FALSE(number->Insert("a", text.get(), true));

    JsonAccessor tree(object.get());
    EXPECT_EQ(tree.ToJsonString(0),
              "{\n"
              "\t\"a\":\"a\\/\\\"\\t\",\n"
              "\t\"b\":\n"
              "\t[\n"
              "\t\t\"a\\/\\\"\\t\",\n"
              "\t\t0x10\n"
              "\t]\n"
              "}");
    EXPECT_EQ(JsonAccessor(list.get()).ToJsonString(-1), "[\"a\\/\\\"\\t\",0x10]");

    EXPECT_FALSE(object->Remove("c"));
    EXPECT_TRUE(object->Remove("a"));
    EXPECT_EQ(object->FindObject("a"), nullptr);
    EXPECT_FALSE(list->Remove(2u));
    EXPECT_TRUE(list->Remove(0u));
    EXPECT_EQ(list->GetMembers(0), number.get());
    list->Clear();
    EXPECT_EQ(list->NumMembers(), 0u);
    EXPECT_EQ(number->AddRef(), 2);  // the cleared list let go of it
    number->Release();
}

}  // namespace
