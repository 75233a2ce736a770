// A unit that can fight: its life and mana, its place on the battlefield, and the steps that it has to show.
#pragma once

#include "Classes/att/text_forms.h"
#include "Classes/battle/my_rand.h"
#include "Classes/battle/unit_move_in_battle.h"
#include "Classes/battle/unit_skill_in_battle.h"
#include "Classes/unit/qx_unit.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class BattleManager;
class MonsterShowAttribute;
class NetReadStream;
class NetWriteStream;
class QXSkillUnit;
class SkillAttribute;
struct SkillSegmentAttribute;
struct BattleData;
enum class BattleDataExClassify;

// The value that comes with it: the change of life or mana; 1 for shown and 0 for hidden.
enum class BattleUnitEvent { Life = 0, Mana = 1, Visible = 2 };

enum class ActionState { idle = 0, moving = 1, casting = 2, toDoor = 4, floating = 6 };

// The first byte of a unit's definition.
enum class BattleUnitDefineKind : uint8_t { Monster = 1, Player = 2, Buddy = 3 };

class QXBattleUnit : public QXUnit {
public:
    // The battlefield in perspective: each row of the server's grid is so much smaller than the one before.
    static constexpr float s_fServerGrid = 256, s_fScale = 0.95f, s_fBaseRoleScale = 1;
    static constexpr int s_nGridWidth = 125, s_nGridHeight = 66, s_nBaseX = 640, s_nBaseY = 125;
    static constexpr float kCellSize = 32;  // skills count their distances in cells

    QXBattleUnit();
    ~QXBattleUnit() override;

    void update(float dt) override;
    bool updateBattle(float dt);  // false when the battle is done with it
    stl::shared_ptr<QXBattleUnit> get_BattleUnitMaster() { return self<QXBattleUnit>(); }

    // Enough to make the unit anew from the tables. The reader's caller has taken the kind byte; after a 0
    // the rest of the stream is of no use.
    virtual int WriteBattleUnitDefine(NetWriteStream&) { return 0; }
    virtual int ReadBattleUnitDefine(NetReadStream&) { return 0; }

    // ---- Life, mana and figures: qx_battleunit.cpp

    virtual void resetAtt();  // for a new fight; dead until its class gives it life
    bool IsDead() const { return life == 0; }
    void SetDead();
    void SetLife(unsigned value);
    void SetMana(unsigned value);
    bool AddLife(long long change);  // these two: false for the dead
    bool AddMana(int change);

    virtual void AddExp(unsigned /*amount*/, bool) {}
    virtual unsigned get_Exp() const { return 0; }
    virtual int get_LvlDamage() const { return 0; }

    int GetBattleDataWithBuff(BattleDataExClassify stat) const;
    int GetSecialBattleDataWithBuff(BattleDataExClassify stat, int base) const;

    // ---- Skills

    virtual int TestCastSkill(const SkillAttribute*) const { return 0; }  // 0: it may
    virtual stl::shared_ptr<QXSkillUnit> GetSkillUnit(const SkillAttribute*) const { return nullptr; }
    virtual stl::shared_ptr<QXSkillUnit> GetSkillUnit(unsigned /*skillId*/) const { return nullptr; }
    virtual stl::shared_ptr<QXSkillUnit> GetConfigSkill(unsigned /*slot*/) const { return nullptr; }
    void GetSkillHitPos(const SkillSegmentAttribute* segment, engine::Point& point) const;
    bool TestInSkillRange(const SkillAttribute* skill, unsigned, const QXBattleUnit*) const { return skill; }

    void PreloadAllBattleSource();
    virtual void PreloadSkillEffect() {}
    void PreloadSkillEffect(const SkillAttribute* skill);  // the files and acts that it names

    // ---- Its place

    void set_BattleID(unsigned id) { battleId = id; }
    void set_Party(int side) { party = side; }
    // The figure may be elsewhere for a while: in the air, or knocked about.
    engine::Point get_Location() const { return location_; }
    void set_Location(engine::Point point, bool moveFigure, bool moveCamera);
    void SetPosAndScale_Fight(int gridX, int gridY);
    float MoveTo_Fight(int gridX, int gridY, bool walk);  // the seconds that it takes
    bool IsFaceLeft() const;
    bool isVisible() const { return visible_; }
    void setVisible(bool visible);

    // ---- The steps of skills and entrances, each played after its delay: qx_battleunit_show.cpp

    void Show_AddCastSkillUnit(const SkillAttribute* skill);
    void Show_AddAttackUnit(const SkillSegmentAttribute* segment, bool hit);
    // Bit 0 of the flags: the attacker faces left.
    void Show_AddDamageUnit(const SkillSegmentAttribute* segment, int damage, int criticalMask,
                            const QXBattleUnit* attacker, int damageFlags);
    void BattleShow_AddUnit(const MonsterShowAttribute* show);
    bool isEntering() const { return showTime_ >= 0; }  // without life until its show is over
    void updateActionShow(float dt);
    void DropActionShow() {  // of its skills
        castSteps_.clear();
        attackSteps_.clear();
    }
    void Show_Dead() { battlePresenter.ShowDead(); }

    Tovic::MultDelegate<void(QXBattleUnit*, BattleUnitEvent, long long)> event;

    BattleData* battleData = nullptr;  // bound by each class, mostly to the stats of its record
    int life = 0, mana = 0;
    uint32_t battleId = 0;
    int party = 0;  // 0 the monsters, 1 the hero's side
    TPoint<int32_t> startCell;
    TPoint<int32_t> cell;     // under it, in cells of the map
    int navigationCell = -1;  // the same one's number; -1 on a map without any

    stl::shared_ptr<BattleManager> battleManager;  // its controller
    UnitMoveInBattle battleMove{*this};
    UnitSkillInBattle battlePresenter{*this};
    MyRand rand;

    bool wasThrown = false;  // about by a blow, since it last leapt up by itself

    // Kept by the controller.
    ActionState actionState = ActionState::idle;
    bool superArmour = false, cannotAct = false, hitStunned = false, canMove = true, moving = false;
    bool attackable = true;
    int regainCount = 0;

protected:
    void OnFinalDestroy() override;

private:
    class ShowQueue {
    public:
        using Step = std::function<void()>;

        void add(unsigned delayMs, Step step);
        void runOrAdd(unsigned delayMs, Step step);  // without a delay it runs at once
        void play(float ms);
        void clear() { waiting_.clear(); }

    private:
        struct Entry {
            float delayMs, elapsedMs;
            Step step;
        };
        std::vector<Entry> waiting_;
    };

    void updateEntrance(float dt);

    TPoint<int32_t> grid_;
    engine::Point location_;
    bool visible_ = true;
    ShowQueue entranceSteps_, castSteps_, attackSteps_, damageSteps_;
    float showTime_ = -1;  // the seconds left of its entrance
};

}  // namespace Tarnhold
