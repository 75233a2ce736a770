// The object tree, and fighters without a map: life, figures, delayed steps, skills and definitions.
#include <climits>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/monster_show_attribute.h"
#include "Classes/battle/battle_manager_player.h"
#include "Classes/battle/battle_manager_worldboss.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/netpkt/packet.h"
#include "Classes/unit/qx_battlenpc.h"
#include "Classes/unit/qx_playerunit.h"
#include "tests/game/game_test.h"

namespace Tarnhold {
namespace {

using Stat = BattleDataExClassify;

// What has happened, each with a semicolon after it.
std::string notes;

// The semicolon closes each entry, so expected strings can be compared whole and an empty result
// means nothing happened.
void note(const std::string& what) {
    notes += what + ";";
}

// Empties the log as it returns it, so an expectation sees just what came after the previous call.
// Called as a bare statement, it throws away what the setup noted.
std::string takeNotes() {
    return std::exchange(notes, {});
}

// ---- the object tree

struct NotingNode : QXNode {
    explicit NotingNode(std::string name) : name(std::move(name)) {}

    void update(float dt) override {
        // The base update walks the children first, so a parent's name comes after those of its
        // children. It can also end this node, hence the check of the life state before noting.
        QXNode::update(dt);
        if (get_LifeState() == LifeState::alive) note(name);
        if (onUpdate) onUpdate();
    }
    void OnDestroy() override {
        note(name + " destroyed");
        QXNode::OnDestroy();
    }
    void OnFinalDestroy() override {
        note(name + " ended");
        QXNode::OnFinalDestroy();
    }
    // The cast holds because the nodes put into these trees are NotingNodes; another kind of child
    // would make it undefined.
    void OnDelChild(QXNode* child) override { note(static_cast<NotingNode*>(child)->name + " left"); }

    // The local pointer is gone on return, so the tree alone owns the child. The raw pointer
    // handed back is good only until the child leaves its parent.
    NotingNode* add(const char* childName) {
        const auto child = stl::shared_ptr<NotingNode>::make(childName);
        EXPECT_TRUE(AddChild(child));
        return child.get();
    }

    std::string name;
    std::function<void()> onUpdate;
};

TEST(ObjectTree, ADestroyedNodeEndsInItsParentsNextUpdate) {
    NotingNode root("root");
    NotingNode* a = root.add("a");
    a->add("a1");
    root.add("b");
    takeNotes();
    root.update(0);
    // Children are walked from the newest to the oldest: b was added last and comes first, and a1
    // comes before its parent a.
    EXPECT_EQ(takeNotes(), "b;a1;a;root;");

    a->Destroy();
    // A second Destroy adds no note. The first one has already marked the whole subtree, from the
    // top down, but nothing leaves the tree before the parent's update.
    a->Destroy();
    EXPECT_EQ(takeNotes(), "a destroyed;a1 destroyed;");
    root.update(0);
    EXPECT_EQ(takeNotes(), "b;a ended;a1 ended;a left;root;");

    // The root has no parent to end it, so its own update does, taking b along. The second update
    // of the dead root must stay silent.
    root.Destroy();
    root.update(0);
    root.update(0);
    EXPECT_EQ(takeNotes(), "root destroyed;b destroyed;root ended;b ended;");
    EXPECT_EQ(root.get_LifeState(), QXObject::LifeState::dead);
    EXPECT_TRUE(root.get_Children().empty());
}

TEST(ObjectTree, AChildHasOneParentAndMayBeDeletedInTheMiddleOfAWalk) {
    NotingNode root("root"), other("other");
    root.add("c");
    NotingNode* b = root.add("b");
    NotingNode* a = root.add("a");
    EXPECT_FALSE(root.AddChild(nullptr));
    EXPECT_FALSE(other.AddChild(a->self<QXNode>()));
    // Deleting a node that is not a child changes nothing: a still gets its update under root
    // below.
    other.DeleteChild(a);

    // Runs inside root's walk, with a first and b next in line. Both leave at once, b without its
    // update, while c still gets its turn. The lambda belongs to a, so the walk has to keep a
    // alive until it returns.
    a->onUpdate = [&] {
        root.DeleteChild(a);
        root.DeleteChild(b);
    };
    takeNotes();
    root.update(0);
    EXPECT_EQ(takeNotes(), "a;a left;b left;c;root;");

    // Clearing destroys and ends the child without telling the parent that it left; DeleteChild
    // above did the opposite.
    root.ClearAllChild();
    EXPECT_EQ(takeNotes(), "c destroyed;c ended;");
}

TEST(UnitRandom, OnlyTheSeedMovesOn) {
    // A fresh generator has a fixed seed, so both the first result and the seed after it are
    // pinned. A change to the start or to the step shows here.
    MyRand rand;
    EXPECT_EQ(rand.Rand1000(), 0);
    EXPECT_EQ(rand.GetSeed(), 3536508795u);
}

// ---- fighters

class FighterTest : public GameStartTest {
protected:
    // 1 begins a combo with 2 and may have 5 attached; 3 is its second level; 6 is the second level of 5.
    void SetUp() override {
        std::string skills = "<table>";
        // Each entry finishes an item tag that the loop below opens, and its place gives the ID,
        // starting at 1. The first has a child element and so closes itself with a full end tag.
        // Its 40 comes back later as the attachValue of skill 5.
        const std::string more[] = {
            R"(TriggerSkill=")" + guid(2) + R"(" TriggerList="40*)" + guid(5) + R"(;"><seg D="100"/></item>)",
            "/>",
            R"(Lv1=")" + guid(1) + R"("/>)",
            R"(Classify="2" Lv1=")" + guid(4) + R"("/>)",
            R"(Classify="2" Lv1=")" + guid(5) + R"("/>)",
            R"(Classify="2" Lv1=")" + guid(5) + R"("/>)",
        };
        for (int id = 1; const std::string& rest : more) {
            skills += R"(<item ID=")" + std::to_string(id) + R"(" Guid=")" + guid(id) + "\" " + rest;
            ++id;
        }
        // Written before the launch, so that the table is in place when the game starts.
        writeContent("db/skillattribute.xml", skills + "</table>");
        ASSERT_TRUE(launch());

        record.stats[Stat::MaxLife].x = 1000;
        record.stats[Stat::MaxMana].x = 100;
        monster->event += [](QXBattleUnit*, BattleUnitEvent what, long long value) {
            // Indexed by the event's number, so the order here has to follow BattleUnitEvent.
            const char* names[] = {"life ", "mana ", "visible "};
            note(names[int(what)] + std::to_string(value));
        };
        ASSERT_TRUE(monster->Initialize(&record));
        monster->resetAtt();
        // Tests begin with an empty log, life 1000 and mana 100.
        takeNotes();
    }

    // Fits one digit only: an id of 10 would make the last group thirteen digits long.
    static std::string guid(int id) { return "00000007-0000-0000-0000-00000000000" + std::to_string(id); }
    static const SkillAttribute* skill(unsigned id) { return theAtt.table<SkillAttribute>().find(id); }
    // The skills on the five keys, 0 for none.
    static std::vector<unsigned> keysOf(const SkillSet& skills) {
        std::vector<unsigned> ids;
        for (const auto& key : skills.keys) {
            // A key never filled and a key whose skill is gone both show as 0.
            ids.push_back(key.expired() ? 0 : key.lock()->skill->ID);
        }
        return ids;
    }
    // Reads all but the kind byte.
    static int read(QXBattleUnit& unit, const Bytes& definition) {
        // The stream expects a packet, so room for a header goes in front of the payload. The
        // definition must hold at least its kind byte, since the copy starts one past the
        // beginning.
        Bytes frame(sizeof(Iocp::NetHeader));
        frame.insert(frame.end(), definition.begin() + 1, definition.end());
        NetReadStream in(frame.data(), unsigned(frame.size()));
        return unit.ReadBattleUnitDefine(in);
    }
    static Bytes write(QXBattleUnit& unit) {
        Bytes bytes;
        NetWriteStream out(bytes);
        unit.WriteBattleUnitDefine(out);
        return bytes;
    }

    // The monster keeps its own copy, so a change here reaches it only through another Initialize
    // or ReInitByAtt.
    BattleNpcAttribute record;
    stl::shared_ptr<QXBattleNpc> monster = QXBattleNpc::make();
};

TEST_F(FighterTest, LifeAndManaStayWithinTheirBounds) {
    // The event carries the change asked for, not the one that took effect: 950 plus 100 stops at
    // 1000 but notes "life 100". The two extreme values check that the sum does not overflow
    // before it is clamped.
    const struct {
        unsigned before;
        long long change;
        int after;
    } cases[] = {{950, 100, 1000}, {30, -50, 0}, {500, 0, 500}, {500, LLONG_MAX, 1000}, {500, LLONG_MIN, 0}};
    for (const auto& [before, change, after] : cases) {
        monster->life = int(before);
        EXPECT_TRUE(monster->AddLife(change));
        EXPECT_EQ(monster->life, after) << change;
        EXPECT_EQ(takeNotes(), "life " + std::to_string(change) + ";");
    }
    // The last case left life at 0, and a dead unit refuses both changes without an event. SetLife
    // below is what brings it back.
    EXPECT_FALSE(monster->AddLife(10));
    EXPECT_FALSE(monster->AddMana(-10));
    EXPECT_EQ(takeNotes(), "");

    monster->SetLife(40);
    // Mana events carry the real change, unlike life events: from 100 it falls to 70, stays, rises
    // by 30 to the full 100, then drops by 100 to 0.
    for (int change : {-30, 0, INT_MAX, INT_MIN}) {
        EXPECT_TRUE(monster->AddMana(change));
    }
    monster->SetDead();
    EXPECT_EQ(takeNotes(), "life 40;mana -30;mana 0;mana 30;mana -100;life -40;");
}

TEST_F(FighterTest, OnlyAWoundMakesItCryOut) {
    writeContent("cry.wav", "x");
    monster->role->hitSound = "cry.wav";
    app().canPlaySound = true;
    app().effectHistory.clear();
    // Neither a change of zero nor healing plays the sound; the first negative change does.
    monster->AddLife(0);
    monster->AddLife(5);
    EXPECT_EQ(app().effectHistory.size(), 0u);
    monster->AddLife(-5);
    EXPECT_EQ(app().effectHistory.size(), 1u);
}

TEST_F(FighterTest, AResetFillsItUpAndFreesIt) {
    monster->cannotAct = true;
    monster->canMove = false;
    monster->mana = 1;
    // The life passed in is taken as it is, even above the maximum of 1000, while mana goes back
    // to its maximum of 100.
    monster->ResetAtt(5000);
    EXPECT_EQ(takeNotes(), "life 0;mana 0;");
    EXPECT_EQ(std::tuple(monster->life, monster->mana, monster->cannotAct, monster->canMove),
              std::tuple(5000, 100, false, true));

    // Classify 5 picks another controller in Initialize, but ReInitByAtt takes the new figures and
    // keeps the controller it has.
    const auto controller = monster->battleManager;
    record.stats[Stat::MaxLife].x = 70;
    record.classify = 5;
    EXPECT_EQ(monster->GetBattleDataWithBuff(Stat::MaxLife), 1000) << "it has its own copy";
    EXPECT_FALSE(monster->ReInitByAtt(nullptr, 0));
    EXPECT_TRUE(monster->ReInitByAtt(&record, 0));
    EXPECT_EQ(monster->life, 70);
    EXPECT_EQ(monster->battleManager, controller);
}

TEST_F(FighterTest, BuffsCountWhileItHasAController) {
    BattleData_Buff& buffs = monster->battleManager->buffData;
    // The first number is added, 1000 + 25 = 1025; the 500 does not count in this getter.
    buffs.stats[Stat::MaxLife] = {25, 500};
    buffs.special = {{{0, -200}, {}, {100, 500}}};
    for (auto [stat, figure] : {std::pair(0, 0), {1, 1025}, {2, 100}, {15, 0}, {-1, 0}}) {
        EXPECT_EQ(monster->GetBattleDataWithBuff(Stat(stat)), figure) << stat;
    }
    // From 53 to 55 the three special entries apply, first number added and second in thousandths:
    // 53 gives 1000 less 200, and 55 gives (1000 + 100) * 1.5 = 1650. From 50 to 52 the base comes
    // back unchanged, and outside 50 to 55 the result is 0.
    for (auto [stat, figure] : {std::pair(49, 0), {50, 1000}, {52, 1000}, {53, 800}, {55, 1650}, {56, 0}}) {
        EXPECT_EQ(monster->GetSecialBattleDataWithBuff(Stat(stat), 1000), figure) << stat;
    }

    EXPECT_TRUE(monster->updateBattle(0));
    monster->battleManager->finished = true;
    EXPECT_FALSE(monster->updateBattle(0));

    // Destroy only marks the unit; the update ends it and takes the controller away. From then on
    // the plain figure is 0 and the special one is the untouched base, yet life can still be
    // changed.
    monster->Destroy();
    monster->update(0);
    EXPECT_FALSE(monster->updateBattle(0));
    EXPECT_EQ(monster->GetBattleDataWithBuff(Stat::MaxLife), 0);
    EXPECT_EQ(monster->GetSecialBattleDataWithBuff(Stat(53), 1000), 1000);
    EXPECT_TRUE(monster->AddLife(5));
}

// ---- steps

struct NotingStep : Cloneable<NotingStep, SkillActionAtt> {
    // Claims both sides, so one step type serves attacks and damage alike.
    bool IsAttackerAction() const override { return true; }
    bool IsTargeterAction() const override { return true; }
    // Such a step runs only when Show_AddAttackUnit is told true, which is why the first blow
    // below gives no "on hit".
    bool IsAttackedTarget() const override { return name == "on hit"; }
    bool knocksToPoint() const override { return name == "knock"; }

    void OnCast(QXBattleUnit* unit, const SkillAttribute*) const override {
        note(name);
        // Kills the unit while its list of steps is being walked.
        if (name == "die") unit->SetDead();
    }
    void OnAttack(QXBattleUnit*, const SkillSegmentAttribute*, engine::Point from, bool) const override {
        // Notes the place passed in, which shows whether it was taken when the blow was added or
        // when the step ran.
        note(name + " from " + std::to_string(int(from.x)));
    }
    void OnDamage(QXBattleUnit*, int damage, int, int, float x, float) const override {
        note(name + " " + std::to_string(damage) + " to " + std::to_string(int(x)));
    }

    std::string name;
};

SkillSegmentAction step(const char* name, unsigned delay) {
    REF action(new NotingStep);
    action->name = name;
    action->delay = delay;
    return {action};
}

TEST_F(FighterTest, AStepRunsInTheFirstUpdateAfterItsDelay) {
    SkillAttribute spell;
    // The empty entry in the list has no action and has to be skipped.
    spell.castActions = {step("late", 250), {}, step("now", 0), step("also late", 250)};
    SkillSegmentAttribute blow;
    blow.actions = {step("on hit", 0), step("swing", 125)};

    monster->Show_AddCastSkillUnit(&spell);
    // The unit moves between the blows, and each swing must remember its own start: 10 for the
    // first, 20 for the second.
    monster->set_Location({10, 0}, false, false);
    monster->Show_AddAttackUnit(&blow, false);
    monster->set_Location({20, 0}, false, false);
    monster->Show_AddAttackUnit(&blow, true);
    // Steps without delay run as they are added, before any update. The others need an update
    // after the one that reaches their delay: 125 ms is reached by the first and run by the
    // second, 250 ms is reached by the second and run by the third. 0.125 is exact in binary, so
    // no rounding blurs this.
    for (const char* expected :
         {"now;on hit from 20;", "", "swing from 10;swing from 20;", "late;also late;", ""}) {
        EXPECT_EQ(takeNotes(), expected);
        monster->updateActionShow(0.125f);
    }
}

TEST_F(FighterTest, ADeathInTheMiddleOfTheStepsLeavesOnlyItsWounds) {
    SkillAttribute spell;
    // The death drops the cast step after it and the waiting attack step, but the damage already
    // dealt is still shown.
    spell.castActions = {step("die", 100), step("never", 100)};
    SkillSegmentAttribute blow;
    blow.actions = {step("blow", 100)};
    monster->Show_AddCastSkillUnit(&spell);
    monster->Show_AddAttackUnit(&blow, true);
    monster->Show_AddDamageUnit(&blow, 7, 0, nullptr, 0);
    monster->updateActionShow(1);
    monster->updateActionShow(1);
    EXPECT_EQ(takeNotes(), "die;life -1000;blow 7 to 0;");
}

TEST_F(FighterTest, WithoutGroundAKnockEndsAtTheAttacker) {
    SkillSegmentAttribute blow;
    blow.origin = 2;
    blow.actions = {step("knock", 0)};
    // Never initialized; its location is all the knock needs. With no map to measure on, the end
    // point is the attacker's x, 300.
    const auto attacker = QXBattleNpc::make();
    attacker->set_Location({300, 0}, false, false);
    monster->Show_AddDamageUnit(&blow, 7, 0, attacker.get(), 0);
    EXPECT_EQ(takeNotes(), "knock 7 to 300;");
}

TEST_F(FighterTest, AnEntranceHidesItUntilItsTimeIsOver) {
    struct Roar : Cloneable<Roar, MonsterShowActionAtt> {
        void OnShow(QXBattleUnit*) const override { note("roar " + std::to_string(delay)); }
    };
    MonsterShowAttribute show;
    // The actions at 0 and 1000 ms fit in; the one at 2000 ms lies beyond the end and must never
    // run.
    show.duration = 1500;
    for (unsigned delay : {0, 1000, 2000}) {
        show.actions.push_back({REF(new Roar)});
        show.actions.back().action->delay = delay;
    }

    // Played twice to show that the first run leaves nothing behind. The 1500 ms are reached by
    // the third update of half a second, and the fourth resets life and mana and makes the unit
    // visible again.
    for (int time = 0; time < 2; ++time) {
        monster->BattleShow_AddUnit(&show);
        for (const char* expected :
             {"visible 0;", "roar 0;", "", "roar 1000;", "life 0;mana 0;visible 1;", ""}) {
            EXPECT_EQ(takeNotes(), expected);
            monster->updateActionShow(0.5f);
        }
    }
}

// ---- skills

TEST_F(FighterTest, TheRecordChoosesTheControllerAndTheFirstFiveSkills) {
    // Only the first five entries count. The unknown 9 still uses up its key, leaving it empty,
    // and 4 and 5 come too late.
    for (int id : {1, 9, 3, 1, 2, 4, 5}) {
        record.skills.push_back(_String2Guid(guid(id).c_str()));
    }
    record.classify = 5;
    monster->Initialize(&record);
    EXPECT_TRUE(dynamic_cast<BattleManager_WorldBoss*>(monster->battleManager.get()));
    EXPECT_EQ(keysOf(monster->skills), (std::vector<unsigned>{1, 0, 3, 1, 2}));
    // Skill 1 sits on keys 0 and 3, and a search by ID finds the later one.
    EXPECT_EQ(monster->GetSkillUnit(1u), monster->GetConfigSkill(3));
    EXPECT_EQ(monster->GetSkillUnit(skill(3)), monster->GetConfigSkill(2));
    EXPECT_FALSE(monster->GetSkillUnit(4u));
    EXPECT_FALSE(monster->GetConfigSkill(5));
    EXPECT_EQ(monster->GetConfigSkill(0)->get_Owner(), monster);

    // The skills know their owner and the unit holds its skills, so this checks that they do not
    // keep each other alive once the last outside pointer is replaced.
    const stl::weak_ptr<QXBattleNpc> watcher = monster;
    record.classify = 13;
    monster = QXBattleNpc::make();
    EXPECT_TRUE(watcher.expired());
    monster->Initialize(&record);
    EXPECT_TRUE(dynamic_cast<BattleManager_Player*>(monster->battleManager.get()));
    EXPECT_TRUE(monster->skills.all.empty());
}

TEST_F(FighterTest, ARivalGetsItsSkillsOneByOne) {
    EXPECT_FALSE(monster->AddSkill(0, 9, 0));
    // A refused call leaves nothing on key 1, as the list of keys below shows.
    EXPECT_FALSE(monster->AddSkill(1, 1, 2)) << "no support skill";
    EXPECT_FALSE(monster->AddSkill(1, 1, 4)) << "not one of its own";
    EXPECT_TRUE(monster->AddSkill(2, 1, 5));
    // Key 7 is outside the five, so the skill is learned without a key and is found by ID only.
    EXPECT_TRUE(monster->AddSkill(7, 2, 0));
    EXPECT_EQ(keysOf(monster->skills), (std::vector<unsigned>{0, 0, 1, 0, 0}));
    EXPECT_TRUE(monster->GetSkillUnit(2u));
    EXPECT_TRUE(monster->GetSkillUnit(5u));

    const auto blow = monster->GetSkillUnit(1u);
    EXPECT_EQ(std::pair(blow->GetAttachSkillId(), blow->attachValue), std::pair(5u, 40));
    // Skill 6 is a level of 5, so it takes over the 40 listed for 5.
    EXPECT_TRUE(blow->SetAttachSkill(6));
    EXPECT_EQ(std::pair(blow->GetAttachSkillId(), blow->attachValue), std::pair(6u, 40));
    EXPECT_TRUE(blow->SetAttachSkill(QXSkillUnit::kDetach));
    EXPECT_EQ(blow->GetAttachSkillId(), 0u);
}

TEST_F(FighterTest, AHigherLevelKeepsTheSegmentsAndTheComboOfTheFirst) {
    EXPECT_FALSE(QXSkillUnit::make(1u, nullptr));
    EXPECT_EQ(QXSkillUnit::make(3u, monster)->segmentSource, skill(1));

    const auto blow = QXSkillUnit::make(1u, monster);
    blow->state = QXSkillUnit::CastState::striking;
    blow->cooldown = 2;
    blow->pendingFollowUp = skill(2);
    // With false, only the cast state goes back to idle; the cooldown and the waiting follow-up
    // stay.
    blow->Reset(false);
    EXPECT_EQ(std::tuple(blow->state, blow->cooldown, blow->pendingFollowUp),
              std::tuple(QXSkillUnit::CastState::idle, 2.0f, skill(2)));

    // Skill 3 has no segment or combo of its own and borrows both from skill 1, its first level.
    // Unlike Reset(false), this also clears the cooldown and the waiting follow-up.
    EXPECT_TRUE(blow->ReInitByAtt(skill(3)));
    EXPECT_EQ(std::tuple(blow->skill, blow->segmentSource, blow->GetContinuousSkill()),
              std::tuple(skill(3), skill(1), skill(2)));
    EXPECT_EQ(blow->cooldown, -1);
    EXPECT_FALSE(blow->pendingFollowUp);
}

TEST_F(FighterTest, APlayersSkillBringsItsFollowUp) {
    const auto player = QXPlayerUnit::make();
    player->set_Name("nobody");
    // The unknown 9 fails and leaves the role unset, and the same unit can then be initialized
    // properly.
    EXPECT_FALSE(player->Initialize(8, "Lin", 9, 30));
    EXPECT_FALSE(player->role);
    ASSERT_TRUE(player->Initialize(8, "Lin", 2, 30));
    EXPECT_FALSE(player->AddSkill(0, 9));
    EXPECT_TRUE(player->AddSkill(4, 1));
    EXPECT_TRUE(player->AddSkill(5, 3));
    EXPECT_EQ(keysOf(player->skills), (std::vector<unsigned>{0, 0, 0, 0, 1}));
    // The three are 1, its follow-up 2, and 3. Skill 3 leads to 2 as well but adds no second copy,
    // and key 5 lies past the last key.
    ASSERT_EQ(player->skills.all.size(), 3u);
    EXPECT_EQ(player->skills.all[1]->skill, skill(2));
}

// ---- definitions

TEST_F(FighterTest, AUnitIsMadeAnewFromItsDefinition) {
    ASSERT_TRUE(read(*monster, {1, 0x0A}));
    EXPECT_EQ(monster->get_Name(), "截教道人");
    EXPECT_EQ(write(*monster), (Bytes{1, 0x0A}));
    EXPECT_FALSE(read(*monster, {1, 0xFE}));

    const auto player = QXPlayerUnit::make(), copy = QXPlayerUnit::make();
    // Before Initialize there is nothing to describe, so not even the kind byte is written.
    EXPECT_EQ(write(*player), Bytes());
    player->Initialize(8, "Lin", 3, 30);
    // After the kind byte, numbers are written doubled: 3 as 6, 30 as 60, and the name's length of
    // 3 as 6. The first argument, 8, is not part of the definition.
    EXPECT_EQ(write(*player), (Bytes{2, 6, 60, 6, 'L', 'i', 'n'}));
    ASSERT_TRUE(read(*copy, write(*player)));
    EXPECT_EQ(copy->professionRecord, player->professionRecord);
    EXPECT_EQ(write(*copy), write(*player));
    EXPECT_EQ(player->professionRecord->Name, "冥炎");
    EXPECT_FALSE(read(*copy, {2, 0xFE, 60, 0}));
    // Ends after its first number; the read has to report failure instead of running past the end.
    EXPECT_FALSE(read(*copy, {2, 6}));
}

}  // namespace
}  // namespace Tarnhold
