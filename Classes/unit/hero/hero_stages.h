// Which stages and levels the hero sees, which of them his missions lead to, and which he may enter.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

class BattleStageDLevelAttribute;
class QXHeroUnit;

class HeroStages {
public:
    explicit HeroStages(QXHeroUnit& hero) : hero_(hero) {}

    // A level is one difficulty of a stage. Only the test for entering says why it refuses.
    bool TestBattleStageDLvelShow(unsigned levelId) const;  // its appearance has been played
    bool TestBattleStageDLvelHaveComplete(unsigned levelId) const;
    bool TestBattleStageDLvelVisible(unsigned levelId) const;
    bool TestBattleStageDLvelHaveMission(unsigned levelId) const;  // an unfinished mission leads to it
    bool TestBattleStageDLvelIsMain(unsigned levelId) const;       // one of the main line does
    bool TestBattleStageDLvelAccessible(unsigned levelId, bool showTip) const;
    bool hasStarsFor(const BattleStageDLevelAttribute& level) const;  // those of the difficulty before it
    XString GetShowStageKey(unsigned levelId) const;  // in the profile; "1" once the appearance was played

    // The same of a stage's first level, and for missions of any of its first three.
    bool TestBattleStageShow(unsigned stageId) const;
    bool TestBattleStageVisible(unsigned stageId) const;
    bool TestBattleStageHaveMission(unsigned stageId) const;
    bool TestBattleStageMissionIsMain(unsigned stageId) const;

private:
    QXHeroUnit& hero_;
};

}  // namespace Tarnhold
