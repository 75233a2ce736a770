// The actions of a unit's AI.
#pragma once

#include "Classes/att/battle_ai_action.h"
#include "Classes/att/skill_attribute.h"

namespace Tarnhold {

// Stands about.
class BattleAIAction_Idol : public Cloneable<BattleAIAction_Idol, BattleAIAction> {
public:
    uint32_t stay = 0;  // ms

    bool IsValid() const override { return stay != 0; }
    void fields(XmlFields& x) override {
        BattleAIAction::fields(x);
        x("Idol", stay);
    }

private:
    bool start(QXAIAction& step, BattleManager& controller) const override;
    bool complete(const QXAIAction& step) const override;
    bool stayEnded(QXAIAction& step) const override;
};

// Runs off a little way.
class BattleAIAction_Dodge : public Cloneable<BattleAIAction_Dodge, BattleAIAction> {
public:
    uint32_t stay = 0;  // ms, afterwards

    void fields(XmlFields& x) override {
        BattleAIAction::fields(x);
        x("Idol", stay);
    }

private:
    bool start(QXAIAction& step, BattleManager& controller) const override;
    bool moveEnded(QXAIAction& step, BattleManager& controller, bool) const override;
};

class BattleAIAction_Move : public Cloneable<BattleAIAction_Move, BattleAIAction> {
public:
    // Only the action that comes before a skill can approach: it walks until that skill would hit.
    enum class Mode : int32_t { flee = 0, approach = 2 };

    Mode mode = Mode::flee;
    uint32_t stay = 0;  // ms, afterwards

    void fields(XmlFields& x) override {
        BattleAIAction::fields(x);
        x("Move", mode)("Idol", stay);
    }

private:
    bool start(QXAIAction& step, BattleManager& controller) const override;
    bool moving(QXAIAction& step, BattleManager& controller) const override;
    bool moveEnded(QXAIAction& step, BattleManager& controller, bool stopped) const override;
};

// Walks on to the next area, which lies to the right. The controller makes it; the data can't name it.
class BattleAIAction_MoveLocation : public Cloneable<BattleAIAction_MoveLocation, BattleAIAction> {
public:
    BattleAIAction_MoveLocation(engine::Point target, uint32_t stay) : target(target), stay(stay) {}

    engine::Point target;
    uint32_t stay;  // ms, afterwards

private:
    bool start(QXAIAction& step, BattleManager& controller) const override;
    bool moveEnded(QXAIAction& step, BattleManager& controller, bool) const override;
};

// Draws one of several skills and casts it.
class BattleAIAction_Skill : public BattleAIAction {
public:
    uint32_t stay = 0;                     // ms, afterwards
    std::vector<SkillChooseRate> choices;  // each rate includes those before it
    REF<BattleAIAction> before;            // may be null

    bool IsValid() const override { return !choices.empty(); }
    REF<BattleAIAction> Clone() const override;
    void fields(XmlFields& x) override;

private:
    bool created(QXAIAction& step, BattleManager& controller) const override;
    bool start(QXAIAction& step, BattleManager& controller) const override;
    bool skillEnded(QXAIAction& step, BattleManager& controller) const override;

    const SkillChooseRate& draw() const;
};

// Gives way to its two parts as soon as it is added.
class BattleAIAction_Multi : public BattleAIAction {
public:
    std::array<REF<BattleAIAction>, 2> parts;  // either may be null

    bool IsValid() const override;
    REF<BattleAIAction> Clone() const override;
    void fields(XmlFields& x) override {
        BattleAIAction::fields(x);
        readSlots(x, parts);
    }

private:
    bool created(QXAIAction&, BattleManager& controller) const override;
    bool start(QXAIAction&, BattleManager&) const override { return false; }
    bool complete(const QXAIAction&) const override { return true; }
    bool stayEnded(QXAIAction&) const override { return false; }
};

}  // namespace Tarnhold
