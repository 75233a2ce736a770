// The steps of a monster's entrance.
#pragma once

#include "Classes/att/monster_show_action.h"
#include "Classes/rules/step_parts.h"

namespace Tarnhold {

// A step that does nothing for a monster without a figure.
class FigureShowAction : public MonsterShowActionAtt {
public:
    void OnShow(QXBattleUnit* monster) const final;

protected:
    virtual void play(QXBattleUnit& monster, ActionShape& figure) const = 0;
};

class MonsterShowActionAtt_ChgAct : public Cloneable<MonsterShowActionAtt_ChgAct, FigureShowAction> {
public:
    StepAct act;

    void fields(XmlFields& x) override { act.fields(x("Delay", delay)); }

private:
    void play(QXBattleUnit&, ActionShape& figure) const override { act.playOn(&figure); }
};

class MonsterShowActionAtt_HideOrShow : public Cloneable<MonsterShowActionAtt_HideOrShow, FigureShowAction> {
public:
    bool hide = false;

    void fields(XmlFields& x) override { x("Delay", delay)("Hide", hide); }

private:
    void play(QXBattleUnit& monster, ActionShape&) const override;
};

class MonsterShowActionAtt_ShowEffect : public Cloneable<MonsterShowActionAtt_ShowEffect, FigureShowAction> {
public:
    StepEffect effect;

    void CollectRefs(std::vector<XString>& files) const override;
    void fields(XmlFields& x) override {
        effect.fileFields(x("D", delay));
        effect.placeFields(x);
    }

private:
    void play(QXBattleUnit& monster, ActionShape&) const override;
};

// It comes to its post from that far off.
class MonsterShowActionAtt_Move : public Cloneable<MonsterShowActionAtt_Move, FigureShowAction> {
public:
    uint32_t duration = 0;  // ms
    TPoint<int32_t> offset;

    void fields(XmlFields& x) override { x("Delay", delay)("MSecs", duration)("x", offset.x)("y", offset.y); }

private:
    void play(QXBattleUnit& monster, ActionShape& figure) const override;
};

// It comes to its post by way of several points.
class MonsterShowActionAtt_MovePath : public Cloneable<MonsterShowActionAtt_MovePath, FigureShowAction> {
public:
    // "x,y,ms,x,y,ms,…,ms": each point as seen from the post with the time to get there, then the time for
    // the last leg. It begins at the first point.
    XString path;

    void fields(XmlFields& x) override { x("Delay", delay)("Path", path); }

private:
    void play(QXBattleUnit& monster, ActionShape& figure) const override;
};

class MonsterShowActionAtt_ChangeFace : public Cloneable<MonsterShowActionAtt_ChangeFace, FigureShowAction> {
public:
    bool left = false;

    void fields(XmlFields& x) override { x("Delay", delay)("Left", left); }

private:
    void play(QXBattleUnit&, ActionShape& figure) const override;
};

class MonsterShowActionAtt_Shake : public Cloneable<MonsterShowActionAtt_Shake, FigureShowAction> {
public:
    StepShake shake;

    void fields(XmlFields& x) override { shake.fields(x("Delay", delay)); }

private:
    void play(QXBattleUnit&, ActionShape&) const override { shake.play(); }
};

class MonsterShowActionAtt_Sound : public Cloneable<MonsterShowActionAtt_Sound, FigureShowAction> {
public:
    StepSound sound;

    void fields(XmlFields& x) override { sound.fields(x("Delay", delay)); }

private:
    void play(QXBattleUnit&, ActionShape&) const override { sound.play(); }
};

}  // namespace Tarnhold
