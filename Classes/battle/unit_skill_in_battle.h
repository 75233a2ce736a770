// Draws one unit's skills, its wounds and its death.
#pragma once

#include "engine/node.h"
#include "engine/values.h"

namespace Tarnhold {

class ActionShape;
class Layer;
class QXBattleUnit;
struct SkillSegmentAttribute;

class UnitSkillInBattle {
public:
    explicit UnitSkillInBattle(QXBattleUnit& unit) : unit_(unit) {}

    void Init(Layer* layer);  // of the map, on which it draws

    // ---- Wounds: unit_skill_in_battle_wounds.cpp

    // A value above 0 is healing. The effect is one of the battle's sparks; others show none.
    void ShowSingleDamage(int value, bool critical, float delay, bool toLeft, int effect);
    // One blow as several numbers, each with its own critical bit.
    void ShowDamages(int value, int criticalBits, unsigned count, unsigned totalMs, bool toLeft, int effect);

    // ---- Skills and death

    // For that long, on the unit or on the map. Mode 0 is in front of the figure, 1 behind it, 2 under
    // everything and 3 over everything.
    void ShowEffect(engine::Node* node, bool attached, unsigned ms, int mode);
    void ShowDead();

    // A projectile that has reached this point takes the unit along.
    void PastedSkill(engine::Point front, float distance, float seconds, bool toLeft);
    void StopSkill();

    // Frames that show how far skills and bodies reach, for those who make the data.
    void ShowSkillRange(const SkillSegmentAttribute* segment);
    void ShowSpriteSkillRange(const SkillSegmentAttribute* segment, engine::Point at);
    void SetShowRoleRange(bool show);

private:
    void showSpark(const ActionShape& figure, float delay, int effect);
    void showRange(const SkillSegmentAttribute* segment, engine::Point at, float seconds);

    QXBattleUnit& unit_;
    engine::Weak<engine::Node> canvas_;  // the layer's node
    bool showsRanges_ = false;           // of skills
    engine::Held<engine::Node> skillRange_, bodyRange_;
};

}  // namespace Tarnhold
