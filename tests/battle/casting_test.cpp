// How skills begin, go on and end, for the units that this client plays and for the others.
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/packets_battle.h"
#include "tests/battle/battle_test.h"

namespace Tarnhold {
namespace {

class Casting : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        blow.castTime = 200;
        blow.duration = 500;
        blow.segments[0].delay = 300;
        caster = fighter(Side::kPlayers, {15, 3});
        manager = caster->battleManager.get();
    }
    void TearDown() override {
        caster = nullptr;
        BattleTest::TearDown();
    }
    void pass(float seconds) {
        for (; seconds > 0.001f; seconds -= 0.05f)
            caster->updateBattle(0.05f);
    }

    Fighter caster;
    BattleManager* manager = nullptr;
};

TEST_F(Casting, HoldsTheCasterUntilTheSkillIsOver) {
    const auto wolf = fighter(Side::kMonsters, {16, 3});
    const auto skill = learn(*caster, blow);
    ASSERT_EQ(manager->CastSkill(&blow), Cast_Started);
    EXPECT_EQ(caster->actionState, ActionState::casting);
    EXPECT_EQ(manager->CastSkill(&blow), Cast_CannotAct);
    pass(0.15f);
    EXPECT_EQ(wolf->life, 1000);
    EXPECT_FALSE(caster->superArmour);
    pass(0.1f);
    EXPECT_LT(wolf->life, 1000);
    EXPECT_TRUE(caster->superArmour) << "from the first blow on";
    pass(0.4f);
    EXPECT_TRUE(skill->IsNotUse() && manager->IsCanAction() && !caster->superArmour);
}

// Who only heals strikes none, and others' tables have blows without a length.
TEST_F(Casting, EndsWithTheCastersLockWhenNoBlowTakesTime) {
    const auto skill = learn(*caster, blow);
    for (const size_t blows : {0, 1}) {
        blow.segments.assign(blows, {});
        ASSERT_EQ(manager->CastSkill(&blow), Cast_Started);
        pass(0.4f);
        EXPECT_FALSE(skill->IsNotUse());
        pass(0.2f);
        EXPECT_TRUE(skill->IsNotUse()) << blows;
    }
}

TEST_F(Casting, IsRefusedToGhostsAndToTheDead) {
    learn(*caster, blow);
    EXPECT_EQ(manager->CastSkill(stl::shared_ptr<QXSkillUnit>()), Cast_Refused);
    EXPECT_EQ(takeToast(), "未找到技能");
    EXPECT_EQ(manager->CastSkillByConfigIndex(3), Cast_Refused);
    manager->AddBattleState(BattleBuffState_Untouchable, 1000);
    EXPECT_EQ(manager->CastSkill(&blow), Cast_Refused);
    EXPECT_EQ(takeToast(), "当前无法释放技能");
    manager->RemoveBattleState(BattleBuffState_Untouchable);
    caster->SetDead();
    EXPECT_EQ(manager->CastSkill(&blow), Cast_Refused);
    EXPECT_EQ(caster->actionState, ActionState::idle);
}

TEST_F(Casting, SuperArmourComesWithSomeSkills) {
    for (const auto& [classify, flag, armoured] : {std::tuple{SkillClassify_Active, false, false},
                                                   {SkillClassify_Active, true, true},
                                                   {SkillClassify_Item, false, true},
                                                   {SkillClassify_Famous, false, true}}) {
        blow.classify = classify;
        blow.flagB = flag;
        const auto unit = fighter(Side::kPlayers, {});
        unit->battleManager->CastSkill(learn(*unit, blow));
        EXPECT_EQ(unit->superArmour, armoured) << classify;
    }
}

// 1 leads to 2 and that to 3; each may follow for two seconds after the first.
TEST_F(Casting, AKeyPressedAgainGoesOnWithTheCombo) {
    std::string rows = "<t>";
    for (int id = 1; id <= 3; ++id) {
        const auto guid = [](int number) {
            return "00000007-0000-0000-0000-00000000000" + std::to_string(number);
        };
        rows += "<item ID='" + std::to_string(id) + "' Guid='" + guid(id) + "' Cast='50' Duration='100' " +
                (id < 3 ? "TriggerMSec='1000' TriggerSkill='" + guid(id + 1) + "'" : "") +
                "><seg D='50' HitTimes='1'/></item>";
    }
    writeContent("db/skillattribute.xml", rows + "</t>");
    theAtt.unload();
    for (unsigned id : {1, 2, 3})
        caster->skills.add(QXSkillUnit::make(id, caster));
    caster->skills.putOnKey(0, caster->skills.all[0]);

    const auto press = [&] {
        const int result = manager->CastSkillByConfigIndex(0);
        unsigned cast = 0;
        for (const auto& skill : caster->skills.all) {
            if (!skill->IsNotUse()) cast = skill->skill->ID;
        }
        pass(0.2f);
        return result == Cast_Started ? cast : 0;
    };
    EXPECT_EQ(press(), 1u);
    EXPECT_EQ(press(), 2u);
    EXPECT_EQ(press(), 3u);
    EXPECT_EQ(press(), 1u);
    EXPECT_EQ(press(), 2u);
    pass(1.5f);
    EXPECT_EQ(press(), 1u) << "too late";
    EXPECT_EQ(press(), 2u);
}

TEST_F(Casting, ByOrderOfTheServerAsksNobody) {
    learn(*caster, blow);
    caster->cannotAct = true;
    EXPECT_FALSE(manager->OnServerCastSkill(77));
    EXPECT_TRUE(manager->OnServerCastSkill(9));
    EXPECT_EQ(caster->actionState, ActionState::casting);
    EXPECT_FALSE(manager->HasBattleState(BattleBuffState_Locked));
}

// ---- units that others play

class OthersCasting : public Casting {
protected:
    void SetUp() override {
        Casting::SetUp();
        rival = fighter(Side::kMonsters, {16, 3}, {.classify = 13});
        skill = learn(*rival, blow);
        cast.unit = rival->battleId;
        cast.skillId = blow.ID;
        cast.x = 500;
        cast.seed = 99;
    }
    void TearDown() override {
        rival = nullptr;
        skill = nullptr;
        Casting::TearDown();
    }

    Fighter rival;
    stl::shared_ptr<QXSkillUnit> skill;
    NetPacket_CastSkill_Player cast;
};

TEST_F(OthersCasting, IsShownButHurtsNobody) {
    logIn();
    rival->mana = 0;
    battle->OnPlayerCastSkill(cast);
    EXPECT_EQ(rival->get_Location(), (engine::Point{500, 0}));
    EXPECT_EQ(rival->rand.GetSeed(), 99u);
    EXPECT_TRUE(skill->IsCasting());
    for (int i = 0; i < 5; ++i)
        rival->updateBattle(0.05f);
    EXPECT_TRUE(rival->superArmour);
    EXPECT_EQ(caster->life, 1000);
    EXPECT_EQ(takeRequests(), Ids{});
}

// What was decided elsewhere is not asked again here: the line may have held up the blow before it.
TEST_F(OthersCasting, EndsTheBlowBeforeIt) {
    auto& controller = *rival->battleManager;
    SkillAttribute second = blow;
    second.ID = 10;
    const auto next = learn(*rival, second);
    EXPECT_EQ(controller.OnPlayerCastSkill(9, {}, false), Cast_Started);
    rival->updateBattle(0.3f);
    EXPECT_EQ(controller.OnPlayerCastSkill(10, {}, false), Cast_Started);
    EXPECT_TRUE(skill->IsNotUse() && next->IsCasting());
    skill->cooldown = 1;
    EXPECT_EQ(controller.OnPlayerCastSkill(9, {}, false), Cast_Started);
    EXPECT_EQ(controller.OnPlayerCastSkill(11, {}, false), Cast_Refused);
    EXPECT_TRUE(skill->IsCasting());
}

TEST_F(OthersCasting, IsRefusedToTheDead) {
    auto& controller = *rival->battleManager;
    battle->OnRoleDead(rival->battleId);
    EXPECT_TRUE(rival->IsDead());
    EXPECT_EQ(controller.OnPlayerCastSkill(9, {}, false), Cast_Refused);
    EXPECT_FALSE(controller.TestBeAtkBySkill(nullptr));
    EXPECT_FALSE(controller.finished) << "he may be revived";
}

}  // namespace
}  // namespace Tarnhold
