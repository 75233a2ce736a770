// The hero's skills and outfits, played against the local server.
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/rules/skill_effectors.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/hero_figures.h"
#include "foundation/content.h"
#include "localserver/answers.h"
#include "tests/game/lead_hero_test.h"

namespace Tarnhold {
namespace {

using enum BattleDataExClassify;
using SkillIds = std::vector<uint32_t>;

constexpr unsigned kNone = QXSkillSubject::kNoSkill;
constexpr unsigned kCharm = 505;  // two of them raise a passive skill to its third level

const SkillAttribute& record(uint32_t id) {
    return *theAtt.table<SkillAttribute>().find(id);
}

uint32_t idOf(const QXSkillSubject::Slot& slot) {
    return slot.expired() ? 0 : slot.lock()->skill->ID;
}

SkillIds idsOf(const auto& slots) {
    SkillIds ids;
    for (const auto& slot : slots)
        ids.push_back(idOf(slot));
    return ids;
}

SkillIds listOf(const auto& ids) {
    return {ids.begin(), ids.end()};
}

class Skills : public LeadHeroTest {
protected:
    using Events = std::vector<std::array<int, 4>>;

    static QXSkillSubject& skills() { return *hero().skillSubject; }

    // The server sends this element in place of the skills that it knows of.
    void logInWith(const char* attributes, int level = 1) {
        logIn([&](ServerHero& hero) {
            hero.level = level;
            hero.subjects = {{"Skill", XString("<s ") + attributes + "/>"}};
        });
        listen();
    }

    void listen() {
        subscription_ = skills().skillEvent.subscribe(
            [this](SkillEventClassify event, SkillClassify kind, unsigned id, int value) {
                events_.push_back({event, kind, int(id), value});
            });
    }

    Events takeEvents() {
        quieten();
        return std::exchange(events_, {});
    }

    void setMoney(int copper, int gold) {
        hero().ChgCurrency(Money_Copper, copper);
        hero().ChgCurrency(Money_Gold, gold);
    }

    void addCharm() { hero().get_Wallet(WalletClassify::Backpack)->MergeItem(QXGoods::make(kCharm)); }

    void expectSameSkills() {
        const localserver::Skills theirs = serverHero().skills;
        std::multiset<uint32_t> learned(theirs.active.begin(), theirs.active.end());
        learned.insert(theirs.others.begin(), theirs.others.end());
        const SkillIds mine = idsOf(skills().learnedSkills);
        EXPECT_EQ(std::multiset(mine.begin(), mine.end()), learned);
        EXPECT_EQ(idsOf(skills().configSkills), listOf(theirs.keys));
        EXPECT_EQ(idsOf(skills().passiveSkills), listOf(theirs.passiveSlots));
        EXPECT_EQ(idsOf(skills().famousSkills), listOf(theirs.famousSlots));
        EXPECT_EQ(idOf(skills().xpSkill), theirs.xp);
        expectSameNumbers();
    }

private:
    Events events_;
    Tovic::Subscription subscription_;
};

TEST_F(Skills, AreLearnedRaisedAndPlacedAndStayOverALogin) {
    logIn([](ServerHero& hero) {
        hero.level = 30;
        hero.stored(Money_Copper) = 50'000;
        hero.wallets.add(kCharm, 3);
    });
    listen();
    EXPECT_EQ(idsOf(skills().battleSkills), (SkillIds{1001, 1501, 1601, 1101}));
    const int defence = hero().GetBattleDataWithBuff(PhysicDefence);

    EXPECT_TRUE(skills().LearnSkill(1301));
    EXPECT_EQ(takeRequests(), (Ids{kLearnSkill.id, kLogAction.id}));
    EXPECT_TRUE(skills().SetPassiveSkill(1301, 4));
    EXPECT_TRUE(skills().UpLevelSkill(1302));
    EXPECT_EQ(sent(kLogAction)->value2, 1);
    EXPECT_TRUE(skills().UpLevelSkill(1303));
    EXPECT_TRUE(skills().SetShortcutKey(1101, 3));
    EXPECT_TRUE(skills().UpLevelSkill(1102));
    EXPECT_TRUE(skills().LearnSkill(1401));
    EXPECT_TRUE(skills().LearnSkill(6002));
    quieten();
    EXPECT_TRUE(skills().SetXPSkill(1401));
    EXPECT_TRUE(skills().SetFamousSkill(6002, 1));
    EXPECT_EQ(takeEvents(), (Events{{0, 1, 1301, 1},
                                    {3, 1, 1301, 4},
                                    {1, 1, 1302, 2},
                                    {1, 1, 1303, 3},
                                    {2, 0, 1101, 3},
                                    {1, 0, 1102, 2},
                                    {0, 5, 1401, 1},
                                    {0, 6, 6002, 1},
                                    {5, 5, 1401, 0},
                                    {7, 6, 6002, 1}}));
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 50'000 - 2000 - 8000 - 18'000 - 8000);
    EXPECT_EQ(hero().Wallet_NumOfItem(kCharm), 1);

    for (int login = 0; login < 2; ++login) {
        frame();
        expectSameSkills();
        EXPECT_EQ(idsOf(skills().configSkills), (SkillIds{1001, 0, 0, 1102, 0}));
        EXPECT_EQ(idsOf(skills().battleSkills), (SkillIds{1001, 1501, 1601, 1102, 6002}));
        EXPECT_EQ(skills().battleShare[PhysicDefence], (BattleData::Stat{36, 0}));
        EXPECT_GE(hero().GetBattleDataWithBuff(PhysicDefence), defence + 24);
        const QXSkillSubject::Slot attack = skills().GetConfigSkill(0);
        logOut();
        EXPECT_TRUE(attack.expired());
        logIn();
    }

    EXPECT_TRUE(skills().SetPassiveSkill(kNone, 4));
    EXPECT_TRUE(skills().SetFamousSkill(6002, 0));
    EXPECT_TRUE(skills().SetShortcutKey(kNone, 3));
    expectSameSkills();
    frame();
    EXPECT_EQ(hero().GetBattleDataWithBuff(PhysicDefence), defence);
    EXPECT_EQ(idsOf(skills().famousSkills), (SkillIds{6002, 0}));
}

TEST_F(Skills, EveryLineOfEveryProfessionCanBeLearnedToItsTop) {
    for (const HeroAttribute& profession : theAtt.table<HeroAttribute>()) {
        logIn([&](ServerHero& hero) {
            hero = localserver::newHero("Lin", profession);
            hero.level = 40;
            hero.stored(Money_Copper) = hero.stored(Money_Gold) = 1'000'000;
            hero.wallets.add(kCharm, 4);
        });
        for (const auto& [kind, lines] : profession.learnableSkills) {
            for (const _GUID& line : lines) {
                if (!skills().FindSameTypeSkill(line)) {
                    ASSERT_TRUE(skills().LearnSkill(theAtt.table<SkillAttribute>().find(line)))
                        << takeToast();
                }
                quieten();
                const auto unit = skills().FindSameTypeSkill(line);
                ASSERT_TRUE(unit);
                while (const SkillAttribute* next =
                           theAtt.table<SkillAttribute>().find(unit->skill->nextLevel)) {
                    ASSERT_TRUE(skills().UpLevelSkill(next->ID)) << takeToast();
                    quieten();
                    ASSERT_EQ(unit->skill, next);
                }
                EXPECT_EQ(unit->skill->classify, kind);
                EXPECT_EQ(unit->segmentSource->segments.empty(), kind == SkillClassify_Passive);
            }
        }
        expectSameSkills();
        logOut();
    }
}

TEST_F(Skills, WhoAsksTwicePaysOnce) {
    logIn([](ServerHero& hero) {
        hero.level = 30;
        hero.stored(Money_Copper) = 50'000;
    });
    EXPECT_TRUE(skills().LearnSkill(1301) && skills().UpLevelSkill(1102));
    expectRefusal(skills().LearnSkill(1301), "请稍候");
    expectRefusal(skills().UpLevelSkill(1102), "请稍候");
    quieten();
    frame(0.1f, 2);  // a refusal's box takes a moment
    EXPECT_EQ(takeBox(), "");
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 50'000 - 2000 - 8000);
    expectSameSkills();
}

TEST_F(Skills, ComeWithTheLevelAndOutOfBooks) {
    constexpr unsigned kBook = 408, kExperience = 4;
    logIn([](ServerHero& hero) {
        hero.wallets = {};
        hero.wallets.add(kBook);
        hero.wallets.add(kExperience, 1);
        hero.stored(SingleValue_Exp) = 20000;  // the levels come with the next gain
    });
    for (unsigned item : {kExperience, kBook}) {
        const int slot = hero().get_Wallet(WalletClassify::Backpack)->FindFirstSlot(item);
        EXPECT_TRUE(hero().Wallet_UseGoods(unsigned(slot), WalletClassify::Backpack)) << item;
        quieten();
    }
    EXPECT_TRUE(skills().HasLearnedFamousSkill());
    EXPECT_EQ(idsOf(skills().configSkills), (SkillIds{1001, 1101, 1201, 1701, 0}));
    EXPECT_EQ(idOf(skills().GetXPSkill()), 1401u);
    expectSameSkills();
}

TEST_F(Skills, ARefusalSaysWhyAndSendsNothing) {
    logInWith("Active='1001;1101;1203' Passive='1302;1401' c0='1001'", 12);
    setMoney(100000, 19);
    QXSkillSubject& s = skills();
    expectRefusal(s.SetShortcutKey(1101, 5), "MAX_CONFIG_SKILLS");
    expectRefusal(s.SetShortcutKey(kNone, 0), "普通攻击技能快捷键不能配置");
    expectRefusal(s.SetShortcutKey(1102, 1), "还未习得该技能");
    expectRefusal(s.SetShortcutKey(1001, 1), "普通攻击的快捷键不能变更");
    expectRefusal(s.SetPassiveSkill(1302, 5), "");
    expectRefusal(s.SetPassiveSkill(kNone, 0), "");
    expectRefusal(s.SetPassiveSkill(1301, 0), "还未习得该技能");
    expectRefusal(s.SetPassiveSkill(1101, 0), "不是被动技能");
    expectRefusal(s.SetFamousSkill(1101, 2), "");
    expectRefusal(s.SetFamousSkill(kNone, 1), "");
    expectRefusal(s.SetFamousSkill(6001, 1), "");
    expectRefusal(s.SetFamousSkill(1101, 1), "不是援助技能");
    expectRefusal(s.SetXPSkill(1402), "");

    expectRefusal(s.LearnSkill(77), "不存在的技能");
    expectRefusal(s.LearnSkill(2801), "你的等级与该技能要求不符");
    expectRefusal(s.LearnSkill(2101), "你的职业与该技能要求不符");
    expectRefusal(s.LearnSkill(1101), "已学过该技能了");
    expectRefusal(s.LearnSkill(1303), "你的物品不足");
    expectRefusal(s.TestLearnSkill(_GUID()), "");
    expectRefusal(s.TestLearnSkill(record(1102).Guid), "数据错误，不是初始技能");
    expectRefusal(s.UpLevelSkill(77), "不存在的技能");
    expectRefusal(s.UpLevelSkill(1403), "你的等级未达到升级技能的要求");
    expectRefusal(s.UpLevelSkill(1302), "已学过该技能了");
    expectRefusal(s.UpLevelSkill(1201), "还未学习过该技能");
    expectRefusal(s.UpLevelSkill(7002), "还未学习过该技能");
    expectRefusal(s.UpLevelSkill(1103), "请先学习低等级技能");
    expectRefusal(s.UpLevelSkill(1202), "请先学习低等级技能");
    expectRefusal(s.UpLevelSkill(1303), "你的物品不足");

    expectRefusal(s.UpLevelSkill(1402), "");
    EXPECT_NE(takeBox().find("元宝不足"), std::string::npos);
    frame(1, 2);
    setMoney(0, 0);
    expectRefusal(s.UpLevelSkill(1402), "");
    EXPECT_NE(takeBox().find("铜币不足"), std::string::npos);
    EXPECT_TRUE(s.TestLearnSkill(record(1901).Guid));
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(Skills, AnswersThatNameNothingDoNoHarm) {
    logInWith(
        "Active='1001;1101;1301;77' Passive='1901;1401' c0='1001' c1='0x44D' c2='1301' p0='1901' XP='1401'");
    EXPECT_EQ(idsOf(skills().learnedSkills), (SkillIds{1001, 1101, 1901, 1401}));

    for (int key : {0, 5, -1}) {
        receive(NetPacket_IntInt(298, 1101, key));
        EXPECT_EQ(takeToast(), "找不到技能 nConfigIndex ");
    }
    receive(NetPacket_IntInt(298, 1201, 1));
    EXPECT_EQ(takeToast(), "找不到技能 pSkillUnit ");
    receive(NetPacket_IntInt(302, 1901, 5));
    receive(NetPacket_IntInt(304, 1901, 2));
    receive(NetPacket_Int(299, 77));
    EXPECT_EQ(takeEvents(), Events{});
    EXPECT_EQ(idsOf(skills().configSkills), (SkillIds{1001, 1101, 0, 0, 0}));

    receive(NetPacket_IntInt(302, 77, 0));
    receive(NetPacket_Int(303, 77));
    EXPECT_EQ(takeEvents(), (Events{{3, 1, 77, 0}, {5, 5, 77, 0}}));
    EXPECT_EQ(skills().battleShare, BattleData());
    EXPECT_FALSE(skills().GetXPSkill());
}

TEST_F(Skills, ASkillWithoutALineReplacesNoOther) {
    writeContent(
        "db/skillattribute.xml",
        "<table><item ID='1' Guid='00000007-0000-0000-0000-000000000001' Level='1'/>"
        "<item ID='2' Guid='00000007-0000-0000-0000-000000000002' Level='2' RequireProf='2'/></table>");
    logInWith("Active='1' c1='1'");
    EXPECT_FALSE(skills().UpLevelSkill(2));
    EXPECT_EQ(takeToast(), "数据错误，进阶技能未设置初始技能数据");

    receive(NetPacket_Int(299, 2));
    EXPECT_EQ(takeEvents(), (Events{{0, 0, 2, 2}}));
    EXPECT_EQ(idsOf(skills().learnedSkills), (SkillIds{1, 2}));
}

TEST_F(Skills, TheBattleListHasTheComboThenTheKeysThenTheHelpers) {
    logInWith(
        "Active='1001;1501;1101;1201;4001' Passive='6001;1401;1301' c0='1001' c2='1101' c4='1201' "
        "f1='6001' XP='1401' p0='1301'");
    const auto attack = hero().GetConfigSkill(0);
    ASSERT_TRUE(hero().GetConfigSkill(2)->SetAttachSkill(4001));
    EXPECT_FALSE(hero().GetSkillUnit(4001u));
    attack->cooldown = 3;
    skills().InitBattleSkillVector();
    EXPECT_EQ(idsOf(skills().battleSkills), (SkillIds{1001, 1501, 1101, 4001, 1201, 6001}));
    EXPECT_EQ(attack->cooldown, -1);
    EXPECT_EQ(idOf(hero().GetSkillUnit(&record(4001))), 4001u);
    EXPECT_FALSE(hero().GetSkillUnit(&record(1401)));

    attack->cooldown = 3;
    attack->pendingFollowUp = &record(1501);
    skills().ResetBattleSkills(false);
    EXPECT_EQ(attack->cooldown, 3);
    EXPECT_EQ(attack->pendingFollowUp, nullptr);

    EXPECT_FALSE(skills().LearnItemSkill(&record(1701)));
    const auto potion = skills().LearnItemSkill(&record(5001));
    EXPECT_EQ(skills().LearnItemSkill(&record(5001)), potion);
    EXPECT_EQ(idOf(hero().GetSkillUnit(5001u)), 5001u);
    EXPECT_EQ(skills().battleSkills.size(), 7u);
    skills().AfterAttack(1101, 4000);
    EXPECT_EQ(takeEvents(), (Events{{6, 0, 1101, 4000}}));
}

TEST_F(Skills, OnlyTheFilesOfThoseInBattleAreLoadedAhead) {
    const REF<ByteArray> picture = getFileData("ui/icon/skill.png", "rb", false);
    for (const char* name : {"used.png", "unused.png"})
        writeContent(name, {picture->data(), picture->length()});
    logInWith("Active='1101;1201' c1='1101'");
    SkillAttribute used, unused;
    used.refs = {"used.png"};
    unused.refs = {"unused.png"};
    skills().learnedSkills[0]->ReInitByAtt(&used);
    skills().learnedSkills[1]->ReInitByAtt(&unused);
    skills().battleSkills.emplace_back();  // one that is gone
    ASSERT_NO_FATAL_FAILURE(loadPictures());

    hero().PreloadSkillEffect();
    EXPECT_EQ(picturesPending(), 1);
}

TEST_F(Skills, APassiveSkillChangesTheFiguresOfItsState) {
    logInWith("Passive='1301' p2='1301'");
    const struct {
        int state, sign;
        std::vector<BattleDataExClassify> stats;
    } cases[] = {
        {1, 1, {PhysicDamage}},
        {4, 1, {MagicDefence}},
        {6, 1, {MaxMana}},
        {9, 1, {Stiff}},
        {14, 1, {Injury}},
        {16, 1, {PhysicDamage}},
        {101, -1, {PhysicDamage}},
        {114, -1, {Injury}},
        {113, -1, {Strenth, Dexterity, Intelligence}},
        {0, 0, {}},
        {7, 0, {}},
        {15, 0, {}},
        {100, 0, {}},
        {109, 0, {}},
        {116, 0, {}},
        {200, 0, {}},
        {INT_MIN, 0, {}},
    };
    SkillAttribute passive;
    passive.passiveValue = {20, 50};
    skills().learnedSkills[0]->ReInitByAtt(&passive);
    for (const auto& [state, sign, stats] : cases) {
        passive.passive = PassiveSkillState(state);
        skills().UpdateBD();
        BattleData expected;
        for (auto stat : stats)
            expected[stat] = {20 * sign, 50 * sign};
        EXPECT_EQ(skills().battleShare, expected) << state;
    }
    EXPECT_STREQ(QXSkillUnit::GetSkillEffectDesc(&record(1302)), "物防 +24");
    EXPECT_STREQ(QXSkillUnit::GetSkillEffectDesc(&record(6002)), "");
}

TEST_F(Skills, TheRedDotsShowWhatIsInUseAndCanBeRaised) {
    logInWith("Active='1101' Passive='1302'", 9);
    setMoney(18'000, 0);
    addCharm();
    EXPECT_FALSE(skills().IsShowNotify());

    skills().SynchShortcutKey(1101, 4);
    EXPECT_TRUE(skills().IsShowActiveNotify());
    skills().OnSetPassiveSkill(1302, 0);
    EXPECT_FALSE(skills().IsShowPassiveNotify());
    addCharm();
    EXPECT_TRUE(skills().IsShowPassiveNotify());
    skills().OnSetPassiveSkill(kNone, 0);
    EXPECT_FALSE(skills().IsShowPassiveNotify());

    setMoney(7999, 0);
    EXPECT_FALSE(skills().IsShowNotify());
    setMoney(0, 0);
    hero().role->level = 12;  // opens his second passive line
    EXPECT_TRUE(skills().IsShowNotify());
}

TEST_F(Skills, ACastNeedsLevelProfessionAndMana) {
    logInWith("", 29);
    const struct {
        uint32_t level, professions, cost;
        int mana;
        std::string refusal;
    } cases[] = {
        {30, 8, 50, 0, "你的等级低于使用要求"},    {29, 12, 50, 0, "你的职业不符合使用要求"},
        {29, 6, 50, 49, "法力不足,无法使用技能"},  {29, 6, 50, 50, ""},
        {0, 0, 9999, 1, "法力不足,无法使用技能"},  {0, 0, 10000, 1, ""},
        {0, 0, 10000, 0, "法力不足,无法使用技能"}, {0, 0, 0, 0, ""},
    };
    for (const auto& [level, professions, cost, mana, refusal] : cases) {
        SkillAttribute skill;
        skill.requiredLevel = level;
        skill.professions = professions;
        skill.mana = cost;
        hero().mana = mana;
        EXPECT_EQ(hero().TestCastSkill(&skill), refusal.empty() ? 0 : 10);
        EXPECT_EQ(takeToast(), refusal);
    }
}

TEST_F(Skills, AHealingEffectorHealsTheCaster) {
    const struct {
        int maxLife;
        BattleData::Stat value;
        int healed;
    } cases[] = {{3000, {100, 250}, 850},
                 {3000, {0, 0}, 0},
                 {3000, {0, 1000}, 2999},
                 {10000000, {0, 500}, 5000000},
                 {3000, {100, -250}, 100}};
    BattleData figures;
    auto caster = std::make_shared<QXBattleUnit>(), struck = std::make_shared<QXBattleUnit>();
    caster->battleData = struck->battleData = &figures;
    for (const auto& [maxLife, value, healed] : cases) {
        figures[MaxLife].x = maxLife;
        caster->life = struck->life = 1;
        SkillEffector_Recover heal;
        heal.value = value;
        EXPECT_TRUE(heal.DoEffector(caster.get(), struck.get(), &record(5001), nullptr));
        EXPECT_EQ(caster->life, 1 + healed);
        EXPECT_EQ(struck->life, 1);
    }
}

TEST_F(Skills, TheOtherEffectorsActOnlyOnWhoFights) {
    logIn();
    BattleData figures;
    auto fighter = std::make_shared<QXBattleUnit>(), onlooker = std::make_shared<QXBattleUnit>();
    fighter->battleData = &figures;
    fighter->life = 1;
    fighter->battleManager = BattleManager::make();
    // With the fighter as the caster, the same without a skill, with him as the struck, with the hero
    // casting.
    auto results = [&](const SkillEffector& effector) {
        const SkillAttribute* skill = &record(5001);
        return std::array{effector.DoEffector(fighter.get(), onlooker.get(), skill, nullptr),
                          effector.DoEffector(fighter.get(), fighter.get(), nullptr, nullptr),
                          effector.DoEffector(nullptr, fighter.get(), skill, nullptr),
                          effector.DoEffector(&hero(), nullptr, nullptr, nullptr)};
    };
    EXPECT_EQ(results(SkillEffector_BattleBuff()), (std::array{false, false, true, false}));
    EXPECT_EQ(results(SkillEffector_Buff()), (std::array{true, false, false, false}));
    EXPECT_EQ(results(SkillEffector_State()), (std::array{false, false, false, true}));
    EXPECT_FALSE(SkillEffector_Suicide().DoEffector(onlooker.get(), fighter.get(), &record(5001), nullptr));
    EXPECT_FALSE(fighter->IsDead());
    EXPECT_EQ(results(SkillEffector_Suicide()), (std::array{true, false, false, false}));
    EXPECT_TRUE(fighter->IsDead());
}

// ---- Outfits. The sample's count from the VIP levels 2, 5 and 8.

class Fashion : public LeadHeroTest {
protected:
    static QXFashionSubject& fashion() { return *hero().fashionSubject; }
    static std::vector<XString>& rings() { return UIXMLMgr::sharedUIXMLMgr()->VipRingImgPath; }
};

TEST_F(Fashion, TheHeroChangesIntoWhatHisVipLevelAllows) {
    logIn([](ServerHero& hero) { hero.stored(SingleValue_TotalGold) = 300; });
    EXPECT_EQ(fashion().battleShare[MaxLife].x, 100);
    EXPECT_EQ(fashion()._TestChangeFashionRtType(0), 2);
    EXPECT_EQ(fashion()._TestChangeFashionRtType(2), 3);
    EXPECT_EQ(fashion()._TestChangeFashionRtType(4), 1);
    EXPECT_FALSE(fashion().ChangeFashion(0) || fashion().ChangeFashion(2) || fashion().ChangeFashion(4));
    EXPECT_EQ(takeToast(), "没找到该时装");
    EXPECT_FALSE(fashion().ChangeFashionByItem(4));
    EXPECT_TRUE(fashion().ChangeFashionByItem(3));
    EXPECT_EQ(fashion().fashionTypeByItem, 3);
    EXPECT_EQ(takeRequests(), Ids{});

    FashionClassify announced = {};
    const auto subscription =
        hero().figures->fashionEvent.subscribe([&](FashionClassify outfit, int) { announced = outfit; });
    rings() = {"", "fx/glow.png"};
    EXPECT_TRUE(fashion().ChangeFashion(1));
    EXPECT_EQ(serverHero().fashionClassify, 1u);
    EXPECT_EQ(hero().fashionClassify, 1u);
    EXPECT_EQ(fashion().fashionTypeByItem, 0);
    EXPECT_EQ(hero().GetActionShape()->get_SpriteFile(), "role/shan_night/figure.act");
    EXPECT_EQ(textsIn(hero().get_NameRoot()), "Lin\n江湖贵客\n");
    EXPECT_TRUE(hero().HasEffect("vip_effect"));
    EXPECT_EQ(announced, 1);
}

TEST_F(Fashion, AnItemDressesHimAndIsRemembered) {
    logIn([](ServerHero& hero) {
        hero.wallets = {};
        hero.wallets.add(410u);
    });
    EXPECT_TRUE(hero().Wallet_UseGoods(0, WalletClassify::Backpack));
    quieten();
    logOut();
    logIn();
    EXPECT_EQ(hero().fashionClassify, 1u);
    EXPECT_EQ(hero().GetActionShape()->get_SpriteFile(), "role/shan_night/figure.act");
    hero().get_Wallet(WalletClassify::Equipment)->PlaceItem(EquipSlot_Exterior, QXGoods::make(111u));
    EXPECT_EQ(hero().GetActionShape()->get_SpriteFile(), "role/shan_night/figure.act")
        << "no armour hides it";
    EXPECT_EQ(fashion().fashionTypeByItem, 1);
    EXPECT_EQ(fashion().battleShare, BattleData());

    EXPECT_TRUE(fashion().ChangeFashion(0));
    quieten();
    EXPECT_TRUE(fashion().ChangeFashion(1)) << "the gift stays his, whatever his VIP level";
    quieten();
    EXPECT_EQ(hero().fashionClassify, 1u);
}

TEST_F(Fashion, TheShareFollowsTheVipLevelAndNotTheOutfit) {
    logIn();
    for (auto [vipLevel, life] : {std::pair(1u, 0), {2, 100}, {4, 100}, {5, 250}, {8, 500}, {~0u, 500}}) {
        hero().stored(SingleValue_VipLevel) = vipLevel;
        receive(NetPacket_IntInt(369, 0, 0));
        EXPECT_EQ(fashion().battleShare[MaxLife].x, life) << vipLevel;
    }
    frame();
    const int life = hero().GetBattleDataWithBuff(MaxLife);
    fashion().FlushFashionBD(9);
    frame();
    EXPECT_LT(hero().GetBattleDataWithBuff(MaxLife), life);
}

TEST_F(Fashion, ATableWithGapsGivesWhatItHas) {
    writeContent("db/fashionattribute.xml", R"(<table>
        <item ID="2" Guid="00000036-0000-0000-0000-000000000002" Profession="1" FashionClassify="1"/>
        <item ID="3" Guid="00000036-0000-0000-0000-000000000003" Profession="1" FashionClassify="1"
              VipLevel="9" ActFile="role/shan_snow/figure.act"><BD MaxLife="7"/></item>
        <item ID="5" Guid="00000036-0000-0000-0000-000000000005" Profession="1" FashionClassify="2"/>
        </table>)");
    logIn();
    EXPECT_EQ(fashion().battleShare[MaxLife].x, 7);
    EXPECT_EQ(fashion()._TestChangeFashionRtType(2), QXFashionSubject::NoSuchFashion);
    EXPECT_EQ(hero().GetActionShape()->get_SpriteFile(), "role/shan/figure.act");

    for (int outfit : {1, 2}) {  // without a first record he keeps what he has on
        receive(NetPacket_IntInt(369, outfit, 0));
        EXPECT_EQ(hero().GetActionShape()->get_SpriteFile(), "role/shan_snow/figure.act");
    }
}

TEST_F(Fashion, AnotherPlayerChangesAndKeepsHisName) {
    logIn();
    NetPacket_LoadPlayer player;
    player.unit = 900;
    player.name = "Mei";
    player.profession = 3;
    player.fashion = 1;
    receive(player);
    const auto unit = hero().scene->FindUnit(900);
    ASSERT_TRUE(unit);
    EXPECT_EQ(unit->GetActionShape()->get_SpriteFile(), "role/yan_night/figure.act");

    rings() = {"fx/glow.png"};
    NetPacket_SynchPlayerFashion change;
    change.unit = 900;
    for (auto [outfit, vipLevel, file] : {std::tuple(2u, 0u, "role/yan_snow/figure.act"),
                                          {9, 2, "role/shan/figure.act"},
                                          {0, 1, "role/yan/figure.act"}}) {
        change.fashion = outfit;
        change.vipLevel = vipLevel;
        receive(change);
        EXPECT_EQ(unit->GetActionShape()->get_SpriteFile(), file);
        EXPECT_EQ(unit->HasEffect("vip_effect"), vipLevel == 1);
        EXPECT_EQ(textsIn(unit->get_NameRoot()), vipLevel > 0 ? "Mei\n江湖贵客\n" : "Mei\n");
    }
}

}  // namespace
}  // namespace Tarnhold
