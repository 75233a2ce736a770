// The data that the game ships with holds together, and the check that says so finds what is broken.
#include <set>

#include "Classes/att/forge_tables.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/combat_figures.h"
#include "Classes/unit/hero/hero_figures.h"
#include "tests/att/data_check.h"
#include "tests/att/record_test.h"

namespace Tarnhold {
namespace {

using Faults = std::multiset<std::string>;

class SampleData : public RecordTest {
protected:
    // The drawn content, with `files` in place of those of the same names.
    void SetUp() override {
        RecordTest::SetUp();
        // Takes the place of the reader that the base class has just set. It hands out the texts
        // as they are, without putting in GUIDs, so whoever fills `files` has to call withGuids().
        setContentReader([](const char* name, const char*, bool) {
            auto file = files.find(name);
            if (file != files.end()) return REF<ByteArray>(new ByteArray(file->second));
            return readDiskFile(XString(SAMPLE_CONTENT "/") + name);
        });
    }

    // Puts a text into a file, in front of the last mark there or else at its end.
    static void insert(const std::string& name, const std::string& text, const char* mark = "</") {
        // Asks through the reader, so a second insertion into the same file builds on the first.
        REF<ByteArray> data = getFileData(name.c_str(), "rb", false);
        ASSERT_TRUE(data) << name;
        std::string& file = files[name] = data->data();
        // In an XML file the last "</" closes the root, and the text becomes its last child. A CSV
        // file has no mark: rfind() gives npos, and min() turns that into the end of the file.
        file.insert(std::min(file.rfind(mark), file.size()), withGuids(text));
    }

    static Faults faults() {
        // A multiset leaves the order of the faults open but still counts one that is reported
        // twice.
        const auto all = faultsOfTheData();
        return {all.begin(), all.end()};
    }
};

TEST_F(SampleData, HoldsTogether) {
    for (const std::string& fault : faults())
        ADD_FAILURE() << fault;
}

// From a new piece to the best, which takes the highest level: what he pays for makes him stronger, and he
// can wear it.
TEST_F(SampleData, EachStepOfTheForgeIsWorthSomething) {
    theAtt.initGlobalDatabase();
    const auto worth = [](const QXGoods& goods) { return HeroFigures::CombatValueOf(figuresOf(goods)); };
    for (const ItemAttribute& item : theAtt.table<ItemAttribute>()) {
        // Starts from the plain pieces at level 0; the higher ones are reached through their forge
        // links below.
        if (!ItemAttribute::isEquipment(&item) || item.isMagic() || item.level != 0) continue;
        GoodsPtr piece = QXGoods::make(&item);
        // Not reset for the next piece: forgeLevelNeeded is a total, so a step from 10 to 20 would
        // take ten more forgings.
        unsigned forged = 0;
        // Asks for the step to the level above the piece's own. At the best piece there is none,
        // which ends the loop.
        while (auto* advance = theAtt.GetItemAdvancedData(item.slot, int(piece->record->level + 1))) {
            // The worth is taken again after each forging, so every single level has to bring a
            // gain and not just the step as a whole.
            for (int before = worth(*piece); forged < unsigned(advance->forgeLevelNeeded);
                 before = worth(*piece)) {
                piece->set_ForgeLev(++forged);
                EXPECT_GT(worth(*piece), before) << piece->record->ID << " at " << forged;
            }
            const GoodsPtr next = QXGoods::make(piece->record->forge);
            ASSERT_TRUE(next) << piece->record->ID;
            // The new piece takes over the forge level first, so that both are compared at the
            // same one.
            next->set_ForgeLev(forged);
            EXPECT_GT(worth(*next), worth(*piece)) << next->record->ID;
            EXPECT_LE(next->record->requiredLevel, forged) << next->record->ID;
            piece = next;
        }
        // The last forge level is one below the number of hero levels: a table of 60 entries would
        // need 59.
        EXPECT_EQ(forged + 1, heroTables().heroLevels.size()) << item.ID;
    }
}

// Its list takes the place of the game's.
TEST_F(SampleData, TheServerOffersEachActivityThatTheGameKnows) {
    CSVRows own, served;
    // Without the ASSERT, a list that cannot be loaded would be empty and the loop below would
    // pass without comparing anything.
    ASSERT_TRUE(LoadCSVFromFile(own, "db/csv/activity_list.csv"));
    ASSERT_TRUE(LoadCSVFromFile(served, "served/db/csv/activity_list.csv"));
    // Whole rows are compared, so a differing field counts as a missing activity. Further rows in
    // the served list are allowed.
    for (const auto& page : own)
        EXPECT_TRUE(std::ranges::count(served, page)) << page[1].c_str();
}

TEST_F(SampleData, TheCheckNamesWhatIsBroken) {
    // An item that the data has. The gift for level 5 below accepts it, but the lottery does not,
    // because its prizes are looked up among the item sets.
    const std::string item = "00000006-0000-0000-0000-000000000401";
    // Mission 1 exists but does not lead back to this NPC, which is a fault of the mission; 999
    // does not exist at all.
    insert("db/populaceattribute.xml",
           "<item ID='90' Guid='#1' HeadIcon='role/nobody.png' Talks='' Level='0' AcceptMission='1;999;'>"
           "<Effector ID='1'><Items Item='#2'/></Effector><Navigate Scene='a' Place='1;2'/><Walk/></item>");
    // Both IDs are the same number, once in decimal and once in hexadecimal, so the check has to
    // compare values and not texts.
    insert("db/populaceattribute.xml",
           "<item ID='96' Guid='#5'><Effector ID='1950901419968198854'/><Effector "
           "ID='0x1B12FE81510278C6'/></item>");
    // Scene 97 stands between two others in the stage below, so it would need a way on to scene
    // 12.
    insert("db/battlesceneattribute.xml", "<item ID='97' Guid='#1' BGScene='qingshi.xml'/>");
    insert("db/battlestagedlevelattribute.xml", "<item ID='98' Guid='#1' BattleScens='11;97;12;'/>");
    insert("db/storegoodsattribute.xml", "<item ID='95' Guid='#1' goodsID='3'/>");
    insert("db/lotterydrawitemattribute.xml", "<item ID='91' Guid='#1' Item='" + item + "'/>");
    insert("db/petattribute.xml", "<item ID='92' Guid='#1' RandomItemList='6-401' Info='#3'/>");
    insert("db/buffattribute.xml", "<item ID='93' Guid='#1'/><item ID='94' Guid='#1'/>");
    files["db/zoneattribute.xml"] = "<table/>";
    // One row that is too short is enough for the whole table to count as empty.
    insert("db/csv/culture.csv", "21,short\n");
    files["db/csv/level_gift.csv"] = withGuids("level,gift\n5," + item + "\n10,#4\n");
    insert("db/csv/active.csv", "99,task,1,ui/icon/none.png,1\n");
    insert("db/csv/tipinfo.csv", "SystemAward,1\n");
    insert("db/global.xml", "<ReviveCosts>1</ReviveCosts>");
    // The parser turns "&amp;" into the "&" between the parts of a reward, and this one has too
    // few of them.
    insert("db/global.xml", "30&amp;2 ", "</LandReward>");
    files["db/vip.xml"] = "<vip><HometownCostGold>1</HometownCostGold><BuyStamina>1</BuyStamina></vip>";

    Faults expected;
    // "#2" and the like stand for GUIDs here as well, since the check names the full text. An
    // abbreviation such as 6-401 is repeated as the file has it.
    for (const std::string& fault : std::vector<std::string>{
             "db/populaceattribute.xml 90: no picture role/nobody.png",
             "db/populaceattribute.xml 90: AcceptMission 999 is not in db/MissionAttribute.xml",
             "db/populaceattribute.xml 90: Item #2 is not in db/ItemAttribute.xml",
             "db/populaceattribute.xml 90: nothing reads Talks",
             "db/populaceattribute.xml 90: nothing reads Place",
             "db/populaceattribute.xml 90: nothing reads <Walk>",
             "db/missionattribute.xml 1: AcceptNavigate disagrees with AcceptMission of NPC 90",
             "db/battlestagedlevelattribute.xml 98: no way on from scene/qingshi.xml to the next scene",
             "db/populaceattribute.xml 96: has two gates, and only the first is used",
             "db/storegoodsattribute.xml: goodsID 3 stands there twice",
             "db/lotterydrawitemattribute.xml 91: Item " + item + " is not in db/ItemSetAttribute.xml",
             "db/petattribute.xml 92: RandomItemList 6-401 is not in db/ItemSetAttribute.xml",
             "db/petattribute.xml 92: the check has no table for Info",
             "db/buffattribute.xml: ends at a GUID that it holds twice",
             "db/zoneattribute.xml: is empty",
             "db/csv/culture.csv: is empty",
             "level_gift 1: #4 is not in db/ItemAttribute.xml",
             "db/csv/active.csv: no picture ui/icon/none.png",
             "db/csv/tipinfo.csv: nothing reads SystemAward",
             "db/global.xml: nothing reads ReviveCosts",
             "db/global.xml: LandReward has a short item",
             "db/vip.xml: HometownExchangeCopper is empty",
         })
        expected.insert(withGuids(fault));
    // The lists must be equal, so a fault too many fails as well. That holds only while the data
    // itself has none, which HoldsTogether tests.
    EXPECT_EQ(faults(), expected);
}

}  // namespace
}  // namespace Tarnhold
