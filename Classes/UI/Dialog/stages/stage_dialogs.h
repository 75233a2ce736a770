// What the dialogs of the stages share.
#pragma once

namespace engine {
class Node;
}

namespace Tarnhold {

class CommonPageScroll;
class ItemIconCtl;
class HeroParts;

// A stage or level bounces when this hero sees it for the first time.
void appearOnce(engine::Node& node, const HeroParts& hero, unsigned levelId);

// For the operator's statistics, with the main mission that the hero is at.
void logStageChoice(unsigned kind, unsigned detail);

// What an attack on a dungeon needs: room in the bag, and stamina. He is told what he lacks.
bool testDungeonAttack();

// An empty one at the end of the list, which describes its item over the dialog. Null when it can't be built.
ItemIconCtl* addItemIcon(CommonPageScroll& list, engine::Node& dialog);

}  // namespace Tarnhold
