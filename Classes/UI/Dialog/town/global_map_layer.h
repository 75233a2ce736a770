// The world map: up to eight places to travel to. At the end of a navigation it picks the place by itself.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class GlobalMapAttribute;
class GlobalMapUnitCtl;

class GlobalMapLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

    XString m_strTargetScene;  // the name of the map to which the hero is on his way

private:
    bool startChoosing();
    void callbackChoose(const GlobalMapAttribute* place);
    void btnUnitCtlCallBack(GlobalMapUnitCtl* unit);
    void TransToScene(const GlobalMapAttribute* place);

    XString m_strCarryCommand;  // what is left of his way there
    std::vector<GlobalMapUnitCtl*> m_vecUnitCtls;
};

}  // namespace Tarnhold
