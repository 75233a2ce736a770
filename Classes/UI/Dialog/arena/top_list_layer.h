// The best of the arena, and the awards for the best rank that the hero has ever held there.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;
class TopListBtn;
class TopListUnit;
struct NetPacket_AthleticsTopList;

class TopListLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

private:
    void addPlaces(CommonGrid& grid);
    void addAwards(CommonScrollLayer& scroll);
    void SetTopList(const NetPacket_AthleticsTopList& list);
    void btnTopListUnitCallback(engine::Node* place);

    std::array<TopListUnit*, 9> places_{};
    CommonGrid* awards_ = nullptr;
    TopListBtn* playerButtons_ = nullptr;
    Tovic::Subscriptions news_;
};

}  // namespace Tarnhold
