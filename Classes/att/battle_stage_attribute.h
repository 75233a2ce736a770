// The stages of the story, their levels of difficulty, and the scenes in which battles are fought.
#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/battle_area_effector.h"
#include "Classes/att/battle_evaluation.h"
#include "Classes/att/battle_pass_condition.h"
#include "engine/values.h"

namespace Tarnhold {

class BattleStageAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BattleStageAttribute.xml", 0x9FF7E3CC5281E714};

    XString icon, description;
    std::vector<uint32_t> levels;  // the first one decides whether the stage is shown
    _GUID npc;

    void fields(XmlFields& x) override;
};

class BattleStageDLevelAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BattleStageDLevelAttribute.xml", 0x377D7AF152A12C96};

    // What opens the level. A 0 asks for nothing.
    struct Requirements {
        int32_t minLevel = 0;
        uint32_t mission = 0;
        uint32_t previousLevel = 0;
        BattleEvaluation previousGrade = Evaluation_None;
    };

    int32_t difficulty = 1;  // 1 is the easiest of its stage
    XString description;
    int32_t type = 0;
    uint32_t stage = 0;
    _GUID npc;
    std::vector<uint32_t> scenes;  // played in turn

    Requirements normal, elite;
    uint32_t costMoney = 0, costStamina = 0, costGold = 0, costCoin = 0;
    uint32_t timesPerDay = 999;  // 0: no limit
    bool canAddTimes = false;
    uint32_t freeAddCondition = 0, freeAddTimes = 0;
    bool canAutoFight = false;

    std::array<uint32_t, 2> timeThresholds{}, lifeThresholds{};  // for the grade
    _GUID normalSet, goldSet, itemList;
    uint32_t awardCoins = 0, awardExp = 0;
    uint32_t firstPassValue = 0;
    _GUID firstPassItem;  // for passing it the first time, or in its treasure box

    bool isTreasureBox() const { return type == 1; }  // opened, not fought

    void fields(XmlFields& x) override;
};

// A kind of monster that comes in a wave.
struct MonsterFlashAtt {
    _GUID monster;
    uint32_t p = 0, mp = 0, c = 0;

    void fields(XmlFields& x) { x("M", monster)("P", p)("MP", mp)("C", c); }

    // An element's children "Flash". Reading orders them by `p`, the highest first.
    static void children(XmlFields& owner, std::vector<MonsterFlashAtt>& flashes);
};

class BattleSceneAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BattleSceneAttribute.xml", 0xF5724A8B52A6CB38};

    XString map;
    XString roles;
    XString references;                // an XML document whose root lists the files to load beforehand
    std::vector<_GUID> extraMonsters;  // loaded beforehand, beside those that the map places
    std::vector<MonsterFlashAtt> flashes;
    uint32_t count = 0, total = 0;
    _GUID openingStory, closingStory;  // played until the level has been passed once
    engine::Point bornLocation;
    bool noAutoFight = false;
    std::array<_GUID, 2> specialSkills;

    // Each may be null. They never change, so copies of the record share them.
    REF<BattleEndEffector> battleEnd;
    REF<BattlePassCondition> passCondition;
    std::array<REF<BattleHeroInAreaEffector>, 2> areas;

    bool isTimeCondition() const { return passCondition && passCondition->isTimeCondition(); }

    void fields(XmlFields& x) override;
};

class TimePrisionSceneAttribute : public BattleSceneAttribute {
public:
    static constexpr TableFile Table = {"db/TimePrisionSceneAttribute.xml", 0x259C02A053391A37};
};

}  // namespace Tarnhold
