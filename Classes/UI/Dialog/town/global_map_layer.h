// The world map: up to eight places to travel to. At the end of a navigation it picks the place by itself.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "foundation/xstring.h"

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

class GlobalMapLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

    XString m_strTargetScene;  // the name of the map to which the hero is on his way

private:
    void UpdateData();
    bool startChoosing();
    void callbackChoose(const GlobalMapAttribute* place);
    void btnUnitCtlCallBack(GlobalMapUnitCtl* unit) { TransToScene(unit->getPlace()); }
    void TransToScene(const GlobalMapAttribute* place);

    XString m_strCarryCommand;  // what is left of his way there
    std::vector<GlobalMapUnitCtl*> m_vecUnitCtls;
};

}  // namespace Tarnhold
