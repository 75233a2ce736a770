// The bubble around whoever still has shells against the world boss.
#pragma once

namespace Tarnhold {

class QXUnit;

void showShells(QXUnit& unit, bool on);

}  // namespace Tarnhold
