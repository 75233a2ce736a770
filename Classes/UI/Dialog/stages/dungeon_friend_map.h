// The map of a dungeon for two. Monsters that are beaten are shown as gone.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CopyLayer;
class QXFriendBattle;

class DungeonFriendMap : public CommonLayer {
public:
    LAYOUT_CALLBACKS(DungeonFriendMap, CommonLayer);

    void setVisible(bool visible) override;

    engine::Weak<CopyLayer> map;

private:
    void FreshDungeon(const QXFriendBattle& battles);
    void leaveCallback(engine::Object* sender);

    Tovic::Subscription changes_;
};

}  // namespace Tarnhold
