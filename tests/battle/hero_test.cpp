// What only the lead hero does in a fight, and what each kind of battle makes of it.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/contest_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/battle/battle_arena.h"
#include "Classes/battle/battle_duel.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/battle_stage.h"
#include "Classes/battle/battle_tower.h"
#include "Classes/battle/battle_world_boss.h"
#include "Classes/common/UIDefine.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "tests/battle/battle_test.h"

namespace Tarnhold {
namespace {

class HeroInBattle : public BattleTest {
protected:
    using Event = std::pair<BattleEvent, int>;

    template <class Controller = HeroBattleManager_Normal>
    Controller& enter(const stl::shared_ptr<BattleUnitsManager>& into) {
        const auto controller = Controller::make(&hero());
        into->InitBattle(nullptr, nullptr, nullptr, kInstance);
        hero().battleManager = controller;
        hero().battleId = 1001;
        into->AddHero(app().leadHero);
        controller->Initialize(&hero(), into, nullptr, true);
        hero().resetAtt();
        controller->event += [this](BattleEvent event, int value) { events.emplace_back(event, value); };
        return *controller;
    }
    template <class Controller = HeroBattleManager_Normal>
    Controller& enter() {
        return enter<Controller>(battle);
    }
    stl::shared_ptr<QXSkillUnit> own(const SkillAttribute& skill) {
        return QXSkillUnit::make(&skill, app().leadHero);
    }

    std::vector<Event> events;
};

TEST_F(HeroInBattle, ReportsHisBlowsAndCountsThem) {
    logIn();
    auto& controller = enter();
    hero().cell = {15, 3};
    const auto wolf = fighter(Side::kMonsters, {16, 3}), fox = fighter(Side::kMonsters, {14, 3});
    const auto skill = own(blow);
    for (int strikes : {1, 2}) {
        SCOPED_TRACE(strikes);
        events.clear();
        skill->Reset(true);
        controller.RemoveBattleState(BattleBuffState_Locked);
        hero().cannotAct = false;
        ASSERT_EQ(controller.CastSkill(skill), Cast_Started);
        controller.SkillAttack(skill);
        EXPECT_EQ(events, (std::vector<Event>{{BattleEvent::combo, 2 * strikes},
                                              {BattleEvent::bestCombo, 2 * strikes}}));
    }
    const auto report = sent(kReportHits);
    ASSERT_EQ(report->hits.size(), 2u);
    EXPECT_EQ(report->unit, 1001u);
    EXPECT_EQ(report->cell, (TPoint<int32_t>{15, 3}));
    EXPECT_TRUE(wolf->life < 1000 && fox->life < 1000);

    events.clear();
    const auto window = float(hero().get_Record()->comboInterval);
    ASSERT_GT(window, 0);
    hero().SetDead();  // so that nothing else happens
    for (int i = 0; i < 3; ++i)
        controller.update_Client(window / 2);
    EXPECT_EQ(std::ranges::count(events, Event{BattleEvent::combo, 0}), 1);
}

// The keys count on, and a skill that looks ready must be.
TEST_F(HeroInBattle, FindsHisSkillsCooledDownWhenHeRises) {
    logIn();
    auto& controller = enter();
    const auto skill = own(blow);
    ASSERT_EQ(controller.CastSkill(skill), Cast_Started);
    controller.SkillAttack(skill);
    skill->cooldown = 5;
    controller.OnDead();
    for (int i = 0; i < 4; ++i)
        controller.update_Client(1);
    EXPECT_FLOAT_EQ(skill->cooldown, 1);
    controller.OnRevive();
    controller.update_Client(1);
    EXPECT_FLOAT_EQ(skill->cooldown, 0);
}

// Who falls to the world boss has life again while he waits for the player to let him rise.
TEST_F(HeroInBattle, StrikesNoBlowAsAGhostThatHeBeganInHisLife) {
    logIn();
    auto& controller = enter();
    hero().cell = {15, 3};
    fighter(Side::kMonsters, {16, 3});
    const auto skill = own(blow);
    ASSERT_EQ(controller.CastSkill(skill), Cast_Started);
    controller.OnDead();
    hero().resetAtt();
    takeRequests();
    for (int frame = 0; frame < 60; ++frame)
        controller.update_Client(1 / 30.0f);
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(HeroInBattle, RisesUnderACurseOnAllHisLife) {
    logIn();
    auto& controller = enter();
    constexpr auto kLife = BattleDataExClassify::MaxLife;
    controller.buffData.stats[kLife].x = -(*hero().battleData)[kLife].x;
    controller.OnDead();
    controller.OnRevive();
    EXPECT_FALSE(hero().IsDead());
}

TEST_F(HeroInBattle, FightsOnByHimselfWhenHisSkillsAreToldAnewWithinABlow) {
    logIn();
    auto& controller = enter();
    hero().cell = {15, 3};
    fighter(Side::kMonsters, {16, 3}, {.life = 1000000});
    controller.OpenOrCloseAutoFight(true);
    const auto strikes = [&] {
        takeRequests();
        for (int frame = 0; frame < 300; ++frame) {
            controller.update_Client(1 / 30.0f);
            if (sent(kCastSkill)) return true;
        }
        return false;
    };
    ASSERT_TRUE(strikes());
    const unsigned id = hero().GetConfigSkill(0)->skill->ID;
    XmlNode skills;
    skills.AddAttrib("Active").Format("%u", id);
    skills.AddAttrib("c0").Format("%u", id);
    hero().skillSubject->SerializeXml(skills, 1, 0);
    EXPECT_TRUE(strikes());
}

TEST_F(HeroInBattle, WalksWhereTheStickPoints) {
    logIn();
    auto& controller = enter();
    EXPECT_TRUE(controller.HeroMove(0, false));
    EXPECT_EQ(hero().actionState, ActionState::moving);
    EXPECT_TRUE(hero().moving);
    EXPECT_TRUE(controller.HeroStopMove());
    EXPECT_FALSE(hero().moving);
    EXPECT_EQ(events, (std::vector<Event>{{BattleEvent::stopped, 0}}));

    controller.AddBattleState(BattleBuffState_Locked, 500);
    EXPECT_FALSE(controller.HeroMove(1, false));
    controller.RemoveBattleState(BattleBuffState_Locked);
    hero().canMove = true;

    controller.OpenOrCloseAutoFight(true);
    EXPECT_FALSE(controller.HeroMove(1, true));
    EXPECT_TRUE(controller.autoFight);
    EXPECT_TRUE(controller.HeroMove(1, false));
    EXPECT_FALSE(controller.autoFight) << "the player takes over";
}

// As long as the key of his blow is held, he never walks.
TEST_F(HeroInBattle, TurnsBetweenTwoBlowsToWhereHeIsSteered) {
    logIn();
    auto& controller = enter();
    const REF figure(new ActionShape);
    hero().SetActionShape(figure.get());
    ASSERT_EQ(controller.CastSkillByConfigIndex(0), Cast_Started);
    const struct {
        const char* way;
        float angle;
        bool letsGo, facesLeft;
    } cases[] = {{"left", 3.14f, false, true},
                 {"right, with a tap", 0, true, false},
                 {"left, with a tap", 3.14f, true, true},
                 {"up", 1.575f, false, true}};
    std::optional<bool> turned;  // before the skill begins that the player has asked for meanwhile
    controller.event += [&](BattleEvent event, int) {
        if (event == BattleEvent::canActAgain && !turned) turned = hero().IsFaceLeft();
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.way);
        const bool before = hero().IsFaceLeft();
        EXPECT_FALSE(controller.HeroMove(c.angle, false));
        EXPECT_EQ(controller.CastSkillByConfigIndex(0), Cast_CannotAct);
        EXPECT_EQ(hero().IsFaceLeft(), before) << "the blow goes where it began";
        if (c.letsGo) controller.HeroStopMove();
        takeRequests();
        turned.reset();
        for (int frame = 0; frame < 30; ++frame)
            controller.update_Client(1 / 30.0f);
        const auto next = sent(kCastSkill);
        ASSERT_TRUE(next);
        EXPECT_EQ(next->faceLeft, c.facesLeft);
        EXPECT_EQ(turned, c.facesLeft);
    }
}

TEST_F(HeroInBattle, IsHeldByAHeavyBlow) {
    logIn();
    auto& controller = enter();
    controller.AddBattleState(BattleBuffState_Silenced, 100);
    controller.SetAttackPhase(0.2f);
    controller.update_Client(0.15f);
    EXPECT_TRUE(controller.HasBattleState(BattleBuffState_Silenced)) << "his time stands still";
    controller.update_Client(0.15f);
    EXPECT_FALSE(controller.HasBattleState(BattleBuffState_Silenced));
}

// ---- death

TEST_F(HeroInBattle, PaysMoreForEachRevival) {
    ASSERT_EQ(battleTables().ReviveCost, (std::vector<int>{0, 10, 20, 40}));
    logIn([](ServerHero& hero) { hero.stored(Money_Gold) = 39; });
    auto& controller = enter();
    int panel = 0;
    const auto hud = screens<BattleHudScreens>().OnHeroDead.subscribe([&](int ms) { panel = ms; });
    controller.Revive();
    EXPECT_EQ(takeRequests(), Ids{}) << "he lives";
    for (int price : {0, 10, 20}) {
        SCOPED_TRACE(price);
        EXPECT_EQ(controller.GetReviveGold(), price);
        controller.OnDead();
        EXPECT_EQ(std::exchange(panel, 0), 15000);
        EXPECT_TRUE(hero().IsDead() && controller.HasBattleState(BattleBuffState_Untouchable));
        expectRefusal(controller.UseItemSkill(&blow), "当前无法执行操作");
        controller.Revive();
        EXPECT_EQ(takeRequests(), Ids{kRevive.id});
        hero().regainCount = price;
        controller.OnRevive();
        EXPECT_FALSE(hero().IsDead() || controller.HasBattleState(BattleBuffState_Untouchable));
        EXPECT_EQ(hero().regainCount, price) << "potions don't get cheaper";
    }
    controller.OnDead();
    controller.Revive();
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_NE(takeBox().find("元宝不足"), std::string::npos);
}

TEST_F(HeroInBattle, DrinksAsManyPotionsAsThereArePrices) {
    ASSERT_EQ(battleTables().HpRegainList, (std::vector<int>{-2000, -5000, -10000, 5, 10}));
    logIn();
    auto& controller = enter();
    std::vector<std::pair<ValueIconShow, int>> prices;
    bool hidden = false;
    auto& hud = screens<BattleHudScreens>();
    const auto price = hud.updateHpRegainGold.subscribe(
        [&](ValueIconShow kind, int amount) { prices.emplace_back(kind, amount); });
    const auto key = hud.updateHpRegain.subscribe([&](bool shown) { hidden = !shown; });
    hero().SetLife(1);
    for (int i = 0; i < 4; ++i)
        controller.OnUseRegain(10, 0);
    EXPECT_EQ(hero().life, 41);
    EXPECT_EQ(prices, (decltype(prices){{ValueIcon_Copper, -5000},
                                        {ValueIcon_Copper, -10000},
                                        {ValueIcon_Gold, 5},
                                        {ValueIcon_Gold, 10}}));
    EXPECT_FALSE(hidden);
    controller.OnUseRegain(10, 0);
    EXPECT_TRUE(hidden);
}

TEST_F(HeroInBattle, ReadsHowStrongAPotionIs) {
    logIn();
    auto& controller = enter();
    std::vector<std::pair<int, int>> gains;
    const auto told = screens<BattleHudScreens>().potionDrunk.subscribe(
        [&](int life, int mana) { gains.emplace_back(life, mana); });
    hero().SetLife(unsigned(hero().life) - 15);
    controller.OnUseRegain(10, 10);
    controller.OnUseRegain(10, 10);
    EXPECT_EQ(gains, (decltype(gains){{10, 10}, {10, 10}}));
}

TEST_F(HeroInBattle, IsStrongerInTheTowerForEachFloor) {
    using enum BattleDataExClassify;
    logIn();
    const auto tower = hero().QuerySubject<QXTimePrisionSubject>();
    ASSERT_TRUE(tower);
    tower->OnAddExtraBuff(int(MaxLife), 500);
    tower->OnAddExtraBuff(int(PhysicDamage), 1000);
    ASSERT_GE(tower->GetBuffValue(int(MaxLife)), 500);
    BuffAttribute record;
    record.parts[0].classify = BuffEffect_Tower;
    const int life = (*hero().battleData)[MaxLife].x, damage = (*hero().battleData)[MagicDamage].x;
    for (const auto& field : {BattleUnitsManager::make(),
                              stl::shared_ptr<BattleUnitsManager>(BattleUnitsManager_TimePrision::make())}) {
        auto& controller = enter<HeroBattleManager_TimePrision>(field);
        controller.buffs.push_back({1, &record, 1});
        controller.UpdateBuffBD();
        const auto bonus = [&](BattleDataExClassify stat) {
            return field->kind == BattleKind::timePrison ? tower->GetBuffValue(int(stat)) : 0;
        };
        EXPECT_EQ(hero().GetBattleDataWithBuff(MaxLife), life + life * bonus(MaxLife) / 1000);
        EXPECT_EQ(hero().GetBattleDataWithBuff(MagicDamage), damage + damage * bonus(PhysicDamage) / 1000);
        controller.buffs.clear();
    }
}

// ---- the burst

TEST_F(HeroInBattle, StrikesEverybodyInABurst) {
    logIn();
    auto& controller = enter();
    const auto near = fighter(Side::kMonsters, {1, 1}), far = fighter(Side::kMonsters, {900, 9}),
               hidden = fighter(Side::kMonsters, {1, 1});
    hidden->attackable = false;

    hero().ModifySingleValue(SingleValue_XP, 999);
    expectRefusal(controller.CastXPSkill(true, false), "怒气集满后才能释放爆发技");
    hero().ModifySingleValue(SingleValue_XP, 1000);
    hero().skillSubject->xpSkill = {};
    expectRefusal(controller.CastXPSkill(true, false), "还未学习任何爆发技");
    const auto burst = own(blow);
    hero().skillSubject->xpSkill = burst;
    takeRequests();
    EXPECT_TRUE(controller.CastXPSkill(true, false));
    EXPECT_EQ(takeRequests(), Ids{kStartBurst.id});

    battle->OnHeroCastXPSkill(true);
    EXPECT_EQ(events.back(), (Event{BattleEvent::xpBurst, 1}));
    EXPECT_FALSE(controller.CastXPSkill(true, false)) << "one at a time";
    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(controller.XPSkillAttack());
    EXPECT_FALSE(controller.XPSkillAttack());
    EXPECT_EQ(takeRequests(), Ids(10, kBurstBlow.id));
    EXPECT_TRUE(near->life < 1000 && far->life < 1000);
    EXPECT_EQ(hidden->life, 1000);

    battle->OnHeroCastXPSkill(true);
    controller.OnDead();
    EXPECT_FALSE(controller.XPSkillAttack());
}

// ---- chests

TEST_F(HeroInBattle, OpensTheChestsThatHisLevelAndPurseAllow) {
    logIn([](ServerHero& hero) {
        hero.level = 10;
        hero.stored(Money_Gold) = 12;
        hero.stored(Money_Copper) = 6000;
        hero.stored(SingleValue_VipLevel) = 0;
    });
    auto& controller = enter();
    const auto* record = theAtt.table<BattleStageDLevelAttribute>().find(11u);
    ASSERT_TRUE(record && record->costGold == 10 && record->costCoin == 5000);
    expectRefusal(controller.BattleResultAward(0, 0), "关卡错误！");

    auto& level = const_cast<BattleStageDLevelAttribute&>(*record);  // the tables are read anew for each test
    battle->InitBattle(nullptr, &level, nullptr, kInstance);
    battle->AddHero(app().leadHero);
    const int vip = vipTables().vipLevels.at(0).boxesType2;
    const struct {
        const char* what;
        int chest, paid;
        unsigned opened;
        int type;
        unsigned freeMore, freeFrom;
        bool opens;
    } cases[] = {
        {"the first", 0, 0, 0, 0, 0, 0, true},
        {"a fifth", 4, 0, 0, 0, 9, 0, false},
        {"a negative one", -1, 0, 0, 0, 9, 0, false},
        {"no second", 1, 0, 1, 0, 0, 0, false},
        {"a second from this level on", 1, 0, 1, 0, 1, 10, true},
        {"and from a higher one", 1, 0, 1, 0, 1, 11, false},
        {"for money", 2, 1, 0, 0, 0, 0, true},
        {"no more for money", 2, 1, 1, 0, 0, 0, false},
        {"at the full price of an activity", 2, 1, 0, 2, 1, 0, true},
        {"as many as his VIP level allows", 2, 1, unsigned(vip) + 1, 2, 1, 0, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        level.type = c.type;
        level.canAddTimes = c.freeMore != 0;
        level.freeAddTimes = c.freeMore;
        level.freeAddCondition = c.freeFrom;
        battle->freeChests.count = battle->paidChests.count = c.opened;
        EXPECT_EQ(controller.BattleResultAward(c.chest, c.paid), c.opens);
        EXPECT_EQ(takeRequests(), c.opens ? Ids{kOpenChest.id} : Ids{});
    }

    // Whatever it costs, the server is only told that it is a paid one.
    battle->paidChests = {};
    EXPECT_TRUE(controller.BattleResultAward(3, 10));
    EXPECT_EQ(sent(kOpenChest).value().value2, 1);

    hero().ChgCurrency(Money_Copper, 4999);
    EXPECT_FALSE(controller.BattleResultAward(0, 1));
    EXPECT_NE(takeBox().find("铜币不足"), std::string::npos);
    hero().ChgCurrency(Money_Gold, 9);
    EXPECT_FALSE(controller.BattleResultAward(0, 1));
    EXPECT_NE(takeBox().find("元宝不足"), std::string::npos);
    battle->freeChests.opened[1] = true;
    battle->freeChests.count = 0;
    EXPECT_FALSE(controller.BattleResultAward(1, 0));
    level.normalSet = {};
    expectRefusal(controller.BattleResultAward(0, 0), "宝箱中没有物品！");
}

TEST_F(HeroInBattle, PaysForAChestOfTheArenaByHisRank) {
    const auto& table = theAtt.table<AthleticsAwardAttribute>();
    ASSERT_GE(table.size(), 55u);
    const std::pair<unsigned, size_t> cases[] = {{0, 0},    {1, 0},    {50, 49},  {51, 50},
                                                 {100, 50}, {101, 51}, {200, 51}, {201, 52},
                                                 {600, 53}, {601, 54}, {~0u, 54}};
    for (const auto& [rank, row] : cases)
        EXPECT_EQ(HeroBattleManager_JJC::GetAwardCustomCoin(rank), unsigned(table.at(row)->customCoin))
            << rank;
}

// ---- the ways out

TEST_F(HeroInBattle, AsksBeforeHeGivesUp) {
    logIn();
    const auto boss = hero().QuerySubject<QXGlobalBossSubject>();
    ASSERT_TRUE(boss);
    const struct {
        stl::shared_ptr<BattleUnitsManager> battle;
        const char* question;
        int request;
    } cases[] = {
        {BattleUnitsManager::make(), "战斗尚未结束\n确定要离开吗？", kLeaveBattle.id},
        {BattleUnitsManager_JJC::make(), "战斗尚未结束，现在离开将视为认输，确定要离开吗？", kSurrender.id},
        {BattleUnitsManager_PK::make(), "战斗尚未结束，现在离开将视为认输，确定要离开吗？", kLeaveBattle.id},
        {BattleUnitsManager_WorldBoss::make(), "战斗尚未结束，再进时将从幽灵状态开始计时，确定要离开吗？",
         kLeaveBattle.id},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.question);
        boss->status = QXGlobalBossSubject::Fighting;
        c.battle->LeaveBattle();
        EXPECT_NE(takeBox(2).find(c.question), std::string::npos);
        EXPECT_EQ(takeRequests(), Ids{});
        c.battle->LeaveBattle();
        takeBox(1);
        EXPECT_EQ(takeRequests(), Ids{c.request});
        c.battle->isOver = true;
        boss->status = QXGlobalBossSubject::Beaten;
        c.battle->LeaveBattle();
        EXPECT_EQ(takeRequests(), Ids{kLeaveBattle.id});
    }
}

TEST_F(HeroInBattle, StaysWithHisChestsWhenHeHasWonWhileHeWasAsked) {
    logIn();
    for (const auto& battle :
         {BattleUnitsManager::make(), stl::shared_ptr<BattleUnitsManager>(BattleUnitsManager_JJC::make())}) {
        battle->LeaveBattle();
        battle->isOver = true;
        takeBox(1);
        EXPECT_EQ(takeRequests(), Ids{});
    }
}

// ---- rivals

TEST_F(HeroInBattle, MeetsARivalWhomTheServerDescribes) {
    logIn();
    const auto duel = BattleUnitsManager_PK::make();
    duel->InitBattle(nullptr, nullptr, kInstance);
    NetPacket_EnterPK_HeroRival message;
    message.rivalName = "Mo";
    message.rivalProfession = 1;
    message.rivalStats[BattleDataExClassify::MaxLife].x = 700;
    message.rivalLife = 300;
    message.rivalX = message.heroX = 500;
    const unsigned skill = theAtt.table<SkillAttribute>().begin()->ID;
    message.rivalSkills = {0, skill, 0, 1, 123456, 0, 2};
    EXPECT_FALSE(duel->InitHeroRival(message)) << "nobody is there";

    const auto rival = QXBattleNpc::make();
    const BattleNpcAttribute placeholder;
    rival->Initialize(&placeholder);
    rival->battleId = 31;
    duel->AddBattleRole(rival, Side::kMonsters);
    rival->battleManager->Initialize(rival.get(), duel, nullptr, false);
    rival->battleManager->autoFight = false;
    const REF figure(new ActionShape);
    rival->SetActionShape(figure.get());
    EXPECT_TRUE(duel->InitHeroRival(message));
    EXPECT_EQ(rival->life, 300);
    EXPECT_EQ(rival->role->Name, "Mo");
    EXPECT_FALSE(rival->IsFaceLeft());
    ASSERT_TRUE(rival->GetConfigSkill(0));
    EXPECT_EQ(rival->GetConfigSkill(0)->skill->ID, skill);
    EXPECT_EQ(rival->skills.all.size(), 1u) << "neither an unknown skill nor half of one";
    const unsigned other = std::next(theAtt.table<SkillAttribute>().begin())->ID;
    message.rivalSkills = {skill, other};
    EXPECT_TRUE(duel->InitHeroRival(message));
    ASSERT_TRUE(rival->GetConfigSkill(1)) << "told without their keys";
    EXPECT_EQ(rival->GetConfigSkill(1)->skill->ID, other);
    message.rivalSkills = {other, skill, 0};
    EXPECT_TRUE(duel->InitHeroRival(message));
    EXPECT_FALSE(rival->GetConfigSkill(1)) << "the first is a key that he doesn't have";

    message.heroX = 300;
    message.rivalLife = 0;
    EXPECT_TRUE(duel->InitHeroRival(message));
    EXPECT_TRUE(rival->IsFaceLeft());
    EXPECT_EQ(rival->life, 700);
    message.rivalProfession = 99;
    EXPECT_FALSE(duel->InitHeroRival(message));

    const auto walks = [&](int id) {
        rival->actionState = ActionState::idle;
        duel->SynPlayerPos(NetPacket_IntIntInt(398, 520, 40, id));
        return rival->actionState == ActionState::moving;
    };
    EXPECT_TRUE(walks(31));
    EXPECT_FALSE(walks(1));
}

// ---- the world boss

TEST_F(HeroInBattle, HauntsTheWorldBossUntilHePays) {
    logIn([](ServerHero& hero) { hero.stored(Money_Gold) = 5; });
    const auto boss = hero().QuerySubject<QXGlobalBossSubject>();
    ASSERT_TRUE(boss);
    boss->status = QXGlobalBossSubject::Fighting;
    const auto field = BattleUnitsManager_WorldBoss::make();
    auto& controller = enter<HeroBattleManager_Boss>(field);
    field->OnEnterScene();
    EXPECT_EQ(takeRequests(), Ids{kBossFightEntered.id});
    EXPECT_FALSE(controller.TestBeAtkBySkill(&blow));
    controller.Revive();
    const std::string question = takeBox(1);
    EXPECT_NE(question.find("是否花费5元宝立即进入战斗?"), std::string::npos) << question;
    EXPECT_EQ(takeRequests(), Ids{kRevive.id});
    controller.OnRevive();
    controller.Revive();
    EXPECT_EQ(takeToast(), "你已经进入战斗了");
    EXPECT_TRUE(controller.TestBeAtkBySkill(&blow));

    controller.OnDead();
    boss->reviveReady = true;
    controller.Revive();
    EXPECT_EQ(takeRequests(), Ids{kRevive.id}) << "for free";
    controller.OnRevive();
    controller.OnDead();
    EXPECT_FALSE(boss->reviveReady);
    controller.Revive();
    controller.OnRevive();
    takeBox(1);
    EXPECT_EQ(takeRequests(), Ids{}) << "he has risen while he was asked";
    controller.OnDead();
    hero().ChgCurrency(Money_Gold, 4);
    controller.Revive();
    takeBox(1);
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_NE(takeBox().find("元宝不足"), std::string::npos);
}

TEST_F(HeroInBattle, AndTheWorldBossReachEachOtherAnywhere) {
    logIn();
    beginOnGround();
    battle = BattleUnitsManager_WorldBoss::make();
    auto& controller = enter<HeroBattleManager_Boss>();
    const auto boss = fighter(Side::kMonsters, {900, 9}, {.classify = 5}), ally = fighter(Side::kPlayers, {}),
               saved = fighter(Side::kPlayers, {}, {.classify = 13});
    hero().cell = {1, 1};
    ground->PlaceUnit(saved, "role/bandit/figure.act", {500, 100});
    loadPictures();
    ASSERT_TRUE(saved->AddEffect("shell", "t/none.tpxml", EffectPlace::Foot, 0));
    const auto skill = own(blow);
    ASSERT_EQ(controller.CastSkill(skill), Cast_Started);
    controller.SkillAttack(skill);
    EXPECT_LT(boss->life, 1000);
    EXPECT_EQ(sent(kReportHits)->hits.size(), 1u);

    const auto rage = learn(*boss, blow);
    boss->battleManager->SkillAttack(rage);
    EXPECT_EQ(hero().life, 1) << "only the server kills";
    EXPECT_EQ(ally->life, 1);
    EXPECT_EQ(saved->life, 1000);
}

}  // namespace
}  // namespace Tarnhold
