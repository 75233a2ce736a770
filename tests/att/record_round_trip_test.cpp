// Every class of records writes back exactly what it has read, and leaves out what is empty.
#include "Classes/att/all_tables.h"
#include "tests/att/record_test.h"

namespace Tarnhold {
namespace {

// A shape lists an element's attributes in their order. A bare name holds a number; after a name, "-" asks
// for a negative number, "$" for a text, "%" for a GUID, "." for a float and ":" for a pair. Each one gets a
// value of its own, so that two attributes that share a member show.
std::string fill(std::string text) {
    // Counts the attributes that get a value here. One that already has "=" in the shape is passed
    // over and takes no number: "<item ID Level='-7' Name$>" becomes "<item ID='1' Level='-7'
    // Name='text2'>".
    uint32_t count = 0;
    // Each round starts at the blank in front of a name. A fixed value in a shape must therefore
    // hold no blank, or the text behind it would be taken for another name.
    for (size_t at = 0; (at = text.find(' ', at)) != text.npos;) {
        // Stops at the end of the name. The character there is read without a check, so one of
        // this set has to follow the last name of a shape; the end of its tag sees to that.
        at = text.find_first_of(" />=-$%.:", at + 1);
        if (text[at] == '=') continue;
        const std::string n = std::to_string(++count);
        // Built anew for each attribute, because the values hold its number. The fifth would get
        // -5, text5, 5.5, "5; -5" or the text of guid(5). The GUID is written out in full since
        // the "#" of withGuids() takes a single digit, and the count soon passes 9.
        const std::map<char, std::string> marked = {{'-', "-" + n},
                                                    {'$', "text" + n},
                                                    {'.', n + ".5"},
                                                    {':', n + "; -" + n},
                                                    {'%', _Guid2StringA(guid(count)).c_str()}};
        const bool hasMark = marked.contains(text[at]);
        const std::string value = "='" + (hasMark ? marked.at(text[at]) : n) + "'";
        // hasMark is also the number of characters to take out: a mark gives way to the value,
        // while the blank, "/" or ">" behind a bare name has to stay and the value goes in front
        // of it.
        text.replace(at, hasMark, value);
        // Steps over the value, so that the blank inside a pair such as "5; -5" does not start a
        // new name.
        at += value.size();
    }
    return text;
}

// Repeats a text before fill() sees it, so the copies get different numbers and children that are
// swapped or overwritten show. Zero ends the recursion; a negative count would not reach it.
std::string times(int count, const std::string& text) {
    return count == 0 ? "" : text + times(count - 1, text);
}

// The pieces leave their tag open so that a shape can append attributes. They are built from each
// other when the program starts, from top to bottom, so a piece must stay below those that it
// uses.
const std::string key = "<item ID Guid%", named = key + " Name$";
// Level has a fixed value because BuddyAttribute adds Lv to this shape: a Level without Lv is lost
// there, as the test of empty elements shows, and both come back here only because both are -7.
const std::string role = named +
                         " ShowName$ Level='-7' Profession- Title$ Action$ HeadIcon$ HeadIcon2$ Info$ Sound$"
                         " BeAttackSound$ ShapeColorH. ShapeColorS. ShapeColorL.";
// Lists stand in the form in which they are written, with ";" after the last entry as well. A list
// without it can be read, but would not compare equal.
const std::string fighter = role + " SkillId% HpCount BR BH AI% Skills='#1;#2;'";
// Left open because BattleNpcAttribute and FashionAttribute end the element here, while allStats
// goes on with three more stats.
const std::string roleStats =
    "<BD MaxLife: MaxMana: OriginAnger: PhysicDamage: PhysicDefence: MagicDamage: MagicDefence: Critical:"
    " Injury: MoveSpeed: Stiff:";
const std::string allStats = roleStats + " Strenth: Dexterity: Intelligence:/>";
// An entry stays only if it has its GUID, its count and its rate, so none of the three can be left
// out of this shape. The items come before the sets, in the order of writing.
const std::string drops = "<item GuidItem% ItemCount DropRate/><itemSet GuidItemSet% ItemSetCount DropRate/>";
// Two entries, so that their order counts. NItem is negative and the entry still comes back: it is
// a missing count that drops an entry, not one below zero.
const std::string sales = times(2, "<Items Item% NItem- MoneyT- Money- Swap% NSwap-/>");
// The common beginning of HellroadAttribute and DinnerAttribute, which differ in how many stages
// follow: 8 and 18.
const std::string staged = named + " MinLevel- strScene$><Exchange>" + sales + "</Exchange>";
// The drops are nested in the stage and get numbers of their own in each copy, so a stage that
// took its neighbour's drops would be noticed.
const std::string stage = "<A CommonDrop% Icon$ Exp- Money- Soul- Ghosts->" + drops + "</A>";
const std::string prize = named + " Droprate- Item% MaxProductionValue- LuckValue->";
// Two classes share this shape. The fixed 2.0 keeps its ".0" because a whole float is expected
// back in that form.
const std::string battleScene =
    named +
    " BGScene$ Refs$ ExtraM='#1;' Roles$ Animate% CAnimate% BornLocation='1.5;2.0'"
    " SPS1% SPS2% Count NAuto='True' Total><Flash M% P MP C/>";

// By the names of the tables; without the closing tags.
const std::map<std::string, std::string> shapes = {
    {"HeroAttribute", fighter +
                          " Money- Gold- Scene$ Location: Backpack- Goods='#3;' ProfessionSexDesc$"
                          " ProfessionSexIcon$ ProfessionSexImage$ Interval LearnActive='#4;'"
                          " LearnPassive='#5;' LearnXP='#6;' LearnFamous='#7;'>" +
                          allStats},
    {"BuddyAttribute",
     fighter + " Cost Quality Vip Lv='-7' Goods='#3;' RefPopulace% CompleteMission='1;2;'>" + allStats},
    {"BattleNpcAttribute", fighter + " Classify- Scale. BShow% RefPopulace='#3;'>" + roleStats + "/>"},
    {"PopulaceAttribute", role + " ActName$ Talk$ Flags- Classify- AcceptMission='1;2;' CompleteMission='3;'>"
                                 "<Navigate Scene$ Location:/><Navigate Scene$/>"},
    {"ItemAttribute", named +
                          " Level RequireLevel RequireProf- Slot- Classify- Quality- GemClassify- Wallet='5'"
                          " ValidSecs ExpireSecs='-5000000000' Desc$ strDesc1$ IconPath$ SellPrice BuyPrice"
                          " StackEnable='True' DecCountAfterUse='True' DeleteOnZeroStack='True'"
                          " DisableSale='True' DisableAbandon='True' MaxStackDurable Unique InlaySlotCount"
                          " ForgeLev ActFile$ nNpcGuid% GuidForge% RefPopulace='#1;' ObtainByFamous='#2;'>" +
                          allStats + times(2, "<ObtainWay ObtainWayGuid%/>")},
    {"ObtainWayAttribute", named + " ObtainWayDes$ IconPath$ ItemObtainClassify- DLvels='1;2;'>"},
    {"ItemSetAttribute", named + " Image$ Quality->" + times(2, "<item GuidItem% ItemCount DropRate/>")},
    {"ItemDropSumListAttribute", named + " Image$ CommonDrop%>" + drops},
    {"TreasureItemSetAttribute", named + " Lev><item GuidItem% ItemCount DropRate MoneyT- Money/>"},
    {"NewbieSaleAttribute", key + " Item% NItem Money>"},
    {"RedeemItemAttribute", named + " Integral- Item%>"},
    {"LotteryDrawItemAttribute", prize},
    {"ShootDayItemAttribute", prize},
    {"ZoneAttribute", key + " CopyName$ CopyImage$ ZoneName$ ZoneImage$ Mission Sort- Scene$>"},
    {"HellroadAttribute", staged + times(8, stage)},
    {"PKActivityAttribute", key + " Num- guidAward%>" + sales},
    {"CounterpartData", named + " Icon$ AwardIcon$ Desc$ nNum type nLevel nBattleID% npcID% guidNavigateNpc%"
                                " strStartTime$ strEndTime$ strStartTime1$ nAddNumFlg nActivityType nOrder>"},
    {"BattleActivityUnit", named + " nLevel- nVipLevel nUsePhysical nUseGold nUseMoney nPhysical nMoney nGold"
                                   " sIconPath$ sPicture0$ sPicture1$ mapid Itemid% strDesc0$ nNum>"},
    {"BattleActivityAttribute", named + " Desc$ Desc1$ Desc2$ Desc3$ strPath$ strPath1$ strPath2$>"
                                        "<battleGUID Guid%/><battleGUID/>"},
    {"FamousAttribute", named +
                            " Relation Quality Experience Exchange UseGold Reputation MaxReputation Like$"
                            " sSdesc$ nRandGoods nRandEvent0 nRandEvent1 nRandEvent2 nRandEvent3"
                            " nRandFamousSuccess nVisitAddSpeedGold nStartMoney nEndMoney nChaoDai nTime"
                            " m_nID m_nType nState nStateValue0 nStateValue1 nStateValue2 nStateValue3"
                            " nStateValue4 m_Animate1% m_Animate2% m_Animate3% m_Animate4% m_FamousAnimate%"
                            " sFindStr$ ICONWAYS$><itemGUID GuidItem% Relation Gold/><itemGUID/>"
                            "<skillgoods goodguid% skillguid% nGoodsNum/>"
                            "<goodsvect goodguid% nNum nType nMin nMax/><FamousGuidVect GuidFamous%/>" +
                            allStats},
    {"FormationAttribute", named + " strFormationName$ Icon$ nLv nQuality nextFormation% FormationLev1%>" +
                               allStats + "<FamousFormation GUID% state/>"},
    {"PetEggAttribute", named + " StrengthAptMinValue StrengthAptMaxValue IntelligenceAptMinValue"
                                " IntelligenceAptMaxValue PhysiqueAptMinValue PhysiqueAptMaxValue SpendValue"
                                " GuidActFiles='#1;'>"},
    {"PetAttribute", named + " Action$ HeadIcon$ Info$ Scale RandomItemList% ProduceItemList%>"},
    {"StoreGoodsAttribute", named +
                                " goodsID gameItemID price discountedPrice isHot='True' isTimeLimit='True'"
                                " timeLimitStart='5000000000' limitLastTime- buyCount buyCountPerDay"
                                " buyVipLevel buyPlayerLevel pageID index gameItemGUID%>"},
    {"HelperAttribute", named + "><Options OptionGrid%/><Options/>"},
    {"HelperOptionAttribute", named + " Classify- Icon$ Des$>"},
    {"GlobalMapAttribute", named + " Desc$ Scene$ Pic$ BornLocation='120.5;300.0' Mission MinLevel->"},
    {"FashionAttribute",
     named + " Profession- FashionClassify- VipLevel ActFile$ Des$ Pic$>" + roleStats + "/>"},
    {"MoJinAttribute", named + " GuidNpc% Des1$ Des2$ Des3$ Item1% Item2% Item3% MoJinTimesCondition1-"
                               " MoJinTimesCondition2->"},
    {"AthleticsAwardAttribute", key + " Money- Prestige- Box% GoldBox% LBox% LGoldBox% AwardCustomCoin->"},
    {"GlobalBossAttribute", key + " Item% NItem->"},
    {"AchievementAttribute", "<item Id Guid% Name$ type- group- OrderId->" +
                                 times(2,
                                       "<node name$ Num- SpecialValue- Monster% BattleStage- Gold- good1%"
                                       " good1Num- good2% Coin- Drug- Potential-/>")},
    {"MissionAnimateAttribute",
     "<item Id Guid% Scene$>" + times(2,
                                      "<talk Words$ Head$ Name$ Param$ Delay->"
                                      "<role Id File$ Show- Flip- Location='1.5;2.0' Param$/></talk>")},
    {"MissionDailyAttribute", key + " Describe$ Award->" + times(4, "<A ActionType- Describe$ Num-/>")},
    {"MissionDailyAwardAttribute", key + " Award='5;;3;;;;' famousguid%>"},
    {"MissionAttribute",
     named + " TaskClassify- RequireMinLevel RequireMaxLevel BitRequireProf RequireVipLev AcceptDesc$"
             " AcceptAnswer$ UnderwayDesc$ UnderwayAnswer$ CompleteDesc$ CompleteAnswer$ Content$"
             " HideOnUI='True' PreQuest='1;2;' PreQuestChoose='3;' AwardExp AwardMoney Reputation"
             " FamousGUID% AwardItems='2*#1;' AcceptNavigate% CompletedNavigate% PurposeType='2'"
             " AAnimate% CAnimate%>"
             "<Purpose Goods% Keep='True' DLvels='4;' Count- Desc$ DropPercent- Min- Max-/>"},
    {"SkillAttribute",
     named + " strRemarks$ Desc$ IconPath$ Classify- Level Lv1% NextSkill% NOXP='True' B='True' CombatValue"
             " Mana CostHp='True' CD Stiff- Duration Cast Damage- DamageMul- BeAttackE$ RequireLevel"
             " RequireProf CostMoney CostVitality UpItem% ItemNum UseItem% GoldCost Scene- TriggerSkill%"
             " TriggerMSec- TriggerList='5*#1;-6*#2;' FamousPerson% Passive- PassiveValue:>"
             "<seg D Origin OriginH RangeW RangeH ST HitTimes STrail- SHit- SDis- SMSec- SRadius- SAct$"
             " SInterval- SR='True'><Action/><SDAction/><SDAction/><SHAction/></seg><seg D/><cast/>"
             "<Refs>a;b;</Refs><Acts>c;</Acts>"},
    {"BuffAttribute", named + " Icon$ Eff$ Pet='True' Secs><E Classify value:/><E Classify value:/>"},
    {"BattleStageAttribute", named + " StageIcon$ Desc$ DLvels='1;2;' RefPopulace%>"},
    {"BattleStageDLevelAttribute",
     named + " DLevel- Desc$ Type- CostMoney CostEnery BattleScens='1;2;' MinLevel- Mission PreBattle"
             " PreBattleEv MinLevelE- MissionE PreBattleE PreBattleEvE TimeCondition1 TimeCondition2"
             " LifeCondition1 LifeCondition2 NormalSet% GoldSet% CostGold CostCoin CanAddTimes='True'"
             " FreeAddCondition FreeAddTimes ItemList% CoinCount EXP FBP FBG% RefPopulace% OwnerStage"
             " CanAutoFight='True' CleanOutTimes>"},
    {"BattleSceneAttribute", battleScene},
    {"TimePrisionSceneAttribute", battleScene},
    {"BattleAIAttribute", named + "><bt HP Dur Inter/>"},
    {"MonsterShowAttribute", named + " Show='True' Duration><Action/>"},
};

// Compares texts, so the order of attributes and children counts. The expected text goes through
// the same parser and printer as the result, which lets it use "#1" and leave the layout to them.
// Its root must be "item", as written() gives that name to whatever it writes; the root of the
// source may have another.
template <class T>
void expectRewritten(const std::string& from, const std::string& to) {
    // A new record for each call, so that nothing is left over from an earlier reading and the
    // initial values of the class take part in the test.
    T record;
    EXPECT_EQ(written(readInto(record, from)), textOf(parse(to)));
}

// For shapes whose values already have their written form: the same element is both the source and
// the expected result. The shape has to leave its root open, since the closing tag is added after
// filling.
template <class T>
void expectRoundTrip(const std::string& shape) {
    const std::string element = fill(shape) + "</item>";
    expectRewritten<T>(element, element);
}

// Walks through the tables themselves instead of the shapes, so a class that joins AllTables
// without a shape fails here.
TEST(RecordRoundTrip, EveryClassWritesWhatItRead) {
    AllTables::forEach([]<class T>() {
        // Cuts "db/" from the front and ".xml" from the end: "db/ItemAttribute.xml" has 20
        // characters, and the 13 from position 3 on are "ItemAttribute".
        const std::string path = T::Table.path, name = path.substr(3, path.size() - 7);
        // A failed ASSERT returns from the lambda alone, not from the test, and keeps at() below
        // from throwing.
        ASSERT_TRUE(shapes.contains(name)) << name;
        expectRoundTrip<T>(shapes.at(name));
    });
    // These three have no entry among the shapes and are given theirs directly. The 18 stages are
    // the exact number that DinnerAttribute writes; with fewer or more the texts would differ.
    expectRoundTrip<DinnerAttribute>(staged + times(18, stage));
    expectRoundTrip<ActionAttribute>(named + " File$>");
    expectRoundTrip<PopulaceShowHideRule>("<item Classify- Mission Battle Show->");
}

// Shows what is left of a record after reading an element that says nothing: a value that a class
// starts with must not come out as if the file had held it. Some classes still write an empty BD.
TEST(RecordRoundTrip, AnEmptyElementKeepsNoInitialValue) {
    expectRewritten<HeroAttribute>("<item/>", "<item><BD/></item>");
    expectRewritten<BuddyAttribute>("<item Level='10'/>", "<item><BD/></item>");
    expectRewritten<BattleNpcAttribute>("<item/>", "<item><BD/></item>");
    // Strenth is one of the three stats beyond roleStats, and FashionAttribute does not write it
    // back.
    expectRewritten<FashionAttribute>("<item><BD Strenth='1'/></item>", "<item><BD/></item>");
    // Here the empty BD is left out, but two values appear: a missing Wallet becomes 1 and so does
    // a missing MaxStackDurable.
    expectRewritten<ItemAttribute>("<item><BD/></item>", "<item Wallet='1' MaxStackDurable='1'/>");
    expectRewritten<FamousAttribute>("<item/>", "<item/>");
    expectRewritten<PetAttribute>("<item/>", "<item/>");
    expectRewritten<SkillAttribute>("<item/>", "<item/>");
    // The two E elements are written even when they are empty, so a buff has the same form
    // whatever it holds.
    expectRewritten<BuffAttribute>("<item/>", "<item><E/><E/></item>");
    // The shape of ZoneAttribute starts from key instead of named: this class has no Name, and an
    // attribute that it does not know is lost.
    expectRewritten<ZoneAttribute>("<item Name='unread'/>", "<item/>");
}

TEST(RecordRoundTrip, ValuesAreBroughtIntoTheirForm) {
    // Two ways to read a number meet here. Id and OrderId follow the prefix, so 0x10 becomes 16
    // and 010 becomes 8. For type and group the digits are decimal: 0x1 ends at the "x" and leaves
    // 0, which is not written, and 010 is 10.
    expectRewritten<AchievementAttribute>("<item Id='0x10' type='0x1' group='010' OrderId='010'/>",
                                          "<item Id='16' group='10' OrderId='8'/>");
    // ShapeColor wins over ShapeColorH when both are there, and the value is written under the
    // second name.
    expectRewritten<BattleNpcAttribute>("<item ShapeColor='0.3' ShapeColorH='0.7'/>",
                                        "<item ShapeColorH='0.3'><BD/></item>");
    // A maximum that is not above its minimum becomes the minimum plus one: 10 and 5 give 10 and
    // 11. The two pairs that are missing start at 0 and 0 and end at 0 and 1, so just their
    // maximum is written.
    expectRewritten<PetEggAttribute>("<item StrengthAptMinValue='10' StrengthAptMaxValue='5'/>",
                                     "<item StrengthAptMinValue='10' StrengthAptMaxValue='11'"
                                     " IntelligenceAptMaxValue='1' PhysiqueAptMaxValue='1'/>");
    // 8 stands for the wallet that is 0 in memory. It has to be written as 8, since a 0 in the
    // file would be read as wallet 1.
    expectRewritten<ItemAttribute>("<item Wallet='8'/>", "<item Wallet='8' MaxStackDurable='1'/>");
}

// Reads 010 into one attribute at a time and looks at that attribute alone, because a class may
// write others of its own accord, as ItemAttribute does with Wallet. Read as octal, the value
// would come back as 8.
template <class T>
void expectDecimal(std::initializer_list<const char*> names) {
    for (const std::string name : names) {
        T record;
        // The parsed document stands for its root element, so the attribute can be asked for
        // directly.
        XmlParse element = parse(written(readInto(record, "<item " + name + "='010'/>")));
        EXPECT_EQ(element.FindAttribValue(name.c_str()), "10") << name;
    }
}

// Unlike OrderId above, these attributes take a leading zero as a plain digit. One that is added
// to a class with the decimal reading belongs in this list too.
TEST(RecordRoundTrip, KindsAreNeverOctal) {
    expectDecimal<ItemAttribute>({"RequireProf", "Slot", "Classify", "Quality", "GemClassify"});
    expectDecimal<ObtainWayAttribute>({"ItemObtainClassify"});
    expectDecimal<BattleNpcAttribute>({"Profession", "Classify"});
    expectDecimal<PopulaceAttribute>({"Classify"});
    expectDecimal<PopulaceShowHideRule>({"Classify"});
    expectDecimal<ItemSetAttribute>({"Quality"});
    // The entry is read by itself and not within its set, which would drop it for want of a count.
    expectDecimal<TreasureItemAttribute>({"MoneyT"});
    expectDecimal<ItemSaleAttribute>({"MoneyT"});
    expectDecimal<SkillAttribute>({"Classify", "RequireProf", "Passive"});
    expectDecimal<HelperOptionAttribute>({"Classify"});
    expectDecimal<FashionAttribute>({"Profession", "FashionClassify"});
}

// A record holds a set number of stages whatever the file says: HellroadAttribute fills 5 up to 8
// with empty ones.
TEST(RecordRoundTrip, StagesHaveAFixedNumber) {
    const std::string one = "<A Exp='1'/>";
    expectRewritten<HellroadAttribute>("<item>" + times(5, one) + "</item>",
                                       "<item>" + times(5, one) + times(3, "<A/>") + "</item>");
    // Two of the 20 stages are too many for DinnerAttribute and are cut off.
    expectRewritten<DinnerAttribute>("<item>" + times(20, one) + "</item>",
                                     "<item>" + times(18, one) + "</item>");
}

TEST(RecordRoundTrip, InvalidEntriesAreDropped) {
    // Each of the six entries lacks one of the three things that it needs: the GUID, the count or
    // the rate, first for items and then for sets.
    expectRewritten<ItemDropSumListAttribute>(
        "<item><item ItemCount='1' DropRate='1'/><item GuidItem='#1' DropRate='1'/>"
        "<item GuidItem='#1' ItemCount='1'/><itemSet ItemSetCount='1' DropRate='1'/>"
        "<itemSet GuidItemSet='#1' DropRate='1'/><itemSet GuidItemSet='#1' ItemSetCount='1'/></item>",
        "<item/>");
    // Besides an entry without a count, a negative price is enough to drop one here, although its
    // GUID, count and rate are in order.
    expectRewritten<TreasureItemSetAttribute>(
        "<item><item GuidItem='#1' ItemCount='1' DropRate='1' Money='-1'/>"
        "<item GuidItem='#1' DropRate='1' Money='1'/></item>",
        "<item/>");
    expectRewritten<ItemSaleSetAttribute>("<item><Items Item='#1'/><Items NItem='1'/></item>", "<item/>");

    // The same rule holds for writing: an entry with a count of 0 that code has put into the set
    // is left out.
    ItemSetAttribute set;
    set.items = {{guid(1), 0, 5}};
    EXPECT_EQ(written(set), textOf(parse("<item/>")));
    // A shop differs: an entry without an item, put in by code, is still written, but as an empty
    // element that does not show its count of 1.
    ItemSaleSetAttribute shop;
    shop.emplace_back().count = 1;
    EXPECT_EQ(written(shop), textOf(parse("<item><Items/></item>")));
}

}  // namespace
}  // namespace Tarnhold
