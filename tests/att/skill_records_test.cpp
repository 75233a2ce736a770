// Skills, buffs and entrance shows: the rules inside their records, and their texts.
#include "Classes/att/buff_attribute.h"
#include "Classes/att/monster_show_attribute.h"
#include "Classes/att/rule_families.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/rules/skill_effectors.h"
#include "tests/att/record_test.h"

namespace Tarnhold {
namespace {

struct Preloading : Cloneable<Preloading, MonsterShowActionAtt> {
    void CollectRefs(std::vector<XString>& files) const override { files.emplace_back().Format("%u", delay); }
};

struct SkillRecords : testing::Test {
    SkillRecords() { registerSkillEffectors(); }

    SkillAttribute skill;
};

TEST_F(SkillRecords, TheEffectorsIdChoosesItsClassInAnyBase) {
    for (const char* id : {"0x971eef1d53783e87", "10889403858261917319", "01134367361652336037207"}) {
        readInto(skill, std::string("<item><Effector ID='") + id + "' Target='1' Value='7, 250'/></item>");
        auto* heal = dynamic_cast<SkillEffector_Recover*>(skill.effector.get());
        ASSERT_TRUE(heal) << id;
        EXPECT_EQ(heal->target, BattleBuffTarget_Struck);
        EXPECT_EQ(heal->value, (BattleData::Stat{7, 250}));
    }
    for (const char* effectors :
         {"<Effector/>", "<Effector ID='5'/>", "<Effector ID='0'/><Effector ID='0x971eef1d53783e87'/>"}) {
        SkillAttribute other;
        EXPECT_FALSE(readInto(other, std::string("<item>") + effectors + "</item>").effector) << effectors;
    }
}

TEST_F(SkillRecords, ACopySharesTheEffectorAndACloneDoesNot) {
    const std::string element = "<item><Effector ID='6557550485477784382' Buff='#1' Secs='9' T='1'/></item>";
    SkillAttribute copy = readInto(skill, element);
    ASSERT_TRUE(copy.effector);
    EXPECT_EQ(copy.effector, skill.effector);

    copy.effector = skill.effector->Clone();
    skill.effector->target = BattleBuffTarget_Caster;
    EXPECT_EQ(written(copy), textOf(parse(element)));
}

TEST_F(SkillRecords, ABuffEffectorAlwaysWritesItsBuffAndSeconds) {
    readInto(skill, "<item><Effector ID='0x5b01196c5397fb3e'/></item>");
    EXPECT_EQ(written(skill),
              textOf(parse("<item><Effector ID='6557550485477784382'"
                           " Buff='00000000-0000-0000-0000-000000000000' Secs='0'/></item>")));
}

TEST_F(SkillRecords, ListsSkipEmptyPiecesAndAreWrittenInOrder) {
    readInto(skill, "<item TriggerList='3*#1;;-4 *#2' PassiveValue='5'><seg/><Refs>b;;a;b;Z</Refs></item>");
    EXPECT_EQ(skill.triggerList, (decltype(skill.triggerList){{guid(1), 3}, {guid(2), -4}}));
    EXPECT_EQ(skill.refs, (std::vector<XString>{"b", "a", "b", "Z"}));
    EXPECT_EQ(skill.GetSegment(0), &skill.segments[0]);
    EXPECT_EQ(skill.GetSegment(1), nullptr);
    EXPECT_EQ(written(skill), textOf(parse("<item TriggerList='3*#1;-4*#2;' PassiveValue='5; 0'>"
                                           "<seg/><Refs>Z;a;b;</Refs></item>")));
}

TEST_F(SkillRecords, AShowKeepsItsEmptyStepsAndCollectsTheFilesOfTheOthers) {
    MonsterShowActionAtt::Factory::GetInstance().Register<Preloading>(77, "test");
    MonsterShowAttribute show;
    readInto(show,
             "<item><Action><A ID='77' Delay='1'/><A ID='77' Delay='2'/></Action><Action/>"
             "<Action><A ID='78'/></Action><Action><A ID='77' Delay='3'/></Action></item>");
    std::vector<XString> files;
    show.CollectRefFiles(files);
    EXPECT_EQ(files, (std::vector<XString>{"1", "3"}));
    EXPECT_EQ(written(show), textOf(parse("<item><Action><A ID='77' Delay='1'/></Action><Action/><Action/>"
                                          "<Action><A ID='77' Delay='3'/></Action></item>")));
}

TEST(BuffTexts, NameTheFigureAndItsAmounts) {
    const struct {
        const char *parts, *plain, *named;
    } cases[] = {
        {"", "", ""},
        {"<E value='5'/><E value='6'/>", "", ""},
        {"<E Classify='4' value='50'/>", "物攻 +50", "火：物攻 +50"},
        {"<E Classify='4' value='0; 155'/>", "物攻 +15.500000%", "火：物攻 +15.500000%"},
        {"<E/><E Classify='53' value='-20; -100'/>", "技能CD -20 -10%", "火：技能CD -20 -10%"},
        {"<E Classify='30' value='5'/>", " +5", "火： +5"},
        {"<E Classify='101' value='1; 2'/><E Classify='14' value='0; 150'/><E Classify='1'/>",
         "无敌,智慧 +15%", "火：无敌，智慧 +15%"},
    };
    for (const auto& [parts, plain, named] : cases) {
        BuffAttribute buff;
        readInto(buff, std::string("<item Name='火'>") + parts + "</item>");
        EXPECT_STREQ(buff.GetDescriptionEx(), plain);
        EXPECT_STREQ(buff.GetDescription(), named);
    }
}

}  // namespace
}  // namespace Tarnhold
