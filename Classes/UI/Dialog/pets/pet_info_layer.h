// The card of a pet that has just come to the hero.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/contests/stand_figure.h"
#include "Classes/UI/Dialog/pets/pet_common.h"

namespace Tarnhold {

class CPetInfoLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CPetInfoLayer, CommonFullScreenFuncLayer);

    void setVisible(bool visible) override;
    void callbackVisibleTrue() override;
    void InitDatas(const PetPtr& pet);

private:
    void btnOpenCallback(engine::Object*);

    PetPtr pet_;
    StandFigure figure_;
};

}  // namespace Tarnhold
