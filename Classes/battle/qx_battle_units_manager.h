// One running battle: the units of both sides, the map, the stage, and the way on to its next scene.
#pragma once

#include <array>
#include <functional>

#include "Classes/map/scene_with_battle.h"

namespace Tarnhold {

class BattleHeroInAreaEffector;
class BattleManager;
class BattleSceneAttribute;
class BattleStageDLevelAttribute;
class QXBattleUnit;
struct NetPacket_BattleBuffAdd;
struct NetPacket_CastSkill_Player;
struct NetPacket_Enter_Dynasty_UpdataBuff;

// Each has a container, a controller of the lead hero and a message that opens it.
enum class BattleKind {
    worldBoss = 2,
    stage = 6,
    arena = 7,
    timePrison = 8,
    newbie = 9,
    duel = 10,
};

// Where he has his flask with him. The newcomer's first fight is one, too.
constexpr bool isStage(BattleKind kind) {
    return kind == BattleKind::stage || kind == BattleKind::newbie;
}

// A unit's battle id says on which side it is: monsters count from 1, the hero's side from 1001.
class BattleUnitsManager : public std::enable_shared_from_this<BattleUnitsManager> {
public:
    enum Side : int { kMonsters = 0, kPlayers = 1, kEitherSide = -1 };
    using Party = std::vector<stl::shared_ptr<QXBattleUnit>>;  // in the order in which they came

    static stl::shared_ptr<BattleUnitsManager> make() { return stl::shared_ptr<BattleUnitsManager>::make(); }
    BattleUnitsManager();
    BattleUnitsManager(const BattleUnitsManager&) = delete;
    virtual ~BattleUnitsManager();

    // Only stages have a level.
    bool InitBattle(SceneWithBattle* map, const BattleStageDLevelAttribute* level,
                    const BattleSceneAttribute* scene, unsigned instanceId);
    bool InitNextScene(SceneWithBattle* map, const BattleSceneAttribute* scene);  // of the same stage
    virtual void OnEnterScene() {}
    virtual void update(float dt);
    virtual void LeaveBattle();  // asks the player while it is not over; the server's answer ends the battle
    static void leave();         // without a question
    void PreloadAllUnitSource();
    stl::shared_ptr<BattleUnitsManager> get_Battle() { return shared_from_this(); }

    // ---- The units

    bool AddBattleRole(const stl::shared_ptr<QXBattleUnit>& unit, int side);  // in place of any with its id
    bool AddHero(const stl::shared_ptr<QXHeroUnit>& hero);
    bool AddPlayer(const stl::shared_ptr<QXPlayerUnit>& player);
    bool RemoveBattleRole(unsigned battleId, int side);  // also from the map
    bool RemovePlayer(unsigned battleId) { return RemoveBattleRole(battleId, kPlayers); }
    void ClearMonsters();
    void Destory();  // forgets all units, but leaves their figures on the map

    const Party& getBattleRoleMap(int side) const { return parties_[side == kPlayers]; }
    const Party& getEnemyBattleRoleMap(int side) const { return parties_[side == kMonsters]; }
    stl::shared_ptr<QXBattleUnit> FindBattleUnit(unsigned battleId, int side) const;
    int getNewBattleId(int side) const;

    stl::shared_ptr<QXHeroUnit> get_HeroOwner() const { return hero_.lock(); }
    void set_HeroOwner(const stl::shared_ptr<QXHeroUnit>& hero) { hero_ = hero; }
    void SetShowAllRolesRange(bool show);

    // Blows since the server's last word may be lost with the line: they are taken back.
    void keepLives();
    void restoreLives();

    // ---- What the server says about them. Nothing happens for a unit that is not there.

    void OnServerCastSkill(unsigned battleId, unsigned skillId);
    void OnPlayerCastSkill(const NetPacket_CastSkill_Player& message);
    void OnHeroCastXPSkill(bool on);
    void OnRoleDead(unsigned battleId);
    void AddBuff(const NetPacket_BattleBuffAdd& message);
    void BuffCount(unsigned battleId, unsigned buffKey, unsigned count);
    void UpdataBuff(const NetPacket_Enter_Dynasty_UpdataBuff& message);

    // ---- The stage and its scene. Without one, ids are 0 and texts empty.

    const BattleStageDLevelAttribute* get_StageLevel() const { return level_; }
    const BattleSceneAttribute* get_SceneRecord() const { return scene_; }
    SceneWithBattle* get_Scene() const { return map_.get(); }
    unsigned GetBattleStageDLevelId() const;
    int GetBattleStageDLevel() const;
    unsigned GetBattleSceneAttId() const;
    unsigned GetNextBattleSceneId() const;  // 0 after the last
    XString GetSceneFileName() const;
    XString GetSucDescription(int progress) const;
    unsigned GetTimeCondition() const;  // seconds; 0: no limit

    // ---- The way on: areas that call the next wave, then the door to the next scene

    void TriggerSceneArea(unsigned area);
    bool MoveToSceneArea(unsigned area);  // only forward
    void DealAfterSynchFlashMonsters();   // a wave has arrived
    void awaitAreaAgain(unsigned area);   // the server sends him to one that seemed to be reached

    void set_DoorOpenOrClose(bool open, bool over);  // and tells all controllers how it stands
    bool get_DoorOpenOrClose() const;                // open, and there to be seen
    stl::shared_ptr<QXPopulaceUnit> get_TransDoor() const { return door_.lock(); }
    void set_TransDoor(const stl::shared_ptr<QXPopulaceUnit>& door) { door_ = door; }
    bool BeCloseToDoor(engine::Point from, engine::Point& doorAt) const;

    static bool GetRandSucseed(int perMille);

    // The chests after a battle, free ones and those for money.
    struct Chests {
        std::array<bool, 4> opened{};
        unsigned count = 0;  // of those opened, as the server counts
    };
    Chests freeChests, paidChests;
    std::vector<std::pair<_GUID, int>> extraGoodsAward;  // for the result's screen

    BattleKind kind = BattleKind::stage;
    unsigned instanceId = 0;      // the server's number of this battle
    bool isOver = false;          // won or lost
    bool areaTransition = false;  // from the end of a wave until the next has come
    engine::Point nextArea;       // where that one waits

protected:
    std::function<void()> unlessOver(void (*go)()) const;  // by the time that the player says yes

private:
    stl::shared_ptr<BattleManager> controllerOf(unsigned battleId) const;
    stl::shared_ptr<BattleManager> heroController() const;
    void beginScene(const BattleSceneAttribute* scene);
    void awaitArea(const BattleHeroInAreaEffector* area);
    void updateSceneArea();

    std::array<Party, 2> parties_;
    std::vector<std::pair<stl::weak_ptr<QXBattleUnit>, int>> lives_;  // of the monsters, as last kept
    stl::weak_ptr<QXHeroUnit> hero_;
    REF<SceneWithBattle> map_;
    const BattleStageDLevelAttribute* level_ = nullptr;
    const BattleSceneAttribute* scene_ = nullptr;

    const BattleHeroInAreaEffector* pendingArea_ = nullptr;  // the next that waits for the hero
    float areaTimer_ = 0;                                    // seconds to the next look whether he is there
    unsigned area_ = 0;                                      // that the battle has reached
    unsigned askedArea_ = 0;                                 // whose monsters the hero has asked for

    stl::weak_ptr<QXPopulaceUnit> door_;
    bool doorOpen_ = false;
};

}  // namespace Tarnhold
