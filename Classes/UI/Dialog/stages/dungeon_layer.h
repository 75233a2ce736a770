// Over the map of a dungeon: the hero's stamina and experience.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/xstring.h"

namespace Tarnhold {

enum SingleValueClassify : int;

class DungeonLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(DungeonLayer, CommonLayer);

    void setVisible(bool visible) override;
    void backKeyPressed() override { leaveCallback(nullptr); }

    XString scenePath;  // of the map whose files load when it is shown

private:
    void OnSingleValue(SingleValueClassify kind);
    void rewardCallback(engine::Object* /*sender*/) {}
    void leaveCallback(engine::Object* sender);

    Tovic::Subscription values_;
};

// Picks a unit of a dungeon. Nothing follows from it.
class DungeonSelectUnitLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(DungeonSelectUnitLayer, CommonFullScreenFuncLayer);

private:
    void enterCallback(engine::Object* /*sender*/) {}
};

}  // namespace Tarnhold
