// A place of the world map.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"

namespace Tarnhold {

class GlobalMapAttribute;

// "global_map_unit": a place's button, and the mark that locks it.
class GlobalMapUnitCtl : public CommonNode, public CallbackNodeProtocol {
public:
    enum Tag { kButtonTag = 1, kLockTag = 2 };
    LAYOUT_CALLBACKS(GlobalMapUnitCtl, CallbackNodeProtocol);

    GlobalMapUnitCtl();

    void SetUnit(const GlobalMapAttribute* place);
    const GlobalMapAttribute* getPlace() const { return place_; }
    void SetLocked(bool locked);
    template <class Target>
    void setListener(Target* target, void (Target::*method)(GlobalMapUnitCtl*)) {
        listener_ = {target, method};
    }

private:
    void btnCallback(engine::Object*) { listener_(this); }

    const GlobalMapAttribute* place_ = nullptr;
    engine::Callback<GlobalMapUnitCtl*> listener_;
};

}  // namespace Tarnhold
