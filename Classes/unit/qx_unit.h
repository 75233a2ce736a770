// Whoever stands on a map or a battlefield.
#pragma once

#include "Classes/map/action_shape.h"
#include "Classes/unit/qx_object.h"
#include "foundation/shared_ptr.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class BattleManager;
class RoleAttribute;

class QXUnit : public QXObject {
public:
    QXUnit();
    ~QXUnit() override;

    // Empty without a record.
    const XString& get_Name() const;
    const XString& get_ShowName() const;  // the name where there is no other to show

    ActionShape* GetActionShape() const { return shape_.get(); }  // null while it is on no map
    void SetActionShape(ActionShape* shape);
    void ClearShow();  // takes the figure off its map

    REF<RoleAttribute> role;  // the hero and other players have their own copy
    uint32_t unitId = 0;      // by which the server and the map know it

private:
    REF<ActionShape> shape_;
};

// A unit that can fight.
class QXBattleUnit : public QXUnit {
public:
    stl::shared_ptr<BattleManager> battleManager;  // its controller while a battle lasts
};

}  // namespace Tarnhold
