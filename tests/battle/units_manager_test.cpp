// The container of a battle: who is in it, how it goes on from area to area, and what it makes of messages.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_boss.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/rules/battle_area_effectors.h"
#include "Classes/rules/battle_pass_conditions.h"
#include "Classes/unit/qx_populace_unit.h"
#include "tests/battle/battle_test.h"

namespace Tarnhold {
namespace {

class UnitsManager : public BattleTest {
protected:
    // Steps of a quarter are exact in a float, so 0.75 gives three updates and 1 gives four.
    void updateFor(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.25f)
            battle->update(0.25f);
    }
};

TEST_F(UnitsManager, KnowsEachByItsSideAndNumber) {
    // Asking does not use the number up: the wolf, who comes next, still gets 1. Players are
    // counted from 1001, so a number alone tells the sides apart.
    EXPECT_EQ(battle->getNewBattleId(Side::kMonsters), 1);
    const auto wolf = fighter(Side::kMonsters, {}), fox = fighter(Side::kMonsters, {}),
               player = fighter(Side::kPlayers, {});
    EXPECT_EQ(battle->getNewBattleId(Side::kPlayers), 1002);
    EXPECT_EQ(battle->FindBattleUnit(2, Side::kEitherSide), fox);
    EXPECT_EQ(battle->FindBattleUnit(1001, Side::kEitherSide), player);
    EXPECT_FALSE(battle->FindBattleUnit(1001, Side::kMonsters));
    EXPECT_FALSE(battle->FindBattleUnit(1, 2));
    // A side that does not exist falls back to the monsters' party, both for the units of a side
    // and for its enemies.
    EXPECT_EQ(&battle->getBattleRoleMap(7), &battle->getBattleRoleMap(Side::kMonsters));
    EXPECT_EQ(&battle->getEnemyBattleRoleMap(7), &battle->getBattleRoleMap(Side::kMonsters));

    EXPECT_FALSE(battle->AddBattleRole(nullptr, Side::kMonsters));
    const auto twin = QXBattleNpc::make();
    twin->battleId = 1;
    // The addition to side 3 succeeds but does not hide the wolf, who has the same number among
    // the monsters. In the monsters' own party a unit with a number that is taken replaces the one
    // that had it.
    EXPECT_TRUE(battle->AddBattleRole(twin, 3));
    EXPECT_EQ(battle->FindBattleUnit(1, Side::kEitherSide), wolf);
    EXPECT_TRUE(battle->AddBattleRole(twin, Side::kMonsters));
    EXPECT_EQ(battle->getBattleRoleMap(Side::kMonsters), (BattleUnitsManager::Party{twin, fox}));

    // Number 1 belongs to a monster, and RemovePlayer does not touch monsters.
    EXPECT_FALSE(battle->RemovePlayer(1));
    EXPECT_TRUE(battle->RemoveBattleRole(2, Side::kEitherSide));
    EXPECT_FALSE(battle->FindBattleUnit(2, Side::kEitherSide));
}

TEST_F(UnitsManager, DropsMonstersWhoseDeathHasBeenShown) {
    const auto wolf = fighter(Side::kMonsters, {}), player = fighter(Side::kPlayers, {});
    battle->OnRoleDead(wolf->battleId);
    EXPECT_TRUE(wolf->IsDead());
    // A controller that has finished is not enough to remove a player. The wolf has no figure
    // here, so there is no fall to wait for and he goes with the next update.
    player->battleManager->finished = true;
    battle->update(0.1f);
    EXPECT_FALSE(battle->FindBattleUnit(1, Side::kMonsters));
    EXPECT_TRUE(battle->FindBattleUnit(1001, Side::kPlayers));
}

TEST_F(UnitsManager, LetsAMonsterFallBeforeItGoes) {
    beginOnGround();
    const auto wolf = fighter(Side::kMonsters, {});
    ground->PlaceUnit(wolf, "role/bandit/figure.act", {500, 100});
    loadPictures();
    // With a figure on the map the dead wolf stays in his party until the fall has been played.
    // The update after that takes him out and his figure away, though the test still holds the
    // unit itself.
    battle->OnRoleDead(wolf->battleId);
    battle->update(0.1f);
    frame(0.1f, 4);
    EXPECT_TRUE(battle->FindBattleUnit(1, Side::kMonsters)) << "it still falls";
    frame(0.1f, 4);
    battle->update(0.1f);
    EXPECT_FALSE(battle->FindBattleUnit(1, Side::kMonsters));
    EXPECT_FALSE(wolf->GetActionShape());
}

TEST_F(UnitsManager, HasThePicturesOfLaterWavesReady) {
    BattleSceneAttribute scene;
    // One monster is named twice, and a blank entry follows; preloading has to get past both and
    // still ask for pictures.
    for (unsigned id : {1, 1, 2})
        scene.extraMonsters.push_back(theAtt.table<BattleNpcAttribute>().find(id)->Guid);
    scene.extraMonsters.push_back({});
    battle->InitBattle(nullptr, nullptr, &scene, 1);
    battle->PreloadAllUnitSource();
    EXPECT_GT(picturesPending(), 1);
    loadPictures();
}

// What the server says about units that are not there, are dead, or have no controller changes nothing.
TEST_F(UnitsManager, IgnoresMessagesAboutNobody) {
    const auto mute = fighter(Side::kMonsters, {}), dead = fighter(Side::kMonsters, {});
    mute->battleManager = nullptr;
    dead->SetDead();
    learn(*dead, blow);
    const auto hero = app().leadHero;
    // Nobody has 0, 77 or ~0u, 1 has no controller, and 2 is dead but knows a skill. These cover
    // the ways in which looking up a unit, its controller, a skill or a buff can fail.
    for (unsigned id : {0u, 1u, 2u, 77u, ~0u}) {
        battle->OnServerCastSkill(id, 9);
        battle->OnServerCastSkill(id, 12345);
        battle->OnRoleDead(id);
        battle->BuffCount(id, 4, 0);
        battle->BuffCount(id, 4, ~0u);
        NetPacket_CastSkill_Player cast;
        cast.unit = id;
        cast.skillId = id;
        battle->OnPlayerCastSkill(cast);
        NetPacket_BattleBuffAdd buff;
        buff.unit = id;
        buff.buffId = 123456;
        battle->AddBuff(buff);
    }
    battle->OnHeroCastXPSkill(true);
    battle->UpdataBuff({});
    // Whatever a message might have left half done would show in the updates that follow, so they
    // belong to the check.
    updateFor(1);
    EXPECT_TRUE(dead->IsDead());
}

// ---- its way

TEST_F(UnitsManager, FollowsItsStageFromSceneToScene) {
    BattleStageDLevelAttribute level;
    level.ID = 40;
    level.difficulty = 2;
    level.scenes = {7, 8};
    BattleSceneAttribute first, second, other;
    first.ID = 7;
    second.ID = 8;
    // Before InitBattle there is no stage to ask, and the answers are 0 and an empty text instead
    // of a failure.
    EXPECT_EQ(battle->GetNextBattleSceneId(), 0u);
    EXPECT_EQ(battle->GetSucDescription(1), "");
    battle->InitBattle(nullptr, &level, &first, 3);
    EXPECT_EQ(
        std::tuple(battle->GetBattleStageDLevelId(), battle->GetBattleStageDLevel(), battle->instanceId),
        std::tuple(40u, 2, 3u));
    // The next scene is found by the ID of the present one: 7 is followed by 8 in the list of the
    // level. The first scene has no pass condition, which counts as no time limit.
    EXPECT_EQ(battle->GetNextBattleSceneId(), 8u);
    EXPECT_EQ(battle->GetTimeCondition(), 0u);

    fighter(Side::kMonsters, {});
    fighter(Side::kPlayers, {});
    const REF goal(new BattlePassCondition_TimeLimit);
    goal->seconds = 90;
    second.passCondition = goal;
    // Going on clears the monsters out but keeps the players. 8 is the last in the list, so
    // nothing follows it, and the 90 seconds come from this scene's own condition.
    battle->InitNextScene(nullptr, &second);
    EXPECT_EQ(battle->getBattleRoleMap(Side::kMonsters).size(), 0u);
    EXPECT_EQ(battle->getBattleRoleMap(Side::kPlayers).size(), 1u);
    EXPECT_EQ(battle->GetNextBattleSceneId(), 0u);
    EXPECT_EQ(battle->GetTimeCondition(), 90u);
    // A scene that the level doesn't list has no successor either.
    battle->InitNextScene(nullptr, &other);
    EXPECT_EQ(battle->GetNextBattleSceneId(), 0u);
}

// Notes the areas that were reached.
struct NotingArea : Cloneable<NotingArea, BattleHeroInAreaEffector> {
    // Keeps a pointer to the string and not a string of its own, so that a copy of the effector
    // writes to the same notes. The string has to outlive them.
    explicit NotingArea(unsigned number, std::string& notes) : notes(&notes) { area = number; }
    void OnTrigger(const stl::shared_ptr<BattleUnitsManager>& battle, unsigned reached) const override {
        EXPECT_TRUE(battle);
        *notes += std::to_string(area) + "@" + std::to_string(reached) + ";";
    }
    void fields(XmlFields&) override {}
    std::string* notes;
};

class Areas : public UnitsManager {
protected:
    // The map's areas begin at 320 and 640.
    void begin(std::vector<unsigned> areas) {
        // The ground has to exist before InitBattle is given it. Each number goes into the next
        // slot of the scene, so the order of the list is the order in which the areas come.
        beginOnGround();
        for (size_t i = 0; i < areas.size(); ++i)
            scene.areas[i] = REF(new NotingArea(areas[i], notes));
        battle->InitBattle(ground.get(), nullptr, &scene, 1);
    }
    void heroAt(float x) { app().leadHero->set_Location({x, 100}, false, false); }
    // Lets three updates pass and empties the notes, so each check sees just what has been reached
    // since the one before.
    std::string afterHalfASecond() {
        updateFor(0.75f);
        return std::exchange(notes, {});
    }

    BattleSceneAttribute scene;
    std::string notes;
};

TEST_F(Areas, CallTheirMonstersWhenTheHeroReachesThem) {
    logIn();
    begin({1, 2});
    EXPECT_EQ(afterHalfASecond(), "") << "nobody is there yet";
    battle->set_HeroOwner(app().leadHero);
    heroAt(319);
    EXPECT_EQ(afterHalfASecond(), "");
    // The border belongs to the area: 319 reaches nothing, 320 does.
    heroAt(320);
    EXPECT_EQ(afterHalfASecond(), "1@1;");
    battle->DealAfterSynchFlashMonsters();
    heroAt(639);
    EXPECT_EQ(afterHalfASecond(), "");
    heroAt(700);
    EXPECT_EQ(afterHalfASecond(), "2@2;");
    battle->DealAfterSynchFlashMonsters();
    // One call more than there are areas; past the last there is nothing to reach.
    battle->DealAfterSynchFlashMonsters();
    EXPECT_EQ(afterHalfASecond(), "");
}

TEST_F(Areas, MayShareAPlaceOrLieOffTheMap) {
    logIn();
    begin({1, 1});
    // No hero has been set, so nobody walks here. After the call the second area, which has the
    // same number as the first, counts as reached, and just once.
    battle->DealAfterSynchFlashMonsters();
    EXPECT_EQ(afterHalfASecond(), "1@1;");
    EXPECT_EQ(afterHalfASecond(), "");

    // The map has no third area, so even 9000 points to the right the hero reaches nothing.
    begin({3});
    battle->set_HeroOwner(app().leadHero);
    heroAt(9000);
    EXPECT_EQ(afterHalfASecond(), "");
}

TEST_F(Areas, AreOnlyLeftForwards) {
    begin({2, 3});
    // Area 1 is not the one awaited and is passed over; 2 counts once, though it comes twice;
    // going back to 1 does nothing; then 3 is next.
    for (unsigned area : {1, 2, 2, 1, 3})
        battle->TriggerSceneArea(area);
    EXPECT_EQ(notes, "2@2;3@3;");
    // The battle is already in area 3, so moving there is refused, while 4 lies ahead.
    EXPECT_FALSE(battle->MoveToSceneArea(3));
    EXPECT_TRUE(battle->MoveToSceneArea(4));
}

TEST_F(UnitsManager, TellsEverybodyHowItStands) {
    struct Noting : BattleManager {
        void BattleComplete(bool over) override { notes += over ? "complete over;" : "complete;"; }
        void BattleFailed(bool) override { notes += "failed;"; }
        std::string notes;
    };
    const auto monster = stl::shared_ptr<Noting>::make(), player = stl::shared_ptr<Noting>::make();
    fighter(Side::kMonsters, {})->battleManager = monster;
    fighter(Side::kPlayers, {})->battleManager = player;
    const auto door = QXPopulaceUnit::make();
    const struct {
        bool open, over;
        const char *monster, *player;
    } cases[] = {{false, false, "", ""},
                 {true, false, "complete;", "complete;"},
                 {true, true, "complete over;failed;", "failed;"},
                 {false, true, "failed;", "complete;failed;"}};
    // Nothing is told while the door is shut and the battle goes on. Once it is over, both sides
    // hear a failure, but what comes before it differs: with an open door the monsters hear a
    // completion first, with a closed one the players do.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.monster);
        // Set anew for each case, because a battle that is over lets go of its door. An open door
        // also counts as shut from then on.
        battle->set_TransDoor(door);
        battle->set_DoorOpenOrClose(c.open, c.over);
        EXPECT_EQ(std::exchange(monster->notes, {}), c.monster);
        EXPECT_EQ(std::exchange(player->notes, {}), c.player);
        EXPECT_EQ(battle->isOver, c.over);
        EXPECT_EQ(battle->get_DoorOpenOrClose(), c.open && !c.over);
        EXPECT_EQ(!battle->get_TransDoor(), c.over);
    }
}

TEST_F(UnitsManager, AsksBeforeItIsLeftTooEarly) {
    logIn();
    // The box says that the battle has not ended yet. Until it is answered nothing is sent; answer
    // 2 sends nothing either, and answer 1 sends the request.
    for (const auto& [answer, requests] : {std::pair{2u, Ids{}}, {1u, Ids{kLeaveBattle.id}}}) {
        battle->LeaveBattle();
        EXPECT_EQ(takeRequests(), Ids{});
        EXPECT_NE(takeBox(answer).find("战斗尚未结束"), std::string::npos);
        EXPECT_EQ(takeRequests(), requests);
    }
    battle->set_DoorOpenOrClose(false, true);
    // Once the battle is over no question is asked, and a second press does not send a second
    // request.
    for (int press = 0; press < 2; ++press)
        battle->LeaveBattle();
    EXPECT_EQ(takeRequests(), Ids{kLeaveBattle.id});
    EXPECT_EQ(takeBox(), "");
}

TEST_F(UnitsManager, AWonSceneEndsTheMonstersThatStillStand) {
    const auto wolf = fighter(Side::kMonsters, {}), player = fighter(Side::kPlayers, {}, {.classify = 13});
    // An opened door without the end of the battle means that the scene is won: whoever still
    // stands among the monsters dies, the players live on.
    battle->set_DoorOpenOrClose(true, false);
    EXPECT_TRUE(wolf->IsDead());
    EXPECT_FALSE(player->IsDead());
}

TEST_F(UnitsManager, TheDoorIsNearWithin400Points) {
    const auto door = QXPopulaceUnit::make();
    engine::Point at;
    battle->set_TransDoor(door);
    // A door without a figure has no place and is not near, even for someone who would stand right
    // on it.
    EXPECT_FALSE(battle->BeCloseToDoor({}, at));
    const REF figure(new ActionShape);
    figure->set_Location({300, 400});
    door->SetActionShape(figure.get());
    // Exactly 400 points still count: the door lies straight above. One point aside the distance
    // is the root of 160001, just over 400.
    EXPECT_TRUE(battle->BeCloseToDoor({300, 0}, at));
    EXPECT_FALSE(battle->BeCloseToDoor({299, 0}, at));
    EXPECT_EQ(at, (engine::Point{300, 400}));
}

}  // namespace
}  // namespace Tarnhold
