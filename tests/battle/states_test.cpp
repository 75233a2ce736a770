// Buffs from the server, and the states that the fight puts on a unit.
#include "Classes/att/buff_attribute.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_boss.h"
#include "tests/battle/battle_test.h"

namespace Tarnhold {
namespace {

using enum BattleDataExClassify;

class Buffs : public BattleTest {
protected:
    // The rows are written before BattleTest::SetUp, so that the table is there when the battle is
    // set up. The listener comes after the unit, so events starts with what the test itself
    // causes.
    void SetUp() override {
        std::string rows = "<t>";
        const char* parts[] = {
            "<E Classify='12' value='100'/>",
            "<E Classify='1' value='500'/><E Classify='2' value='10;500'/>",
            "<E Classify='50' value='10;100'/><E Classify='101'/>",
            "<E Classify='53' value='0;-200'/><E Classify='55' value='7'/>",
            "<E Classify='49' value='9;9'/><E Classify='56' value='9;9'/>",
        };
        for (int id = 1; const char* part : parts) {
            // The ID supplies the last digit of the Guid, which leaves room for nine rows; a tenth
            // would make it too long.
            rows += "<item ID='" + std::to_string(id) + "' Guid='00000008-0000-0000-0000-00000000000" +
                    std::to_string(id) + "'>" + part + "</item>";
            ++id;
        }
        writeContent("db/buffattribute.xml", rows + "</t>");
        BattleTest::SetUp();
        unit = fighter(Side::kMonsters, {}, {.life = 1000, .attack = 200});
        manager = unit->battleManager.get();
        manager->event += [this](BattleEvent what, int value) {
            events += std::to_string(int(what)) + ":" + std::to_string(value) + ";";
        };
    }
    void TearDown() override {
        unit = nullptr;
        BattleTest::TearDown();
    }
    // Goes the way of a server message. The key names this one buff on the unit and is what
    // BuffCount asks for later; the record is the row of the table.
    void add(unsigned key, unsigned record, unsigned count = 0) {
        NetPacket_BattleBuffAdd message;
        message.key = key;
        message.unit = unit->battleId;
        message.buffId = record;
        message.count = count;
        battle->AddBuff(message);
    }
    int figure(BattleDataExClassify stat) const { return unit->GetBattleDataWithBuff(stat); }

    Fighter unit;
    BattleManager* manager = nullptr;
    std::string events;
};

TEST_F(Buffs, AddUpAndGoWhenTheirCountIsNothing) {
    add(70, 1);
    EXPECT_EQ(figure(Strenth), 100);
    // A hundred points of Strenth bring 150 damage on top of 200 and 200 life on top of 1000.
    EXPECT_EQ(std::tuple(figure(PhysicDamage), figure(PhysicDefence), figure(MaxLife)),
              std::tuple(350, 40, 1200));
    add(71, 3);
    // The pair 10;100 is an amount and a share in thousandths. The share is taken from the unit's
    // own 200, which gives 20, and not from the 350 it has with the first buff, which would give
    // 35.
    EXPECT_EQ(figure(PhysicDamage), 200 + 150 + 10 + 20);
    EXPECT_TRUE(manager->IsSuperMan());
    add(72, 4, 3);
    // Thousandths again: -200 takes a fifth from 1000. The count of 3 does not multiply the
    // effect, or 400 would be left.
    EXPECT_EQ(unit->GetSecialBattleDataWithBuff(BattleDataExClassify(BuffEffect_SkillCooldown), 1000), 800);
    EXPECT_EQ(unit->GetSecialBattleDataWithBuff(BattleDataExClassify(BuffEffect_SkillStiff), 10), 17);
    EXPECT_EQ(manager->buffs.back().count, 3u);
    // No row has the ID 99. Five messages leave four buffs, and yet event 3:1 is heard five times.
    add(73, 99);
    add(74, 5);
    EXPECT_EQ(manager->buffs.size(), 4u);
    EXPECT_EQ(std::exchange(events, {}), "3:1;3:1;3:1;3:1;3:1;");

    battle->BuffCount(unit->battleId, 72, 2);
    EXPECT_EQ(manager->buffs[2].count, 2u);
    battle->BuffCount(unit->battleId, 71, 0);
    // Removing the same key again finds nothing and stays silent, hence two events for three
    // calls.
    battle->BuffCount(unit->battleId, 71, 0);
    EXPECT_EQ(events, "3:2;3:0;");
    EXPECT_FALSE(manager->HasBuff(71) || manager->IsSuperMan());
    EXPECT_EQ(figure(PhysicDamage), 350);
}

TEST_F(Buffs, ANewMaximumFillsALivingUnitUp) {
    unit->life = 10;
    unit->mana = 5;
    add(70, 2);
    // The row adds 500 life, and 10 plus half to the mana: 100 + 10 + 50 = 160. The new maximum
    // fills both up, from 10 and from 5.
    EXPECT_EQ(std::pair(unit->life, unit->mana), std::pair(1500, 160));
    unit->AddLife(1);
    EXPECT_EQ(unit->life, 1500);
    unit->life = 1400;
    unit->AddLife(300);
    EXPECT_EQ(unit->life, 1500);
    unit->life = 10;
    // This buff leaves the maximum as it is, so the life of 10 is not filled up.
    add(71, 3);
    EXPECT_EQ(unit->life, 10);
    // A falling maximum fills up too: from 10 the life goes to the full 1000.
    battle->BuffCount(unit->battleId, 70, 0);
    EXPECT_EQ(unit->life, 1000);
    add(72, 2);
    // Losing the buff changes the maximum again, and filling up must not bring the dead back to
    // life.
    unit->SetDead();
    battle->BuffCount(unit->battleId, 72, 0);
    EXPECT_TRUE(unit->IsDead());
}

TEST_F(Buffs, TheDynastysReplaceAllFigures) {
    NetPacket_Enter_Dynasty_UpdataBuff message;
    message.life = 333;
    message.stats[Dexterity] = {10, 0};
    manager->UpdataBuff(message);
    // Ten points of Dexterity raise the maximum by 80. The life is the message's 333 and not the
    // new maximum, so it has to be set after any filling up.
    EXPECT_EQ(std::pair(figure(MaxLife), unit->life), std::pair(1080, 333));
}

// ---- states

using States = Buffs;

// Each of c, m, a and p stands for one that can't act, can't move, is in super armour, or can be pushed.
std::string flagsOf(const QXBattleUnit& unit) {
    return std::string(unit.cannotAct ? "c" : "") + (unit.canMove ? "" : "m") +
           (unit.superArmour ? "a" : "") + (unit.hitStunned ? "p" : "");
}

TEST_F(States, BindTheUnitForTheirTime) {
    const struct {
        BattleBuffState state;
        const char* flags;
    } cases[] = {{BattleBuffState_Locked, "cm"},  {BattleBuffState_SuperArmour, "a"},
                 {BattleBuffState_Silenced, "c"}, {BattleBuffState_Pushable, "p"},
                 {BattleBuffState_Immobile, ""},  {BattleBuffState_Untouchable, ""}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.state);
        // A time of 0 adds nothing and says so. Times are given in milliseconds here, while
        // update_Client takes seconds.
        EXPECT_FALSE(manager->AddBattleState(c.state, 0));
        EXPECT_TRUE(manager->AddBattleState(c.state, 500));
        EXPECT_EQ(flagsOf(*unit), c.flags);
        manager->update_Client(0.25f);
        EXPECT_TRUE(manager->HasBattleState(c.state));
        // 250 ms are left at this point. If the 100 replaced them, the state would be gone after
        // the next 125; instead it ends after 250, at exactly nothing left. Quarters and eighths
        // are exact in a float, so no rounding blurs that end.
        EXPECT_TRUE(manager->AddBattleState(c.state, 100)) << "never shortens it";
        manager->update_Client(0.125f);
        EXPECT_EQ(flagsOf(*unit), c.flags);
        manager->update_Client(0.125f);
        EXPECT_FALSE(manager->HasBattleState(c.state));
        EXPECT_EQ(flagsOf(*unit), "");
        manager->AddBattleState(c.state, 250);
        EXPECT_TRUE(manager->HasBattleState(c.state)) << "again";
        manager->update_Client(0.25f);
        manager->AddBattleState(c.state, QXBattleStateUnit::kForEver);
        manager->update_Client(1000);
        EXPECT_TRUE(manager->HasBattleState(c.state));
        manager->RemoveBattleState(c.state);
        EXPECT_FALSE(manager->HasBattleState(c.state));
        // Puts the flags back, so that the next case starts from a unit that nothing binds.
        unit->resetAtt();
    }
}

TEST_F(States, OfOneKindMindTheOthers) {
    manager->autoFight = false;
    manager->AddBattleState(BattleBuffState_Silenced, 200);
    manager->AddBattleState(BattleBuffState_Locked, 300);
    // The silence is over after 200 ms but the lock lasts for 300, and both forbid to act. The end
    // of one must not free what the other still holds, and the event comes once, with the last of
    // them.
    manager->update_Client(0.25f);
    EXPECT_EQ(flagsOf(*unit), "cm");
    EXPECT_EQ(events, "");
    manager->update_Client(0.1f);
    EXPECT_EQ(flagsOf(*unit), "");
    EXPECT_EQ(events, "7:0;");

    for (const auto& [type, seconds] : {std::pair{UnitType::Monster, 1}, {UnitType::Hero, 2}}) {
        unit->unitType = type;
        manager->AddBattleState(BattleBuffState_Knocked, 100, &blow);
        manager->update_Client(0.1f);
        EXPECT_TRUE(manager->HasBattleState(BattleBuffState_KnockGuard));
        // The guard follows the knock of 100 ms. For a monster it still stands 0.8 s later and is
        // gone at 1 s, for a hero 1.8 and 2 s.
        manager->update_Client(float(seconds) - 0.2f);
        EXPECT_EQ(flagsOf(*unit), "a");
        manager->update_Client(0.2f);
        EXPECT_EQ(flagsOf(*unit), "");
    }
}

TEST_F(States, MayHaveUpToFiftyLayers) {
    const auto shell = BattleBuffState_Shell;
    EXPECT_FALSE(manager->DelBattleStateStack(shell));
    manager->AddBattleState(shell, QXBattleStateUnit::kForEver);
    // The time of 0 is no hindrance here, as the state is already there and gains layers. The cap
    // must hold even for ~0u, where adding one more would wrap round to 0: exactly 50 layers can
    // be taken off, and the state goes with the last.
    manager->AddBattleState(shell, 0, nullptr, ~0u);
    for (int i = 0; i < 50; ++i) {
        EXPECT_TRUE(manager->HasBattleState(shell));
        EXPECT_TRUE(manager->DelBattleStateStack(shell));
    }
    EXPECT_FALSE(manager->HasBattleState(shell) || manager->DelBattleStateStack(shell));
}

}  // namespace
}  // namespace Tarnhold
