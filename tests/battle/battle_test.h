// A fight without a map or figures: fighters stand on cells, and a test makes up their records.
//
//     const auto wolf = fighter(Side::kMonsters, {12, 4}, {.life = 100});
//     strike(*wolf, skill);
#pragma once

#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/qx_battlenpc.h"
#include "engine/scene.h"
#include "tests/game/lead_hero_test.h"

namespace Tarnhold {

class BattleTest : public LeadHeroTest {
protected:
    using Side = BattleUnitsManager::Side;
    using Fighter = stl::shared_ptr<QXBattleNpc>;
    static constexpr unsigned kInstance = 5;

    struct Figures {
        int life = 1000, attack = 100, defence = 0, critical = 0, stiff = 0;
        int classify = 0;  // of the record: what controls it
        int mana = 100;
    };

    void SetUp() override {
        LeadHeroTest::SetUp();
        battle->InitBattle(nullptr, nullptr, nullptr, kInstance);
        blow.ID = 9;
        blow.cooldown = 30;
        blow.segments.resize(1);
        SkillSegmentAttribute& segment = blow.segments[0];
        segment.delay = 200;
        segment.rangeWidth = segment.rangeHeight = 4;
        segment.hitTimes = 1;
    }
    void TearDown() override {
        battle->Destory();
        ground = nullptr;
        LeadHeroTest::TearDown();
    }

    // From now on fighters stand on ground that reaches from x = 320 to 960.
    void beginOnGround() {
        std::vector<uint8_t> blocked;
        for (int row = 0; row < 24; ++row)
            blocked.insert(blocked.end(), {0xFF, 0x03, 0x00, 0xC0, 0xFF});
        writeContent("t/field.xml",
                     std::string("<Scene Size='1280;768' area='320;0;640;0'><Layer Index='5' Flags='1'/>"
                                 "<Layer Index='4' Flags='1'><walktile Width='40' Height='24'>") +
                         PropertyGridEditor::PropertyConvert<decltype(blocked)>::ToString(blocked).c_str() +
                         "</walktile></Layer></Scene>");
        ground = REF(new SceneWithBattle);
        ground->AttachScene(running<engine::Scene>());
        ASSERT_TRUE(ground->LoadScene("t/field.xml"));
    }
    // That takes a figure, and so does a walk.
    static ActionShape& giveFigure(QXBattleNpc& unit) {
        const REF figure(new ActionShape);
        unit.SetActionShape(figure.get());
        return *figure;
    }
    static void lookLeft(QXBattleNpc& unit) { giveFigure(unit).SetFaceLeft(true); }
    // On the ground, where it can walk.
    void stand(QXBattleNpc& unit, engine::Point at) {
        unit.scene = ground.get();
        giveFigure(unit);
        unit.set_Location(at, true, false);
    }

    Fighter fighter(int side, TPoint<int32_t> cell, const Figures& figures) {
        BattleNpcAttribute record;
        using enum BattleDataExClassify;
        record.stats[MaxLife].x = figures.life;
        record.stats[MaxMana].x = figures.mana;
        record.stats[PhysicDamage].x = figures.attack;
        record.stats[PhysicDefence].x = figures.defence;
        record.stats[Critical].x = figures.critical;
        record.stats[Stiff].x = figures.stiff;
        record.classify = figures.classify;
        auto unit = QXBattleNpc::make();
        unit->Initialize(&record);
        unit->resetAtt();
        unit->scene = ground.get();
        unit->battleId = unsigned(battle->getNewBattleId(side));
        battle->AddBattleRole(unit, side);
        unit->battleManager->Initialize(unit.get(), battle, nullptr, false);
        unit->cell = cell;
        return unit;
    }
    Fighter fighter(int side, TPoint<int32_t> cell) { return fighter(side, cell, {}); }

    // Gives the fighter the skill. The record must outlive the fight.
    static stl::shared_ptr<QXSkillUnit> learn(QXBattleNpc& unit, const SkillAttribute& skill) {
        return unit.skills.add(QXSkillUnit::make(&skill, unit.get_BattleUnitMaster()));
    }

    stl::shared_ptr<BattleUnitsManager> battle = BattleUnitsManager::make();
    REF<SceneWithBattle> ground;
    SkillAttribute blow;  // hits all enemies around its caster once
};

}  // namespace Tarnhold
