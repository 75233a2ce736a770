// The CSV tables and the global lists: which cell becomes what, and when readers get to see it.
#include <latch>
#include <optional>
#include <thread>

#include "Classes/att/activity_tables.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/global_data.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/pet_tables.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/spare_rows.h"
#include "Classes/att/vip_tables.h"
#include "tests/att/record_test.h"

namespace Tarnhold {
namespace {

using Numbers = std::vector<int>;

// Feeds the loaders from texts in memory. `files` keeps what a test puts there, so a test can
// replace one file and load again while the others stay as they are.
class GlobalDataTest : public RecordTest {
protected:
    static void csv(const std::string& name, const std::string& text) {
        files["db/csv/" + name + ".csv"] = text;
    }

    // Writes the global file each time, even without lists, because nothing loads if it is
    // missing.
    static const GlobalData& load(const std::string& lists = "") {
        files["db/global.xml"] = "<global>" + lists + "</global>";
        // Without this a second load within a test would do nothing, since data that is already
        // loaded is not loaded again.
        theAtt.unload();
        theAtt.initGlobalDatabase();
        return theAtt.global();
    }

    // "0,1,2,…": each cell holds the number of its column.
    static std::string numbered(int cells) {
        std::string line = "0";
        for (int i = 1; i < cells; ++i)
            line += "," + std::to_string(i);
        return line + "\n";
    }

    // Level 0 has only empty cells, level 1 the number of each line.
    static std::string vipFile(int lines) {
        std::string text;
        for (int i = 0; i < lines; ++i)
            text += "label,," + (i == 48 ? "#1" : std::to_string(i)) + "\n";
        return text;
    }
};

// Picks one member out of all rows, so that a test compares the number of rows, their order and
// their values at once.
template <class Row, class Member>
Numbers column(const std::vector<Row>& rows, Member member) {
    Numbers numbers;
    for (const Row& row : rows)
        numbers.push_back(row.*member);
    return numbers;
}

TEST(RowLookup, NoIndexLeadsOutOfATable) {
    const Numbers three = {10, 11, 12}, none;
    const struct {
        // With 64 bits, -1 and UINT32_MAX stay different numbers: the first lies before the table,
        // the second far behind it.
        int64_t index;
        // The expected results are addresses, so a copy of the row with an equal value would not
        // pass.
        const int *exact, *nearest;
    } cases[] = {{0, &three[0], &three[0]},
                 {2, &three[2], &three[2]},
                 {3, nullptr, &three[2]},
                 {-1, nullptr, &three[0]},
                 {UINT32_MAX, nullptr, &three[2]}};
    for (const auto& c : cases) {
        EXPECT_EQ(rowOrNothing(three, c.index), c.exact) << c.index;
        EXPECT_EQ(rowOrLast(three, c.index), c.nearest) << c.index;
        // An empty table has no nearest row, so even this lookup gives null, whatever the index.
        EXPECT_EQ(rowOrLast(none, c.index), nullptr) << c.index;
    }
}

// The first attempt lacks the global file and must leave the other tables empty, although their
// files are there. Once the file exists, the same call loads them all.
TEST_F(GlobalDataTest, NothingLoadsWithoutTheGlobalFileAndNothingTwice) {
    csv("pet_level", "level,exp\n0,50\n");
    files["db/vip.xml"] = "<vip><BuyStamina>20,0,40</BuyStamina></vip>";
    theAtt.initGlobalDatabase();
    EXPECT_TRUE(petTables().petLevels.empty());
    EXPECT_TRUE(vipTables().BuyStamina.empty());

    files["db/global.xml"] = "<global/>";
    theAtt.initGlobalDatabase();
    theAtt.initGlobalDatabase();
    EXPECT_EQ(column(petTables().petLevels, &PetLevelTable::exp), Numbers{50});
    EXPECT_EQ(vipTables().BuyStamina, (Numbers{20, 40}));
    // Asked once by the attempt that failed and once by the first that worked. The third call
    // stops before it asks for any file.
    EXPECT_EQ(timesAsked["db/global.xml"], 2);
}

// Holds one loader at its last file while another thread wants to load too, and looks at the data
// in the meantime.
TEST_F(GlobalDataTest, ReadersSeeNothingWhileTheLoadersWork) {
    // Static, because the content reader captures nothing and still has to reach them. A latch
    // works only once, so the optionals let each run of the test make new ones.
    static std::optional<std::latch> atLastFile, goOn;
    static std::atomic<int> loads;
    atLastFile.emplace(1), goOn.emplace(1), loads = 0;
    setContentReader([](const char* name, const char*, bool) -> REF<ByteArray> {
        if (XString(name) == "db/global.xml")
            return REF<ByteArray>(new ByteArray("<global><ReviveCost>5</ReviveCost></global>"));
        // Only the first request waits. Should the second thread load as well, it would pass
        // through and raise the count to 2, so the test would fail at its end and not hang.
        if (XString(name) == "db/vip.xml" && ++loads == 1) {
            atLastFile->count_down();
            goOn->wait();
        }
        return nullptr;
    });

    auto loader = [] { theAtt.initGlobalDatabase(); };
    std::thread first(loader), second(loader);
    // From here on the global file has been read and the loader stands still, so what the next
    // lines see does not depend on timing.
    atLastFile->wait();
    const GlobalData& early = theAtt.global();
    EXPECT_TRUE(early.ReviveCost.empty());
    goOn->count_down();
    first.join();
    second.join();

    // The loaded data does not appear in the object that readers already hold: `early` stays empty
    // and can still be read after the load, while a new call gets the 5.
    EXPECT_TRUE(early.ReviveCost.empty());
    EXPECT_EQ(battleTables().ReviveCost, Numbers{5});
    // The reader gave null for this file, which leaves its lists empty but does not spoil the
    // load.
    EXPECT_TRUE(vipTables().BuyStamina.empty());
    EXPECT_EQ(loads, 1);
}

TEST_F(GlobalDataTest, NumberListsKeepOrSkipTheirZeros) {
    const GlobalData& data = load(
        "<HpRegainList>10, -20,,0\n\t010;x</HpRegainList><HpRegainList>99</HpRegainList>"
        "<TimeActivity>0;5;0;6</TimeActivity><TimePrisionAttack>3,0,4</TimePrisionAttack><VIPTitle/>");
    // The empty piece between two commas is dropped, "010" is read as decimal 10, "x" becomes 0,
    // and the second element of the same name is ignored.
    EXPECT_EQ(data.HpRegainList, (Numbers{10, -20, 0, 10, 0}));
    EXPECT_EQ(data.TimeActivity, (Numbers{5, 6}));
    // This list begins with a 0 of its own and drops the one from the file: "3,0,4" gives 0, 3, 4.
    EXPECT_EQ(data.TimePrisionAttack, (Numbers{0, 3, 4}));
    EXPECT_EQ(data.VIPTitle, Numbers{});
    // A list without an element can still have a value: ChestCost gets a single 0, whereas the
    // empty VIPTitle element above gives no numbers.
    EXPECT_EQ(data.ChestCost, Numbers{0});
    EXPECT_TRUE(data.LandReward.empty());
    EXPECT_EQ(load().TimePrisionAttack, Numbers{0});
}

TEST_F(GlobalDataTest, ItemsOfAListNeedAllTheirPieces) {
    std::string lists =
        "<NewbieReturnCharge>1+2 3++4+5+6</NewbieReturnCharge>"
        "<GuildContributionAtt>1+2 3+4+-5 6+7+8+9</GuildContributionAtt>"
        "<DynastyWin>5++7,1+#2+3</DynastyWin><JJCHitList>1.5+0.25+2</JJCHitList>"
        "<FirstDrawLotteryAward>#3</FirstDrawLotteryAward>"
        "<PetUpStarTable>1+2-3+4-5+6-7+8-9+10 1+2-3-5+6-7+8-9+10-11+12 1+2-3+4-5+6-7+8-9+10-11+12-13"
        "</PetUpStarTable>";
    // The lists are written with '+' for legibility, but their pieces are separated by '&', which
    // XML needs escaped. The replacement contains no '+', so the loop ends.
    for (size_t at; (at = lists.find('+')) != lists.npos;)
        lists.replace(at, 1, "&amp;");
    const GlobalData& data = load(lists);

    EXPECT_EQ(column(data.NewbieReturnCharge, &NewbieReturnChargeAtt::mostReturn), Numbers{5});
    // "1+2" is too short and falls away. "3+4+-5" is kept without its fourth piece, so its points
    // are 0.
    EXPECT_EQ(column(data.guildDonations, &GuildContributionAtt::price), (Numbers{-5, 8}));
    EXPECT_EQ(column(data.guildDonations, &GuildContributionAtt::points), (Numbers{0, 9}));
    ASSERT_EQ(data.dynastyWinAwards.size(), 2u);
    // The empty piece in "5++7" keeps its position, so 7 is still the third piece and becomes the
    // count.
    EXPECT_EQ(data.dynastyWinAwards[0].prize.count, 7);
    EXPECT_EQ(data.dynastyWinAwards[1].prize.item, guid(2));
    EXPECT_EQ(data.JJCHitList.at(0).leastDamage, 0.25f);
    EXPECT_EQ(data.firstDrawAwards.at(0).item, guid(3));
    // Of three items one remains. The first has five pairs and not six, the second has a lone 3
    // where a pair belongs, and the third is complete; its surplus 13 does no harm.
    ASSERT_EQ(data.petStars.size(), 1u);
    EXPECT_EQ(data.petStars[0].stars[5].lowPercent, 11);
    EXPECT_EQ(data.petStars[0].stars[5].highPercent, 12);
}

TEST_F(GlobalDataTest, HeadersShortLinesAndShortFiles) {
    csv("culture", "level,exp,bonus\n1,100,5,more\n2,3x,\n");
    csv("comic_des", "page,text\n");
    csv("culturegod", "n,copper,gold\n1,500,2\n2,900\n");
    csv("level", "header\n" + numbered(10));
    const GlobalData& data = load();
    // The header counts as a row here, and its text reads as 0. "3x" gives 3, and the surplus cell
    // "more" is ignored.
    EXPECT_EQ(column(data.cultureLevels, &CultureAttribute::exp), (Numbers{0, 100, 3}));
    EXPECT_TRUE(data.comicTexts.empty());
    // The last line has two cells where the others have three, and the table ends up without any
    // rows, even the complete one.
    EXPECT_TRUE(data.culturePrices.empty());

    EXPECT_EQ(data.heroLevels.at(0).exp, 1);
    const AttFromLevel& second = data.heroGrowth.at(2).at(0);
    // Each cell holds its column, so the second profession takes columns 5 to 7. For the third
    // only 8 and 9 are left of ten cells, and its list stays empty.
    EXPECT_EQ((Numbers{second.strength, second.intelligence, second.dexterity}), (Numbers{5, 6, 7}));
    EXPECT_TRUE(data.heroGrowth.at(3).empty());
}

TEST_F(GlobalDataTest, ColumnsThatAreSkippedOrOutOfOrder) {
    csv("forgegoldcoin", "header\n5,200\n");
    csv("main_btn_open_rule", "header\nk0,k1,3,4,5,k5\n");
    csv("leadinfo", "header\n" + numbered(18));
    csv("online_award", "header\n0 01:30:00,1,2,#4\n1天2时3分4秒,,,\n,,,\n");
    const GlobalData& data = load();

    EXPECT_EQ(data.forgeGoldPrices.at(0).gold, 200);
    const MainBtnOpenRuleAtt& rule = data.mainButtonRules.at(0);
    EXPECT_EQ((Numbers{rule.completedMission, rule.acceptedMission, rule.heroLevel}), (Numbers{3, 4, 5}));
    EXPECT_EQ(rule.name + rule.icon, "k1k5");
    const LeadInfoAttribute& step = data.guideSteps.at(0);
    // The file has the number of the column in each cell, so the expected values are the columns
    // that the members are read from.
    EXPECT_EQ((Numbers{step.step, step.mission, step.previousStep, step.missionState, step.maxHeroLevel}),
              (Numbers{1, 7, 9, 12, 17}));
    // With columns up to 17, "414" can only be 4 followed by 14.
    EXPECT_EQ(step.arrowText + step.talk, "414");
    // "0 01:30:00" is 5400 seconds. The other notation gives 86400 + 7200 + 180 + 4 = 93784, and
    // an empty cell gives 0 without losing the row.
    EXPECT_EQ(column(data.onlineAwards, &OnlineAwardAttribute::seconds), (Numbers{5400, 93784, 0}));
    EXPECT_EQ(data.onlineAwards.at(0).dropList, guid(4));
}

TEST_F(GlobalDataTest, RowsThatShareAKey) {
    csv("guildskill", "header\n7,1,1\n8,2,2\n7,3,3\n");
    // The space at the end of the name belongs to the file name.
    csv("randscenecoordinate ", "header\n1,10,0\n2,20,0\n1,30,0\n");
    csv("tipinfo", "header\nMail,1\nmail,2\nMail,3\n");
    csv("battle_buff", "header\n200,old,,,\n200,new,,,\n");
    const GlobalData& data = load();

    // All rows of skill 7 are kept in this lookup, while the list below has one row for each
    // skill, namely its first.
    EXPECT_EQ(column(data.guildSkillRowsOfSkill.at(7), &GuildSkillAtt::guildLevel), (Numbers{1, 3}));
    EXPECT_EQ(column(data.guildSkills, &GuildSkillAtt::guildLevel), (Numbers{1, 2}));
    // The index counts the rows of the entire file, so scene 1 has 0 and 2.
    EXPECT_EQ(column(data.npcPlacesOfScene.at(1), &SceneRandCoordinate::index), (Numbers{0, 2}));
    // The first "Mail" wins over the later one, and "mail" is a key of its own. For the buffs
    // below it is the other way round: the last row replaces the earlier one.
    EXPECT_EQ(data.tipButtons.at("Mail").buttonTag, 1);
    EXPECT_EQ(data.tipButtons.at("mail").buttonTag, 2);
    EXPECT_EQ(data.buffStates.at(200).title, "new");
}

TEST_F(GlobalDataTest, EquipmentFindsItsRows) {
    csv("forge_data", "n,slot,forge,bonus,copper,level,rate\n,1,2,10,0,1,0\n,2,2,20,0,2,0\n,1,2,30,0,2,0\n");
    csv("advanced_data", "header\n,1,2,5,1,#1,3,100,9\n,1,2,5,1,#2,3,200,9\n");
    csv("magic_equip_forge", "header\n1,,0,0,0,10\n1,,0,0,0,20\n2,,0,0,0,30\n257,,1,2,3,40\n1,,0,0,0,50\n");
    load();

    auto bonusOf = [](auto* row) { return row ? row->statBonus : -1; };
    // Slot, forge and level must all match: the row with 10 has another level and the one with 20
    // another slot.
    EXPECT_EQ(bonusOf(theAtt.GetItemForgeData(1, 2, 2)), 30);
    EXPECT_EQ(bonusOf(theAtt.GetItemForgeData(0, 0, 0)), 0);  // the header
    EXPECT_EQ(bonusOf(theAtt.GetItemForgeData(1, 1, 2)), -1);
    EXPECT_EQ(bonusOf(theAtt.GetItemForgeData(3, 2, 2)), -1);

    ASSERT_NE(theAtt.GetItemAdvancedData(1, 2), nullptr);
    // Two rows have the same key, and the first one is found.
    EXPECT_EQ(theAtt.GetItemAdvancedData(1, 2)->material, guid(1));
    EXPECT_EQ(theAtt.GetItemAdvancedData(2, 1), nullptr);

    Numbers steps;
    for (int step = -1; step <= 2; ++step)
        steps.push_back(bonusOf(theAtt.GetMagicEquipForgeData(1, step)));
    // The row written as 257 is found under 1, which is its low byte. It stands after the row for
    // 2 and counts as step 0, so the steps are 40 and 50, and the earlier 10 and 20 are not found.
    // Steps outside give nothing.
    EXPECT_EQ(steps, (Numbers{-1, 40, 50, -1}));
    EXPECT_EQ(bonusOf(theAtt.GetMagicEquipForgeData(2, 0)), 30);
    EXPECT_EQ(bonusOf(theAtt.GetMagicEquipForgeData(3, 0)), -1);
}

TEST_F(GlobalDataTest, TheGoodsOfTheWorldBossStandAboveTheirCounts) {
    const std::string goods = "header\nlabel,#1,#2,#3,#4,#5,#6,#7,#8\n";
    csv("global_boss_award", goods);
    ASSERT_EQ(load().bossAwardGoods.size(), 8u);
    EXPECT_EQ(contestTables().bossAwardGoods[7].item, guid(8));
    EXPECT_TRUE(contestTables().bossAwards.empty());

    // Four goods are too few, so none are kept, yet the line of counts below is still read. Its
    // column 0 is the label, which puts column 8 into the last count.
    csv("global_boss_award", "header\nlabel,#1,#2,#3,#4\n" + numbered(9));
    EXPECT_TRUE(load().bossAwardGoods.empty());
    EXPECT_EQ(contestTables().bossAwards.at(0).counts[7], 8);
}

TEST_F(GlobalDataTest, AVipLevelIsAColumn) {
    csv("vip", vipFile(76));
    ASSERT_EQ(load().vipLevels.size(), 2u);
    const VipCapability& vip = vipTables().vipLevels[1];

    Numbers values;
    XString texts;
    for (int kind = 0; kind <= 20; ++kind) {
        values.push_back(vip.GetValueForDesc(VipDescClassify(kind)));
        texts += vip.GetStrValueForDesc(VipDescClassify(kind)) + "|";
    }
    // The numbers tell which line each kind is read from. Kinds 0, 1 and 11 have a text instead,
    // as the next check shows, and their number is 0.
    EXPECT_EQ(values, (Numbers{0, 0, 1, 1, 1, 1, 58, 4, 6, 56, 72, 0, 62, 68, 69, 73, 71, 70, 74, 75, 0}));
    EXPECT_EQ(texts, "59|60||||||||||61||||||||||");
    EXPECT_EQ((Numbers{vip.rechargeNeeded, vip.luckyWheelDraws, vip.goldCulture, vip.giftBagGold}),
              (Numbers{1, 11, 50, 67}));
    EXPECT_EQ(vip.giftBag, guid(1));

    // One line too few empties the entire table, and so does a further line that is too short for
    // the levels.
    csv("vip", vipFile(75));
    EXPECT_TRUE(load().vipLevels.empty());
    csv("vip", vipFile(76) + "short,line\n");
    EXPECT_TRUE(load().vipLevels.empty());
}

TEST(VipCapabilityTest, AnyTextInItsLineGrantsARight) {
    const std::pair<size_t, bool VipCapability::*> rights[] = {
        {7, &VipCapability::clearsArenaCooldown}, {15, &VipCapability::magicStarsForGold},
        {16, &VipCapability::magicStagesForGold}, {29, &VipCapability::renewsTreasureShop},
        {63, &VipCapability::quickSweep},         {64, &VipCapability::gemHunt},
        {65, &VipCapability::petIsland},          {66, &VipCapability::fugitiveHunt}};
    // Fills one line at a time and checks all rights each time, so a right that reads a wrong line
    // or a second one is found.
    for (size_t filled = 0; filled < 76; ++filled) {
        std::vector<XString> lines(76);
        // A "0" grants the right as well: it depends on whether there is text, not on its number.
        lines[filled] = "0";
        VipCapability vip;
        ASSERT_TRUE(vip.FromCSV(lines));
        for (auto [line, right] : rights)
            EXPECT_EQ(vip.*right, line == filled) << line << " with " << filled;
    }
}

TEST_F(GlobalDataTest, TheBoxesOfThePrisonAreDrawnByWeight) {
    // From 10 on, the cells are pairs of an amount and its weight. The first box has 10 with
    // weight 1 and 30 with weight 3; the weights of 20 and 40 are 0.
    csv("time_prision",
        "header\n,one,1,2,3,4,5,#1,one.png,9, 10,1,20,0,30,3,40,0, 50,0,60,0,70,0,80,0, ,,,\n");
    const TimePrisionAtt& floor = load().prisonFloors.at(0);
    EXPECT_EQ(floor.image, "one.png");
    EXPECT_EQ(floor.giftSet, guid(1));
    EXPECT_EQ((Numbers{floor.buffStat, floor.extraMaxPermille, floor.boxGold}), (Numbers{1, 5, 9}));

    srand48(1);
    std::map<int, int> drawn;
    for (int i = 0; i < 4000; ++i)
        ++drawn[floor.GetCommonCopper()];
    EXPECT_EQ(drawn[10] + drawn[30], 4000);
    // The weights 1 and 3 give 10 in a quarter of 4000 draws, so about 1000. The standard
    // deviation is about 27, which leaves the margin of 150 ample room.
    EXPECT_NEAR(drawn[10], 1000, 150);
    // All weights of this box are 0, so there is nothing to draw and the amount is 0. With a
    // single weight set, as below, the result is certain.
    EXPECT_EQ(floor.GetCoinCopper(), 0);

    TimePrisionAtt sure = floor;
    sure.goldBox[3].weight = 1;
    EXPECT_EQ(sure.GetCoinCopper(), 80);
}

TEST(SpareRows, CellsThatHoldLists) {
    NewbieConfigAtt config;
    EXPECT_TRUE(config.FromCSV(piecesOf("key,a;;b;", ",")));
    EXPECT_EQ(config.values, (std::vector<XString>{"a", "b"}));

    GuildLotteryAtt lottery;
    EXPECT_TRUE(lottery.FromCSV(piecesOf("1,2;3,4,5;6,x,x,x,x,x,7;8", ",")));
    // An entry takes its first number from behind the ';' in its own cell and its second from
    // before the ';' in the next cell. Entry 1 gets 3 from "2;3", and 0 because "4" has no ';'.
    EXPECT_EQ(lottery.entries[1], std::pair(3, 0));
    EXPECT_EQ(lottery.entries[2], std::pair(0, 5));
    // "7;8" is the last cell, so there is no next one to give the second number.
    EXPECT_EQ(lottery.entries[9], std::pair(8, 0));
}

}  // namespace
}  // namespace Tarnhold
