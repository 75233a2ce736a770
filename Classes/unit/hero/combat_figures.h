// How a hero's combat figures follow from the shares that he has of his record, his things and his subjects.
#pragma once

#include "Classes/att/battle_data.h"

namespace Tarnhold {

class QXGoods;

void completeFigures(BattleData& shares, int profession, int level);  // of their sum

// The bonuses of buffs become what they add to a fighter's own figures: both numbers of each pair.
void completeBonuses(BattleData& bonuses, const BattleData& own);

// What a piece of equipment adds to its wearer's figures.
BattleData figuresOf(const QXGoods& piece);

}  // namespace Tarnhold
