// Tables: how they are loaded, searched and written, and what a bad file does.
#include <thread>

#include "Classes/att/all_tables.h"
#include "tests/att/record_test.h"

namespace Tarnhold {
namespace {

class Table : public RecordTest {
protected:
    static const _AttributeList<PetAttribute>& pets(const std::string& file) {
        theAtt.unload();
        files["db/petattribute.xml"] = file;
        return theAtt.table<PetAttribute>();
    }

    static std::string names(const _AttributeList<PetAttribute>& table) {
        std::string all;
        for (const PetAttribute& pet : table)
            all += pet.Name;
        return all;
    }
};

TEST_F(Table, FindsRecordsAndListsThemById) {
    const auto& table = pets(
        "<any><!-- one --><item ID='9' Guid='#1' Name='d'/><other ID='0xFFFFFFF0' Guid='#2' Name='e'/>"
        "<!-- two --><item ID='5' Guid='#3' Name='b'/><item ID='5' Guid='#4' Name='c'/>"
        "<item ID='3' Guid='#5' Name='a'/></any>");
    ASSERT_EQ(names(table), "abcde");
    EXPECT_EQ(table.find(guid(4)), table.at(2));
    EXPECT_EQ(table.find(5), table.at(1));
    EXPECT_EQ(table.find(0xFFFFFFF0), table.at(4));
    EXPECT_EQ(table.IndexOfAttribute(guid(1)), 3);
    EXPECT_EQ(table.IndexOfAttribute(guid(4)), 1);
    EXPECT_EQ(table.IndexOfAttribute(guid(6)), -1);
    for (uint32_t unknown : {0u, 4u, UINT32_MAX})
        EXPECT_FALSE(table.find(unknown));
    EXPECT_FALSE(table.find(_GUID()));
    EXPECT_FALSE(table.at(5));
}

TEST_F(Table, ARepeatedGuidEndsTheFile) {
    testing::internal::CaptureStderr();
    const auto& table = pets(
        "<t><i ID='2' Guid='#1' Name='b'/><i ID='1' Guid='#2' Name='a'/><i ID='3' Guid='#1' Name='twin'/>"
        "<i ID='4' Guid='#4' Name='lost'/></t>");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "加载数据失败！ twin的guid重复\n");
    ASSERT_EQ(names(table), "ab");
    EXPECT_EQ(table.find(guid(1)), table.at(1));
    EXPECT_FALSE(table.find(guid(4)));

    XmlParse twins = parse("<t><i Guid='#1'/><i Guid='#1'/></t>");
    EXPECT_EQ(_AttributeList<PetAttribute>().SerializeXml(twins, 1), 0);
}

// Records are read while the file is parsed, before it is known to be whole.
TEST_F(Table, DamageAnywhereLeavesNoRecord) {
    for (const char* end : {"", "</other>", "<i ID=/></t>", "<i Guid='#1'/><i></t>"}) {
        const auto& table = pets(std::string("<t NextID='9'><i ID='1' Guid='#1'/>") + end);
        EXPECT_TRUE(table.empty()) << end;
        EXPECT_FALSE(table.find(guid(1))) << end;
        EXPECT_EQ(table.nextId(), 1u) << end;
    }
}

TEST_F(Table, AMissingOrDamagedFileIsTriedOnce) {
    testing::internal::CaptureStderr();
    EXPECT_TRUE(pets("<t><i ID='1' Guid='#1'/><i").empty());
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(theAtt.table<PetAttribute>().find(1));
        EXPECT_FALSE(theAtt.table<ZoneAttribute>().at(0));
        EXPECT_TRUE(theAtt.table<DinnerAttribute>().empty());
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "AttributeContent::__LoadAttributeList__ faild: file[db/petattribute.xml]\n"
              "AttributeContent::__LoadAttributeList__ faild: file[db/zoneattribute.xml]\n");
}

TEST_F(Table, TheNextIdIsFree) {
    const std::string two = "<i ID='9' Guid='#1'/><i ID='3' Guid='#2'/></t>";
    EXPECT_EQ(pets("<t NextID='5'>" + two).nextId(), 10u);
    EXPECT_EQ(pets("<t NextID='50'>" + two).nextId(), 50u);
    EXPECT_EQ(pets("<t><i Guid='#1'/><i Guid='#2'/><i Guid='#3'/></t>").nextId(), 4u);
    EXPECT_EQ(pets("<t/>").nextId(), 1u);
}

TEST_F(Table, IsWrittenInTheCurrentVersion) {
    EXPECT_FALSE(pets("<t Version='1'/>").isModified());
    _AttributeList<PetAttribute> table;
    XmlParse old =
        parse("<t IID='7' ReuseID='-2' Version='2'><a ID='2' Guid='#1'/><b ID='1' Guid='#2'/></t>");
    EXPECT_EQ(table.SerializeXml(old, 1), 1);
    EXPECT_TRUE(table.isModified());
    XmlParse root = parse("<t/>");
    EXPECT_EQ(table.SerializeXml(root, 0), 1);
    EXPECT_FALSE(table.isModified());
    EXPECT_EQ(textOf(root), textOf(parse("<t IID='" + std::to_string(0x32929F155270AB7F) +
                                         "' NextID='3' ReuseID='-2' Version='1'>"
                                         "<item ID='1' Guid='#2'/><item ID='2' Guid='#1'/></t>")));
}

TEST_F(Table, LoadersAndReadersReadEachFileOnceAndSeeItWhole) {
    constexpr size_t kItems = 3000;
    std::string& items = files["db/itemattribute.xml"] = "<t>";
    for (uint32_t i = 1; i <= kItems; ++i)
        items += "<i Guid='" + std::string(_Guid2StringA(guid(i))) + "'/>";
    items += "</t>";
    files["db/pkactivityattribute.xml"] = "<t><i ID='1' Guid='#1'/></t>";

    testing::internal::CaptureStderr();
    {
        auto load = [] { theAtt.LoadAllAttribute(); };
        auto read = [&] { EXPECT_EQ(theAtt.table<ItemAttribute>().size(), kItems); };
        std::jthread threads[] = {std::jthread(load), std::jthread(read), std::jthread(load)};
        read();
    }
    testing::internal::GetCapturedStderr();
    EXPECT_EQ(timesAsked.size(), 44u);
    EXPECT_EQ(theAtt.table<PKActivityAttribute>().size(), 1u);
    for (const auto& [file, times] : timesAsked)
        EXPECT_EQ(times, 1) << file;
}

}  // namespace
}  // namespace Tarnhold
